#include "commands/elements/BindingHelper.h"

#include "commands/elements/BindingCommands.h"
#include "model/derived/WallExtensions.h"
#include "model/room/Bindings.h"
#include "model/settings/Settings.h"

namespace tessor {

std::vector<Ref<RoomObject>> BindingHelper::GetPossibleHolders(const RoomObject& object, const Room& room) {
  std::vector<Ref<RoomObject>> holders;
  for (const Ref<RoomObject>& other : room.Objects)
    if (other.get() != &object && !BindingExtensions::IsBoundTo(*other, object, room)) holders.push_back(other);
  return holders;
}

Ref<BindToCommand> BindingHelper::TryMakeSocketBindingCommand(Room& room, const CoordinateSpace2d& space,
                                                              const Ref<RoomObject>& object) {
  const Ref<Punkt> pin = RoomObjectDataExtensions::GetPin(*object->Data);
  if (!pin) return {};
  const Distance3 pinPosition = Distance3::FromNativeUnits(PunktExtensions::GetWorldSocketPosition(*pin, *object));
  const RoomObjectExtensions::SocketHit hit =
      RoomObjectExtensions::GetRoomobjectAtLocation(GetPossibleHolders(*object, room), pinPosition, space);
  if (!hit || !Punkt::IsSocketPinCompatible(*hit.Socket, *pin)) return {};
  return New<BindToCommand>(room, New<RoomObjectSocketBindingParent>(hit.Object, hit.Socket),
                            New<RoomObjectPinBindingChild>(object, pin));
}

Ref<BindToCommand> BindingHelper::MakeSanitaryMuralBindingCommand(Room& room, const Ref<RoomObject>& object,
                                                                  const Ref<SanitaryMural>& mural) {
  return New<BindToCommand>(room, New<RoomObjectBindingParent>(object), New<SanitaryMuralBindingChild>(mural));
}

Ref<BindToCommand> BindingHelper::MakeObjectBindingCommand(Room& room, const Ref<Wall>& target,
                                                           const Ref<BindingChild>& child) {
  return New<BindToCommand>(room, New<WallBindingParent>(target), child);
}

Ref<BindToCommand> BindingHelper::TryMakeRectangularObjectBindingCommand(Room& room,
                                                                         const BoxObjectPositionInfo& position,
                                                                         float zoom, const Ref<BindingChild>& child) {
  const Distance reach = Settings::BlockAutoBindScreenDistance / zoom;
  for (const Ref<Wall>& wall : room.Walls)
    if (WallExtensions::DistanceTo(*wall, position) < reach) return MakeObjectBindingCommand(room, wall, child);
  return {};
}

Ref<UnbindCommand> BindingHelper::TryMakeUnbindCommand(Room& room, const ModelObject& item) {
  const Ref<Binding> binding = BindingExtensions::TryGetParentBinding(item, room);
  return binding ? New<UnbindCommand>(room, binding) : Ref<UnbindCommand>();
}

}  // namespace tessor
