/*
 * Turns the place of an object's pin into commands that bind or unbind it, and works out boxes
 * that keep a pin in its socket. FindSocket takes the sockets that GetFittingSockets offers, drops
 * those that the given Meet test rejects and picks the nearest. TryRebind compares that result
 * with the binding the object has now, and returns null if nothing has to change. The two
 * TryMakeRebindCommand overloads differ in their Meet test and in who chooses the holders.
 */
#include "commands/elements/BindingHelper.h"

#include <algorithm>
#include <functional>
#include <optional>

#include "commands/core/CompositeCommand.h"
#include "commands/elements/BindingCommands.h"
#include "commands/elements/BoxCommands.h"
#include "model/derived/WallExtensions.h"
#include "model/room/Bindings.h"
#include "model/settings/Settings.h"
#include "model/settings/Tolerances.h"

namespace tessor {
namespace {

using RoomObjectExtensions::SocketHit;

// Whether a pin meets a socket, by their places in the room.
using Meet = std::function<bool(Float3 pin, Float3 socket)>;

// The returned function keeps a reference to the space, so it must not outlive it. The callers
// here use it up within their own call.
Meet MeetIn(const CoordinateSpace2d& space) {
  return [&space](Float3 pin, Float3 socket) {
    // Only the projected places count, so a pin and a socket that differ just in what the
    // projection drops do meet.
    return space.Project(pin).EpsilonEquals(space.Project(socket), Settings::SocketAttachEpsilon.ToMM());
  };
}

// The socket that the object's pin meets. If there are several, the one nearest in 3D.
std::optional<SocketHit> FindSocket(const Room& room, const Meet& meet, const RoomObject& object,
                                    const std::vector<Ref<RoomObject>>& holders) {
  const Ref<Punkt> pin = RoomObjectDataExtensions::GetPin(*object.Data);
  if (!pin) return std::nullopt;
  const Float3 pinPlace = PunktExtensions::GetWorldSocketPosition(*pin, object);
  const auto placeOf = [](const SocketHit& hit) {
    return PunktExtensions::GetWorldSocketPosition(*hit.Socket, *hit.Object);
  };
  std::vector<SocketHit> met = BindingHelper::GetFittingSockets(object, holders, room);
  // This has to come before the choice of the nearest: std::ranges::min must not be given an empty
  // range.
  std::erase_if(met, [&](const SocketHit& hit) { return !meet(pinPlace, placeOf(hit)); });
  if (met.empty()) return std::nullopt;
  // Sockets straight above each other can all meet the pin in a projection, and the distance in
  // space decides between them. With a pin at height 500 and sockets at 450 and 900, the distances
  // are 50 and 400, so the lower one is taken. At equal distances the first in the order of the
  // holders wins.
  return std::ranges::min(met, {}, [&](const SocketHit& hit) { return placeOf(hit).DistanceTo(pinPlace); });
}

// The object must have a pin. A hit from FindSocket ensures that, since an object without a pin
// gets no hit.
Ref<BindToCommand> PlugInto(const SocketHit& hit, Room& room, const Ref<RoomObject>& object) {
  return New<BindToCommand>(room, New<RoomObjectSocketBindingParent>(hit.Object, hit.Socket),
                            New<RoomObjectPinBindingChild>(object, RoomObjectDataExtensions::GetPin(*object->Data)));
}

// The socket that the object is plugged into, or null.
Ref<RoomObjectSocketBindingParent> GetOwnSocket(const RoomObject& object, const Room& room) {
  const Ref<Binding> binding = BindingExtensions::TryGetParentBinding(object, room);
  // An object bound to a wall gives null here too, so null doesn't mean that it is unbound.
  return binding ? As<RoomObjectSocketBindingParent>(binding->Parent) : nullptr;
}

// Whether the object is plugged into that socket, and its pin is there.
bool IsInPlace(const SocketHit& hit, const RoomObject& object, const Room& room) {
  const auto own = GetOwnSocket(object, room);
  const Float3 pin = PunktExtensions::GetWorldSocketPosition(*RoomObjectDataExtensions::GetPin(*object.Data), object);
  const Float3 socket = PunktExtensions::GetWorldSocketPosition(*hit.Socket, *hit.Object);
  // The place is checked with the rounding tolerance rather than SocketAttachEpsilon. An object
  // that still has its binding but was shifted off the socket by more than rounding is therefore
  // bound anew.
  return own && own->RoomObject == hit.Object && own->Socket == hit.Socket &&
         pin.EpsilonEquals(socket, Tolerances::Rounding);
}

// Whether an object whose pin meets no socket has to be unbound: from a socket always, from a wall only if it is no
// longer near that wall.
bool HasLeftItsParent(const RoomObject& object, const Room& room) {
  const Ref<Binding> binding = BindingExtensions::TryGetParentBinding(object, room);
  if (!binding) return false;
  if (const auto wall = As<WallBindingParent>(binding->Parent))
    return WallExtensions::DistanceTo(*wall->Wall, *object.Position) > Settings::ProximityIndicatorDistance;
  // A parent that is neither a wall nor a socket keeps the object.
  return bool(As<RoomObjectSocketBindingParent>(binding->Parent));
}

Ref<CommandBase> TryRebind(Room& room, const Meet& meet, const Ref<RoomObject>& object,
                           const std::vector<Ref<RoomObject>>& holders) {
  const auto socket = FindSocket(room, meet, *object, holders);
  // With a socket found, the question is whether the object already sits in it; without one,
  // whether it may keep its present parent. An object on a wall whose pin meets a socket changes
  // over to the socket, however near the wall is.
  if (socket ? IsInPlace(*socket, *object, room) : !HasLeftItsParent(*object, room)) return {};
  const auto commands = New<CompositeCommand>();
  // The old binding is looked up while the commands are being made, so the unbinding refers to the
  // parent from before this step. A loose object gets only the bind command, one that moves from
  // socket to socket gets both, and one that has left its parent gets only the unbind command. The
  // composite is not empty: without a socket, HasLeftItsParent was true, and that requires a
  // binding.
  if (const auto unbind = BindingHelper::TryMakeUnbindCommand(room, *object)) commands->Add(unbind);
  if (socket) commands->Add(PlugInto(*socket, room, object));
  return commands;
}

}  // namespace

std::vector<SocketHit> BindingHelper::GetFittingSockets(const RoomObject& object,
                                                        const std::vector<Ref<RoomObject>>& holders, const Room& room) {
  const Ref<Punkt> pin = RoomObjectDataExtensions::GetPin(*object.Data);
  if (!pin) return {};
  std::vector<SocketHit> sockets;
  for (const Ref<RoomObject>& holder : holders) {
    // The object itself is recognised by its address, so the caller has to pass the room's own
    // instance and not a copy.
    if (holder.get() == &object || BindingExtensions::IsBoundTo(*holder, object, room)) continue;
    for (const Ref<Punkt>& socket : RoomObjectDataExtensions::GetSockets(*holder->Data))
      if (Punkt::IsSocketPinCompatible(*socket, *pin)) sockets.push_back({holder, socket});
  }
  return sockets;
}

Ref<BindToCommand> BindingHelper::TryMakeSocketBindingCommand(Room& room, const CoordinateSpace2d& space,
                                                              const Ref<RoomObject>& object) {
  // Any binding that the object already has is left out of account here, and no unbind command is
  // added, unlike in TryRebind.
  const auto socket = FindSocket(room, MeetIn(space), *object, room.Objects);
  return socket ? PlugInto(*socket, room, object) : nullptr;
}

Ref<CommandBase> BindingHelper::TryMakeRebindCommand(Room& room, const CoordinateSpace2d& space,
                                                     const Ref<RoomObject>& object,
                                                     const std::vector<Ref<RoomObject>>& holders) {
  return TryRebind(room, MeetIn(space), object, holders);
}

Ref<CommandBase> BindingHelper::TryMakeRebindCommand(Room& room, const Ref<RoomObject>& object) {
  // The places are compared unprojected, so a pin right above a socket but at another height
  // doesn't meet it.
  const auto meet = [](Float3 pin, Float3 socket) {
    return pin.EpsilonEquals(socket, Settings::SocketAttachEpsilon.ToMM());
  };
  return TryRebind(room, meet, object, room.Objects);
}

BoxObjectPositionInfo BindingHelper::PutPinInto(const Punkt& socket, const RoomObject& holder, const RoomObject& object,
                                                BoxObjectPositionInfo box) {
  // The size is rounded first because the location below is calculated from it. The move command
  // rounds the size as well; if that happened only there, the box could change after its pin had
  // been fitted.
  box = RoundSize(box);
  const auto place = Distance3::FromMM(PunktExtensions::GetWorldSocketPosition(socket, holder));
  const RoomObjectData& data = *object.Data;
  box.Location =
      RoomObjectDataExtensions::GetPin(data)->GetPinToSocketLocation(data.Dimensions, box.Scale, place, box.Rotation);
  return box;
}

BoxObjectPositionInfo BindingHelper::PutPinBack(const Room& room, const RoomObject& object, BoxObjectPositionInfo box) {
  const auto own = GetOwnSocket(object, room);
  // Without a socket the box comes back as it was given, with its size not rounded.
  return own ? PutPinInto(*own->Socket, *own->RoomObject, object, box) : box;
}

Ref<BindToCommand> BindingHelper::TryMakeSanitaryMuralBindingCommand(Room& room, const Ref<RoomObject>& object,
                                                                     const Ref<SanitaryMural>& mural) {
  // No condition is tested here, so the caller decides whether the two belong together.
  return New<BindToCommand>(room, New<RoomObjectBindingParent>(object), New<SanitaryMuralBindingChild>(mural));
}

Ref<BindToCommand> BindingHelper::MakeObjectBindingCommand(Room& room, const Ref<Wall>& target,
                                                           const Ref<BindingChild>& child) {
  return New<BindToCommand>(room, New<WallBindingParent>(target), child);
}

Ref<BindToCommand> BindingHelper::TryMakeRectangularObjectBindingCommand(Room& room,
                                                                         const BoxObjectPositionInfo& position,
                                                                         float zoom, const Ref<BindingChild>& child) {
  // The reach is a distance on the screen, so the same setting covers less of the room the further
  // the view is zoomed in: a setting of 10 would give 5 at a zoom of 2. The zoom must not be zero.
  const Distance reach = Settings::BlockAutoBindScreenDistance / zoom;
  // The first wall within reach in the room's order is taken, not the nearest. With a reach of 5
  // and walls at distances 4 and 1, in that order, the one at 4 gets the box.
  for (const Ref<Wall>& wall : room.Walls)
    if (WallExtensions::DistanceTo(*wall, position) < reach) return MakeObjectBindingCommand(room, wall, child);
  return {};
}

Ref<UnbindCommand> BindingHelper::TryMakeUnbindCommand(Room& room, const ModelObject& item) {
  const Ref<Binding> binding = BindingExtensions::TryGetParentBinding(item, room);
  return binding ? New<UnbindCommand>(room, binding) : Ref<UnbindCommand>();
}

}  // namespace tessor
