#pragma once
#include <vector>

#include "geometry/shapes/Area.h"
#include "math/primitives/LineSegment.h"

namespace tessor {

class ConstructionFace;
struct CoordinateSpace2d;
struct CornerMural;
struct Mural;
struct WallKnot2;

// The triangle that a corner mural fills along the two walls of its corner.
struct CornerOutline {
  Float2 Center;  // of its bounds, in the plan
  Area Triangle;  // around that centre; empty while the walls are in line
  // Which of the triangle's side segments looks into the room. It changes as the corner moves, since an Area starts at
  // its topmost point.
  size_t FrontSide;
};

namespace MuralHelper {

// The sides of an outline without curves, in its order: each gets a side face. Raises a NotImplementedError for a
// curve.
std::vector<LineSegment> GetSideSegments(const Area& muralShape);

CornerOutline GetCornerOutline(const CornerMural& mural, const WallKnot2& corner);

std::vector<Ref<ConstructionFace>> CreateEmptyFaces(Mural& mural, int count);

// The mural seen along the normal of a plane, from above for the floor. Of one around a sanitary object this includes
// what other faces cut out.
Area GetDrawableArea(const Mural& mural, const CoordinateSpace2d& plane);
Area GetFloorViewDrawableArea(const Mural& mural);

}  // namespace MuralHelper

}  // namespace tessor
