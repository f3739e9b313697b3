#pragma once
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
  // a millimetre in that wall.
  bool Holds(const BoxObjectPositionInfo& box) const;

  // The outline in the plan within which the box can stand at its height. Empty if the walls enclose nothing.
  std::vector<Distance2> GetOutline(const BoxObjectPositionInfo& box) const;
  // The box, lowered or lifted to where it is between the floor and what is above it.
  BoxObjectPositionInfo HoldHeight(BoxObjectPositionInfo box) const;

  // How far the box can go along the wall, in mm from where it is: backwards, which is negative, and forwards. For a
  // box that doesn't fit where it is, this is the nearest stretch on which it does, so that 0 isn't on it. If the walls
  // enclose nothing, the box stays in front of this one.
  struct Stretch {
    float From, To;
  };
  Stretch GetStretch(const BoxObjectPositionInfo& box, const Wall& wall) const;

  static BoxObjectPositionInfo WithoutSkin(BoxObjectPositionInfo box);  // 1 mm smaller on each side

 private:
  struct Slope {
    RoofSurface Surface;
    std::vector<Float2> Outline;  // of what it covers of the plan
  };
  float GetRoofOver(const BoxObjectPositionInfo& box) const;
  bool IsInRoof(const BoxObjectPositionInfo& box) const;
  void LeaveInRoof(const BoxObjectPositionInfo& box);
  float GetHeightBelowRoof(const BoxObjectPositionInfo& box) const;

  Roof _roof;
  std::vector<Float2> _walls;
  float _ceiling;
  std::vector<Slope> _slopes;
  float _depthInRoof = 0;  // by which boxes may reach into the roof
};

}  // namespace tessor
