#pragma once
#include <functional>

#include "utility/Ref.h"

namespace tessor {

class ToolBehaviorBase;
struct CommandBase;

// A drag that edits the selected element. All its steps are one undo step. While it runs, positions snap and the
// selection is locked.
// The tool must call `End` on release. A drag that ends in any other way, as by Escape or another tool, wasn't
// finished: then it must call `TakeBack`, or the selection would stay locked.
class EditDrag {
 public:
  explicit EditDrag(ToolBehaviorBase& tool) : _tool(tool) {}
  EditDrag(const EditDrag&) = delete;
  EditDrag& operator=(const EditDrag&) = delete;

  // An optional callback that hides doors, windows and slopes when the drag begins and shows them when it ends, since
  // they don't follow the drag.
  std::function<void(bool isShown)> ShowBound;
  std::function<void()> Ended;  // optional; called at the close of `End`

  // `holdsView` keeps a one-finger drag from moving the view, and in 3D also a mouse drag.
  void Begin(bool holdsView);
  // Ends the drag and commits its edits, with a final command if `makeLast` returns one. If that raises an error, the
  // drag ends all the same and keeps its earlier edits. Does nothing while no drag runs.
  void End(const std::function<Ref<CommandBase>()>& makeLast);
  void TakeBack();  // ends the drag and undoes its edits; does nothing while no drag runs
  bool Running() const { return _isRunning; }

 private:
  void UnlockAndCommit();

  ToolBehaviorBase& _tool;
  bool _isRunning = false;
};

}  // namespace tessor
