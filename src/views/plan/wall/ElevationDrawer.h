#pragma once
#include <vector>

#include "views/drawing/UiAdapterShape.h"

namespace tessor {

struct Room;
struct Wall;

// A wall with its openings and slopes and with the murals and objects that stand at it, in the plane of its front.
namespace ElevationDrawer {

std::vector<Ref<IUiAdapterShape>> DrawWall(const Ref<Wall>& wall, const Room& room);

}  // namespace ElevationDrawer

}  // namespace tessor
