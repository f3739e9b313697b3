/*
 * Moves, turns and resizes an item by swapping its whole box with the one kept in the command. The
 * constructor rounds the new size, and Exchange puts the box in place and keeps the former one, so
 * a second call restores it. MakeMoveCommand picks the command type for the item.
 */
#include "commands/elements/BoxCommands.h"

#include "commands/elements/BindingCommands.h"
#include "model/room/Bindings.h"
#include "model/settings/SizeRounding.h"

namespace tessor {

BoxObjectPositionInfo RoundSize(BoxObjectPositionInfo box) {
  const Distance3 size = RoundSize(box.Scale);
  // A size that is already rounded skips SetScale, so such a box comes back unchanged.
  if (size != box.Scale) box.SetScale(size);
  return box;
}

BoxPositionedItemMoveResizeCommand::BoxPositionedItemMoveResizeCommand(Room& room, Ref<ModelObject> item,
                                                                       BoxObjectPositionInfo newInfo)
    : _room(room), _item(std::move(item)), _info(RoundSize(newInfo)) {}

// Nothing is copied from the later command, because Exchange reads the item's present box. If this
// command moved the item from 0 to 5 and the later one moved it to 9, `_info` still holds 0. The
// next Exchange puts the item back to 0 and keeps 9 for the one after.
bool BoxPositionedItemMoveResizeCommand::Absorb(const CommandBase& later) {
  const auto* command = dynamic_cast<const BoxPositionedItemMoveResizeCommand*>(&later);
  return command && command->_item == _item;
}

// The comparison works the same way before and after an Exchange, as that only swaps the two
// sides.
bool BoxPositionedItemMoveResizeCommand::HasEffect() const {
  const BoxObjectPositionInfo& present = *As<IBoxPositionedItem>(_item)->Position;
  return !LooksSame(present.Location, _info.Location) || !LooksSame(present.Rotation, _info.Rotation) ||
         !LooksSame(present.Scale, _info.Scale);
}

void BoxPositionedItemMoveResizeCommand::Exchange(IUpdatesManager& updates) {
  // The item gets a new BoxObjectPositionInfo each time: the update pass changes that record in place when the item
  // follows its parent.
  Ref<BoxObjectPositionInfo>& position = As<IBoxPositionedItem>(_item)->Position;
  // This has to be a copy of the values, taken before the item's reference is replaced, since
  // `_info` gets it afterwards.
  const BoxObjectPositionInfo before = *position;
  position = New<BoxObjectPositionInfo>(_info);
  _info = before;

  updates.InvalidateObject(_item);
  // Invalidating the parent makes the update pass record the item's new place relative to that parent.
  if (const Ref<Binding> binding = BindingExtensions::TryGetParentBinding(*_item, _room))
    InvalidateBoundObject(updates, binding->Parent->DataModelParent());
}

MuralMoveResizeCommand::MuralMoveResizeCommand(Room& room, const Ref<Mural>& item, const BoxObjectPositionInfo& newInfo)
    : BoxPositionedItemMoveResizeCommand(room, item, newInfo) {}

RoomObjectMoveResizeCommand::RoomObjectMoveResizeCommand(Room& room, const Ref<RoomObject>& item,
                                                         const BoxObjectPositionInfo& newInfo)
    : BoxPositionedItemMoveResizeCommand(room, item, newInfo) {}

Ref<CommandBase> MakeMoveCommand(Room& room, const Ref<IBoxPositionedItem>& item, const BoxObjectPositionInfo& box) {
  if (const auto object = As<RoomObject>(item)) return New<RoomObjectMoveResizeCommand>(room, object, box);
  // Whatever is not a room object is taken for a mural, so the item has to be one of the two.
  return New<MuralMoveResizeCommand>(room, As<Mural>(item), box);
}

}  // namespace tessor
