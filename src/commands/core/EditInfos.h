#pragma once
#include "math/measurements/Distance3.h"
#include "math/primitives/CoordinateSpace2d.h"
#include "math/vectors/Angle.h"

namespace tessor {

struct BoxObjectPositionInfo;
struct RoomObjectData;

// A door or window while it is moved or resized.
struct ApertureEditInfo {
  Distance3 Size;
  CoordinateSpace2d CoordinateSpace;
};

// A block, mural or room object seen from above while it is moved, resized or turned.
struct RectangularObjectEditInfo {
  Distance2 Location;  // of its centre
  Angle Rotation;
  Distance2 Size;

  // Not used by the planner:
  // The rotation is compared with the same epsilon, whose millimetres are taken as radians.
  bool EpsilonEquals(const BoxObjectPositionInfo& position, Distance epsilon) const;
};

namespace RoomObjectPlacementHelper {

// Where the object's centre is when the object hangs at its mounting height.
Distance3 GetRoomObjectMountingPosition(Distance3 position, const RoomObjectData& data);

}  // namespace RoomObjectPlacementHelper

}  // namespace tessor
