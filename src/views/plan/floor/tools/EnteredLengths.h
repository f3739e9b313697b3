#pragma once
#include <string>
#include <vector>

#include "math/measurements/Distance.h"
#include "utility/Ref.h"

namespace tessor {

struct Wall;

// The lengths that the user has entered for walls. Measured walls seldom meet exactly, so a room can't always keep
// them.
class EnteredLengths {
 public:
  void Note(Ref<Wall> wall, Distance length);
  void Clear() { _lengths.clear(); }
  // A text for the user that names the lengths which closing the room has changed; empty if there are none.
  std::string DescribeChanges() const;

 private:
  struct Entry {
    Ref<tessor::Wall> Wall;
    Distance Length;
  };
  std::vector<Entry> _lengths;
};

}  // namespace tessor
