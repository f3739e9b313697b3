#pragma once
#include <functional>
#include <vector>

#include "math/measurements/Distance2.h"
#include "utility/Ref.h"

namespace tessor {

class ToolBehavior2D;
struct BoxObjectPositionInfo;
struct Room;
struct RoomObject;

// How objects are laid out by the tiles on the floor. Some stand with their middle on tiles, all others with their
// corners.
namespace ObjectSnapping {

// The getter gives the object that is dragged, or none.
void Register(ToolBehavior2D& tool, const std::function<Ref<RoomObject>()>& getObject);
// What snaps of an object that is at this position.
std::vector<Distance2> GetPoints(const RoomObject& object, const BoxObjectPositionInfo& position, const Room& room);

}  // namespace ObjectSnapping

}  // namespace tessor
