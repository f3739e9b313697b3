#pragma once
#include <optional>
#include <string>

#include "math/measurements/Distance.h"

namespace tessor {

struct KeyboardEvent;

// A length that is typed while the pointer is in use elsewhere.
class TypedLength {
 public:
  // The length as far as it has been typed; none where that can't be read as one. Other keys leave it.
  std::optional<Distance> Type(const KeyboardEvent& e);
  void Clear() { _text.clear(); }

 private:
  std::string _text;
};

}  // namespace tessor
