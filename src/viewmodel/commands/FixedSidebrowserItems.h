#pragma once
#include "viewmodel/UiEnums.h"

namespace tessor {

class UiCommandContext;

// Fill the side browser for the tabs whose entries start the planner's own tools, and for doors and windows, of which
// all series are shown at once.
namespace FixedSidebrowserItems {

// Raises a NotImplementedError for a tab other than WallMural, Region and Aperture.
void GetSidebrowserItems(UiCommandContext& context, UiTab tab);

}  // namespace FixedSidebrowserItems

}  // namespace tessor
