#pragma once
#include <vector>

#include "commands/updates/ObjectSet.h"
#include "model/room/Room.h"

namespace tessor {

class ConstructionFace;
class Solids;

// How the faces of a room's elements lie on one another. Faces are identified by their indices in Faces, whose order is
// the same after the room is saved and opened again.
struct FaceRelations {
  FaceRelations(const Room& room, const Solids& solids);

  struct FaceOfElement {
    Ref<ConstructionFace> Face;
    Ref<ModelObject> Element;  // the face's element; for a face of a reveal, the aperture

    bool IsFloorOrCeiling() const;
  };
  std::vector<FaceOfElement> Faces;  // the floor and the ceiling last

  // For each face, the faces that lie on it in the same plane and look the other way, if one of the two belongs to an
  // opening. Cutouts also pairs a roof window with the caps behind it.
  std::vector<std::vector<size_t>> Cutouts;

  // For each face, the elements that can hide a part of it.
  std::vector<std::vector<Ref<ModelObject>>> Hiders;

  // For the floor and the ceiling, the sides of reveals that lie in their plane, as under a door. Empty for other
  // faces.
  std::vector<std::vector<size_t>> Thresholds;

  // Faces that touch in one plane: at least two in each group, by ascending index. Surfaces::Divide tells which of them
  // are covered as one.
  std::vector<std::vector<size_t>> Groups;

  // Tells for each face whether its areas must be recomputed: it belongs to one of `elements`, can be cut or hidden by
  // one of them now, or was cut, hidden or joined by one according to `before`, the room's indicators before the
  // change.
  std::vector<bool> FindAffected(const ObjectSet& elements, const std::vector<Ref<IIndicator>>& before) const;
};

// Replaces the room's indicators: which murals and objects stand close to which wall, with no other wall between them,
// and the cut-outs, hiders and groups of these relations.
void UpdateIndicators(Room& room, const FaceRelations& relations);

}  // namespace tessor
