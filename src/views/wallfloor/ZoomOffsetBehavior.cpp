#include "views/wallfloor/ZoomOffsetBehavior.h"

#include "model/project/ISelectionManager.h"
#include "views/input/InputEvents.h"

namespace tessor {

void ZoomOffsetBehavior::OnActivate() {
  _helper.emplace(View());
  _simpleWhileTouched.emplace(View());
}

void ZoomOffsetBehavior::OnDeactivate() {
  _helper->OnDeactivate();
  _simpleWhileTouched->Set(false);
  ToolBehaviorBase2D::OnDeactivate();
}

void ZoomOffsetBehavior::OnDrag(const TouchEvent& e) {
  // Simple drawing mode is switched off first: a tool may have taken over the drag, and the early return below would
  // leave the mode on.
  if (e.Phase == TouchPhase2::End || e.Phase == TouchPhase2::Canceled) _simpleWhileTouched->Set(false);
  if (Context().IsOneFingerOffsetLocked || IsOverEditableSelection()) return _helper->EndDrag();
  if (e.Phase == TouchPhase2::Start) _simpleWhileTouched->Set(true);
  _helper->OnDrag(e);
}

void ZoomOffsetBehavior::OnPinch(const TouchEvent& e) {
  const bool isPinching = e.Phase == TouchPhase2::Move;
  _simpleWhileTouched->Set(isPinching);
  if (isPinching) _helper->OnPinch(e);
}

bool ZoomOffsetBehavior::IsOverEditableSelection() const {
  const auto selection = Context().SelectionManager().Selection();
  return selection && selection->IsEditable() &&
         HitTestResultExtensions::ContainsObject(View().HitTestResults2D, *selection);
}

}  // namespace tessor
