#pragma once
#include "utility/WeakEvent.h"

namespace tessor {

class UiCommandContext;

// Sends DocumentContentsChanged for every change of the room, so that the front end can autosave. Nothing is sent while
// the room is empty.
class RoomInvalidateListener : public IWeakEventHandleOwner {
 public:
  explicit RoomInvalidateListener(UiCommandContext& context);
  WeakEventHandle& Handle() override { return _handle; }

 private:
  void RoomItemChanged();

  UiCommandContext& _context;
  WeakEventHandle _handle;
};

}  // namespace tessor
