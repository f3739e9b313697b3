#pragma once
#include <algorithm>
#include <vector>

#include "math/vectors/Float2.h"
#include "model/derived/RoofSlope.h"
#include "model/elements/BoxObjectPositionInfo.h"

namespace tessor {

struct Room;
struct Wall;

// The roof holds objects below it. It cuts blocks, so that only their underside must be below it.
enum class Roof { Holds, Cuts };

// Where a box may stand in its room: within the walls, between floor and ceiling, and below the roof. All tools that
// place, move, size or turn boxes ask this class. It doesn't follow changes of the room.
class BoxSpace {
 public:
  BoxSpace(const Room& room, Roof roof);
  // The space for a drag of `item`, which may reach into the roof as far as it does now. A block can be moved into the
  // roof to be cut, but not lifted into it.
  static BoxSpace ForMoving(const Room& room, const IBoxPositionedItem& item);
  static BoxSpace ForLifting(const Room& room, const IBoxPositionedItem& item);

  // Whether the box is in the room, but for 1 mm on each side. Snapping to a slanted wall can leave a box a fraction of
  // a millimetre in that wall. In a room that is still open, the walls hold nothing here.
  bool Holds(const BoxObjectPositionInfo& box) const;

  // The outline in the plan within which the box can stand at its height, or on the floor if it can't stand anywhere at
  // its height. Empty if the walls enclose nothing.
  std::vector<Distance2> GetOutline(const BoxObjectPositionInfo& box) const;
  // The box, lowered or lifted to where it is between the floor and what is above it.
  BoxObjectPositionInfo HoldHeight(BoxObjectPositionInfo box) const;

  // Where the box can stand along the wall at its distance from it, in mm from where it is: backwards is negative. In a
  // room that is still open, the box stays in front of this wall.
  struct Stretch {
    float From, To;
    float GetNearest(float place) const { return std::max(From, std::min(place, To)); }
  };
  std::vector<Stretch> GetStretches(const BoxObjectPositionInfo& box, const Wall& wall) const;
  static Stretch FindNearest(const std::vector<Stretch>& stretches, float place);  // without any, just the place

  static BoxObjectPositionInfo WithoutSkin(BoxObjectPositionInfo box);  // 1 mm smaller on each side

 private:
  struct Slope {
    RoofSurface Surface;
    std::vector<Float2> Outline;  // of what it covers of the plan
  };
  float GetRoofOver(const BoxObjectPositionInfo& box) const;
  bool IsInRoof(const BoxObjectPositionInfo& box) const;
  void LeaveInRoof(const BoxObjectPositionInfo& box);
  std::vector<std::vector<Float2>> GetPartsBelowRoof(const BoxObjectPositionInfo& box) const;
  float GetHeightBelowRoof(const BoxObjectPositionInfo& box) const;

  Roof _roof;
  std::vector<Float2> _walls;
  bool _isClosed = false;
  float _ceiling;
  std::vector<Slope> _slopes;
  float _depthInRoof = 0;  // by which boxes may reach into the roof
};

}  // namespace tessor
