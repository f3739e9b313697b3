#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "model/elements/BoxObjectPositionInfo.h"
#include "model/elements/RoomObject.h"
#include "views/plan/tools/SocketDrawingHelper.h"

namespace tessor {

class ToolBehavior2D;
class View2DBase;
struct CommandBase;

// The part of a 2D tool that plugs the object in hand into the socket of another one, as a tap into its basin. All
// sockets that the view shows get a marker; those that fit the object's pin draw the pointer to them.
class SocketPlugging {
 public:
  // `getObject` gives the object in hand, which needn't be in the room yet, or none.
  SocketPlugging(ToolBehavior2D& tool, std::function<Ref<RoomObject>()> getObject);
  SocketPlugging(const SocketPlugging&) = delete;
  SocketPlugging& operator=(const SocketPlugging&) = delete;

  const Ref<SocketDrawingHelper> Markers = New<SocketDrawingHelper>();

  // Looks for the sockets anew, after the room or the object in hand has changed.
  void Refresh();
  // For a placing tool: if the new object has a pin, the markers are in the overlay from now on, and follow the room.
  void ShowMarkersIn(CompositeDrawingLayer2D& overlay);

  // Over a fitting socket the pointer itself snaps, in place of the object's corners, and nothing holds it back. The
  // tool tells where the pointer is each time it is asked for its snapping points.
  void SetPointer(std::optional<Distance2> pointer) { _isOverSocket = pointer && FindSocket(*pointer); }
  bool IsOverSocket() const { return _isOverSocket; }

  // The object with its pin in the socket under the pointer, and turned like the object that has the socket.
  std::optional<BoxObjectPositionInfo> TryPlugIn(Distance2 pointer) const;
  // For the object once it is in the room and let go. None if it needn't be bound or unbound.
  Ref<CommandBase> TryMakeRebindCommand(const Ref<RoomObject>& object) const;

 private:
  struct Socket {
    RoomObjectExtensions::SocketHit Hit;
    Float2 Place;  // in the view
  };
  View2DBase& View() const;
  std::vector<Ref<RoomObject>> GetShownObjects() const;
  const Socket* FindSocket(Distance2 pointer) const;  // the nearest whose marker is there, or none

  ToolBehavior2D& _tool;
  const std::function<Ref<RoomObject>()> _getObject;
  std::vector<Socket> _fitting;
  bool _isOverSocket = false;
};

}  // namespace tessor
