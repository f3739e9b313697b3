#include "viewmodel/interactions/views/ViewInteractions.h"

#include "commands/updates/UpdatesManager.h"
#include "model/derived/RoomExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/SurfaceRegion.h"
#include "model/room/Bindings.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "viewmodel/interactions/editing/ClipboardManager.h"
#include "views/3d/View3D.h"
#include "views/base/Events.h"
#include "views/plan/floor/FloorView.h"
#include "views/plan/wall/WallView.h"

namespace tessor {

namespace {

Ref<Wall> LastOrFirstWall(const UiCommandContext& context) {
  if (const auto last = context.UiState.Misc.LastSelectedWall) return last;
  const auto& walls = context.Framework.Room().Walls;
  return walls.empty() ? Ref<Wall>() : walls.front();
}

// The wall to show in the elevation: the one of the selection, else the last selected or the first wall.
Ref<Wall> GetTargetWall(const UiCommandContext& context) {
  const auto selection = context.Framework.SelectionManager->Selection();
  const auto wall = selection ? RoomExtensions::FindWallOf(selection, context.Framework.Room()) : Ref<Wall>();
  return wall ? wall : LastOrFirstWall(context);
}

// Gives a new view the pan or ruler tool if that was in use, else the editing tool of the open tab.
void SetToolOfNewView(UiCommandContext& context) {
  const BottomStripStates& strip = context.UiState.BottomStrip;
  if (strip.PanButtonState())
    UHelper::SetPanTool(context);
  else if (strip.RulerButtonState())
    UHelper::SetRulerTool(context);
  else
    UHelper::SetEditModeToolForCurrentTab(context);
  // The editing tools say so too, but the others leave it to the tab.
  const bool showsTiles = context.UiState.RightPanel.ActiveTabPage() == UiTabPage::Sani;
  UHelper::TellTools(context, DrawTilesInFloorOrWallView(showsTiles));
}

// In an elevation, Delete would remove something that isn't seen there. A region is never seen there: it stays selected
// for the view that may come next.
void DeselectWhatStandsAtNoWall(const UiCommandContext& context) {
  ISelectionManager& selectionManager = *context.Framework.SelectionManager;
  const auto selection = selectionManager.Selection();
  if (selection && !As<SurfaceRegion>(selection) && !IsInView(context, selection)) selectionManager.QueueForDeselect();
}

}  // namespace

void ViewInteractions::SetFloorPlan(UiCommandContext& context) {
  UHelper::FinishRoom(context);
  UiState& state = context.UiState;
  state.SetViewAndTryFrameAll(ViewTypes::Floor, MakeView<FloorView>(context.Framework, &state.UiAdapter()), false);
  context.Clipboard->SetAcceptor(MakeFloorViewAcceptor());
  WallTabStates& tab = state.RightPanel.WallTab;
  tab.CloseRoomButtonEnabled.Set(true);
  tab.WallOrthogonalModeButtonEnabled.Set(true);
  SetToolOfNewView(context);
  context.Framework.UpdatesManager->InvalidateRoom();
}

void ViewInteractions::SetWallView(UiCommandContext& context, Ref<Wall> selectedWall) {
  UHelper::FinishRoom(context);
  UiState& state = context.UiState;
  const auto view = MakeView<WallView>(context.Framework, &state.UiAdapter());
  view->ChangeWall(selectedWall);
  state.SetViewAndTryFrameAll(ViewTypes::Wall, view, false);
  DeselectWhatStandsAtNoWall(context);
  context.Clipboard->SetAcceptor(MakeWallViewAcceptor());
  WallTabStates& tab = state.RightPanel.WallTab;
  tab.CloseRoomButtonEnabled.Set(false);
  tab.WallOrthogonalModeButtonEnabled.Set(false);
  SetToolOfNewView(context);
  UHelper::TellNavigationView(context, selectedWall);
  context.Framework.UpdatesManager->InvalidateRoom();
}

Ref<Wall> ViewInteractions::GetTargetWallFromRegion(const UiCommandContext& context) {
  const auto region = context.Framework.SelectionManager->GetSelection<SurfaceRegion>();
  const auto face = region ? TryGetFaceOf(context.Framework.Room(), *region) : Ref<ConstructionFace>();
  const auto wall = face ? As<Wall>(face->Parent.Get()) : Ref<Wall>();
  return wall ? wall : LastOrFirstWall(context);
}

void ViewInteractions::ShowFloor(UiCommandContext& context) {
  if (!Has(context.UiState.ActiveViewType, ViewType::FloorView)) SetFloorView(context);
}

void ViewInteractions::SetFloorView(UiCommandContext& context) {
  if (!UHelper::IsCoveringTab(context.UiState.LeftPanel.ActiveTab())) return SetFloorPlan(context);
  context.Framework.SelectionManager->QueueForDeselect();
  UHelper::SetFloorRegionView(context);
  UHelper::SetRegionEditModeTool(context);
}

void ViewInteractions::ShowWall(UiCommandContext& context) {
  if (Has(context.UiState.ActiveViewType, ViewType::WallView)) return;
  const bool wasDrawing = Has(context.UiState.ActiveViewType, ViewType::WallDrawingView);
  UHelper::FinishRoom(context);  // or the unfinished wall could be the one shown
  if (UHelper::IsCoveringTab(context.UiState.LeftPanel.ActiveTab())) {
    UHelper::SetWallRegionView(context, GetTargetWallFromRegion(context));
    UHelper::SetRegionEditModeTool(context);
  } else if (const auto wall = GetTargetWall(context)) {
    SetWallView(context, wall);
  } else if (wasDrawing) {
    SetFloorPlan(context);
  }
}

void ViewInteractions::Show3D(UiCommandContext& context) {
  UiState& state = context.UiState;
  if (state.ActiveViewType == ViewType::View3D) return;
  if (RoomExtensions::IsEmpty(UHelper::FinishRoom(context)))
    return ShowMessage(context, "CORE_MESSAGEBOX_NO_3D_TITLE", "CORE_MESSAGEBOX_NO_3D_TEXT");
  UHelper::SwitchFromRegionOrWallDrawingView(context);
  state.RightPanel.WallTab.CloseRoomButtonEnabled.Set(false);
  state.RightPanel.RegionTab.EnableDrawing(false);

  // In 3D a selected wall is tinted, and kept before the camera, where it would hide the room.
  ISelectionManager& selectionManager = *context.Framework.SelectionManager;
  const auto selection = selectionManager.Selection();
  if (selection && selection == state.Misc.WallOfNewRoom) selectionManager.QueueForDeselect();
  state.SetView3D(MakeView<View3D>(context.Framework, &state.UiAdapter()));
  context.Clipboard->SetAcceptor(MakeView3DAcceptor());
  UHelper::SetEditModeToolForCurrentTab(context);
  UHelper::TellTools(context, ThreeDViewPickFilterChangeEvent(UHelper::GetCurrentTabPickFilteringTypes(context)));
}

}  // namespace tessor
