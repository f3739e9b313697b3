#include "viewmodel/interactions/editing/SelectionInteractions.h"

#include "commands/core/CommandsManager.h"
#include "commands/coverings/RegionCommands.h"
#include "commands/coverings/TilingHelper.h"
#include "commands/elements/ApertureCommands.h"
#include "commands/elements/DeleteCommands.h"
#include "model/derived/RoomExtensions.h"
#include "model/room/Bindings.h"
#include "model/room/IterationHelper.h"
#include "model/room/WallChain.h"
#include "viewmodel/ElementKinds.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "viewmodel/interactions/document/DocumentInteractions.h"
#include "viewmodel/interactions/views/ViewInteractions.h"
#include "views/base/View2DBase.h"

namespace tessor {

namespace {

using IterationHelper::Step;

// Called after the last wall was deleted. An empty room is replaced by a new one; a room that still holds elements is
// kept, so that undo can bring its walls back.
void LeaveRoomWithoutWalls(UiCommandContext& context) {
  if (RoomExtensions::IsEmpty(context.Framework.Room()))
    DocumentInteractions::DeleteAll(context);
  else
    ViewInteractions::SetFloorView(context);
}

// Lays the selected region bare. If it is a drawn area, it stays selected, so that Delete then removes it, too.
void DeleteRegion(UiCommandContext& context) {
  Ref<SurfaceRegion> bareArea;
  const auto makeDeletion = [&](const Ref<ConstructionFace>& face, const Ref<SurfaceRegion>& region) {
    const bool isBackground = face->BackgroundRegion == region;
    const auto deletion = New<DeleteRegionCommand>(face, region, isBackground);
    if (!isBackground) bareArea = deletion->BareRegion();
    return deletion;
  };
  UHelper::TryDeleteSelectedObject<SurfaceRegion>(context, [&](const Ref<SurfaceRegion>& region) {
    return TilingHelper::ChangeSurface(context.Framework.Room(), FaceOf(context, *region), region, makeDeletion);
  });
  if (bareArea) context.Framework.SelectionManager->QueueForSelection(bareArea);
}

// Selects nothing else afterwards, or a second Delete would remove what nobody has chosen.
void DeleteSelection(UiCommandContext& context) {
  const Room& room = context.Framework.Room();
  const bool hadWalls = !room.Walls.empty();
  if (!AnyKind([&](const auto& kind) { return kind.TryDelete(context); })) DeleteRegion(context);
  if (hadWalls && room.Walls.empty()) LeaveRoomWithoutWalls(context);
}

// Selects the next or previous element of this kind. Returns false unless one is selected or their page is open.
template <class T>
bool TrySelectNeighbour(UiCommandContext& context, Step step, const ElementKind<T>& kind) {
  ISelectionManager& selectionManager = *context.Framework.SelectionManager;
  const auto selected = selectionManager.GetSelection<T>();
  if (!selected && context.UiState.RightPanel.ActiveTabPage() != kind.Page) return false;
  std::vector<Ref<T>> items = context.Framework.Room().*kind.List;
  // An elevation turns to the wall of the selected element. What stands at no wall can't be seen in any.
  if (UHelper::GetShownWall(context))
    std::erase_if(items,
                  [&](const Ref<T>& item) { return !RoomExtensions::FindWallOf(item, context.Framework.Room()); });
  if (const auto next = IterationHelper::IterateObjects(items, selected.get(), step))
    selectionManager.QueueForSelection(next);
  kind.SetEditTool(context);
  return true;
}

void SelectNeighbour(UiCommandContext& context, Step step) {
  if (context.UiState.IsCreateModeToolActive) return;
  if (context.UiState.RightPanel.ActiveTabPage() == UiTabPage::Wall) {
    const auto walls = RoomExtensions::EnumerateWallsInDirectOrder(context.Framework.Room());
    const auto next = IterationHelper::IterateObjects(walls, context.UiState.Misc.LastSelectedWall.get(), step);
    if (!next) return;
    context.Framework.SelectionManager->QueueForSelection(next);
    return UHelper::SetWallEditModeTool(context);
  }
  const auto trySelect = [&](const auto& kind) {
    return kind.Page != UiTabPage::Wall && TrySelectNeighbour(context, step, kind);
  };
  if (!AnyKind(trySelect)) throw NotImplementedError("Iteration over this item type is not supported");
}

}  // namespace

void SelectionInteractions::Delete(UiCommandContext& context) {
  if (context.Framework.SelectionManager->Selection())
    DeleteSelection(context);
  else if (context.UiState.IsCreateModeToolActive)
    UHelper::LeaveCreateTool(context, context.UiState.RightPanel.ActiveTabPage(), UHelper::Reselect::None);
}

void SelectionInteractions::SelectNext(UiCommandContext& context) { SelectNeighbour(context, Step::Next); }
void SelectionInteractions::SelectPrevious(UiCommandContext& context) { SelectNeighbour(context, Step::Previous); }

void SelectionInteractions::SwitchWall(UiCommandContext& context, WallIterationType direction) {
  const auto walls = RoomExtensions::EnumerateWallsInDirectOrder(context.Framework.Room());
  if (walls.empty()) return;
  const auto current = UHelper::GetShownWall(context);
  if (!current) throw InvalidOperationError("Trying to select next wall while face owner is not wall!");
  const Step step = direction == WallIterationType::Left ? Step::Previous : Step::Next;
  UHelper::ShowWall(context, IterationHelper::IterateObjects(walls, current.get(), step));
  context.CurrentView2D()->FrameAll(true);
  // What is being placed stays in hand, and goes to the wall that is shown now.
  if (context.UiState.IsCreateModeToolActive && !UHelper::RegionViewActive(context)) return;
  context.Framework.SelectionManager->QueueForDeselect();
  UHelper::SetEditModeToolForCurrentTab(context);
}

}  // namespace tessor
