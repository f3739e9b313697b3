#pragma once
#include <vector>

#include "geometry/Point2DCollection.h"

namespace tessor::Geom2D {

struct Ring;

// Rings that lie side by side: the outlines of a shape, or the holes of one outline.
class RingCollection : public std::vector<Ring> {
 public:
  using std::vector<Ring>::vector;

  // One list of points for each ring, in single precision and without its inner rings.
  std::vector<std::vector<Float2>> ToZelcraftRingPointCollection() const;

  // Not used by the planner:
  void ReverseRings();
};

// A closed ring of points, the last one joined to the first, with the rings that lie directly inside it: the holes of
// an outline, the islands of a hole.
struct Ring {
  Point2DCollection Points;
  RingCollection InnerRings;

  Directions Direction() const;
  void ReverseThisOnly();
  // Gives this ring the direction, the rings inside it the opposite one, and so on.
  void SetDirection(Directions directionToSet);
  // Makes this ring run counterclockwise, its holes clockwise, and so on.
  void Normalise();

  // Not used by the planner:
  // Adds the point unless it repeats the first or the last one (squared distance below 0.005).
  void Add(const Point2D& point);
  // A copy whose points, and those of all inner rings, have gone through Add again.
  Ring Colone() const;
  void Reverse();
  // Whether two edges that are no neighbours cross.
  bool SelfCross() const;
};

}  // namespace tessor::Geom2D
