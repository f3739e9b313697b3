/*
 * Answers questions about any shape from its path iterator alone. Point tests count the crossings
 * of a ray, and rectangle tests let Crossings gather what lies left of the rectangle.
 */
#include "geometry/shapes/Shape.h"

#include <algorithm>
#include <limits>

#include "geometry/shapes/CurveMath.h"
#include "geometry/shapes/FlatteningPathIterator.h"
#include "geometry/shapes/PathSegments.h"
#include "geometry/shapes/Rectangle2D.h"
#include "geometry/shapes/sweep/Crossings.h"

namespace tessor::Geom2D {

bool Shape::Contains(double x, double y) const {
  auto path = GetPathIterator(nullptr);
  const int crossings = Curve::CrossingsForPath(*path, x, y);
  // An odd negative count leaves -1, so the remainder is compared with 0 and not with 1.
  return path->GetWindingRule() == PathIteratorWindRule::NonZero ? crossings != 0 : crossings % 2 != 0;
}

bool Shape::Contains(double x, double y, double w, double h) const {
  const auto crossings = Crossings::FindCrossings(*GetPathIterator(nullptr), x, y, x + w, y + h);
  return crossings && crossings->Covers(y, y + h);
}

bool Shape::Intersects(double x, double y, double w, double h) const {
  if (w < 0 || h < 0) return false;
  const auto crossings = Crossings::FindCrossings(*GetPathIterator(nullptr), x, y, x + w, y + h);
  // No record means that the outline passes through the rectangle. Otherwise a remaining step
  // means that the rectangle lies inside, since the two sides of a shape wholly to its left cancel
  // out.
  return !crossings || !crossings->IsEmpty();
}

bool Shape::Contains(const Rectangle2D& r) const { return Contains(r.X, r.Y, r.Width, r.Height); }
bool Shape::Intersects(const Rectangle2D& r) const { return Intersects(r.X, r.Y, r.Width, r.Height); }

std::unique_ptr<PathIterator> Shape::GetPathIterator(const AffineTransform* at, double flatness) const {
  return std::make_unique<FlatteningPathIterator>(GetPathIterator(at), flatness);
}

double Shape::GetDistanceFromPoint(const Point2D& point) const {
  // This value is also the result if there is no straight segment to measure.
  double least = std::numeric_limits<double>::max();
  for (const PathSegment& segment : PathSegments(*this, nullptr, 5)) {
    if (!segment.IsStraight()) continue;
    const Point2D &start = segment.Start, end = segment.End();
    least = std::min(least, PtSegDist(start.X, start.Y, end.X, end.Y, point.X, point.Y));
  }
  return least;
}

}  // namespace tessor::Geom2D
