/*
 * Places a dragged object against one side of an outline. The side nearest to the pointer is
 * chosen first, then the object's corner nearest to that side. The distance from this corner's
 * line to the object's position tells how far from the side the object must stay, and its width
 * along the side how far from the ends.
 */
#include "views/constraints/EdgeSliding.h"

#include <algorithm>
#include <cmath>

#include "math/polygons/PolygonNearest.h"
#include "math/polygons/PolygonTools.h"
#include "math/primitives/BoundingBoxExtensions.h"
#include "math/primitives/LineExtensions.h"
#include "model/settings/Tolerances.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor::PolygonEnclosingConstraint {
namespace {

// The length of the part of `line` that lies inside the polygon's bounds; empty if it misses them.
std::optional<float> GetChordLength(Polygon polygon, const LineN<Float2>& line) {
  const auto bounds = GetPolygon(BoundingBoxN<Float2>::FromPoints(polygon));
  std::vector<float> crossings;
  for (const LineSegment& side : PolygonTools::GetSegments(bounds, true))
    if (const auto crossing = side.TryGetLineIntersection(line))
      crossings.push_back(Float2::Dot(*crossing, line.Direction));
  // A line through a corner of the bounds can meet two sides at the same point, so the outermost
  // crossings count, not the first two.
  if (crossings.size() < 2) return std::nullopt;
  return std::ranges::max(crossings) - std::ranges::min(crossings);
}

void Show(const LineSegment& side, const LineN<Float2>& touching, CompositeDrawingLayer2D& debugLayer) {
  constexpr int DebugSlot = 15;
  const auto layer = New<SimpleDrawingLayer2D>("Constraint debug layer");
  layer->AddItem(
      MakeDrawable(Path({side.Start, side.End}, {Colors::Green, 2}), ZIndexHint::Dimension, {New<RulerMarkerTag>()}));
  layer->AddItem(MakeDrawable(LineShape(touching, {Colors::Red, 2}), ZIndexHint::Dimension, {New<RulerMarkerTag>()}));
  debugLayer.SetChildNode(DebugSlot, layer);
}

}  // namespace

NearestCorner FindNearestPolygonEdge(Polygon polygon, const LineSegment& segment) {
  // Distances of 12.31 and 12.34 mm both become 123, so tiny differences don't decide between
  // corners that are about equally near. The polygon must not be empty.
  const Float2 corner =
      std::ranges::min(polygon, {}, [&](Float2 point) { return std::nearbyint(segment.DistanceTo(point) * 10); });
  return {corner, segment.GetNearestPointOnLineSegment(corner)};
}

bool IsLinePointOnSegment(Float2 start, Float2 end, Float2 point) {
  // On a segment of 100 mm, a point 130 mm from the start is too far from it, while one at 30 mm
  // is at most 70 mm from either end.
  return std::max(Float2::Distance(point, start), Float2::Distance(point, end)) <=
         Float2::Distance(start, end) + Tolerances::Touching;
}

std::optional<Float2> ConstrainObjectInsidePolygon(Polygon movingPolygon, Polygon enclosingPolygon,
                                                   Float2 objectPosition, Float2 mousePosition,
                                                   CompositeDrawingLayer2D* debugLayer) {
  const std::optional<LineSegment> side = GetNearestSegment(enclosingPolygon, mousePosition);
  // Without corners there would be no nearest one to look for below.
  if (!side || movingPolygon.empty()) return std::nullopt;
  const auto sideLine = LineN<Float2>::FromPoints(side->Start, side->End);
  const LineN<Float2> touching(FindNearestPolygonEdge(movingPolygon, *side).PolygonPoint, sideLine.Direction);
  if (debugLayer) Show(*side, touching, *debugLayer);

  const std::optional<float> width = GetChordLength(movingPolygon, {objectPosition, sideLine.Direction});
  if (!width) return std::nullopt;
  const LineN<Float2> track = Shift(sideLine, -DistanceTo(touching, objectPosition));
  // Half the width is kept free at both ends: on a side of 1000 mm, an object 300 mm wide slides
  // between 150 and 850.
  return LineSegment(track.CalculatePoint(*width / 2), track.CalculatePoint(side->Length() - *width / 2))
      .GetNearestPointOnLineSegment(mousePosition);
}

}  // namespace tessor::PolygonEnclosingConstraint
