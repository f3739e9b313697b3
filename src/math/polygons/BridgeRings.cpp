#include "math/polygons/BridgeRings.h"

#include <algorithm>
#include <limits>

namespace tessor {
namespace {

using SpaceRing = std::vector<Float3>;

// Lengths and areas that differ by less than these count as equal. Round dimensions often make two ways to join the
// rings equally good, and if rounding chose between them, BridgeRings would give other faces after saving and loading.
constexpr float EqualLengths = 0.05f;  // mm
constexpr double EqualSizes = 100;     // mm²

// A line from one ring to the other. Two successive rungs share one end, and their other ends are neighbouring corners
// of a ring, so they enclose a triangle.
struct Rung {
  Float3 OnA, OnB;
};

struct Ladder {
  std::vector<Rung> Rungs;  // once around the rings; the first rung follows the last
  double Size = 0;          // twice the area of the triangles between the rungs
};

Float3 GetNearestOnSide(Float3 start, Float3 end, Float3 point) {
  const Float3 along = end - start;
  return start + along * std::clamp(Float3::Dot(point - start, along) / Float3::Dot(along, along), 0.0f, 1.0f);
}

// Gives the ring a corner opposite each corner of the other ring that has none nearby. The triangles at such a corner
// would else reach far along the ring, and lie across the space that the rings enclose.
SpaceRing AddOppositeCorners(SpaceRing ring, const SpaceRing& other) {
  for (const Float3 corner : other) {
    size_t nearestSide = 0;
    Float3 opposite = ring.front();
    float toCorner = std::numeric_limits<float>::infinity();
    for (size_t i = 0; i < ring.size(); i++) {
      toCorner = std::min(toCorner, corner.DistanceTo(ring[i]));
      const Float3 point = GetNearestOnSide(ring[i], ring[(i + 1) % ring.size()], corner);
      if (corner.DistanceTo(point) < corner.DistanceTo(opposite) - EqualLengths) {
        nearestSide = i;
        opposite = point;
      }
    }
    constexpr float nearby = 2;  // a corner is nearby within this multiple of the gap between the rings
    if (toCorner > nearby * (corner.DistanceTo(opposite) + EqualLengths))
      ring.insert(ring.begin() + long(nearestSide) + 1, opposite);
  }
  return ring;
}

// The normal of the triangle between two rungs. Its length is twice the triangle's area.
Float3 GetStepNormal(const Rung& from, const Rung& to) {
  const Float3 moved = to.OnA == from.OnA ? to.OnB : to.OnA;
  return Float3::Cross(moved - from.OnB, from.OnA - from.OnB);
}

// Joins the two rings by the strip of triangles (a Ladder) that has the least area, among those whose first rung
// connects a[0] and b[0].
Ladder FindLeastLadder(const SpaceRing& a, const SpaceRing& b) {
  const auto rung = [&](size_t i, size_t j) { return Rung{a[i % a.size()], b[j % b.size()]}; };
  // ways[i][j] is the best strip of triangles from rung(0, 0) to rung(i, j): twice its area, and whether its last
  // triangle advances along ring `a` rather than `b`.
  struct Way {
    double Size = 0;
    bool IsAlongA = false;
  };
  std::vector ways(a.size() + 1, std::vector<Way>(b.size() + 1));
  for (size_t i = 0; i <= a.size(); i++) {
    for (size_t j = i == 0 ? 1 : 0; j <= b.size(); j++) {
      const auto comingFrom = [&](size_t i0, size_t j0) {
        return ways[i0][j0].Size + GetStepNormal(rung(i0, j0), rung(i, j)).Length();
      };
      constexpr double never = std::numeric_limits<double>::infinity();
      const double alongA = i > 0 ? comingFrom(i - 1, j) : never, alongB = j > 0 ? comingFrom(i, j - 1) : never;
      const bool isAlongA = j == 0 || alongA < alongB - EqualSizes;
      ways[i][j] = {isAlongA ? alongA : alongB, isAlongA};
    }
  }

  Ladder ladder{{}, ways.back().back().Size};
  for (size_t i = a.size(), j = b.size(); i + j > 0;) {
    --(ways[i][j].IsAlongA ? i : j);
    ladder.Rungs.push_back(rung(i, j));
  }
  std::ranges::reverse(ladder.Rungs);
  return ladder;
}

// The rungs of the strip of triangles that joins the two rings with the least area. Each corner of `b` is tried as the
// partner of a[0].
std::vector<Rung> FindRungs(const SpaceRing& a, SpaceRing b) {
  Ladder least = FindLeastLadder(a, b);
  for (size_t start = 1; start < b.size(); start++) {
    std::rotate(b.begin(), b.begin() + 1, b.end());
    Ladder ladder = FindLeastLadder(a, b);
    if (ladder.Size < least.Size - EqualSizes) least = std::move(ladder);
  }
  return least.Rungs;
}

// The rungs at which the strip between the rings bends: the triangles on their two sides have different normals.
std::vector<Rung> FindCreases(const std::vector<Rung>& rungs) {
  constexpr float flat = 0.001f;
  std::vector<Rung> creases;
  for (size_t i = 0; i < rungs.size(); i++) {
    const Rung &before = rungs[(i + rungs.size() - 1) % rungs.size()], &after = rungs[(i + 1) % rungs.size()];
    if (!GetStepNormal(before, rungs[i]).Normalize().EpsilonEquals(GetStepNormal(rungs[i], after).Normalize(), flat))
      creases.push_back(rungs[i]);
  }
  return creases;
}

}  // namespace

std::vector<std::vector<Float3>> BridgeRings(const std::vector<Float3>& a, const std::vector<Float3>& b) {
  if (a.empty() || b.empty()) return {};
  const std::vector<Rung> creases = FindCreases(FindRungs(AddOppositeCorners(a, b), AddOppositeCorners(b, a)));
  std::vector<std::vector<Float3>> pieces;
  for (size_t i = 0; i < creases.size(); i++) {
    const Rung &from = creases[i], &to = creases[(i + 1) % creases.size()];
    std::vector<Float3> corners{from.OnB, from.OnA};
    if (to.OnA != from.OnA) corners.push_back(to.OnA);
    if (to.OnB != from.OnB) corners.push_back(to.OnB);
    if (corners.size() > 2) pieces.push_back(std::move(corners));
  }
  return pieces;
}

}  // namespace tessor
