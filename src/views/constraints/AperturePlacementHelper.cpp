/*
 * Works out the default heights of openings and the stretch of a wall's inner line along which
 * they fit. The heights follow from the settings and the two heights passed in. The stretch comes
 * from measuring which of the inner and outer ends lie nearer to the middle of the wall's plan
 * polygon.
 */
#include "views/constraints/AperturePlacementHelper.h"

#include "math/primitives/BoundingBoxN.h"
#include "math/primitives/LineN.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Wall.h"
#include "model/products/ConstructiveAperture.h"
#include "model/settings/Settings.h"
#include "views/drawers/WallDrawer.h"

namespace tessor::AperturePlacementHelper {

Distance GetApertureMountingHeight(OpeningType apertureType, Distance apertureHeight, Distance aperturableHeight) {
  if (apertureType != OpeningType::Window) return Settings::DefaultDoorApertureMountingHeight;
  // With a top offset of 100 mm, say, a window of 1200 mm in a host of 2000 mm sits no higher than
  // 700 mm.
  const Distance highest = aperturableHeight - Settings::DefaultApertureMountingHeightTopOffset - apertureHeight;
  return std::min(Settings::DefaultWindowApertureMountingHeight, highest);
}

Distance GetApertureMountingHeightPoint(OpeningType apertureType, Distance apertureHeight, Distance aperturableHeight) {
  return GetApertureMountingHeight(apertureType, apertureHeight, aperturableHeight) + apertureHeight;
}

LineSegment GetPlacableSegment(const Wall& wall) {
  const LineN<Float2> axis = WallExtensions::GetInternalLineNative(wall);
  const LineSegment outer = WallExtensions::GetExternalSegmentInNativeUnits(wall);
  const Float2 middle =
      BoundingBoxN<Float2>::FromPoints(Distance2::ToMmArray(WallDrawer::GetTopViewWallPolygon(wall))).GetCenter();
  // At each end of the wall the segment stops at whichever ends first, the inner or the outer side.
  const auto getEnd = [&](const WallKnot& knot, Float2 outerEnd) {
    const Float2 innerEnd = knot.Location.ToMM();
    const bool innerIsNearer = Float2::Distance(middle, outerEnd) > Float2::Distance(middle, innerEnd);
    // An outer end is projected onto the inner line, so the result lies on that line whichever
    // side ends first.
    return axis.GetNearestPoint(innerIsNearer ? innerEnd : outerEnd);
  };
  return {getEnd(*wall.StartKnot, outer.Start), getEnd(*wall.EndKnot, outer.End)};
}

}  // namespace tessor::AperturePlacementHelper
