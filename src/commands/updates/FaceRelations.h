#pragma once
#include <vector>

#include "commands/updates/ObjectSet.h"
#include "model/room/Room.h"

namespace tessor {

class ConstructionFace;

// How the faces of a room's elements lie on one another. Faces are told by their places in the list of all faces, which
// follows the lists of the room.
struct FaceRelations {
  explicit FaceRelations(const Room& room);

  struct FaceOfElement {
    Ref<ConstructionFace> Face;
    Ref<ModelObject> Element;  // an aperture for the faces of its reveal
  };
  std::vector<FaceOfElement> Faces;

  // For each face those that lie on it in the same plane, and look the other way. Where one of the two belongs to an
  // opening they cut each other out, otherwise they cover each other.
  std::vector<std::vector<int>> Cutouts, Overlaps;

  // Faces side by side in one plane, which are covered as one: at least two in each group, by ascending places.
  std::vector<std::vector<int>> Groups;

  // What the room keeps of all this.
  std::vector<Ref<IIndicator>> MakeIndicators() const;

  // Tells for each face whether it belongs to one of these elements, or lies on or beside such a face, or did so by
  // what the room has kept.
  std::vector<bool> FindAffected(const ObjectSet& elements, const std::vector<Ref<IIndicator>>& before) const;
};

// Which murals and objects stand close to which wall, with no other wall between them.
std::vector<Ref<IIndicator>> FindProximities(const Room& room);

}  // namespace tessor
