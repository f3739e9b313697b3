#include "math/curves/AreaOperations.h"

#include <algorithm>

#include "math/curves/BezierTools.h"
#include "math/numbers/BisectionHelper.h"
#include "math/polygons/PolygonNearest.h"
#include "math/polygons/PolygonTools.h"
#include "math/primitives/LineSegment.h"
#include "math/vectors/Angle.h"
#include "math/vectors/SignedRingArea.h"
#include "utility/SmallContainers.h"

namespace tessor::Shapes2 {
namespace {

using BezierTools::GetEndPoint;
using BezierTools::GetStartPoint;
using Chord = BezierTools::BezierLinearizedSegment;
using Curves = std::vector<Ref<const IBezier>>;

// An area with its curves flattened to chords, which stay well within epsilon of the curves.
struct Outline {
  std::vector<std::vector<Chord>> Chords;     // of each curve
  std::vector<std::vector<Float2>> Polygons;  // of each loop
};

Outline Flatten(const Area& area, float epsilon) {
  Outline outline;
  for (const Curves& loop : Split(area, epsilon)) {
    std::vector<Float2>& polygon = outline.Polygons.emplace_back();
    for (const auto& curve : loop) {
      outline.Chords.push_back(BezierTools::LinearizeMaxWidth(curve, epsilon / 4));
      for (const Chord& chord : outline.Chords.back()) polygon.push_back(chord.Start);
    }
  }
  return outline;
}

bool IsCcw(const std::vector<Float2>& polygon) { return SignedRingArea(polygon) > 0; }

// Where a point lies in an area, judged by the loop that is nearest to it.
struct Location {
  bool IsInside = false;
  float Distance = std::numeric_limits<float>::infinity();
  Float2 Direction;  // of the nearest loop's side that is nearest to the point
};

Location Locate(const Outline& outline, const Float2& point) {
  Location location;
  for (const auto& polygon : outline.Polygons) {
    const auto [side, nearest] = GetNearestPointAndSegment(polygon, point);
    const float distance = point.DistanceTo(nearest);
    if (side && distance < location.Distance)
      location = {PolygonTools::ContainsPoint(polygon, point) != IsCcw(polygon), distance, side->End - side->Start};
  }
  return location;
}

LineSegment SegmentOf(const Chord& chord) { return {chord.Start, chord.End}; }

// Adds the point where two chords cross, and those where one starts on the other, as at both ends of a common side.
void AddMeetings(const LineSegment& a, const LineSegment& b, float epsilon, std::vector<Float2>& meetings) {
  if (a.ContainsPoint(b.Start, epsilon)) meetings.push_back(b.Start);
  if (b.ContainsPoint(a.Start, epsilon)) meetings.push_back(a.Start);
  if (const auto crossing = a.TryGetLineSegmentIntersection(b)) meetings.push_back(*crossing);
}

std::vector<Float2> FindMeetings(const Outline& first, const Outline& second, float epsilon) {
  std::vector<Float2> meetings;
  for (const auto& curve1 : first.Chords)
    for (const auto& curve2 : second.Chords)
      for (const Chord& a : curve1)
        for (const Chord& b : curve2) AddMeetings(SegmentOf(a), SegmentOf(b), epsilon, meetings);
  return meetings;
}

// The parameter of the curve's point that lies across from `point`, which must be near the chord.
float ParameterAt(const Chord& chord, const Float2& point) {
  auto isBefore = [&](float t) { return (point - chord.Bezier->CalculatePoint(t)) * (chord.End - chord.Start) > 0; };
  return BisectionHelper::BinarySearch(isBefore, chord.StartT, chord.EndT, 1e-7f);
}

// The parts of a curve between those of `points` that lie on it. A point within epsilon of an end or of another point
// makes no cut.
Curves CutAt(const std::vector<Chord>& chords, const std::vector<Float2>& points, float epsilon) {
  std::vector<float> cuts;
  for (const Chord& chord : chords)
    for (const Float2& point : points)
      if (SegmentOf(chord).ContainsPoint(point, epsilon)) cuts.push_back(ParameterAt(chord, point));
  std::ranges::sort(cuts);

  const IBezier& curve = *chords.front().Bezier;
  Curves parts;
  float start = 0;
  auto staysAtOnePlace = [&](float from, float to) {
    return BezierTools::Subdivide2(curve, from, to)->GetBounds().GetMaxExtent() <= epsilon;
  };
  for (float cut : cuts) {
    if (staysAtOnePlace(start, cut) || staysAtOnePlace(cut, 1)) continue;
    parts.push_back(BezierTools::Subdivide2(curve, start, cut));
    start = cut;
  }
  parts.push_back(BezierTools::Subdivide2(curve, start, 1));
  return parts;
}

// The border of the common region: the parts of each outline that lie inside the other area. A side that both outlines
// share belongs to it, once, if both areas lie on the same side of it.
Curves FindCommonBorder(const Outline& first, const Outline& second, float epsilon) {
  const std::vector<Float2> meetings = FindMeetings(first, second, epsilon);
  Curves border;
  auto addParts = [&](const Outline& outline, const Outline& other, bool withCommonSides) {
    for (const auto& chords : outline.Chords)
      for (const auto& part : CutAt(chords, meetings, epsilon)) {
        const Location middle = Locate(other, part->CalculatePoint(0.5f));
        const bool isCommon = middle.Distance <= epsilon / 2;
        if (isCommon ? withCommonSides && part->CalculateTangent(0.5f) * middle.Direction > 0 : middle.IsInside)
          border.push_back(part);
      }
  };
  addParts(first, second, true);
  addParts(second, first, false);
  return border;
}

// Takes one loop out of `parts`, following each part by the one that starts nearest to its end. Nothing if a gap is
// wider than widestGap.
std::optional<Curves> TakeLoop(Curves& parts, float widestGap) {
  Curves loop{parts.front()};
  parts.erase(parts.begin());
  for (;;) {
    auto gapTo = [end = GetEndPoint(*loop.back())](const auto& part) { return end.DistanceTo(GetStartPoint(*part)); };
    const auto next = std::ranges::min_element(parts, {}, gapTo);
    const bool isClosed = next == parts.end() || gapTo(loop.front()) <= gapTo(*next);
    if (gapTo(isClosed ? loop.front() : *next) > widestGap) return std::nullopt;
    if (isClosed) return loop;
    loop.push_back(*next);
    parts.erase(next);
  }
}

// Lets each part end exactly where the next one starts.
Curves CloseGaps(Curves loop) {
  for (size_t i = 0; i < loop.size(); ++i) {
    std::vector<Float2> points = loop[i]->GetControlPoints();
    points.back() = GetStartPoint(*loop[(i + 1) % loop.size()]);
    loop[i] = Bezier::Make(points);
  }
  return loop;
}

}  // namespace

std::string FindAreaIntersectionException::MakeEntitiesConstructionCodeImpl() const {
  return "var area1 = new Area<Float2>(" + Bezier::ToSourceConstruction(Area1.GetSegments()) +
         ");var area2 = new Area<Float2>(" + Bezier::ToSourceConstruction(Area2.GetSegments()) + ");";
}

std::vector<Area> Intersection(const Area& thisArea, const Area& otherArea, float epsilon) {
  const float widestGap = 4 * epsilon;
  Curves parts = FindCommonBorder(Flatten(thisArea, epsilon), Flatten(otherArea, epsilon), epsilon);
  std::vector<Area> regions;
  while (!parts.empty()) {
    const std::optional<Curves> loop = TakeLoop(parts, widestGap);
    if (!loop) throw FindAreaIntersectionException(epsilon, thisArea, otherArea);
    Area region(CloseGaps(*loop));
    // Areas that only touch in a corner may give a region no larger than epsilon, which is dropped.
    if (GetBounds(region).GetMaxExtent() > epsilon) regions.push_back(std::move(region));
  }
  return regions;
}

bool Contains(const Area& area, const Float2& point, float epsilon) {
  return Locate(Flatten(area, epsilon), point).IsInside;
}

Float2 CalculateIntersectionAvoidDirection(const Area& movingArea, const Area& staticArea, float epsilon) {
  const Outline obstacle = Flatten(staticArea, epsilon);
  auto isFreeAfter = [&](const Float2& push) {
    const Area moved = Transform(movingArea, [&](const Float2& point) { return point + push; });
    return FindCommonBorder(Flatten(moved, epsilon), obstacle, epsilon).empty();
  };
  if (isFreeAfter({})) return {};

  // A push that separates the bounding boxes also separates the areas. The search below looks for a shorter one.
  const BoundingBoxN<Float2> movingBox = GetBounds(movingArea), staticBox = GetBounds(staticArea);
  Float2 best = movingBox.CalculateIntersectionAvoidDirection(staticBox);
  if (best.LengthSquared() <= epsilon) return {};

  // The push directions are tried in random order. Each one that allows a shorter push than `best` costs a binary
  // search: in random order few do, whereas in the order of their angles many in a row would.
  const float away = best.GetPolarAngle().ToDegrees();
  const float towards = (staticBox.GetCenter() - movingBox.GetCenter()).GetPolarAngle().ToDegrees();
  RandomBox<float> angles;
  for (float angle = std::min(away, towards) - 90; angle <= std::max(away, towards) + 90; angle += 4) angles.Put(angle);
  while (!angles.IsEmpty()) {
    const Float2 direction = Float2::FromPolarCoordinates(Angle::FromDegrees(angles.Take()), 1);
    auto isFree = [&](float distance) { return isFreeAfter(direction * distance); };
    if (isFree(best.Length())) best = direction * BisectionHelper::BinarySearch(isFree, best.Length(), 0, epsilon);
  }
  return best;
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
