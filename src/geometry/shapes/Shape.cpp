#include "geometry/shapes/Shape.h"

#include <limits>

#include "geometry/shapes/Crossings.h"
#include "geometry/shapes/CurveMath.h"
#include "geometry/shapes/FlatteningPathIterator.h"
#include "geometry/shapes/Rectangle2D.h"

namespace tessor::Geom2D {

bool Shape::Contains(double x, double y) const {
  auto path = GetPathIterator(nullptr);
  const int crossings = Curve::CrossingsForPath(*path, x, y);
  return path->GetWindingRule() == PathIteratorWindRule::NonZero ? crossings != 0 : crossings % 2 != 0;
}

bool Shape::Contains(double x, double y, double w, double h) const {
  const auto crossings = Crossings::FindCrossings(*GetPathIterator(nullptr), x, y, x + w, y + h);
  return crossings && crossings->Covers(y, y + h);
}

bool Shape::Intersects(double x, double y, double w, double h) const {
  if (w < 0 || h < 0) return false;
  const auto crossings = Crossings::FindCrossings(*GetPathIterator(nullptr), x, y, x + w, y + h);
  return !crossings || !crossings->IsEmpty();
}

bool Shape::Contains(const Rectangle2D& r) const { return Contains(r.X, r.Y, r.Width, r.Height); }
bool Shape::Intersects(const Rectangle2D& r) const { return Intersects(r.X, r.Y, r.Width, r.Height); }

std::unique_ptr<PathIterator> Shape::GetPathIterator(const AffineTransform* at, double flatness) const {
  return std::make_unique<FlatteningPathIterator>(GetPathIterator(at), flatness);
}

double Shape::GetDistanceFromPoint(const Point2D& point) const {
  double least = std::numeric_limits<double>::max();
  Point2D start = Point2D::NaN(), current = start;
  auto measureTo = [&](const Point2D& end) {
    // NaN, and so never the least, where a segment has no start.
    double distance = PtSegDist(current.X, current.Y, end.X, end.Y, point.X, point.Y);
    if (distance < least) least = distance;
  };
  for (auto path = GetPathIterator(nullptr, 5); !path->IsDone(); path->Next()) {
    Point2D end;
    double coords[2] = {};
    switch (path->CurrentSegment(coords)) {
      case PathIteratorSeg::Close:
        measureTo(start);
        continue;
      case PathIteratorSeg::MoveTo:
        start = {coords[0], coords[1]};
        current = start;
        continue;
      default:
        end = {coords[0], coords[1]};
        measureTo(end);
        current = end;
    }
  }
  return least;
}

}  // namespace tessor::Geom2D
