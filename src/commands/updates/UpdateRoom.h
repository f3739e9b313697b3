#pragma once
#include "commands/updates/ObjectSet.h"

namespace tessor {

struct Room;

// What was added, changed or removed since the last update.
struct TouchedObjects {
  ObjectSet Objects;
  ObjectSet Added;                   // those of Objects that were added to the room
  bool IsWholeRoom = false;          // everything has to be rebuilt
  bool AreLengthsCorrected = false;  // walls were changed because a length or the height was typed, and not by hand

  bool IsEmpty() const { return Objects.IsEmpty() && !IsWholeRoom; }
  void AddAll(const TouchedObjects& others) {
    Objects.AddAll(others.Objects.Items());
    Added.AddAll(others.Added.Items());
  }
};

// Rebuilds what depends on the touched objects: the place of what is bound to them, the faces, and the relations
// between faces. Returns the elements that changed, and the changed faces of all other elements.
std::vector<Ref<ModelObject>> UpdateRoom(Room& room, const TouchedObjects& touched);

}  // namespace tessor
