#pragma once
#include <string>

namespace tessor {

// Names a catalogue item whose preview picture can be asked for.
struct PrevievableItemInfo {
  std::string Id;
  std::string ManufacturerId;
  bool operator==(const PrevievableItemInfo&) const = default;
};

struct IPrevievableItem {
  virtual ~IPrevievableItem() = default;
  virtual PrevievableItemInfo GetInfo() const = 0;
};

}  // namespace tessor
