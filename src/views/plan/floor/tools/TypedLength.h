#pragma once
#include <optional>
#include <string>

#include "math/measurements/Distance.h"

namespace tessor {

struct KeyboardEvent;

// Collects what the user types while drawing a wall with the pointer, from the first character that can begin a length.
class TypedLength {
 public:
  void Type(const KeyboardEvent& e);
  bool IsEmpty() const { return _text.empty(); }
  std::optional<Distance> Read() const;  // nothing if the whole text is no length
  void Clear() { _text.clear(); }

 private:
  std::string _text;
};

}  // namespace tessor
