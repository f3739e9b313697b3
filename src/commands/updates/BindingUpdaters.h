#pragma once
#include "math/primitives/CoordinateSpace2d.h"
#include "model/elements/BoxObjectPositionInfo.h"

namespace tessor {

struct ApertureBindingChild;
struct BindingChild;
struct BindingParent;
struct RoofBevel;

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

// Makes the recorded place of an opening that was read from a project file agree with its stored position, which counts
// where the two differ: earlier versions cut roof slopes differently and let openings stand beyond the ends of walls.
// In a file, RelativeDistance and MountingHeight are the place in the face, also for roof windows.
void RestoreStoredPlace(ApertureBindingChild& opening, const BindingUpdateInfo& parent);

}  // namespace tessor
