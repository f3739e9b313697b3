#pragma once
#include <vector>

#include "geometry/shapes/Area.h"
#include "math/primitives/LineSegment.h"

namespace tessor {

class ConstructionFace;
struct CoordinateSpace2d;
struct CornerMural;
struct ModelObject;
struct Mural;
struct Room;
struct WallKnot2;

// The triangle that a corner mural fills along the two walls of its corner.
struct CornerOutline {
  Float2 Center;  // of the triangle's bounds, in the plan
  Area Triangle;  // relative to Center; empty while the two walls are in line
  // The index of the triangle's side that looks into the room. The sides are listed from the triangle's topmost point,
  // so the index depends on how the corner is turned.
  size_t FrontSide;
};

namespace MuralHelper {

// The sides of an outline without curves, in its order: each gets a side face. Raises a NotImplementedError for a
// curve.
std::vector<LineSegment> GetSideSegments(const Area& muralShape);

// How far the mural reaches along the wall that ends in the corner, and along the one that starts there, in mm. If its
// own size is larger, it ends where that side of the room does, which can be several walls in line.
Float2 GetCornerLegs(const CornerMural& mural, const WallKnot2& corner);
CornerOutline GetCornerOutline(const CornerMural& mural, const WallKnot2& corner);

std::vector<Ref<ConstructionFace>> CreateEmptyFaces(Mural& mural, int count);

// Whether the object stands in a casing, as a built-in bath does.
bool HasCasing(const ModelObject& object, const Room& room);

// The mural's silhouette, seen along the normal of a plane; the floor view sees it from above.
Area GetDrawableArea(const Mural& mural, const CoordinateSpace2d& plane);
Area GetFloorViewDrawableArea(const Mural& mural);

}  // namespace MuralHelper

}  // namespace tessor
