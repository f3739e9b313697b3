#pragma once
#include <vector>

#include "commands/updates/FaceRelations.h"
#include "commands/updates/ObjectSet.h"

namespace tessor {

class Solids;

// What has happened since the last update.
struct FaceChanges {
  std::vector<bool> Affected;  // for each face: whether its outline or its relations changed
  const ObjectSet& Edited;     // the faces of which only the regions changed
  const ObjectSet& Elements;   // those that were changed or moved, and all corner blocks if the shell was updated
  bool AreRearranged;          // whether elements have come or gone, or the project was just opened
  bool AreBlocksPushed;        // whether a block itself was moved or resized
  bool AreLengthsCorrected;    // whether walls were changed because a length or the height was typed
};

// Cuts out openings, hides what has something solid before it, covers each surface as one, and clips their regions to
// what is left. Returns all faces that look different now, which may include further ones. In a room without walls
// nothing is cut.
std::vector<Ref<ConstructionFace>> ApplyFaces(const Room& room, const Solids& solids, const FaceRelations& relations,
                                              const FaceChanges& changes);

}  // namespace tessor
