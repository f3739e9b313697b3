/*
 * Keeps an outline as two lists that run in step: the kinds of the segments, and their coordinates
 * end to end, where each kind tells how many of them belong to it. Constructors, drawing methods
 * and Append build the path through Add, which keeps the lists consistent and makes a MoveTo the
 * first segment. Transform and SetLastPointCoords change coordinates in place and leave the kinds
 * alone. The iterator reads both lists directly and copies neither the path nor the transform, so
 * both must outlive it.
 */
#include "geometry/shapes/GeneralPath.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "geometry/GeometryErrors.h"
#include "geometry/Line2DCollection.h"
#include "geometry/shapes/AffineTransform.h"
#include "geometry/shapes/Rectangle2D.h"

namespace tessor::Geom2D {

GeneralPath::GeneralPath(const Shape& shape) {
  auto path = shape.GetPathIterator(nullptr);
  _windingRule = path->GetWindingRule();
  Append(*path, false);
}

GeneralPath::GeneralPath(const Point2DCollection& points) : _windingRule(PathIteratorWindRule::EvenOdd) {
  if (points.empty()) return;
  MoveTo(points.front());
  for (size_t i = 1; i < points.size(); ++i) LineTo(points[i]);
  ClosePath();
}

GeneralPath::GeneralPath(const Line2DCollection& lines, bool splitToRings)
    : _windingRule(PathIteratorWindRule::EvenOdd) {
  Point2D start;
  for (const Line2D& line : lines) {
    // IsClosed also holds for an empty path, so this runs for the first line and after each closed
    // ring. Elsewhere only the end of a line is used.
    if (IsClosed()) MoveTo(start = line.GetP1());
    // The limit is a squared distance, about 0.003 units. The lines (0,0)-(1,0), (1,0)-(0,1),
    // (0,1)-(0,0) give a MoveTo, two LineTo and a Close: the last line adds no point, as the Close
    // draws it.
    if (splitToRings && line.GetP2().DistanceSqr(start) < 1e-5) {
      ClosePath();
    } else {
      LineTo(line.GetP2());
    }
  }
}

void GeneralPath::Add(PathIteratorSeg kind, const double* coords) {
  const double* end = coords + 2 * PointCount(kind);
  // One NaN drops the whole segment before either list is touched, so kinds and coordinates stay
  // in step.
  if (std::any_of(coords, end, [](double value) { return std::isnan(value); })) return;
  if (kind == PathIteratorSeg::MoveTo) {
    // A MoveTo straight after another replaces it: (1,1) then (2,2) leaves a single MoveTo at
    // (2,2).
    if (!IsEmpty() && _types.back() == kind) return SetLastPointCoords(coords[0], coords[1]);
  } else if (IsEmpty() || (kind == PathIteratorSeg::Close && IsClosed())) {
    return;
  }
  _types.push_back(kind);
  _coords.insert(_coords.end(), coords, end);
}

void GeneralPath::MoveTo(double x, double y) { Add(PathIteratorSeg::MoveTo, std::array{x, y}.data()); }
void GeneralPath::LineTo(double x, double y) { Add(PathIteratorSeg::LineTo, std::array{x, y}.data()); }
void GeneralPath::QuadTo(double x1, double y1, double x2, double y2) {
  Add(PathIteratorSeg::QuadTo, std::array{x1, y1, x2, y2}.data());
}
void GeneralPath::CurveTo(double x1, double y1, double x2, double y2, double x3, double y3) {
  Add(PathIteratorSeg::CubicTo, std::array{x1, y1, x2, y2, x3, y3}.data());
}
void GeneralPath::ClosePath() { Add(PathIteratorSeg::Close, nullptr); }

void GeneralPath::Append(const Shape& shape, bool connect) { Append(*shape.GetPathIterator(nullptr), connect); }

void GeneralPath::Append(PathIterator& path, bool connect) {
  // Connecting concerns the first segment only; a later MoveTo starts a subpath of its own.
  for (; !path.IsDone(); path.Next(), connect = false) {
    double coords[6];
    const PathIteratorSeg kind = path.CurrentSegment(coords);
    if (kind != PathIteratorSeg::MoveTo || !connect || IsEmpty()) {
      Add(kind, coords);
    } else if (IsClosed() || GetCurrentPoint() != Point2D(coords[0], coords[1])) {
      LineTo(coords[0], coords[1]);
    }
  }
}

void GeneralPath::Reset() {
  _types.clear();
  _coords.clear();
}

// After a Close segment, the current point is the start of the subpath that was closed.
size_t GeneralPath::IndexOfCurrentPoint() const {
  size_t end = _coords.size();
  // The path must not be empty. For MoveTo, LineTo, LineTo, Close there are 6 coordinates;
  // stepping back over both lines leaves 2, so the result is 0, the MoveTo's x. The loop ends
  // because the first segment is a MoveTo.
  if (_types.back() == PathIteratorSeg::Close)
    for (size_t i = _types.size() - 1; _types[i] != PathIteratorSeg::MoveTo; --i) end -= 2 * PointCount(_types[i]);
  return end - 2;
}

Point2D GeneralPath::GetCurrentPoint() const {
  if (IsEmpty()) return Point2D::Zero();
  size_t i = IndexOfCurrentPoint();
  return {_coords[i], _coords[i + 1]};
}

Point2D GeneralPath::GetFirstPoint() const { return IsEmpty() ? Point2D::NaN() : Point2D(_coords[0], _coords[1]); }

void GeneralPath::SetLastPointCoords(double x, double y) {
  if (IsEmpty()) return;
  // After a Close this is the MoveTo of the closed subpath, so its start is what moves.
  size_t i = IndexOfCurrentPoint();
  _coords[i] = x;
  _coords[i + 1] = y;
}

Rectangle2D GeneralPath::GetBounds() const {
  if (IsEmpty()) return {};
  // Starting from the first point instead of an empty rectangle keeps the origin out of the
  // bounds.
  Rectangle2D bounds(_coords[0], _coords[1], 0, 0);
  for (size_t i = 2; i < _coords.size(); i += 2) bounds.Add(_coords[i], _coords[i + 1]);
  return bounds;
}

Rectangle2D GeneralPath::GetLinearizedBounds() const { return GetLinearizedShape(nullptr, 1).GetBounds(); }

namespace {

class GeneralPathIterator : public PathIterator {
 public:
  GeneralPathIterator(const GeneralPath& path, const AffineTransform* transform) : _path(path), _transform(transform) {}

  PathIteratorWindRule GetWindingRule() const override { return _path.GetWindingRule(); }
  bool IsDone() const override { return _type >= _path.GetPointTypes().size(); }
  // Both positions advance together, so _coord is the first coordinate of segment _type. The kind
  // is read without a check, so Next must not be called once IsDone holds.
  void Next() override { _coord += 2 * PointCount(_path.GetPointTypes()[_type++]); }
  PathIteratorSeg CurrentSegment(double* coords) const override {
    if (IsDone()) throw NoSuchElementException("path iterator out of bounds");
    const PathIteratorSeg kind = _path.GetPointTypes()[_type];
    const double* source = _path.GetPointCoords().data() + _coord;
    if (_transform) {
      _transform->Transform(source, coords, PointCount(kind));
    } else {
      std::copy_n(source, 2 * PointCount(kind), coords);
    }
    return kind;
  }

 private:
  const GeneralPath& _path;
  const AffineTransform* _transform;
  size_t _type = 0, _coord = 0;
};

}  // namespace

std::unique_ptr<PathIterator> GeneralPath::GetPathIterator(const AffineTransform* at) const {
  return std::make_unique<GeneralPathIterator>(*this, at);
}

GeneralPath GeneralPath::GetLinearizedShape(const AffineTransform* transform, double linearisationCoeff) const {
  if (linearisationCoeff <= 0) throw ArgumentOutOfRangeError("linearisationCoeff");
  GeneralPath lines;
  lines.Append(*Shape::GetPathIterator(transform, linearisationCoeff), false);
  return lines;
}

void GeneralPath::Transform(const AffineTransform& at) {
  // Control points are mapped like the others, since an affine map of a Bézier curve is the curve
  // of its mapped points.
  at.Transform(_coords.data(), _coords.data(), static_cast<int>(_coords.size() / 2));
}

GeneralPath GeneralPath::CreateTransformedShape(const AffineTransform& at) const {
  GeneralPath moved = *this;
  moved.Transform(at);
  return moved;
}

void GeneralPath::Normalize() {
  Rectangle2D bounds = GetBounds();
  // Bounds starting at (3, -2) give a shift of (-3, 2). Control points count towards them, so a
  // curve itself may end up clear of the axes.
  Transform(AffineTransform::GetTranslateInstance(-bounds.X, -bounds.Y));
}

std::string GeneralPath::ToString() const { return "GeneralPath; Bounds: " + GetBounds().ToString(); }

}  // namespace tessor::Geom2D
