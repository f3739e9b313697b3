#include "views/wallfloor/EntitySelectBehavior2D.h"

#include <utility>

#include "model/project/ISelectionManager.h"
#include "views/wallfloor/PointedItem.h"

namespace tessor {

void EntitySelectBehavior2D::OnMouseDown(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left)) _press = e.SnappedPosition;
}

void EntitySelectBehavior2D::OnMouseUp(const ToolMouseEvent& e) {
  if (!Has(e.ChangedButton, MouseButton::Left)) return;
  const auto press = std::exchange(_press, {});
  if (!press || e.IsClick) return TrySelectObject();
  View().UpdateHitTest(*press);
  TrySelectObject();
  View().UpdateHitTest(e.SnappedPosition);  // for the other tools
}

// Escape takes back what is being dragged, and deselects it. Without this, the release would select it again.
void EntitySelectBehavior2D::OnKeyDown(const KeyboardEvent& e) {
  if (e.Key == Key::Escape) _press.reset();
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
