/*
 * Adds, deletes and reshapes roof slopes, and invalidates what they cut. A slope knows its wall
 * only through its binding, so the order of binding, deleting and looking up the wall matters
 * throughout. The reshaping commands differ in the edit they pass to ReshapeRoofBevelCommand,
 * which applies it to a clone and then exchanges the shapes.
 */
#include "commands/elements/RoofBevelCommands.h"

#include "model/room/Bindings.h"
#include "model/room/WallChain.h"

namespace tessor {
namespace {

// Null as long as the slope isn't bound to a wall.
Ref<Wall> GetWall(const Ref<RoofBevel>& roofBevel, const Room& room) {
  return BindingExtensions::GetParentOfType<Wall>(*roofBevel, room);
}

// Invalidates what a slope on this wall can cut: the wall and its neighbours, the ceiling and all slopes.
void InvalidateAround(const Ref<Wall>& wall, Room& room, IUpdatesManager& updates) {
  // Without a wall, the ceiling and the slopes are still invalidated. A neighbour may be null as
  // well, where the chain of walls ends.
  if (wall)
    for (const Ref<Wall>& cut : {wall, WallExtensions::NextWall(*wall), WallExtensions::PreviousWall(*wall)})
      if (cut) updates.Wall().NotifyInvalidated(cut);
  updates.Ceiling().NotifyInvalidated(room.Ceiling);
  for (const Ref<RoofBevel>& roofBevel : room.RoofBevels) updates.RoofBevel().NotifyInvalidated(roofBevel);
}

// Sets only these two values; the rest keeps the defaults of a new slope.
Ref<RoofBevel> MakeRoofBevel(Distance distanceFromWallTop, Angle angle) {
  Ref<RoofBevel> roofBevel = New<RoofBevel>();
  roofBevel->DistanceFromWallTop = distanceFromWallTop;
  roofBevel->Angle = angle;
  return roofBevel;
}

}  // namespace

// Nothing around the slope is invalidated here, since it has no wall yet.
// InvalidateRoofBevelNeighborsCommand does that once the slope is bound.
CreateRoofBevelCommand::CreateRoofBevelCommand(Room& room, Distance distanceFromWallTop, Angle angle)
    : CreateRoofBevelCommand(room, MakeRoofBevel(distanceFromWallTop, angle)) {}

CreateRoofBevelCommand::CreateRoofBevelCommand(Room& room, const Ref<RoofBevel>& roofBevel)
    : CreateElementCommand(room, roofBevel), NewRoofBevel(roofBevel) {}

DeleteRoofBevelCommand::DeleteRoofBevelCommand(Room& room, const Ref<RoofBevel>& roofBevel)
    : DeleteElementCommand(room, roofBevel), _room(room), _roofBevel(roofBevel) {}

void DeleteRoofBevelCommand::Do(CommandContext& context) {
  // Looked up before the deletion, because the way to the wall leads through the slope's binding,
  // which may be gone afterwards.
  const Ref<Wall> wall = GetWall(_roofBevel, _room);
  DeleteElementCommand::Do(context);
  InvalidateAround(wall, _room, context.UpdatesManager);
}

void DeleteRoofBevelCommand::Undo(CommandContext& context) {
  // The reverse of Do: the slope has to be back before its wall is looked up.
  DeleteElementCommand::Undo(context);
  InvalidateAround(GetWall(_roofBevel, _room), _room, context.UpdatesManager);
}

void InvalidateRoofBevelNeighborsCommand::Do(CommandContext& context) {
  // Has to run while the slope is bound, so it belongs after the bind command. Before it, GetWall
  // would give null and no wall would be invalidated.
  InvalidateAround(GetWall(_roofBevel, _room), _room, context.UpdatesManager);
}

ReshapeRoofBevelCommand::ReshapeRoofBevelCommand(Room& room, Ref<RoofBevel> roofBevel,
                                                 std::function<void(RoofBevel&)> edit)
    : _room(room), _roofBevel(std::move(roofBevel)), _edit(std::move(edit)) {}

void ReshapeRoofBevelCommand::Prepare() {
  // The edit works on a clone, so the slope in the room stays as it is until Exchange. It starts
  // from the shape at this moment, not from the one at construction. `_change` is empty before
  // this, so HasEffect and Exchange may only be called afterwards.
  const Ref<RoofBevel> next = As<RoofBevel>(_roofBevel->Clone());
  _edit(*next);
  _change.emplace(_roofBevel, next);
}

void ReshapeRoofBevelCommand::Exchange(IUpdatesManager& updates) {
  _change->Exchange();
  updates.RoofBevel().NotifyInvalidated(_roofBevel);
  // Goes further than InvalidateAround, which takes just the slope's wall and its neighbours: here
  // every wall of the room is invalidated.
  for (const Ref<Wall>& wall : _room.Walls) updates.Wall().NotifyInvalidated(wall);
  updates.Ceiling().NotifyInvalidated(_room.Ceiling);
}

SetRoofBevelAngleCommand::SetRoofBevelAngleCommand(Room& room, const Ref<RoofBevel>& roofBevel, tessor::Angle angle)
    : ReshapeRoofBevelCommand(room, roofBevel, [angle](RoofBevel& next) {
        // The angle is captured by value, since the edit runs only in Prepare, after the
        // constructor's parameters are gone.
        next.Angle = angle;
        next.IsMeasuredByDepth = false;
      }) {}

SetRoofBevelDepthCommand::SetRoofBevelDepthCommand(Room& room, const Ref<RoofBevel>& roofBevel, Distance depth)
    : ReshapeRoofBevelCommand(room, roofBevel, [depth](RoofBevel& next) {
        next.SetDepth(depth);
        // Marks the depth as the given measure; setting the angle or the mounting height clears
        // this again.
        next.IsMeasuredByDepth = true;
      }) {}

SetRoofBevelMountingHeightCommand::SetRoofBevelMountingHeightCommand(Room& room, const Ref<RoofBevel>& roofBevel,
                                                                     Distance mountingHeight)
    : ReshapeRoofBevelCommand(room, roofBevel, [&room, mountingHeight](RoofBevel& next) {
        // The height is measured from the floor and stored from the top of the wall: with walls of
        // 2500, a mounting height of 1800 gives 700. The room is captured by reference, so the
        // wall height is the one at the time of Prepare.
        next.DistanceFromWallTop = room.WallHeight - mountingHeight;
        next.PushedDownBy = {};
        next.IsMeasuredByDepth = false;  // the angle stays, and the depth changes
      }) {}

}  // namespace tessor
