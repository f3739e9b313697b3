#include "math/curves/AreaOperations.h"

#include <algorithm>

#include "math/PolygonNearest.h"
#include "math/PolygonTools.h"
#include "math/curves/BezierTools.h"

namespace tessor::Shapes2 {
namespace {

using BezierTools::GetEndPoint;
using BezierTools::GetStartPoint;
using Curves = std::vector<Ref<const IBezier>>;

std::vector<Float2> ToPolygon(const Curves& loop, float epsilon) {
  std::vector<Float2> polygon;
  for (const auto& curve : loop)
    for (const auto& part : BezierTools::LinearizeMaxWidth(curve, epsilon)) polygon.push_back(part.Start);
  return polygon;
}

bool IsCcw(const std::vector<Float2>& polygon) {
  float doubleArea = 0;
  for (size_t i = 1; i + 1 < polygon.size(); ++i)
    doubleArea += Float2::ScalarCross(polygon[i] - polygon[0], polygon[i + 1] - polygon[0]);
  return doubleArea > 0;
}

// The parts of a curve between its cuts. A cut within epsilon of an end or of another cut makes no part of its own.
Curves CutAt(const Ref<const IBezier>& curve, std::vector<float> cuts, float epsilon) {
  std::ranges::sort(cuts);
  Curves parts;
  float start = 0;
  for (float cut : cuts) {
    const Float2 point = curve->CalculatePoint(cut);
    if (point.DistanceTo(curve->CalculatePoint(start)) <= epsilon || point.DistanceTo(GetEndPoint(*curve)) <= epsilon)
      continue;
    parts.push_back(BezierTools::Subdivide2(*curve, start, cut));
    start = cut;
  }
  parts.push_back(BezierTools::Subdivide2(*curve, start, 1));
  return parts;
}

}  // namespace

std::string FindAreaIntersectionException::MakeEntitiesConstructionCodeImpl() const {
  return "var area1 = new Area<Float2>(" + Bezier::ToSourceConstruction(Area1.GetSegments()) +
         ");var area2 = new Area<Float2>(" + Bezier::ToSourceConstruction(Area2.GetSegments()) + ");";
}

std::vector<Area> Intersection(const Area& thisArea, const Area& otherArea, float epsilon) {
  const Curves &curves1 = thisArea.GetSegments(), &curves2 = otherArea.GetSegments();
  std::vector<std::vector<float>> cuts1(curves1.size()), cuts2(curves2.size());
  for (size_t i = 0; i < curves1.size(); ++i)
    for (size_t j = 0; j < curves2.size(); ++j)
      for (const auto& crossing : BezierTools::FindIntersections(curves1[i], curves2[j], epsilon / 4)) {
        cuts1[i].push_back(crossing.T1);
        cuts2[j].push_back(crossing.T2);
      }

  // What of each outline lies inside the other area encloses the common region.
  Curves parts;
  auto addPartsInside = [&](const Curves& curves, const auto& cuts, const Area& other) {
    for (size_t i = 0; i < curves.size(); ++i)
      for (const auto& part : CutAt(curves[i], cuts[i], epsilon))
        if (Contains(other, part->CalculatePoint(0.5f), epsilon)) parts.push_back(part);
  };
  addPartsInside(curves1, cuts1, otherArea);
  addPartsInside(curves2, cuts2, thisArea);

  std::vector<Area> regions;
  while (!parts.empty()) {
    Curves loop{parts.front()};
    parts.erase(parts.begin());
    for (;;) {
      auto gapTo = [end = GetEndPoint(*loop.back())](const auto& part) { return end.DistanceTo(GetStartPoint(*part)); };
      const auto next = std::ranges::min_element(parts, {}, gapTo);
      const bool isClosed = next == parts.end() || gapTo(loop.front()) <= gapTo(*next);
      if (gapTo(isClosed ? loop.front() : *next) > 3 * epsilon)
        throw FindAreaIntersectionException(epsilon, thisArea, otherArea);
      if (isClosed) break;
      loop.push_back(*next);
      parts.erase(next);
    }
    regions.emplace_back(std::move(loop));
  }
  return regions;
}

bool Contains(const Area& area, const Float2& point, float epsilon) {
  // The nearest loop decides.
  bool isInside = false;
  float least = std::numeric_limits<float>::infinity();
  for (const Curves& loop : Split(area, epsilon)) {
    const std::vector<Float2> polygon = ToPolygon(loop, epsilon);
    const float distance = point.DistanceTo(GetNearestPoint(polygon, point));
    if (!(distance < least)) continue;
    least = distance;
    isInside = PolygonTools::ContainsPoint(polygon, point) != IsCcw(polygon);
  }
  return isInside;
}

std::vector<Curves> Split(const Area& area, float epsilon) {
  std::vector<Curves> loops;
  Curves loop;
  for (const auto& segment : area.GetSegments()) {
    loop.push_back(segment);
    if (!GetEndPoint(*segment).EpsilonEquals(GetStartPoint(*loop.front()), epsilon)) continue;
    loops.push_back(std::move(loop));
    loop.clear();
  }
  if (!loop.empty()) throw InvalidOperationError("Unclosed shape.");
  return loops;
}

Area Invert(const Area& area, float epsilon) {
  Curves inverted;
  for (const Curves& loop : Split(area, epsilon))
    for (auto curve = loop.rbegin(); curve != loop.rend(); ++curve) inverted.push_back(BezierTools::Invert(**curve));
  return Area(std::move(inverted));
}

Area Transform(const Area& area, const std::function<Float2(const Float2&)>& transform) {
  Curves transformed;
  for (const auto& segment : area.GetSegments()) transformed.push_back(BezierTools::Transform(*segment, transform));
  return Area(std::move(transformed));
}

}  // namespace tessor::Shapes2
