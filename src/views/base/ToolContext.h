#pragma once
#include "views/input/Keys.h"

namespace tessor {

class Framework;
class IView;
struct ICommandsAcceptor;
struct ISelectionManager;
struct IUiAdapter;
struct IUpdatesManager;
struct Room;

// The state and the services that all behaviours of one view share.
class ToolContext {
 public:
  ToolContext(tessor::Framework& framework, IUiAdapter* uiAdapter, IView& view)
      : Framework(framework), UiAdapter(uiAdapter), WeakView(view) {}

  tessor::Framework& Framework;
  IUiAdapter* UiAdapter;  // null for a view that isn't shown
  IView& WeakView;
  bool IsSelectionLocked = false;        // set while a tool owns the pointer: no selecting or highlighting
  bool IsOneFingerOffsetLocked = false;  // set while a tool uses one-finger drags, so that they don't pan the view
  void Lock(bool isLocked) { IsSelectionLocked = IsOneFingerOffsetLocked = isLocked; }

  // The room of the open project. Don't keep the reference: another project may be opened between two calls.
  tessor::Room& Room() const;
  ICommandsAcceptor& CommandsAcceptor() const;
  ISelectionManager& SelectionManager() const;
  IUpdatesManager& UpdatesManager() const;

  // Not used by the planner:
  void SetCursor(Cursor cursor);
};

}  // namespace tessor
