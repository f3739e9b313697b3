#pragma once
#include "viewmodel/commands/Command.h"

namespace tessor {

// Commands that open a tab of the left panel. Each sets the right panel's page, the side browser, the selection, the
// view and the tool. The side browser is refilled only if the tab wasn't open or `retryLoadTab` is set.
namespace TabCommands {

void OpenWallMural(UiCommandContext& context, bool retryLoadTab);
void OpenAperture(UiCommandContext& context, bool retryLoadTab);
void OpenSani(UiCommandContext& context, bool retryLoadTab);
void OpenRegion(UiCommandContext& context, bool retryLoadTab);
void OpenTile(UiCommandContext& context, bool retryLoadTab);
void OpenJoint(UiCommandContext& context, bool retryLoadTab);
void OpenMaterial(UiCommandContext& context, bool retryLoadTab);

}  // namespace TabCommands

using UWallMuralTabClick = Command<TabCommands::OpenWallMural>;
using UApertureTabClick = Command<TabCommands::OpenAperture>;
using USaniTabClick = Command<TabCommands::OpenSani>;
using URegionTabClick = Command<TabCommands::OpenRegion>;
using UTileTabClick = Command<TabCommands::OpenTile>;
using UJointsTabClick = Command<TabCommands::OpenJoint>;
using UMaterialTabClick = Command<TabCommands::OpenMaterial>;

}  // namespace tessor
