/*
 * Tests searches by halving for the place where a condition stops holding or a rising function
 * reaches a target. Some calls are given a range that holds the answer. Others get just a place to
 * start, must find such a range first, and have to give up if there is none.
 */
#include "math/numbers/BisectionHelper.h"

#include <gtest/gtest.h>

#include <cmath>

#include "utility/Errors.h"

namespace tessor::BisectionHelper {
namespace {

TEST(BisectionHelper, FindsWhereCriteriaStopHolding) {
  auto isSmall = [](float x) { return x < 300; };
  EXPECT_NEAR(BinarySearch(isSmall, 0, 1000, 0.01f), 300, 0.01f);
  EXPECT_NEAR(BinarySearch([](float x) { return x > -5; }, 0, -100, 0.01f), -5, 0.01f);
  // The range is narrower than the tolerance, so its start, where the condition holds, comes back
  // as it is.
  EXPECT_EQ(BinarySearch(isSmall, 7, 7.5f, 1), 7);
  // Neighbouring floats are about 0.00012 apart here, so the search must not wait for the range to
  // shrink to the tolerance.
  EXPECT_NEAR(BinarySearch([](float x) { return x < 1500; }, 1000, 2000, 1e-5f), 1500,
              0.001f);  // floats near 1500 can't resolve 1e-5
  EXPECT_NEAR(BinarySearchOpen(isSmall, 0, 1, 0.01f), 300, 0.01f);
  EXPECT_THROW(BinarySearchOpen([](float) { return true; }, 0, 1, 0.01f), InvalidOperationError);
}

TEST(BisectionHelper, FindsTheTargetOfARisingFunction) {
  auto cube = [](float x) { return x * x * x; };
  EXPECT_NEAR(Bisection(cube, 27, 0.01f, 0, 100, BisectionConstraint::DontCare), 3, 0.01f);
  EXPECT_GE(cube(Bisection(cube, 27, 0.01f, 0, 100, BisectionConstraint::NotLess)), 27);
  // The value 5 is never taken, so the constraint alone decides which side of the jump is
  // returned.
  auto step = [](float x) { return x < 2 ? 0.0f : 10.0f; };
  EXPECT_EQ(step(Bisection(step, 5, 0.01f, 0, 100, BisectionConstraint::NotLess)), 10);
  EXPECT_EQ(step(Bisection(step, 5, 0.01f, 0, 100, BisectionConstraint::NotGreater)), 0);
  for (float start : {-50.0f, 0.0f, 50.0f}) {
    // The starts lie on both sides of the answers, so the search must be able to widen in either
    // direction.
    EXPECT_NEAR(Bisection(cube, 27, 0.01f, start, BisectionConstraint::DontCare), 3, 0.01f) << start;
    EXPECT_NEAR(Bisection(cube, -27, 0.01f, start, BisectionConstraint::DontCare), -3, 0.01f) << start;
  }
  EXPECT_THROW(Bisection([](float) { return 1.0f; }, 5, 0.01f, 1, BisectionConstraint::DontCare),
               InvalidOperationError);
}

}  // namespace
}  // namespace tessor::BisectionHelper
