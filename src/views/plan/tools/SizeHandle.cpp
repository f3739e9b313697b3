/*
 * Makes the handles for resizing and turning a frame, and works out how far a resize may go.
 * Lengths given for the screen pass through `ToWorld`, so shapes must be made again when the zoom
 * changes.
 */
#include "views/plan/tools/SizeHandle.h"

#include "math/primitives/BoundingBoxExtensions.h"
#include "model/settings/Settings.h"
#include "views/drawing/CoordinateSpaceConverter.h"

namespace tessor {
namespace {

float ToWorld(Distance onScreen, float zoom) { return CoordinateSpaceConverter::ScreenToWorld(onScreen, zoom).ToMM(); }

}  // namespace

Ref<IUiAdapterShape> MakeSizeHandle(Float2 center, float zoom) {
  const float side = ToWorld(Settings::GizmoSideLength, zoom);
  const auto corners = GetPolygon(BoundingBoxN<Float2>::Inflate(center, {side, side}));
  return MakeDrawable(
      PolygonShape({corners.begin(), corners.end()}, {Settings::GizmoColor}, {Settings::GizmoStrokeColor}),
      ZIndexHint::Gizmo);
}

std::vector<Float2> GetMovedCorners(Float2 handle) {
  // A handle in the middle of a side moves both corners of that side: (0, -1) gives (-1, -1) and
  // (1, -1).
  if (handle.X == 0) return {{-1, handle.Y}, {1, handle.Y}};
  if (handle.Y == 0) return {{handle.X, -1}, {handle.X, 1}};
  return {handle};
}

Float2 ShortenToFit(Float2 way, bool isAspectLocked, const std::function<bool(Float2 way)>& fits) {
  const auto goOn = [&](Float2 from, Float2 to) {
    if (fits(to)) return to;
    constexpr float Precision = 0.1f;  // mm
    float good = 0, bad = 1;
    // Halves the stretch between a fitting and a failing place; 1000 mm take 14 steps. `from` is
    // taken to fit without a test and is the result if nothing further does.
    while ((bad - good) * Float2::Distance(from, to) > Precision) {
      const float middle = (good + bad) / 2;
      (fits(Float2::Lerp(from, to, middle)) ? good : bad) = middle;
    }
    return Float2::Lerp(from, to, good);
  };
  if (isAspectLocked) return goOn({}, way);
  if (fits(way)) return way;
  // X goes first, and Y starts where X stopped. If (100, 50) is blocked beyond X = 30, the result
  // is about (30, 50).
  const Float2 alongX = goOn({}, {way.X, 0});
  return goOn(alongX, {alongX.X, way.Y});
}

RotationHandle MakeRotationHandle(Float2 middleOfSide, Float2 outwards, float zoom) {
  const Float2 center = middleOfSide + outwards * ToWorld(Settings::RotationGizmoOffset, zoom);
  const float radius = ToWorld(Settings::GizmoSideLength, zoom) / 1.7f;
  return {MakeDrawable(Pie(center, radius, {Settings::RotatorGizmoColor}, {Colors::Black}), ZIndexHint::Gizmo),
          MakeDrawable(Path({middleOfSide, center}, {Colors::Black}), ZIndexHint::Gizmo)};
}

}  // namespace tessor
