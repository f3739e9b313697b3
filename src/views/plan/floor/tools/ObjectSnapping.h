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

// Snaps room objects to the floor's tiles. An object of `DimensioningType::TopCenter` that stands on tiles snaps with
// its middle, any other with its corners.
namespace ObjectSnapping {

// Registers the snapping factories with `tool`. `getObject` returns the dragged object, or null.
void Register(ToolBehavior2D& tool, const std::function<Ref<RoomObject>()>& getObject);
// The points of the object that snap when it is at `position`.
std::vector<Distance2> GetPoints(const RoomObject& object, const BoxObjectPositionInfo& position, const Room& room);

}  // namespace ObjectSnapping

}  // namespace tessor
