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

// Hands a view's input to its behaviours: first the view's own ones, then the chosen tools, in the order given. Each
// position is snapped before, and what lies under it is found out.
class ToolManager : public IWeakEventHandleOwner {
 public:
  explicit ToolManager(ViewBase& view);
  ~ToolManager() override;
  ToolManager(const ToolManager&) = delete;
  ToolManager& operator=(const ToolManager&) = delete;

  // Behaviours get an event before whoever else listens.
  tessor::EventBus EventBus;
  WeakEventHandle& Handle() override { return _handle; }
  // Raises an InvalidOperationError before the activation.
  tessor::ToolContext& ToolContext() const;

  void OnActivate(tessor::ToolContext& context);
  void OnDeactivate();
  // Ends the current tools and starts these. The old ones get nothing more, even in the middle of a drag.
  void ReplaceBehaviors(Tools newTools);

  const Tools& Children() const { return _children; }  // the current tools
  const Tools& StaticBehaviors() const { return _staticBehaviors; }
  Tools GetAllBehaviors() const;

  void OnMouseDown(const FrontendMouseEvent& e);
  void OnMouseMove(const FrontendMouseEvent& e);
  void OnMouseScroll(const FrontendMouseEvent& e);
  void OnMouseUp(const FrontendMouseEvent& e);
  // Nothing lies under the pointer any more, but the tools keep their previews where they are: the user may be on the
  // way to type a length for them.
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

  // Looks again at what lies under the pointer, after the view or its shapes have changed.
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
  std::optional<Float2> _lastMousePosition, _lastTouchPosition;  // snapped, in pixels; none once the pointer has left
  WeakEventHandle _handle;
};

}  // namespace tessor
