#pragma once
#include <string>

namespace tessor {

// Tells whether a project that was read during this object's life could be opened only by leaving out or replacing
// something, of which the user has to hear. It belongs to the main thread.
class DamageReport {
 public:
  // For the readers. The text goes to the log.
  static void Add(const std::string& damage);

  bool IsEmpty() const { return _added == _addedBefore; }

 private:
  inline static unsigned _added = 0;
  const unsigned _addedBefore = _added;
};

}  // namespace tessor
