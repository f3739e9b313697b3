/*
 * Gathers commands that are done already into one step, and does and undoes them as a unit.
 * Combine first lets the open command absorb the later one and wraps both in a composite only if
 * that fails; an open composite is extended in place. Nothing is run while merging.
 */
#include "commands/core/CompositeCommand.h"

#include <algorithm>

namespace tessor {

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
  // Another composite is taken apart, so that each of its commands gets the chance to be absorbed
  // and lists don't nest.
  if (const auto composite = As<CompositeCommand>(later)) {
    for (const Ref<CommandBase>& command : composite->_commands) Merge(command);
  } else if (_commands.empty() || !_commands.back()->Absorb(*later)) {
    Add(later);
  }
}

void CompositeCommand::Do(CommandContext& context) {
  // Counts the commands that succeeded. If the third one throws, this is 2, and the second and
  // then the first are undone; the one that threw has to clean up after itself.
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

bool CompositeCommand::HasEffect() const { return std::ranges::any_of(_commands, &CommandBase::HasEffect); }

}  // namespace tessor
