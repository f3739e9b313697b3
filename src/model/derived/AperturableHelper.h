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
  // As they are now.
  explicit AperturableHelper(const Room& room);
  bool IsEmpty() const { return _aperturables.empty(); }

  // The host nearest to the point, as seen from above; the first of equally near ones. Raises an error if there is none
  // for such an opening.
  Ref<IAperturable> GetNearestAperturable(Distance3 point, OpeningType openingType) const;

  // Raises an InvalidOperationError for what is no host.
  static Ref<IAperturable> GetAperturable(const Ref<ModelObject>& model);
  static Ref<Construction> GetConstructionFromAperturable(const IAperturable& aperturable);

  // The bounds of the host's face in another plane, by their corners.
  static std::vector<Distance2> GetAperturablePolygon(const AperturableData& data,
                                                      const CoordinateSpace2d& targetSpace);

  // Places the front of an opening, and the end of its reveal behind that.
  static void UpdateHalfApertureCoordinateSpaces(HalfAperture& half, const CoordinateSpace2d& space,
                                                 Distance mountingDepth);

 private:
  std::vector<Ref<IAperturable>> _aperturables;
};

}  // namespace tessor
