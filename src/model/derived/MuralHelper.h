#pragma once
#include <vector>

#include "geometry/shapes/Area.h"
#include "math/primitives/LineSegment.h"

namespace tessor {

class ConstructionFace;
struct CoordinateSpace2d;
struct Mural;

namespace MuralHelper {

// The sides of an outline without curves, in its order: each gets a side face. Raises a NotImplementedError for a
// curve.
std::vector<LineSegment> GetSideSegments(const Area& muralShape);

std::vector<Ref<ConstructionFace>> CreateEmptyFaces(Mural& mural, int count);

// The mural seen along the normal of a plane, from above for the floor. Of one around a sanitary object this includes
// what other faces cut out.
Area GetDrawableArea(const Mural& mural, const CoordinateSpace2d& plane);

}  // namespace MuralHelper

}  // namespace tessor
