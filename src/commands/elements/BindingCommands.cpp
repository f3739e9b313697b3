/*
 * Adds bindings to a room's list and takes them out again, so that elements start or stop
 * following each other. Each command holds on to one Binding object, so undoing and repeating it
 * moves the same object in and out of the list.
 */
#include "commands/elements/BindingCommands.h"

#include <algorithm>

#include "model/room/Bindings.h"

namespace tessor {

void InvalidateBoundObject(IUpdatesManager& updates, const Ref<ModelObject>& object) {
  if (const Ref<WallKnot> knot = As<WallKnot>(object))
    updates.WallKnot().NotifyInvalidated(knot);
  else
    updates.InvalidateObject(object);
}

BindToCommand::BindToCommand(Room& room, Ref<BindingParent> parent, Ref<BindingChild> child)
    : _room(room), _newBinding(New<Binding>(std::move(parent), std::move(child))) {}

void BindToCommand::Do(CommandContext& context) {
  const Ref<ModelObject> child = _newBinding->Child->DataModelChild(), parent = _newBinding->Parent->DataModelParent();
  // Has to precede the next check, which would otherwise throw for a child that is already bound
  // to this very parent.
  if (BindingExtensions::IsBoundToDirect(*child, *parent, _room)) return;
  if (BindingExtensions::TryGetParentBinding(*child, _room))
    throw InvalidOperationError(
        "This object is already bound! Multiple bindings are conceptually not supported right now");
  _room.Bindings.push_back(_newBinding);
  InvalidateBoth(context);
}

void BindToCommand::Undo(CommandContext& context) {
  // If Do found the two bound already, the new binding isn't in the list and nothing is erased,
  // but both objects are still invalidated.
  std::erase(_room.Bindings, _newBinding);
  InvalidateBoth(context);
}

void BindToCommand::InvalidateBoth(CommandContext& context) const {
  InvalidateBoundObject(context.UpdatesManager, _newBinding->Child->DataModelChild());
  InvalidateBoundObject(context.UpdatesManager, _newBinding->Parent->DataModelParent());
}

void UnbindCommand::Do(CommandContext&) {
  // Checked before anything is taken out, so a failing command leaves the list as it was.
  if (!std::ranges::count(_room.Bindings, _binding.Item)) throw InvalidOperationError("Binding does not exist!");
  _binding.TakeOutOf(_room.Bindings);
}

void UnbindCommand::Undo(CommandContext&) { _binding.PutInto(_room.Bindings); }

}  // namespace tessor
