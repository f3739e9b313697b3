/*
 * Walks the ring of a polygon's edges to split, slice, cut or grow it. The constructor sets up
 * what the other methods rely on: edge i runs from Points[i] to the next point, and the edges are
 * linked both ways. Each operation gathers corners in ring order and passes them to that
 * constructor, which rounds and links them anew. Copies of a polygon share their edges, so the
 * links between these stay valid.
 */
#include "math/polygons/ExtendedPolygonStructures.h"

#include <algorithm>

#include "math/polygons/PolygonTools.h"
#include "math/primitives/BoundingBoxN.h"
#include "math/primitives/LineExtensions.h"
#include "math/primitives/RayExtensions.h"
#include "math/vectors/Float2Extensions.h"
#include "math/vectors/SignedRingArea.h"
#include "utility/EnumerableExtensions.h"
#include "utility/Errors.h"

namespace tessor::ExtendedPolygonStructures {
namespace {

// Two parts of an outline that meet at a point.
struct Halves {
  std::vector<Float2> Inner, Outer;
};

// Splits the outline where an edge first meets one that isn't its neighbour. Touching is enough. Each half has fewer
// points than the whole.
std::optional<Halves> SplitAtCrossing(const Polygon& polygon) {
  const size_t count = polygon.Edges.size();
  const auto boxes = SelectArray(polygon.Edges, [](const Edge& edge) { return BoundingBoxN(edge.Start, edge.End); });
  for (size_t i = 0; i < count; i++) {
    // Neighbours always touch at their common corner, which would count as a crossing. With five
    // edges, edge 0 is tested against 2 and 3, but not against 4.
    const size_t end = i == 0 ? count - 1 : count;  // the last edge is a neighbour of the first
    for (size_t other = i + 2; other < end; other++) {
      // The boxes rule out distant pairs before the intersection is computed.
      if (!boxes[i].Intersects(boxes[other], 0)) continue;
      auto crossing = polygon.Edges[i].TryGetLineSegmentIntersection(polygon.Edges[other]);
      if (!crossing) continue;
      // With five points and edges 1 and 3 crossing, Inner gets the crossing and points 2 and 3,
      // and Outer gets the crossing and points 4, 0 and 1. Both keep the direction of the outline.
      auto first = polygon.Points.begin(), inner = first + ptrdiff_t(i) + 1, outer = first + ptrdiff_t(other) + 1;
      Halves halves{{*crossing}, {*crossing}};
      halves.Inner.insert(halves.Inner.end(), inner, outer);
      halves.Outer.insert(halves.Outer.end(), outer, polygon.Points.end());
      halves.Outer.insert(halves.Outer.end(), first, inner);
      return halves;
    }
  }
  return std::nullopt;
}

std::vector<Polygon> TryFracturePolygon(const Polygon& polygon) {
  std::vector<Polygon> pieces, open = {polygon};
  // A half can still cross itself, so it goes back on the stack. This ends because halves have
  // fewer points than their whole, and they keep at least three, so none loses its edges.
  while (!open.empty()) {
    Polygon piece = std::move(open.back());
    open.pop_back();
    if (auto halves = SplitAtCrossing(piece)) {
      open.emplace_back(halves->Outer);
      open.emplace_back(halves->Inner);
    } else {
      pieces.push_back(std::move(piece));
    }
  }
  return pieces;
}

// Moving the list into the shared array leaves the edges where they are, so their links hold.
SharedArray<Edge> MakeRing(const std::vector<Float2>& points) {
  std::vector<Edge> edges;
  edges.reserve(points.size());
  for (size_t i = 0; i < points.size(); i++) edges.emplace_back(points[i], Next(points, i));
  // The links point into the vector, so they are set once it has all its edges and no longer
  // grows.
  for (size_t i = 0; i < edges.size(); i++) {
    edges[i].NextEdge = &Next(edges, i);
    edges[i].PreviousEdge = &Previous(edges, i);
  }
  return SharedArray<Edge>(std::move(edges));
}

// Compares with the last point alone, so the first and last points of a finished list can still be
// near each other.
void AppendUnlessNear(std::vector<Float2>& points, Float2 point) {
  if (points.empty() || points.back().DistanceTo(point) > 0.1f) points.push_back(point);
}

void AppendUnlessSame(std::vector<Float2>& points, Float2 point) {
  if (points.empty() || points.back() != point) points.push_back(point);
}

}  // namespace

// Positive for a point on the left. It is computed in double precision, so that rounding can't change the sign.
double Edge::Side(Float2 point) const {
  return (double(End.X) - Start.X) * (double(point.Y) - Start.Y) -
         (double(End.Y) - Start.Y) * (double(point.X) - Start.X);
}

float Edge::DistanceToPoint(Float2 point) const {
  // Taking away the part of the way that runs along the edge leaves the part at right angles to
  // it. The result is the distance to the endless line, which can be less than that to the edge
  // itself.
  Float2 direction = (End - Start).Normalize(), way = Start - point;
  return (way - direction * (direction * way)).Length();
}

Polygon::Polygon(std::span<const Float2> points) {
  if (points.size() < 3) return;
  Points = SelectArray(points, [](Float2 point) { return Round(point, 4); });
  Edges = MakeRing(Points);
  _polygonPosition = BoundingBoxN<Float2>::FromPoints(points).GetCenter();
}

bool Polygon::ContainsPoint(Float2 point) const { return PolygonTools::ContainsPoint(Points, point); }

bool Polygon::OnEdges(Float2 point) const {
  return std::any_of(Edges.begin(), Edges.end(), [&](const Edge& edge) { return edge.ContainsPoint(point, 0.001f); });
}

// The answer depends on which polygon is asked: a large one contains the corners of a small one
// inside it, but not the other way round.
bool Polygon::IntersectWith(const Polygon& other) const {
  return std::any_of(other.Points.begin(), other.Points.end(), [&](Float2 point) { return ContainsPoint(point); });
}

Polygon Polygon::Normalize() const {
  return Polygon(SelectArray(Points, [&](Float2 point) { return point - _polygonPosition; }));
}

std::vector<Polygon> Polygon::Optimize() const {
  std::vector<Polygon> pieces = TryFracturePolygon(*this);
  // The negated comparison also removes a piece whose area is NaN.
  std::erase_if(pieces, [](const Polygon& piece) { return !(SignedRingArea(piece.Points) > -1); });
  return pieces;
}

Float2 Polygon::FindClosestPointToPoint(Float2 point) const {
  if (Edges.empty()) throw ArgumentOutOfRangeError("index", "A polygon without edges has no closest point.");
  // This stays the result if the point is on the inner side of all edges.
  Float2 closest = Edges[0].GetNearestPointOnLineSegment(point);
  for (const Edge& edge : Edges) {
    if (edge.IsPointLeft(point)) continue;  // the point lies on the inner side of this edge
    Float2 candidate = edge.GetNearestPointOnLineSegment(point);
    if (candidate.DistanceTo(point) <= closest.DistanceTo(point)) closest = candidate;
  }
  return closest;
}

std::vector<Float2> Polygon::FindLineIntersectionPoints(const LineN<Float2>& line) const {
  std::vector<Float2> points;
  for (const Edge& edge : Edges) {
    if (edge.Length() < 1e-4f) continue;
    if (auto point = edge.TryGetLineIntersection(line)) points.push_back(*point);
  }
  // SortAlongLine goes by x, which can't tell the points of a nearly upright line apart.
  std::ranges::stable_sort(points, {}, [&](Float2 point) { return (point - line.Start) * line.Direction; });
  return points;
}

std::optional<Float2> Polygon::GetPointOnLineBeforeConstrolPoint(const LineN<Float2>& moveLine,
                                                                 Float2 controlPoint) const {
  std::vector<Float2> points = FindLineIntersectionPoints(moveLine);
  if (points.empty()) return std::nullopt;
  if (controlPoint.DistanceTo(points.back()) < 0.1f) return points.back();
  // Goes backwards, so that a control point on a crossing belongs to the stretch that starts
  // there. With crossings at 0, 4, 6 and 10 along the line, a control point at 7 gives 6, and so
  // does one at 6.
  for (size_t i = points.size() - 1; i > 0; i--)
    if (LineSegment(points[i - 1], points[i]).ContainsPoint(controlPoint, 0.01f)) return points[i - 1];
  return std::nullopt;
}

std::optional<Float2> Polygon::GetIntersectionPoint(const Ray<Float2>& ray) const {
  std::optional<Float2> nearest;
  for (const Edge& edge : Edges) {
    Float2 point = LineSegmentIntersection(ray, edge);
    // NaN stands for a ray that misses the edge.
    if (Float2::IsNaN(point)) continue;
    if (!nearest || point.DistanceTo(ray.Origin) < nearest->DistanceTo(ray.Origin)) nearest = point;
  }
  return nearest;
}

Polygon::Piece Polygon::Slice(const LineN<Float2>& line, bool ltr) const {
  // Turning the line around swaps its sides, so the loop can keep the same side in both cases.
  const LineN<Float2> cut(line.Start, ltr ? line.Direction : -line.Direction);
  std::vector<Float2> kept, crossings;
  for (const Edge& edge : Edges) {
    // The start of an edge comes before its crossing, which keeps the corners in ring order.
    if (GetLineSide(cut, edge.Start) == LineSide::Down) AppendUnlessNear(kept, edge.Start);
    if (auto crossing = edge.TryGetLineIntersection(cut)) {
      AppendUnlessNear(kept, *crossing);
      crossings.push_back(*crossing);
    }
  }
  // The ring closes here, and AppendUnlessNear has not compared its two ends.
  if (!kept.empty() && kept.front().DistanceTo(kept.back()) < 0.1f) kept.erase(kept.begin());
  Piece piece{Polygon(kept), std::nullopt};
  if (crossings.size() >= 2) piece.NewEdge.emplace(crossings[0], crossings[1]);
  return piece;
}

Polygon Polygon::Slice(const LineN<Float2>& line) const {
  // Starts at the first edge that the line crosses and goes once around. For a square from (0, 0)
  // to (4, 4) that starts along the bottom, and a line going up at x = 2, this gives (2, 0), (4,
  // 0), (4, 4) and (2, 4).
  for (size_t first = 0; first < Edges.size(); first++) {
    auto start = Edges[first].TryGetLineIntersection(line);
    if (!start) continue;
    std::vector<Float2> kept = {*start};
    for (size_t i = 0; i < Edges.size(); i++) {
      const Edge& edge = Edges[(first + i) % Edges.size()];
      // The crossing of the first edge is already in the list.
      auto crossing = i == 0 ? std::nullopt : edge.TryGetLineIntersection(line);
      if (crossing) kept.push_back(*crossing);
      if (GetLineSide(line, edge.End) != LineSide::Down) kept.push_back(edge.End);
    }
    return Polygon(kept);
  }
  return *this;
}

Polygon Polygon::Cut(Float2 r0, Float2 r1, Float2 w1) const {
  // Both lines are endless in both directions, so the signs of the dot products below pick the
  // half that is meant.
  const LineN<Float2> leaving(r0, r1), arriving(r0, w1);
  std::vector<Float2> kept = {r0};
  for (size_t first = 0; first < Edges.size(); first++) {
    auto start = Edges[first].TryGetLineIntersection(leaving);
    if (!start || (*start - r0) * r1 <= 0) continue;
    kept.push_back(*start);
    AppendUnlessSame(kept, Edges[first].End);
    for (size_t i = 1; i < Edges.size(); i++) {
      const Edge& edge = Edges[(first + i) % Edges.size()];
      auto end = edge.TryGetLineIntersection(arriving);
      // The outline arrives at r0 along w1, so it comes from a point behind r0: with w1 pointing
      // down, from one above.
      if (end && (*end - r0) * w1 < 0) {
        AppendUnlessSame(kept, *end);
        break;
      }
      AppendUnlessSame(kept, edge.End);
    }
    break;
  }
  return Polygon(kept);
}

Polygon::Piece Polygon::AddBuildUpToNextIntersectionPoint(const LineN<Float2>& line, bool ltr) const {
  for (size_t i = 0; i < Edges.size(); i++) {
    auto start = Edges[i].TryGetLineIntersection(line);
    // Looks for the edge on which the line starts, within 0.01.
    if (!start || !start->EpsilonEquals(line.Start, 0.01f)) continue;
    const Edge& neighbour = ltr ? *Edges[i].NextEdge : *Edges[i].PreviousEdge;
    auto corner = TryGetIntersection(line, LineN<Float2>::FromPoints(neighbour.Start, neighbour.End), 1e-6f);
    // There is nothing to extend if the neighbour is parallel to the line or already meets it.
    if (!corner || neighbour.TryGetLineIntersection(line)) continue;

    // The corner between edge i and `neighbour` moves to where `line` meets the extension of `neighbour`.
    const size_t end = (i + 1) % Points.size();
    std::vector<Float2> points = Points;
    points[ltr ? end : i] = *corner;
    // The start becomes a corner between the two ends of edge i, unless it nearly coincides with
    // the end that stays. With `ltr` the order is Points[i], start, corner; otherwise it is
    // corner, start, Points[end], and NewEdge runs against the ring.
    if (start->DistanceTo(Points[ltr ? i : end]) > 0.1f) points.insert(points.begin() + ptrdiff_t(i) + 1, *start);
    return {Polygon(points), Edge(*start, *corner)};
  }
  return {*this, std::nullopt};
}

}  // namespace tessor::ExtendedPolygonStructures
