/*
 * Opens region views and leads from them to elevations or the plan, so that the user continues
 * with the same wall or selected element. Both ways into a region view end in SetRegionView, which
 * settles the selection, fills a new view, gives it to UiState and then informs the clipboard and
 * the navigation view. They call FinishRoom first, because a wall may still be in the middle of
 * being drawn. The last two functions choose the view from the shown wall, the selection and the
 * owner of the selected region's face.
 */
#include "model/derived/RoomExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/SurfaceRegion.h"
#include "model/room/Bindings.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "viewmodel/interactions/editing/ClipboardManager.h"
#include "viewmodel/interactions/views/ViewInteractions.h"
#include "views/base/Events.h"
#include "views/plan/floor/WallDrawingView.h"
#include "views/plan/floor/tools/WallDrawingBehavior.h"
#include "views/plan/region/RegionView.h"
#include "views/plan/wall/WallView.h"

namespace tessor {

void UHelper::SetRegionView(UiCommandContext& context, const Ref<ConstructionFace>& face,
                            const Ref<Construction>& faceOwner, ViewType viewType) {
  ISelectionManager& selectionManager = *context.Framework.SelectionManager;
  // A selection that is not a region of this face is dropped, or the panels would edit something that isn't shown.
  const auto selected = selectionManager.GetSelection<SurfaceRegion>();
  // GetSelection gives null for an element of another type, too, so a selected door or wall is
  // dropped here as well. Without a face nothing can belong to it, and the selection goes in any
  // case.
  if (!selected || !face || !face->ContainsRegion(*selected)) selectionManager.QueueForDeselect();

  UiState& state = context.UiState;
  const auto view = MakeView<RegionView>(context.Framework, &state.UiAdapter());
  // The face must be set before the view is handed over, because SetViewAndTryFrameAll compares it
  // with the face seen last and otherwise zooms to fit it.
  view->SetFace(face, faceOwner);
  state.SetViewAndTryFrameAll(viewType, view, false);
  context.Clipboard->SetAcceptor(MakeRegionViewAcceptor());
  TellNavigationView(context, view->Wall());
}

bool UHelper::RegionViewActive(const UiCommandContext& context) {
  // Tests for a flag within the type and not for equality, so the region views of the floor and of
  // walls both count.
  return Has(context.UiState.ActiveViewType, ViewType::RegionView);
}

// Ends a wall drawing in progress as if its tool were being left, and returns the room that
// results. Without such a drawing the room is returned as it is.
Room& UHelper::FinishRoom(UiCommandContext& context) {
  if (const auto drawing = FindWallDrawing(context)) {
    drawing->OnPreDeactivate();
    context.CurrentView2D()->ToolManager().ClearSnappingOverlay();  // it shows what the dropped wall had snapped to
  }
  return context.Framework.Room();
}

Ref<WallDrawingBehavior> UHelper::FindWallDrawing(const UiCommandContext& context) {
  const auto view = As<WallDrawingView>(context.CurrentView());
  if (!view) return {};
  // The tool manager can have other children, so the drawing tool is found by its type. Null means
  // that no wall is being drawn with it, even if the drawing view is open.
  for (const auto& tool : view->ToolManager().Children())
    if (const auto drawing = As<WallDrawingBehavior>(tool)) return drawing;
  return {};
}

// Null both for a view that shows no walls and for one that has no wall at the moment.
Ref<Wall> UHelper::GetShownWall(const UiCommandContext& context) {
  const auto view = As<IShownWall>(context.CurrentView());
  return view ? view->Wall() : Ref<Wall>();
}

void UHelper::SetFloorRegionView(UiCommandContext& context) {
  const Room& room = FinishRoom(context);
  // Checked after FinishRoom, so that it applies to the room without an unfinished wall. An empty
  // room still gets a region view, but one without a face, in which drawing is disabled.
  const auto face = RoomExtensions::IsEmpty(room) ? Ref<ConstructionFace>() : room.Floor->Face;
  SetRegionView(context, face, room.Floor, ViewTypes::FloorRegion);
}

void UHelper::SetWallRegionView(UiCommandContext& context, const Ref<Wall>& wall) {
  FinishRoom(context);
  SetRegionView(context, wall ? wall->FrontFace : Ref<ConstructionFace>(), wall, ViewTypes::WallRegion);
}

// Changes the wall inside the open view instead of making a new one, so UiState stores no view
// data and sends no ViewChangedEvent. Other kinds of view ignore the call.
void UHelper::ShowWall(UiCommandContext& context, const Ref<Wall>& wall) {
  if (const auto view = As<RegionView>(context.CurrentView()))
    view->SetFace(wall ? wall->FrontFace : Ref<ConstructionFace>(), wall);
  else if (const auto elevation = As<WallView>(context.CurrentView()))
    elevation->ChangeWall(wall);
}

void UHelper::TellNavigationView(const UiCommandContext& context, const Ref<Wall>& shownWall) {
  if (const auto view = context.CurrentNavigationView())
    view->ToolManager().EventBus.PushEvent(NavigationViewWallChangedNotificationEvent(shownWall));
}

void UHelper::SwitchFromRegionOrWallDrawingView(UiCommandContext& context) {
  if (!RegionViewActive(context) && !Has(context.UiState.ActiveViewType, ViewType::WallDrawingView)) return;
  if (const auto shown = GetShownWall(context)) {
    // What was selected in the small plan may stand at another wall only.
    const auto selection = context.Framework.SelectionManager->Selection();
    const Room& room = context.Framework.Room();
    // A region never counts as being elsewhere. For example, wall A is shown and the selected door
    // stands at wall B: A's elevation doesn't have it, FindWallOf gives B, and B is opened. If no
    // wall is found for the selection, A stays.
    const bool isElsewhere =
        selection && !As<SurfaceRegion>(selection) && !RoomExtensions::IsInElevationOf(*shown, *selection, room);
    const auto wall = isElsewhere ? RoomExtensions::FindWallOf(selection, room) : Ref<Wall>();
    ViewInteractions::SetWallView(context, wall ? wall : shown);
  } else {
    // Reached when no wall is shown, as in the region view of a floor.
    ViewInteractions::SetFloorPlan(context);
  }
}

void UHelper::SwitchToSelectedRegionViewIfApplicable(UiCommandContext& context) {
  const auto region = context.Framework.SelectionManager->GetSelection<SurfaceRegion>();
  const auto face = region ? TryGetFaceOf(context.Framework.Room(), *region) : Ref<ConstructionFace>();
  // Nothing changes without a selected region on a face of the room, nor below if the face belongs
  // to neither a wall nor the room's floor.
  if (!face) return;
  const Ref<Construction> owner = face->Parent;
  if (const auto wall = As<Wall>(owner))
    SetWallRegionView(context, wall);
  else if (owner == context.Framework.Room().Floor)
    SetFloorRegionView(context);
}

}  // namespace tessor
