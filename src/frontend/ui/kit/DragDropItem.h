#pragma once
#include <vector>

#include "engine/Component.h"
#include "engine/ui/PointerState.h"

namespace tessor {

enum class Restriction { None = 0, Horizontal = 1, Vertical = 2, PressAndHold = 3 };  // when a drag may start

// Lets people drag an item out of its list: itself, and then it comes back, or a copy that ends with the drag.
class UIDragDropItemReparent : public engine::Component {
 public:
  // Set by the scene
  tessor::Restriction Restriction = tessor::Restriction::None;
  bool CloneOnDrag = false;
  float PressAndHoldDelay = 1;  // seconds
  bool Interactable = true;
  engine::Alive<engine::SceneObject> ReparentTarget = {};  // holds the item while it is dragged

  static std::vector<UIDragDropItemReparent*> DraggedItems();  // in the order in which their drags began
  void StopDragging(engine::SceneObject* target);              // as if it were released over the target

  void OnPress(bool down) override;
  void OnFrame() override;
  void OnDragStart() override;
  void OnDrag(Float2 pixels) override;
  void OnDragEnd() override;
  void OnDisabled() override;

 protected:
  virtual void OnDragDropStart();
  virtual void OnDragDropMove(Float2 delta);                         // units
  virtual void OnDragDropRelease(engine::SceneObject* /*surface*/);  // what it was released over, or none
  virtual void OnDragDropEnd();                                      // after the item has returned to its list
  bool IsDragging() const { return _dragging; }
  void HandOver() { _dragging = false; }  // somebody else goes on with the gesture

 private:
  void StartDragging();
  bool HasLeftSideways() const;
  void CatchUpWithTouch();
  void DragCopy();
  void MoveTo(engine::SceneObject& parent);
  void SetInList(bool inList);

  Ref<engine::PointerTouch> _touch;  // that pressed the item
  double _pressedAt = 0;
  bool _dragging = false;
  engine::Alive<engine::SceneObject> _startingParent;
};

}  // namespace tessor
