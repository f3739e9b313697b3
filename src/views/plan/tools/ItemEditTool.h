#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "views/base/ToolBehavior.h"
#include "views/base/View2DBase.h"
#include "views/input/InputEvents.h"
#include "views/plan/tools/EditDrag.h"
#include "views/wallfloor/ShapeHighlights.h"

namespace tessor {

struct CommandBase;

// Edits the selected element of a 2D view: one drags it, or one of its handles. A drag is one step of undo, and a click
// that doesn't move the pointer changes nothing, even if there is something to snap to.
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
    std::optional<Float4> HoverColor = {};  // none for a handle that the tool doesn't light
    std::function<void()> Press = {};       // of a handle that isn't dragged but acts at once
  };

  ItemEditToolBase();

  const Ref<IPickableItem>& Item() const { return _item; }  // none while nothing is selected that the tool edits
  TransformState CurrentState() const { return Drag.Running() ? _dragged.Does : TransformState::None; }
  bool Is(TransformState state) const { return CurrentState() == state; }
  Float2 DraggedSide() const { return _dragged.Side; }  // as in `SizeHandlePlaces`; zero but for sizing
  void Refresh() { _isStale = true; }  // the item is looked for and its handles are drawn at the next tick
  void RedrawHandles();
  // Like `Refresh`, but the handles go at once: the view is framed before the next tick, and they would be framed too.
  void OnOtherSurfaceShown();

  // For `DrawHandles`. Where handles overlap, the pointer gets the nearest one, and one to drag before one to press.
  void AddHandle(Gizmo handle, Distance tolerance);
  void AddSizeHandle(Float2 side, Float2 place);
  void AddRotationHandle(Float2 middleOfSide, Float2 outwards, Distance tolerance);
  void AddDecoration(const Ref<IUiAdapterShape>& shape) { _overlay->AddItem(shape); }
  // Shown while a drag runs: a mural is drawn from its faces, which get their new places only when it is let go.
  void AddDragOutline(const std::vector<Distance2>& outline);

  virtual bool IsOverMovableItem() const;  // whether a drag from the pointer's place moves the item

  EditDrag Drag;

 private:
  virtual View2DBase& View() const = 0;
  virtual bool Edits(const IPickableItem& item) const = 0;
  virtual void DrawHandles() = 0;
  virtual void StartDrag(Distance2 pointer) = 0;
  // None where the element can't go, or is already.
  virtual Ref<CommandBase> MakeStep(const PointerPositions& pointer) = 0;
  virtual Ref<CommandBase> MakeLastStep() { return {}; }
  virtual void OnDragEnded() {}  // however it has ended

  Ref<IPickableItem> FindItem() const;
  const Gizmo* FindHandle(const PointerPositions& pointer) const;  // under the pointer, or none
  void Light(const Gizmo* handle);                                 // in place of the one that is lit; or none
  void Begin(const PointerPositions& pointer, bool isTouch);
  void Move(const PointerPositions& pointer);
  void End(const PointerPositions& pointer);

  const Ref<SimpleDrawingLayer2D> _overlay;
  Ref<IPickableItem> _item;
  std::vector<Gizmo> _handles;
  ShapeHighlights _highlights;
  bool _isStale = true;  // the handles aren't where the element is

  // Of the drag
  Gizmo _dragged;
  Ref<IPickableItem> _pressed;  // may stand on the element: a click selects it
  Float2 _startPixel;
  bool _hasMoved = false;
};

template <class TView>
class ItemEditTool : public ItemEditToolBase {
 public:
  TView& View() const override { return dynamic_cast<TView&>(Context().WeakView); }
};

}  // namespace tessor
