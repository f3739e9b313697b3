#pragma once
#include <cstdint>
#include <vector>

namespace tessor {
class Stream;
}

namespace tessor::Geom2D {

// The vertex numbers of triangles and rings.
class UInt16Collection : public std::vector<uint16_t> {
 public:
  using std::vector<uint16_t>::vector;

  // Returns the position of the new element.
  int Add(uint16_t value);
  // Appends i1, i2, i3 if reversed, and i1, i3, i2 otherwise.
  void AddTriangle(uint16_t i1, uint16_t i2, uint16_t i3, bool reversed);
  void AddRange(const std::vector<uint16_t>& values) { insert(end(), values.begin(), values.end()); }
  bool Contains(uint16_t item) const;
  // Removes the first element of this value, if there is one.
  void Remove(uint16_t value);
  std::vector<int> ToInt32Array() const { return {begin(), end()}; }

  // As bytes: all of them, the first half, or so many. ReadFrom appends to the list.
  void WriteTo(Stream& stream, bool half = false) const { WriteTo(stream, (int)size() / (half ? 2 : 1)); }
  void WriteTo(Stream& stream, int count) const;
  void ReadFrom(Stream& stream);
};

}  // namespace tessor::Geom2D
