#pragma once
#include "math/meshes/TriangleMesh.h"

namespace tessor {

class ConstructionFace;
struct Room;

// What is hidden of a face for those in the room, as one sees it from outside. A mural ends at the roof slopes: what
// lies above them is left out, and its top is cut along them.
TriangleMesh MakeHiddenPart(const ConstructionFace& face, const Room& room);

}  // namespace tessor
