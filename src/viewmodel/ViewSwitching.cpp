#include "model/Bindings.h"
#include "model/ConstructionFace.h"
#include "model/FloorAndCeiling.h"
#include "model/SurfaceRegion.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/commands/CommandTools.h"
#include "viewmodel/commands/ViewCommands.h"
#include "views/ShownWall.h"
#include "views/plan/floor/WallDrawingView.h"
#include "views/plan/floor/tools/WallDrawingBehavior.h"

namespace tessor {

bool UHelper::RegionViewActive(const UiCommandContext& context) {
  return Has(context.UiState.ActiveViewType, ViewType::RegionView);
}

void UHelper::EndWallDrawing(UiCommandContext& context) {
  const auto view = As<WallDrawingView>(context.CurrentView());
  if (!view) return;
  for (const auto& tool : view->ToolManager().Children())
    if (const auto drawing = As<WallDrawingBehavior>(tool)) drawing->OnPreDeactivate();
}

Ref<Wall> UHelper::GetShownWall(const UiCommandContext& context) {
  const auto view = As<IShownWall>(context.CurrentView());
  return view ? view->CurrentWall() : Ref<Wall>();
}

void UHelper::SwitchFromRegionOrWallDrawingView(UiCommandContext& context) {
  const ViewType shown = context.UiState.ActiveViewType;
  if (Has(shown, ViewType::RegionView | ViewType::WallView)) {
    if (const auto wall = GetShownWall(context)) ViewCommands::SetWallView(context, wall);
  } else if (Has(shown, ViewType::RegionView) || Has(shown, ViewType::WallDrawingView)) {
    ViewCommands::SetFloorPlan(context);
  }
}

void UHelper::SwitchToSelectedRegionViewIfApplicable(UiCommandContext& context) {
  const auto region = context.Framework.SelectionManager->GetSelection<SurfaceRegion>();
  const auto face = region ? TryGetFaceOf(context.Framework.Room(), *region) : Ref<ConstructionFace>();
  if (!face) return;
  const Ref<Construction> owner = face->Parent;
  if (const auto wall = As<Wall>(owner))
    SetWallRegionView(context, wall);
  else if (owner == context.Framework.Room().Floor)
    SetFloorRegionView(context);
}

}  // namespace tessor
