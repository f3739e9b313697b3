/*
 * Builds and measures rectangles on a plan that are kept as a least and a greatest corner. The
 * two-corner constructor sorts x and y separately, and Combine and FromPoints build their results
 * through it.
 */
#include "math/primitives/Distance2Rectangle.h"

namespace tessor {

// The corners (5, 1) and (2, 4) give the minimum (2, 1) and the maximum (5, 4).
Distance2Rectangle::Distance2Rectangle(Distance2 p1, Distance2 p2) {
  auto sorted = p1.SortComponents(p2);
  Minimum = sorted.Min;
  Maximum = sorted.Max;
}

std::optional<Distance2Rectangle> Distance2Rectangle::FromPoints(std::span<const Distance2> points) {
  if (points.empty()) return std::nullopt;
  // Starts at the first point, so that only the given points shape the result.
  Distance2Rectangle rectangle(points[0], points[0]);
  for (Distance2 point : points) rectangle = rectangle.Combine(point);
  return rectangle;
}

std::array<Distance2, 4> Distance2Rectangle::GetPolygon() const {
  return {Minimum, Distance2(Maximum.X, Minimum.Y), Maximum, Distance2(Minimum.X, Maximum.Y)};
}

Distance2Rectangle Distance2Rectangle::Combine(Distance2 point) const {
  return {Minimum.SortComponents(point).Min, Maximum.SortComponents(point).Max};
}

float Distance2Rectangle::CalculateScaleToFit(Distance2 fitTo) const {
  return MathHelper::CalculateScaleToFit(GetDimensions().ToNativeUnits(), fitTo.ToNativeUnits());
}

}  // namespace tessor
