#include "model/Bindings.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/commands/ViewCommands.h"

namespace tessor {

bool UHelper::RegionViewActive(const UiCommandContext& context) {
  return Has(context.UiState.ActiveViewType, ViewType::RegionView);
}

void UHelper::SwitchFromRegionOrWallDrawingView(UiCommandContext& context) {
  const ViewType shown = context.UiState.ActiveViewType;
  if (Has(shown, ViewType::RegionView | ViewType::WallView)) {
    if (const auto wall = GetShownWall(context)) ViewCommands::SetWallView(context, wall);
  } else if (Has(shown, ViewType::RegionView) || Has(shown, ViewType::WallDrawingView)) {
    EndWallDrawing(context);
    ViewCommands::SetFloorPlan(context);
  }
}

}  // namespace tessor
