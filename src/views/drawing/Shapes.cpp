/*
 * Computes the bounds of shapes and tests points against those that can be hit. Shapes made of
 * points share GetBounds and IsOver, images are first turned into their rotated corners, and areas
 * rely on their own geometry. A line reports infinite bounds, whereas a text or the grid raises an
 * error, so code that gathers bounds must leave those two out.
 */
#include "views/drawing/Shapes.h"

#include <algorithm>
#include <limits>
#include <numbers>

#include "math/polygons/PolygonBuilder.h"
#include "math/polygons/PolygonTools.h"
#include "utility/Errors.h"

namespace tessor {

namespace {

BoundingBoxN<Float2> GetBounds(const std::vector<Float2>& points) {
  // Without points the result is a default box, so FromPoints never gets an empty list.
  return points.empty() ? BoundingBoxN<Float2>() : BoundingBoxN<Float2>::FromPoints(points);
}

// Whether `point` is inside the closed outline, or no further beside it than the tolerance.
bool IsOver(const std::vector<Float2>& outline, Float2 point, float tolerance) {
  return tolerance == 0 ? PolygonTools::ContainsPoint(outline, point)
                        : PolygonTools::ContainsPoint(outline, point, tolerance);
}

std::vector<Float2> GetCorners(const Image& image) {
  return PolygonBuilder::MakeRectangle(image.Location, image.Scale, image.Rotation);
}

}  // namespace

BoundingBoxN<Float2> PolygonShape::GetBoundingRect() const { return GetBounds(Path); }

bool PolygonShape::ContainsPoint(Float2 point, float tolerance) const {
  return IsOver(Path, point, tolerance) &&
         std::none_of(Holes.begin(), Holes.end(), [&](const auto& hole) { return IsOver(hole, point, tolerance); });
}

BoundingBoxN<Float2> AreaShape::GetBoundingRect() const {
  const Rectangle2D bounds = Area.GetBounds();
  return {Float2(float(bounds.MinX()), float(bounds.MinY())), Float2(float(bounds.MaxX()), float(bounds.MaxY()))};
}

bool AreaShape::ContainsPoint(Float2 point, float tolerance) const {
  // The bounds are tested first: the pointer is outside most areas, and `Area::Contains` is slow.
  if (!GetBoundingRect().GrowBy(tolerance).Contains(point)) return false;
  // The exact test comes first. Failing that, a square around the point is tried: tolerance 3 at
  // (10, 10) tests the square from (7, 7) with side 6, which reaches further diagonally than 3.
  if (Area.Contains(point.X, point.Y)) return true;
  return tolerance != 0 && Area.Intersects(point.X - tolerance, point.Y - tolerance, 2.0 * tolerance, 2.0 * tolerance);
}

// The angles play no part, so a quarter pie has the same bounds as its whole ellipse.
BoundingBoxN<Float2> Pie::GetBoundingRect() const {
  return BoundingBoxN<Float2>::Inflate(Location, Float2(RadiusX, RadiusY));
}

bool Pie::ContainsPoint(Float2 point, float tolerance) const {
  const Float2 onCircle(point.X * (RadiusX / RadiusY), point.Y);
  return (onCircle - Location).Length() <= RadiusY * std::numbers::sqrt2_v<float> + tolerance;
}

BoundingBoxN<Float2> Path::GetBoundingRect() const { return GetBounds(Points); }

bool Path::ContainsPoint(Float2 point, float tolerance) const { return IsOver(Points, point, tolerance); }

BoundingBoxN<Float2> BatchShape::GetBoundingRect() const {
  // Triangles and lines are joined before measuring, so that an empty one of the two doesn't add a
  // default box to the bounds.
  std::vector<Float2> points = Triangles;
  points.insert(points.end(), Lines.begin(), Lines.end());
  return GetBounds(points);
}

// Encloses the rotated corners: a 2 by 2 image turned by 45 degrees has bounds about 2.83 wide.
BoundingBoxN<Float2> Image::GetBoundingRect() const { return GetBounds(GetCorners(*this)); }

bool Image::ContainsPoint(Float2 point, float tolerance) const { return IsOver(GetCorners(*this), point, tolerance); }

BoundingBoxN<Float2> Text::GetBoundingRect() const { throw InvalidOperationError("A text has no bounds."); }

BoundingBoxN<Float2> LineShape::GetBoundingRect() const {
  // Holds for lines of every direction, so a horizontal line is unbounded in Y too.
  constexpr float infinity = std::numeric_limits<float>::infinity();
  return {Float2(-infinity), Float2(infinity)};
}

BoundingBoxN<Float2> TheGridShape::GetBoundingRect() const { throw InvalidOperationError("A grid has no bounds."); }

}  // namespace tessor
