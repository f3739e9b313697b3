#include "geometry/Triangulation.h"

#include <algorithm>
#include <deque>
#include <numbers>
#include <span>
#include <unordered_map>

#include "geometry/Convert.h"
#include "geometry/Ring.h"
#include "geometry/shapes/sweep/Scanline.h"
#include "math/meshes/TriangleMesh.h"
#include "math/primitives/CoordinateSpace2d.h"
#include "utility/EnumerableExtensions.h"

namespace tessor::Geom2D {

namespace {

// A corner of an outline that is being cut up. The inside lies on the left of the edges.
struct Corner {
  int32_t Index;
  Point2D Place;
  Corner *Previous = nullptr, *Next = nullptr;
  Corner* Right = nullptr;  // the next corner, of any outline, in the order of ascending x
};

void Join(Corner& from, Corner& to) {
  from.Next = &to;
  to.Previous = &from;
}

void CutOff(Corner& corner) {
  Join(*corner.Previous, *corner.Next);
  Join(corner, corner);
}

// Positive for a turn to the left at b.
double Turn(const Corner& a, const Corner& b, const Corner& c) {
  return Point2D::ThreePointsTurnDir(a.Place, b.Place, c.Place);
}

// Places that are closer than this are the same, and a corner that is closer to an edge lies on it.
constexpr double Tolerance = 1e-4;

double TurnTolerance(const Corner& a, const Corner& b) {
  return Tolerance * (std::abs(a.Place.X - b.Place.X) + std::abs(a.Place.Y - b.Place.Y));
}

// Whether `other` lies left of the edge from a to b, or on it.
bool IsLeftOrOn(const Corner& a, const Corner& b, const Corner& other) {
  return Turn(a, b, other) >= -TurnTolerance(a, b);
}

// Whether `other` lies in or on the triangle that `ear` makes with its two neighbours, and is none of its tips.
bool EarContains(const Corner& ear, const Corner& other) {
  const Corner &a = *ear.Previous, &b = *ear.Next;
  for (const Corner* tip : {&a, &ear, &b})
    if (other.Place == tip->Place) return false;
  return IsLeftOrOn(a, ear, other) && IsLeftOrOn(ear, b, other) && IsLeftOrOn(b, a, other);
}

// Whether the way from `corner` to `other` starts out into the inside of the outline.
bool IsFacing(const Corner& corner, const Corner& other) {
  const bool isLeftOfFirst = Turn(*corner.Previous, corner, other) > 0;
  const bool isLeftOfSecond = Turn(corner, *corner.Next, other) > 0;
  const bool isConvex = Turn(*corner.Previous, corner, *corner.Next) >= 0;
  return isConvex ? isLeftOfFirst && isLeftOfSecond : isLeftOfFirst || isLeftOfSecond;
}

// The angle, through the inside, from the edge that leaves `corner` to the edge that comes from `previous`.
double InsideAngle(const Corner& corner, const Corner& previous) {
  const double angle = (previous.Place - corner.Place).GetAngle(corner.Next->Place - corner.Place);
  return angle < 0 ? angle + 2 * std::numbers::pi : angle;
}

// Triangulates outlines by ear clipping, always at the leftmost corner. If another corner lies in that ear, a diagonal
// between the two is cut first: it splits the outline, or joins it with a hole.
class OutlineCutter {
 public:
  void AddOutline(const IndexedRing& outline, std::span<const Point2D> points) {
    const size_t first = _corners.size();
    for (const int32_t index : outline.Indexes) {
      const Point2D& p = points[index];
      if (_corners.size() > first && _corners.back().Place == p) continue;
      _corners.push_back({index, p});
    }
    while (_corners.size() > first + 1 && _corners.back().Place == _corners[first].Place) _corners.pop_back();
    for (size_t i = first; i < _corners.size(); ++i)
      Join(_corners[i], _corners[i + 1 == _corners.size() ? first : i + 1]);
  }

  // Appends the triangles. Gives up, and returns false, where outlines cross.
  bool Cut(std::vector<IndexedTriangle>& triangles) {
    Corner* corner = SortFromLeft();
    SeparateTouching(corner);
    // Each CutBetween adds corners, and on an outline that crosses itself that might never end, so they are limited.
    const size_t mostCorners = 5 * _corners.size();
    while (corner) {
      if (Corner* obstacle = FindObstacle(*corner)) {
        if (_corners.size() >= mostCorners) return false;
        CutBetween(*corner, *obstacle);
        continue;
      }
      Corner &previous = *corner->Previous, &next = *corner->Next;
      const double turn = Turn(previous, *corner, next);
      // The leftmost corner turns right only where outlines cross: the triangles so far then cover too much.
      if (turn < -TurnTolerance(previous, *corner) - TurnTolerance(*corner, next)) return false;
      if (turn > 0) triangles.push_back({previous.Index, corner->Index, next.Index});
      CutOff(*corner);
      corner = corner->Right;
    }
    return true;
  }

 private:
  static void Align(double smaller, double& larger) {
    if (larger - smaller <= Tolerance) larger = smaller;
  }

  Corner* SortFromLeft() {
    std::vector<Corner*> sorted;
    sorted.reserve(_corners.size());
    for (Corner& corner : _corners) sorted.push_back(&corner);
    // Of two corners with the same x, the lower one comes first.
    auto place = [](const Corner* corner) { return std::pair(corner->Place.X, corner->Place.Y); };
    std::ranges::stable_sort(sorted, {}, place);
    // Corners that only rounding keeps apart get the same place, first in x and then in y.
    for (size_t i = 1; i < sorted.size(); ++i) Align(sorted[i - 1]->Place.X, sorted[i]->Place.X);
    std::ranges::stable_sort(sorted, {}, place);
    for (size_t i = 1; i < sorted.size(); ++i) {
      if (sorted[i - 1]->Place.X == sorted[i]->Place.X) Align(sorted[i - 1]->Place.Y, sorted[i]->Place.Y);
      sorted[i - 1]->Right = sorted[i];
    }
    return sorted.empty() ? nullptr : sorted.front();
  }

  // Where several corners lie in one place, exchanges their incoming edges so that each corner has the smallest
  // InsideAngle. The angles of these corners then don't overlap.
  static void SeparateTouching(Corner* corner) {
    for (; corner; corner = corner->Right) {
      for (Corner* other = corner->Right; other && other->Place == corner->Place; other = other->Right) {
        Corner &previous = *corner->Previous, &otherPrevious = *other->Previous;
        if (InsideAngle(*corner, otherPrevious) >= InsideAngle(*corner, previous)) continue;
        Join(previous, *other);
        Join(otherPrevious, *corner);
      }
      // Outlines that touch along a line leave a spike without an inside.
      if (InsideAngle(*corner, *corner->Previous) != 0) continue;
      Corner &previous = *corner->Previous, &next = *corner->Next;
      CutOff(*corner);
      if (previous.Place == next.Place) CutOff(next);
    }
  }

  // The corner that lies in the ear at `corner` and farthest from the edge that cutting the ear would make, or null. No
  // edge runs between it and `corner`.
  static Corner* FindObstacle(const Corner& corner) {
    const Corner &a = *corner.Previous, &b = *corner.Next;
    const double height = Turn(a, corner, b);
    if (!(height > TurnTolerance(a, b))) return nullptr;
    const double width = std::max(a.Place.X, b.Place.X) - corner.Place.X;
    Corner* closest = nullptr;
    double least = height + TurnTolerance(a, b);
    for (Corner* other = corner.Right; other; other = other->Right) {
      if (other->Place.X - corner.Place.X > width * (least / height) * (1 + 1e-9)) break;
      if (!EarContains(corner, *other) || !IsFacing(*other, corner)) continue;
      const double distance = height - Turn(b, a, *other);
      // Of equally far corners in a row the last one is taken, as an edge may run through the others.
      if (distance > least || (distance == least && closest && Turn(corner, *closest, *other) >= 0)) continue;
      closest = other;
      least = distance;
    }
    return closest;
  }

  void CutBetween(Corner& a, Corner& b) {
    Corner &otherA = Duplicate(a), &otherB = Duplicate(b);
    Join(*b.Previous, otherB);
    Join(otherA, *a.Next);
    Join(otherB, otherA);
    Join(a, b);
  }

  Corner& Duplicate(Corner& corner) {
    Corner& duplicate = _corners.emplace_back(corner);
    corner.Right = &duplicate;
    return duplicate;
  }

  std::deque<Corner> _corners;
};

// Triangulates the outlines by ear clipping. Adds nothing, and returns false, if the outlines cross.
bool AddEars(const std::vector<const IndexedRing*>& outlines, IndexedTriangleCollection& result) {
  const size_t triangles = result.size();
  OutlineCutter cutter;
  for (const IndexedRing* outline : outlines) cutter.AddOutline(*outline, result.Points);
  if (cutter.Cut(result)) return true;
  result.resize(triangles);
  return false;
}

// Adds the trapezium between the lines `lower` and `upper`, from x = `left` to x = `right`. Both lines have x and y
// exchanged (see AddTrapezia), so XforY gives their y at an x.
void AddTrapezium(const Curve& lower, const Curve& upper, double left, double right,
                  IndexedTriangleCollection& result) {
  const auto first = static_cast<int32_t>(result.Points.size());
  const Point2D a(left, lower.XforY(left)), b(right, lower.XforY(right));
  const Point2D c(right, upper.XforY(right)), d(left, upper.XforY(left));
  result.Points.insert(result.Points.end(), {a, b, c, d});
  if (c.Y - b.Y > Tolerance) result.push_back({first, first + 1, first + 2});
  if (d.Y - a.Y > Tolerance) result.push_back({first, first + 2, first + 3});
}

// Triangulates, by way of trapezia, the area that the outlines enclose counterclockwise, even if they cross. Unlike
// AddEars it adds new points, and it makes more triangles.
void AddTrapezia(const std::vector<const IndexedRing*>& outlines, IndexedTriangleCollection& result) {
  CurveList pieces;
  for (const IndexedRing* outline : outlines) {
    const Point2D* start = &result.Points[outline->Indexes.back()];
    for (const int32_t index : outline->Indexes) {
      const Point2D& end = result.Points[index];
      // x and y are exchanged, so that the Scanline, which moves along y, sweeps the outlines from left to right.
      double line[] = {start->Y, start->X, end.Y, end.X};
      Curve::InsertPiece(pieces, line, 2, Curve::Increasing);
      start = &end;
    }
  }
  // For each trapezium that the sweep has begun but not finished: its left x, keyed by the edge that is its lower side.
  std::unordered_map<const Scanline::Edge*, double> starts;
  for (Scanline scanline(pieces, {}); scanline.Advance();) {
    const double x = scanline.Y();
    auto isLowerSide = [x](const Scanline::Edge* edge) { return edge->Bottom > x && edge->After.Left > 0; };
    for (const auto& [first, last] : scanline.Changes()) {
      for (const Scanline::Edge* edge = first; edge != last; edge = edge->NextAbove) {
        if (isLowerSide(edge) && edge->Next == edge->NextAbove) continue;
        if (const auto start = starts.extract(edge))
          AddTrapezium(*edge->Piece, *edge->NextAbove->Piece, start.mapped(), x, result);
      }
      for (const Scanline::Edge* edge = first; edge != last; edge = edge->Next)
        if (isLowerSide(edge)) starts.try_emplace(edge, x);
    }
  }
}

}  // namespace

bool IndexedTriangle::Contains(const Point2D& p, const IndexedTriangleCollection& triangles) const {
  auto encloses = [&](const Point2D& a, const Point2D& b, const Point2D& c) {
    return IsOnLeftHalfPlane(a, b, p) && IsOnLeftHalfPlane(b, c, p) && IsOnLeftHalfPlane(c, a, p);
  };
  const Point2D &p1 = triangles.Points[P1], &p2 = triangles.Points[P2], &p3 = triangles.Points[P3];
  return encloses(p1, p2, p3) || encloses(p3, p2, p1);
}

size_t IndexedTriangleCollection::GetSize(const Ring& ring) {
  size_t size = ring.Points.size();
  for (const Ring& inner : ring.InnerRings) size += GetSize(inner);
  return size;
}

IndexedRing IndexedTriangleCollection::AddRing(const Ring& ring) {
  auto index = static_cast<int32_t>(Points.size());
  Points.resize(Points.size() + GetSize(ring));
  return AddPoints(ring, index);
}

IndexedRingCollection IndexedTriangleCollection::AddRings(const RingCollection& rings) {
  IndexedRingCollection indexed;
  for (const Ring& ring : rings) indexed.push_back(AddRing(ring));
  return indexed;
}

// Writes the points of the ring into Points from `index` on, and moves `index` past them.
IndexedRing IndexedTriangleCollection::AddPoints(const Ring& ring, int32_t& index) {
  IndexedRing indexed;
  indexed.Indexes.reserve(ring.Points.size());
  for (const Point2D& point : ring.Points) {
    Points[index] = point;
    indexed.Add(index++);
  }
  for (const Ring& inner : ring.InnerRings) indexed.InnerRings.push_back(AddPoints(inner, index));
  return indexed;
}

TriangleMesh IndexedTriangleCollection::ToMesh3d(const CoordinateSpace2d& space) const {
  std::vector<Float3> points =
      SelectArray(Points, [&](const Point2D& p) { return space.ToGlobalSpace(Convert::Cast(p)); });
  std::vector<Float3> normals(points.size(), space.Normal);
  std::vector<int32_t> indices;
  for (const IndexedTriangle& triangle : *this) indices.insert(indices.end(), {triangle.P1, triangle.P2, triangle.P3});
  return {std::move(points), std::move(normals), std::move(indices)};
}

void Triangulation::Triangulate(const IndexedRing& ring, IndexedTriangleCollection& result) {
  if (ring.IsEmpty(result.Points)) return;
  std::vector<const IndexedRing*> outlines{&ring};
  for (const IndexedRing& hole : ring.InnerRings)
    if (!hole.IsEmpty(result.Points)) outlines.push_back(&hole);
  // AddEars fails on crossing outlines. Flattening two curves that run close together can make even an Area's rings
  // cross.
  if (!AddEars(outlines, result)) AddTrapezia(outlines, result);

  for (const IndexedRing* hole : std::span(outlines).subspan(1))
    for (const IndexedRing& island : hole->InnerRings) Triangulate(island, result);
}

void Triangulation::Triangulate(const Ring& ring, IndexedTriangleCollection& result) {
  const size_t points = result.Points.size(), triangles = result.size();
  Triangulate(result.AddRing(ring), result);
  // A ring without triangles leaves no points either, or its mesh would not count as empty.
  if (result.size() == triangles) result.Points.resize(points);
}

void Triangulation::Triangulate(const RingCollection& rings, IndexedTriangleCollection& result) {
  for (const Ring& ring : rings) Triangulate(ring, result);
}

IndexedTriangleCollection Triangulation::Triangulate(const RingCollection& rings) {
  IndexedTriangleCollection triangles;
  Triangulate(rings, triangles);
  return triangles;
}

IndexedTriangleCollection Triangulation::Triangulate(const Ring& ring) { return Triangulate(RingCollection{ring}); }

}  // namespace tessor::Geom2D
