#pragma once
#include <optional>
#include <vector>

#include "math/vectors/Float2.h"
#include "utility/EventBus.h"
#include "utility/Ref.h"
#include "utility/WeakEvent.h"

namespace tessor {

class IView;
class ToolBehaviorBase;
class ToolContext;
class ViewBase;
struct FrontendMouseEvent;
struct KeyboardEvent;
struct PointEventPosition;
struct ToolMouseEvent;
struct TouchEvent;

using Tools = std::vector<Ref<ToolBehaviorBase>>;

// Dispatches a view's input to its behaviours, in the order given: first the StaticBehaviors, which are active whatever
// tool is chosen, then the chosen tools. Each pointer position is snapped and hit-tested before it is dispatched.
class ToolManager : public IWeakEventHandleOwner {
 public:
  explicit ToolManager(ViewBase& view);
  ~ToolManager() override;
  ToolManager(const ToolManager&) = delete;
  ToolManager& operator=(const ToolManager&) = delete;

  // The behaviours get each event of this bus before any other listener does.
  tessor::EventBus EventBus;
  WeakEventHandle& Handle() override { return _handle; }
  // Raises an InvalidOperationError if called before `OnActivate`.
  tessor::ToolContext& ToolContext() const;

  void OnActivate(tessor::ToolContext& context);
  void OnDeactivate();
  // Deactivates the current tools and activates `newTools`. The old tools get no more input, even in mid-drag.
  void ReplaceBehaviors(Tools newTools);

  const Tools& Children() const { return _children; }  // the current tools
  const Tools& StaticBehaviors() const { return _staticBehaviors; }
  Tools GetAllBehaviors() const;

  void OnMouseDown(const FrontendMouseEvent& e);
  void OnMouseMove(const FrontendMouseEvent& e);
  void OnMouseScroll(const FrontendMouseEvent& e);
  void OnMouseUp(const FrontendMouseEvent& e);
  // Clears the hit test and the snapping lines when the pointer leaves the view, and tells the tools.
  void OnPointerLeft();
  void OnTap(const TouchEvent& e);
  void OnDoubleTap(const TouchEvent& e);
  void OnDrag(const TouchEvent& e);
  void OnDrag2Fingers(const TouchEvent& e);
  void OnDrag3Fingers(const TouchEvent& e);
  void OnPinch(const TouchEvent& e);
  void OnKeyDown(const KeyboardEvent& e);
  void OnKeyUp(const KeyboardEvent& e);
  void OnTick();

  // Repeats the hit test at the last pointer position, after the view or its shapes have changed.
  void RefreshHitTestFromCache();
  virtual void RefreshHighlight() {}

 protected:
  virtual Tools GetStaticBehaviors();
  virtual void OnChildAdded() {}
  virtual PointEventPosition Snap(const PointEventPosition& position);
  virtual void ClearSnappingOverlay() {}

 private:
  template <class Handler>
  void ForEachActive(Handler handler);
  template <class Event>
  void Dispatch(const Event& e, void (ToolBehaviorBase::*handler)(const Event&));
  void DispatchMouse(const FrontendMouseEvent& e, void (ToolBehaviorBase::*handler)(const ToolMouseEvent&));
  void DispatchTouch(const TouchEvent& e, void (ToolBehaviorBase::*handler)(const TouchEvent&), bool updateHitTest);
  void DispatchDrag(const TouchEvent& e, void (ToolBehaviorBase::*handler)(const TouchEvent&));

  ViewBase& _view;
  tessor::ToolContext* _context = nullptr;
  Tools _staticBehaviors, _children;
  // The last snapped pointer positions, in pixels; empty once the pointer has left the view.
  std::optional<Float2> _lastMousePosition, _lastTouchPosition;
  std::optional<Float2> _press;  // where a mouse button was pressed, as long as that may be a click; pixels
  WeakEventHandle _handle;
};

}  // namespace tessor
