#pragma once
#include <algorithm>
#include <bit>
#include <span>
#include <vector>

#include "utility/Errors.h"
#include "utility/Stream.h"

// Lists as they stand in files: the number of elements as a 32-bit integer, then each element's values, little-endian.
// Not used by the planner.
namespace tessor::Geom2D::PackedList {

static_assert(std::endian::native == std::endian::little);

template <class Value>
void Write(Stream& stream, std::span<const Value> values, int valuesPerElement = 1) {
  auto count = (int32_t)(values.size() / valuesPerElement);
  stream.Write({reinterpret_cast<const uint8_t*>(&count), sizeof count});
  stream.Write({reinterpret_cast<const uint8_t*>(values.data()), values.size_bytes()});
}

template <class Value>
std::vector<Value> Read(Stream& stream, int valuesPerElement = 1) {
  int32_t count = 0;
  stream.Read({reinterpret_cast<uint8_t*>(&count), sizeof count});
  uint64_t bytesLeft = stream.Length() - std::min(stream.Length(), stream.Position());
  if (count < 0 || (uint64_t)count * valuesPerElement * sizeof(Value) > bytesLeft)
    throw FormatError("The list is longer than the file.");
  std::vector<Value> values((size_t)count * valuesPerElement);
  stream.Read({reinterpret_cast<uint8_t*>(values.data()), values.size() * sizeof(Value)});
  return values;
}

}  // namespace tessor::Geom2D::PackedList

namespace tessor::Geom2D {

// A list whose elements stand in files as they do in memory.
template <class Element>
class PackedVector : public std::vector<Element> {
 public:
  using std::vector<Element>::vector;

  // Returns the position of the new element.
  int Add(const Element& element) {
    this->push_back(element);
    return (int)this->size() - 1;
  }
  void AddRange(const auto& elements) { this->insert(this->end(), std::begin(elements), std::end(elements)); }

  // WriteTo writes all elements, the first half of them, or the first `count`. ReadFrom appends to the list.
  void WriteTo(Stream& stream, bool half = false) const { WriteTo(stream, (int)this->size() / (half ? 2 : 1)); }
  void WriteTo(Stream& stream, int count) const {
    if (count < 0 || count > (int)this->size()) throw ArgumentOutOfRangeError("count");
    PackedList::Write(stream, std::span(*this).first(count));
  }
  void ReadFrom(Stream& stream) { AddRange(PackedList::Read<Element>(stream)); }
};

}  // namespace tessor::Geom2D
