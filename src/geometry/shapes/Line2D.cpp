/*
 * Measures, compares and moves a straight segment given by its two ends. Distances, sides and
 * crossings of segments are worked out by the free functions of the same names, which take bare
 * coordinates. The tests for direction share RunsAlong, and GetVector supplies the direction for
 * these and for Enlarge and CalculateCrossPoint.
 */
#include "geometry/shapes/Line2D.h"

#include <numbers>
#include <utility>

#include "geometry/StreightLine2D.h"
#include "geometry/shapes/AffineTransform.h"
#include "geometry/shapes/CurveMath.h"
#include "geometry/shapes/Rectangle2D.h"
#include "utility/NumberText.h"

namespace tessor::Geom2D {

namespace {

// Whether the line runs along the axis, in either direction, within a tolerance in radians.
bool RunsAlong(const Line2D& line, const Vector2D& axis, double tolerance) {
  double angle = std::abs(line.GetVector(false).GetAngle(axis));
  // An angle near pi is the same axis run backwards: the vector (-1, 0.005) lies at about 3.137,
  // above pi - 0.01, and so counts as horizontal.
  return angle < tolerance || angle > std::numbers::pi - tolerance;
}

}  // namespace

Vector2D Line2D::GetVector(bool normalize) const {
  Vector2D v(GetP1(), GetP2());
  if (normalize) v.Normalize();
  return v;
}

Line2D Line2D::GetPerpendicularLineAtPoint(const Point2D& point) const { return {point, GetNormal(false)}; }

bool Line2D::IsNaN() const { return std::isnan(X1) || std::isnan(X2) || std::isnan(Y1) || std::isnan(Y2); }

bool Line2D::IsHorizontal() const { return RunsAlong(*this, Vector2D::OrtX(), 0.01); }

bool Line2D::IsVertical() const { return RunsAlong(*this, Vector2D::OrtY(), 0.01); }

bool Line2D::IsOrthogonal() const {
  return RunsAlong(*this, Vector2D::OrtX(), 1e-5) || RunsAlong(*this, Vector2D::OrtY(), 1e-5);
}

bool Line2D::Equals(const Line2D& line) const {
  return GetP1().DistanceSqr(line.GetP1()) < 1e-5 && GetP2().DistanceSqr(line.GetP2()) < 1e-5;
}

double Line2D::PtSegDistSq(const Point2D& pt) const { return Geom2D::PtSegDistSq(X1, Y1, X2, Y2, pt.X, pt.Y); }
double Line2D::PtSegDist(const Point2D& pt) const { return Geom2D::PtSegDist(X1, Y1, X2, Y2, pt.X, pt.Y); }
double Line2D::PtLineDistSq(const Point2D& pt) const { return Geom2D::PtLineDistSq(X1, Y1, X2, Y2, pt.X, pt.Y); }
double Line2D::PtLineDist(const Point2D& pt) const { return Geom2D::PtLineDist(X1, Y1, X2, Y2, pt.X, pt.Y); }
int Line2D::RelativeCCW(const Point2D& p) const { return Geom2D::RelativeCCW(X1, Y1, X2, Y2, p.X, p.Y); }

bool Line2D::IsPointBelongToLine(const Point2D& point, double eps) const {
  // The NaN test has to come first, because a NaN distance is not greater than eps and would pass.
  // As eps is squared, the default 0.01 reaches 0.1 units.
  return !point.IsNaN() && !(PtSegDistSq(point) > eps);
}

bool Line2D::IntersectsLine(const Line2D& l) const {
  return Geom2D::LinesIntersect(l.X1, l.Y1, l.X2, l.Y2, X1, Y1, X2, Y2);
}

Point2D Line2D::CalculateCrossPoint(const Line2D& line) const {
  const Vector2D normal = GetNormal(false), across = line.GetVector(false);
  // The normal's length and sign cancel out in the division. For (0,0)-(2,0) and the line
  // (1,-1)-(1,1) the factor is 0.5, half way along that line, which gives (1,0).
  return line.GetP1() + across * (normal * (GetP1() - line.GetP1()) / (normal * across));
}

Point2D Line2D::GetProjection(const Point2D& p) const { return StreightLine2D(GetP1(), GetP2()).Project(p); }

void Line2D::Inverse() {
  std::swap(X1, X2);
  std::swap(Y1, Y2);
}

void Line2D::Enlarge(double enlargeDistance) {
  // The step is taken once, before either end moves, and applies to each end: (0,0)-(3,4) enlarged
  // by 5 becomes (-3,-4)-(6,8). A negative distance shortens the line.
  const Vector2D step = GetVector(true) * enlargeDistance;
  SetP1(GetP1() - step);
  SetP2(GetP2() + step);
}

Line2D Line2D::GetEnlargedLine(double distance) const {
  Line2D line = *this;
  line.Enlarge(distance);
  return line;
}

Line2D Line2D::Transform(const AffineTransform& at) const { return {at.Transform(GetP1()), at.Transform(GetP2())}; }

bool Line2D::Intersects(double x, double y, double w, double h) const {
  return Rectangle2D(x, y, w, h).IntersectsLine(*this);
}

PathIteratorSeg Line2D::GetSegment(double* coords) const {
  // The start is left out, as a path segment begins where the one before it ended.
  coords[0] = X2;
  coords[1] = Y2;
  return PathIteratorSeg::LineTo;
}

std::string Line2D::ToString() const {
  auto text = [](double value) { return NumberText::General(value, 15); };
  return "(" + text(X1) + "; " + text(Y1) + " -> " + text(X2) + ";" + text(Y2) + ")";
}

}  // namespace tessor::Geom2D
