#pragma once
#include "viewmodel/commands/Command.h"

namespace tessor {

// Commands that edit the selected roof slope. Values out of range are clamped.
namespace RoofBevelCommands {

void SetAngle(UiCommandContext& context, Angle& angle);
void SetMountingHeight(UiCommandContext& context, Distance& height);
void SetDepth(UiCommandContext& context, Distance& depth);

}  // namespace RoofBevelCommands

using USetRoofBevelAngle = Command<RoofBevelCommands::SetAngle, "roofBevelAngle">;
using USetRoofBevelMountingHeight = Command<RoofBevelCommands::SetMountingHeight, "roofBevelMountingHeight">;
using USetRoofBevelDepth = Command<RoofBevelCommands::SetDepth, "roofBevelDepth">;

}  // namespace tessor
