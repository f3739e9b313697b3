#pragma once
#include <string>
#include <vector>

#include "math/measurements/Distance.h"
#include "math/vectors/Angle.h"
#include "utility/Ref.h"

namespace tessor {

struct Room;
struct Wall;

// The sizes that the user has entered for walls and their openings. Measured walls seldom meet exactly, thick ones may
// overlap, and a wall may become too short for its door, so a room can't always keep them. Without right angles, it may
// also close by other walls than people expect.
class EnteredSizes {
 public:
  // Notes the directions and the thickness of all walls, the width of their openings, and the lengths that the user has
  // typed. In a closed room, a length that has given way before is told again only if it changes by more than errors in
  // measuring, unless it was corrected there.
  void NoteAll(const Room& room);
  void NoteLength(Ref<Wall> wall, Distance length);
  // Notes all before the wall gets this length. In a closed room, everybody expects the wall opposite to follow. So one
  // that was as long, and still is, goes without saying, unless it was corrected itself. The only wall whose length
  // nobody has typed follows, too, but it is told if it changes by more than half, or by more than the corrected one.
  void NoteCorrection(const Room& room, const Ref<Wall>& wall, Distance length);
  // A text for the user that names the sizes which have changed since, and the walls that lean or are gone since;
  // empty if there are none. Who works with right angles is advised how to draw a slanted wall.
  std::string DescribeChanges(bool hasRightAngles = true) const;

 private:
  struct Entry {
    Ref<tessor::Wall> Wall;
    Distance Size;
    Distance Expected;     // this isn't told either: what the wall was, or what the one opposite becomes
    Distance Tolerance{};  // nor what differs from that by no more
    bool IsTyped = true;
  };
  std::vector<Entry> _lengths, _thicknesses, _openings;
  std::vector<Ref<Wall>> _walls;
  std::vector<Angle> _expectedSlants;  // of these walls, at most
};

}  // namespace tessor
