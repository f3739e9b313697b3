#pragma once
#include <functional>
#include <vector>

#include "commands/core/CommandBase.h"

namespace tessor {

// Runs commands, and undoes and redoes what they committed. The command that is done but not committed yet is the open
// one; every further command is merged into it. What is discarded, or has no effect, leaves both stacks as they were.
class CommandsManager : public ICommandsAcceptor {
 public:
  explicit CommandsManager(Ref<IUpdatesManager> updatesManager) : _updatesManager(std::move(updatesManager)) {}

  void Do(Ref<CommandBase> command) override;  // if the command throws, the manager stays as it was
  bool Commit() override;
  void Discard() override;
  // Calls `action` while the open command is undone. A tool that drags or draws something notices nothing of it.
  void RunWithoutOpenCommand(const std::function<void()>& action);

  bool CanUndo() const { return !_undoStack.empty(); }
  bool CanRedo() const { return !_currentCommand && !_redoStack.empty(); }
  // Undo and Redo raise an InvalidOperationError while a command is open, and when their stack is empty.
  void Undo();
  void Redo();
  void Clear();  // drops the open command and both stacks, for another room

 private:
  CommandContext GetCommandContext() const { return {*_updatesManager}; }

  const Ref<IUpdatesManager> _updatesManager;
  Ref<CommandBase> _currentCommand;
  std::vector<Ref<CommandBase>> _undoStack, _redoStack;
};

}  // namespace tessor
