#pragma once
#include <algorithm>
#include <cstdint>

#include "geometry/PackedList.h"

namespace tessor::Geom2D {

// The vertex numbers of triangles and rings.
// Not used by the planner.
template <class Index>
class IndexCollection : public PackedVector<Index> {
 public:
  using PackedVector<Index>::PackedVector;

  // Appends i1, i2, i3 if reversed, and i1, i3, i2 otherwise.
  void AddTriangle(Index i1, Index i2, Index i3, bool reversed) {
    this->insert(this->end(), {i1, reversed ? i2 : i3, reversed ? i3 : i2});
  }
  bool Contains(Index item) const { return std::ranges::find(*this, item) != this->end(); }
  // Removes the first element of this value, if there is one.
  void Remove(Index value) {
    if (auto found = std::ranges::find(*this, value); found != this->end()) this->erase(found);
  }
  std::vector<int> ToInt32Array() const { return {this->begin(), this->end()}; }
};

using UInt16Collection = IndexCollection<uint16_t>;
using Int32Collection = IndexCollection<int32_t>;

}  // namespace tessor::Geom2D
