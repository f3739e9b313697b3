#pragma once
#include <vector>

#include "commands/updates/FaceRelations.h"
#include "commands/updates/ObjectSet.h"

namespace tessor {

class Solids;

// Cuts out openings, hides what has something solid before it, covers each surface as one, and clips their regions to
// what is left. `affected` tells for each face whether its outline or its relations changed; `edited` holds the faces
// of which only the regions changed. `isRearranged` tells whether elements have come or gone, and not just changed.
// Returns all faces that look different now, which may include further ones. In a room without walls nothing is cut.
std::vector<Ref<ConstructionFace>> ApplyFaces(const Room& room, const Solids& solids, const FaceRelations& relations,
                                              std::vector<bool> affected, const ObjectSet& edited, bool isRearranged);

}  // namespace tessor
