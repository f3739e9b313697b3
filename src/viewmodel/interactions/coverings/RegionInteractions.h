/*
 * Declares the edits of the selected region and wraps each function in an Interaction type, which
 * takes it as a template argument. The functions share no state of their own: they find the
 * selection, the room and the tab's fields through the context that is passed in.
 */
#pragma once
#include "viewmodel/interactions/Interaction.h"

namespace tessor {

// Interactions that edit the selected region or start drawing a new one.
namespace RegionInteractions {

void ToggleRectangle(UiCommandContext& context);
void ToggleEllipse(UiCommandContext& context);
void SetDimensions(UiCommandContext& context, Distance2 size);
// Raises an InvalidOperationError for the background region of a face. The region may end up on
// another face of the same surface.
void BringToFront(UiCommandContext& context);
void CenterHorizontally(UiCommandContext& context);
void CenterVertically(UiCommandContext& context);

// The texture of the selected textured region
void SetTextureAngle(UiCommandContext& context, Angle angle);
// Applies to the selected region only, whereas the angle and the size go through the whole
// surface.
void SetTextureOffset(UiCommandContext& context, Distance2 offset);
void SetTextureSize(UiCommandContext& context, Distance2 size);

}  // namespace RegionInteractions

using UDrawRectangularRegionButtonClick = Interaction<RegionInteractions::ToggleRectangle>;
using UDrawEllipseRegionButtonClick = Interaction<RegionInteractions::ToggleEllipse>;
using USetRegionDimensions = Interaction<RegionInteractions::SetDimensions, "Height">;
using UBringRegionToFrontButtonClick = Interaction<RegionInteractions::BringToFront>;
using UCenterRegionHorizontally = Interaction<RegionInteractions::CenterHorizontally>;
using UCenterRegionVertically = Interaction<RegionInteractions::CenterVertically>;
using USetTexturedRegionMaterialTextureAngle = Interaction<RegionInteractions::SetTextureAngle>;
using USetTexturedRegionMaterialTextureOffset = Interaction<RegionInteractions::SetTextureOffset>;
using USetTexturedRegionMaterialTextureSize = Interaction<RegionInteractions::SetTextureSize>;

}  // namespace tessor
