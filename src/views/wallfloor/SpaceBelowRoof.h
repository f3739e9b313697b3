#pragma once
#include <optional>
#include <vector>

#include "math/numbers/Range.h"
#include "math/primitives/BoundingBoxN.h"
#include "math/vectors/Float2.h"

namespace tessor {

class ConstructionFace;
struct ApertureEditInfo;

// What the roof slopes leave of a wall's face for its doors and windows. In other faces nothing holds an opening here.
// An opening is given by its front, in the plane of the face.
class SpaceBelowRoof {
 public:
  using Front = BoundingBoxN<Float2>;
  explicit SpaceBelowRoof(const ConstructionFace& face);
  // For an opening that is in the face now. One that reaches into the roof is held nowhere, or it couldn't be moved
  // out.
  SpaceBelowRoof(const ConstructionFace& face, const Front& present);

  static Front GetFront(const ApertureEditInfo& opening, const ConstructionFace& face);

  bool Contains(const Front& opening) const;
  std::optional<Front> FindNearest(const Front& opening) const;  // empty if there is no place for it
  // How far along `direction` the nearest place is where the opening is below the roof: 0 if it is there already, and
  // empty if there is none.
  std::optional<float> FindShift(const Front& opening, Float2 direction) const;
  // How far the opening can go along `direction`, in mm from where it is: backwards is negative.
  std::vector<Range<float>> FindWays(const Front& opening, Float2 direction) const;

 private:
  std::vector<Float2> _outline;  // empty if no slope cuts the face
};

}  // namespace tessor
