#pragma once
#include <optional>
#include <string>

#include "math/measurements/Distance2.h"
#include "model/elements/IPickableItem.h"

namespace tessor {

struct Wall;

// Where a wall starts or ends, seen from above. Walls own their knots; a knot only knows its walls.
struct WallKnot : IPickableItem {
  Distance2 Location;

  bool IsSelectable() const override { return true; }
  bool IsEditable() const override { return true; }

  // Not used by the planner:
  std::string ToString() const;
};

// An open end of a chain of walls.
struct WallKnot1 : WallKnot {
  WeakRef<tessor::Wall> Wall;
  std::optional<Distance2> OpenedAt;          // where it was when a wall was removed from here
  Ref<IPickableItem> Clone() const override;  // copies only the Location
};

// A joint of two walls.
struct WallKnot2 : WallKnot {
  WeakRef<Wall> PreviousWall;                 // the wall that ends at this knot
  WeakRef<Wall> NextWall;                     // the wall that starts at this knot
  Ref<IPickableItem> Clone() const override;  // copies only the Location
};

}  // namespace tessor
