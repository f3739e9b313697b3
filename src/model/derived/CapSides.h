#pragma once
#include <optional>

#include "math/primitives/CoordinateSpace2d.h"

namespace tessor {

class ConstructionFace;

// Caps are the narrow faces that close a wall or roof slope between its front and its back. Their number changes with
// the outline, so a cap is identified, across updates and in a project file, by the direction in which it faces: its
// side. `front` is the plane of the wall's or slope's front face. It is nullopt just after a project is read; the first
// update then takes the sides from the caps' own planes.
namespace CapSides {

// The direction in which the cap, a narrow side of the wall or slope, faces, seen in the plane of the front face: -1, 0
// or 1 along each axis.
Float2 GetSide(const ConstructionFace& cap, const std::optional<CoordinateSpace2d>& front);
// A placeholder plane for a cap that has no outline at present, chosen so that GetSide returns `side` for it.
CoordinateSpace2d GetPlaneOnSide(Float2 side, const std::optional<CoordinateSpace2d>& front);

}  // namespace CapSides

}  // namespace tessor
