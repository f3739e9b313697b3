// Guards the compiler flag that keeps roundings to single precision: without it, two neighbouring conversions are
// merged and lose theirs.
#include <gtest/gtest.h>

namespace {

struct Pair {
  double x, y;
};

[[gnu::noinline]] Pair RoundToFloat(const Pair& p) {
  Pair o;
  o.x = (float)p.x;
  o.y = (float)p.y;
  return o;
}

TEST(FloatRounding, TwoNeighboursAreBothRounded) {
  volatile double x = 0.1, y = 0.2;
  Pair rounded = RoundToFloat({x, y});
  EXPECT_EQ(rounded.x, 0.100000001490116119384765625);
  EXPECT_EQ(rounded.y, 0.20000000298023223876953125);
}

}  // namespace
