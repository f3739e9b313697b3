#pragma once
#include <optional>
#include <span>
#include <vector>

#include "math/numbers/SharedArray.h"
#include "math/primitives/LineN.h"
#include "math/primitives/LineSegment.h"
#include "math/primitives/Ray.h"

// A polygon as a ring of directed sides, and what splits it: its own crossings, a line, two rays. Left and right are
// meant with y pointing up, so that the inside of a counterclockwise polygon lies left of every side.
// Not used by the planner.
namespace tessor::ExtendedPolygonStructures {

// A directed side of a polygon.
struct Edge : LineSegment {
  using LineSegment::LineSegment;

  // The neighbours in the ring, for as long as the polygon or a copy of it lives. Null for an edge of no polygon.
  const Edge *NextEdge = nullptr, *PreviousEdge = nullptr;

  // The side on which a point lies of the endless line through the edge, without a tolerance.
  bool IsPointLeft(Float2 point) const { return Side(point) > 0; }
  bool IsPointRight(Float2 point) const { return Side(point) < 0; }
  bool IsPointOn(Float2 point) const { return Side(point) == 0; }
  float DistanceToPoint(Float2 point) const;
  // The normal that points to the left and is as long as the edge.
  Float2 Normal() const { return (End - Start).CwOrt(); }

 private:
  double Side(Float2 point) const;
};

// A closed outline. No operation changes it: each returns a new polygon.
class Polygon {
 public:
  // All coordinates are rounded to 4 decimals, so that points meant to be the same are. Fewer than three points give a
  // polygon without edges.
  explicit Polygon(std::span<const Float2> points);

  SharedArray<Edge> Edges;  // each one starts where the one before ends, and the first where the last ends
  std::vector<Float2> Points;

  struct Piece;

  bool ContainsPoint(Float2 point) const;
  // Whether the point lies within 0.001 of an edge.
  bool OnEdges(Float2 point) const;
  // Whether a corner of the other polygon lies in this one.
  bool IntersectWith(const Polygon& other) const;
  // The polygon moved so that the middle of its bounding box is the origin.
  Polygon Normalize() const;
  // The pieces that don't cross themselves, without those that run clockwise: where a counterclockwise polygon was made
  // smaller than its narrow parts allow, these have turned inside out. Clockwise slivers below 1 mm² stay.
  std::vector<Polygon> Optimize() const;
  // The nearest point of the edges. It is only right for a point outside a counterclockwise polygon.
  Float2 FindClosestPointToPoint(Float2 point) const;
  // Where the line meets the edges, sorted along the line. At a corner it meets two.
  std::vector<Float2> FindLineIntersectionPoints(const LineN<Float2>& line) const;
  // The crossing of moveLine and the edges that comes last before controlPoint, or the very last crossing if
  // controlPoint is within 0.1 of it. Nothing for a control point before the first crossing or beyond the last.
  std::optional<Float2> GetPointOnLineBeforeConstrolPoint(const LineN<Float2>& moveLine, Float2 controlPoint) const;
  // Where the ray first meets an edge.
  std::optional<Float2> GetIntersectionPoint(const Ray<Float2>& ray) const;
  // The part on one side of the line, and the new edge along it: with `ltr` the part on the left of the line's
  // direction, otherwise the one on the right.
  Piece Slice(const LineN<Float2>& line, bool ltr) const;
  // The part of the polygon on the right of the line, with the first crossing as its first corner. The whole polygon if
  // the line crosses no edge.
  Polygon Slice(const LineN<Float2>& line) const;
  // The wedge of the polygon at the point r0. Its outline leaves r0 in the direction r1, follows the polygon's edges,
  // and returns to r0 in the direction w1.
  Polygon Cut(Float2 r0, Float2 r1, Float2 w1) const;
  // For a line that starts on an edge and leads outside: grows the polygon up to the line, by extending the next edge
  // (ltr) or the previous one. NewEdge is the edge that it gains along the line.
  Piece AddBuildUpToNextIntersectionPoint(const LineN<Float2>& line, bool ltr) const;

 private:
  Float2 _polygonPosition;  // the middle of the bounding box
};

// The result of slicing or growing a polygon, and its new edge along the line, if it has one.
struct Polygon::Piece {
  Polygon Outline;
  std::optional<Edge> NewEdge;
};

struct Link;

// A polygon as a node of a graph, with the Links that join it to its neighbours.
struct PolygonNode : Polygon {
  using Polygon::Polygon;
  std::vector<Link> Links;
};

// An edge at which two polygons are joined.
struct Link : Edge {
  PolygonNode *Poly0, *Poly1;

  Link(Float2 p0, Float2 p1, PolygonNode& poly0, PolygonNode& poly1) : Edge(p0, p1), Poly0(&poly0), Poly1(&poly1) {}
  Link(const Edge& edge, PolygonNode& poly0, PolygonNode& poly1) : Link(edge.Start, edge.End, poly0, poly1) {}

  void SetLink() { Poly0->Links.push_back(*this); }
};

}  // namespace tessor::ExtendedPolygonStructures
