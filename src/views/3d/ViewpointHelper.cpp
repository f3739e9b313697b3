#include "views/3d/ViewpointHelper.h"

#include <algorithm>

#include "math/primitives/Distance2Rectangle.h"
#include "math/primitives/Intersect.h"
#include "model/derived/RoomExtensions.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "views/3d/Picking.h"

namespace tessor::ViewpointHelper {
namespace {

Float2 GetRoomDimensions(const Room& room) { return RoomExtensions::GetTopViewWallBounds(room).GetDimensions().ToMM(); }

// A level viewpoint outside the room, in `direction` from its centre; a zero direction gives the centre itself.
Viewpoint LookFrom(const Room& room, const Float2& direction, float panDegrees) {
  const Float2 distance = GetRoomDimensions(room) + Float2(room.WallHeight.ToMM());
  const Float3 away(distance.X * direction.X, distance.Y * direction.Y, 0);
  return {Settings::DefaultFieldOfView, RoomExtensions::GetTopViewRoomCenter(room).ToMM() + away, Angle(),
          Angle::FromDegrees(panDegrees)};
}

}  // namespace

Viewpoint GetTopViewpoint(const Room& room) {
  const Float2 size = GetRoomDimensions(room);
  const float height = (room.WallHeight.ToMM() + std::max(size.X, size.Y)) * 1.2f;
  return {Settings::DefaultFieldOfView, Float3(RoomExtensions::GetTopViewRoomCenter(room).ToMM().XY(), height),
          Angle::FromDegrees(89.9f), Angle()};
}

Viewpoint GetLeftViewPoint(const Room& room) { return LookFrom(room, {-1, 0}, 90); }
Viewpoint GetRightViewPoint(const Room& room) { return LookFrom(room, {1, 0}, -90); }
Viewpoint GetBackViewPoint(const Room& room) { return LookFrom(room, {0, -1}, 180); }
Viewpoint GetFrontViewPoint(const Room& room) { return LookFrom(room, {0, 1}, 0); }
Viewpoint GetCenterViewPoint(const Room& room) { return LookFrom(room, {0, 0}, 0); }

// Looks along a grid of lines. That its corners are out of sight wouldn't tell, as close above the floor none is seen.
bool Sees(const Camera& camera, const Room& room) {
  const Distance2Rectangle walls = RoomExtensions::GetTopViewWallBounds(room);
  const BoundingBoxN<Float3> box(Float3(walls.Minimum.ToMM(), 0), Float3(walls.Maximum.ToMM(), room.WallHeight.ToMM()));
  constexpr int Steps = 32;
  for (int x = 0; x <= Steps; x++)
    for (int y = 0; y <= Steps; y++)
      if (Intersect::s(PickHelper::CalculatePickRay({float(x), float(y)}, Float2(Steps), camera), box)) return true;
  return false;
}

}  // namespace tessor::ViewpointHelper
