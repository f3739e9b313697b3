#include "math/numbers/MathF.h"

#include "utility/Errors.h"

namespace tessor {

float MathF::Round(float f, int digits) {
  if (digits < 0 || digits > 15) throw ArgumentOutOfRangeError("digits", "Numbers are rounded to 0 to 15 decimals.");
  if (!(std::fabs(f) < 1e16f)) return f;  // a float this large has no decimals to round
  double power = std::pow(10.0, digits);
  return float(std::nearbyint(f * power) / power);
}

}  // namespace tessor
