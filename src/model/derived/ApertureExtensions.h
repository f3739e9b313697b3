#pragma once
#include "math/primitives/Distance2Rectangle.h"
#include "math/vectors/Angle.h"
#include "model/derived/BlockExtensions.h"

namespace tessor {

struct Aperture;
struct HalfAperture;

// The box of a door or window, which follows from its size and the plane of its front.
namespace ApertureExtensions {

BlockCornerPoints GetCorners(Distance3 scale, const CoordinateSpace2d& space);
BlockCornerPoints GetCorners(const Aperture& aperture);
BlockCoordinateSpaces GetSpacesInverted(const Aperture& aperture);
Float3 GetCenter(Distance3 scale, const CoordinateSpace2d& space);
Float3 GetCenter(const Aperture& aperture);
Angle TopViewGetAngle(const Aperture& aperture);
Distance2Rectangle GetFrontalWallBounds(const Aperture& aperture);  // the width and the height, with a corner at (0, 0)

// Not used by the planner:
// The same axes at an origin that is moved by delta.
CoordinateSpace2d ShiftCoordinatSpaceByDelta(const CoordinateSpace2d& space, Float3 delta);
// These resize the aperture. SetScaleX keeps its left edge in place, SetScaleY the middle of its depth, and SetScaleZ
// its lower edge.
void SetScaleX(Aperture& aperture, Distance value);
void SetScaleY(Aperture& aperture, Distance value);
void SetScaleZ(Aperture& aperture, Distance value);
void SetScale(Aperture& aperture, Distance3 scale);

}  // namespace ApertureExtensions

}  // namespace tessor
