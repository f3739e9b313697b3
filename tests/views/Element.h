#pragma once
#include "model/elements/IPickableItem.h"

namespace tessor {

// Something that can be selected.
struct Element : IPickableItem {
  bool IsSelectable() const override { return true; }
  bool IsEditable() const override { return true; }
  Ref<IPickableItem> Clone() const override { return New<Element>(); }
};

}  // namespace tessor
