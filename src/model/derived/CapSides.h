#pragma once
#include <optional>

#include "math/primitives/CoordinateSpace2d.h"

namespace tessor {

class ConstructionFace;

// Caps are the faces that close a wall or roof slope between its front and its back. They come and go with its outline,
// so a cap is identified, across updates and in a project file, by the side of the body that it is on.
// `front` is the plane of the body's front face. A body that was just read has none yet; its caps still have planes,
// from which the first update takes their sides.
namespace CapSides {

// The direction of the cap's normal in the front face's plane: -1, 0 or 1 along each axis.
Float2 GetSide(const ConstructionFace& cap, const std::optional<CoordinateSpace2d>& front);
// A plane for a cap without an outline, from which GetSide reads that side again.
CoordinateSpace2d GetPlaneOnSide(Float2 side, const std::optional<CoordinateSpace2d>& front);

}  // namespace CapSides

}  // namespace tessor
