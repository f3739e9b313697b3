#pragma once
#include "utility/WeakEvent.h"

namespace tessor {

class UiCommandContext;

// Tells the front end of every change of the room, so that it can be saved now and then. An empty room is silent.
class RoomInvalidateListener : public IWeakEventHandleOwner {
 public:
  explicit RoomInvalidateListener(UiCommandContext& context);
  WeakEventHandle& Handle() override { return _handle; }

 private:
  template <class T>
  void ListenTo(T& updates);
  void RoomItemChanged();

  UiCommandContext& _context;
  WeakEventHandle _handle;
};

}  // namespace tessor
