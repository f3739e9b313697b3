/*
 * Makes a new set of tools on each call, one behaviour for each kind of element; blocks and room
 * objects share the same class, which tells them apart by the selected item.
 */
#include "views/plan/floor/tools/ToolReplaceHelper.h"

#include "views/plan/floor/tools/ApertureMoveResizeBehavior.h"
#include "views/plan/floor/tools/MuralRoomObjectMoveResizeBehavior.h"
#include "views/plan/floor/tools/WallEditBehavior.h"

namespace tessor::FloorBehaviors::ToolReplaceHelper {

Tools GetWallEditBehaviors() { return {New<WallEditBehavior>()}; }
Tools GetBlockEditBehaviors() { return {New<MuralRoomObjectMoveResizeBehavior>()}; }
Tools GetApertureEditBehaviors() { return {New<ApertureMoveResizeBehavior>()}; }
Tools GetRoomObjectEditBehaviors() { return {New<MuralRoomObjectMoveResizeBehavior>()}; }

}  // namespace tessor::FloorBehaviors::ToolReplaceHelper
