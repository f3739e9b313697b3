#pragma once
#include "model/elements/ConstructionFace.h"
#include "model/elements/SurfaceRegion.h"
#include "model/project/Framework.h"
#include "model/project/ISelectionManager.h"
#include "viewmodel/UiCommandContext.h"

// Carries the selection over between the tabs for elements and those for their coverings.
namespace tessor::SelectionTypeHelper {

// The selected region, or the region that covers the main face of the selected element; else null.
Ref<SurfaceRegion> TryGetSurfaceRegionFromCurrentSelection(const ISelectionManager& selectionManager);
// Selects the region if there is a face and the region lies on it.
void SelectSurfaceRegionIfAppropriate(const ConstructionFace* currentFace, const Ref<SurfaceRegion>& candidateRegion,
                                      ISelectionManager& selectionManager);
// Selects the element on which the selected region lies. For a region on an object's casing (a SanitaryMural), the
// object is selected. While a wall is shown, that is the wall, even if it is covered as one with another in line.
void SelectRegionOwnerIfApplicable(const UiCommandContext& context);

}  // namespace tessor::SelectionTypeHelper
