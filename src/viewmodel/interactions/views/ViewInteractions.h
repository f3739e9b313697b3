#pragma once
#include "viewmodel/interactions/Interaction.h"

namespace tessor {

struct Wall;

// Interactions that switch the main view. While a covering tab is open, the region view of the floor or wall is shown
// in place of the plan or elevation.
namespace ViewInteractions {

// The three view buttons. Each does nothing if its kind of view is already shown.
void ShowFloor(UiCommandContext& context);
void ShowWall(UiCommandContext& context);
void Show3D(UiCommandContext& context);

void SetFloorView(UiCommandContext& context);
void SetFloorPlan(UiCommandContext& context);  // always the plan, never the floor's region view
void SetWallView(UiCommandContext& context, Ref<Wall> selectedWall);
// The wall whose covering is shown when the view changes to a wall; null in a room without walls.
Ref<Wall> GetTargetWallFromRegion(const UiCommandContext& context);

}  // namespace ViewInteractions

using UFloorViewButtonClick = Interaction<ViewInteractions::ShowFloor>;
using UWallViewButtonClick = Interaction<ViewInteractions::ShowWall>;
using UView3DButtonClick = Interaction<ViewInteractions::Show3D>;

}  // namespace tessor
