#include "views/3d/tools/EntitySelectBehavior3D.h"

#include <algorithm>

#include "model/project/ISelectionManager.h"
#include "views/3d/View3D.h"
#include "views/3d/scene/SceneObjectExtensions.h"
#include "views/base/Events.h"
#include "views/input/InputEvents.h"

namespace tessor {
namespace {

// Such as an arrow by which the selected element is moved.
bool IsVisibleHandle(const HitTestResult3D& hit) {
  return !GetComponentOfType<ItemCarrierComponent>(*hit.BoundObject) &&
         GetComponentOfType<MaterialComponent>(*hit.BoundObject);
}

}  // namespace

void EntitySelectBehavior3D::OnEvent(const IEvent& busEvent) {
  if (const auto* change = dynamic_cast<const ThreeDViewPickFilterChangeEvent*>(&busEvent)) _typeFilter = change->Item;
}

// Only a click selects: a drag turned the camera.
void EntitySelectBehavior3D::OnMouseUp(const ToolMouseEvent& e) {
  if (e.IsClick && Has(e.ChangedButton, MouseButton::Left) && !Context().IsSelectionLocked) PickItem();
}

// Selects what is behind a handle, too. Whoever clicks on one with nothing behind it doesn't mean to deselect.
void EntitySelectBehavior3D::PickItem() {
  ISelectionManager& selectionManager = Context().SelectionManager();
  const std::vector<HitTestResult3D>& hits = View().HitTestResults3D;
  for (const HitTestResult3D& hit : hits) {
    const auto carrier = GetComponentOfType<ItemCarrierComponent>(*hit.BoundObject);
    const auto item = carrier ? As<IPickableItem>(carrier->DatamodelItem) : Ref<IPickableItem>();
    if (!item || !item->IsSelectable()) continue;
    const IPickableItem& candidate = *item;
    if (_typeFilter.empty() || std::ranges::count(_typeFilter, std::type_index(typeid(candidate))) > 0)
      return selectionManager.QueueForSelection(item);
  }
  if (std::ranges::none_of(hits, IsVisibleHandle)) selectionManager.QueueForDeselect();
}

}  // namespace tessor
