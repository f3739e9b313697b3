#include "model/derived/RoofProfile.h"

#include <algorithm>
#include <cmath>

#include "geometry/Convert.h"
#include "geometry/shapes/PathSegments.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "utility/EnumerableExtensions.h"

namespace tessor {
namespace {

// To find the slope above an upright face, a point this far beside the face is tested against the slopes' footprints.
// The distance is well above RoofHairline, by which rounding may make a footprint miss the face.
constexpr float ProbeDistance = 4 * RoofHairline;

std::vector<const Area*> GetFootprints(const std::vector<RoofSlope>& slopes, RoofProfile::Surface surface) {
  return SelectArray(slopes, [surface](const RoofSlope& slope) { return &(slope.*surface).Footprint; });
}

// Splits the face's horizontal extent wherever an outline of `areas` touches or crosses the face's line in the plan.
// One sample point per range then tells which area lies beside that range.
std::vector<Range<float>> DivideAtOutlines(const UprightFace& face, const std::vector<const Area*>& areas) {
  std::vector<float> borders;
  for (const Area* area : areas)
    for (const Geom2D::PathSegment& side : Geom2D::PathSegments(*area)) {
      if (!side.IsStraight()) continue;
      const Float2 start = Geom2D::Convert::Cast(side.Start) - face.Start;
      const Float2 end = Geom2D::Convert::Cast(side.End()) - face.Start;
      const float before = Float2::Dot(start, face.RoofSide), behind = Float2::Dot(end, face.RoofSide);
      if (std::abs(before) < ProbeDistance) borders.push_back(Float2::Dot(start, face.Direction));
      if (before * behind < 0)
        borders.push_back(Float2::Dot(Float2::Lerp(start, end, before / (before - behind)), face.Direction));
    }
  std::ranges::sort(borders);

  constexpr float shortest = 0.5f;
  std::vector<Range<float>> parts{face.Extent};
  for (const float x : borders) {
    if (x - parts.back().Min < shortest || face.Extent.Max - x < shortest) continue;
    parts.back().Max = x;
    parts.push_back({x, face.Extent.Max});
  }
  return parts;
}

Point2D ProbeBeside(const UprightFace& face, Range<float> part, Float2 side) {
  return Point2D(face.PointAt((part.Min + part.Max) / 2) + side * ProbeDistance);
}

const RoofSlope* FindSlopeAbove(const Point2D& point, const std::vector<RoofSlope>& slopes,
                                RoofProfile::Surface surface) {
  for (const RoofSlope& slope : slopes)
    if ((slope.*surface).Footprint.Contains(point)) return &slope;
  return nullptr;
}

void AppendStretch(std::vector<RoofStretch>& stretches, const RoofStretch& next) {
  if (!stretches.empty() && stretches.back().Slope == next.Slope && stretches.back().Extent.Max == next.Extent.Min)
    stretches.back().Extent.Max = next.Extent.Max;
  else
    stretches.push_back(next);
}

}  // namespace

UprightFace UprightFace::Between(Float2 start, Float2 end) {
  const Float2 direction = (end - start).Normalize();
  return {start, direction, {0, start.DistanceTo(end)}, direction.CwOrt()};
}

std::vector<Range<float>> RoofProfile::FindPartsAlong(const Area& area, const UprightFace& face) {
  std::vector<Range<float>> parts = DivideAtOutlines(face, {&area});
  std::erase_if(parts, [&](Range<float> part) { return !area.Contains(ProbeBeside(face, part, face.RoofSide)); });
  return parts;
}

std::vector<RoofStretch> RoofProfile::FindStretches(const UprightFace& face, const std::vector<RoofSlope>& slopes,
                                                    Surface surface) {
  std::vector<RoofStretch> stretches;
  for (const Range<float> part : DivideAtOutlines(face, GetFootprints(slopes, surface)))
    AppendStretch(stretches, {part, FindSlopeAbove(ProbeBeside(face, part, face.RoofSide), slopes, surface)});
  return stretches;
}

std::vector<RoofStretch> RoofProfile::FindFreeEdges(const RoofSlope& slope, const UprightFace& face,
                                                    const std::vector<RoofSlope>& slopes, const Area& floor) {
  std::vector<const Area*> areas = GetFootprints(slopes, &RoofSlope::Front);
  areas.push_back(&floor);
  std::vector<RoofStretch> edges;
  for (const Range<float> part : DivideAtOutlines(face, areas)) {
    const Point2D behind = ProbeBeside(face, part, -face.RoofSide);
    if (slope.Front.Footprint.Contains(ProbeBeside(face, part, face.RoofSide)) && floor.Contains(behind))
      AppendStretch(edges, {part, FindSlopeAbove(behind, slopes, &RoofSlope::Front)});
  }
  return edges;
}

Area RoofProfile::GetAreaBelowRoof(const UprightFace& face, const std::vector<RoofStretch>& stretches, Surface surface,
                                   float roomHeight, float top, float highest) {
  const auto getCorner = [&](const RoofSlope* slope, float x) {
    const float y = slope ? roomHeight - (slope->*surface).HeightAt(face.PointAt(x)) : top;
    // A corner within RoofHairline of the top snaps to it, or the level cap beside the slope would be tilted.
    return Float2(x, std::abs(y - top) < RoofHairline ? top : std::clamp(y, highest, roomHeight));
  };
  // The outline runs along the floor, and then back along the roof.
  std::vector<Float2> outline{{stretches.back().Extent.Max, roomHeight}, {stretches.front().Extent.Min, roomHeight}};
  for (const auto& [extent, slope] : stretches)
    outline.insert(outline.end(), {getCorner(slope, extent.Min), getCorner(slope, extent.Max)});
  const Area area = Geom2D::AreaTools::FromPolygonPoints(outline);
  return stretches.size() == 1 ? area : Geom2D::AreaTools::RemoveHairlines(area, RoofHairline);
}

}  // namespace tessor
