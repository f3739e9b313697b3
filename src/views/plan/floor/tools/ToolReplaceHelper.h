#pragma once
#include "views/base/ToolManager.h"

// New tools to edit each kind of element in the plan.
namespace tessor::FloorBehaviors::ToolReplaceHelper {

Tools GetWallEditBehaviors();
Tools GetBlockEditBehaviors();
Tools GetApertureEditBehaviors();
Tools GetRoomObjectEditBehaviors();

}  // namespace tessor::FloorBehaviors::ToolReplaceHelper
