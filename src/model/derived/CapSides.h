#pragma once
#include <optional>

#include "math/primitives/CoordinateSpace2d.h"

namespace tessor {

class ConstructionFace;

// The caps of a wall or roof slope come and go with its outline. What tells them apart, from one update to the next and
// in a project file, is the side of the body that they are on.
//
// `front` is the plane of the body's front face. A body that was just read has none yet, and its caps have planes all
// the same, from which the first update takes their sides.
namespace CapSides {

// Where the cap looks as seen from the front: -1, 0 or 1 along each axis of that face.
Float2 GetSide(const ConstructionFace& cap, const std::optional<CoordinateSpace2d>& front);
// A plane for a cap without an outline, from which GetSide reads that side again.
CoordinateSpace2d GetPlaneOnSide(Float2 side, const std::optional<CoordinateSpace2d>& front);

}  // namespace CapSides

}  // namespace tessor
