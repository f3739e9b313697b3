#pragma once
#include <optional>
#include <vector>

#include "model/elements/BoxObjectPositionInfo.h"
#include "model/elements/RoomObject.h"

namespace tessor {

class View2DBase;
class IUiAdapterShape;
struct CommandBase;
struct Room;

// The sockets into which an object can be plugged, as a view shows them at this moment: those that fit its pin, on
// objects that don't follow it. An elevation has those at its wall alone. There are none for an object without a pin.
class SocketDrawingHelper {
 public:
  // The object, or none, needn't be in the room yet.
  SocketDrawingHelper(const View2DBase& view, Ref<RoomObject> object);

  std::vector<Ref<IUiAdapterShape>> DrawSockets() const;  // a crossed circle on each
  std::vector<Float2> GetPlaces() const;                  // to snap to

  // Over a marker, the pointer itself snaps, in place of the object's corners.
  bool IsOverSocket(Distance2 pointer) const { return FindSocket(pointer); }
  // The object with its pin in the socket under the pointer, and turned like the object that has the socket.
  std::optional<BoxObjectPositionInfo> TryPlugIn(Distance2 pointer) const;
  // An object follows the one in whose socket it has been left, until it is dragged away. None if it needn't be bound
  // or unbound.
  Ref<CommandBase> MakeBindingCommand() const;

 private:
  struct Socket {
    RoomObjectExtensions::SocketHit Hit;
    Float2 Place;
  };
  const Socket* FindSocket(Distance2 pointer) const;  // the nearest whose marker is there, or none

  Room& _room;
  const Ref<RoomObject> _object;
  const float _reach;  // of the pointer, from the middle of a marker
  std::vector<Socket> _sockets;
};

}  // namespace tessor
