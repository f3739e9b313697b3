#pragma once
#include <algorithm>
#include <iterator>
#include <limits>
#include <memory>

#include "geometry/Point2D.h"
#include "geometry/shapes/PathIterator.h"

namespace tessor::Geom2D {

class Shape;

// A segment of an outline and the point it starts from. A Close runs back to the start of its subpath, and has that as
// its end like a line.
struct PathSegment {
  PathIteratorSeg Kind = PathIteratorSeg::MoveTo;
  Point2D Start;
  double Coords[6] = {};  // as a PathIterator gives them

  Point2D PointAt(int index) const { return {Coords[2 * index], Coords[2 * index + 1]}; }
  Point2D End() const { return PointAt(std::max(PointCount(Kind), 1) - 1); }
  bool IsStraight() const { return Kind == PathIteratorSeg::LineTo || Kind == PathIteratorSeg::Close; }
};

// The segments of a path, for one loop over them.
class PathSegments {
 public:
  // A flatness other than NaN turns curves into straight lines. The shape and the transform must outlive the loop.
  explicit PathSegments(const Shape& shape, const AffineTransform* at = nullptr,
                        double flatness = std::numeric_limits<double>::quiet_NaN());
  // With closesAll, subpaths that the path leaves open get a Close as well.
  explicit PathSegments(PathIterator& path, bool closesAll = false) : _path(path), _closesAll(closesAll) {}

  class Iterator {
   public:
    explicit Iterator(PathSegments& segments) : _segments(segments) {}
    const PathSegment& operator*() const { return _segments._current; }
    void operator++() { _segments.Advance(); }
    bool operator==(std::default_sentinel_t) const { return _segments._isDone; }

   private:
    PathSegments& _segments;
  };
  Iterator begin() {
    Advance();
    return Iterator(*this);
  }
  std::default_sentinel_t end() const { return {}; }

 private:
  void Advance();

  std::unique_ptr<PathIterator> _ownPath;
  PathIterator& _path;
  bool _closesAll = false, _isOpen = false, _isDone = false;
  PathSegment _current;
  Point2D _subpathStart;
};

}  // namespace tessor::Geom2D
