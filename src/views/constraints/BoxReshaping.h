#pragma once
#include "model/elements/BoxObjectPositionInfo.h"

namespace tessor {

enum class Roof;
struct Room;

// Where a box goes that gets another size or angle by figures. It stays at the walls at which it stands; of two
// opposite ones, at the one that it can still touch. Away from walls, a size leaves its back in place, and its left or
// upper end in the plan, and an angle leaves its middle. What would leave a closed room goes to the nearest place where
// it fits. But if that is farther away, a box that is up to 1 cm too long for its place stays there and reaches into
// the wall. What is in a wall by so little may stay there, and what stuck out by more may go on doing so.
BoxObjectPositionInfo Reshape(const Room& room, Roof roof, const BoxObjectPositionInfo& box, Distance2 size,
                              Angle rotation);

}  // namespace tessor
