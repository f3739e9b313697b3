#pragma once
#include <array>
#include <optional>
#include <vector>

#include "commands/updates/PlacesAlong.h"
#include "math/vectors/Float2.h"
#include "model/elements/SurfaceRegion.h"

namespace tessor {

// A side of the room after a length was corrected: a wall, a slope, or several in line. It finds out what PlacesAlong
// has to know of the areas that are drawn there.
class CorrectedSide {
 public:
  struct Area {
    const FormerPlace* Before;
    const SurfaceEdges* Present;  // of the face that it is drawn on
    // Where it would begin and end there if it stayed in its place in the room, as it does beside what can't be found
    // any more.
    Range<float> InRoom = {};
    // How far its first and its last side move on the face, as far as that is known already.
    std::array<std::optional<float>, 2> Moves = {};
  };
  explicit CorrectedSide(const std::vector<Area>& areas);

  // How far a side of one of the areas moves on its face in the direction `way`, which leads there from its middle.
  float GetMove(const Area& area, Float2 way) const;

 private:
  PlacesAlong _places;
};

}  // namespace tessor
