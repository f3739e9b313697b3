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

// The part of a 2D tool that plugs the dragged object into the socket of another one, as a tap into its basin. All
// sockets that the view shows get a marker; the pointer snaps to those that fit the object's pin.
class SocketPlugging {
 public:
  // `getObject` returns the object being dragged or placed, which needn't be in the room yet, or null.
  template <class TTool>
  SocketPlugging(TTool& tool, std::function<Ref<RoomObject>()> getObject)
      : SocketPlugging(
            tool, [&tool]() -> View2DBase& { return tool.View(); }, std::move(getObject)) {}
  SocketPlugging(const SocketPlugging&) = delete;
  SocketPlugging& operator=(const SocketPlugging&) = delete;

  const Ref<SocketDrawingHelper> Markers = New<SocketDrawingHelper>();

  // Finds and marks the sockets again. Call it after the room or the dragged object has changed.
  void Refresh();
  // For a placing tool: if the new object has a pin, adds the markers to `overlay` and keeps them up to date.
  void ShowMarkersIn(CompositeDrawingLayer2D& overlay);

  // The tool calls this from `GetSnappingPoints`. While `IsOverSocket`, it snaps the pointer itself instead of the
  // object's corners, and applies no constraint.
  void SetPointer(std::optional<Distance2> pointer) { _isOverSocket = pointer && FindSocket(*pointer); }
  bool IsOverSocket() const { return _isOverSocket; }

  // The object's box with its pin in the socket under the pointer, turned like the object that has the socket. Empty if
  // no fitting socket is there.
  std::optional<BoxObjectPositionInfo> TryPlugIn(Distance2 pointer) const;
  // The command that binds the dropped object to a socket, or unbinds it; null if neither is needed. The object must be
  // in the room.
  Ref<CommandBase> TryMakeRebindCommand(const Ref<RoomObject>& object) const;

 private:
  struct Socket {
    RoomObjectExtensions::SocketHit Hit;
    Float2 Place;  // in the view's plane, in mm
  };
  SocketPlugging(ToolBehavior2D& tool, std::function<View2DBase&()> getView,
                 std::function<Ref<RoomObject>()> getObject);
  std::vector<Ref<RoomObject>> GetShownObjects() const;
  const Socket* FindSocket(Distance2 pointer) const;  // the nearest fitting socket within reach, or null

  ToolBehavior2D& _tool;
  const std::function<View2DBase&()> _getView;
  const std::function<Ref<RoomObject>()> _getObject;
  std::vector<Socket> _fitting;
  bool _isOverSocket = false;
};

}  // namespace tessor
