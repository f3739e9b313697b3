#include "commands/core/CommandsManager.h"

#include "commands/updates/UpdatesManager.h"

namespace tessor {

namespace {

Ref<CommandBase> TakeLast(std::vector<Ref<CommandBase>>& stack) {
  Ref<CommandBase> command = std::move(stack.back());
  stack.pop_back();
  return command;
}

}  // namespace

void CommandsManager::Do(Ref<CommandBase> command) {
  CommandContext context = GetCommandContext();
  command->Do(context);
  _updatesManager->SetChangesCommited(false);
  _currentCommand = _currentCommand ? Combine(_currentCommand, std::move(command)) : std::move(command);
}

bool CommandsManager::Commit() {
  if (!_currentCommand) return false;
  // The steps that can be redone hold on to the very objects that were there, so a command without effect is undone,
  // too.
  if (!_currentCommand->HasEffect()) {
    Discard();
    return false;
  }
  _redoStack.clear();
  _undoStack.push_back(std::exchange(_currentCommand, {}));
  _updatesManager->SetChangesCommited(true);
  return true;
}

void CommandsManager::Discard() {
  const auto command = std::exchange(_currentCommand, {});
  _updatesManager->SetChangesCommited(true);
  CommandContext context = GetCommandContext();
  if (command) command->Undo(context);
}

void CommandsManager::RunWithoutOpenCommand(const std::function<void()>& action) {
  const Ref<CommandBase> open = std::exchange(_currentCommand, {});  // so that the action can call this again
  if (!open) return action();
  CommandContext context = GetCommandContext();
  open->Undo(context);
  const auto goOn = [&] {
    open->Do(context);
    _currentCommand = open;
  };
  try {
    action();
  } catch (...) {
    goOn();
    throw;
  }
  goOn();
}

void CommandsManager::Undo() {
  if (_currentCommand) throw InvalidOperationError("Must commit before undoing.");
  if (!CanUndo()) throw InvalidOperationError("Nothing to undo.");
  const auto command = TakeLast(_undoStack);
  CommandContext context = GetCommandContext();
  command->Undo(context);
  _redoStack.push_back(command);
}

void CommandsManager::Redo() {
  if (_currentCommand) throw InvalidOperationError("Must commit before undoing.");
  if (!CanRedo()) throw InvalidOperationError("Nothing to redo.");
  CommandContext context = GetCommandContext();
  // The command is popped only after Do succeeds: if it throws, it must stay on the redo stack, since the later
  // commands there build on it.
  _redoStack.back()->Do(context);
  _undoStack.push_back(TakeLast(_redoStack));
}

void CommandsManager::Clear() {
  _undoStack.clear();
  _redoStack.clear();
  _currentCommand = {};
  _updatesManager->SetChangesCommited(true);
}

}  // namespace tessor
