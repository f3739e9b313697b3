#pragma once
#include <utility>
#include <vector>

#include "geometry/Line2DCollection.h"

// Picks the nearest of several points or lines, and cuts stretches out of a line.
// Not used by the planner.
namespace tessor::Geom2D::LineTools {

// The point nearest to mainPoint; NaN for an empty list.
Point2D GetNearestPoint(const Point2D& mainPoint, const std::vector<Point2D>& points);
// The line nearest to both ends of mainLine.
Line2D GetNearestLine(const Line2D& mainLine, const Line2DCollection& lines);
// The one of `points` that is nearest to `point`. If `point` lies between lineP1 and some of them, it is one of those.
Point2D GetNearestPointToCreateLine(const Point2D& point, const Point2D& lineP1, const Point2DCollection& points);
// What is left of a line when the stretches between the pairs of points are taken out.
std::vector<Line2D> GetLinesFromLine(const Line2D& mainLine, std::vector<std::pair<Point2D, Point2D>> pointPairs);

}  // namespace tessor::Geom2D::LineTools
