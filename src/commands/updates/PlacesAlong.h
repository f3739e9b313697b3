#pragma once
#include <vector>

#include "math/numbers/Range.h"

namespace tessor {

// Tells where things along a side of the room lie once a length was corrected. All places are in mm from the first
// corner.
//
// Some of them are known: the corners, the edges of openings and blocks at which an area ends, and the ends of areas
// that take the places of whole tiles of the wall. So is the seam between two walls in line, unless areas go on there.
// Between two known places, one strip takes all the growth, so that nothing parts or overlaps that touched. It lies
// where areas reach least high, which is bare wall if there is any. If several parts of the side are as low, it lies in
// the last one, since people measure from the start of the wall. Within that part, it is the strip whose narrowest area
// is widest: what is small keeps its size, be it a shower beside tiles of its height, a decor on them or tiles below a
// border. Tiles that would vanish leave the rest to the next strip, but bare wall doesn't: what was put at nothing
// stays.
class PlacesAlong {
 public:
  struct Known {
    float Was, Is;
  };
  struct Covered {
    Range<float> Places;
    float Height;  // of its upper edge
  };
  // The first two of `known` are the corners. `seams` are those between walls in line at which an area ends. People see
  // one side of the room, so two areas of one height that meet there count as one, and go on to meet there.
  PlacesAlong(const std::vector<Known>& known, const std::vector<Known>& seams, std::vector<Covered> areas);

  // How far the side of an area that was at `place` has moved.
  float GetMove(float place) const;

 private:
  struct Moved {
    float Place, By;
  };
  std::vector<Moved> _moved;  // the corners, and all between them where an area ends
};

}  // namespace tessor
