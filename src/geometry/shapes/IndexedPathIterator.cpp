/*
 * Checks for the end before asking the subclass for a segment, then applies the transform, if
 * there is one, in place in the caller's array.
 */
#include "geometry/shapes/IndexedPathIterator.h"

#include "geometry/GeometryErrors.h"
#include "geometry/shapes/AffineTransform.h"

namespace tessor::Geom2D {

PathIteratorSeg IndexedPathIterator::CurrentSegment(double* coords) const {
  if (IsDone()) throw NoSuchElementException(std::string(_name) + " out of bounds");
  PathIteratorSeg kind = GetSegment(_index, coords);
  if (_affine) _affine->Transform(coords, coords, PointCount(kind));
  return kind;
}

}  // namespace tessor::Geom2D
