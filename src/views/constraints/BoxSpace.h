#pragma once
#include <algorithm>
#include <optional>
#include <vector>

#include "math/numbers/Range.h"
#include "math/vectors/Float2.h"
#include "model/derived/RoofSlope.h"
#include "model/elements/BoxObjectPositionInfo.h"

namespace tessor {

struct IConstraint;
struct Room;
struct Wall;

// The roof stops objects, and cuts blocks, so that only their underside must be below it.
enum class Roof { Stops, Cuts };

// Where a box may stand in its room: within the walls, between floor and ceiling, and below the roof. All tools that
// place, move, size or turn boxes ask this class. It doesn't look at other boxes, nor at what is bound to the box, such
// as the casing of a bathtub, and doesn't follow changes of the room.
class BoxSpace {
 public:
  BoxSpace(const Room& room, Roof roof);
  // The space for a drag of `item`, which may reach into the roof and the ceiling as far as it does now. What is sunk
  // into the floor already can go on there until its top is at the floor. A block can be moved into the roof to be cut,
  // but not lifted into it. ForMoving is for the plan, and for level moves in 3D; ForLifting for elevations, sideways
  // too, and for lifting in 3D.
  static BoxSpace ForMoving(const Room& room, const IBoxPositionedItem& item);
  static BoxSpace ForMovingFrom(const Room& room, Roof roof, const BoxObjectPositionInfo& box);  // for an item there
  static BoxSpace ForLifting(const Room& room, const IBoxPositionedItem& item);
  // Lets the box sink into the floor until its top is there.
  void LetSink(const BoxObjectPositionInfo& box);
  // Whether the dragged item was in the floor or in the ceiling already.
  bool IsFreeUpOrDown() const { return _isFreeUpOrDown; }
  // Whether the dragged item stood in a wall or outside the room already.
  bool StuckOut() const { return _stuckOut; }

  // Whether the box is in the room, but for 1 mm on each side. Snapping to a slanted wall can leave a box a fraction of
  // a millimetre in that wall. In a room that is still open, the walls stop nothing here.
  bool Contains(const BoxObjectPositionInfo& box) const;
  // Whether the box, seen from above, noticeably sticks out of the room or into a roof that is too low for it.
  bool SticksOut(const BoxObjectPositionInfo& box) const;

  // The box at the nearest place where it is in the room, with its angle and height; empty if there is none. Rooms are
  // not measured to the millimetre, so a box also goes into a gap for which it is up to 2 mm too long. A dragged item
  // that was outside, or that fits nowhere, may go anywhere.
  std::optional<BoxObjectPositionInfo> FindNearest(const BoxObjectPositionInfo& box) const;
  // A block made as long as the room lets it be there, along the wall. Empty if less than half would be left, or if it
  // needn't be shortened; and for objects, since only blocks are built to measure.
  std::optional<BoxObjectPositionInfo> Shorten(const BoxObjectPositionInfo& box, const Wall& wall) const;
  // The box, lowered or lifted to where it is between the floor and what is above it.
  BoxObjectPositionInfo ClampHeight(BoxObjectPositionInfo box) const;
  // For a box that `FindNearest` has put into the room: forbids to snap it out of there again, or off the side against
  // which the pointer presses it.
  Ref<IConstraint> ConstrainSnapping(const BoxObjectPositionInfo& box, Distance2 pointer) const;

  // How far the box can be moved along the wall, in mm from where it is: backwards is negative. It keeps its distance
  // from the wall. The room may go on past the wall's ends, but there the wall's elevation would lose the box. Only
  // what is longer than the wall, or reaches past its end already, may go on: moved until its middle is at the end, and
  // sized freely.
  enum class Change { Moved, Sized };
  std::vector<Range<float>> FindPlacesAlong(const Wall& wall, const BoxObjectPositionInfo& box,
                                            Change change = Change::Moved) const;
  // The one of these places that is nearest to a move by `way`. If there are none, it is that move alone.
  static Range<float> GetNearest(const std::vector<Range<float>>& places, float way);

  static BoxObjectPositionInfo WithoutSkin(BoxObjectPositionInfo box);  // 1 mm smaller on each side
  // By how many mm a box must come nearer for being squeezed into a gap that is too small for it.
  static constexpr float LeastGain = 100;

 private:
  struct Slope {
    RoofSurface Surface;
    std::vector<Float2> Outline;  // of what it covers of the plan
  };
  float GetRoofOver(const BoxObjectPositionInfo& box) const;
  bool IsInRoof(const BoxObjectPositionInfo& box) const;
  void LeaveInRoof(const BoxObjectPositionInfo& box);
  void LeaveInFloorAndCeiling(const BoxObjectPositionInfo& box);
  void LeaveInWalls(const BoxObjectPositionInfo& box);
  std::vector<Float2> GetOutline(const BoxObjectPositionInfo& box) const;
  std::vector<std::vector<Float2>> GetPartsBelowRoof(const BoxObjectPositionInfo& box) const;
  float GetHeightBelowRoof(const BoxObjectPositionInfo& box) const;

  Roof _roof;
  std::vector<Float2> _walls;
  bool _isClosed = false;
  float _floor = 0, _ceiling;
  bool _isFreeUpOrDown = false, _stuckOut = false, _mayGoAnywhere = false;
  std::vector<Slope> _slopes;
  float _depthInRoof = 0;  // by which boxes may reach into the roof
};

}  // namespace tessor
