#include "commands/elements/RoofBevelCommands.h"

#include <cmath>

#include "model/room/Bindings.h"
#include "model/room/WallChain.h"

namespace tessor {
namespace {

Ref<Wall> GetWall(const Ref<RoofBevel>& roofBevel, const Room& room) {
  return BindingExtensions::GetParentOfType<Wall>(*roofBevel, room);
}

// Invalidates what a slope on this wall can cut: the wall and its neighbours, the ceiling and all slopes.
void InvalidateAround(const Ref<Wall>& wall, Room& room, IUpdatesManager& updates) {
  if (wall)
    for (const Ref<Wall>& cut : {wall, WallExtensions::NextWall(*wall), WallExtensions::PreviousWall(*wall)})
      if (cut) updates.Wall().NotifyInvalidated(cut);
  updates.Ceiling().NotifyInvalidated(room.Ceiling);
  for (const Ref<RoofBevel>& roofBevel : room.RoofBevels) updates.RoofBevel().NotifyInvalidated(roofBevel);
}

auto InvalidatesSlope(Room& room, const Ref<RoofBevel>& roofBevel) {
  return [&room, roofBevel](IUpdatesManager& updates) {
    updates.RoofBevel().NotifyInvalidated(roofBevel);
    for (const Ref<Wall>& wall : room.Walls) updates.Wall().NotifyInvalidated(wall);
    updates.Ceiling().NotifyInvalidated(room.Ceiling);
  };
}

Ref<RoofBevel> MakeRoofBevel(Distance distanceFromWallTop, Angle angle) {
  Ref<RoofBevel> roofBevel = New<RoofBevel>();
  roofBevel->DistanceFromWallTop = distanceFromWallTop;
  roofBevel->Angle = angle;
  return roofBevel;
}

Angle GetAngle(const RoofBevel& roofBevel, Distance depth) {
  return Angle::FromRadians(std::atan2(roofBevel.DistanceFromWallTop.ToNativeUnits(), depth.ToNativeUnits()));
}

}  // namespace

CreateRoofBevelCommand::CreateRoofBevelCommand(Room& room, Distance distanceFromWallTop, Angle angle)
    : CreateRoofBevelCommand(room, MakeRoofBevel(distanceFromWallTop, angle)) {}

CreateRoofBevelCommand::CreateRoofBevelCommand(Room& room, const Ref<RoofBevel>& roofBevel)
    : CreateElementCommand(room, roofBevel), NewRoofBevel(roofBevel) {}

DeleteRoofBevelCommand::DeleteRoofBevelCommand(Room& room, const Ref<RoofBevel>& roofBevel)
    : DeleteElementCommand(room, roofBevel), _room(room), _roofBevel(roofBevel) {}

void DeleteRoofBevelCommand::Do(CommandContext& context) {
  const Ref<Wall> wall = GetWall(_roofBevel, _room);
  DeleteElementCommand::Do(context);
  InvalidateAround(wall, _room, context.UpdatesManager);
}

void DeleteRoofBevelCommand::Undo(CommandContext& context) {
  DeleteElementCommand::Undo(context);
  InvalidateAround(GetWall(_roofBevel, _room), _room, context.UpdatesManager);
}

void InvalidateRoofBevelNeighborsCommand::Do(CommandContext& context) {
  InvalidateAround(GetWall(_roofBevel, _room), _room, context.UpdatesManager);
}

SetRoofBevelAngleCommand::SetRoofBevelAngleCommand(Room& room, const Ref<RoofBevel>& roofBevel, tessor::Angle angle)
    : SetValueCommand(roofBevel, &RoofBevel::Angle, angle, InvalidatesSlope(room, roofBevel)) {}

SetRoofBevelDepthCommand::SetRoofBevelDepthCommand(Room& room, const Ref<RoofBevel>& roofBevel, Distance depth)
    : SetRoofBevelAngleCommand(room, roofBevel, GetAngle(*roofBevel, depth)) {}

SetRoofBevelMountingHeightCommand::SetRoofBevelMountingHeightCommand(Room& room, const Ref<RoofBevel>& roofBevel,
                                                                     Distance mountingHeight)
    : SetValueCommand(roofBevel, &RoofBevel::DistanceFromWallTop, room.WallHeight - mountingHeight,
                      InvalidatesSlope(room, roofBevel)) {}

}  // namespace tessor
