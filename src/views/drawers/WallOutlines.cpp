/*
 * Keeps four strips for each wall in the layer and changes their paths and colours in place.
 * Rebuilding, zooming and selecting all end in `UpdateOutline`, which reads the stored zoom and
 * selection, so these have to be set before it is called. The map and the layer must hold the same
 * strips, so both are changed together when outlines are added, removed or cleared.
 */
#include "views/drawers/WallOutlines.h"

#include <utility>

#include "model/derived/WallExtensions.h"
#include "model/elements/Wall.h"
#include "model/room/WallChain.h"
#include "views/drawing/CoordinateSpaceConverter.h"

namespace tessor {

namespace {

std::vector<Float2> MakeStrip(const LineSegment& middle, Float2 halfStart, Float2 halfEnd) {
  // The corners go along one long edge and back along the other: a line from (0, 0) to (10, 0)
  // with both halves (0, 1) gives (0, -1), (10, -1), (10, 1), (0, 1).
  return {middle.Start - halfStart, middle.End - halfEnd, middle.End + halfEnd, middle.Start + halfStart};
}

// The offsets that widen a wall's edges into the thin polygons that draw its contour, at one end of the wall.
// `AlongEnd` moves a corner along the end edge and `AlongSide` along the wall, each by half the line width. At a mitred
// end both are longer, so that the contour is equally thick everywhere.
struct HalfStroke {
  HalfStroke(const LineSegment& end, Float2 wallDirection, float stroke) {
    const Float2 endDirection = (end.End - end.Start).Normalize();
    // For two unit vectors the cross product is the sine of the angle between them. A square end
    // gives 1 in size and leaves half the stroke as it is; at 45 degrees it is about 0.71, so a
    // half stroke of 1 becomes 1.41.
    const float sine = Float2::ScalarCross(wallDirection, endDirection);
    // Dividing by zero here would put infinite or undefined numbers into the paths.
    if (sine == 0) return;  // a wall without a length or a thickness
    AlongEnd = endDirection * (stroke / 2 / sine);
    AlongSide = wallDirection * (stroke / 2 / sine);
  }
  Float2 AlongEnd, AlongSide;
};

}  // namespace

void WallOutlines::RebuildOutlines(const std::vector<Ref<Wall>>& walls) {
  Clear();
  // Entries left here would make `UpdateOutline` change strips that `Clear` has already taken out
  // of the layer.
  _outlines.clear();
  _selectedWall = {};
  for (const Ref<Wall>& wall : walls) UpdateOutline(wall);
}

void WallOutlines::UpdateOutline(const Ref<Wall>& wall) {
  auto known = _outlines.find(wall);
  if (known == _outlines.end()) known = _outlines.emplace(wall, AddOutline()).first;
  const Outline& outline = known->second;

  const LineSegment inner = WallExtensions::GetInternalSegmentInNativeUnits(*wall);
  const LineSegment outer = WallExtensions::GetExternalSegmentInNativeUnits(*wall);
  // Both ends run from the outer to the inner side, so their offsets point the same way and the
  // strips along the sides don't cross over.
  const LineSegment startEnd(outer.Start, inner.Start), endEnd(outer.End, inner.End);
  const Float2 direction = (inner.End - inner.Start).Normalize();
  const float stroke = CoordinateSpaceConverter::ScreenToWorld(_strokeThickness, _zoom).ToMM();
  const HalfStroke start(startEnd, direction, stroke), end(endEnd, direction, stroke);

  // The sides are widened along the end edges, which keeps their short edges on the line of the
  // mitre. The ends are widened along the wall.
  outline[OuterSide]->Change()->Path = MakeStrip(outer, start.AlongEnd, end.AlongEnd);
  outline[InnerSide]->Change()->Path = MakeStrip(inner, start.AlongEnd, end.AlongEnd);
  outline[StartEnd]->Change()->Path = MakeStrip(startEnd, start.AlongSide, start.AlongSide);
  outline[EndEnd]->Change()->Path = MakeStrip(endEnd, end.AlongSide, end.AlongSide);

  const bool isSelected = wall == _selectedWall;
  const Float4 color = isSelected ? _selectionColor : Colors::Black;
  const auto colorOfEnd = [&](bool isJoined) { return isJoined && !isSelected ? Colors::Empty : color; };
  outline[OuterSide]->Change()->Brush.Color = outline[InnerSide]->Change()->Brush.Color = color;
  outline[StartEnd]->Change()->Brush.Color = colorOfEnd(bool(WallExtensions::PreviousWall(*wall)));
  outline[EndEnd]->Change()->Brush.Color = colorOfEnd(bool(WallExtensions::NextWall(*wall)));
}

void WallOutlines::RemoveOutline(const Ref<Wall>& wall) {
  const auto known = _outlines.find(wall);
  if (known == _outlines.end()) return;
  for (const auto& strip : known->second) RemoveItem(strip);
  _outlines.erase(known);
  // A selection kept here would make a later `RemoveSelectionOutline` draw the removed wall again.
  if (wall == _selectedWall) _selectedWall = {};
}

void WallOutlines::SetSelectionOutline(const Ref<Wall>& wall, Float4 color) {
  // This has to come before the new selection is stored, as it repaints the wall that was selected
  // until now.
  RemoveSelectionOutline();
  _selectedWall = wall;
  _selectionColor = color;
  UpdateOutline(wall);
}

void WallOutlines::RemoveSelectionOutline() {
  // The selection is cleared before the update; otherwise the wall would be painted in the
  // selection colour again.
  if (const Ref<Wall> wall = std::exchange(_selectedWall, {})) UpdateOutline(wall);
}

void WallOutlines::SetZoom(float zoom) {
  _zoom = zoom;
  // Each wall is already in the map, so the update adds no entry while the loop runs over it.
  for (const auto& [wall, outline] : _outlines) UpdateOutline(wall);
}

WallOutlines::Outline WallOutlines::AddOutline() {
  Outline outline;
  for (auto& strip : outline) {
    // The path stays empty until `UpdateOutline` fills it.
    strip = MakeDrawable(PolygonShape({}, {Colors::Black}, {Colors::Empty, 0}), ZIndexHint::WallHightlight,
                         {New<WallOutlineTag>()});
    AddItem(strip);
  }
  return outline;
}

}  // namespace tessor
