/*
 * Finds the sockets that the object in hand fits, and lets the pointer snap to them. `Refresh`
 * fills `_fitting` and the markers; `FindSocket` searches that list for `SetPointer` and
 * `TryPlugIn`. `SetPointer` must come before the snapping, which offers sockets only while
 * `_isOverSocket`. After the drop, `TryMakeRebindCommand` settles the binding.
 */
#include "views/plan/tools/SocketPlugging.h"

#include <algorithm>

#include "commands/elements/BindingHelper.h"
#include "commands/updates/UpdatesManager.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "views/base/ShownWall.h"
#include "views/base/ToolBehavior.h"
#include "views/base/View2DBase.h"
#include "views/drawing/CoordinateSpaceConverter.h"
#include "views/snapping/ElementSnappingFactories.h"

namespace tessor {

SocketPlugging::SocketPlugging(ToolBehavior2D& tool, std::function<View2DBase&()> getView,
                               std::function<Ref<RoomObject>()> getObject)
    : _tool(tool), _getView(std::move(getView)), _getObject(std::move(getObject)) {
  // The function keeps `this`, so this part must live as long as the tool may ask for snapping
  // places.
  tool.RegisterSnapping(SocketSnappingFactory([this] {
    std::vector<Float2> places;
    if (_isOverSocket)
      for (const Socket& socket : _fitting) places.push_back(socket.Place);
    return places;
  }));
}

// An elevation counts only the objects that it shows: sockets at the opposite wall would project under the pointer too.
std::vector<Ref<RoomObject>> SocketPlugging::GetShownObjects() const {
  // This is a copy of the list, so leaving objects out doesn't touch the room.
  std::vector<Ref<RoomObject>> objects = _tool.Context().Room().Objects;
  std::erase_if(objects, [&](const Ref<RoomObject>& object) { return !_getView().Shows(*object); });
  return objects;
}

void SocketPlugging::Refresh() {
  // Clearing comes before the test for an object, so without one no old marker or socket remains.
  Markers->Clear();
  _fitting.clear();
  const Ref<RoomObject> object = _getObject();
  if (!object) return;
  // `DrawSockets` projects with the layer's `Space`, so it has to be set before the loop.
  const CoordinateSpace2d space = Markers->Space = _getView().GetCoordinateSpace();
  const std::vector<Ref<RoomObject>> shown = GetShownObjects();
  for (const Ref<RoomObject>& holder : shown) Markers->DrawSockets(*holder);
  for (const auto& hit : BindingHelper::GetFittingSockets(*object, shown, _tool.Context().Room()))
    _fitting.push_back({hit, space.Project(PunktExtensions::GetWorldSocketPosition(*hit.Socket, *hit.Object))});
}

void SocketPlugging::ShowMarkersIn(CompositeDrawingLayer2D& overlay) {
  // The object must exist by now, unlike in `Refresh`, which accepts null.
  if (!RoomObjectDataExtensions::GetPin(*_getObject()->Data)) return;
  constexpr int SocketsSlot = 2;
  overlay.SetChildNode(SocketsSlot, Markers);
  const auto refresh = [this](const auto&...) { Refresh(); };
  SubscribeToChanges(_tool, _tool.Context().UpdatesManager().RoomObject(), refresh);
  // A view that shows no single wall, for which the cast gives null, needs no such subscription.
  if (auto* elevation = dynamic_cast<IShownWall*>(&_getView())) SubscribeTo(_tool, elevation->WallChanged(), refresh);
  // Fills the markers at once, without waiting for a change.
  Refresh();
}

std::optional<BoxObjectPositionInfo> SocketPlugging::TryPlugIn(Distance2 pointer) const {
  const Socket* socket = FindSocket(pointer);
  if (!socket) return std::nullopt;
  const RoomObject &holder = *socket->Hit.Object, &object = *_getObject();
  // The box is a copy, turned before the pin is put in; the object itself isn't moved here.
  BoxObjectPositionInfo box = *object.Position;
  box.Rotation = holder.Position->Rotation;
  return BindingHelper::PutPinInto(*socket->Hit.Socket, holder, object, box);
}

Ref<CommandBase> SocketPlugging::TryMakeRebindCommand(const Ref<RoomObject>& object) const {
  return BindingHelper::TryMakeRebindCommand(_tool.Context().Room(), _getView().GetCoordinateSpace(), object,
                                             GetShownObjects());
}

const SocketPlugging::Socket* SocketPlugging::FindSocket(Distance2 pointer) const {
  // The marker's radius is a length in the room, the tolerance one on the screen. A radius of 30
  // mm and a tolerance worth 20 mm at this zoom reach 50 mm from the socket's centre.
  const Distance reach = Settings::SocketGizmoRadius +
                         CoordinateSpaceConverter::ScreenToWorld(Settings::SocketAttachEpsilon, _getView().Zoom());
  const auto getDistance = [&](const Socket& socket) { return Float2::Distance(socket.Place, pointer.ToMM()); };
  const auto nearest = std::ranges::min_element(_fitting, {}, getDistance);
  // With no fitting socket, `nearest` is the end of the list and mustn't be read. The pointer
  // returned is valid only until the next `Refresh`.
  return nearest != _fitting.end() && getDistance(*nearest) <= reach.ToMM() ? &*nearest : nullptr;
}

}  // namespace tessor
