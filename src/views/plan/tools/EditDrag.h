#pragma once
#include <functional>

#include "utility/Ref.h"

namespace tessor {

class ToolBehaviorBase;
struct CommandBase;

// A drag that edits what is selected. All its steps are one step of undo, and as long as it runs, positions snap and
// nobody else uses the pointer.
//
// The tool ends it on release and when it is deactivated: a drag that nobody ended would leave the room locked.
class EditDrag {
 public:
  explicit EditDrag(ToolBehaviorBase& tool) : _tool(tool) {}
  EditDrag(const EditDrag&) = delete;
  EditDrag& operator=(const EditDrag&) = delete;

  std::function<void(bool isShown)> ShowBound;  // doors, windows and slopes, which don't follow until the end; or empty
  std::function<void()> Ended;                  // or empty

  void Begin(bool isTouch);
  // Commits the steps, with a last one if `makeLast` gives any. If that raises an error, the drag ends all the same and
  // keeps its earlier steps. Does nothing while no drag runs.
  void End(const std::function<Ref<CommandBase>()>& makeLast = {});
  bool Running() const { return _isRunning; }

 private:
  void UnlockAndCommit();

  ToolBehaviorBase& _tool;
  bool _isRunning = false;
};

}  // namespace tessor
