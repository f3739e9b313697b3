/*
 * Turns raw mouse, touch and key events into calls on the view's behaviours. A pointer position is
 * converted to world coordinates, snapped, remembered and, except for double taps and pinches,
 * hit-tested before the behaviours get it, so that they find current results; keys skip these
 * steps. `OnActivate` must come first, since it stores the context that `ReplaceBehaviors` hands
 * to new tools. Bus events go through the same loop over the behaviours as input does.
 */
#include "views/base/ToolManager.h"

#include "model/project/ISelectionManager.h"
#include "views/base/GlobalWatches.h"
#include "views/base/ToolBehavior.h"
#include "views/base/ViewBase.h"
#include "views/input/InputEvents.h"

namespace tessor {

namespace {

void WatchPositions(const PointEventPosition& unsnapped, const PointEventPosition& snapped) {
  GlobalWatches::Set("position pixel:", unsnapped.PixelPosition.ToString());
  GlobalWatches::Set("position world 2d:", unsnapped.World2DPosition.ToString());
  GlobalWatches::Set("position world:", unsnapped.WorldPosition.ToString());
  GlobalWatches::Set("snapped position pixel:", snapped.PixelPosition.ToString());
  GlobalWatches::Set("snapped position world 2d:", snapped.World2DPosition.ToString());
  GlobalWatches::Set("snapped position world:", snapped.WorldPosition.ToString());
}

}  // namespace

ToolManager::ToolManager(ViewBase& view) : _view(view) {
  EventBus.EventPushed.Add(this, [this](const IEvent& busEvent) {
    ForEachActive([&](ToolBehaviorBase& behavior) { behavior.OnEvent(busEvent); });
  });
}

ToolManager::~ToolManager() = default;

ToolContext& ToolManager::ToolContext() const {
  if (!_context) throw InvalidOperationError("Tool must be activated.");
  return *_context;
}

void ToolManager::OnActivate(tessor::ToolContext& context) {
  _staticBehaviors = GetStaticBehaviors();
  _context = &context;
  SubscribeTo(*this, context.SelectionManager().SelectionChanged(), [this] {
    // After touch input alone this is skipped, but `ToolManager2D` repeats the hit test in
    // `RefreshHighlight` for touches too.
    if (_lastMousePosition) RefreshHitTestFromCache();
    RefreshHighlight();
  });
  for (const auto& behavior : _staticBehaviors) {
    behavior->SetBus(EventBus);
    behavior->Activate(context);
  }
  // A second loop, so that each behaviour can rely on the others being active.
  for (const auto& behavior : _staticBehaviors) behavior->OnAfterActivate();
}

void ToolManager::OnDeactivate() {
  // Behaviours that are already disposed are skipped here, so none is deactivated twice.
  ForEachActive([](ToolBehaviorBase& behavior) { behavior.OnDeactivate(); });
  _handle.UnsubscribeAll();
}

void ToolManager::ReplaceBehaviors(Tools newTools) {
  // Raises an error before `OnActivate`, while the old tools are still untouched.
  auto& context = ToolContext();
  // The loop runs over a copy, so it stays valid if a tool changes `_children` while it is being
  // deactivated.
  for (const auto& tool : Tools(_children)) tool->OnDeactivate();
  ClearSnappingOverlay();
  _children = newTools;
  for (const auto& tool : newTools) {
    tool->SetBus(EventBus);
    tool->Activate(context);
    // This follows `Activate`, so that the snappings which the tool registers on activation are
    // already there to be switched.
    OnChildAdded();
  }
  for (const auto& tool : newTools) tool->OnAfterActivate();
}

Tools ToolManager::GetStaticBehaviors() { return _view.GetStaticBehaviors(); }

Tools ToolManager::GetAllBehaviors() const {
  Tools all = _staticBehaviors;
  all.insert(all.end(), _children.begin(), _children.end());
  return all;
}

// Calls `handler` for a copy of the list of behaviours. A handler may replace the tools or deactivate the view, so
// behaviours that were disposed during the loop are skipped.
template <class Handler>
void ToolManager::ForEachActive(Handler handler) {
  // Tools that are added during the loop aren't in the copy, so they don't get the input that
  // brought them in.
  for (const auto& behavior : GetAllBehaviors())
    if (!behavior->Handle().IsDisposed()) handler(*behavior);
}

template <class Event>
void ToolManager::Dispatch(const Event& e, void (ToolBehaviorBase::*handler)(const Event&)) {
  ForEachActive([&](ToolBehaviorBase& behavior) { (behavior.*handler)(e); });
}

// A hand that slips during a click still means what it pressed, so the pointer rests there until the click is a drag.
void ToolManager::DispatchMouse(const FrontendMouseEvent& e, void (ToolBehaviorBase::*handler)(const ToolMouseEvent&)) {
  // Once the pointer has gone too far, the press is forgotten for good: coming back to the same
  // place doesn't make it a click again. Until then, a press at pixel (100, 100) followed by a
  // move to (101, 100) is still dispatched at (100, 100), if `IsAtPress` accepts that distance.
  if (_press && !IsAtPress(*_press, e.PixelSpacePosition)) _press.reset();
  const PointEventPosition unsnapped = _view.CalculateWorldPosition(_press.value_or(e.PixelSpacePosition));
  const PointEventPosition snapped = Snap(unsnapped);
  if (GlobalWatches::AreWatched()) WatchPositions(unsnapped, snapped);
  _lastMousePosition = snapped.PixelPosition;
  _view.UpdateHitTest(snapped);
  Dispatch(ToolMouseEvent{e, {unsnapped, snapped, _press.has_value()}}, handler);
}

void ToolManager::DispatchTouch(const TouchEvent& e, void (ToolBehaviorBase::*handler)(const TouchEvent&),
                                bool updateHitTest) {
  TouchEvent touch = e;
  touch.UnsnappedPosition = _view.CalculateWorldPosition(e.PixelSpacePosition);
  touch.SnappedPosition = Snap(touch.UnsnappedPosition);
  _lastTouchPosition = touch.PixelPosition();
  // Without the update, the behaviours see the results of the previous hit test. The position is
  // stored above all the same, so a later refresh uses it.
  if (updateHitTest) _view.UpdateHitTest(touch.SnappedPosition);
  Dispatch(touch, handler);
}

void ToolManager::DispatchDrag(const TouchEvent& e, void (ToolBehaviorBase::*handler)(const TouchEvent&)) {
  DispatchTouch(e, handler, true);
  // The snapping lines stay between the steps of a drag and go only after the tools have handled
  // its last one.
  if (e.Phase == TouchPhase2::End || e.Phase == TouchPhase2::Canceled) ClearSnappingOverlay();
}

void ToolManager::OnMouseDown(const FrontendMouseEvent& e) {
  const bool isFirstButton = e.Pressed == e.ChangedButton;
  // A further button pressed while one is held ends the possible click, and positions follow the
  // pointer again.
  _press = isFirstButton ? std::optional(e.PixelSpacePosition) : std::nullopt;
  DispatchMouse(e, &ToolBehaviorBase::OnMouseDown);
}

void ToolManager::OnMouseMove(const FrontendMouseEvent& e) { DispatchMouse(e, &ToolBehaviorBase::OnMouseMove); }
void ToolManager::OnMouseScroll(const FrontendMouseEvent& e) { DispatchMouse(e, &ToolBehaviorBase::OnMouseScroll); }
void ToolManager::OnMouseUp(const FrontendMouseEvent& e) {
  DispatchMouse(e, &ToolBehaviorBase::OnMouseUp);
  // Reset only after the dispatch, so that the behaviours still learn that this release ends a
  // click and get the position of the press.
  _press.reset();
  ClearSnappingOverlay();
}

void ToolManager::OnPointerLeft() {
  // The positions must be forgotten first. Otherwise `RefreshHighlight` could repeat the hit test
  // at the old place and bring back the results that `ClearHitTest` has removed.
  _lastMousePosition = _lastTouchPosition = std::nullopt;
  _view.ClearHitTest();
  RefreshHighlight();
  ClearSnappingOverlay();
  ForEachActive([](ToolBehaviorBase& behavior) { behavior.OnPointerLeft(); });
}

void ToolManager::OnTap(const TouchEvent& e) {
  DispatchTouch(e, &ToolBehaviorBase::OnTap, true);
  ClearSnappingOverlay();
}
void ToolManager::OnDoubleTap(const TouchEvent& e) {
  DispatchTouch(e, &ToolBehaviorBase::OnDoubleTap, false);
  ClearSnappingOverlay();
}
void ToolManager::OnPinch(const TouchEvent& e) {
  DispatchTouch(e, &ToolBehaviorBase::OnPinch, false);
  ClearSnappingOverlay();
}
void ToolManager::OnDrag(const TouchEvent& e) { DispatchDrag(e, &ToolBehaviorBase::OnDrag); }
void ToolManager::OnDrag2Fingers(const TouchEvent& e) { DispatchDrag(e, &ToolBehaviorBase::OnDrag2Fingers); }
void ToolManager::OnDrag3Fingers(const TouchEvent& e) { DispatchDrag(e, &ToolBehaviorBase::OnDrag3Fingers); }

void ToolManager::OnKeyDown(const KeyboardEvent& e) { Dispatch(e, &ToolBehaviorBase::OnKeyDown); }
void ToolManager::OnKeyUp(const KeyboardEvent& e) {
  Dispatch(e, &ToolBehaviorBase::OnKeyUp);
  ClearSnappingOverlay();
}

void ToolManager::OnTick() {
  ForEachActive([](ToolBehaviorBase& behavior) { behavior.OnTick(); });
}

void ToolManager::RefreshHitTestFromCache() {
  // The world position is computed anew from the stored pixel, since the view may have moved below the pointer.
  const auto& position = _lastMousePosition ? _lastMousePosition : _lastTouchPosition;
  // A stored mouse position wins over a touch position, even an older one. The pixel was stored
  // after snapping and isn't snapped again here.
  if (position) _view.UpdateHitTest(_view.CalculateWorldPosition(*position));
}

// Without an override, positions aren't snapped.
PointEventPosition ToolManager::Snap(const PointEventPosition& position) { return position; }

}  // namespace tessor
