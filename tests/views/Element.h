#pragma once
#include "model/elements/IPickableItem.h"

namespace tessor {

// A minimal selectable item, for tests that need no real element of a room.
struct Element : IPickableItem {
  bool IsSelectable() const override { return true; }
  bool IsEditable() const override { return true; }
  Ref<IPickableItem> Clone() const override { return New<Element>(); }
};

}  // namespace tessor
