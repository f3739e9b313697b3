/*
 * Rounds lengths to a power of ten of millimetres and formats them as text.
 */
#include "math/measurements/Distance.h"

#include <cmath>

#include "utility/Errors.h"
#include "utility/NumberText.h"

namespace tessor {

Distance Distance::Round(Distance precision) const {
  float power = MathF::Log10(precision._value);
  // Log10 of zero is minus infinity, which equals its own floor, so isinf has to catch it; a
  // negative precision gives NaN, which is unequal even to itself.
  if (power != MathF::Floor(power) || std::isinf(power))
    throw ArgumentError("Error rounding Distance: " + NumberText::General(_value));
  if (power <= 0) return Distance(MathF::Round(_value, int(-power)));

  double step = precision._value;
  // With a step of 10, 14.9 is cut to 14 and gives 10, while -15 gives 2 steps and so -20.
  double steps = std::floor((std::trunc(std::fabs(double(_value))) + step / 2) / step);
  return Distance(float(std::copysign(steps * step, double(_value))));
}

std::string Distance::ToString() const { return NumberText::General(_value) + " mm"; }

}  // namespace tessor
