#include "geometry/shapes/tools/ArcTools.h"

#include <cmath>
#include <numbers>

#include "geometry/shapes/CubicCurve2D.h"
#include "geometry/shapes/Rectangle2D.h"

namespace tessor::Geom2D::ShapeTools {

namespace {

// Whether both control points lie on one side of the chord, and the tangents at the ends meet above its middle.
bool IsSymmetric(const CubicCurve2D& cubic) {
  const Line2D chord(cubic.GetP1(), cubic.GetP2());
  if (chord.RelativeCCW(cubic.GetCtrlP1()) != chord.RelativeCCW(cubic.GetCtrlP2())) return false;
  const Point2D apex = Line2D(cubic.GetP1(), cubic.GetCtrlP1()).CalculateCrossPoint({cubic.GetP2(), cubic.GetCtrlP2()});
  return !apex.IsNaN() && chord.GetProjection(apex).DistanceSqr(chord.GetCenterPoint()) <= 1;
}

// The arc that leaves the start in the curve's direction, if the curve stays within 1 mm of it.
std::optional<Arc2D> ApproximateWithArc(const CubicCurve2D& cubic) {
  if (!IsSymmetric(cubic)) return std::nullopt;
  const Point2D behindStart = cubic.GetP1() - Vector2D(cubic.GetP1(), cubic.GetCtrlP1());
  const Arc2D arc = Arc2D::ConstructArcBy2Points(cubic.GetP1(), cubic.GetP2(), behindStart, false);
  CubicCurve2D left, right;
  cubic.Subdivide(left, right);
  if (!(arc.GetCenterPointOnArc().Distance(left.GetP2()) <= 1)) return std::nullopt;
  return arc;
}

// Whether nextArc goes on from `arc` along the same circle in the same direction.
bool CanAdjoinArcs(const Arc2D& arc, const Arc2D& nextArc) {
  return arc.Center().DistanceSqr(nextArc.Center()) <= 10 &&
         arc.GetEndPoint().DistanceSqr(nextArc.GetStartPoint()) < 1 && (arc.Extent < 0) == (nextArc.Extent < 0);
}

std::vector<Ref<Shape>> CombineArcs(const std::vector<Ref<Shape>>& shapes) {
  std::vector<Ref<Shape>> combined;
  for (const Ref<Shape>& shape : shapes) {
    const auto arc = As<Arc2D>(shape), previous = combined.empty() ? nullptr : As<Arc2D>(combined.back());
    if (arc && previous && CanAdjoinArcs(*previous, *arc)) {
      combined.back() = New<Arc2D>(*previous, previous->Start, previous->Extent + arc->Extent, Arc2DType::Open);
    } else {
      combined.push_back(shape);
    }
  }
  return combined;
}

}  // namespace

std::vector<Ref<Shape>> ApproximateCubicCurvesWithArcs(const std::vector<Ref<Shape>>& shapes) {
  std::vector<Ref<Shape>> approximated = shapes;
  for (Ref<Shape>& shape : approximated) {
    const auto cubic = As<CubicCurve2D>(shape);
    const auto arc = cubic ? ApproximateWithArc(*cubic) : std::nullopt;
    if (arc) shape = New<Arc2D>(*arc);
  }
  return CombineArcs(approximated);
}

namespace {

// Sets p1 and p2 to the points at `distance` on both sides of `middle` along a direction. For a positive distance p1
// has the larger x, or the larger y if the direction is upright.
void SetCrossings(const Point2D& middle, Vector2D direction, double distance, Point2D& p1, Point2D& p2) {
  direction.Normalize();
  const bool isVertical = std::abs(direction.X) < 1e-9;
  if ((isVertical ? direction.Y : direction.X) < 0) distance = -distance;
  p1 = middle + direction * distance;
  p2 = middle - direction * distance;
}

}  // namespace

void CalculateIntersectionPointsArcWithLine(const StreightLine2D& line, const Arc2D& arc, Point2D& p1, Point2D& p2) {
  p1 = p2 = Point2D::NaN();
  const Point2D center = arc.Center(), foot = line.Project(center);
  const double radius = std::abs(arc.Radius());
  // A line that misses the circle by up to 0.001 mm counts as a tangent.
  if (!(center.Distance(foot) <= radius + 0.001)) return;
  SetCrossings(foot, {line.P1, line.P2}, std::sqrt(std::abs(radius * radius - center.DistanceSqr(foot))), p1, p2);
}

void CalculateIntersectionPointsArc2D(const Arc2D& arc1, const Arc2D& arc2, Point2D& p1, Point2D& p2) {
  const Vector2D between(arc1.Center(), arc2.Center());
  const double radiusSqr = arc1.Radius() * arc1.Radius(), otherSqr = arc2.Radius() * arc2.Radius();
  // Where the common chord cuts the line between the centres.
  const double part = (between.LengthSqr() + radiusSqr - otherSqr) / (2 * between.LengthSqr());
  const Point2D middle = arc1.Center() + between * part;
  const double halfChord = std::sqrt(radiusSqr - part * part * between.LengthSqr());
  // If the centres have the same x or the same y, p1 is the crossing with the smaller coordinate.
  if (std::abs(between.Y) < 1e-6) return SetCrossings(middle, Vector2D::OrtY(), -halfChord, p1, p2);
  if (std::abs(between.X) < 1e-6) return SetCrossings(middle, Vector2D::OrtX(), -halfChord, p1, p2);
  SetCrossings(middle, between.Normal(), halfChord, p1, p2);
}

bool IsStraigthAngle(double angle) { return std::abs(std::remainder(angle, 90)) < 0.05 && std::abs(angle) < 360.05; }

bool IsNumberCloseTo(double value1, double value2, double eps) {
  auto sign = [](double value) { return (value > 0) - (value < 0); };
  return sign(value1) == sign(value2) && std::abs(value1) - std::abs(value2) < eps;
}

namespace {

// The angle between the lines, whichever way they run: from 0 to π/2.
double AngleBetween(const Line2D& line1, const Line2D& line2) {
  return std::abs(std::remainder(line1.GetVector(false).GetAngle(line2.GetVector(false)), std::numbers::pi));
}

}  // namespace

bool AreLinesParallel(const Line2D& line1, const Line2D& line2) { return AngleBetween(line1, line2) < 1e-5; }

bool AreLinesOrthogonal(const Line2D& line1, const Line2D& line2) {
  return std::numbers::pi / 2 - AngleBetween(line1, line2) < 1e-5;
}

double GetDistanceBetweenParallelLines(const Line2D& line1, const Line2D& line2) {
  const Point2D start = line1.GetP1(), across = line1.GetPerpendicularLineAtPoint(start).CalculateCrossPoint(line2);
  return across.IsNaN() ? std::numeric_limits<double>::quiet_NaN() : start.Distance(across);
}

double GetDistanceBetweenLinesWithBoundPoints(const Line2D& line1, const Line2D& line2) {
  const bool isFirstLonger = line1.LengthSqr() > line2.LengthSqr();
  const Line2D &longer = isFirstLonger ? line1 : line2, &shorter = isFirstLonger ? line2 : line1;
  const Point2D foot1 = longer.GetProjection(shorter.GetP1()), foot2 = longer.GetProjection(shorter.GetP2());
  if (longer.IsPointBelongToLine(foot1, 1e-5) || longer.IsPointBelongToLine(foot2, 1e-5))
    return foot1.Distance(shorter.GetP1());
  return std::min(line1.PtSegDist(line2.GetP1()), line1.PtSegDist(line2.GetP2()));
}

Line2D ExtendLineToFitRectangle(const Line2D& line, const Rectangle2D& fitBounds) {
  Point2D p1, p2;
  fitBounds.IntersectWithLine(line, p1, p2);
  return {p1, p2};
}

}  // namespace tessor::Geom2D::ShapeTools
