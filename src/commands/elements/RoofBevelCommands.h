#pragma once
#include "commands/core/ElementCommands.h"
#include "commands/core/ExchangeCommand.h"
#include "math/measurements/Distance.h"
#include "math/vectors/Angle.h"

namespace tessor {

// Adds a roof slope. Binding it to its wall takes a separate command.
class CreateRoofBevelCommand : public CreateElementCommand<RoofBevel> {
 public:
  CreateRoofBevelCommand(Room& room, Distance distanceFromWallTop, Angle angle);

  const Ref<RoofBevel> NewRoofBevel;

 private:
  CreateRoofBevelCommand(Room& room, const Ref<RoofBevel>& roofBevel);
};

class DeleteRoofBevelCommand : public DeleteElementCommand<RoofBevel> {
 public:
  DeleteRoofBevelCommand(Room& room, const Ref<RoofBevel>& roofBevel);
  void Do(CommandContext& context) override;
  void Undo(CommandContext& context) override;

 private:
  Room& _room;
  const Ref<RoofBevel> _roofBevel;
};

// Invalidates the walls, slopes and ceiling that are cut by a slope which has just been bound to its wall.
class InvalidateRoofBevelNeighborsCommand : public CommandBase {
 public:
  InvalidateRoofBevelNeighborsCommand(Ref<RoofBevel> roofBevel, Room& room)
      : _roofBevel(std::move(roofBevel)), _room(room) {}
  void Do(CommandContext& context) override;
  void Undo(CommandContext& context) override { Do(context); }

 private:
  const Ref<RoofBevel> _roofBevel;
  Room& _room;
};

struct SetRoofBevelAngleCommand : SetValueCommand<Angle> {
  SetRoofBevelAngleCommand(Room& room, const Ref<RoofBevel>& roofBevel, Angle angle);
};

// Sets the slope's angle so that it reaches `depth` into the room.
struct SetRoofBevelDepthCommand : SetRoofBevelAngleCommand {
  SetRoofBevelDepthCommand(Room& room, const Ref<RoofBevel>& roofBevel, Distance depth);
};

// Moves the line in which the slope meets its wall, and keeps the angle.
struct SetRoofBevelMountingHeightCommand : SetValueCommand<Distance> {
  SetRoofBevelMountingHeightCommand(Room& room, const Ref<RoofBevel>& roofBevel, Distance mountingHeight);
};

}  // namespace tessor
