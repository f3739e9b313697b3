/*
 * Passes a view's ticks and input events on to its tool manager, and ties tools and subscriptions
 * to the time between `Initialise` and `Deactivate`. The derived class supplies the tool manager
 * through a virtual function, so the manager is first used in `Initialise` and not in the
 * constructor.
 */
#include "views/base/ViewBase.h"

#include "catalogue/resources/ResourcesProvider.h"
#include "model/project/Framework.h"

namespace tessor {

ViewBase::ViewBase(tessor::Framework& framework, IUiAdapter* uiAdapter)
    : Framework(framework), _toolContext(framework, uiAdapter, *this) {
  if (framework.ResourceDownloadManager) _resourcesProvider = framework.ResourceDownloadManager->MakeResourceProvider();
}

ViewBase::~ViewBase() = default;

void ViewBase::Initialise() {
  ToolManager().OnActivate(_toolContext);
  _isActive = true;
}

void ViewBase::Deactivate() {
  // Cleared first, so that a tool replacement still queued by `View2DBase` finds the view inactive
  // and does nothing.
  _isActive = false;
  // The list is emptied before the loop, so a disposal that adds a subscription can't disturb the
  // iteration.
  for (const auto& subscription : std::exchange(_eventSubscriptions, {})) subscription->Dispose();
  ToolManager().OnDeactivate();
}

void ViewBase::OnTick() { ToolManager().OnTick(); }

void ViewBase::OnMouseDown(const FrontendMouseEvent& e) { ToolManager().OnMouseDown(e); }
void ViewBase::OnMouseMove(const FrontendMouseEvent& e) { ToolManager().OnMouseMove(e); }
void ViewBase::OnMouseScroll(const FrontendMouseEvent& e) { ToolManager().OnMouseScroll(e); }
void ViewBase::OnMouseUp(const FrontendMouseEvent& e) { ToolManager().OnMouseUp(e); }
void ViewBase::OnKeyDown(const KeyboardEvent& e) { ToolManager().OnKeyDown(e); }
void ViewBase::OnKeyUp(const KeyboardEvent& e) { ToolManager().OnKeyUp(e); }
void ViewBase::OnDoubleTap(const TouchEvent& e) { ToolManager().OnDoubleTap(e); }
void ViewBase::OnTap(const TouchEvent& e) { ToolManager().OnTap(e); }
void ViewBase::OnDrag(const TouchEvent& e) { ToolManager().OnDrag(e); }
void ViewBase::OnDrag2Fingers(const TouchEvent& e) { ToolManager().OnDrag2Fingers(e); }
void ViewBase::OnDrag3Fingers(const TouchEvent& e) { ToolManager().OnDrag3Fingers(e); }
void ViewBase::OnPinch(const TouchEvent& e) { ToolManager().OnPinch(e); }

}  // namespace tessor
