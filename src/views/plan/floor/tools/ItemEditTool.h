#pragma once
#include <vector>

#include "views/ToolBehavior.h"
#include "views/input/InputEvents.h"
#include "views/plan/floor/FloorView.h"
#include "views/plan/tools/EditDrag.h"
#include "views/wallfloor/ShapeHighlights.h"

namespace tessor {

struct CommandBase;

// Edits the selected element in the plan: one drags it, or one of its handles. A drag is one step of undo, and a click
// that doesn't move the pointer changes nothing.
class ItemEditTool : public ToolBehaviorBase2D<FloorView> {
 public:
  void OnActivate() override;
  void OnDeactivate() override;
  void OnTick() override;
  void OnMouseDown(const ToolMouseEvent& e) override;
  void OnMouseMove(const ToolMouseEvent& e) override;
  void OnMouseUp(const ToolMouseEvent& e) override;
  void OnDrag(const TouchEvent& e) override;
  Ref<IDrawingLayer2D> GetToolOverlay() override { return _overlay; }

 protected:
  enum class Manipulation { Moving, Sizing, Rotating };

  ItemEditTool();

  const Ref<IPickableItem>& Item() const { return _item; }  // none while nothing is selected that the tool edits
  bool Is(Manipulation manipulation) const { return Drag.Running() && _dragged.Does == manipulation; }
  Float2 DraggedSide() const { return _dragged.Side; }  // as in `SizeHandlePlaces`; zero but for sizing

  // For `DrawHandles`
  void AddSizeHandle(Float2 side, Float2 place);
  void AddRotationHandle(Float2 middleOfSide, Float2 outwards);
  void AddDecoration(const Ref<IUiAdapterShape>& shape) { _overlay->AddItem(shape); }

  EditDrag Drag;

 private:
  struct Handle {
    Manipulation Does = Manipulation::Moving;
    Float2 Side = {};
    Ref<IUiAdapterShape> Shape = {};
  };

  virtual bool Edits(const IPickableItem& item) const = 0;
  virtual void DrawHandles() = 0;
  virtual void StartDrag(Distance2 pointer) = 0;
  // None where the element can't go, or is already.
  virtual Ref<CommandBase> MakeStep(const PointerPositions& pointer) = 0;
  virtual Ref<CommandBase> MakeLastStep() { return {}; }

  Ref<IPickableItem> FindItem() const;
  void AddHandle(Handle handle, Distance tolerance);
  const Handle* FindHandle() const;  // under the pointer, or none
  void Begin(const PointerPositions& pointer, bool isTouch);
  void Move(const PointerPositions& pointer);
  void End(const PointerPositions& pointer);

  const Ref<SimpleDrawingLayer2D> _overlay;
  Ref<IPickableItem> _item;
  std::vector<Handle> _handles;
  ShapeHighlights _highlights;
  bool _isStale = true;  // the handles aren't where the element is

  // Of the drag
  Handle _dragged;
  Float2 _startPixel;
  bool _hasMoved = false;
};

}  // namespace tessor
