#pragma once
#include <string>

namespace tessor {

// Tells whether a project read during this object's lifetime was damaged, so that something had to be left out or
// replaced and the user must be told. Only the main thread may use it.
class DamageReport {
 public:
  // Called by the code that reads a project, for each damage that it works around. The text goes to the log.
  static void Add(const std::string& damage);

  bool IsEmpty() const { return _added == _addedBefore; }

 private:
  inline static unsigned _added = 0;
  const unsigned _addedBefore = _added;
};

}  // namespace tessor
