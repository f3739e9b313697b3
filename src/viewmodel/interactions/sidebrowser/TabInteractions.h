#pragma once
#include "viewmodel/interactions/Interaction.h"

namespace tessor {

// Interactions that open a tab of the left panel. Each sets the right panel's page, the side browser, the selection,
// the view and the tool. The side browser is refilled only if the tab wasn't open or `retryLoadTab` is set.
namespace TabInteractions {

void OpenWallMural(UiCommandContext& context, bool retryLoadTab);
void OpenAperture(UiCommandContext& context, bool retryLoadTab);
void OpenSani(UiCommandContext& context, bool retryLoadTab);
void OpenRegion(UiCommandContext& context, bool retryLoadTab);
void OpenTile(UiCommandContext& context, bool retryLoadTab);
void OpenJoint(UiCommandContext& context, bool retryLoadTab);
void OpenMaterial(UiCommandContext& context, bool retryLoadTab);

}  // namespace TabInteractions

using UWallMuralTabClick = Interaction<TabInteractions::OpenWallMural>;
using UApertureTabClick = Interaction<TabInteractions::OpenAperture>;
using USaniTabClick = Interaction<TabInteractions::OpenSani>;
using URegionTabClick = Interaction<TabInteractions::OpenRegion>;
using UTileTabClick = Interaction<TabInteractions::OpenTile>;
using UJointsTabClick = Interaction<TabInteractions::OpenJoint>;
using UMaterialTabClick = Interaction<TabInteractions::OpenMaterial>;

}  // namespace tessor
