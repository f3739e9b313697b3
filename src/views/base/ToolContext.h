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

// What all tools of a view share.
class ToolContext {
 public:
  ToolContext(tessor::Framework& framework, IUiAdapter* uiAdapter, IView& view)
      : Framework(framework), UiAdapter(uiAdapter), WeakView(view) {}

  tessor::Framework& Framework;
  IUiAdapter* UiAdapter;  // none for a view that isn't shown
  IView& WeakView;
  bool IsSelectionLocked = false;        // a tool has the pointer: nobody selects, highlights or leaves the wall
  bool IsOneFingerOffsetLocked = false;  // a tool has drags of one finger: they don't move the view

  // Of the open project: it can change between two calls.
  tessor::Room& Room() const;
  ICommandsAcceptor& CommandsAcceptor() const;
  ISelectionManager& SelectionManager() const;
  IUpdatesManager& UpdatesManager() const;

  void SetCursor(Cursor cursor);
};

}  // namespace tessor
