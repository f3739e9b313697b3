#pragma once
#include <vector>

#include "geometry/Point2DCollection.h"
#include "geometry/shapes/Line2D.h"

namespace tessor::Geom2D {

class GeneralPath;
class Segment2DCollection;

// The edges of an outline.
class Line2DCollection : public std::vector<Line2D> {
 public:
  using std::vector<Line2D>::vector;
  explicit Line2DCollection(const Segment2DCollection& segments);

  void Add(const Point2D& p1, const Point2D& p2) { emplace_back(p1, p2); }

  // Not used by the planner:
  void Add(double x1, double y1, double x2, double y2) { emplace_back(x1, y1, x2, y2); }
  // The neighbours of the line at `index`, with the list closed to a ring; null for an empty list.
  const Line2D* GetNext(int index) const;
  const Line2D* GetPrev(int index) const;
  // Removes the lines that are shorter than 0.1 mm.
  void RemoveZeroLengthLines();
  // The line whose infinite extension is farthest from the point comes first.
  void SortByDistanceToPoint(const Point2D& point);
  // The closed path through the end of every line.
  GeneralPath ToGeneralPath() const;
  // Whether both ends of `line` lie on one and the same line of the list.
  bool ContainsLine(const Line2D& line) const;
  // The ends of all lines, without those closer than √10 mm to an earlier one.
  Point2DCollection GetUniquePoints() const;
  // The distance to the nearest line; NaN for an empty list.
  double GetDistanceToPoint(const Point2D& point) const;
};

}  // namespace tessor::Geom2D
