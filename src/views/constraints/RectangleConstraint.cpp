/*
 * Turns a room's wall knots into an outline and tests or moves boxes against it in plan, leaving
 * the geometry to PolygonEnclosingConstraint. The versions for rectangles convert to a flat box
 * and call those for boxes, so both follow the same rules. Rooms without walls are dealt with
 * before an outline is built.
 */
#include "views/constraints/RectangleConstraint.h"

#include <algorithm>

#include "model/room/Room.h"
#include "model/room/WallChain.h"
#include "model/settings/Settings.h"
#include "views/constraints/PolygonEnclosingConstraint.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"

namespace tessor {

// The points must follow the walls round the room, since neighbours in the list become the
// outline's edges. They are the knots' own locations, with no allowance for the thickness of the
// walls.
std::vector<Distance2> RectangleConstraint::GetRoomOutline(const Room& room) {
  if (room.Walls.empty()) return {};
  std::vector<Distance2> corners;
  for (const Ref<WallKnot>& knot : RoomExtensions::TryEnumerateKnotsInOrder(room)) corners.push_back(knot->Location);
  return corners;
}

bool RectangleConstraint::IsConstrainedRectangularObjectPosition(const Room& room, const BoxObjectPositionInfo& box) {
  return !room.Walls.empty() && PolygonEnclosingConstraint::IsConstrainedObjectInsidePolygon(box, GetRoomOutline(room));
}

bool RectangleConstraint::IsConstrainedRectangularObjectPosition(const Room& room,
                                                                 const RectangularObjectEditInfo& info) {
  return IsConstrainedRectangularObjectPosition(room, ToFlatBox(info));
}

BoxObjectPositionInfo RectangleConstraint::ConstrainPosition(const Room& room, const BoxObjectPositionInfo& current,
                                                             BoxObjectPositionInfo wanted, Distance2 mousePosition,
                                                             bool findClosestPoint) {
  if (room.Walls.empty()) return current;
  // The solver slides the outline from where it stands now, so the box keeps its current location
  // and size here and takes only the new rotation. A different size in `wanted` has no influence
  // on the place that is found.
  BoxObjectPositionInfo turned = current;
  turned.Rotation = wanted.Rotation;
  const auto [isConstrained, place] = PolygonEnclosingConstraint::ConstrainPolygon(
      Distance2::ToMmArray(BoxObjectPositionedItemDrawer::GetTopViewPolygon(turned)),
      Distance2::ToMmArray(GetRoomOutline(room)), current.Location.XY().ToMM(), mousePosition.ToMM(), findClosestPoint);
  // Only a box that is held back takes the current height. With `current` at 900 mm and `wanted`
  // at 0, a blocked move ends at 900, while a free one returns `wanted` as it came.
  if (isConstrained) wanted.Location = {Distance2::FromMM(place), current.Location.Z};
  return wanted;
}

RectangularObjectEditInfo RectangleConstraint::ConstrainPosition(const Room& room,
                                                                 const RectangularObjectEditInfo& current,
                                                                 const RectangularObjectEditInfo& wanted,
                                                                 Distance2 mousePosition) {
  return ToEditInfo(ConstrainPosition(room, ToFlatBox(current), ToFlatBox(wanted), mousePosition, false));
}

bool RectangleConstraint::IsConstrainedRectangularObject(const RectangularObjectEditInfo& info) {
  return RectangleSizeConstraint::ConstrainBlock(info);
}

bool RectangleSizeConstraint::ConstrainBlock(const RectangularObjectEditInfo& info) {
  return std::min(info.Size.X, info.Size.Y) < Settings::MinimumBlockSize;
}

}  // namespace tessor
