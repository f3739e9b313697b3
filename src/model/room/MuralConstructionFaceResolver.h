#pragma once
#include "math/measurements/Distance3.h"
#include "math/primitives/CoordinateSpace2d.h"
#include "utility/Ref.h"

namespace tessor {

class ConstructionFace;
struct Mural;

// Finds the two faces of a mural through which an opening at some point would go.
namespace MuralConstructionFaceResolver {

struct MuralData {
  Ref<ConstructionFace> Nearest;   // null if no face is a candidate
  Ref<ConstructionFace> Opposite;  // the first face that looks the other way, or null
};

// Finds the mural's face nearest to `point`, with both projected onto `targetSpace`, and the face opposite it. Faces
// parallel to `targetSpace` are considered only with `findParallel`.
MuralData CalculateFaces(const Mural& mural, Distance3 point, const CoordinateSpace2d& targetSpace, bool findParallel);

}  // namespace MuralConstructionFaceResolver

}  // namespace tessor
