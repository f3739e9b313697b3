#include "model/derived/FloorExtensions.h"

#include <algorithm>
#include <functional>

#include "math/vectors/VectorExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/room/WallChain.h"

namespace tessor {

CoordinateSpace2d FloorExtensions::GetFloorCoordinateSpace(const Room&) { return CoordinateSpace2d::XYSpace(); }

CoordinateSpace2d FloorExtensions::GetCeilingCoordinateSpace(const Room& room) {
  return {Float3(0, 0, room.WallHeight.ToNativeUnits()), Float3::UnitX(), -Float3::UnitY()};
}

std::vector<Float2> FloorExtensions::GetInnerFloorPolygon(const Room& room) {
  std::vector<Float2> points;
  for (const Ref<WallKnot>& knot : RoomExtensions::TryEnumerateKnotsInOrder(room))
    points.push_back(knot->Location.ToNativeUnits());
  return EliminateClose(points, std::identity(), 0);
}

std::vector<Float2> FloorExtensions::GetOuterFloorPolygon(const Room& room) {
  if (room.Walls.size() < 2) return {};
  std::vector<Float2> points;
  for (const Ref<Wall>& wall : RoomExtensions::EnumerateWallsInDirectOrder(room)) {
    const LineSegment side = WallExtensions::GetExternalSegmentInNativeUnits(*wall);
    points.insert(points.end(), {side.Start, side.End});
  }
  points.erase(std::unique(points.begin(), points.end()), points.end());
  if (points.size() > 1 && points.back() == points.front()) points.pop_back();
  return points;
}

}  // namespace tessor
