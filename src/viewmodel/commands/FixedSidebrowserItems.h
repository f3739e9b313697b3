#pragma once
#include <functional>

namespace tessor {

class UiCommandContext;

// Fill the side browser for the tabs whose entries start the planner's own tools, and for doors and windows, of which
// all series are shown at once.
namespace FixedSidebrowserItems {

void ShowWallMuralItems(UiCommandContext& context);
void ShowRegionItems(UiCommandContext& context);
void ShowApertureItems(UiCommandContext& context);

}  // namespace FixedSidebrowserItems

}  // namespace tessor
