#pragma once
#include "commands/core/ExchangeCommand.h"
#include "model/elements/BoxObjectPositionInfo.h"

namespace tessor {

struct Mural;
struct Room;
struct RoomObject;

// Moves, rotates or resizes a mural or room object. The new size is rounded by RoundSize.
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

}  // namespace tessor
