#pragma once
#include <sstream>
#include <string>

#include "geometry/shapes/GeneralPath.h"

namespace tessor::Geom2D {

// Parses a path in SVG-like notation: "M 0 0 L 10 0 Q 15 5 10 10 C 9 12 3 12 0 10 Z".
inline GeneralPath Path(const std::string& text, PathIteratorWindRule rule = PathIteratorWindRule::EvenOdd) {
  GeneralPath path(rule);
  std::istringstream words(text);
  for (char letter; words >> letter;) {
    const auto kind = PathIteratorSeg(std::string("MLQCZ").find(letter));
    double coords[6];
    for (int i = 0; i < 2 * PointCount(kind); ++i) words >> coords[i];
    path.Add(kind, coords);
  }
  return path;
}

}  // namespace tessor::Geom2D
