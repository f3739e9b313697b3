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

Ref<CommandBase> Combine(Ref<CommandBase> open, Ref<CommandBase> later) {
  auto all = As<CompositeCommand>(open);
  if (!all) {
    if (open->Absorb(*later)) return open;
    all = New<CompositeCommand>();
    all->Add(std::move(open));
  }
  all->Merge(later);
  return all;
}

void CompositeCommand::Merge(const Ref<CommandBase>& later) {
  if (const auto composite = As<CompositeCommand>(later)) {
    for (const Ref<CommandBase>& command : composite->_commands) Merge(command);
  } else if (_commands.empty() || !_commands.back()->Absorb(*later)) {
    Add(later);
  }
}

void CompositeCommand::Do(CommandContext& context) {
  std::size_t done = 0;
  try {
    for (; done < _commands.size(); ++done) _commands[done]->Do(context);
  } catch (...) {
    while (done > 0) _commands[--done]->Undo(context);
    throw;
  }
}

void CompositeCommand::Undo(CommandContext& context) {
  for (auto command = _commands.rbegin(); command != _commands.rend(); ++command) (*command)->Undo(context);
}

void CommandsManager::Do(Ref<CommandBase> command) {
  CommandContext context = GetCommandContext();
  command->Do(context);
  _redoStack.clear();
  _updatesManager->SetChangesCommited(false);
  _currentCommand = _currentCommand ? Combine(_currentCommand, std::move(command)) : std::move(command);
}

void CommandsManager::Commit() {
  if (!_currentCommand) return;
  _undoStack.push_back(std::exchange(_currentCommand, {}));
  _updatesManager->SetChangesCommited(true);
}

void CommandsManager::Discard() {
  const auto command = std::exchange(_currentCommand, {});
  _updatesManager->SetChangesCommited(true);
  CommandContext context = GetCommandContext();
  if (command) command->Undo(context);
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
