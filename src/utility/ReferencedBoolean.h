#pragma once

namespace tessor {

// A flag that stays true while anybody who has set it has not released it again.
class ReferencedBoolean {
 public:
  bool Value() const { return _referenceCounter > 0; }
  void SetValue(bool value) {
    if (value) {
      ++_referenceCounter;
    } else if (_referenceCounter > 0) {  // never below 0, or an extra `false` would cancel a later `true`
      --_referenceCounter;
    }
  }

 private:
  int _referenceCounter = 0;
};

}  // namespace tessor
