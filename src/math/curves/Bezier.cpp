/*
 * Evaluates, measures and splits Bézier curves given by their control points. DoCasteljau carries
 * the general case: its rows supply the point, the tangent and both parts of a split, while cubic
 * curves use closed formulas for point and tangent. Splitting keeps the number of control points,
 * and IBezier::Subdivide passes the parts to Bezier::Make, which chooses the class by that number.
 */
#include "math/curves/Bezier.h"

#include <algorithm>
#include <cmath>

namespace tessor {

std::pair<Ref<const IBezier>, Ref<const IBezier>> IBezier::Subdivide(float t, float overlap) const {
  const auto [upTo, from] = NBezier::Subdivide(_points, t, overlap);
  return {Bezier::Make(upTo), Bezier::Make(from)};
}

Float2 Bezier3::CalculatePoint(float t) const {
  const float s = 1 - t;
  return _points[0] * (s * s * s) + _points[1] * (3 * s * s * t) + _points[2] * (3 * s * t * t) +
         _points[3] * (t * t * t);
}

Float2 Bezier3::CalculateTangent(float t) const {
  const float s = 1 - t;
  // The derivative's common factor 3 is left out, since normalizing would cancel it.
  return ((_points[1] - _points[0]) * (s * s) + (_points[2] - _points[1]) * (2 * s * t) +
          (_points[3] - _points[2]) * (t * t))
      .Normalize();
}

NBezier Bezier3::ToNBezier() const { return NBezier(_points); }

NBezier::NBezier(std::vector<Float2> points, float parallel) : IBezier(std::move(points)), Parallel(parallel) {
  // At least one point keeps Order() from going negative and gives the last row of DoCasteljau the
  // element that CalculatePoint reads.
  if (_points.empty()) throw ArgumentError("A curve needs a control point.", "points");
}

Float2 NBezier::CalculateTangent(float t) const {
  if (Order() == 0) throw InvalidOperationError("Tangent not defined for curve of order 0.");
  // The last row but one of de Casteljau's scheme has two points, and the line between them is the tangent at t.
  const std::vector<Float2> last = DoCasteljau(_points, t)[Order() - 1];
  return (last[1] - last[0]).Normalize();
}

std::string NBezier::ToString() const {
  std::string text;
  for (const Float2& point : _points) text += point.ToString();
  return text;
}

Float2 NBezier::CalculatePoint(const Points& points, float t, float parallel) {
  const NBezier curve(points);
  // The order test comes before the tangent is asked for, because CalculateTangent throws for a
  // single point.
  if (parallel == 0 || curve.Order() == 0) return curve.CalculatePoint(t);
  // An end that is its own control point has no tangent, but the curve next to it has.
  return curve.CalculatePoint(t) + curve.CalculateTangent(std::clamp(t, 1e-3f, 1 - 1e-3f)).CcwOrt() * parallel;
}

float NBezier::CalculateLength(const Points& points, float precision, float parallel) {
  if (!(precision > 0)) throw ArgumentOutOfRangeError("precision");
  // Rounding up keeps each step within the precision: 0.3 gives 4 steps of 0.25. The clamp limits
  // the work to about a million steps and ensures at least one.
  const int steps = (int)std::ceil(1 / std::clamp(precision, 1e-6f, 1.0f));
  double length = 0;
  Float2 previous = CalculatePoint(points, 0, parallel);
  for (int i = 1; i <= steps; ++i) {
    const Float2 point = CalculatePoint(points, (float)i / (float)steps, parallel);
    length += point.DistanceTo(std::exchange(previous, point));
  }
  return (float)length;
}

NBezier::Points NBezier::Subdivide(const Points& points, float t, bool first) {
  if (points.empty()) throw IndexOutOfRangeError();
  Points part;
  // For the points 0 and 4 at t = 0.25 the rows are {0, 4} and {1}. The fronts give 0, 1; the
  // backs give 4, 1, which run from the end and are therefore reversed to 1, 4.
  for (const Points& row : DoCasteljau(points, t)) part.push_back(first ? row.front() : row.back());
  if (!first) std::reverse(part.begin(), part.end());
  return part;
}

std::pair<NBezier::Points, NBezier::Points> NBezier::Subdivide(const Points& points, float t, float overlap) {
  // With t = 0.5 and an overlap of 0.1, the first part ends at 0.6 and the second starts at 0.4.
  return {Subdivide(points, t + overlap, true), Subdivide(points, t - overlap, false)};
}

std::vector<std::vector<Float2>> NBezier::DoCasteljau(std::span<const Float2> points, float t) {
  std::vector<std::vector<Float2>> rows{{points.begin(), points.end()}};
  while (rows.back().size() > 1) {
    const std::vector<Float2>& above = rows.back();
    std::vector<Float2> row;
    for (size_t i = 1; i < above.size(); ++i) row.push_back(Float2::Lerp(above[i - 1], above[i], t));
    // Adding a row may move the others in memory, so `above` must not be used after this; the next
    // pass fetches it again.
    rows.push_back(std::move(row));
  }
  return rows;
}

Ref<const IBezier> Bezier::Make(const std::vector<Float2>& points) {
  return points.size() == 2 ? Make1(points) : points.size() == 4 ? Make3(points) : MakeN(points);
}

Ref<const IBezier> Bezier::Make1(const std::vector<Float2>& points) {
  if (points.size() < 2) throw IndexOutOfRangeError();
  return New<Bezier1>(points[0], points[1]);
}

Ref<const IBezier> Bezier::Make3(const std::vector<Float2>& points) {
  if (points.size() < 4) throw IndexOutOfRangeError();
  // The constructor wants both ends before the controls, hence 0, 3, 1, 2.
  return New<Bezier3>(points[0], points[3], points[1], points[2]);
}

Ref<const IBezier> Bezier::MakeN(const std::vector<Float2>& points) { return New<NBezier>(points); }

std::vector<Ref<const IBezier>> Bezier::MakePolygon(std::span<const Float2> points) {
  std::vector<Ref<const IBezier>> sides;
  sides.reserve(points.size());
  // Side i ends at point i, so points A, B, C give CA, AB, BC. No points give no sides.
  for (size_t i = 0; i < points.size(); ++i)
    sides.push_back(Make({points[i > 0 ? i - 1 : points.size() - 1], points[i]}));
  return sides;
}

std::string Bezier::ToSourceConstruction(const IBezier& bezier) {
  // The class decides, not the number of points: an NBezier with two points is written as MakeN,
  // so that running the text yields an NBezier again.
  const bool isLine = dynamic_cast<const Bezier1*>(&bezier), isCubic = dynamic_cast<const Bezier3*>(&bezier);
  std::string text = std::string("Bezier.Make") + (isLine ? '1' : isCubic ? '3' : 'N') + "(new []{";
  for (const Float2& point : bezier.GetControlPoints()) text += point.ConstructionString() + ", ";
  return text + "})";
}

std::string Bezier::ToSourceConstruction(std::span<const Ref<const IBezier>> beziers) {
  std::string text = "new []{";
  for (const auto& bezier : beziers) text += ToSourceConstruction(*bezier) + ", ";
  return text + "}";
}

}  // namespace tessor
