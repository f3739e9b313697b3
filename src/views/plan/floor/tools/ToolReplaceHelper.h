#pragma once
#include "views/base/ToolManager.h"

// These make the behaviours that edit each kind of element in the plan.
namespace tessor::FloorBehaviors::ToolReplaceHelper {

Tools GetWallEditBehaviors();
Tools GetBlockEditBehaviors();
Tools GetApertureEditBehaviors();
Tools GetRoomObjectEditBehaviors();

}  // namespace tessor::FloorBehaviors::ToolReplaceHelper
