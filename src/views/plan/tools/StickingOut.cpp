/*
 * Tests whether a box leaves the room through its outline, floor, top or roof slopes. Both public
 * functions first shrink the box, so that touching a limit doesn't count as sticking out.
 */
#include "views/plan/tools/StickingOut.h"

#include <algorithm>

#include "geometry/shapes/tools/AreaTools.h"
#include "geometry/shapes/tools/RingTools.h"
#include "model/derived/RoofBevelHelper.h"
#include "model/elements/BoxObjectPositionInfo.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "views/constraints/RectangularObjectConstraintHelper.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"

namespace tessor {
namespace {

BoxObjectPositionInfo WithoutItsSkin(BoxObjectPositionInfo box) {
  // Takes 1 mm off each side, as the centre stays: a width of 600 mm is tested as 598 mm.
  box.Scale = box.Scale - Distance3::FromMM(2, 2, 2);
  return box;
}

bool ReachesThrough(const RoofSurface& slope, const BoxObjectPositionInfo& box) {
  const float top = (box.Location.Z + box.Scale.Z / 2).ToMM();
  Area below =
      Geom2D::AreaTools::FromPolygonPoints(Distance2::ToMmArray(BoxObjectPositionedItemDrawer::GetTopViewPolygon(box)));
  // Only the part of the box under this slope counts. If there is none, no ring is left and the
  // result is false.
  below.Intersect(slope.Footprint);
  const auto rings = Geom2D::RingTools::ShapeToRings(below, Settings::DefaultAreaFlatness);
  return std::ranges::any_of(rings, [&](const auto& ring) {
    // Over a polygon, a flat slope is lowest at one of the corners, so testing those is enough.
    return std::ranges::any_of(ring.Points.ToZelcraftPointCollection(),
                               [&](Float2 corner) { return slope.HeightAt(corner) < top; });
  });
}

}  // namespace

bool SticksOutNoticeably(const RectangularObjectConstraintHelper& outline, const BoxObjectPositionInfo& box) {
  return outline.SticksOut(WithoutItsSkin(box));
}

bool SticksOutOfRoom(const Room& room, const BoxObjectPositionInfo& box) {
  const BoxObjectPositionInfo core = WithoutItsSkin(box);
  const Distance halfHeight = core.Scale.Z / 2;
  // `Location` is the box's centre. A box 2000 mm high at Z = 1000 is tested from 1 to 1999 mm.
  if (core.Location.Z < halfHeight || core.Location.Z + halfHeight > room.WallHeight) return true;
  const auto walls = RectangularObjectConstraintHelper::ForPlan(room);
  // `walls` may be null; then only the height and the slopes decide.
  return (walls && walls->SticksOut(core)) ||
         std::ranges::any_of(RoofBevelHelper::CalculateCuttedBevels(room),
                             [&](const RoofSlope& slope) { return ReachesThrough(slope.Front, core); });
}

}  // namespace tessor
