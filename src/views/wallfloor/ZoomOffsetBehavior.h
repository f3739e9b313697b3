/*
 * Connects a 2D view's mouse, wheel, key and touch events to one helper that changes the view's
 * zoom and offset. Mouse, wheel and key events pass straight through, while touches are first
 * checked against the selection and the offset lock. OnActivate must run before the other
 * handlers, because it creates the helper and the hold that they dereference.
 */
#pragma once
#include <optional>

#include "views/base/ToolBehavior.h"
#include "views/base/View2DBase.h"
#include "views/wallfloor/ZoomOffsetBehaviorHelper.h"

namespace tessor {

// Pans and zooms a 2D view at any time, whatever tool is chosen.
class ZoomOffsetBehavior : public ToolBehaviorBase2D<View2DBase> {
 public:
  void OnActivate() override;
  void OnDeactivate() override;
  void OnMouseDown(const ToolMouseEvent& e) override { _helper->OnMouseDown(e); }
  void OnMouseMove(const ToolMouseEvent& e) override { _helper->OnMouseMove(e); }
  void OnMouseUp(const ToolMouseEvent& e) override { _helper->OnMouseUp(e); }
  void OnMouseScroll(const ToolMouseEvent& e) override { _helper->OnMouseScroll(e); }
  void OnKeyUp(const KeyboardEvent& e) override { _helper->OnKeyUp(e); }
  void OnDrag(const TouchEvent& e) override;
  void OnPinch(const TouchEvent& e) override;
  Ref<IDrawingLayer2D> GetToolOverlay() override { return _helper->GetToolFeedbackLayer(); }

 private:
  // A one-finger drag that this claims is left to the selected item and doesn't pan.
  bool IsOverEditableSelection() const;

  std::optional<ZoomOffsetBehaviorHelper> _helper;
  std::optional<SimpleDrawingHold> _simpleWhileTouched;
};

}  // namespace tessor
