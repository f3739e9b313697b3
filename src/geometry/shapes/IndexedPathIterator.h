#pragma once
#include "geometry/shapes/PathIterator.h"

namespace tessor::Geom2D {

// Walks an outline whose segments can be had by number.
class IndexedPathIterator : public PathIterator {
 public:
  PathIteratorWindRule GetWindingRule() const override { return PathIteratorWindRule::NonZero; }
  bool IsDone() const override { return _index >= _count; }
  void Next() override { ++_index; }
  PathIteratorSeg CurrentSegment(double* coords) const override;

 protected:
  // `name` begins the text of the error that reading past the end raises.
  IndexedPathIterator(const char* name, int count, const AffineTransform* at)
      : _name(name), _count(count), _affine(at) {}

  // Returns the kind of segment `index` and writes its points to `coords`, untransformed: CurrentSegment applies the
  // transform.
  virtual PathIteratorSeg GetSegment(int index, double* coords) const = 0;

 private:
  const char* _name;
  int _index = 0, _count;
  const AffineTransform* _affine;
};

}  // namespace tessor::Geom2D
