#include "views/wallfloor/EntitySelectBehavior2D.h"

#include "model/project/ISelectionManager.h"
#include "views/input/InputEvents.h"
#include "views/wallfloor/PointedItem.h"

namespace tessor {
void EntitySelectBehavior2D::OnMouseUp(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left)) TrySelectObject();
}

void EntitySelectBehavior2D::TrySelectObject() {
  if (Context().IsSelectionLocked) return;
  const auto canSelect = [this](const IPickableItem& item) { return CanSelect(item); };
  if (const Ref<IPickableItem> item = FindPointedItem(View().HitTestResults2D, canSelect))
    Context().SelectionManager().QueueForSelection(item);
  else
    Context().SelectionManager().QueueForDeselect();
}

}  // namespace tessor
