#include "geometry/shapes/tools/Splines.h"

#include <array>
#include <cmath>
#include <vector>

#include "geometry/StreightLine2D.h"
#include "geometry/shapes/CubicCurve2D.h"
#include "geometry/shapes/CurveMath.h"
#include "geometry/shapes/GeneralPath.h"
#include "geometry/shapes/Line2D.h"
#include "geometry/shapes/QuadCurve2D.h"

namespace tessor::Geom2D {

namespace {

// The coefficients of the x and the y of a segment, as SolveEqn takes them.
struct Polynomials {
  std::array<double, 4> X, Y;

  explicit Polynomials(const Line2D& c) : X{c.X1, c.X2 - c.X1}, Y{c.Y1, c.Y2 - c.Y1} {}
  explicit Polynomials(const QuadCurve2D& c)
      : X(CurveEquation(c.X1, c.CtrlX, c.X2)), Y(CurveEquation(c.Y1, c.CtrlY, c.Y2)) {}
  explicit Polynomials(const CubicCurve2D& c)
      : X(CurveEquation(c.X1, c.CtrlX1, c.CtrlX2, c.X2)), Y(CurveEquation(c.Y1, c.CtrlY1, c.CtrlY2, c.Y2)) {}

  Point2D At(double t) const { return {SolveEqn(X.data(), 3, t), SolveEqn(Y.data(), 3, t)}; }
  Vector2D DerivativeAt(double t) const {
    const auto derive = [t](const std::array<double, 4>& c) { return c[1] + t * (2 * c[2] + t * 3 * c[3]); };
    return {derive(X), derive(Y)};
  }
  double Integral() const { return IntegrateYdX(X, Y); }
};

// Approximates the parallel curve at `offset` by shifting the end points along their normals and keeping the tangents
// there. This is only accurate for a short curve.
QuadCurve2D ShifCurve(const QuadCurve2D& curve, double offset) {
  const Vector2D shift1 = curve.GetN1() * offset, shift2 = curve.GetN2() * offset;
  const Point2D control = curve.GetCtrlPt(), p1 = curve.GetP1() + shift1, p2 = curve.GetP2() + shift2;
  const StreightLine2D tangent1(p1, Vector2D(curve.GetP1(), control)), tangent2(p2, Vector2D(curve.GetP2(), control));
  Point2D crossing = tangent1.AbsoluteCross(tangent2);
  // The tangents of a straight curve don't cross.
  if (crossing.IsNaN()) crossing = control + (shift1 + shift2) * 0.5;
  return {p1, crossing, p2};
}

CubicCurve2D ShifCurve(const CubicCurve2D& curve, double offset) {
  const Point2D p1 = curve.GetP1() + curve.GetN1() * offset, p2 = curve.GetP2() + curve.GetN2() * offset;
  double scale = p1.Distance(p2) / curve.GetP1().Distance(curve.GetP2());
  // A curve that ends where it starts has a chord of length 0, which gives no scale.
  if (!std::isfinite(scale)) scale = 1;
  return {p1, p1 + Vector2D(curve.GetP1(), curve.GetCtrlP1()) * scale,
          p2 + Vector2D(curve.GetP2(), curve.GetCtrlP2()) * scale, p2};
}

double CalculateIntegral(const QuadCurve2D& curve) { return QuadSpline::CalculateIntegral(curve); }
double CalculateIntegral(const CubicCurve2D& curve) { return CubicSpline::CalculateIntegral(curve); }

// The area under the curve, with y counted from `origin`. Counted from 0 it would grow with y, and so would
// OutlineMaker's tolerance, which is a share of it: the same curve would get another outline in another place.
template <class Curve>
double IntegralFrom(const Point2D& origin, Curve curve) {
  curve.MoveToVector(-Vector2D(origin));
  return CalculateIntegral(curve);
}

// Builds the parallel of a curve at an offset. It halves the curve until offsetting the two halves gives nearly the
// same as offsetting the whole, and joins the offset pieces.
template <class Curve>
class OutlineMaker {
 public:
  OutlineMaker(double offset, double percentagePass, double diffPass)
      : _offset(offset), _percentagePass(percentagePass), _diffPass(diffPass) {}

  Ref<Shape> GetOutline(const Curve& curve) {
    AddPieces(curve, ShifCurve(curve, _offset), 0);
    if (_pieces.size() == 1) return New<Curve>(_pieces.front());
    auto path = New<GeneralPath>();
    for (const Curve& piece : _pieces) path->Append(piece, true);
    return path;
  }

 private:
  void AddPieces(const Curve& curve, const Curve& moved, int depth) {
    Curve left, right;
    curve.Subdivide(left, right);
    const Curve movedLeft = ShifCurve(left, _offset), movedRight = ShifCurve(right, _offset);
    const Point2D start = curve.GetP1();
    const double halves = IntegralFrom(start, movedLeft) + IntegralFrom(start, movedRight);
    const double difference = std::abs(halves - IntegralFrom(start, moved));
    constexpr int maxDepth = 10;
    // A difference of NaN counts as close, since halving further would not mend it.
    const bool isClose = !(difference > _diffPass && difference * 100 > _percentagePass * std::abs(halves));
    if (depth > maxDepth || isClose) {
      _pieces.push_back(moved);
      return;
    }
    AddPieces(left, movedLeft, depth + 1);
    AddPieces(right, movedRight, depth + 1);
  }

  double _offset, _percentagePass, _diffPass;
  std::vector<Curve> _pieces;
};

}  // namespace

Point2D LineSpline::GetPoint(const Line2D& line, double t) { return Polynomials(line).At(t); }
Vector2D LineSpline::GetDerivative(const Line2D& line, double t) { return Polynomials(line).DerivativeAt(t); }
double LineSpline::CalculateIntegral(const Line2D& line) { return (line.X2 - line.X1) * (line.Y2 + line.Y1) * 0.5; }

Line2D LineSpline::GetOutline(const Line2D& line, double offset) {
  Line2D moved = line;
  moved.Shift(line.GetNormal(true), offset);
  return moved;
}

Point2D QuadSpline::GetPoint(const QuadCurve2D& curve, double t) { return Polynomials(curve).At(t); }
Vector2D QuadSpline::GetDerivative(const QuadCurve2D& curve, double t) { return Polynomials(curve).DerivativeAt(t); }
double QuadSpline::CalculateIntegral(const QuadCurve2D& curve) { return Polynomials(curve).Integral(); }

Ref<Shape> QuadSpline::GetOutline(const QuadCurve2D& curve, double offset, double percentagePass, double diffPass) {
  return OutlineMaker<QuadCurve2D>(offset, percentagePass, diffPass).GetOutline(curve);
}

Point2D CubicSpline::GetPoint(const CubicCurve2D& curve, double t) { return Polynomials(curve).At(t); }
Vector2D CubicSpline::GetDerivative(const CubicCurve2D& curve, double t) { return Polynomials(curve).DerivativeAt(t); }
double CubicSpline::CalculateIntegral(const CubicCurve2D& curve) { return Polynomials(curve).Integral(); }

Ref<Shape> CubicSpline::GetOutline(const CubicCurve2D& curve, double offset, double percentagePass, double diffPass) {
  return OutlineMaker<CubicCurve2D>(offset, percentagePass, diffPass).GetOutline(curve);
}

}  // namespace tessor::Geom2D
