/*
 * Copies knots by their Location alone; whoever clones one must link it to its wall, as
 * Wall::Clone does.
 */
#include "model/elements/WallKnot.h"

#include "model/elements/Wall.h"

namespace tessor {

std::string WallKnot::ToString() const { return Location.ToString(); }

Ref<IPickableItem> WallKnot1::Clone() const {
  Ref<WallKnot1> clone = New<WallKnot1>();
  clone->Location = Location;
  return clone;
}

Ref<IPickableItem> WallKnot2::Clone() const {
  Ref<WallKnot2> clone = New<WallKnot2>();
  clone->Location = Location;
  return clone;
}

}  // namespace tessor
