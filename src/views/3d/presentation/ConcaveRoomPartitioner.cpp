#include "views/3d/presentation/ConcaveRoomPartitioner.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "geometry/shapes/PathIterator.h"
#include "math/polygons/PolygonTools.h"
#include "math/primitives/RayExtensions.h"
#include "math/vectors/Float2Extensions.h"
#include "utility/EnumerableExtensions.h"
#include "utility/Ref.h"

namespace tessor::ConcaveRoomPartitioner {
namespace {

constexpr float MinimumSide = 20, FarFromCorner = 1000;  // mm
constexpr float MinimumArea = 250'000;                   // mm²
constexpr float ConcaveAngle = 181;                      // degrees; a little more than straight

// A corner of the floor's outline, or of a part cut from it. A fake knot only marks the middle of a cut, to keep the
// cut from being taken for a wall.
struct Knot {
  Float2 Point;
  bool IsFake;
};
using Knots = std::vector<Ref<Knot>>;  // counterclockwise; the last is joined to the first

std::size_t IndexOf(const Ref<Knot>& knot, const Knots& knots) {
  return std::ranges::find(knots, knot) - knots.begin();
}

const Ref<Knot>& Next(const Ref<Knot>& knot, const Knots& knots) {
  return knots[(IndexOf(knot, knots) + 1) % knots.size()];
}

const Ref<Knot>& Previous(const Ref<Knot>& knot, const Knots& knots) {
  return knots[(IndexOf(knot, knots) + knots.size() - 1) % knots.size()];
}

// The knots after `from` and before `to`.
Knots Between(const Ref<Knot>& from, const Ref<Knot>& to, const Knots& knots) {
  Knots between;
  for (Ref<Knot> knot = Next(from, knots); knot != to; knot = Next(knot, knots)) between.push_back(knot);
  return between;
}

Ref<Knot> FakeBetween(const Knot& a, const Knot& b) { return New<Knot>((a.Point + b.Point) * 0.5f, true); }

// The interior angle at `knot`, from 0 to 360 degrees.
float AngleAt(const Knot& knot, const Knot& previous, const Knot& next) {
  const float degrees = GetAngle(knot.Point - previous.Point, knot.Point - next.Point).ToDegrees();
  return degrees < 0 ? degrees + 360 : degrees;
}

float AngleAt(const Ref<Knot>& knot, const Knots& knots) {
  return AngleAt(*knot, *Previous(knot, knots), *Next(knot, knots));
}

void RemoveSpikesAndStraightRuns(Knots& knots) {
  for (std::size_t i = 0; i < knots.size();) {
    const float angle = AngleAt(knots[i], knots);
    if (angle >= 1 && std::abs(angle - 180) >= 1) {
      ++i;
      continue;
    }
    knots.erase(knots.begin() + std::ptrdiff_t(i));
    if (i > 0 && i + 1 == knots.size()) --i;
  }
}

void RemoveShortSides(Knots& knots) {
  for (std::size_t i = knots.size(); i-- > 0;) {
    const Float2 side = knots[i]->Point - Previous(knots[i], knots)->Point;
    if (side.LengthSquared() < MinimumSide * MinimumSide) knots.erase(knots.begin() + std::ptrdiff_t(i));
  }
  if (knots.size() > 2) RemoveSpikesAndStraightRuns(knots);
}

// The corners of each outline of the area. They are reversed, as an Area runs clockwise and `Knots` counterclockwise.
std::vector<Knots> GetOutlines(const Area& area) {
  std::vector<Knots> outlines;
  for (const auto path = area.GetPathIterator(nullptr); !path->IsDone(); path->Next()) {
    double coords[6];
    const Geom2D::PathIteratorSeg kind = path->CurrentSegment(coords);
    if (kind == Geom2D::PathIteratorSeg::Close) continue;
    if (kind == Geom2D::PathIteratorSeg::MoveTo) outlines.emplace_back();
    const double* end = coords + 2 * (Geom2D::PointCount(kind) - 1);
    outlines.back().push_back(New<Knot>(Float2(float(end[0]), float(end[1])), false));
  }
  for (Knots& outline : outlines) {
    std::ranges::reverse(outline);
    RemoveShortSides(outline);
  }
  std::erase_if(outlines, [](const Knots& outline) { return outline.size() < 3; });
  return outlines;
}

// Whether a straight cut from `a` to `b` leaves no concave angle at either end. Crossing a wall isn't checked.
bool CanBeConnected(const Ref<Knot>& a, const Ref<Knot>& b, const Knots& knots) {
  const Ref<Knot> beforeA = Previous(a, knots), afterA = Next(a, knots);
  if (b == beforeA || b == afterA) return false;
  const float whole = AngleAt(*a, *beforeA, *afterA), firstPart = AngleAt(*a, *beforeA, *b);
  return firstPart <= whole && firstPart <= ConcaveAngle && whole - firstPart <= ConcaveAngle &&
         AngleAt(*b, *Previous(b, knots), *a) <= ConcaveAngle && AngleAt(*b, *a, *Next(b, knots)) <= ConcaveAngle;
}

// Removes the knots between `from` and `to` from `knots`, and returns them as a new part. Both parts keep `from` and
// `to`.
Knots CutOff(const Ref<Knot>& from, const Ref<Knot>& to, Knots& knots) {
  Knots part = Between(from, to, knots);
  std::erase_if(knots, [&](const Ref<Knot>& knot) { return std::ranges::find(part, knot) != part.end(); });
  part.insert(part.end(), {to, FakeBetween(*to, *from), from});
  const std::size_t place = std::max(IndexOf(from, knots), IndexOf(to, knots));
  knots.insert(knots.begin() + std::ptrdiff_t(place), FakeBetween(*from, *to));
  return part;
}

// Splits the outline along the shortest possible cut between two concave knots; empty if there is no such cut.
std::vector<Knots> SplitBetweenConcaveKnots(const Knots& concave, const Knots& knots) {
  float shortest = std::numeric_limits<float>::infinity();
  std::pair<Ref<Knot>, Ref<Knot>> best;
  for (std::size_t i = 0; i < concave.size(); ++i) {
    for (std::size_t j = i + 1; j < concave.size(); ++j) {
      const float length = (concave[i]->Point - concave[j]->Point).LengthSquared();
      if (length >= shortest || !CanBeConnected(concave[i], concave[j], knots)) continue;
      shortest = length;
      best = {concave[i], concave[j]};
    }
  }
  if (!best.first) return {};
  Knots rest = knots;
  Knots part = CutOff(best.first, best.second, rest);
  return {std::move(part), std::move(rest)};
}

// Splits the outline by extending the side that starts at `concave` backwards to the nearest wall; empty if it meets
// none.
std::vector<Knots> SplitAtConcaveKnot(const Ref<Knot>& concave, const Knots& knots) {
  const Ref<Knot>& next = Next(concave, knots);
  const Ray<Float2> ray{concave->Point, concave->Point - next->Point};
  float nearest = std::numeric_limits<float>::infinity();
  Float2 cut;
  Ref<Knot> sideStart, sideEnd;
  for (Ref<Knot> start = next, end; (end = Next(start, knots)) != concave; start = end) {
    const Float2 point = LineSegmentIntersection(ray, {start->Point, end->Point});
    const float distance = (point - concave->Point).LengthSquared();
    if (!(distance < nearest)) continue;  // negated, so that a missing intersection is skipped too
    nearest = distance;
    cut = point;
    sideStart = start;
    sideEnd = end;
  }
  if (!sideStart) return {};

  Knots first = Between(concave, sideEnd, knots), second;
  first.insert(first.begin(), concave);
  if (cut == sideEnd->Point) {
    first.insert(first.end(), {sideEnd, FakeBetween(*sideEnd, *concave)});
  } else {  // if the cut ends close to a corner, one of the parts uses that corner instead
    const auto hit = New<Knot>(cut, false);
    const float toStart = Float2::Distance(cut, sideStart->Point), toEnd = Float2::Distance(cut, sideEnd->Point);
    if (toStart > FarFromCorner || toStart > toEnd) first.insert(first.end(), {hit, FakeBetween(*concave, *hit)});
    if (toEnd > FarFromCorner || toEnd > toStart) second.push_back(hit);
  }
  second.push_back(sideEnd);
  std::ranges::copy(Between(sideEnd, concave, knots), std::back_inserter(second));
  second.push_back(concave);
  second.push_back(FakeBetween(*second.front(), *concave));
  return {std::move(first), std::move(second)};
}

void Append(std::vector<Knots>& parts, std::vector<Knots> more) { std::ranges::move(more, std::back_inserter(parts)); }

// Each of the nested splits resolves a concave knot, so a sound outline needs fewer than `mostNested`. An outline that
// crosses itself, as the floor of a room that still lacks a wall can, may be split at the same knot for ever.
std::vector<Knots> Split(Knots knots, std::size_t mostNested) {
  Knots concave;
  std::ranges::copy_if(knots, std::back_inserter(concave),
                       [&](const Ref<Knot>& knot) { return AngleAt(knot, knots) > ConcaveAngle; });
  std::vector<Knots> parts;
  while (!concave.empty() && mostNested > 0) {
    const Ref<Knot> first = concave.front(), last = concave.back();
    if (concave.size() == 1) {
      Append(parts, SplitAtConcaveKnot(first, knots));
      return parts;
    }
    if (CanBeConnected(first, last, knots)) {
      parts.push_back(CutOff(last, first, knots));
      concave.pop_back();
      concave.erase(concave.begin());
    } else if (CanBeConnected(first, concave[1], knots)) {
      parts.push_back(CutOff(first, concave[1], knots));
      concave.erase(concave.begin(), concave.begin() + 2);
    } else {
      std::vector<Knots> halves = SplitBetweenConcaveKnots(concave, knots);
      if (halves.empty()) halves = SplitAtConcaveKnot(first, knots);
      for (Knots& half : halves) Append(parts, Split(std::move(half), mostNested - 1));
      return parts;
    }
  }
  parts.push_back(std::move(knots));
  return parts;
}

void RemoveFakeKnots(std::vector<Knots>& parts) {
  for (Knots& part : parts) {
    Knots real;
    std::ranges::copy_if(part, std::back_inserter(real), [&](const Ref<Knot>& knot) {
      return !knot->IsFake && !(Previous(knot, part)->IsFake && Next(knot, part)->IsFake);
    });
    part = std::move(real);
  }
  std::erase_if(parts, [](const Knots& part) { return part.size() < 3; });
}

std::vector<Float2> RealPoints(const Knots& knots) {
  std::vector<Float2> points;
  for (const Ref<Knot>& knot : knots)
    if (!knot->IsFake) points.push_back(knot->Point);
  return points;
}

bool IsSmall(Knots& part) {
  RemoveSpikesAndStraightRuns(part);
  return part.size() < 3 || PolygonTools::GetArea(RealPoints(part)) < MinimumArea;
}

}  // namespace

std::vector<BoundingBoxN<Float2>> BreakUpArea(const Area& area) {
  std::vector<Knots> parts;
  for (const Knots& outline : GetOutlines(area)) Append(parts, Split(outline, outline.size()));
  if (parts.size() > 1) RemoveFakeKnots(parts);
  if (parts.size() > 1) std::erase_if(parts, IsSmall);
  return SelectArray(parts, [](const Knots& part) { return BoundingBoxN<Float2>::FromPoints(RealPoints(part)); });
}

}  // namespace tessor::ConcaveRoomPartitioner
