#include "views/plan/floor/tools/KnotMarker.h"

#include "model/settings/Settings.h"
#include "views/drawers/WallDrawer.h"

namespace tessor {

KnotMarker::KnotMarker(const Brush& brush, const Pen& pen)
    : _shape(MakeDrawable(PolygonShape({}, brush, pen), ZIndexHint::Gizmo)) {
  // Fitting the view to a marker would never end, as its size doesn't change.
  _shape->Change()->BackgroundObject = true;
}

void KnotMarker::Place(Distance2 location, float zoom) {
  _shape->Change()->Path =
      WallDrawer::CreateWallKnotShapePath(location.ToMM(), WallDrawer::GetWallKnotSideSize(zoom).ToMM());
}

Brush KnotMarker::KnotBrush() { return {Settings::WallKnotGizmoFillColor}; }

Pen KnotMarker::KnotPen() { return {Settings::WallKnotGizmoStrokeColor, Settings::WallKnotGizmoStrokeThickness}; }

}  // namespace tessor
