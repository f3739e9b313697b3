/*
 * Cuts an area into level bands at its corner heights, and reads a shape back as a trapezium.
 * Curves become straight sides first, so both steps work on corners alone. Split returns only the
 * pieces; FromShape has to be told the two heights to look for.
 */
#include "geometry/shapes/tools/TrapeziumMaker.h"

#include <algorithm>
#include <limits>

#include "geometry/shapes/PathSegments.h"
#include "geometry/shapes/tools/AreaSplitter.h"

namespace tessor::Geom2D {
namespace {
constexpr double Flatness = 1;
}

std::vector<Area> TrapeziumMaker::Split(const Area& area) {
  const Area polygons(area, Flatness);
  std::vector<double> heights;
  for (const PathSegment& segment : PathSegments(polygons)) heights.push_back(segment.End().Y);
  std::ranges::sort(heights);
  // Equal heights would make a band of no height. Corners at 0, 2, 2 and 5 leave the bands 0 to 2
  // and 2 to 5.
  heights.erase(std::unique(heights.begin(), heights.end()), heights.end());

  const Rectangle2D bounds = polygons.GetBounds();
  std::vector<Area> pieces;
  for (size_t i = 1; i < heights.size(); ++i) {
    Area band(bounds.X, heights[i - 1], bounds.Width, heights[i] - heights[i - 1]);
    band.Intersect(polygons);
    for (const Area& piece : AreaSplitter::Process(band)) pieces.push_back(piece);
  }
  return pieces;
}

std::optional<Trapezium> Trapezium::FromShape(const Shape& shape, double top, double bottom) {
  constexpr double tolerance = 0.001, far = std::numeric_limits<double>::max();
  // Reversed limits let the first corner found set both ends. A side without corners keeps left
  // greater than right, which the last check detects; a single corner gives equal ends and passes,
  // so triangles count.
  Trapezium result{top, far, -far, bottom, far, -far};
  for (const PathSegment& segment : PathSegments(shape, nullptr, Flatness)) {
    const Point2D corner = segment.End();
    if (std::abs(corner.Y - top) < tolerance) {
      result.TopLeft = std::min(result.TopLeft, corner.X);
      result.TopRight = std::max(result.TopRight, corner.X);
    } else if (std::abs(corner.Y - bottom) < tolerance) {
      result.BottomLeft = std::min(result.BottomLeft, corner.X);
      result.BottomRight = std::max(result.BottomRight, corner.X);
    }
  }
  if (result.TopLeft > result.TopRight || result.BottomLeft > result.BottomRight) return std::nullopt;
  return result;
}

}  // namespace tessor::Geom2D
