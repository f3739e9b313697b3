/*
 * Collects the sockets that an object's pin fits, draws markers on them, and plugs the object in.
 * The constructor does the search once and stores each socket with its place in the view's plane.
 * Drawing, snapping and `TryPlugIn` use these flat places, whereas `MakeBindingCommand` compares
 * positions in the room after the object has been placed.
 */
#include "views/plan/wall/SocketDrawingHelper.h"

#include <algorithm>
#include <numbers>

#include "commands/core/CommandsManager.h"
#include "commands/elements/BindingCommands.h"
#include "commands/elements/BindingHelper.h"
#include "model/elements/Wall.h"
#include "model/project/Framework.h"
#include "model/room/Bindings.h"
#include "model/settings/Settings.h"
#include "views/base/ShownWall.h"
#include "views/base/View2DBase.h"
#include "views/drawing/CoordinateSpaceConverter.h"
#include "views/drawing/UiAdapterShape.h"
#include "views/plan/wall/ElevationDrawer.h"

namespace tessor {
namespace {

// A socket on the opposite wall lies right behind the pointer too.
std::vector<Ref<RoomObject>> GetShownHolders(const View2DBase& view, const RoomObject& object, const Room& room) {
  auto holders = BindingHelper::GetPossibleHolders(object, room);
  // A view that shows no particular wall keeps all holders. An elevation that has no wall at the
  // moment loses them all.
  if (const auto* elevation = dynamic_cast<const IShownWall*>(&view))
    std::erase_if(holders, [&, wall = elevation->CurrentWall()](const Ref<RoomObject>& holder) {
      return !wall || !ElevationDrawer::IsAtWall(*holder, *wall, room);
    });
  return holders;
}

}  // namespace

// The reach adds a screen tolerance, converted at the current zoom, to the marker's radius: 40 mm
// and a tolerance worth 10 mm make 50. It isn't updated later, nor are the stored places, so a
// helper is good for one zoom and one state of the room. It also holds the room by reference and
// mustn't outlive it.
SocketDrawingHelper::SocketDrawingHelper(const View2DBase& view, Ref<RoomObject> object)
    : _room(view.Framework.Room()),
      _object(std::move(object)),
      _reach((Settings::SocketGizmoRadius +
              CoordinateSpaceConverter::ScreenToWorld(Settings::SocketAttachEpsilon, view.Zoom()))
                 .ToMM()) {
  const Ref<Punkt> pin = _object ? RoomObjectDataExtensions::GetPin(*_object->Data) : Ref<Punkt>();
  if (!pin) return;
  const CoordinateSpace2d space = view.GetCoordinateSpace();
  for (const Ref<RoomObject>& holder : GetShownHolders(view, *_object, _room))
    for (const Ref<Punkt>& socket : RoomObjectDataExtensions::GetSockets(*holder->Data))
      if (Punkt::IsSocketPinCompatible(*socket, *pin))
        _sockets.push_back(
            {{holder, socket}, space.Project(PunktExtensions::GetWorldSocketPosition(*socket, *holder))});
}

std::vector<Ref<IUiAdapterShape>> SocketDrawingHelper::DrawSockets() const {
  // Half the extent of each diagonal, so that the cross ends on the circle: for a radius of 50 the
  // offset is about 35.4 both ways, which is again 50 from the middle.
  const float radius = Settings::SocketGizmoRadius.ToMM(), side = radius / std::numbers::sqrt2_v<float>;
  const Pen pen{Settings::SocketGizmoColor};
  std::vector<Ref<IUiAdapterShape>> shapes;
  for (const auto& [hit, place] : _sockets) {
    shapes.push_back(MakeDrawable(Pie(place, radius, {Colors::Empty}, pen), ZIndexHint::Gizmo,
                                  {New<SocketTag>(hit.Socket, Settings::SocketAttachEpsilon)}));
    for (const Float2 diagonal : {Float2(side, side), Float2(side, -side)})
      shapes.push_back(MakeDrawable(Path({place - diagonal, place + diagonal}, pen), ZIndexHint::Gizmo));
  }
  return shapes;
}

std::vector<Float2> SocketDrawingHelper::GetPlaces() const {
  std::vector<Float2> places;
  for (const Socket& socket : _sockets) places.push_back(socket.Place);
  return places;
}

std::optional<BoxObjectPositionInfo> SocketDrawingHelper::TryPlugIn(Distance2 pointer) const {
  const Socket* socket = FindSocket(pointer);
  if (!socket) return std::nullopt;
  // A socket can only be found if the constructor saw an object with a pin, so `_object` isn't
  // null from here on.
  const RoomObject& holder = *socket->Hit.Object;
  const auto target = Distance3::FromMM(PunktExtensions::GetWorldSocketPosition(*socket->Hit.Socket, holder));
  const RoomObjectData& data = *_object->Data;
  BoxObjectPositionInfo box = *_object->Position;
  // The rotation must be set before the location, which is computed from it. The other way round,
  // the pin would miss the socket whenever the two objects are turned differently.
  box.Rotation = holder.Position->Rotation;
  box.Location =
      RoomObjectDataExtensions::GetPin(data)->GetPinToSocketLocation(data.Dimensions, box.Scale, target, box.Rotation);
  return box;
}

Ref<CommandBase> SocketDrawingHelper::MakeBindingCommand() const {
  const Ref<Punkt> pin = _object ? RoomObjectDataExtensions::GetPin(*_object->Data) : Ref<Punkt>();
  if (!pin) return {};
  // Compared in the room and not in the view's plane, where a pin far in front of a socket would
  // seem to be in it. The first socket within the tolerance is taken, not the nearest.
  const Float3 place = PunktExtensions::GetWorldSocketPosition(*pin, *_object);
  const auto met = std::ranges::find_if(_sockets, [&](const Socket& socket) {
    return PunktExtensions::GetWorldSocketPosition(*socket.Hit.Socket, *socket.Hit.Object)
        .EpsilonEquals(place, Settings::SocketAttachEpsilon.ToMM());
  });
  const auto binding = BindingExtensions::TryGetParentBinding(*_object, _room);
  const bool wasPluggedIn = binding && As<RoomObjectSocketBindingParent>(binding->Parent);
  // A binding to something other than a socket survives as long as no socket is met.
  if (met == _sockets.end() && !wasPluggedIn) return {};
  const auto commands = New<CompositeCommand>();
  // The old binding goes first, then the new one comes. An object pulled out of a socket is only
  // unbound, and one moved from socket to socket gets both commands as a single composite.
  if (binding) commands->Add(New<UnbindCommand>(_room, binding));
  if (met != _sockets.end())
    commands->Add(New<BindToCommand>(_room, New<RoomObjectSocketBindingParent>(met->Hit.Object, met->Hit.Socket),
                                     New<RoomObjectPinBindingChild>(_object, pin)));
  return commands;
}

const SocketDrawingHelper::Socket* SocketDrawingHelper::FindSocket(Distance2 pointer) const {
  const auto getDistance = [&](const Socket& socket) { return Float2::Distance(socket.Place, pointer.ToMM()); };
  const auto nearest = std::ranges::min_element(_sockets, {}, getDistance);
  return nearest != _sockets.end() && getDistance(*nearest) <= _reach ? &*nearest : nullptr;
}

}  // namespace tessor
