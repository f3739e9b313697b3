#pragma once
#include "math/measurements/Distance2.h"
#include "math/measurements/Distance3.h"
#include "math/vectors/Angle.h"
#include "model/settings/Tolerances.h"

// LooksSame tells whether nobody could see a difference between two values in the room. A value that is worked out
// anew, such as the middle of a wall, differs from the one before in its last digits.
namespace tessor {

template <class T>
bool LooksSame(const T& value, const T& other) {
  return value == other;
}
inline bool LooksSame(Distance value, Distance other) {
  return value.EpsilonEquals(other, Distance::FromMM(Tolerances::Rounding));
}
inline bool LooksSame(Distance2 value, Distance2 other) {
  return value.EpsilonEquals(other, Distance::FromMM(Tolerances::Rounding));
}
inline bool LooksSame(Distance3 value, Distance3 other) {
  return value.EpsilonEquals(other, Distance::FromMM(Tolerances::Rounding));
}
inline bool LooksSame(Angle value, Angle other) {
  constexpr float OnTenMetres = Tolerances::Rounding / 10000;  // radians
  return Angle::AreSameAbsDelta(value, other, OnTenMetres);
}

}  // namespace tessor
