// The members of Rectangle2D that take or give lines. They stand apart because Line2D itself is built on Rectangle2D.
#include "geometry/Line2DCollection.h"
#include "geometry/shapes/Rectangle2D.h"

namespace tessor::Geom2D {

bool Rectangle2D::IntersectsLine(const Line2D& l) const { return IntersectsLine(l.X1, l.Y1, l.X2, l.Y2); }

Line2DCollection Rectangle2D::ToLines() const {
  return {{X, Y, MaxX(), Y}, {MaxX(), Y, MaxX(), MaxY()}, {MaxX(), MaxY(), X, MaxY()}, {X, MaxY(), X, Y}};
}

void Rectangle2D::IntersectWithLine(const Line2D& line, Point2D& p1, Point2D& p2) const {
  p1 = p2 = Point2D::NaN();
  Rectangle2D tolerant = *this;
  tolerant.Enlarge(0.01);
  const Point2D leftTop(X, Y), leftBottom(X, MaxY()), rightBottom(MaxX(), MaxY()), rightTop(MaxX(), Y);
  // A line through a corner crosses two edges in the same point, so AddUnique drops duplicates.
  Point2DCollection crossings;
  for (const Line2D& edge : {Line2D(leftTop, leftBottom), Line2D(leftBottom, rightBottom),
                             Line2D(rightBottom, rightTop), Line2D(rightTop, leftTop)}) {
    Point2D crossing = edge.CalculateCrossPoint(line);
    if (tolerant.Contains(crossing)) crossings.AddUnique(crossing, 1e-5);
  }
  // A line that just misses a corner can give more than two crossings within the tolerance; p1 and p2 then stay NaN.
  if (crossings.empty() || crossings.size() > 2) return;
  p1 = crossings.front();
  p2 = crossings.back();
}

}  // namespace tessor::Geom2D
