#pragma once

namespace tessor {

struct SurfaceRegion;
class UiCommandContext;

// A region that nothing shows must not stay selected, or the panels and Delete would change tiles unseen.
namespace UnseenRegions {

// Whether the region may stay selected: it is still in the room and, in a region view, lies on the shown face. This is
// checked in every frame, because undoing an opening removes the regions of its reveal, and because commands select the
// regions that they replace, even on a face that isn't shown.
bool IsAtHand(const UiCommandContext& context, const SurfaceRegion& region);

// Undo and redo select the region that they change. This deselects it if the tab for walls, openings or objects is
// open, since those tabs don't show regions.
void DeselectAfterUndoOrRedo(UiCommandContext& context);

}  // namespace UnseenRegions
}  // namespace tessor
