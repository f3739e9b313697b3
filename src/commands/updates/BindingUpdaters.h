#pragma once
#include "model/elements/BoxObjectPositionInfo.h"

namespace tessor {

struct BindingChild;
struct BindingParent;

// Where the parent of a binding is now.
struct BindingUpdateInfo {
  BoxObjectPositionInfo CurrentLocation;  // as a box
  Distance3 CurrentOrigin;                // from which the places of its children are measured
  bool CarriesChildren = true;            // up and down too; what hangs on a wall stays where it is above the floor
};
BindingUpdateInfo GetUpdateInfo(const BindingParent& parent);

// Brings the child back to its place at the parent. Corner murals and roof slopes have none of their own: their faces
// follow from the walls.
void UpdateTarget(BindingChild& child, const BindingUpdateInfo& parent);
// Takes where the child is now for its place at the parent.
void UpdateBinding(BindingChild& child, const BindingUpdateInfo& parent);

}  // namespace tessor
