#pragma once
#include "viewmodel/UiEnums.h"

namespace tessor {

class UiCommandContext;

// Fills the side browser for the tabs whose entries start built-in tools, and for the tab of doors and windows, which
// shows all its series at once.
namespace FixedSidebrowserItems {

// Raises a NotImplementedError for a tab other than WallMural, Region and Aperture.
void GetSidebrowserItems(UiCommandContext& context, UiTab tab);

}  // namespace FixedSidebrowserItems

}  // namespace tessor
