#pragma once
#include <vector>

#include "geometry/shapes/Area.h"
#include "math/LineSegment.h"

namespace tessor {

class ConstructionFace;
struct Mural;

namespace MuralHelper {

// The sides of an outline without curves, in its order: each gets a side face. Raises a NotImplementedError for a
// curve.
std::vector<LineSegment> GetSideSegments(const Area& muralShape);

std::vector<Ref<ConstructionFace>> CreateEmptyFaces(Mural& mural, int count);

// Each face as seen from above. Of a mural around a sanitary object this includes what other faces cut out.
std::vector<Area> GetFloorViewDrawableArea(const Mural& mural);

}  // namespace MuralHelper

}  // namespace tessor
