/*
 * Switches between the floor and a wall while keeping to the kind of tab that is open. On a
 * covering tab the view shows regions and gets the region tool; on other tabs it is the plain
 * floor plan or wall view. The wall to show comes from the selection, then from the wall selected
 * last, then from the room's first wall.
 */
#include "viewmodel/commands/ViewCommands.h"

#include "model/Bindings.h"
#include "model/ConstructionFace.h"
#include "model/RoomExtensions.h"
#include "model/SurfaceRegion.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/commands/CommandTools.h"
#include "views/SelectionManager.h"

namespace tessor {

namespace {

bool IsCoveringTab(UiTab tab) {
  return tab == UiTab::Region || tab == UiTab::Tile || tab == UiTab::Joint || tab == UiTab::Material;
}

// Null only if no wall is remembered and the room has none, so callers must be ready for that.
Ref<Wall> LastOrFirstWall(const UiCommandContext& context) {
  if (const auto last = context.UiState.Misc.LastSelectedWall) return last;
  const auto& walls = context.Framework.Room().Walls;
  return walls.empty() ? Ref<Wall>() : walls.front();
}

// The wall that the selection is, hangs on or stands at; else the one selected last.
Ref<Wall> GetTargetWall(const UiCommandContext& context) {
  const Room& room = context.Framework.Room();
  const ISelectionManager& selectionManager = *context.Framework.SelectionManager;
  if (const auto wall = SelectionManagerExtensions::GetBoundSelection<Wall>(selectionManager, room)) return wall;
  if (const auto selection = selectionManager.Selection())
    if (const auto wall = RoomExtensions::GetProximityObjectOfType<Wall>(room.Indicators, *selection)) return wall;
  return LastOrFirstWall(context);
}

}  // namespace

Ref<Wall> ViewCommands::GetTargetWallFromRegion(const UiCommandContext& context) {
  const auto region = context.Framework.SelectionManager->GetSelection<SurfaceRegion>();
  const auto face = region ? TryGetFaceOf(context.Framework.Room(), *region) : Ref<ConstructionFace>();
  // A region on the floor or on an object has no wall as its face's parent, so it falls back like
  // a missing selection.
  const auto wall = face ? As<Wall>(face->Parent.Get()) : Ref<Wall>();
  return wall ? wall : LastOrFirstWall(context);
}

void ViewCommands::ShowFloor(UiCommandContext& context) {
  if (!Has(context.UiState.ActiveViewType, ViewType::FloorView)) SetFloorView(context);
}

// Unlike ShowFloor, this sets the view up anew even if the floor is shown already.
void ViewCommands::SetFloorView(UiCommandContext& context) {
  if (!IsCoveringTab(context.UiState.LeftPanel.ActiveTab())) return SetFloorPlan(context);
  UHelper::ResetGenericStates(context);
  // A region selected on a wall would not be part of the floor view.
  context.Framework.SelectionManager->QueueForDeselect();
  UHelper::SetFloorRegionView(context);
  UHelper::SetRegionEditModeTool(context);
}

void ViewCommands::ShowWall(UiCommandContext& context) {
  // A wall view that is open stays on its wall, even if the selection now belongs to another one.
  if (Has(context.UiState.ActiveViewType, ViewType::WallView)) return;
  if (IsCoveringTab(context.UiState.LeftPanel.ActiveTab())) {
    UHelper::ResetGenericStates(context);
    UHelper::SetWallRegionView(context, GetTargetWallFromRegion(context));
    UHelper::SetRegionEditModeTool(context);
  } else if (const auto wall = GetTargetWall(context)) {
    // Remembers the wall even if it was found through something at it, such as an aperture, so
    // that later fallbacks lead back to the wall on show.
    context.UiState.Misc.LastSelectedWall = wall;
    SetWallView(context, wall);
  }
}

}  // namespace tessor
