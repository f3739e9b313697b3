#pragma once
#include <vector>

#include "engine/Component.h"
#include "engine/ui/PointerState.h"

namespace tessor {

enum class Restriction { None = 0, Horizontal = 1, Vertical = 2, PressAndHold = 3 };  // when a drag may start

// Lets the user drag an item out of its list. Either the item itself is dragged and returns afterwards, or, with
// `CloneOnDrag`, a copy that is destroyed when the drag ends.
class UIDragDropItemReparent : public engine::Component {
 public:
  // Set by the scene
  tessor::Restriction Restriction = tessor::Restriction::None;
  bool CloneOnDrag = false;
  float PressAndHoldDelay = 1;  // seconds
  bool Interactable = true;
  engine::Alive<engine::SceneObject> ReparentTarget = {};  // the item's parent while it is dragged

  void StopDragging(engine::SceneObject* target);  // ends the drag as if the item were dropped on `target`

  void OnPress(bool down) override;
  void OnFrame() override;
  void OnDragStart() override;
  void OnDrag(Float2 pixels) override;
  void OnDragEnd() override;
  void OnDisabled() override;

  // Not used by the planner:
  static std::vector<UIDragDropItemReparent*> DraggedItems();  // in the order in which their drags began

 protected:
  virtual void OnDragDropStart();
  virtual void OnDragDropMove(Float2 delta);                         // `delta` is in UI units, not pixels
  virtual void OnDragDropRelease(engine::SceneObject* /*surface*/);  // `surface` is the object dropped on, or null
  virtual void OnDragDropEnd();                                      // after the item has returned to its list
  bool IsDragging() const { return _dragging; }
  void HandOver() { _dragging = false; }  // ends the drag without a drop, as a tool takes over the gesture

 private:
  void StartDragging();
  bool HasLeftSideways() const;
  void CatchUpWithTouch();
  void DragCopy();
  void MoveTo(engine::SceneObject& parent);
  void SetInList(bool inList);

  Ref<engine::PointerTouch> _touch;  // the touch that pressed the item
  double _pressedAt = 0;
  bool _dragging = false;
  engine::Alive<engine::SceneObject> _startingParent;
};

}  // namespace tessor
