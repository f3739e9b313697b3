#include "math/curves/Bezier.h"

#include <algorithm>
#include <cmath>

namespace tessor {

std::pair<Ref<const IBezier>, Ref<const IBezier>> IBezier::Subdivide(float t, float overlap) const {
  std::vector<Float2> upTo, from;
  for (const auto& row : NBezier::DoCasteljau(_points, t + overlap)) upTo.push_back(row.front());
  for (const auto& row : NBezier::DoCasteljau(_points, t - overlap)) from.insert(from.begin(), row.back());
  return {Bezier::Make(upTo), Bezier::Make(from)};
}

Float2 Bezier3::CalculatePoint(float t) const {
  const float s = 1 - t;
  return _points[0] * (s * s * s) + _points[1] * (3 * s * s * t) + _points[2] * (3 * s * t * t) +
         _points[3] * (t * t * t);
}

Float2 Bezier3::CalculateTangent(float t) const {
  const float s = 1 - t;
  return ((_points[1] - _points[0]) * (s * s) + (_points[2] - _points[1]) * (2 * s * t) +
          (_points[3] - _points[2]) * (t * t))
      .Normalize();
}

NBezier::NBezier(std::vector<Float2> points, float parallel) : IBezier(std::move(points)), Parallel(parallel) {
  if (_points.empty()) throw ArgumentError("A curve needs a control point.", "points");
}

Float2 NBezier::CalculateTangent(float t) const {
  if (Order() == 0) throw InvalidOperationError("Tangent not defined for curve of order 0.");
  // The curve touches the last line between points that is left.
  const std::vector<Float2> last = DoCasteljau(_points, t)[Order() - 1];
  return (last[1] - last[0]).Normalize();
}

float NBezier::CalculateLength(float precision) const {
  if (!(precision > 0)) throw ArgumentOutOfRangeError("precision");
  if (Order() == 0) return 0;
  auto pointAt = [&](float t) {
    // An end that is its own control point has no tangent, but the curve next to it has.
    return CalculatePoint(t) + CalculateTangent(std::clamp(t, 1e-3f, 1 - 1e-3f)).CcwOrt() * Parallel;
  };
  const int steps = (int)std::ceil(1 / std::clamp(precision, 1e-6f, 1.0f));
  double length = 0;
  Float2 previous = pointAt(0);
  for (int i = 1; i <= steps; ++i) {
    const Float2 point = pointAt((float)i / (float)steps);
    length += point.DistanceTo(std::exchange(previous, point));
  }
  return (float)length;
}

std::vector<std::vector<Float2>> NBezier::DoCasteljau(std::span<const Float2> points, float t) {
  std::vector<std::vector<Float2>> rows{{points.begin(), points.end()}};
  while (rows.back().size() > 1) {
    const std::vector<Float2>& above = rows.back();
    std::vector<Float2> row;
    for (size_t i = 1; i < above.size(); ++i) row.push_back(Float2::Lerp(above[i - 1], above[i], t));
    rows.push_back(std::move(row));
  }
  return rows;
}

Ref<const IBezier> Bezier::Make(const std::vector<Float2>& points) {
  if (points.size() == 2) return New<Bezier1>(points[0], points[1]);
  if (points.size() == 4) return New<Bezier3>(points[0], points[3], points[1], points[2]);
  return New<NBezier>(points);
}

std::vector<Ref<const IBezier>> Bezier::MakePolygon(std::span<const Float2> points) {
  std::vector<Ref<const IBezier>> sides;
  for (size_t i = 0; i < points.size(); ++i)
    sides.push_back(Make({points[i > 0 ? i - 1 : points.size() - 1], points[i]}));
  return sides;
}

std::string Bezier::ToSourceConstruction(const IBezier& bezier) {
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
