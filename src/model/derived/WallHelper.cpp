#include "model/derived/WallHelper.h"

#include <algorithm>
#include <limits>

#include "model/derived/RoofProfile.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/RoofBevel.h"
#include "model/room/Room.h"

namespace tessor {
namespace {

// How far below the ceiling the wall ends, in mm: where its own slope starts, or 0 without a slope.
float GetWallTop(const Wall& wall, const Room& room, const std::vector<RoofSlope>& slopes) {
  const auto slope = std::ranges::find(slopes, &wall, &RoofSlope::Wall);
  return slope == slopes.end() ? 0 : std::min(slope->Bevel->DistanceFromWallTop, room.WallHeight).ToNativeUnits();
}

// The upright face in `plane` between two points of the plan. roofSide points to the side whose roof limits its height.
UprightFace GetFace(const CoordinateSpace2d& plane, Float2 left, Float2 right, Float3 roofSide) {
  const Range<float> extent{plane.Project(Float3(left, 0)).X, plane.Project(Float3(right, 0)).X};
  return {plane.OriginNative.XY(), plane.DirectionX.XY(), extent, roofSide.XY()};
}

// Widens an extent to at least 1 mm. Where a short wall ends a partition of two walls back to back, its mitred corners
// shrink its back face to nothing; but BuildCapFaces needs both a front and a back face.
Range<float> WithLeastWidth(Range<float> extent) {
  constexpr float least = 1;  // mm
  const float middle = (extent.Min + extent.Max) / 2;
  return extent.Max - extent.Min < least ? Range<float>{middle - least / 2, middle + least / 2} : extent;
}

}  // namespace

Area WallHelper::GetWallFrontFaceArea(const Wall& wall, const Room& room, const std::vector<RoofSlope>& slopes) {
  const CoordinateSpace2d plane = WallExtensions::GetWallFrontFaceCoordinateSpace(wall, room);
  const LineSegment side = WallExtensions::GetInternalSegmentInNativeUnits(wall);
  const float top = GetWallTop(wall, room, slopes);
  const UprightFace face = GetFace(plane, side.Start, side.End, plane.Normal);
  return RoofProfile::GetAreaBelowRoof(face, RoofProfile::FindStretches(face, slopes, &RoofSlope::Front),
                                       &RoofSlope::Front, room.WallHeight.ToNativeUnits(), top, top);
}

Area WallHelper::GetWallBackFaceArea(const Wall& wall, const Room& room, const std::vector<RoofSlope>& slopes) {
  const CoordinateSpace2d plane = WallExtensions::GetWallBackFaceCoordinateSpace(wall, room);
  const LineSegment side = WallExtensions::GetExternalSegmentInNativeUnits(wall);
  const float top = GetWallTop(wall, room, slopes);
  const float highest = top > 0 ? top : -std::numeric_limits<float>::infinity();
  UprightFace face = GetFace(plane, side.End, side.Start, -plane.Normal);
  face.Extent = WithLeastWidth(face.Extent);
  return RoofProfile::GetAreaBelowRoof(face, RoofProfile::FindStretches(face, slopes, &RoofSlope::Back),
                                       &RoofSlope::Back, room.WallHeight.ToNativeUnits(), top, highest);
}

}  // namespace tessor
