#pragma once
#include "viewmodel/interactions/Interaction.h"

namespace tessor {

// Interactions that edit the selected roof slope. Values out of range are clamped.
namespace RoofBevelInteractions {

void SetAngle(UiCommandContext& context, Angle& angle);
void SetMountingHeight(UiCommandContext& context, Distance& height);
void SetDepth(UiCommandContext& context, Distance& depth);

}  // namespace RoofBevelInteractions

using USetRoofBevelAngle = Interaction<RoofBevelInteractions::SetAngle, "roofBevelAngle">;
using USetRoofBevelMountingHeight = Interaction<RoofBevelInteractions::SetMountingHeight, "roofBevelMountingHeight">;
using USetRoofBevelDepth = Interaction<RoofBevelInteractions::SetDepth, "roofBevelDepth">;

}  // namespace tessor
