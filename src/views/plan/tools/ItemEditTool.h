#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "views/base/EditDrag.h"
#include "views/base/ToolBehavior.h"
#include "views/base/View2DBase.h"
#include "views/input/InputEvents.h"
#include "views/wallfloor/ShapeHighlights.h"

namespace tessor {

struct CommandBase;

// The base of the tools that edit the selected element of a 2D view by dragging it or one of its handles. A drag is one
// undo step. A mere click drags nothing, even if there is something to snap to: it selects what is below the handles.
class ItemEditToolBase : public ToolBehavior2D {
 public:
  void OnActivate() override;
  void OnDeactivate() override;
  void OnTick() override;
  void OnMouseDown(const ToolMouseEvent& e) override;
  void OnMouseMove(const ToolMouseEvent& e) override;
  void OnMouseUp(const ToolMouseEvent& e) override;
  void OnTap(const TouchEvent& e) override;
  void OnDrag(const TouchEvent& e) override;
  Ref<IDrawingLayer2D> GetToolOverlay() override { return _overlay; }

 protected:
  enum class TransformState { None = 0, Moving = 1, Sizing = 2, Rotating = 3, Offsetting = 4 };
  struct Gizmo {
    TransformState Does = TransformState::Moving;
    Float2 Side = {};
    Ref<IUiAdapterShape> Shape = {};
    std::optional<Float4> HoverColor = {};  // empty for a handle that this tool doesn't highlight
    std::function<void()> Click = {};       // set for a handle that is clicked instead of being dragged
  };

  ItemEditToolBase();

  // null unless the selection is an element that this tool edits
  const Ref<IPickableItem>& Item() const { return _item; }
  TransformState CurrentState() const { return Drag.Running() ? _dragged.Does : TransformState::None; }
  bool Is(TransformState state) const { return CurrentState() == state; }
  // The place of the dragged size handle, as one of `SizeHandlePlaces`; zero unless a size handle is dragged.
  Float2 DraggedSide() const { return _dragged.Side; }
  void Refresh() { _isStale = true; }  // the next tick looks up the item again and redraws its handles
  void RedrawHandles();

  // These are called from `DrawHandles`. Of overlapping handles the pointer prefers one that is dragged to one that is
  // clicked, and then the nearest.
  void AddHandle(Gizmo handle, Distance tolerance);
  void AddSizeHandle(Float2 side, Float2 place);
  void AddRotationHandle(Float2 middleOfSide, Float2 outwards, Distance tolerance);
  void AddDecoration(const Ref<IUiAdapterShape>& shape) { _overlay->AddItem(shape); }
  // Draws `outline` while a drag runs. A mural needs it, as it is drawn from its faces, which move only on release.
  void AddDragOutline(const std::vector<Distance2>& outline);

  virtual bool IsOverMovableItem() const;  // whether a drag from the pointer's place moves the item

  EditDrag Drag;

 private:
  virtual View2DBase& View() const = 0;
  virtual bool Edits(const IPickableItem& item) const = 0;
  virtual void DrawHandles() = 0;
  virtual void StartDrag(Distance2 pointer) = 0;
  // The command for one step of the drag; null if the element can't go there or is there already.
  virtual Ref<CommandBase> MakeStep(const PointerPositions& pointer) = 0;
  virtual Ref<CommandBase> MakeLastStep() { return {}; }
  virtual void OnDragEnded() {}  // called however the drag ended

  Ref<IPickableItem> FindItem() const;
  // The handle under the pointer, or null.
  const Gizmo* FindHandle(const PointerPositions& pointer, Distance slip = MouseSlip()) const;
  Ref<IPickableItem> FindClicked(const PointerPositions& pointer) const;
  bool IsHit(const Gizmo& handle) const;
  bool IsHandle(const Ref<IUiAdapterShape>& shape) const;
  bool IsBesideItem(Float2 place) const;  // or on it
  void Light(const Gizmo* handle);        // highlights this handle alone; null for none
  void Begin(const PointerPositions& pointer, bool isTouch);
  void Move(const PointerPositions& pointer);
  void End(const PointerPositions& pointer);

  const Ref<SimpleDrawingLayer2D> _overlay;
  Ref<IPickableItem> _item;
  std::vector<Gizmo> _handles;
  ShapeHighlights _highlights;
  bool _isStale = true;  // `_item` and the handles must be updated at the next tick

  std::optional<Float2> _lastPress;  // in pixels, like the next place
  std::optional<Float2> _choice;     // the press that has selected `_item`, until the pointer leaves that place

  // Of the present press: what it drags, and what it does if it is only a click.
  Gizmo _dragged;
  std::function<void()> _click;
};

template <class TView>
class ItemEditTool : public ToolBehaviorBase2D<TView, ItemEditToolBase> {};

}  // namespace tessor
