/*
 * Answers questions about endless lines in the plane: sides, slopes, crossings and the part within
 * a rectangle. Comparing and intersecting lines goes through GetABCForm, which has a form for
 * horizontal lines too, where a single formula would divide by 0. The rectangle functions work
 * from the start and direction instead, and treat exactly vertical and horizontal lines apart from
 * slanted ones.
 */
#include "math/primitives/LineExtensions.h"

#include <algorithm>

#include "math/primitives/BoundingBoxN.h"
#include "math/vectors/Angle.h"
#include "math/vectors/VectorExtensions.h"

namespace tessor {
namespace {

using Line = LineN<Float2>;

bool AreParallel(const ABCForm& f, const ABCForm& g, float epsilon) {
  // This is the cross product of the two coefficient pairs, which is 0 when they are proportional.
  return std::abs(f.A * g.B - f.B * g.A) <= epsilon;
}

// The points at which a slanted line crosses the left, right, lower and upper side of the rectangle. Each has its
// side's own x or y, so that rounding can't put it beside the rectangle; beyond a corner it may lie by epsilon.
std::vector<Float2> GetCrossings(const Line& line, const BoundingBoxN<Float2>& rectangle, float epsilon) {
  const Float2 &min = rectangle.Minimum, &max = rectangle.Maximum, &start = line.Start;
  // The caller must have dealt with vertical and horizontal lines: this divides by the direction's
  // x, and atY divides by the slope.
  const double slope = double(line.Direction.Y) / line.Direction.X;
  const auto atX = [&](float x) { return Float2(x, float(start.Y + (double(x) - start.X) * slope)); };
  const auto atY = [&](float y) { return Float2(float(start.X + (double(y) - start.Y) / slope), y); };
  std::vector<Float2> crossings;
  for (const Float2& crossing : {atX(min.X), atX(max.X), atY(min.Y), atY(max.Y)}) {
    // A crossing beyond the side is moved to the nearest corner, and is kept only if that moved it
    // by no more than epsilon.
    const Float2 onSide(std::clamp(crossing.X, min.X, max.X), std::clamp(crossing.Y, min.Y, max.Y));
    if (onSide.EpsilonEquals(crossing, epsilon)) crossings.push_back(onSide);
  }
  return crossings;
}

}  // namespace

// Near a quarter turn, the direction is taken from a table, because a rounded cosine or sine would
// leave a tiny component where GetRectangleIntersection looks for exactly 0. The tolerance is in
// degrees, like the angle it is compared with.
template <>
Line Line::FromAngleAndPoint(const Angle& angle, const Float2& point) {
  constexpr float aMillionthRadian = 5.7295776e-5f;
  static const struct {
    float Degrees;
    Float2 Direction;
  } exact[] = {{90, {0, 1}}, {-90, {0, -1}}, {180, {-1, 0}}, {-180, {-1, 0}}};
  for (const auto& [degrees, direction] : exact)
    if (std::abs(angle.ToDegrees() - degrees) <= aMillionthRadian) return {point, direction};
  return {point, Float2::FromPolarCoordinates(angle, 1)};
}

LineSide GetLineSide(const Line& line, const Float2& point) {
  float cross = Float2::ScalarCross(point - line.Start, line.SecondPoint - line.Start);
  // There is no tolerance: OnTheLine needs a cross product of exactly 0. A NaN point ends up there
  // too.
  return cross < 0 ? LineSide::Down : cross > 0 ? LineSide::Up : LineSide::OnTheLine;
}

Line Shift(const Line& line, float by) { return line.Shift(line.Direction.CcwOrt() * by); }

Angle GetIntercept(const Line& line) { return line.Direction.GetPolarAngle(); }

float GetSlope(const Line& line) { return (line.SecondPoint.Y - line.Start.Y) / (line.SecondPoint.X - line.Start.X); }

float GetYIntercept(const Line& line) { return line.SecondPoint.Y - GetSlope(line) * line.SecondPoint.X; }

// Abs makes lines that point up and down equal.
bool IsVertical(const Line& line, float epsilon) { return line.Direction.Abs().EpsilonEquals({0, 1}, epsilon); }

bool IsHorizontal(const Line& line, float epsilon) { return line.Direction.Abs().EpsilonEquals({1, 0}, epsilon); }

ABCForm GetABCForm(const Line& line) {
  const Float2 &start = line.Start, &direction = line.Direction;
  // Divides by the larger component for a nearly horizontal line, and by y otherwise. A line
  // through (1, 2) in direction (0.6, 0.8) gives A = -1, B = 0.75 and C = 0.75 * 2 - 1 = 0.5.
  if (std::abs(direction.Y) < 1e-9f) {
    float a = direction.Y / direction.X;
    return {a, -1, a * start.X - start.Y};
  }
  float b = direction.X / direction.Y;
  return {-1, b, b * start.Y - start.X};
}

bool IsParallelTo2(const Line& line, const Line& other, float epsilon) {
  return AreParallel(GetABCForm(line), GetABCForm(other), epsilon);
}

bool IsSameAs2(const Line& line, const Line& other, float epsilon) {
  ABCForm f = GetABCForm(line), g = GetABCForm(other);
  // Two forms describe the same line if all three coefficients are proportional, so each pair of
  // them is compared crosswise.
  return AreParallel(f, g, epsilon) && std::abs(f.A * g.C - g.A * f.C) <= epsilon &&
         std::abs(f.B * g.C - g.B * f.C) <= epsilon;
}

float DistanceTo(const Line& line, const Float2& point) { return point.DistanceTo(line.GetNearestPoint(point)); }

std::optional<Float2> TryGetIntersection(const Line& line, const Line& other, float epsilon) {
  // Both directions have length 1, so the cross product is the sine of the angle. The test for
  // coinciding lines is exact, so parallel lines a hair apart give nullopt.
  if (std::abs(Float2::ScalarCross(line.Direction, other.Direction)) <= epsilon) {
    bool coincide = GetLineSide(line, other.Start) == LineSide::OnTheLine &&
                    GetLineSide(line, other.SecondPoint) == LineSide::OnTheLine;
    return coincide ? std::optional(other.Start) : std::nullopt;
  }
  ABCForm f = GetABCForm(line), g = GetABCForm(other);
  // Cramer's rule. The lines x = 3, as (-1, 0, -3), and y = 2, as (0, -1, -2), give -3 / -1 = 3
  // and 2 / 1 = 2.
  Float2 crossing((f.B * g.C - g.B * f.C) / (f.B * g.A - g.B * f.A), (g.C * f.A - f.C * g.A) / (g.B * f.A - f.B * g.A));
  if (!std::isfinite(crossing.X) || !std::isfinite(crossing.Y)) throw UnknownAlgorithmProblemException();
  return crossing;
}

Float2 GetIntersection(const Line& line, const Line& other, float epsilon) {
  auto crossing = TryGetIntersection(line, other, epsilon);
  if (!crossing) throw UnknownAlgorithmProblemException();
  return *crossing;
}

std::optional<LineSegment> GetRectangleIntersection(const Line& line, const BoundingBoxN<Float2>& rectangle,
                                                    float epsilon) {
  const Float2 &min = rectangle.Minimum, &max = rectangle.Maximum, &start = line.Start;
  // A line along the rectangle's edge counts as within. The segment runs from the lower to the
  // higher coordinate, whichever way the line points.
  if (line.Direction.X == 0) {
    if (!(start.X >= min.X && start.X <= max.X)) return std::nullopt;
    return LineSegment({start.X, min.Y}, {start.X, max.Y});
  }
  if (line.Direction.Y == 0) {
    if (!(start.Y >= min.Y && start.Y <= max.Y)) return std::nullopt;
    return LineSegment({min.X, start.Y}, {max.X, start.Y});
  }
  std::vector<Float2> crossings = GetCrossings(line, rectangle, epsilon);
  if (crossings.size() < 2) return std::nullopt;
  // A line through a corner crosses two sides there.
  const Float2 first = crossings.front();
  // The diagonal of a square therefore yields four crossings, two at each end. The one farthest
  // from the first is the other end, where simply taking the second could give the same corner
  // twice.
  return LineSegment(first, std::ranges::max(crossings, {}, [&](const Float2& end) { return first.DistanceTo(end); }));
}

bool IntersectsRectangle(const Line& line, const BoundingBoxN<Float2>& rectangle, float epsilon) {
  return GetRectangleIntersection(line, rectangle, epsilon).has_value();
}

void SortAlongLine(std::vector<Float2>& points, const Line& line) {
  auto position = [&](const Float2& point) {
    float t = line.TForPoint(point, 1e-5f);
    // NaN would break the strict ordering that std::sort requires, so such points go to the front.
    // Points with equal projections end up in no particular order.
    return std::isnan(t) ? -std::numeric_limits<float>::infinity() : t;
  };
  std::sort(points.begin(), points.end(), [&](const Float2& a, const Float2& b) { return position(a) < position(b); });
}

}  // namespace tessor
