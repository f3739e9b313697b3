/*
 * Finds crossings, nearest points and straight approximations of curves, mostly by cutting a curve
 * in half again and again. The crossing searches drop pieces whose bounding boxes miss, record
 * those that have become small enough, and pass the records through EliminateClose. Most
 * linearizers share one recursion and differ only in the condition that asks for another split.
 * Both kinds of halving also stop once a piece spans less than SmallestRange of t, so they end
 * even where the size test is never met.
 */
#include "math/curves/BezierTools.h"

#include <algorithm>
#include <deque>

#include "math/curves/FindBeziersIntersectionException.h"
#include "math/primitives/Intersect.h"
#include "math/vectors/MathHelper.h"
#include "math/vectors/VectorExtensions.h"
#include "utility/NumberText.h"

namespace tessor::BezierTools {
namespace {

// The smallest interval of a curve's parameter t that single precision can still subdivide.
constexpr float SmallestRange = 1e-6f;

// The negated comparison also refuses NaN, which a test for epsilon <= 0 would let through.
void RequireTolerance(float epsilon) {
  if (!(epsilon > 0)) throw ArgumentOutOfRangeError("epsilon");
}

// A cut-out of a curve, with T as the interval it covers on the whole curve. Curve has its own
// parameter from 0 to 1, so results must be given in terms of T.
struct Piece {
  Ref<const IBezier> Curve;
  Range<float> T{0, 1};

  float Middle() const { return MathHelper::Lerp(T.Min, T.Max, 0.5f); }
  // The overlap is a share of this piece, not of the whole curve: for T from 0 to 1 and an overlap
  // of 0.001, the halves cover 0 to 0.501 and 0.499 to 1.
  std::pair<Piece, Piece> Halves(float overlap = 0) const {
    auto [first, second] = Curve->Subdivide(0.5f, overlap);
    return {{first, {T.Min, MathHelper::Lerp(T.Min, T.Max, 0.5f + overlap)}},
            {second, {MathHelper::Lerp(T.Min, T.Max, 0.5f - overlap), T.Max}}};
  }
  bool IsSmall(float epsilon) const {
    return Curve->GetBounds().GetMaxExtent() < epsilon || T.Max - T.Min < SmallestRange;
  }
};

void FindCrossings(const Piece& piece, const Ray<Float2>& ray, float epsilon, std::vector<RayIntersection>& found,
                   const Ref<const IBezier>& whole) {
  if (!Intersect::s(ray, piece.Curve->GetBounds())) return;
  if (piece.IsSmall(epsilon)) {
    found.push_back({whole, piece.Middle()});
    return;
  }
  // The halves overlap a little, so that rounding loses no crossing between them.
  const auto [first, second] = piece.Halves(0.001f);
  FindCrossings(first, ray, epsilon, found, whole);
  FindCrossings(second, ray, epsilon, found, whole);
}

// The same curve with one control point more.
std::vector<Float2> Elevate(const std::vector<Float2>& points) {
  std::vector<Float2> result{points.front()};
  // Each inner point is a blend of two neighbours that leaves the shape and its parameter
  // unchanged. The line from (0, 0) to (2, 0) has two points, so i = 1 gives the weight 1/2 and
  // the result (0, 0), (1, 0), (2, 0).
  for (size_t i = 1; i < points.size(); ++i)
    result.push_back(Float2::Lerp(points[i], points[i - 1], (float)i / (float)points.size()));
  result.push_back(points.back());
  return result;
}

void Linearize(const BezierLinearizedSegment& part,
               const std::function<bool(const BezierLinearizedSegment&)>& splitCondition,
               std::vector<BezierLinearizedSegment>& result) {
  // The range is tested first, so a condition that holds for every part still ends after 20
  // halvings, as 1 / 2^20 is just below SmallestRange.
  if (part.EndT - part.StartT < SmallestRange || !splitCondition(part)) {
    result.push_back(part);
    return;
  }
  const float middleT = MathHelper::Lerp(part.StartT, part.EndT, 0.5f);
  const Float2 middle = part.Bezier->CalculatePoint(middleT);
  // Taking the first half first keeps the parts in order of t, and the shared middle point leaves
  // no gap between them.
  Linearize({part.Bezier, part.StartT, middleT, part.Start, middle}, splitCondition, result);
  Linearize({part.Bezier, middleT, part.EndT, middle, part.End}, splitCondition, result);
}

}  // namespace

Float2 BezierIntersection::CalculatePoint() const {
  return Float2::Lerp(Bezier1->CalculatePoint(T1), Bezier2->CalculatePoint(T2), 0.5f);
}

void BezierIntersection::AssertEpsilon(float epsilon) const {
  if (Bezier1->CalculatePoint(T1).DistanceTo(Bezier2->CalculatePoint(T2)) > epsilon) throw InvalidOperationError();
}

std::vector<BezierIntersection> FindIntersections(const Ref<const IBezier>& bezier1, const Ref<const IBezier>& bezier2,
                                                  float epsilon) {
  constexpr size_t mostPairs = 20000;
  RequireTolerance(epsilon);
  if (AreSame(*bezier1, *bezier2, epsilon)) return {};

  std::vector<BezierIntersection> found;
  std::deque<std::pair<Piece, Piece>> pairs{{{bezier1}, {bezier2}}};
  while (!pairs.empty()) {
    // A pair can put four new ones in the queue, so curves that run along each other can make it
    // grow with every round. This limit ends such a search.
    if (pairs.size() > mostPairs) throw FindBeziersIntersectionException(epsilon, bezier1, bezier2);
    const auto [piece1, piece2] = std::move(pairs.front());
    pairs.pop_front();
    if (!piece1.Curve->GetBounds().Intersects(piece2.Curve->GetBounds(), 0)) continue;

    const float t1 = piece1.Middle(), t2 = piece2.Middle();
    if (piece1.IsSmall(epsilon) && piece2.IsSmall(epsilon) &&
        bezier1->CalculatePoint(t1).DistanceTo(bezier2->CalculatePoint(t2)) < epsilon) {
      found.push_back({bezier1, bezier2, t1, t2});
      continue;
    }
    // Both pieces are halved together, so the range of piece1 stands for that of piece2 too. A
    // pair this narrow whose points are still not within epsilon of each other is given up.
    if (piece1.T.Max - piece1.T.Min < SmallestRange) continue;
    const auto [first1, second1] = piece1.Halves();
    const auto [first2, second2] = piece2.Halves();
    for (const Piece& half1 : {first1, second1})
      for (const Piece& half2 : {first2, second2}) pairs.emplace_back(half1, half2);
  }
  // Neighbouring pieces touch, so the same crossing can be found several times.
  return EliminateClose(
      found, [](const auto& crossing) { return crossing.Bezier1->CalculatePoint(crossing.T1); }, 2 * epsilon);
}

std::vector<RayIntersection> FindIntersections(const Ref<const IBezier>& bezier, const Ray<Float2>& ray,
                                               float epsilon) {
  RequireTolerance(epsilon);
  std::vector<RayIntersection> found;
  FindCrossings({bezier}, ray, epsilon, found, bezier);
  return EliminateClose(
      found, [](const auto& crossing) { return crossing.CalculatePoint(); }, 2 * epsilon);
}

Float2 FindNearestPoint(const IBezier& bezier, const Float2& point, float epsilon) {
  RequireTolerance(epsilon);
  auto distance = [&](float t) { return Float2::DistanceSquared(bezier.CalculatePoint(t), point); };
  // Four control points give 39 steps, so 40 samples with both ends. They decide which stretch of
  // the curve the finer search below settles in.
  const int steps = 10 * bezier.ControlPointsCount() - 1;
  float best = 0, least = distance(0);
  for (int i = 1; i <= steps; ++i) {
    const float t = (float)i / (float)steps, d = distance(t);
    if (d < least) best = t, least = d;
  }
  // From the nearest sample the search steps to either side, and halves the step where neither side is nearer.
  const float smallestStep = std::max(epsilon * epsilon, SmallestRange);
  for (float step = 1.0f / (float)steps; step >= smallestStep;) {
    // At an end of the curve one candidate is best itself, which can't be nearer than least, so
    // the other one decides.
    const float before = std::max(best - step, 0.0f), after = std::min(best + step, 1.0f);
    const float next = distance(before) < least ? before : after;
    const float d = distance(next);
    if (d < least)
      best = next, least = d;
    else
      step /= 2;
  }
  return bezier.CalculatePoint(best);
}

// The curve with fewer control points is raised to the count of the other, so a line can equal a
// quadratic curve. The points are then compared in order, so the same path run backwards or at
// another pace in t doesn't count as the same.
bool AreSame(const IBezier& bezier1, const IBezier& bezier2, float epsilon) {
  std::vector<Float2> points1 = bezier1.GetControlPoints(), points2 = bezier2.GetControlPoints();
  while (points1.size() < points2.size()) points1 = Elevate(points1);
  while (points2.size() < points1.size()) points2 = Elevate(points2);
  return std::ranges::equal(points1, points2,
                            [&](const Float2& a, const Float2& b) { return a.EpsilonEquals(b, epsilon); });
}

Ref<const IBezier> BezierLinearizedSegment::CalculateBezier() const { return Subdivide2(*Bezier, StartT, EndT); }

std::string BezierLinearizedSegment::ToString() const {
  return "[ " + NumberText::General(StartT, 3) + " ; " + NumberText::General(EndT, 3) + " ]: " + Start.ToString() +
         " : " + End.ToString();
}

bool BezierLinearizedSegment::EpsilonEquals(const BezierLinearizedSegment& other, float tEpsilon,
                                            float pointEpsilon) const {
  return MathHelper::EpsilonEquals(StartT, other.StartT, tEpsilon) &&
         MathHelper::EpsilonEquals(EndT, other.EndT, tEpsilon) && Start.EpsilonEquals(other.Start, pointEpsilon) &&
         End.EpsilonEquals(other.End, pointEpsilon);
}

std::vector<BezierLinearizedSegment> LinearizeGeneric(
    const Ref<const IBezier>& bezier, const std::function<bool(const BezierLinearizedSegment&)>& splitCondition) {
  std::vector<BezierLinearizedSegment> result;
  Linearize({bezier, 0, 1, GetStartPoint(*bezier), GetEndPoint(*bezier)}, splitCondition, result);
  return result;
}

std::vector<BezierLinearizedSegment> LinearizeEven(const Ref<const IBezier>& bezier, float epsilon) {
  RequireTolerance(epsilon);
  return LinearizeGeneric(
      bezier, [epsilon](const BezierLinearizedSegment& part) { return part.GetBounds().GetMaxExtent() > epsilon; });
}

std::vector<BezierLinearizedSegment> LinearizeMaxWidth(const Ref<const IBezier>& bezier, float maxWidth) {
  RequireTolerance(maxWidth);
  return LinearizeGeneric(
      bezier, [maxWidth](const BezierLinearizedSegment& part) { return GetWidth(*part.CalculateBezier()) > maxWidth; });
}

std::vector<BezierLinearizedSegment> LinearizeStep(const Ref<const IBezier>& bezier, int points) {
  std::vector<BezierLinearizedSegment> result;
  Float2 start = GetStartPoint(*bezier);
  for (int i = 1; i <= points; ++i) {
    // The last endT is points / points, exactly 1, so the parts reach the curve's end. With points
    // at 0 or below the result is empty.
    const float startT = (float)(i - 1) / (float)points, endT = (float)i / (float)points;
    const Float2 end = bezier->CalculatePoint(endT);
    result.push_back({bezier, startT, endT, start, end});
    start = end;
  }
  return result;
}

// A curve stays within the convex hull of its control points, so this bounds its deviation from
// the chord from above. Control points 1 to the left and 1 to the right give 2.
float GetWidth(const IBezier& bezier) {
  const Float2 start = GetStartPoint(bezier), direction = GetDirection(bezier);
  float left = 0, right = 0;
  for (const Float2& point : bezier.GetControlPoints()) {
    // A closed curve has no chord, so the control point's distance from the curve's start is used instead.
    const float distance =
        direction == Float2::Zero() ? point.DistanceTo(start) : Float2::ScalarCross(direction, point - start);
    left = std::max(left, distance);
    right = std::max(right, -distance);
  }
  return left + right;
}

// The end of the last curve is left out, so a closed loop yields each joint once.
std::vector<Float2> EnumerateVertices(std::span<const Ref<const IBezier>> beziers) {
  std::vector<Float2> vertices;
  for (const auto& bezier : beziers) vertices.push_back(GetStartPoint(*bezier));
  return vertices;
}

Ref<const IBezier> Invert(const IBezier& bezier) {
  const std::vector<Float2>& points = bezier.GetControlPoints();
  return Bezier::Make({points.rbegin(), points.rend()});
}

// Moving the control points moves the whole curve alike only if the transform is affine. Any other
// transform gives just the curve of the moved points.
Ref<const IBezier> Transform(const IBezier& bezier, const std::function<Float2(const Float2&)>& transform) {
  std::vector<Float2> points;
  for (const Float2& point : bezier.GetControlPoints()) points.push_back(transform(point));
  return Bezier::Make(points);
}

Ref<const IBezier> Subdivide2(const IBezier& bezier, float start, float end) {
  if (!(0 <= start && start <= end && end <= 1)) throw ArgumentError("Parameters run from 0 to 1.");
  // After the cut at end, start has to be rescaled to the shorter curve: for 0.25 to 0.5 the
  // second cut is at 0.25 / 0.5 = 0.5. An end of 0 would divide by zero, and start is then 0 as
  // well.
  const Ref<const IBezier> upToEnd = bezier.Subdivide(end).first;
  return upToEnd->Subdivide(end > 0 ? start / end : 0).second;
}

}  // namespace tessor::BezierTools
