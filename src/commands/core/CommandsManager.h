#pragma once
#include <vector>

#include "commands/core/CommandBase.h"

namespace tessor {

// Several commands that are done and undone as one. If one of them throws, those before it are undone.
class CompositeCommand : public CommandBase {
 public:
  void Add(Ref<CommandBase> command) { _commands.push_back(std::move(command)); }
  // Appends a command that is done already, unless the last command of the list can absorb it.
  void Merge(const Ref<CommandBase>& later);

  void Do(CommandContext& context) override;
  void Undo(CommandContext& context) override;

 private:
  std::vector<Ref<CommandBase>> _commands;
};

// Runs commands, and undoes and redoes what they committed. The command that is done but not committed yet is the open
// one; every further command is merged into it.
class CommandsManager : public ICommandsAcceptor {
 public:
  explicit CommandsManager(Ref<IUpdatesManager> updatesManager) : _updatesManager(std::move(updatesManager)) {}

  void Do(Ref<CommandBase> command) override;  // if the command throws, the manager stays as it was
  void Commit() override;
  void Discard() override;

  bool CanUndo() const { return !_undoStack.empty(); }
  bool CanRedo() const { return !_redoStack.empty(); }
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
