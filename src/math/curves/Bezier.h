#pragma once
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "math/primitives/BoundingBoxN.h"
#include "utility/Ref.h"

namespace tessor {

// A Bézier curve of the plane. Its parameter runs from 0 at the first control point to 1 at the last one. Curves never
// change, so that areas share them.
// Not used by the planner.
class IBezier {
 public:
  virtual ~IBezier() = default;

  virtual Float2 CalculatePoint(float t) const = 0;
  // The direction in which the curve runs, of length 1.
  virtual Float2 CalculateTangent(float t) const = 0;

  const std::vector<Float2>& GetControlPoints() const { return _points; }
  int ControlPointsCount() const { return (int)_points.size(); }
  // The box around the control points, which also holds the curve.
  BoundingBoxN<Float2> GetBounds() const { return BoundingBoxN<Float2>::FromPoints(_points); }
  // The curves over [0, t + overlap] and [t - overlap, 1].
  std::pair<Ref<const IBezier>, Ref<const IBezier>> Subdivide(float t, float overlap = 0) const;

 protected:
  explicit IBezier(std::vector<Float2> points) : _points(std::move(points)) {}

  std::vector<Float2> _points;
};

// A straight piece.
class Bezier1 : public IBezier {
 public:
  Bezier1(const Float2& point1, const Float2& point2) : IBezier({point1, point2}) {}
  Float2 CalculatePoint(float t) const override { return Float2::Lerp(_points[0], _points[1], t); }
  Float2 CalculateTangent(float) const override { return (_points[1] - _points[0]).Normalize(); }
  std::string ToString() const { return _points[0].ToString() + " ; " + _points[1].ToString(); }
};

class NBezier;

// A cubic curve.
class Bezier3 : public IBezier {
 public:
  // Mind the order: both ends come first.
  Bezier3(const Float2& start, const Float2& end, const Float2& control1, const Float2& control2)
      : IBezier({start, control1, control2, end}) {}
  Float2 CalculatePoint(float t) const override;
  Float2 CalculateTangent(float t) const override;
  NBezier ToNBezier() const;
};

// A curve of any order.
class NBezier : public IBezier {
 public:
  // CalculateLength measures along a curve that runs this far to the right of this one, with y up.
  float Parallel;

  explicit NBezier(std::vector<Float2> points, float parallel = 0);
  int Order() const { return ControlPointsCount() - 1; }
  Float2 CalculatePoint(float t) const override { return DoCasteljau(_points, t).back()[0]; }
  Float2 CalculateTangent(float t) const override;
  // The length along chords, none of which spans more of the parameter than `precision`.
  float CalculateLength(float precision) const { return CalculateLength(_points, precision, Parallel); }
  using IBezier::Subdivide;
  // The curve up to t if `first` is set, else the curve from t on.
  NBezier Subdivide(float t, bool first) const { return NBezier(Subdivide(_points, t, first)); }
  std::string ToString() const;

  // Static forms of CalculatePoint, CalculateLength and Subdivide, for a bare list of control points.
  using Points = std::vector<Float2>;
  static Float2 CalculatePoint(const Points& points, float t, float parallel = 0);
  static float CalculateLength(const Points& points, float precision, float parallel = 0);
  static Points Subdivide(const Points& points, float t, bool first);
  static std::pair<Points, Points> Subdivide(const Points& points, float t, float overlap);

  // The rows of de Casteljau's algorithm: each interpolates at t between the neighbouring points of the row before, and
  // the last one is the curve's point at t. The first points of all rows are the controls of the curve up to t, the
  // last points those of the rest, from its end.
  static std::vector<std::vector<Float2>> DoCasteljau(std::span<const Float2> points, float t);
};

namespace Bezier {

// Makes the kind of curve that fits the number of control points.
Ref<const IBezier> Make(const std::vector<Float2>& points);
// Make1 makes a line, Make3 a cubic curve and MakeN a curve of any order. Surplus control points are ignored.
Ref<const IBezier> Make1(const std::vector<Float2>& points);
Ref<const IBezier> Make3(const std::vector<Float2>& points);
Ref<const IBezier> MakeN(const std::vector<Float2>& points);
// The sides of a polygon. The first is the one that closes it.
std::vector<Ref<const IBezier>> MakePolygon(std::span<const Float2> points);

// Source text that makes exactly these curves again.
std::string ToSourceConstruction(const IBezier& bezier);
std::string ToSourceConstruction(std::span<const Ref<const IBezier>> beziers);

}  // namespace Bezier
}  // namespace tessor
