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
  BoxObjectPositionInfo CurrentLocation;  // the parent's centre, rotation and size
  Distance3 CurrentOrigin;                // the point from which the children's places are measured
  bool CarriesChildren = true;            // false for a wall: its children keep their height above the floor
};
BindingUpdateInfo GetUpdateInfo(const BindingParent& parent);

// The origin of a roof slope is where it meets the ceiling, opposite the start of its wall.
struct RoofBevelBindingUpdateInfo : BindingUpdateInfo {
  tessor::CoordinateSpace2d CoordinateSpace2d;  // the slope's plane at that origin
};
RoofBevelBindingUpdateInfo GetUpdateInfo(const RoofBevel& bevel);

// Moves the child to its recorded place relative to the parent. Corner murals and roof slopes have no such place: their
// faces are derived from the walls.
void UpdateTarget(BindingChild& child, const BindingUpdateInfo& parent);
// Records the child's present position as its place relative to the parent: the reverse of UpdateTarget.
void UpdateBinding(BindingChild& child, const BindingUpdateInfo& parent);

// The windows of a slope count their places from the bounds of its front face, and other slopes move those bounds by
// cutting the face. Counts the places from the new bounds, so that the windows stay where they are.
void KeepWindowsInPlace(const Room& room, const RoofBevel& bevel, const CoordinateSpace2d& oldPlane,
                        const Geom2D::Rectangle2D& oldBounds);
// A project stores where its roof windows are, but not the bounds that their places were counted from, and an earlier
// version may have cut the slope otherwise. Counts anew each place that would not bring its window to where it is.
void KeepStoredWindowsInPlace(const Room& room, const RoofBevel& bevel);

}  // namespace tessor
