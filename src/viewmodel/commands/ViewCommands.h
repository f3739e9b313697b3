#pragma once
#include "viewmodel/commands/Command.h"

namespace tessor {

struct Wall;

// While a tab with coverings is open, the plan and the elevation show the covering of the floor or the wall instead.
namespace ViewCommands {

// The buttons. They do nothing if such a view is shown already.
void ShowFloor(UiCommandContext& context);
void ShowWall(UiCommandContext& context);
void Show3D(UiCommandContext& context);

void SetFloorView(UiCommandContext& context);
void SetFloorPlan(UiCommandContext& context);  // the plan itself, whatever tab is open
void SetWallView(UiCommandContext& context, Ref<Wall> selectedWall);
// The wall whose covering is shown when the view changes to a wall; none in a room without walls.
Ref<Wall> GetTargetWallFromRegion(const UiCommandContext& context);

}  // namespace ViewCommands

using UFloorViewButtonClick = Command<ViewCommands::ShowFloor>;
using UWallViewButtonClick = Command<ViewCommands::ShowWall>;
using UView3DButtonClick = Command<ViewCommands::Show3D>;

}  // namespace tessor
