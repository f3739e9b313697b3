#include "views/3d/tools/EntitySelectBehavior3D.h"

#include <algorithm>

#include "model/project/ISelectionManager.h"
#include "views/3d/View3D.h"
#include "views/3d/scene/SceneObjectExtensions.h"
#include "views/base/Events.h"
#include "views/input/InputEvents.h"

namespace tessor {

void EntitySelectBehavior3D::OnEvent(const IEvent& busEvent) {
  if (const auto* change = dynamic_cast<const ThreeDViewPickFilterChangeEvent*>(&busEvent)) _typeFilter = change->Item;
}

// Only a click selects: a drag turned the camera.
void EntitySelectBehavior3D::OnMouseUp(const ToolMouseEvent& e) {
  if (e.IsClick && Has(e.ChangedButton, MouseButton::Left) && !Context().IsSelectionLocked) PickItem();
}

void EntitySelectBehavior3D::PickItem() {
  ISelectionManager& selectionManager = Context().SelectionManager();
  for (const HitTestResult3D& hit : View().HitTestResults3D) {
    const auto carrier = GetComponentOfType<ItemCarrierComponent>(*hit.BoundObject);
    const auto item = carrier ? As<IPickableItem>(carrier->DatamodelItem) : Ref<IPickableItem>();
    if (!item || !item->IsSelectable()) continue;
    const IPickableItem& candidate = *item;
    if (_typeFilter.empty() || std::ranges::count(_typeFilter, std::type_index(typeid(candidate))) > 0)
      return selectionManager.QueueForSelection(item);
  }
  selectionManager.QueueForDeselect();
}

}  // namespace tessor
