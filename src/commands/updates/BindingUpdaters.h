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
  tessor::CoordinateSpace2d CoordinateSpace2d;  // the slope's plane, with its origin at CurrentOrigin
};
RoofBevelBindingUpdateInfo GetUpdateInfo(const RoofBevel& bevel);

// Moves the child to its recorded place relative to the parent. Corner murals and roof slopes have no such place: their
// faces are derived from the walls.
void UpdateTarget(BindingChild& child, const BindingUpdateInfo& parent);
// Records the child's present position as its place relative to the parent: the reverse of UpdateTarget.
void UpdateBinding(BindingChild& child, const BindingUpdateInfo& parent);

// A roof window's RelativeDistance and MountingHeight are measured from the bounds of its slope's front face, and those
// bounds move when another slope cuts the face. Adjusts both values to the new bounds, so that the windows don't move.
void KeepWindowsInPlace(const Room& room, const RoofBevel& bevel, const CoordinateSpace2d& oldPlane,
                        const Geom2D::Rectangle2D& oldBounds);
// For a project that was just opened: an earlier version may have cut the slope differently, so a roof window's stored
// RelativeDistance and MountingHeight may refer to other bounds. Recomputes them from the window's stored position
// wherever they disagree with it.
void KeepStoredWindowsInPlace(const Room& room, const RoofBevel& bevel);

}  // namespace tessor
