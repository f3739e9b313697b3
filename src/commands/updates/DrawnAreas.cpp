#include "commands/updates/DrawnAreas.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <utility>

#include "commands/updates/TileStarts.h"
#include "model/derived/RegionFrame.h"
#include "model/settings/Tolerances.h"

namespace tessor::DrawnAreas {
namespace {

using EdgePart = RegionFrame::EdgePart;

constexpr float SamePlace = 0.05f;  // mm; more than rounding changes

bool AreNear(float a, float b) { return std::abs(a - b) < SamePlace; }

bool AreSame(const SurfaceEdges& a, const SurfaceEdges& b) {
  const auto haveSame = [](const std::vector<LineSegment>& edges, const std::vector<LineSegment>& others) {
    return edges.size() == others.size() && std::ranges::all_of(edges, [&](const LineSegment& edge) {
             return std::ranges::any_of(others, [&](const LineSegment& other) {
               return edge.Start.EpsilonEquals(other.Start, SamePlace) && edge.End.EpsilonEquals(other.End, SamePlace);
             });
           });
  };
  return std::ranges::equal(a, b, haveSame);
}

bool AreSame(const EdgePart& a, const EdgePart& b) {
  return a.RunsBack == b.RunsBack && AreNear(a.Places.Min, b.Places.Min) && AreNear(a.Places.Max, b.Places.Max);
}

// The edges along a side, wherever they lie in its direction. What only meets an end of the side counts, too: above a
// door, an area ends where the sides of the door do.
std::vector<EdgePart> GetEdgesAlong(const RegionFrame& frame, Float2 direction, const std::vector<LineSegment>& edges) {
  std::vector<EdgePart> parts;
  for (const LineSegment& edge : edges)
    if (const auto part = frame.GetPartAt(direction, edge, -Tolerances::Touching); part && part->RunsAlongSide)
      parts.push_back(*part);
  return parts;
}

// Those edges of `parts` on which a side lies. A side that sticks out beyond all edges lies on the last one.
std::vector<EdgePart> GetEdgesAt(float side, std::vector<EdgePart> parts) {
  float last = -side;
  for (const EdgePart& part : parts) last = std::max(last, part.Places.Max);
  const float place = last > -side ? std::min(side, last) : side;
  std::erase_if(parts, [&](const EdgePart& part) {
    return place < part.Places.Min - Tolerances::Touching || place > part.Places.Max + Tolerances::Touching;
  });
  return parts;
}

constexpr std::array sidesOfArea{-Float2::UnitX(), Float2::UnitX(), -Float2::UnitY(), Float2::UnitY()};

// An area that is new to its surface. What comes to its sides later only happens to touch them.
FormerPlace Place(const SurfaceRegion& area, const SurfaceEdges& edges) {
  FormerPlace place{area, edges, {}};
  if (!IsRectangle(area)) return place;
  const RegionFrame frame(area.Transform);
  for (size_t side = 0; side < sidesOfArea.size(); side++)
    for (size_t i = edges.size(); i-- > 0;)
      if (!GetEdgesAt(frame.GetPlace(sidesOfArea[side]), GetEdgesAlong(frame, sidesOfArea[side], edges[i])).empty())
        place.Holds[side] = i;
  return place;
}

// How far a side lies from the middle of its area once the edges have changed from `before` to `now`. `was` is the
// area's frame before, and `is` that with which the side is placed.
float FindSide(const RegionFrame& was, const RegionFrame& is, size_t index, const FormerPlace& before,
               const SurfaceEdges& now) {
  // Whoever pushes a block or an opening further arranges the room anew, and doesn't correct a measure.
  constexpr float mostCorrected = 200;  // mm
  const Float2 direction = sidesOfArea[index];
  const float side = was.GetPlace(direction);
  const std::optional<size_t> holds = before.Holds[index];
  if (!holds) return side;

  const std::vector<EdgePart> former = GetEdgesAlong(was, direction, before.Edges[*holds]);
  const std::vector<EdgePart> held = GetEdgesAt(side, former);
  const auto isIn = [](const std::vector<EdgePart>& parts, const EdgePart& part) {
    return std::ranges::any_of(parts, [&](const EdgePart& other) { return AreSame(part, other); });
  };
  float place = side, leastMove = *holds == 0 ? std::numeric_limits<float>::infinity() : mostCorrected;
  for (const EdgePart& part : GetEdgesAlong(is, direction, now[*holds])) {
    if (isIn(held, part)) return side;
    if (isIn(former, part)) continue;
    for (const EdgePart& edge : held)
      if (const float move = std::abs(part.Places.Max - edge.Places.Max);
          edge.RunsBack == part.RunsBack && move < leastMove)
        place = part.Places.Max, leastMove = move;
  }
  return place;
}

RegionPlacement GetPlacement(const SurfaceRegion& area, const FormerPlace& before, const SurfaceEdges& now) {
  const RegionFrame was(area.Transform);
  AffineTransform placement = area.Transform;
  // Across first, since the height below a slanted edge depends on the width.
  for (size_t side = 0; side < sidesOfArea.size(); side += 2) {
    const Float2 axis = sidesOfArea[side + 1];
    const RegionFrame is(placement);
    const float first = FindSide(was, is, side, before, now), last = FindSide(was, is, side + 1, before, now);
    const float length = 2 * was.GetPlace(axis);
    if (first + last < Tolerances::Unseen || (AreNear(first, length / 2) && AreNear(last, length / 2))) continue;
    const Float2 scale = Float2(1, 1) + axis * ((first + last) / length - 1);
    placement = AffineTransform::MultiplyTransform(placement, scale.X, scale.Y, 0,
                                                   Geom2D::Vector2D(is.FromOwnAxes(axis * ((last - first) / 2))));
  }
  if (placement == area.Transform) return area;
  return TileStarts::Place(area, placement);
}

bool AreSame(const RegionPlacement& a, const RegionPlacement& b) {
  return a.Transform == b.Transform && a.StartingPointOffset == b.StartingPointOffset;
}

}  // namespace

bool Follow(SurfaceRegion& area, const SurfaceEdges& edges, bool isRearranged) {
  constexpr size_t mostRemembered = 100;
  std::vector<FormerPlace>& places = area.FormerPlaces;
  if (places.empty()) {
    places.push_back(Place(area, edges));
    return false;
  }
  // What has moved the tiles without notice has also ended the history of their places.
  if (!AreSame(places.back().Placement, area)) places = {{area, places.back().Edges, places.back().Holds}};
  if (AreSame(places.back().Edges, edges)) return false;

  FormerPlace next{area, edges, places.back().Holds};
  const auto known =
      std::ranges::find_if(places, [&](const FormerPlace& place) { return AreSame(place.Edges, edges); });
  if (known != places.end()) {
    next = std::move(*known);
    places.erase(known);
  } else if (!isRearranged) {
    next.Placement = GetPlacement(area, places.back(), edges);
  }
  if (places.size() == mostRemembered) places.erase(places.begin());
  const bool isMoved = !AreSame(next.Placement, area);
  static_cast<RegionPlacement&>(area) = next.Placement;
  places.push_back(std::move(next));
  return isMoved;
}

}  // namespace tessor::DrawnAreas
