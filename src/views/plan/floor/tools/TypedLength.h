#pragma once
#include <optional>
#include <string>

#include "math/measurements/Distance.h"
#include "math/vectors/Float2.h"
#include "utility/Clock.h"

namespace tessor {

struct KeyboardEvent;

// Collects what the user types while drawing a wall with the pointer, from the first character that can begin a length.
// Who has pointed elsewhere for a while means another wall, so the next digit begins a new length.
class TypedLength {
 public:
  void Follow(Float2 mouse);  // in unsnapped pixels
  void Type(const KeyboardEvent& e, TimePoint now = {});
  bool IsEmpty() const { return _text.empty(); }
  std::optional<Distance> Read() const;  // nothing if the whole text is no length
  void Clear() { _text.clear(); }

 private:
  std::string _text;
  Float2 _mouse, _mouseAtLastKey;
  bool _wasMouseAway = false;  // since the last key
  TimePoint _lastKey;
};

}  // namespace tessor
