#pragma once
#include <functional>
#include <string>
#include <variant>

#include "math/Float2.h"
#include "math/LineN.h"
#include "utility/Ref.h"

namespace tessor {

struct ISnappingFeedback;

// What a dragged point may be pulled onto. Coordinates are in millimetres of the view's plane.
struct SnappingPrimitiveBase {
  std::string Name = {};
  float Weight = 0;                              // how strongly it pulls
  Ref<ISnappingFeedback> SnappingFeedback = {};  // shows it once something has snapped to it; several can share one
  std::function<void(Float2 at)> OnSnapped = {};

  // Raises an InvalidOperationError without an `OnSnapped`.
  void NotifySnapped(Float2 at) const;
};

struct LineSnappingPrimitive : SnappingPrimitiveBase {
  LineN<Float2> Line;
};

struct PointSnappingPrimitive : SnappingPrimitiveBase {
  Float2 Point;
};

using SnappingPrimitive = std::variant<LineSnappingPrimitive, PointSnappingPrimitive>;

inline const SnappingPrimitiveBase& BaseOf(const SnappingPrimitive& primitive) {
  return std::visit([](const SnappingPrimitiveBase& base) -> const SnappingPrimitiveBase& { return base; }, primitive);
}

}  // namespace tessor
