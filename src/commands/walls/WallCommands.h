#pragma once
#include "commands/core/ExchangeCommand.h"
#include "commands/core/SlopeChange.h"
#include "commands/elements/BoxCommands.h"
#include "commands/walls/WallGraph.h"
#include "math/measurements/Distance2.h"
#include "model/elements/Wall.h"

namespace tessor {

struct WallKnot1;

// Reports a wall that was moved, with the corners and walls whose shape changes, too.
void NotifyMoved(const Wall& wall, IUpdatesManager& updates);

// Moves both ends of the wall that is being drawn, and with them the ends of its neighbours. It leaves what lies on the
// walls where it is on them, so whoever moves a wall that is there already uses MoveWallsCommand.
class WallMoveCommand : public ExchangeCommand {
 public:
  WallMoveCommand(Ref<Wall> wall, Ref<Floor> floor, Ref<Ceiling> ceiling, Distance2 newStartLocation,
                  Distance2 newEndLocation);
  bool Absorb(const CommandBase& later) override;
  bool HasEffect() const override;

 private:
  void Exchange(IUpdatesManager& updates) override;

  const Ref<Wall> _wall;
  const Ref<Floor> _floor;
  const Ref<Ceiling> _ceiling;
  Distance2 _start, _end;
};

// Sets the thickness of a wall. The planner gives its present end as `newEndLocation`: to move it there is
// MoveWallsCommand, which also keeps in place what lies on the walls.
class SetWallParametersCommand : public ExchangeCommand {
 public:
  SetWallParametersCommand(Ref<Wall> wall, Distance2 newEndLocation, Distance thickness, Room& room);
  bool Absorb(const CommandBase& later) override;
  bool HasEffect() const override;

 private:
  void Exchange(IUpdatesManager& updates) override;

  const Ref<Wall> _wall;
  Room& _room;
  Distance2 _end;
  Distance _thickness;
};

// Notes which length the wall should have. The wall stays as it is.
class SetWallMeasureCommand : public ExchangeCommand {
 public:
  SetWallMeasureCommand(Ref<Wall> wall, std::optional<WallMeasure> measure)
      : _wall(std::move(wall)), _measure(measure) {}
  bool HasEffect() const override { return false; }

 private:
  void Exchange(IUpdatesManager&) override { std::swap(_wall->Measure, _measure); }

  const Ref<Wall> _wall;
  std::optional<WallMeasure> _measure;
};

// Sets the height of all walls, which is a single value for the whole room. A block that stands from the floor to the
// ceiling, such as a shaft, still does. The areas on both and the feet of the roof slopes keep their height above the
// floor, though they are measured from the top.
class SetWallHeightCommand : public ExchangeCommand {
 public:
  SetWallHeightCommand(Room& room, Distance wallHeight) : _room(room), _height(wallHeight) {}
  bool HasEffect() const override;

 private:
  void Prepare() override;
  void Exchange(IUpdatesManager& updates) override;

  Room& _room;
  Distance _height;
  RegionShift _regions;
  std::vector<SlopeChange> _slopes;
  std::vector<MuralMoveResizeCommand> _shafts;
};

// Adds a wall, joined to the open ends that it meets. The constructor decides from the room's present walls in which
// direction the wall has to run, so construct the next such command only after this one has been done.
class CreateAttachedWallCommand : public WallGraphCommand {
 public:
  // With `doNotAttachOpenWalls` the wall is joined at its start only.
  CreateAttachedWallCommand(Room& room, Distance2 start, Distance2 end, Distance thickness, bool doNotAttachOpenWalls);

  const Ref<Wall> NewWall;

 private:
  void Change(Room& room) override;

  Distance2 _start, _end;
  const bool _doNotAttachOpenWalls;
  const bool _reverse;
};

// Deletes a wall and drops the bindings to it. The bound elements stay, so the caller deletes them first, as
// CreateWallDeleteCommand does.
class DeleteWallCommand : public WallGraphCommand {
 public:
  DeleteWallCommand(Room& room, Ref<Wall> wall) : WallGraphCommand(room), _wall(std::move(wall)) {}

 private:
  void Change(Room& room) override;

  const Ref<Wall> _wall;
};

// Makes the walls of a closed outline thinner where they overlap.
class ThinWallsCommand : public WallGraphCommand {
 public:
  explicit ThinWallsCommand(Room& room) : WallGraphCommand(room) {}

 private:
  void Change(Room& room) override;
};

// Makes a joint of two open ends.
class JoinKnotsCommand : public WallGraphCommand {
 public:
  JoinKnotsCommand(Room& room, Ref<WallKnot1> wallKnot1, Ref<WallKnot1> wallKnot2, Distance2 location);

 private:
  void Change(Room& room) override;

  const Ref<WallKnot1> _knot1, _knot2;
  const Distance2 _location;
};

}  // namespace tessor
