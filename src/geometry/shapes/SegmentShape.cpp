/*
 * Gives lines and curves their shared geometry. The normals, the bounds and the iterator get their
 * points from the virtual GetSegment, whereas moves and transforms go through the getters and
 * setters of the single points. SegmentIterator keeps a reference and reads the segment only when
 * it is asked.
 */
#include "geometry/shapes/SegmentShape.h"

#include <vector>

#include "geometry/shapes/AffineTransform.h"
#include "geometry/shapes/IndexedPathIterator.h"
#include "geometry/shapes/Rectangle2D.h"

namespace tessor::Geom2D {

namespace {

class SegmentIterator : public IndexedPathIterator {
 public:
  SegmentIterator(const SegmentShape& segment, const char* name, const AffineTransform* at)
      : IndexedPathIterator(name, 2, at), _segment(segment) {}

 private:
  // Index 0 is the move to the start and index 1 the segment itself, which makes up the 2 given to
  // the base class.
  PathIteratorSeg GetSegment(int index, double* coords) const override {
    if (index == 1) return _segment.GetSegment(coords);
    coords[0] = _segment.X1;
    coords[1] = _segment.Y1;
    return PathIteratorSeg::MoveTo;
  }

  const SegmentShape& _segment;
};

// The start, the control points and the end.
std::vector<Point2D> PointsOf(const SegmentShape& segment) {
  // Room for three points, the most a segment adds: a cubic's two control points and its end.
  double coords[6];
  const int count = PointCount(segment.GetSegment(coords));
  std::vector<Point2D> points{segment.GetP1()};
  for (int i = 0; i < count; ++i) points.emplace_back(coords[2 * i], coords[2 * i + 1]);
  return points;
}

Vector2D UnitNormal(const Point2D& from, const Point2D& to) {
  Vector2D v(from, to);
  v.Normalize();
  return v.Normal();
}

}  // namespace

Vector2D SegmentShape::GetN1() const {
  const auto points = PointsOf(*this);
  // For a line points[1] is the end, for a curve the first control point, towards which the curve
  // sets out.
  return UnitNormal(points[0], points[1]);
}

Vector2D SegmentShape::GetN2() const {
  const auto points = PointsOf(*this);
  return UnitNormal(points.end()[-2], points.end()[-1]);
}

void SegmentShape::MoveToVector(const Vector2D& vector) {
  SetP1(GetP1() + vector);
  SetCtrlP1(GetCtrlP1() + vector);
  SetCtrlP2(GetCtrlP2() + vector);
  SetP2(GetP2() + vector);
}

void SegmentShape::ApplyTransformation(const AffineTransform& transform) {
  SetP1(transform.Transform(GetP1()));
  SetCtrlP1(transform.Transform(GetCtrlP1()));
  SetCtrlP2(transform.Transform(GetCtrlP2()));
  SetP2(transform.Transform(GetP2()));
}

Rectangle2D SegmentShape::GetBounds() const {
  // Begins at the start point, not at the origin, so that (0, 0) doesn't get into the bounds.
  Rectangle2D bounds(X1, Y1, 0, 0);
  for (const Point2D& p : PointsOf(*this)) bounds.Add(p);
  return bounds;
}

std::unique_ptr<PathIterator> SegmentShape::GetPathIterator(const AffineTransform* at) const {
  double coords[6];
  const PathIteratorSeg kind = GetSegment(coords);
  const char* name = kind == PathIteratorSeg::LineTo   ? "line iterator"
                     : kind == PathIteratorSeg::QuadTo ? "quad iterator iterator"
                                                       : "cubic iterator iterator";
  return std::make_unique<SegmentIterator>(*this, name, at);
}

}  // namespace tessor::Geom2D
