#pragma once
#include "geometry/shapes/Shape.h"

namespace tessor::Geom2D {

// The area that an outline encloses, its curves as straight lines: positive for an Area's outlines, negative for holes.
inline double MeasureArea(const Shape& shape, double flatness = 0.01) {
  double twice = 0;
  Point2D start, current;
  for (auto path = shape.GetPathIterator(nullptr, flatness); !path->IsDone(); path->Next()) {
    double coords[6];
    PathIteratorSeg kind = path->CurrentSegment(coords);
    Point2D end = kind == PathIteratorSeg::Close ? start : Point2D(coords[0], coords[1]);
    if (kind == PathIteratorSeg::MoveTo) {
      start = end;
    } else {
      twice += current.Y * end.X - current.X * end.Y;
    }
    current = end;
  }
  return twice / 2;
}

}  // namespace tessor::Geom2D
