#pragma once

namespace tessor {

class ToolBehaviorBase;
struct IEvent;

// Whether the room lets a box go anywhere, new or dragged. The user switches that on and off. A drag that begins with
// the box outside the room also switches it on, or the box could not be moved back in, but only until that drag ends.
class FreeMovement {
 public:
  explicit FreeMovement(ToolBehaviorBase& tool) : _tool(tool) {}

  void OnEvent(const IEvent& busEvent);                   // to be called with each event that the tool gets
  bool IsChosen() const { return _isOn && !_isForDrag; }  // by the user
  void SwitchOnForDrag();
  void EndDrag();

 private:
  ToolBehaviorBase& _tool;
  bool _isOn = false, _isForDrag = false;
};

}  // namespace tessor
