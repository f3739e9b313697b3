#pragma once
#include "viewmodel/commands/Command.h"

namespace tessor {

struct Wall;

// Commands that switch the main view. While a covering tab is open, the region view of the floor or wall is shown in
// place of the plan or elevation.
namespace ViewCommands {

// The three view buttons. Each does nothing if its kind of view is already shown.
void ShowFloor(UiCommandContext& context);
void ShowWall(UiCommandContext& context);
void Show3D(UiCommandContext& context);

void SetFloorView(UiCommandContext& context);
void SetFloorPlan(UiCommandContext& context);  // always the plan, never the floor's region view
void SetWallView(UiCommandContext& context, Ref<Wall> selectedWall);
// The wall whose covering is shown when the view changes to a wall; null in a room without walls.
Ref<Wall> GetTargetWallFromRegion(const UiCommandContext& context);

}  // namespace ViewCommands

using UFloorViewButtonClick = Command<ViewCommands::ShowFloor>;
using UWallViewButtonClick = Command<ViewCommands::ShowWall>;
using UView3DButtonClick = Command<ViewCommands::Show3D>;

}  // namespace tessor
