#include "commands/core/CommandsManager.h"
#include "commands/elements/DeleteCommands.h"
#include "model/room/Bindings.h"
#include "viewmodel/UHelper.h"

namespace tessor {

namespace {

template <class T>
void SelectFirst(UiCommandContext& context, const std::vector<Ref<T>>& items) {
  if (!items.empty()) context.Framework.SelectionManager->QueueForSelection(items.front());
}

}  // namespace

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
  SelectFirst(context, context.Framework.Room().Walls);
  if (GetShownWall(context)) ShowWall(context, context.Framework.SelectionManager->GetSelection<Wall>());
  return true;
}

bool UHelper::TryDeleteSelectedRoofBevel(UiCommandContext& context) {
  const Room& room = context.Framework.Room();
  const auto deleteBevel = [&](const Ref<RoofBevel>& bevel) {
    return RoofBevelDeleteCommandMaker::CreateRoofBevelDeleteCommand(bevel, context.Framework.Room());
  };
  if (!TryDeleteSelectedObject<RoofBevel>(context, deleteBevel)) return false;
  SelectFirst(context, room.RoofBevels);
  const auto bevel = context.Framework.SelectionManager->GetSelection<RoofBevel>();
  const auto wall = bevel ? BindingExtensions::GetParentOfType<Wall>(*bevel, room) : Ref<Wall>();
  if (wall && GetShownWall(context)) ShowWall(context, wall);
  return true;
}

}  // namespace tessor
