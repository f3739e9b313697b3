/*
 * Declares the edits for a region of the room's surfaces as free functions over a UiCommandContext
 * and binds each to a Command type. The functions take no region: they work on what is selected in
 * the context, so the selection has to be right before a command runs.
 */
#pragma once
#include "viewmodel/commands/Command.h"

namespace tessor {

// Commands that edit the selected region or start drawing a new one.
namespace RegionCommands {

void ToggleRectangle(UiCommandContext& context);
void ToggleEllipse(UiCommandContext& context);
// The size comes by value, unlike the values in RoofBevelCommands, which come by reference. A
// caller therefore can't read back from its own variable which size was really used.
void SetDimensions(UiCommandContext& context, Distance2 size);
void BringToFront(UiCommandContext& context);
void CenterHorizontally(UiCommandContext& context);
void CenterVertically(UiCommandContext& context);

// The texture of the selected textured region
void SetTextureAngle(UiCommandContext& context, Angle angle);
void SetTextureOffset(UiCommandContext& context, Distance2 offset);
void SetTextureSize(UiCommandContext& context, Distance2 size);

}  // namespace RegionCommands

using UDrawRectangularRegionButtonClick = Command<RegionCommands::ToggleRectangle>;
using UDrawEllipseRegionButtonClick = Command<RegionCommands::ToggleEllipse>;
using USetRegionDimensions = Command<RegionCommands::SetDimensions, "Height">;
using UBringRegionToFrontButtonClick = Command<RegionCommands::BringToFront>;
using UCenterRegionHorizontally = Command<RegionCommands::CenterHorizontally>;
using UCenterRegionVertically = Command<RegionCommands::CenterVertically>;
using USetTexturedRegionMaterialTextureAngle = Command<RegionCommands::SetTextureAngle>;
using USetTexturedRegionMaterialTextureOffset = Command<RegionCommands::SetTextureOffset>;
using USetTexturedRegionMaterialTextureSize = Command<RegionCommands::SetTextureSize>;

}  // namespace tessor
