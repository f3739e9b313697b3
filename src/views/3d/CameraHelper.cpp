#include "views/3d/CameraHelper.h"

#include <cmath>

#include "math/vectors/Float2.h"
#include "math/vectors/Float4x4.h"

namespace tessor::CameraHelper {

UpForward CalculateUpForward(Angle tilt, Angle pan) {
  const Float4x4 turn = Float4x4::RotationX(-tilt.ToRadians()) * Float4x4::RotationZ(pan.ToRadians());
  return {Float3(0, 0, 1).TransformNormal(turn), Float3(0, -1, 0).TransformNormal(turn)};
}

TiltPan CalculateTiltPan(const Float3& up, const Float3& forward) {
  // The forward direction with the tilt taken out. It gives the pan also for a camera that looks straight down.
  const Float2 level = forward.XY() * up.Z - up.XY() * forward.Z;
  return {std::atan2(forward.Z, up.Z), std::atan2(level.X, -level.Y)};
}

}  // namespace tessor::CameraHelper
