#include <algorithm>

#include "commands/core/CompositeCommand.h"
#include "commands/coverings/RegionCommands.h"
#include "commands/coverings/TilingHelper.h"
#include "model/derived/Surfaces.h"
#include "model/elements/ITilingSchema.h"
#include "model/room/Bindings.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "viewmodel/interactions/editing/SelectionInteractions.h"
#include "viewmodel/interactions/sidebrowser/SelectionTypeHelper.h"

namespace tessor {

namespace {

// The front faces of all walls, and all faces of murals.
std::vector<Ref<ConstructionFace>> GetFaces(const Room& room) {
  std::vector<Ref<ConstructionFace>> faces;
  for (const auto& wall : room.Walls) faces.push_back(wall->FrontFace);
  for (const auto& mural : room.Murals)
    for (const auto& face : mural->AllFaces()) faces.push_back(face);
  return faces;
}

// Replaces the background region of every wall and every mural face, but for the face that `lastPlaced` lies on, with
// the result of `makeRegion`.
template <class T, class MakeRegion>
void Spread(UiCommandContext& context, const Ref<SurfaceRegion>& lastPlaced, MakeRegion makeRegion) {
  const auto source = As<T>(lastPlaced);
  if (!source) throw InvalidOperationError("Nothing to apply to walls!");
  const auto sourceFace = FaceOf(context, *source);
  if (!As<Wall>(sourceFace->Parent.Get())) throw InvalidOperationError("Face owner is not a wall!");

  Room& room = context.Framework.Room();
  ISelectionManager& selectionManager = *context.Framework.SelectionManager;
  std::vector<TilingHelper::Covering> coverings;
  for (const auto& face : GetFaces(room))
    if (face != sourceFace)
      coverings.push_back({face, face->BackgroundRegion, makeRegion(*source, *face->BackgroundRegion)});
  CommitWithSelection(context.Framework, source, source, [&](UndoStep& step) {
    step.Do(TilingHelper::CreateCoverCommand(selectionManager, room, coverings));
  });
}

Ref<SurfaceRegion> LayLike(const TiledSurfaceRegion& source, const SurfaceRegion& present) {
  return New<TiledSurfaceRegion>(present.OriginalArea, present.Transform, source.TilingSchema->Clone(), source.Grout);
}

Ref<SurfaceRegion> PaintLike(const TexturedSurfaceRegion& source, const SurfaceRegion& present) {
  return New<TexturedSurfaceRegion>(present.OriginalArea, present.Transform, source.MaterialInfo);
}

void SpreadGrout(UiCommandContext& context, const Ref<const Grout>& grout) {
  if (!grout) return;
  const auto commands = New<CompositeCommand>();
  for (const auto& face : GetFaces(context.Framework.Room()))
    if (const auto tiles = As<TiledSurfaceRegion>(face->BackgroundRegion))
      commands->Add(New<SetTiledRegionGroutCommand>(face, tiles, grout));
  Commit(context, commands);
}

// Whether the region covers a whole wall, and nothing else is selected. Of a surface of several walls, the covering of
// the leading one is selected.
bool CanSpread(const Room& room, const Ref<SurfaceRegion>& region, const Ref<SurfaceRegion>& selected) {
  const auto face = region ? TryGetFaceOf(room, *region) : Ref<ConstructionFace>();
  if (!face || !As<Wall>(face->Parent.Get()) || face->BackgroundRegion != region) return false;
  return !selected || std::ranges::any_of(Surfaces::GetSurface(room, face), [&](const Ref<ConstructionFace>& part) {
    return part->BackgroundRegion == selected;
  });
}

bool CanSpread(const Room& room, const Ref<const Grout>& grout, const Ref<SurfaceRegion>& selected) {
  const auto isGrouted = [&](const Ref<SurfaceRegion>& region) {
    const auto tiles = As<TiledSurfaceRegion>(region);
    return tiles && tiles->Grout == grout;
  };
  return (!selected || isGrouted(selected)) && std::ranges::any_of(room.Walls, [&](const Ref<Wall>& wall) {
           return isGrouted(wall->FrontFace->BackgroundRegion);
         });
}

// Whether what was laid last in the open tab can be spread while `selected` is selected, which may be null.
bool CanSpread(const Room& room, const UiState& state, const Ref<SurfaceRegion>& selected) {
  const RightPanelStates& panel = state.RightPanel;
  switch (state.LeftPanel.ActiveTab()) {
    case UiTab::Tile:
      return CanSpread(room, panel.TileTab.LastPlacedRegion, selected);
    case UiTab::Joint:
      return CanSpread(room, panel.JointTab.LastAssignedGrout, selected);
    case UiTab::Material:
      return CanSpread(room, panel.MaterialTab.LastPlacedRegion, selected);
    default:
      return false;
  }
}

}  // namespace

bool SelectionInteractions::HasCoveringForAllWalls(const Framework& planner, const UiState& state) {
  return CanSpread(planner.Room(), state, {});
}

// The selection is looked at last, since in other tabs it may be an element in hand, which has no faces yet.
bool SelectionInteractions::CanApplyToAllWalls(const Framework& planner, const UiState& state) {
  return HasCoveringForAllWalls(planner, state) &&
         CanSpread(planner.Room(), state,
                   SelectionTypeHelper::TryGetSurfaceRegionFromCurrentSelection(*planner.SelectionManager));
}

void SelectionInteractions::ApplyToAllWalls(UiCommandContext& context) {
  const RightPanelStates& panel = context.UiState.RightPanel;
  switch (context.UiState.LeftPanel.ActiveTab()) {
    case UiTab::Tile:
      return Spread<TiledSurfaceRegion>(context, panel.TileTab.LastPlacedRegion, LayLike);
    case UiTab::Joint:
      return SpreadGrout(context, panel.JointTab.LastAssignedGrout);
    case UiTab::Material:
      if (const auto source = panel.MaterialTab.LastPlacedRegion)
        Spread<TexturedSurfaceRegion>(context, source, PaintLike);
      return;
    default:
      return;
  }
}

}  // namespace tessor
