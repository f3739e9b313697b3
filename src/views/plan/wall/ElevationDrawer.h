#pragma once
#include <vector>

#include "views/drawing/UiAdapterShape.h"

namespace tessor {

struct ModelObject;
struct Room;
struct Wall;

// A wall with its openings and slopes and with the murals and objects that stand at it, in the plane of its front.
namespace ElevationDrawer {

std::vector<Ref<IUiAdapterShape>> DrawWall(const Ref<Wall>& wall, const Room& room);

// Of a mural or object: it stands near the wall, or follows something that does, as a tap its basin.
bool IsAtWall(const ModelObject& item, const Wall& wall, const Room& room);

}  // namespace ElevationDrawer

}  // namespace tessor
