#pragma once
#include <memory>
#include <optional>

#include "views/3d/tools/SelectionFollower3D.h"
#include "views/3d/tools/View3DBoxObjectManipulator.h"
#include "views/base/EditDrag.h"
#include "views/input/InputEvents.h"

namespace tessor {

struct IPickableItem;

// Moves the selected element by handles. Each drag is one step of undo.
class ManipulatorBehavior3D : public SelectionFollower3D {
 public:
  ManipulatorBehavior3D();

  void OnDeactivate() override;
  void OnMouseDown(const ToolMouseEvent& e) override;
  void OnMouseMove(const ToolMouseEvent& e) override;
  void OnMouseUp(const ToolMouseEvent& e) override;
  void OnDrag(const TouchEvent& e) override;
  Ref<IDrawingLayer3D> GetToolOverlay() override { return _overlay; }

 protected:
  using Manipulator = View3DBoxObjectManipulator;
  struct Handles {
    int Elements;  // a mask of ManipulatorElement
    tessor::Angle Angle = {};
    bool operator==(const Handles&) const = default;
  };
  // Where an arrow moves the element, and which handle moves it across that. The direction is zero for an arrow that
  // none can stand in for, and for all other handles.
  struct Way {
    Float3 Direction = {};
    Manipulator::ManipulatorElement Across = Manipulator::None;
  };

  void Refresh() override;
  bool IsDragging() const { return _drag.Running(); }
  const Ref<SimpleDrawingLayer3D> Preview;  // for what a subclass shows during a drag; cleared afterwards

 private:
  // Called with the new selection, which may be null. Returns whether this tool edits it and so shows handles.
  virtual bool TryEdit(const Ref<IPickableItem>& item) = 0;
  virtual Handles GetHandles() const = 0;
  virtual Float3 GetCenter() const = 0;  // of the edited element; the handles are put there
  virtual Way GetWay(Manipulator::ManipulatorElement handle) const = 0;

  // The steps of a drag, which doesn't start if `Begin` returns false. `Finish` returns the drag's last command, or
  // null; it isn't called if the element has been removed from the room.
  virtual bool Begin(const Manipulator::Grab& grab, const PointerPositions& pointer) = 0;
  virtual void Move(const PointerPositions& pointer) = 0;
  virtual Ref<CommandBase> Finish() = 0;

  void PlaceHandles();
  std::optional<Manipulator::Grab> FindHandle() const;
  void HighlightHandle();
  void Drag(const PointerPositions& pointer);
  void TryBegin(const PointerPositions& pointer);
  void End();

  const Ref<CompositeDrawingLayer3D> _overlay;
  Ref<IPickableItem> _selection;              // the editable selection at the last `Refresh`
  std::optional<Handles> _handles;            // empty while nothing is edited
  std::unique_ptr<Manipulator> _manipulator;  // shows them
  EditDrag _drag;
};

}  // namespace tessor
