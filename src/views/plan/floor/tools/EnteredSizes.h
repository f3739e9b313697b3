#pragma once
#include <string>
#include <vector>

#include "math/measurements/Distance.h"
#include "utility/Ref.h"

namespace tessor {

struct Room;
struct Wall;

// The sizes that the user has entered for walls. Measured walls seldom meet exactly, and thick ones may overlap, so a
// room can't always keep them.
class EnteredSizes {
 public:
  void NoteLength(Ref<Wall> wall, Distance length);
  void NoteThicknesses(const Room& room);  // call this before the room is closed
  void Clear() { *this = {}; }
  // A text for the user that names the sizes which closing the room has changed; empty if there are none.
  std::string DescribeChanges() const;

 private:
  struct Entry {
    Ref<tessor::Wall> Wall;
    Distance Size;
  };
  std::vector<Entry> _lengths, _thicknesses;
};

}  // namespace tessor
