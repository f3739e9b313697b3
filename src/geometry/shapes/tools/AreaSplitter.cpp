#include "geometry/shapes/tools/AreaSplitter.h"

#include <algorithm>
#include <limits>

#include "geometry/shapes/GeneralPath.h"
#include "geometry/shapes/tools/RingTools.h"
#include "geometry/shapes/tools/ShapeTools.h"

namespace tessor::Geom2D::AreaSplitter {
namespace {

// A point of the hole that lies inside the outline around it, which the corners of the hole can touch.
Point2D GetMiddleOfFirstSide(const GeneralPath& hole) {
  constexpr double flatness = 0.1;
  return ShapeTools::CreateLinesFromShape(hole, nullptr, flatness)[0].GetCenterPoint();
}

}  // namespace

std::vector<Area> Process(const Area& area) {
  struct Outline {
    GeneralPath Path;
    double Area;
    std::vector<const GeneralPath*> Holes;
  };
  std::vector<Outline> outlines;
  std::vector<GeneralPath> holes;
  for (GeneralPath& ring : ShapeTools::SeparateShape(area, std::numeric_limits<double>::quiet_NaN())) {
    const double size = RingTools::CalculateShapeArea(*ring.GetPathIterator(nullptr));
    if (size < 0) {
      holes.push_back(std::move(ring));
    } else {
      outlines.push_back({std::move(ring), size, {}});
    }
  }
  std::stable_sort(outlines.begin(), outlines.end(),
                   [](const Outline& a, const Outline& b) { return a.Area > b.Area; });

  for (const GeneralPath& hole : holes) {
    const Point2D place = GetMiddleOfFirstSide(hole);
    // A hole belongs to the smallest outline around it, since that outline may be an island in a larger hole.
    auto outline = std::find_if(outlines.rbegin(), outlines.rend(),
                                [&](const Outline& candidate) { return candidate.Path.Contains(place); });
    if (outline != outlines.rend()) outline->Holes.push_back(&hole);
  }

  std::vector<Area> areas;
  for (Outline& outline : outlines) {
    for (const GeneralPath* hole : outline.Holes) outline.Path.Append(*hole, false);
    areas.emplace_back(outline.Path);
  }
  return areas;
}

}  // namespace tessor::Geom2D::AreaSplitter
