/*
 * Grows, searches and streams a list of 16-bit vertex numbers, leaving the byte format to
 * PackedList.
 */
#include "geometry/UInt16Collection.h"

#include <algorithm>

#include "geometry/PackedList.h"

namespace tessor::Geom2D {

int UInt16Collection::Add(uint16_t value) {
  push_back(value);
  return (int)size() - 1;
}

void UInt16Collection::AddTriangle(uint16_t i1, uint16_t i2, uint16_t i3, bool reversed) {
  if (!reversed) std::swap(i2, i3);
  insert(end(), {i1, i2, i3});
}

bool UInt16Collection::Contains(uint16_t item) const { return std::find(begin(), end(), item) != end(); }

void UInt16Collection::Remove(uint16_t value) {
  auto found = std::find(begin(), end(), value);
  if (found != end()) erase(found);
}

void UInt16Collection::WriteTo(Stream& stream, int count) const {
  // The span's first(count) checks nothing itself, so a count outside the list has to be stopped
  // here. A count equal to the size writes the whole list.
  if (count < 0 || count > (int)size()) throw ArgumentOutOfRangeError("count");
  PackedList::Write(stream, std::span(*this).first(count));
}

void UInt16Collection::ReadFrom(Stream& stream) { AddRange(PackedList::Read<uint16_t>(stream)); }

}  // namespace tessor::Geom2D
