/*
 * Makes the set of tools that edits one kind of element: a new behaviour object at each call, or
 * an empty set for walls.
 */
#include "views/plan/wall/tools/ToolReplaceHelper.h"

#include "views/plan/wall/tools/ApertureMoveResizeBehavior.h"
#include "views/plan/wall/tools/RectangularObjectMoveResizeBehavior.h"

namespace tessor::WallBehaviors::ToolReplaceHelper {

Tools GetWallEditBehaviors() { return {}; }
Tools GetBlockEditBehaviors() { return {New<MuralMoveResizeBehavior>()}; }
Tools GetApertureEditBehaviors() { return {New<ApertureMoveResizeBehavior>()}; }
Tools GetRoomObjectEditBehaviors() { return {New<RoomObjectMoveResizeBehavior>()}; }

}  // namespace tessor::WallBehaviors::ToolReplaceHelper
