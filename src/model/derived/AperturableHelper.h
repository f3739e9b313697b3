#pragma once
#include <vector>

#include "model/elements/Construction.h"
#include "model/room/Aperturables.h"

namespace tessor {

struct HalfAperture;
struct Room;

// The hosts for doors and windows in a room: walls, then blocks and dividers, then roof slopes.
class AperturableHelper {
 public:
  // Collects the hosts that the room has now; hosts added later aren't seen.
  explicit AperturableHelper(const Room& room);
  bool IsEmpty() const { return _aperturables.empty(); }

  // The host nearest to the point, as seen from above; the first of equally near ones. Raises an error if no host
  // accepts the openingType.
  Ref<IAperturable> GetNearestAperturable(Distance3 point, OpeningType openingType) const;

  // Raises an InvalidOperationError unless the model is a wall, a mural or a roof slope.
  static Ref<IAperturable> GetAperturable(const Ref<ModelObject>& model);
  static Ref<Construction> GetConstructionFromAperturable(const IAperturable& aperturable);

  // The four corners of the bounding box of the host's face, projected into targetSpace.
  static std::vector<Distance2> GetAperturablePolygon(const AperturableData& data,
                                                      const CoordinateSpace2d& targetSpace);

  // Puts the half's FrontFace into `space`, and its BackFace, where the reveal ends, mountingDepth along the normal.
  static void UpdateHalfApertureCoordinateSpaces(HalfAperture& half, const CoordinateSpace2d& space,
                                                 Distance mountingDepth);

 private:
  std::vector<Ref<IAperturable>> _aperturables;
};

}  // namespace tessor
