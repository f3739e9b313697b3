#pragma once
#include <vector>

#include "model/room/ApertureBinding.h"

namespace tessor {

class BindToCommand;
class UnbindCommand;
struct BindingChild;
struct BoxObjectPositionInfo;
struct CoordinateSpace2d;
struct ModelObject;
struct Room;
struct RoomObject;
struct SanitaryMural;
struct Wall;

// Commands that let one element follow another. Where something bound is bound anew, unbind it first in the same step.
// "Try" means none if there is nothing to bind to or to unbind.
namespace BindingHelper {

// The objects into which this one can be plugged: those that don't follow it.
std::vector<Ref<RoomObject>> GetPossibleHolders(const RoomObject& object, const Room& room);

// Plugs the object's pin into the socket that it meets as seen in the space.
Ref<BindToCommand> TryMakeSocketBindingCommand(Room& room, const CoordinateSpace2d& space,
                                               const Ref<RoomObject>& object);
Ref<BindToCommand> MakeSanitaryMuralBindingCommand(Room& room, const Ref<RoomObject>& object,
                                                   const Ref<SanitaryMural>& mural);
Ref<BindToCommand> MakeObjectBindingCommand(Room& room, const Ref<Wall>& target, const Ref<BindingChild>& child);
// Binds a box to the first wall that is near to it on the screen.
Ref<BindToCommand> TryMakeRectangularObjectBindingCommand(Room& room, const BoxObjectPositionInfo& position, float zoom,
                                                          const Ref<BindingChild>& child);
Ref<UnbindCommand> TryMakeUnbindCommand(Room& room, const ModelObject& item);

}  // namespace BindingHelper

}  // namespace tessor
