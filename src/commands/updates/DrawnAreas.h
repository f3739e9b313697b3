#pragma once
#include "model/elements/SurfaceRegion.h"

namespace tessor {

// Keeps drawn areas at the edges of their surface while it changes: a side that reached to a corner, to the ceiling, or
// to an opening or a block still does. All other sides stay where they are on the face.
//
// An area remembers the places that it has had. If its surface comes back, by undo or by hand, so does its place.
namespace DrawnAreas {

// To be called whenever the edges of the area's surface may have changed. If something has come or gone there
// (`isRearranged`), the area stays. Returns whether it has moved.
bool Follow(SurfaceRegion& area, const SurfaceEdges& edges, bool isRearranged);

}  // namespace DrawnAreas

}  // namespace tessor
