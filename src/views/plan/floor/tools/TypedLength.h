#pragma once
#include <optional>
#include <string>

#include "math/measurements/Distance.h"

namespace tessor {

struct KeyboardEvent;

// Collects the keys of a length that the user types while drawing a wall with the pointer.
class TypedLength {
 public:
  // Adds the key to the typed text, if it can be part of a length. Returns the length typed so far, or nothing if the
  // text doesn't parse.
  std::optional<Distance> Type(const KeyboardEvent& e);
  void Clear() { _text.clear(); }

 private:
  std::string _text;
};

}  // namespace tessor
