#include "views/plan/tools/SizeHandle.h"

#include "math/BoundingBoxExtensions.h"
#include "model/Settings.h"
#include "views/drawing/CoordinateSpaceConverter.h"

namespace tessor {

Ref<IUiAdapterShape> MakeSizeHandle(Float2 center, float zoom) {
  const float side = CoordinateSpaceConverter::ScreenToWorld(Settings::GizmoSideLength, zoom).ToMM();
  const auto corners = GetPolygon(BoundingBoxN<Float2>::Inflate(center, {side, side}));
  return MakeDrawable(
      PolygonShape({corners.begin(), corners.end()}, {Settings::GizmoColor}, {Settings::GizmoStrokeColor}),
      ZIndexHint::Gizmo);
}

}  // namespace tessor
