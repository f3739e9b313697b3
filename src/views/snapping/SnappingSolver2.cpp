#include "views/snapping/SnappingSolver2.h"

#include <algorithm>
#include <limits>

#include "math/numbers/Range.h"
#include "math/primitives/LineExtensions.h"
#include "model/settings/Tolerances.h"
#include "views/constraints/Constraint.h"
#include "views/snapping/MovementProviders.h"

namespace tessor {

namespace {

constexpr float ShortMovement = 30;  // mm; FindBest divides a movement's weight by its length, but by no less than this

// A pointer movement (Delta), and the points that it brings onto their snap targets, as indices into Snapper::_snapped.
struct MultiSnapping {
  Float2 Delta;
  std::vector<std::size_t> Snappings;
  std::optional<bool> IsAllowed = {};  // caches the constraint's precise check
};

void EliminateSameSnappings(MultiSnapping& group) {
  std::ranges::sort(group.Snappings);
  group.Snappings.erase(std::unique(group.Snappings.begin(), group.Snappings.end()), group.Snappings.end());
}

bool Contains(const std::vector<Float2>& movements, Float2 delta) {
  return std::ranges::any_of(movements, [&](Float2 other) { return other.EpsilonEquals(delta, Tolerances::Rounding); });
}

class Snapper {
 public:
  Snapper(const ISnapMovementProvider& movementProvider, IConstraint& constraint, float distance)
      : _movementProvider(movementProvider), _constraint(constraint), _distance(distance) {}

  void SnapEach(std::span<const Float2> points, std::span<const SnappingPrimitive> primitives) {
    const auto nearPrimitives = FindNear(points, primitives);
    for (std::size_t i = 0; i < points.size(); ++i) {
      const Float2 point = points[i];
      std::vector<Float2> inLine;  // the movements that only bring the point into line with an edge
      for (const SnappingPrimitive* primitive : nearPrimitives) {
        if (BaseOf(*primitive).OnlyFor.value_or(i) != i) continue;
        const auto delta = _movementProvider.TrySnapPoint(point, *primitive, _distance);
        if (!delta || IsForbidden(*delta)) continue;
        const Float2 pointerDelta = _movementProvider.TransformDelta(point, *delta);
        const SnappingRank rank = GetRank(*primitive, *delta, points);
        const bool isOnlyInLine = rank > BaseOf(*primitive).Rank;
        if (isOnlyInLine) {
          // Edges in one line, such as those on both sides of a door, pull no more than a single one.
          if (Contains(inLine, pointerDelta)) continue;
          inLine.push_back(pointerDelta);
        }
        _snapped.push_back({point, primitive, pointerDelta, BaseOf(*primitive).Weight, rank});
        GroupOf(pointerDelta).Snappings.push_back(_snapped.size() - 1);
      }
    }
  }

  // Adds the movements by which two points reach their targets at once.
  void Combine() {
    for (std::size_t first = 0; first < _snapped.size(); ++first)
      for (std::size_t other = first + 1; other < _snapped.size(); ++other) CombinePair(first, other);
  }

  // The best movement that is allowed.
  std::optional<SnappingResult> Choose() {
    for (MultiSnapping& group : _groups) EliminateSameSnappings(group);
    const MultiSnapping* best = FindBest([&](const MultiSnapping& group) { return GetWeight(group.Snappings); });
    if (!best) return std::nullopt;
    if (std::ranges::any_of(best->Snappings,
                            [&](std::size_t snapped) { return _snapped[snapped].Rank > SnappingRank::Element; }))
      best = FindBestByRank();

    SnappingResult result{{}, best->Delta};
    for (const std::size_t snapped : best->Snappings) result.SnappedPoints.push_back(_snapped[snapped]);
    return result;
  }

 private:
  std::vector<const SnappingPrimitive*> FindNear(std::span<const Float2> points,
                                                 std::span<const SnappingPrimitive> primitives) const {
    std::vector<const SnappingPrimitive*> found;
    for (const SnappingPrimitive& primitive : primitives) {
      const auto isNear = [&](Float2 point) { return MayIntersectNeighbourhood(primitive, point, 2 * _distance); };
      if (std::ranges::any_of(points, isNear)) found.push_back(&primitive);
    }
    return found;
  }

  // Runs the constraint's fast check, and remembers the forbidden movements so as not to check them again.
  bool IsForbidden(Float2 delta) {
    if (Contains(_forbidden, delta)) return true;
    if (!_constraint.MayBeConstrainedFastCheck(delta)) return false;
    _forbidden.push_back(delta);
    return true;
  }

  // The group of the movement `delta`, which is created if there is none. If several match, the newest is taken.
  MultiSnapping& GroupOf(Float2 delta) {
    const auto found = std::find_if(_groups.rbegin(), _groups.rend(), [&](const MultiSnapping& group) {
      return group.Delta.EpsilonEquals(delta, Tolerances::Rounding);
    });
    return found != _groups.rend() ? *found : _groups.emplace_back(MultiSnapping{delta, {}});
  }

  void CombinePair(std::size_t first, std::size_t other) {
    const SnappedPoint &a = _snapped[first], &b = _snapped[other];
    const auto support = [&](Float2 pointerDelta) {
      auto& snappings = GroupOf(pointerDelta).Snappings;
      snappings.push_back(first);
      snappings.push_back(other);
    };
    if (a.Delta.EpsilonEquals(b.Delta, Tolerances::Rounding)) {
      support(a.Delta);
      return;
    }
    for (const Float2 delta : _movementProvider.TryCombineSnappings(a, b, _distance, Tolerances::Rounding))
      if (!IsForbidden(delta)) support(_movementProvider.TransformDelta(b.Point, delta));
  }

  // The allowed movement with the greatest weight per length, the shortest of equal ones. Null if every movement with a
  // positive weight is forbidden.
  const MultiSnapping* FindBest(const std::function<float(const MultiSnapping&)>& weigh) {
    struct Ranked {
      float Pull, Length;
      MultiSnapping* Group;
    };
    std::vector<Ranked> ranking;
    for (MultiSnapping& group : _groups) {
      const float weight = weigh(group), length = group.Delta.Length();
      if (weight > 0) ranking.push_back({weight / std::max(length, ShortMovement), length, &group});
    }
    std::ranges::stable_sort(ranking, {}, [](const Ranked& ranked) { return std::pair(-ranked.Pull, ranked.Length); });
    for (const auto& [pull, length, group] : ranking) {
      if (!group->IsAllowed) group->IsAllowed = !_constraint.IsConstrainedPrecise(group->Delta);
      if (*group->IsAllowed) return group;
    }
    return nullptr;
  }

  // Finds the best movement counting only near targets of the first rank, then the best of those that keep these snaps,
  // counting also the next rank, and so on. At last all targets count.
  const MultiSnapping* FindBestByRank() {
    std::vector<std::size_t> kept;
    const auto findBest = [&](const auto& choose) {
      return FindBest([&](const MultiSnapping& group) {
        return std::ranges::includes(group.Snappings, kept) ? GetWeight(choose(group)) : 0;
      });
    };
    for (const SnappingRank last : {SnappingRank::Element, SnappingRank::Tiles}) {
      const auto getNear = [&](const MultiSnapping& group) { return GetNear(group, last); };
      if (const MultiSnapping* best = findBest(getNear)) kept = getNear(*best);
    }
    return findBest([](const MultiSnapping& group) { return group.Snappings; });
  }

  // The indices of the group's snaps to targets up to the rank `last` and within half the snap distance.
  std::vector<std::size_t> GetNear(const MultiSnapping& group, SnappingRank last) const {
    std::vector<std::size_t> near;
    for (const std::size_t snapped : group.Snappings)
      if (_snapped[snapped].Rank <= last && _snapped[snapped].Delta.Length() <= _distance / 2) near.push_back(snapped);
    return near;
  }

  SnappingRank GetRank(const SnappingPrimitive& primitive, Float2 delta, std::span<const Float2> dragged) const {
    const auto* edge = std::get_if<LineSnappingPrimitive>(&primitive);
    const SnappingRank rank = BaseOf(primitive).Rank;
    return edge && edge->Length && !Touches(*edge, delta, dragged) ? std::max(rank, SnappingRank::Tiles) : rank;
  }

  // Whether a movement brings the dragged points beside the edge, and not only into line with it. All that come onto
  // the line count together, since a side can touch an edge between its own ends.
  bool Touches(const LineSnappingPrimitive& edge, Float2 delta, std::span<const Float2> dragged) const {
    constexpr float infinity = std::numeric_limits<float>::infinity();
    Range<float> along{infinity, -infinity};
    for (const Float2 point : dragged) {
      const Float2 moved = point + delta;
      if (DistanceTo(edge.Line, moved) > Tolerances::Touching) continue;
      const float place = Float2::Dot(moved - edge.Line.Start, edge.Line.Direction);
      along = {std::min(along.Min, place), std::max(along.Max, place)};
    }
    return along.Max >= -_distance / 2 && along.Min <= *edge.Length + _distance / 2;
  }

  float GetWeight(const std::vector<std::size_t>& snappings) const {
    float weight = 0;
    for (const std::size_t snapped : snappings) weight += _snapped[snapped].Weight;
    return weight;
  }

  const ISnapMovementProvider& _movementProvider;
  IConstraint& _constraint;
  const float _distance;
  std::vector<SnappedPoint> _snapped;
  std::vector<MultiSnapping> _groups;  // in the order in which they were found
  std::vector<Float2> _forbidden;
};

}  // namespace

std::optional<SnappingResult> SnappingSolver2::SnapPoints(std::span<const Float2> points,
                                                          const ISnapMovementProvider& movementProvider,
                                                          std::span<const SnappingPrimitive> primitives,
                                                          IConstraint& constraint, float distance) {
  Snapper snapper(movementProvider, constraint, distance);
  snapper.SnapEach(points, primitives);
  snapper.Combine();
  return snapper.Choose();
}

}  // namespace tessor
