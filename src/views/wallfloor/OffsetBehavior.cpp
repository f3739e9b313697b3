/*
 * Passes the mouse and touch input to a helper that is made anew on each activation, so
 * `OnActivate` has to run before any other method.
 */
#include "views/wallfloor/OffsetBehavior.h"

#include "views/input/InputEvents.h"

namespace tessor {

void OffsetBehavior::OnActivate() {
  _helper.emplace(View());
  Context().Lock(true);
}

void OffsetBehavior::OnDeactivate() {
  _helper->OnDeactivate();
  Context().Lock(false);
  ToolBehaviorBase2D::OnDeactivate();
}

void OffsetBehavior::OnMouseDown(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left)) _helper->DoMouseDown(e);
}

void OffsetBehavior::OnMouseMove(const ToolMouseEvent& e) {
  // A move without the left button ends the pan, even if its release never arrived here.
  if (Has(e.Pressed, MouseButton::Left))
    _helper->DoMouseMove(e);
  else
    _helper->EndPan();
}

void OffsetBehavior::OnMouseUp(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left)) _helper->EndPan();
}

}  // namespace tessor
