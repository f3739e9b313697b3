#pragma once
#include "views/3d/Camera.h"

namespace tessor {

struct Room;

// The viewpoints from which a room is looked at with one click.
namespace ViewpointHelper {

Viewpoint GetTopViewpoint(const Room& room);
Viewpoint GetLeftViewPoint(const Room& room);
Viewpoint GetRightViewPoint(const Room& room);
Viewpoint GetBackViewPoint(const Room& room);
Viewpoint GetFrontViewPoint(const Room& room);
Viewpoint GetCenterViewPoint(const Room& room);

// Whether the camera is in the room, or has something of it in its picture.
bool Sees(const Camera& camera, const Room& room);

}  // namespace ViewpointHelper
}  // namespace tessor
