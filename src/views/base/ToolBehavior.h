#pragma once
#include <memory>
#include <vector>

#include "math/measurements/Distance2.h"
#include "utility/Errors.h"
#include "utility/EventBus.h"
#include "utility/Ref.h"
#include "utility/WeakEvent.h"
#include "views/base/ToolContext.h"
#include "views/drawing/DrawingLayers.h"

namespace tessor {

struct IConstraint;
struct ISnapMovementProvider;
struct ISnappingFactory;
struct KeyboardEvent;
struct PointEventPosition;
struct SnapInformation;
struct ToolMouseEvent;
struct TouchEvent;

// The base of all behaviours, which handle the input of a view: the view's static ones (selecting, highlighting,
// zooming) and those of the tool that the user has chosen. Behaviours don't know each other but talk over the view's
// event bus.
// A behaviour is activated when its view is complete, gets input and events, and is deactivated once, which ends its
// subscriptions.
class ToolBehaviorBase : public IWeakEventHandleOwner {
 public:
  // Raises an InvalidOperationError if called before `Activate`.
  ToolContext& Context() const;
  WeakEventHandle& Handle() override { return _handle; }

  virtual void Activate(ToolContext& context);
  virtual void OnActivate() {}
  virtual void OnAfterActivate() {}  // once all behaviours of the view are active
  virtual void OnDeactivate();       // an override must call this base version too

  void SetBus(IEventSink& bus) { _bus = &bus; }
  // Sends the event synchronously to all behaviours of the view, including this one.
  void PushEvent(const IEvent& busEvent);
  virtual void OnEvent(const IEvent& /*busEvent*/) {}

  virtual void OnMouseDown(const ToolMouseEvent&) {}
  virtual void OnMouseMove(const ToolMouseEvent&) {}
  virtual void OnMouseScroll(const ToolMouseEvent&) {}
  virtual void OnMouseUp(const ToolMouseEvent&) {}
  // The pointer has left the view, with nothing held or with an item that was dragged in from a panel.
  virtual void OnPointerLeft() {}
  virtual void OnTap(const TouchEvent&) {}
  virtual void OnDoubleTap(const TouchEvent&) {}
  virtual void OnDrag(const TouchEvent&) {}
  virtual void OnDrag2Fingers(const TouchEvent&) {}
  virtual void OnDrag3Fingers(const TouchEvent&) {}
  virtual void OnPinch(const TouchEvent&) {}
  virtual void OnKeyDown(const KeyboardEvent&) {}
  virtual void OnKeyUp(const KeyboardEvent&) {}
  virtual void OnTick() {}

  // Whether pointer positions are snapped for this behaviour now. Only one current behaviour may have it set.
  bool Snap = false;
  void RegisterSnapping(Ref<ISnappingFactory> factory);
  virtual std::vector<Ref<ISnappingFactory>> GetSnappingFactories() const { return _snappings; }
  // These describe the dragged element to the snapping solver, for this position of the pointer: the element's points,
  // the ways it can move, and where it may not go.
  virtual std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer);
  virtual std::unique_ptr<ISnapMovementProvider> GetSnapMovementProvider(const PointEventPosition& pointer);
  virtual Ref<IConstraint> GetConstraint(const PointEventPosition& pointer);
  SnapInformation GetSnapInformation(const PointEventPosition& pointer);

 private:
  ToolContext* _context = nullptr;
  IEventSink* _bus = nullptr;
  WeakEventHandle _handle;
  std::vector<Ref<ISnappingFactory>> _snappings;
};

// A behaviour of any 2D view.
class ToolBehavior2D : public ToolBehaviorBase {
 public:
  // The layer that the behaviour draws over the view.
  virtual Ref<IDrawingLayer2D> GetToolOverlay() { return EmptyDrawingLayer<IUiAdapterShape>::Instance(); }
};

// A behaviour that needs a view of a certain kind.
template <class TView, class TBase = ToolBehavior2D>
class ToolBehaviorBase2D : public TBase {
 public:
  using TBase::TBase;
  void Activate(ToolContext& context) override {
    _view = dynamic_cast<TView*>(&context.WeakView);
    if (!_view) throw InvalidCastError("The tool belongs to another kind of view.");
    TBase::Activate(context);
  }
  TView& View() const {
    this->Context();
    return *_view;
  }

 private:
  TView* _view = nullptr;
};

}  // namespace tessor
