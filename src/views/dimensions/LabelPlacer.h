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
  // What a text covers, with some air around it.
  struct Box {
    Float2 Center, HalfSize;
    Float2 Direction;  // in which it is read
  };

  explicit LabelPlacer(float zoom) : _zoom(zoom) {}

  float Zoom() const { return _zoom; }
  // An estimate that suits numbers: the font is not known here.
  Box Measure(const Text& text) const;
  // For a text that stays where it is.
  void Reserve(const Text& text) { _taken.push_back(Measure(text)); }
  // For a handle: a square that is so wide on the screen.
  void Reserve(Float2 center, Distance width);
  // A text that lies on an earlier one is moved by the first of the shifts that frees it, if there is one.
  void Place(Text& text, const std::vector<Float2>& shifts);

 private:
  bool IsFree(Box box, Float2 shift) const;

  float _zoom;
  std::vector<Box> _taken;
};

}  // namespace tessor
