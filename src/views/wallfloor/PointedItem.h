#pragma once
#include <functional>

#include "model/elements/IPickableItem.h"
#include "views/drawing/HitTest.h"

namespace tessor {

// The item that the pointer means where several lie on top of each other: the topmost one, or of several of its kind
// the one that stands highest. None if there is no item that counts.
Ref<IPickableItem> FindPointedItem(std::vector<HitTestResult2D> results,
                                   const std::function<bool(const IPickableItem&)>& counts = {});

}  // namespace tessor
