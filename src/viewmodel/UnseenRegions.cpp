#include "viewmodel/UnseenRegions.h"

#include "model/elements/SurfaceRegion.h"
#include "model/project/Framework.h"
#include "model/project/ISelectionManager.h"
#include "viewmodel/UiCommandContext.h"
#include "viewmodel/UiState.h"
#include "viewmodel/commands/CommandTools.h"
#include "views/plan/region/RegionView.h"

namespace tessor {

bool UnseenRegions::IsAtHand(const UiCommandContext& context, const SurfaceRegion& region) {
  const Ref<ConstructionFace> face = TryGetFaceOf(context.Framework.Room(), region);
  const auto regionView = As<RegionView>(context.CurrentView());
  return face && (!regionView || regionView->Face() == face);
}

void UnseenRegions::DeselectAfterUndoOrRedo(UiCommandContext& context) {
  const UiTab tab = context.UiState.LeftPanel.ActiveTab();
  const bool showsElements = tab == UiTab::WallMural || tab == UiTab::Aperture || tab == UiTab::Sani;
  ISelectionManager& selection = *context.Framework.SelectionManager;
  if (showsElements && selection.GetSelection<SurfaceRegion>()) selection.QueueForDeselect();
}

}  // namespace tessor
