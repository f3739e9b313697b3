#pragma once
#include "views/base/ToolManager.h"

// These make the behaviours that edit each kind of element in the elevation.
namespace tessor::WallBehaviors::ToolReplaceHelper {

Tools GetWallEditBehaviors();  // empty: walls are edited in the plan
Tools GetBlockEditBehaviors();
Tools GetApertureEditBehaviors();
Tools GetRoomObjectEditBehaviors();

}  // namespace tessor::WallBehaviors::ToolReplaceHelper
