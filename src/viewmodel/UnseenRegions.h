#pragma once

namespace tessor {

struct SurfaceRegion;
class UiCommandContext;

// A region that nothing shows must not stay selected, or the panels and Delete would change tiles unseen.
namespace UnseenRegions {

// Asked in every frame. An undone opening takes the coverings of its reveal out of the room, and commands select the
// regions that they replace on any face, also while the view shows one face only.
bool IsAtHand(const UiCommandContext& context, const SurfaceRegion& region);

// Undo and redo select the region that they change, which the tabs for walls, openings and objects don't show.
void DeselectAfterUndoOrRedo(UiCommandContext& context);

}  // namespace UnseenRegions
}  // namespace tessor
