#include "views/3d/ViewpointHelper.h"

#include <algorithm>

#include "math/primitives/Distance2Rectangle.h"
#include "model/derived/RoomExtensions.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"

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

}  // namespace tessor::ViewpointHelper
