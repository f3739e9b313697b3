/*
 * Translates between a selected element and the region that covers it. One direction reads the
 * background region from the element's main face; the other finds the face on which the selected
 * region lies and goes up to that face's parent. New selections are only queued with the selection
 * manager, and where nothing suitable is found none is queued.
 */
#include "viewmodel/interactions/sidebrowser/SelectionTypeHelper.h"

#include "model/derived/RoomExtensions.h"
#include "model/room/Bindings.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/interactions/InteractionTools.h"

namespace tessor {

Ref<SurfaceRegion> SelectionTypeHelper::TryGetSurfaceRegionFromCurrentSelection(
    const ISelectionManager& selectionManager) {
  const auto selection = selectionManager.Selection();
  if (const auto construction = As<Construction>(selection)) return construction->MainFace()->BackgroundRegion;
  return As<SurfaceRegion>(selection);
}

void SelectionTypeHelper::SelectSurfaceRegionIfAppropriate(const ConstructionFace* currentFace,
                                                           const Ref<SurfaceRegion>& candidateRegion,
                                                           ISelectionManager& selectionManager) {
  if (currentFace && candidateRegion && currentFace->ContainsRegion(*candidateRegion))
    selectionManager.QueueForSelection(candidateRegion);
}

void SelectionTypeHelper::SelectRegionOwnerIfApplicable(const UiCommandContext& context) {
  ISelectionManager& selectionManager = *context.Framework.SelectionManager;
  const Room& room = context.Framework.Room();
  const auto region = selectionManager.GetSelection<SurfaceRegion>();
  const auto face = region ? TryGetFaceOf(room, *region) : Ref<ConstructionFace>();
  if (!face) return;
  Ref<ModelObject> owner = face->Parent.Get();
  // Replaces the owner only if it is a wall: with wall B shown and a region on wall A, B is
  // selected, while a region on another kind of element isn't affected by this line.
  if (const auto shown = UHelper::GetShownWall(context); shown && As<Wall>(owner)) owner = shown;
  if (const auto mural = As<SanitaryMural>(owner)) owner = RoomExtensions::GetBoundParent(room, *mural);
  if (const auto item = As<IPickableItem>(owner)) selectionManager.QueueForSelection(item);
}

}  // namespace tessor
