/*
 * Runs the edits of the covering tools as commands, commits them, and only then pushes the closing
 * event, since the view model removes the tool on it.
 */
#include "views/base/CoveringTool.h"

#include "commands/core/ElementFactories.h"
#include "commands/coverings/RegionCommands.h"
#include "commands/coverings/TilingHelper.h"
#include "model/elements/ConstructionFace.h"
#include "model/project/ISelectionManager.h"
#include "views/base/Events.h"

namespace tessor {

using namespace CrossBehaviorInteractionEvents;

// The factory makes a new region with the area and transform of the old one. The event carries the
// new region, as that is the one now in the room.
void CoverRegion(ToolBehaviorBase& tool, const Ref<ConstructionFace>& face, const Ref<SurfaceRegion>& region,
                 const RegionFactory& factory) {
  ToolContext& context = tool.Context();
  const auto covered = factory.MakeRegion(region->OriginalArea, region->Transform);
  DoAndCommit(context.CommandsAcceptor(),
              TilingHelper::CreateCoverCommand(context.SelectionManager(), context.Room(), face, region, covered));
  tool.PushEvent(RegionAssignBehaviorDeactivateEvent(covered));
}

// Unlike `CoverRegion`, this keeps the region and changes its grout, so the same region is
// selected and sent with the event.
void FillJoints(ToolBehaviorBase& tool, const Ref<ConstructionFace>& face, const Ref<TiledSurfaceRegion>& region,
                const Ref<const Grout>& grout) {
  const auto fill = [&](auto& other, auto& tiles) { return New<SetTiledRegionGroutCommand>(other, tiles, grout); };
  DoAndCommit(tool.Context().CommandsAcceptor(),
              TilingHelper::ChangeSurface(tool.Context().Room(), face, region, fill));
  tool.Context().SelectionManager().QueueForSelection(region);
  tool.PushEvent(GroutColorAssignBehaviorDeactivateEvent(region));
}

}  // namespace tessor
