#pragma once
#include "commands/core/ExchangeCommand.h"
#include "model/elements/BoxObjectPositionInfo.h"

namespace tessor {

struct Mural;
struct Room;
struct RoomObject;

// The box with a size of whole millimetres, as the commands below give it one. Its back, its left side and its
// underside stay. Who asks where a box fits asks for this one, or it would end up in a wall by a fraction of a
// millimetre.
BoxObjectPositionInfo RoundSize(BoxObjectPositionInfo box);

// Moves, rotates or resizes a mural or room object.
class BoxPositionedItemMoveResizeCommand : public ExchangeCommand {
 public:
  bool Absorb(const CommandBase& later) override;
  bool HasEffect() const override;

 protected:
  BoxPositionedItemMoveResizeCommand(Room& room, Ref<ModelObject> item, BoxObjectPositionInfo newInfo);

 private:
  void Exchange(IUpdatesManager& updates) override;

  Room& _room;
  const Ref<ModelObject> _item;
  BoxObjectPositionInfo _info;
};

struct MuralMoveResizeCommand : BoxPositionedItemMoveResizeCommand {
  MuralMoveResizeCommand(Room& room, const Ref<Mural>& item, const BoxObjectPositionInfo& newInfo);
};

struct RoomObjectMoveResizeCommand : BoxPositionedItemMoveResizeCommand {
  RoomObjectMoveResizeCommand(Room& room, const Ref<RoomObject>& item, const BoxObjectPositionInfo& newInfo);
};

// The one of these two commands that suits the item.
Ref<CommandBase> MakeMoveCommand(Room& room, const Ref<IBoxPositionedItem>& item, const BoxObjectPositionInfo& box);

}  // namespace tessor
