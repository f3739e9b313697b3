/*
 * Compares an edited rectangle with a stored position, and works out how high the centre of a
 * mounted object lies.
 */
#include "commands/core/EditInfos.h"

#include "model/elements/BoxObjectPositionInfo.h"
#include "model/elements/RoomObject.h"

namespace tessor {

bool RectangularObjectEditInfo::EpsilonEquals(const BoxObjectPositionInfo& position, Distance epsilon) const {
  return Location.EpsilonEquals(position.Location.XY(), epsilon) &&
         Rotation.EpsilonEquals(position.Rotation, Angle::FromRadians(epsilon.ToNativeUnits())) &&
         Size.EpsilonEquals(position.Scale.XY(), epsilon);
}

// The given Z is ignored. The pivot is the fraction of the height at which the object is mounted:
// with a height of 800 and a mounting height of 1000, pivot 0 puts the centre at 1400, pivot 1 at
// 600.
Distance3 RoomObjectPlacementHelper::GetRoomObjectMountingPosition(Distance3 position, const RoomObjectData& data) {
  const Distance height = data.Dimensions.Z;
  return {position.X, position.Y, data.MountingHeight - height * data.MountingPivotLocation + height / 2};
}

}  // namespace tessor
