/*
 * Builds a list of lines from segments and answers questions about it as a ring, a path or a loose
 * set. The ring and path functions rely on the order of the lines, which SortByDistanceToPoint
 * changes.
 */
#include "geometry/Line2DCollection.h"

#include <algorithm>
#include <limits>

#include "geometry/shapes/GeneralPath.h"
#include "geometry/shapes/tools/Segment2D.h"

namespace tessor::Geom2D {

Line2DCollection::Line2DCollection(const Segment2DCollection& segments) {
  for (const Segment2D& segment : segments) Add(segment.P1, segment.P2);
}

const Line2D* Line2DCollection::GetNext(int index) const {
  if (empty()) return nullptr;
  // The index must lie within the list: `at` throws for others, but -1 gives the first line.
  return index == (int)size() - 1 ? &front() : &at(index + 1);
}

const Line2D* Line2DCollection::GetPrev(int index) const {
  if (empty()) return nullptr;
  return index == 0 ? &back() : &at(index - 1);
}

void Line2DCollection::RemoveZeroLengthLines() {
  // The limit is a squared length: 0.1 * 0.1 = 0.01.
  std::erase_if(*this, [](const Line2D& line) { return line.LengthSqr() < 0.01; });
}

void Line2DCollection::SortByDistanceToPoint(const Point2D& point) {
  if (point.IsNaN()) throw ArgumentError("Point cannot contain NaN values.");
  // A line without a direction has no distance, and comes last.
  auto distance = [&](const Line2D& line) {
    double d = line.PtLineDistSq(point);
    // Real squared distances are never negative, so -1 sorts last. A NaN would break the
    // consistent order that the sort needs.
    return std::isnan(d) ? -1 : d;
  };
  std::stable_sort(begin(), end(), [&](const Line2D& a, const Line2D& b) { return distance(a) > distance(b); });
}

GeneralPath Line2DCollection::ToGeneralPath() const {
  GeneralPath path;
  if (empty()) return path;
  // Only the first line gives its start; the later starts are ignored, so gaps between lines are
  // bridged.
  path.MoveTo(front().GetP1());
  for (const Line2D& line : *this) path.LineTo(line.GetP2());
  path.ClosePath();
  return path;
}

bool Line2DCollection::ContainsLine(const Line2D& line) const {
  return std::any_of(begin(), end(), [&](const Line2D& stored) {
    // Compares squared distances, so an end may lie about 0.003 mm off the line.
    return stored.PtSegDistSq(line.GetP1()) < 1e-5 && stored.PtSegDistSq(line.GetP2()) < 1e-5;
  });
}

Point2DCollection Line2DCollection::GetUniquePoints() const {
  Point2DCollection points;
  for (const Line2D& line : *this) {
    points.AddUnique(line.GetP1());
    points.AddUnique(line.GetP2());
  }
  return points;
}

double Line2DCollection::GetDistanceToPoint(const Point2D& point) const {
  if (empty()) return std::numeric_limits<double>::quiet_NaN();
  double least = std::numeric_limits<double>::max();
  for (const Line2D& line : *this) least = std::min(least, line.GetDistanceFromPoint(point));
  return least;
}

}  // namespace tessor::Geom2D
