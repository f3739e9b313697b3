/*
 * Supplies the planes of the floor and ceiling, and derives the room's inner outline from its
 * knots and the outer one from the external sides of its walls.
 */
#include "model/derived/FloorExtensions.h"

#include "math/polygons/PolygonTools.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/room/WallChain.h"

namespace tessor {

CoordinateSpace2d FloorExtensions::GetFloorCoordinateSpace(const Room&) { return CoordinateSpace2d::XYSpace(); }

CoordinateSpace2d FloorExtensions::GetCeilingCoordinateSpace(const Room& room) {
  // The cross product of X and -Y is -Z, which makes the plane face down; the plan point (1000,
  // 2000) has the coordinates (1000, -2000) here.
  return {Float3(0, 0, room.WallHeight.ToNativeUnits()), Float3::UnitX(), -Float3::UnitY()};
}

std::vector<Float2> FloorExtensions::GetInnerFloorPolygon(const Room& room) {
  std::vector<Float2> points;
  for (const Ref<WallKnot>& knot : RoomExtensions::TryEnumerateKnotsInOrder(room))
    points.push_back(knot->Location.ToNativeUnits());
  return PolygonTools::WithoutRepeatedPoints(std::move(points));
}

std::vector<Float2> FloorExtensions::GetOuterFloorPolygon(const Room& room) {
  if (room.Walls.size() < 2) return {};
  std::vector<Float2> points;
  for (const Ref<Wall>& wall : RoomExtensions::EnumerateWallsInDirectOrder(room)) {
    const LineSegment side = WallExtensions::GetExternalSegmentInNativeUnits(*wall);
    // Where the outer sides of two neighbours meet, their shared corner goes in twice in a row,
    // and the last step drops the repetition.
    points.insert(points.end(), {side.Start, side.End});
  }
  return PolygonTools::WithoutRepeatedPoints(std::move(points));
}

}  // namespace tessor
