#include "commands/elements/ApertureCommands.h"
#include "commands/elements/DeleteCommands.h"
#include "model/room/Bindings.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/interactions/InteractionTools.h"

namespace tessor {

bool UHelper::TryDeleteSelectedMural(UiCommandContext& context) {
  return TryDeleteSelectedObject<Mural>(context, [&](const Ref<Mural>& mural) {
    return MuralDeleteCommandMaker::CreateMuralDeleteCommand(mural, context.Framework.Room());
  });
}

bool UHelper::TryDeleteSelectedWall(UiCommandContext& context) {
  const auto deleteWall = [&](const Ref<Wall>& wall) {
    return WallDeleteCommandMaker::CreateWallDeleteCommand(wall, context.Framework.Room());
  };
  if (!TryDeleteSelectedObject<Wall>(context, deleteWall)) return false;
  SelectOneOf(context, context.Framework.Room().Walls, Fallback::First);
  if (GetShownWall(context)) ShowWall(context, context.Framework.SelectionManager->GetSelection<Wall>());
  return true;
}

bool UHelper::TryDeleteSelectedRoofBevel(UiCommandContext& context) {
  const Room& room = context.Framework.Room();
  const auto deleteBevel = [&](const Ref<RoofBevel>& bevel) {
    return RoofBevelDeleteCommandMaker::CreateRoofBevelDeleteCommand(bevel, context.Framework.Room());
  };
  if (!TryDeleteSelectedObject<RoofBevel>(context, deleteBevel)) return false;
  SelectOneOf(context, room.RoofBevels, Fallback::First);
  const auto bevel = context.Framework.SelectionManager->GetSelection<RoofBevel>();
  const auto wall = bevel ? BindingExtensions::GetParentOfType<Wall>(*bevel, room) : Ref<Wall>();
  if (wall && GetShownWall(context)) ShowWall(context, wall);
  return true;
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
