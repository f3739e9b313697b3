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
  bool HasEffect() const override;

 private:
  std::vector<Ref<CommandBase>> _commands;
};

}  // namespace tessor
