/*
 * Builds the factories that snap to the grid, to the mounting height and to preferred angles of
 * rotation. Each hands a function to the common base class, which turns the view information into
 * weighted targets tied to a feedback. The getters are called inside that function, not when the
 * factory is built, so targets follow the current state of the model.
 */
#include "views/snapping/SnappingFactories.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "math/vectors/VectorExtensions.h"
#include "model/settings/Settings.h"
#include "views/drawing/GridHelper.h"
#include "views/snapping/SnappingFeedback.h"
#include "views/snapping/SnappingSolver2.h"

namespace tessor {
namespace {

// The multiples of 45° and the directions along and across the lines, each once, in radians.
std::vector<float> GetAngles(const std::vector<LineSegment>& lines) {
  constexpr float quarter = std::numbers::pi_v<float> / 2, same = 1e-4f;
  std::vector<float> angles{0, quarter / 2};
  for (const LineSegment& line : lines) {
    const Float2 along = line.End - line.Start;
    // Reduces the direction to between -45° and 45°, as the quarter turns below restore the rest:
    // a line at 100° becomes 10°, which yields 10°, 100°, 190° and 280°. The comparison wraps in
    // the same way, so that -45° equals 45°.
    const float angle = std::remainder(std::atan2(along.Y, along.X), quarter);
    const auto isSame = [&](float other) { return std::abs(std::remainder(angle - other, quarter)) < same; };
    if (std::ranges::none_of(angles, isSame)) angles.push_back(angle);
  }
  // The count is taken before the loop because the loop appends to the same vector. Without lines,
  // the two base angles become eight.
  const std::size_t count = angles.size();
  for (int turn = 1; turn < 4; turn++)
    for (std::size_t i = 0; i < count; i++) angles.push_back(angles[i] + turn * quarter);
  return angles;
}

}  // namespace

Ref<ISnappingFactory> GridSnappingFactory(SnappingPredicate isApplicable) {
  const auto getPrimitives = [](const ViewInformation& viewPort) {
    const auto feedback = New<SnappingFeedback>("Grid snapping feedback.", Pen{Settings::GridSnappingStrokeColor});
    std::vector<SnappingPrimitive> targets;
    for (const GridLine& line : GridHelper::MakeGridLines(viewPort.ScreenSize.ToNative(), viewPort.GridStep)) {
      LineSnappingPrimitive target = feedback->MakeTarget(line.Line, SnappingWeights::Grid);
      // The rank must be set before the target is moved into the list.
      target.Rank = SnappingRank::Grid;
      targets.push_back(std::move(target));
    }
    return targets;
  };
  return New<SnappingFactoryBase>(Settings::GridSnappingName, getPrimitives, std::move(isApplicable));
}

Ref<ISnappingFactory> MountingHeightSnappingFactory(std::function<Distance()> getMountingHeight) {
  const auto getPrimitives = [getMountingHeight = std::move(getMountingHeight)](const ViewInformation& viewPort) {
    const auto feedback =
        New<SnappingFeedback>("Mounting height snapping feedback.", Pen{Settings::MountingHeightSnappingStrokeColor});
    // The line runs along X, so the height alone decides where it lies; the left edge of the
    // screen merely supplies a point on it.
    const Float2 start(viewPort.ScreenSize.Minimum.X.ToMM(), getMountingHeight().ToMM());
    return std::vector<SnappingPrimitive>{
        feedback->MakeTarget(LineN<Float2>(start, Float2::UnitX()), SnappingWeights::MountingHeight)};
  };
  return New<SnappingFactoryBase>("Mounting height snapping factory", getPrimitives);
}

Ref<ISnappingFactory> RotationSnappingFactory(SnappingPredicate isApplicable,
                                              std::function<std::vector<Float2>()> getPolygon,
                                              std::function<Float2()> getCenter,
                                              std::function<std::vector<LineSegment>()> getLines) {
  const auto getPrimitives = [getPolygon = std::move(getPolygon), getCenter = std::move(getCenter),
                              getLines = std::move(getLines)](const ViewInformation&) {
    constexpr float RotationWeight = 5;
    const Float2 center = getCenter();
    const std::vector<Float2> polygon = getPolygon();
    std::vector<SnappingPrimitive> targets;
    // Angle 0 leaves the corners where `getPolygon` puts them, so the angles count from that
    // position. Each angle gives one target per corner: a rectangle has 32 without lines, and 48
    // with one line at 10°. An empty `getLines` is allowed.
    for (const float angle : GetAngles(getLines ? getLines() : std::vector<LineSegment>())) {
      const std::vector<Float2> turned = RotateAround(polygon, center, angle);
      for (std::size_t i = 0; i < turned.size(); i++) {
        const auto feedback = New<SnappingFeedback>(Pen{Settings::PointSnappingOutlineColor}, Distance::FromMM(1.5f));
        auto target = feedback->MakeTarget(turned[i], RotationWeight);
        // The index refers to the order of `getPolygon`, so the points being snapped must come in
        // the same order.
        target.OnlyFor = i;  // at the place of another corner, the polygon would be turned by some other angle
        targets.push_back(std::move(target));
      }
    }
    return targets;
  };
  return New<SnappingFactoryBase>("Rotation angle snapping", getPrimitives, std::move(isApplicable));
}

}  // namespace tessor
