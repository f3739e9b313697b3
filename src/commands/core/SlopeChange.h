#pragma once
#include "commands/core/RegionShift.h"

namespace tessor {

struct RoofBevel;

// Gives a roof slope the shape of `next`, which isn't in the room. The areas on the slope keep their distance from its
// foot, though they are counted from its upper end.
class SlopeChange {
 public:
  SlopeChange(Ref<RoofBevel> slope, Ref<RoofBevel> next);
  void Exchange();
  bool HasEffect() const;  // whether the two shapes look different

 private:
  Ref<RoofBevel> _slope, _next;
  RegionShift _regions;
};

}  // namespace tessor
