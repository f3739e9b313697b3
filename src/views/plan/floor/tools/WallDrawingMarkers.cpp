/*
 * Draws two groups of knot markers on one layer: a single knot that moves from place to place, and
 * a set of starting points that is rebuilt on each call. Each marker is stored with its location,
 * because a change of zoom places it again from there.
 */
#include "views/plan/floor/tools/WallDrawingMarkers.h"

#include "model/settings/Settings.h"

namespace tessor {

void WallDrawingMarkers::SetZoom(float zoom) {
  _zoom = zoom;
  for (auto* markers : {&_knot, &_possibleStarts})
    for (PlacedMarker& placed : *markers) placed.Marker.Place(placed.Location, zoom);
}

void WallDrawingMarkers::ShowKnot(Distance2 location) {
  if (_knot.empty()) Add(_knot, {KnotMarker::KnotBrush(), KnotMarker::KnotPen()}, location);
  _knot.front().Location = location;
  _knot.front().Marker.Place(location, _zoom);
}

void WallDrawingMarkers::ShowPossibleStarts(const std::vector<Distance2>& locations) {
  // The old shapes are taken off one by one, since Clear() would take the knot's marker off the
  // layer too.
  for (const PlacedMarker& placed : _possibleStarts) RemoveItem(placed.Marker.Shape());
  _possibleStarts.clear();
  const Brush brush{Settings::PossibleWallStartingPointGizmoFillColor};
  const Pen pen{Settings::PossibleWallStartingPointGizmoStrokeColor,
                Settings::PossibleWallStartingPointGizmoStrokeThickness};
  for (const Distance2 location : locations) Add(_possibleStarts, {brush, pen}, location);
}

void WallDrawingMarkers::RemoveAll() {
  Clear();
  _knot.clear();
  _possibleStarts.clear();
}

void WallDrawingMarkers::Add(std::vector<PlacedMarker>& markers, const KnotMarker& marker, Distance2 location) {
  marker.Shape()->Tags.Add(New<WallCreationKnotTag>());
  AddItem(marker.Shape());
  markers.push_back({marker, location});
  markers.back().Marker.Place(location, _zoom);
}

}  // namespace tessor
