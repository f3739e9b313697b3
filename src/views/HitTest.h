#pragma once
#include "model/IPickableItem.h"
#include "utility/Ref.h"

namespace tessor {

class IUiAdapterShape;

// A drawable under the pointer, with the element that it selects.
struct HitTestResult2D {
  Ref<IPickableItem> DatamodelItem;  // or none
  Ref<IUiAdapterShape> Shape;
  bool HasItem() const { return bool(DatamodelItem); }
};

}  // namespace tessor
