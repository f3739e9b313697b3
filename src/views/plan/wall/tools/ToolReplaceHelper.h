#pragma once
#include "views/base/ToolManager.h"

// New tools to edit each kind of element in the elevation.
namespace tessor::WallBehaviors::ToolReplaceHelper {

Tools GetWallEditBehaviors();  // none: walls are edited in the plan
Tools GetBlockEditBehaviors();
Tools GetApertureEditBehaviors();
Tools GetRoomObjectEditBehaviors();

}  // namespace tessor::WallBehaviors::ToolReplaceHelper
