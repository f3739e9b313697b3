#include "commands/elements/BindingHelper.h"

#include <algorithm>
#include <functional>

#include "commands/core/CompositeCommand.h"
#include "commands/elements/BindingCommands.h"
#include "commands/elements/BoxCommands.h"
#include "model/derived/WallExtensions.h"
#include "model/room/Bindings.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

using RoomObjectExtensions::SocketHit;

// Whether a pin meets a socket, by their places in the room.
using Meet = std::function<bool(Float3 pin, Float3 socket)>;

Meet MeetIn(const CoordinateSpace2d& space) {
  return [&space](Float3 pin, Float3 socket) {
    return space.Project(pin).EpsilonEquals(space.Project(socket), Settings::SocketAttachEpsilon.ToMM());
  };
}

// If the pin meets several sockets, it goes into the one nearest in 3D.
Ref<BindToCommand> TryPlugIn(Room& room, const Meet& meet, const Ref<RoomObject>& object,
                             const std::vector<Ref<RoomObject>>& holders) {
  const Ref<Punkt> pin = RoomObjectDataExtensions::GetPin(*object->Data);
  if (!pin) return {};
  const Float3 pinPlace = PunktExtensions::GetWorldSocketPosition(*pin, *object);
  const auto placeOf = [](const SocketHit& hit) {
    return PunktExtensions::GetWorldSocketPosition(*hit.Socket, *hit.Object);
  };
  std::vector<SocketHit> met = BindingHelper::GetFittingSockets(*object, holders, room);
  std::erase_if(met, [&](const SocketHit& hit) { return !meet(pinPlace, placeOf(hit)); });
  if (met.empty()) return {};
  const SocketHit nearest =
      std::ranges::min(met, {}, [&](const SocketHit& hit) { return placeOf(hit).DistanceTo(pinPlace); });
  return New<BindToCommand>(room, New<RoomObjectSocketBindingParent>(nearest.Object, nearest.Socket),
                            New<RoomObjectPinBindingChild>(object, pin));
}

// Whether an object whose pin meets no socket has to be unbound: from a socket always, from a wall only if it is no
// longer near that wall.
bool HasLeftItsParent(const RoomObject& object, const Room& room) {
  const Ref<Binding> binding = BindingExtensions::TryGetParentBinding(object, room);
  if (!binding) return false;
  if (const auto wall = As<WallBindingParent>(binding->Parent))
    return WallExtensions::DistanceTo(*wall->Wall, *object.Position) > Settings::ProximityIndicatorDistance;
  return bool(As<RoomObjectSocketBindingParent>(binding->Parent));
}

Ref<CommandBase> TryRebind(Room& room, const Meet& meet, const Ref<RoomObject>& object,
                           const std::vector<Ref<RoomObject>>& holders) {
  const Ref<BindToCommand> bind = TryPlugIn(room, meet, object, holders);
  if (!bind && !HasLeftItsParent(*object, room)) return {};
  const auto commands = New<CompositeCommand>();
  if (const auto unbind = BindingHelper::TryMakeUnbindCommand(room, *object)) commands->Add(unbind);
  if (bind) commands->Add(bind);
  return commands;
}

}  // namespace

std::vector<SocketHit> BindingHelper::GetFittingSockets(const RoomObject& object,
                                                        const std::vector<Ref<RoomObject>>& holders, const Room& room) {
  const Ref<Punkt> pin = RoomObjectDataExtensions::GetPin(*object.Data);
  if (!pin) return {};
  std::vector<SocketHit> sockets;
  for (const Ref<RoomObject>& holder : holders) {
    if (holder.get() == &object || BindingExtensions::IsBoundTo(*holder, object, room)) continue;
    for (const Ref<Punkt>& socket : RoomObjectDataExtensions::GetSockets(*holder->Data))
      if (Punkt::IsSocketPinCompatible(*socket, *pin)) sockets.push_back({holder, socket});
  }
  return sockets;
}

Ref<BindToCommand> BindingHelper::TryMakeSocketBindingCommand(Room& room, const CoordinateSpace2d& space,
                                                              const Ref<RoomObject>& object) {
  return TryPlugIn(room, MeetIn(space), object, room.Objects);
}

Ref<CommandBase> BindingHelper::TryMakeRebindCommand(Room& room, const CoordinateSpace2d& space,
                                                     const Ref<RoomObject>& object,
                                                     const std::vector<Ref<RoomObject>>& holders) {
  return TryRebind(room, MeetIn(space), object, holders);
}

Ref<CommandBase> BindingHelper::TryMakeRebindCommand(Room& room, const Ref<RoomObject>& object) {
  const auto meet = [](Float3 pin, Float3 socket) {
    return pin.EpsilonEquals(socket, Settings::SocketAttachEpsilon.ToMM());
  };
  return TryRebind(room, meet, object, room.Objects);
}

BoxObjectPositionInfo BindingHelper::PutPinBack(const Room& room, const RoomObject& object, BoxObjectPositionInfo box) {
  const Ref<Binding> binding = BindingExtensions::TryGetParentBinding(object, room);
  const auto socket = binding ? As<RoomObjectSocketBindingParent>(binding->Parent) : nullptr;
  if (!socket) return box;
  box = RoundSize(box);
  const Float3 place = PunktExtensions::GetWorldSocketPosition(*socket->Socket, *socket->RoomObject);
  box.Location =
      RoomObjectDataExtensions::GetPin(*object.Data)
          ->GetPinToSocketLocation(object.Data->Dimensions, box.Scale, Distance3::FromMM(place), box.Rotation);
  return box;
}

Ref<BindToCommand> BindingHelper::TryMakeSanitaryMuralBindingCommand(Room& room, const Ref<RoomObject>& object,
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
