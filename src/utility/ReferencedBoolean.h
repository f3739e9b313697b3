#pragma once

namespace tessor {

// A flag that stays true while anybody who has set it has not released it again.
class ReferencedBoolean {
 public:
  bool Value() const { return _referenceCounter > 0; }
  void SetValue(bool value) {
    if (value) {
      ++_referenceCounter;
    } else if (_referenceCounter > 0) {  // a surplus release must not outweigh a later setting
      --_referenceCounter;
    }
  }

 private:
  int _referenceCounter = 0;
};

}  // namespace tessor
