/*
 * Builds, orients and tests nested rings. Changing direction only reorders points, and recursion
 * through InnerRings carries it inwards: SetDirection asks for the opposite at each depth, whereas
 * Reverse and ReverseRings call each other to turn every ring.
 */
#include "geometry/Ring.h"

#include <algorithm>

#include "geometry/shapes/tools/Segment2D.h"
#include "math/vectors/Directions.h"
#include "math/vectors/Float2.h"

namespace tessor::Geom2D {

void Ring::Add(const Point2D& point) {
  constexpr double epsilon = 0.005;
  // The distances are squared, so points closer than about 0.07 are dropped. Testing the first
  // point too leaves out a repeated closing point, as the ring closes by itself.
  if (!Points.empty() && (Points.front().DistanceSqr(point) < epsilon || Points.back().DistanceSqr(point) < epsilon))
    return;
  Points.push_back(point);
}

Ring Ring::Colone() const {
  Ring copy;
  for (const Point2D& point : Points) copy.Add(point);
  for (const Ring& inner : InnerRings) copy.InnerRings.push_back(inner.Colone());
  return copy;
}

Directions Ring::Direction() const { return DirectionCalculator::GetRingBypassDirection(Points); }

void Ring::ReverseThisOnly() { std::reverse(Points.begin(), Points.end()); }

void Ring::Reverse() {
  ReverseThisOnly();
  InnerRings.ReverseRings();
}

void Ring::SetDirection(Directions directionToSet) {
  if (Direction() != directionToSet) ReverseThisOnly();
  Directions inner = directionToSet == Directions::Clockwise ? Directions::Counterclockwise : Directions::Clockwise;
  for (Ring& ring : InnerRings) ring.SetDirection(inner);
}

void Ring::Normalise() { SetDirection(Directions::Counterclockwise); }

bool Ring::SelfCross() const {
  // Written as i + 1 < size() because size() - 1 would wrap round on an empty ring.
  for (size_t i = 0; i + 1 < Points.size(); ++i) {
    const Segment2D edge(Points[i], Points[i + 1]);
    // Starts past the edge that shares Points[i + 1]; the modulo adds the edge from the last point
    // to the first.
    for (size_t j = i + 2; j < Points.size(); ++j)
      if (edge.CrossedWith({Points[j], Points[(j + 1) % Points.size()]}, false)) return true;
  }
  return false;
}

void RingCollection::ReverseRings() {
  for (Ring& ring : *this) ring.Reverse();
}

std::vector<std::vector<Float2>> RingCollection::ToZelcraftRingPointCollection() const {
  std::vector<std::vector<Float2>> rings;
  for (const Ring& ring : *this) rings.push_back(ring.Points.ToZelcraftPointCollection());
  return rings;
}

}  // namespace tessor::Geom2D
