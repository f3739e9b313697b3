#pragma once
#include <vector>

#include "geometry/shapes/Area.h"
#include "math/primitives/CoordinateSpace2d.h"

namespace tessor {

class ConstructionFace;
struct ModelObject;
struct Room;

// What blocks and roof slopes take from each other where a block reaches through the roof. Above a slope, a block isn't
// there to be covered, and neither is the slope where the block goes through it.
class RoofCuts {
 public:
  explicit RoofCuts(const Room& room);

  // What the face loses: for a face of a block or of an opening in a block, the part above the roof, and for a face of
  // a slope the part inside blocks. `element` is the face's element; for a face of a reveal, the aperture.
  Area GetLostPart(const ConstructionFace& face, const ModelObject& element) const;

 private:
  // An outline that is extruded along the normal of its plane, both ways, and of that the part behind each of Ends.
  struct Body {
    Area Outline;
    CoordinateSpace2d Plane;
    std::vector<CoordinateSpace2d> Ends;
  };
  enum class Side { Behind = -1, Before = 1 };
  static Area GetSection(const Body& body, const ConstructionFace& face, Side side);

  const Room& _room;
  std::vector<Body> _blocks, _aboveSlopes;
};

}  // namespace tessor
