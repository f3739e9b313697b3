#pragma once
#include <functional>
#include <optional>

#include "commands/core/ElementCommands.h"
#include "commands/core/ExchangeCommand.h"
#include "commands/core/SlopeChange.h"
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

// Changes what `edit` changes of the slope's shape.
class ReshapeRoofBevelCommand : public ExchangeCommand {
 public:
  bool HasEffect() const override { return _change->HasEffect(); }

 protected:
  ReshapeRoofBevelCommand(Room& room, Ref<RoofBevel> roofBevel, std::function<void(RoofBevel&)> edit);

 private:
  void Prepare() override;
  void Exchange(IUpdatesManager& updates) override;

  Room& _room;
  const Ref<RoofBevel> _roofBevel;
  const std::function<void(RoofBevel&)> _edit;
  std::optional<SlopeChange> _change;
};

struct SetRoofBevelAngleCommand : ReshapeRoofBevelCommand {
  SetRoofBevelAngleCommand(Room& room, const Ref<RoofBevel>& roofBevel, Angle angle);
};

// Sets the slope's angle so that it reaches `depth` into the room.
struct SetRoofBevelDepthCommand : ReshapeRoofBevelCommand {
  SetRoofBevelDepthCommand(Room& room, const Ref<RoofBevel>& roofBevel, Distance depth);
};

// Moves the line in which the slope meets its wall, and keeps the angle.
struct SetRoofBevelMountingHeightCommand : ReshapeRoofBevelCommand {
  SetRoofBevelMountingHeightCommand(Room& room, const Ref<RoofBevel>& roofBevel, Distance mountingHeight);
};

}  // namespace tessor
