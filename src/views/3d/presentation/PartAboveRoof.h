#pragma once
#include "geometry/shapes/Area.h"

namespace tessor {

class ConstructionFace;
struct Room;

// The part of a mural's face that lies above the roof slopes, in the plane of the face. Seen from outside, it would
// stand on the roof.
Area GetPartAboveRoof(const ConstructionFace& face, const Room& room);

}  // namespace tessor
