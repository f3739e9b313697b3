/*
 * Deletes the selected mural, wall, roof bevel, aperture or room object. Each function hands
 * TryDeleteSelectedObject a callable that turns an element of its type into the command that
 * removes it from the context's room, and returns that call's result. Walls need a further step,
 * because the 2D view may be showing one.
 */
#include "commands/elements/ApertureCommands.h"
#include "commands/elements/DeleteCommands.h"
#include "model/derived/RoomExtensions.h"
#include "model/room/Bindings.h"
#include "viewmodel/UHelper.h"
#include "views/base/View2DBase.h"

namespace tessor {

bool UHelper::TryDeleteSelectedMural(UiCommandContext& context) {
  return TryDeleteSelectedObject<Mural>(context, [&](const Ref<Mural>& mural) {
    return MuralDeleteCommandMaker::CreateMuralDeleteCommand(mural, context.Framework.Room());
  });
}

bool UHelper::TryDeleteSelectedWall(UiCommandContext& context) {
  Room& room = context.Framework.Room();
  const auto deleteWall = [&](const Ref<Wall>& wall) {
    return WallDeleteCommandMaker::CreateWallDeleteCommand(wall, room);
  };
  if (!TryDeleteSelectedObject<Wall>(context, deleteWall)) return false;
  // The wall on show may no longer be in the room after the deletion. The room's first wall then
  // takes its place, or an empty reference if no wall is left, and the view is framed anew.
  if (const auto shown = GetShownWall(context); shown && !RoomExtensions::Contains(room, *shown)) {
    ShowWall(context, room.Walls.empty() ? Ref<Wall>() : room.Walls.front());
    context.CurrentView2D()->FrameAll(true);
  }
  return true;
}

bool UHelper::TryDeleteSelectedRoofBevel(UiCommandContext& context) {
  return TryDeleteSelectedObject<RoofBevel>(context, [&](const Ref<RoofBevel>& bevel) {
    return RoofBevelDeleteCommandMaker::CreateRoofBevelDeleteCommand(bevel, context.Framework.Room());
  });
}

bool UHelper::TryDeleteSelectedAperture(UiCommandContext& context) {
  return TryDeleteSelectedObject<Aperture>(context, [&](const Ref<Aperture>& aperture) {
    return New<DeleteApertureCommand>(context.Framework.Room(), aperture);
  });
}

bool UHelper::TryDeleteSelectedRoomObject(UiCommandContext& context) {
  return TryDeleteSelectedObject<RoomObject>(context, [&](const Ref<RoomObject>& object) {
    return RoomObjectDeleteCommandMaker::CreateRoomObjectDeleteCommand(context.Framework.Room(), object);
  });
}

}  // namespace tessor
