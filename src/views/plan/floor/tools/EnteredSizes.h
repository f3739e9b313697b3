#pragma once
#include <string>
#include <vector>

#include "commands/walls/WallPlaces.h"
#include "math/measurements/Distance.h"
#include "utility/Ref.h"

namespace tessor {

struct Room;
struct Wall;

// The sizes that the user has entered for walls. Measured walls seldom meet exactly, and thick ones may overlap, so a
// room can't always keep them.
class EnteredSizes {
 public:
  // Notes the thickness of all walls, and the lengths that the user has typed for them. In a closed room, walls follow
  // each other; so only the lengths count there that were corrected since it was closed.
  void NoteAll(const Room& room);
  void NoteLength(Ref<Wall> wall, Distance length);
  // Notes which of the walls run on. Their lengths weren't wrong.
  void NoteRunningOn(const WallPlaces& places);
  // A text for the user that names the sizes which have changed since; empty if there are none.
  std::string DescribeChanges() const;

 private:
  struct Entry {
    Ref<tessor::Wall> Wall;
    Distance Size;
    Distance Before;  // a wall that had given way already, and stays so, is told no second time
    bool RunsOn = false;
  };
  std::vector<Entry> _lengths, _thicknesses;
};

}  // namespace tessor
