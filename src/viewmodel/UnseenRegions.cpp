/*
 * Works out from the room's faces and the current view which region may be selected, and queues a
 * deselection after undo or redo where the open tab calls for it.
 */
#include "viewmodel/UnseenRegions.h"

#include "model/derived/Surfaces.h"
#include "model/elements/ConstructionFace.h"
#include "model/project/Framework.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Room.h"
#include "viewmodel/UiCommandContext.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "views/plan/region/RegionView.h"

namespace tessor {

Ref<SurfaceRegion> UnseenRegions::GetSeen(const UiCommandContext& context, const Ref<SurfaceRegion>& region) {
  const Room& room = context.Framework.Room();
  const Ref<ConstructionFace> face = TryGetFaceOf(room, *region);
  // The region belongs to no face of the room any more, for instance after an undo.
  if (!face) return {};
  // Only a background is exchanged. If a surface has the faces A and B in this order, B's
  // background gives way to A's, while another region on B stays itself.
  const Ref<SurfaceRegion> seen =
      region == face->BackgroundRegion ? Surfaces::GetSurface(room, face).front()->BackgroundRegion : region;
  const auto view = As<RegionView>(context.CurrentView());
  // Outside a region view there is no shown surface to compare with, so the region found is
  // accepted.
  return !view || view->FaceOf(*seen) ? seen : nullptr;
}

void UnseenRegions::DeselectAfterUndoOrRedo(UiCommandContext& context) {
  const UiTab tab = context.UiState.LeftPanel.ActiveTab();
  const bool showsElements = tab == UiTab::WallMural || tab == UiTab::Aperture || tab == UiTab::Sani;
  ISelectionManager& selection = *context.Framework.SelectionManager;
  if (showsElements && selection.GetSelection<SurfaceRegion>()) selection.QueueForDeselect();
}

}  // namespace tessor
