#include "viewmodel/interactions/editing/UndoInteractions.h"

#include <algorithm>

#include "commands/core/CommandsManager.h"
#include "commands/updates/UpdatesManager.h"
#include "model/derived/RoomExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/SurfaceRegion.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/UnseenRegions.h"
#include "views/plan/region/RegionView.h"

namespace tessor {

namespace {

using Faces = std::vector<Ref<ConstructionFace>>;

bool IsOfFloor(const UiCommandContext& context) { return context.UiState.ActiveViewType == ViewTypes::FloorRegion; }

// The floor or the front of a wall can be shown as a surface, and no other face.
bool CanBeShown(const ConstructionFace& face) {
  const Ref<Construction> owner = face.Parent;
  return As<Floor>(owner) || (As<Wall>(owner) && As<Wall>(owner)->FrontFace.get() == &face);
}

// The faces whose tiles or areas the last step has changed: their events wait for the end of the frame.
Faces FindChangedFaces(const UiCommandContext& context) {
  using Updates = CollectionUpdatesListener<ConstructionFace>;
  Faces changed;
  for (const auto& [face, type] : As<UpdatesManager>(context.Framework.UpdatesManager)->ConstructionFace().Events())
    if (type == Updates::RecordType::Invalidate && CanBeShown(*face)) changed.push_back(face);
  return changed;
}

// Whether the view still shows the floor or a wall of the room, and not only the grid.
bool ShowsRoom(const UiCommandContext& context, const RegionView& view) {
  if (IsOfFloor(context)) return view.Face() != nullptr;
  return view.Wall() && RoomExtensions::Contains(context.Framework.Room(), *view.Wall());
}

void Show(UiCommandContext& context, const Ref<Construction>& owner) {
  if (const auto wall = As<Wall>(owner))
    UHelper::SetWallRegionView(context, wall);
  else
    UHelper::SetFloorRegionView(context);
  UHelper::SetRegionEditModeTool(context);
}

// Where tiles are laid, one surface is seen at a time. A step that changes another one alone would go unnoticed.
void ShowWhatHasChanged(UiCommandContext& context) {
  const auto view = As<RegionView>(context.CurrentView());
  const Room& room = context.Framework.Room();
  if (!view || room.Walls.empty()) return;
  if (!ShowsRoom(context, *view))
    return Show(context, IsOfFloor(context) ? Ref<Construction>(room.Floor) : room.Walls.back());

  const auto isShown = [&](const SurfaceRegion& region) { return view->FaceOf(region) != nullptr; };
  const Faces changed = FindChangedFaces(context);
  if (changed.empty() ||
      std::ranges::any_of(changed, [&](const auto& face) { return isShown(*face->BackgroundRegion); }))
    return;
  // All walls got the tiles of the selected area.
  const auto selected = context.Framework.SelectionManager->GetSelection<SurfaceRegion>();
  if (changed.size() > 1 && selected && isShown(*selected)) return;
  Show(context, changed.front()->Parent);
}

void Step(UiCommandContext& context, void (CommandsManager::*step)()) {
  context.UiState.KeepOverview();
  (context.CommandsManager().*step)();
  UnseenRegions::DeselectAfterUndoOrRedo(context);
  ShowWhatHasChanged(context);
}

}  // namespace

void UndoInteractions::Undo(UiCommandContext& context) { Step(context, &CommandsManager::Undo); }
void UndoInteractions::Redo(UiCommandContext& context) { Step(context, &CommandsManager::Redo); }

}  // namespace tessor
