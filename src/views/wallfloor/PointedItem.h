#pragma once
#include <functional>

#include "model/elements/IPickableItem.h"
#include "views/drawing/HitTest.h"

namespace tessor {

// The item to pick where several overlap under the pointer: among those of the same type as the topmost, the one with
// the greatest `HitTestableShapeTag::PickHeight`. Items for which `counts` is false are ignored. Null if no item is
// left.
Ref<IPickableItem> FindPointedItem(std::vector<HitTestResult2D> results,
                                   const std::function<bool(const IPickableItem&)>& counts = {});

}  // namespace tessor
