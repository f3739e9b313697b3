/*
 * Relates the footprint of a box to the polygon that the room's wall knots form from above. The
 * polygon is built anew for each test or move, so nothing has to be updated when walls change. A
 * room without walls sets no limits.
 */
#include "views/3d/tools/FootprintConstraint.h"

#include "model/Room.h"
#include "model/RoomExtensions.h"
#include "model/WallChain.h"
#include "model/WallExtensions.h"
#include "views/constraints/PolygonEnclosingConstraint.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"
#include "views/wallfloor/RectangularObjectConstraintHelper.h"

namespace tessor::FootprintConstraint {
namespace {

std::vector<Distance2> GetCorners(const Room& room) {
  // The knots have to come in order, since neighbours in the list are the ends of one side of the
  // polygon.
  std::vector<Distance2> corners;
  for (const Ref<WallKnot>& knot : RoomExtensions::EnumerateKnotsInOrder(room)) corners.push_back(knot->Location);
  return corners;
}

}  // namespace

bool IsInsideWalls(const Room& room, const BoxObjectPositionInfo& box) {
  return room.Walls.empty() || !PolygonEnclosingConstraint::IsConstrainedObjectInsidePolygon(
                                   Distance2::ToMmArray(BoxObjectPositionedItemDrawer::GetTopViewPolygon(box)),
                                   Distance2::ToMmArray(GetCorners(room)));
}

BoxObjectPositionInfo MoveInsideWalls(const Room& room, const BoxObjectPositionInfo& box, Distance2 place,
                                      bool findClosestPoint) {
  if (!room.Walls.empty())
    return RectangularObjectConstraintHelper(GetCorners(room), CoordinateSpace2d::XYSpace())
        .CalculatePosition(box, place, findClosestPoint);
  // Copies the box so that rotation and size stay, and takes the place exactly as given.
  BoxObjectPositionInfo moved = box;
  moved.Location = {place, box.Location.Z};
  return moved;
}

Angle GetAngleOfNearestWall(const Room& room, Distance2 place) {
  const Ref<Wall> wall = RoomExtensions::TryGetNearestWall(room, place);
  return wall ? WallExtensions::Angle(*wall) : Angle();
}

}  // namespace tessor::FootprintConstraint
