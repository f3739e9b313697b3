/*
 * Independent number helpers that share no state: they spread values over a range, take angle
 * differences across ±π, find a scale to fit and count exactly in 64 bits.
 */
#include "math/vectors/MathHelper.h"

#include <algorithm>

#include "math/vectors/Float2.h"
#include "utility/Errors.h"

namespace tessor {

std::vector<float> MathHelper::Map(std::span<const float> numbers, float from, float to) {
  if (numbers.empty()) throw InvalidOperationError("There are no numbers to spread.");
  auto [min, max] = std::minmax_element(numbers.begin(), numbers.end());
  // For 2, 4 and 6 spread from 0 to 1, the scale is 0.25, which gives 0, 0.5 and 1.
  float scale = (to - from) / (*max - *min);
  std::vector<float> result;
  for (float number : numbers) result.push_back((number - *min) * scale + from);
  return result;
}

float MathHelper::AngleDelta(float angle1, float angle2) {
  constexpr float quarter = Pi / 2;
  if (angle1 < -quarter && angle2 > quarter) return (angle1 + Pi) + (Pi - angle2);
  // For 3 and -3 this gives -(0.1416 + 0.1416), about -0.283, instead of 6.
  if (angle1 > quarter && angle2 < -quarter) return -((Pi - angle1) + (angle2 + Pi));
  return angle1 - angle2;
}

float MathHelper::CalculateScaleToFit(const Float2& size, const Float2& fitTo) {
  float x = fitTo.X / size.X, y = fitTo.Y / size.Y;
  // A NaN y makes both tests false, so it is returned as well.
  return x < y || std::isnan(x) ? x : y;
}

int64_t MathHelper::Factorial(int n) {
  if (n > 20) throw ArgumentOutOfRangeError("n", "The factorial doesn't fit.");
  int64_t result = 1;
  for (int i = 2; i <= n; i++) result *= i;
  return result;
}

int64_t MathHelper::BinomialCoefficient(int n, int k) {
  if (k < 0 || k > n) return 0;
  // Choosing k things or leaving out k gives the same count, so the shorter loop will do: 5 choose
  // 3 runs with k = 2 through 4 / 1 and 20 / 2 = 10.
  k = std::min(k, n - k);
  int64_t result = 1;
  for (int i = 1; i <= k; i++) {
    if (__builtin_mul_overflow(result, int64_t(n) - k + i, &result))
      throw ArgumentOutOfRangeError("n", "The binomial coefficient doesn't fit.");
    result /= i;  // exact: the quotient is the binomial coefficient (n - k + i choose i)
  }
  return result;
}

}  // namespace tessor
