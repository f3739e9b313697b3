/*
 * Finds the neighbour of a border or a corner in its list, going round from one end to the other
 * where the outline is closed.
 */
#include "geometry/shapes/tools/SingleBorder.h"

#include "utility/Errors.h"

namespace tessor::Geom2D {

Ref<const SingleBorder> SingleBorderCollection::GetNext(const SingleBorder& border) const {
  if (size() < 2) return nullptr;
  for (size_t i = 0; i < size(); ++i)
    if ((*this)[i].get() == &border) return (*this)[(i + 1) % size()];
  return nullptr;
}

SingleCorner SingleCornerCollection::GetNext(int index, bool isClosed) const {
  if (index < -1) throw ArgumentOutOfRangeError("index");
  // The cast keeps the comparison signed, so that -1 gives the first corner and an empty list
  // isn't read.
  if (index < (int)size() - 1) return (*this)[index + 1];
  return isClosed && size() > 2 ? front() : SingleCorner();
}

SingleCorner SingleCornerCollection::GetPrev(int index, bool isClosed) const {
  if (index > (int)size()) throw ArgumentOutOfRangeError("index");
  if (index > 0) return (*this)[index - 1];
  return isClosed && size() > 2 ? back() : SingleCorner();
}

}  // namespace tessor::Geom2D
