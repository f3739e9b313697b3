#pragma once
#include "commands/core/ElementCommands.h"

namespace tessor {

struct BindingChild;
struct BindingParent;
struct ModelObject;

// Lets one element follow another.
class BindToCommand : public CommandBase {
 public:
  BindToCommand(Room& room, Ref<BindingParent> parent, Ref<BindingChild> child);
  // Nothing changes if one of the two follows the other already. Raises an InvalidOperationError if the child follows
  // something else.
  void Do(CommandContext& context) override;
  void Undo(CommandContext& context) override;

 private:
  void InvalidateBoth(CommandContext& context) const;

  Room& _room;
  const Ref<Binding> _newBinding;
};

// Removes a binding. It invalidates nothing: the command that moves or rebinds the element in the same step does that.
class UnbindCommand : public CommandBase {
 public:
  UnbindCommand(Room& room, Ref<Binding> binding) : _room(room), _binding{std::move(binding)} {}
  void Do(CommandContext& context) override;
  void Undo(CommandContext& context) override;

 private:
  Room& _room;
  ListPlace<Binding> _binding;
};

// Invalidates the parent or child of a binding. Unlike IUpdatesManager::InvalidateObject, this also accepts a knot.
void InvalidateBoundObject(IUpdatesManager& updates, const Ref<ModelObject>& object);

}  // namespace tessor
