#pragma once

namespace tessor::Geom2D {

class AffineTransform;

// The kinds of segment in a path. A segment starts where the previous one ended, and stores only its further points.
enum class PathIteratorSeg {
  MoveTo,   // one point: the start of a new subpath
  LineTo,   // one point: the end of a straight edge
  QuadTo,   // two points: the control point and the end of a quadratic curve
  CubicTo,  // three points: the two control points and the end of a cubic curve
  Close,    // no point: a straight edge back to the subpath's start
};

constexpr int PointCount(PathIteratorSeg kind) {
  constexpr int counts[] = {1, 1, 2, 3, 0};
  return counts[(int)kind];
}

// Inside is where a ray to the outside crosses the outline an odd number of times, or where its crossings, counted
// with their directions, don't cancel out.
enum class PathIteratorWindRule { EvenOdd, NonZero };

// Walks an outline once, segment by segment.
struct PathIterator {
  virtual ~PathIterator() = default;

  virtual PathIteratorWindRule GetWindingRule() const = 0;
  virtual bool IsDone() const = 0;
  virtual void Next() = 0;
  // Writes the x and y of the segment's points, six numbers at most, and leaves the rest of coords alone.
  virtual PathIteratorSeg CurrentSegment(double* coords) const = 0;
};

}  // namespace tessor::Geom2D
