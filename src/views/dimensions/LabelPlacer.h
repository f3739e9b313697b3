#pragma once
#include <vector>

#include "math/measurements/Distance.h"
#include "math/vectors/Float2.h"

namespace tessor {

struct Text;

// Keeps the texts of a view apart, so that each can be read. Places and sizes are mm of the view's plane, at one zoom
// and at the screen density of the moment.
class LabelPlacer {
 public:
  // The rectangle that a text covers, with some padding.
  struct Box {
    Float2 Center, HalfSize;
    Float2 Direction;  // the reading direction
  };

  explicit LabelPlacer(float zoom) : _zoom(zoom) {}

  float Zoom() const { return _zoom; }
  // Estimates the text's box from the typical width of digits, as the font is not known here.
  Box Measure(const Text& text) const;
  // Marks the place of a text that stays where it is as taken.
  void Reserve(const Text& text) { _taken.push_back(Measure(text)); }
  void Reserve(const Box& place) { _taken.push_back(place); }
  // Marks the place of a handle as taken: a square that is `width` wide on the screen.
  void Reserve(Float2 center, Distance width);
  // Reserves the text's place. If it overlaps an earlier one, it is first moved by the first of `shifts` that frees it,
  // if any does.
  void Place(Text& text, const std::vector<Float2>& shifts);

 private:
  bool IsFree(Box box, Float2 shift) const;

  float _zoom;
  std::vector<Box> _taken;
};

}  // namespace tessor
