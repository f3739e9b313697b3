#pragma once
#include "geometry/shapes/Area.h"
#include "math/primitives/CoordinateSpace2d.h"
#include "model/elements/BoxObjectPositionInfo.h"

namespace tessor {

struct BindingChild;
struct BindingParent;
struct RoofBevel;
struct Room;

// Where the parent of a binding is now.
struct BindingUpdateInfo {
  BoxObjectPositionInfo CurrentLocation;  // as a box
  Distance3 CurrentOrigin;                // from which the places of its children are measured
  bool CarriesChildren = true;            // up and down too; what hangs on a wall stays where it is above the floor
};
BindingUpdateInfo GetUpdateInfo(const BindingParent& parent);

// The origin of a roof slope is where it meets the ceiling, opposite the start of its wall.
struct RoofBevelBindingUpdateInfo : BindingUpdateInfo {
  tessor::CoordinateSpace2d CoordinateSpace2d;  // the slope's plane at that origin
};
RoofBevelBindingUpdateInfo GetUpdateInfo(const RoofBevel& bevel);

// Brings the child back to its place at the parent. Corner murals and roof slopes have none of their own: their faces
// follow from the walls.
void UpdateTarget(BindingChild& child, const BindingUpdateInfo& parent);
// Takes where the child is now for its place at the parent.
void UpdateBinding(BindingChild& child, const BindingUpdateInfo& parent);

// The windows of a slope count their places from the bounds of its front face, and other slopes move those bounds by
// cutting the face. Counts the places from the new bounds, so that the windows stay where they are.
void KeepWindowsInPlace(const Room& room, const RoofBevel& bevel, const CoordinateSpace2d& oldPlane,
                        const Geom2D::Rectangle2D& oldBounds);
// A project stores where its roof windows are, but not the bounds that their places were counted from, and an earlier
// version may have cut the slope otherwise. Counts anew each place that would not bring its window to where it is.
void KeepStoredWindowsInPlace(const Room& room, const RoofBevel& bevel);

}  // namespace tessor
