#pragma once
#include "utility/Ref.h"

namespace tessor {

struct SurfaceRegion;
class UiCommandContext;

// A region that nothing shows must not stay selected, or the panels and Delete would change tiles unseen.
namespace UnseenRegions {

// The region to select in place of the selected `region`; null if nothing may stay selected, as in a region view that
// shows another surface. The background of a face gives way to that of the first face of its surface, which is laid
// over all of them. This is asked in every frame, because undo can remove a region or change the surface, and because
// interactions select the regions that they replace, even on a face that isn't shown.
Ref<SurfaceRegion> GetSeen(const UiCommandContext& context, const Ref<SurfaceRegion>& region);

// Undo and redo select the region that they change. This deselects it if the tab for walls, openings or objects is
// open, since those tabs don't show regions.
void DeselectAfterUndoOrRedo(UiCommandContext& context);

}  // namespace UnseenRegions
}  // namespace tessor
