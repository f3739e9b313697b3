#include "geometry/shapes/PathSegments.h"

#include "geometry/shapes/Shape.h"

namespace tessor::Geom2D {

PathSegments::PathSegments(const Shape& shape, const AffineTransform* at, double flatness)
    : _ownPath(std::isnan(flatness) ? shape.GetPathIterator(at) : shape.GetPathIterator(at, flatness)),
      _path(*_ownPath) {}

void PathSegments::Advance() {
  _current.Start = _current.End();
  const bool isLast = _path.IsDone();
  _current.Kind = isLast ? PathIteratorSeg::MoveTo : _path.CurrentSegment(_current.Coords);
  if (_isOpen && _closesAll && _current.Kind == PathIteratorSeg::MoveTo) {
    // A Close is inserted for the open subpath. `_path` is not advanced, so the next call reads its MoveTo again.
    _current.Kind = PathIteratorSeg::Close;
  } else if (isLast) {
    _isDone = true;
    return;
  } else {
    _path.Next();
  }

  if (_current.Kind == PathIteratorSeg::MoveTo) {
    _subpathStart = _current.End();
  } else if (_current.Kind == PathIteratorSeg::Close) {
    _current.Coords[0] = _subpathStart.X;
    _current.Coords[1] = _subpathStart.Y;
  }
  _isOpen = _current.Kind != PathIteratorSeg::MoveTo && _current.Kind != PathIteratorSeg::Close;
}

}  // namespace tessor::Geom2D
