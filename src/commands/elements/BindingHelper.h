#pragma once
#include <vector>

#include "model/derived/ApertureBinding.h"
#include "model/elements/BoxObjectPositionInfo.h"
#include "model/elements/RoomObject.h"

namespace tessor {

class BindToCommand;
class UnbindCommand;
struct BindingChild;
struct CommandBase;
struct CoordinateSpace2d;
struct ModelObject;
struct Room;
struct SanitaryMural;
struct Wall;

// Makes the commands that bind one element to another. To rebind an element, unbind it first in the same step. The Try
// functions return null if there is nothing to bind to or to unbind. Openings are bound by
// model/derived/ApertureBinding.h.
namespace BindingHelper {

// The sockets on these holders that fit the object's pin. Holders that are bound to the object are skipped, since the
// two would follow each other.
std::vector<RoomObjectExtensions::SocketHit> GetFittingSockets(const RoomObject& object,
                                                               const std::vector<Ref<RoomObject>>& holders,
                                                               const Room& room);

// For an object that a tool has just placed or moved: plugs it into the holder's socket that its pin meets, and unbinds
// it from a socket or a wall that it has left.
Ref<CommandBase> TryMakeRebindCommand(Room& room, const CoordinateSpace2d& space, const Ref<RoomObject>& object,
                                      const std::vector<Ref<RoomObject>>& holders);
// The same for an object that may have changed its height. Its pin must be at the socket in all three directions.
Ref<CommandBase> TryMakeRebindCommand(Room& room, const Ref<RoomObject>& object);
// The object's box, moved so that its pin is in the holder's socket.
BoxObjectPositionInfo PutPinInto(const Punkt& socket, const RoomObject& holder, const RoomObject& object,
                                 BoxObjectPositionInfo box);
// For an object that is sized or turned: the box, moved so that its pin stays in the socket if it is in one.
BoxObjectPositionInfo PutPinBack(const Room& room, const RoomObject& object, BoxObjectPositionInfo box);
Ref<BindToCommand> TryMakeSanitaryMuralBindingCommand(Room& room, const Ref<RoomObject>& object,
                                                      const Ref<SanitaryMural>& mural);
Ref<BindToCommand> MakeObjectBindingCommand(Room& room, const Ref<Wall>& target, const Ref<BindingChild>& child);
Ref<UnbindCommand> TryMakeUnbindCommand(Room& room, const ModelObject& item);

// Not used by the planner:
// Plugs the object's pin into a fitting socket that coincides with it when both are projected into `space`.
Ref<BindToCommand> TryMakeSocketBindingCommand(Room& room, const CoordinateSpace2d& space,
                                               const Ref<RoomObject>& object);
// Binds a box to the first wall that is near to it on the screen.
Ref<BindToCommand> TryMakeRectangularObjectBindingCommand(Room& room, const BoxObjectPositionInfo& position, float zoom,
                                                          const Ref<BindingChild>& child);

}  // namespace BindingHelper

}  // namespace tessor
