#pragma once
#include <functional>
#include <optional>
#include <variant>
#include <vector>

#include "math/primitives/LineN.h"
#include "math/vectors/Float2.h"
#include "utility/Ref.h"

namespace tessor {

struct ISnappingFeedback;

// A target gives way to nearby ones of an earlier rank, however weak these are, and only decides what they leave open.
// So a wall says how far from it a box stands, the joints of the tiles where along the wall, and the grid, which is
// everywhere, comes last.
enum class SnappingRank { Element, Tiles, Grid };

// A snapping target: a line or point onto which a dragged point may be pulled. Coordinates are in millimetres of the
// view's plane.
struct SnappingPrimitiveBase {
  float Weight = 0;  // how strongly this target attracts a dragged point
  SnappingRank Rank = SnappingRank::Element;
  std::optional<std::size_t> OnlyFor = {};       // the index of the one dragged point that is pulled; empty for all
  Ref<ISnappingFeedback> SnappingFeedback = {};  // draws the target once snapped to; targets can share one
  std::function<void(Float2 at)> OnSnapped = {};

  // Raises an InvalidOperationError without an `OnSnapped`.
  void NotifySnapped(Float2 at) const;
};

struct LineSnappingPrimitive : SnappingPrimitiveBase {
  LineN<Float2> Line;
  // The length of an edge that begins at `Line.Start`; empty for an endless line. What is dragged past the end of an
  // edge can still snap into line with it, but the edge then counts no more than the joints of tiles.
  std::optional<float> Length = {};
};

struct PointSnappingPrimitive : SnappingPrimitiveBase {
  Float2 Point;
};

using SnappingPrimitive = std::variant<LineSnappingPrimitive, PointSnappingPrimitive>;

inline const SnappingPrimitiveBase& BaseOf(const SnappingPrimitive& primitive) {
  return std::visit([](const SnappingPrimitiveBase& base) -> const SnappingPrimitiveBase& { return base; }, primitive);
}

// Whether the target comes within `radius` of the centre.
bool MayIntersectNeighbourhood(const SnappingPrimitive& primitive, Float2 center, float radius);
// The primitive moved or turned, without its `OnSnapped`.
SnappingPrimitive Transform(const SnappingPrimitive& primitive, const std::function<Float2(Float2)>& transform);

namespace NearestPointFinder {
// The place on the primitive that is nearest to the point.
Float2 FindNearestPoint(const SnappingPrimitive& primitive, Float2 point);
}  // namespace NearestPointFinder

// The crossings of a primitive with a line, a circle or another primitive. Lines are endless, and a point counts as
// lying on something up to 0.01 mm beside it.
namespace LineIntersector {
std::optional<Float2> FindIntersection(const LineN<Float2>& line, const SnappingPrimitive& primitive);
}
namespace CircleIntersector {
std::vector<Float2> FindIntersection(Float2 center, float radius, const SnappingPrimitive& primitive);
}
namespace Primitives::Intersection {
std::optional<Float2> Find(const SnappingPrimitive& primitive, const SnappingPrimitive& other);
}

}  // namespace tessor
