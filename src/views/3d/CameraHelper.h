#pragma once
#include "math/vectors/Angle.h"
#include "math/vectors/Float3.h"

// Converts between a camera's angles and its directions. Here a positive tilt looks up: it is the camera's `Tilt`
// negated.
namespace tessor::CameraHelper {

struct UpForward {
  Float3 Up, Forward;
};
UpForward CalculateUpForward(Angle tilt, Angle pan);

struct TiltPan {
  float Tilt, Pan;  // radians, from -π to π
};

// Not used by the planner:
// The inverse of `CalculateUpForward`. Both directions must have length 1.
TiltPan CalculateTiltPan(const Float3& up, const Float3& forward);

}  // namespace tessor::CameraHelper
