#pragma once
#include <vector>

#include "commands/updates/ObjectSet.h"
#include "model/room/Room.h"

namespace tessor {

class ConstructionFace;

// How the faces of a room's elements lie on one another. Faces are told by their places in the list of all faces, whose
// order saving and opening keep.
struct FaceRelations {
  // Faces less than this apart touch, in mm, and a strip narrower than this is one of rounding. Single precision and
  // the seven digits of a file hold 0.01 mm up to 100 m from the origin, and snapping may leave a box as far off its
  // wall.
  static constexpr float Touching = 0.1f;

  explicit FaceRelations(const Room& room);

  struct FaceOfElement {
    Ref<ConstructionFace> Face;
    Ref<ModelObject> Element;  // an aperture for the faces of its reveal

    bool IsFloorOrCeiling() const;
  };
  std::vector<FaceOfElement> Faces;  // the floor and the ceiling last

  // For each face those that lie on it in the same plane, and look the other way. Where one of the two belongs to an
  // opening they cut each other out, otherwise they cover each other. A roof window also cuts the caps behind it.
  std::vector<std::vector<size_t>> Cutouts, Overlaps;

  // For the floor and the ceiling the sides of the reveals that lie in them, as under a door; none for other faces.
  std::vector<std::vector<size_t>> Thresholds;

  // Faces side by side in one plane, which are covered as one: at least two in each group, by ascending places.
  std::vector<std::vector<size_t>> Groups;

  // Tells for each face whether it belongs to one of these elements, or lies on or beside such a face, or did so by
  // what the room has kept.
  std::vector<bool> FindAffected(const ObjectSet& elements, const std::vector<Ref<IIndicator>>& before) const;
};

// Replaces the room's indicators: which murals and objects stand close to which wall, with no other wall between them,
// and the cut-outs, overlaps and groups of these relations.
void UpdateIndicators(Room& room, const FaceRelations& relations);

}  // namespace tessor
