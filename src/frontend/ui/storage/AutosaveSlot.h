#pragma once
#include <optional>
#include <string>

#include "engine/services/Files.h"
#include "utility/Stream.h"

namespace tessor {

// Where a running planner keeps its autosave copy. No other planner that runs at the same time has the same slot.
class AutosaveSlot {
 public:
  // Takes a free slot: one with a copy that an earlier planner has left behind, if there is any. Nothing if too many
  // planners run. Where no file can be locked, they share the first slot.
  static std::optional<AutosaveSlot> Take();

  // The room as it was written. Empty without a copy, or for one in the format of another version of the planner.
  Bytes Read() const;
  void Write(const Bytes& room) const;
  void Remove() const;

 private:
  explicit AutosaveSlot(const std::string& number);

  std::string _room, _format;  // keys of preferences
  engine::FileLock _lock;
};

}  // namespace tessor
