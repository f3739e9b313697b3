#pragma once
#include <ctime>
#include <deque>
#include <string>

#include "engine/services/Files.h"
#include "utility/Stream.h"

namespace tessor {

// A place for one autosave copy. While a planner holds it, no other planner that runs at the same time can take it.
// Where no file can be locked, they may share it.
class AutosaveSlot {
 public:
  // The slots with a copy that an earlier planner has left behind, the latest copy first.
  static std::deque<AutosaveSlot> TakeCopies();
  // An empty slot. If earlier planners have left too many copies, it is the one with the oldest of them.
  static AutosaveSlot Take();

  // The room as it was written. Empty without a copy, or for one in the format of another version of the planner.
  Bytes Read() const;
  std::time_t Time() const;  // when it was written
  void Write(const Bytes& room) const;
  void Remove() const;

 private:
  explicit AutosaveSlot(int number);
  bool TryTake() const { return _lock.Take() != engine::FileLock::Result::HeldElsewhere; }

  std::string _room, _format;  // keys of preferences
  engine::FileLock _lock;
};

}  // namespace tessor
