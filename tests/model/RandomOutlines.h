#pragma once
#include <random>
#include <vector>

#include "math/vectors/Angle.h"
#include "math/vectors/Float2Extensions.h"

namespace tessor {

// Generates random room outlines for property tests: counterclockwise with y up, in mm, within 5 m of the origin. Walls
// up to 300 mm thick fit around them.
class RandomOutlines {
 public:
  explicit RandomOutlines(unsigned seed) : _random(seed) {}

  float Between(float low, float high) { return std::uniform_real_distribution(low, high)(_random); }
  size_t Below(size_t count) { return _random() % count; }
  Float2 Within(float reach) { return {Between(-reach, reach), Between(-reach, reach)}; }

  // About one outline in three is left unrotated; the others are turned by a random angle.
  std::vector<Float2> Next() {
    std::vector<Float2> corners = Below(4) == 0 ? MakeSlanted() : MakeStepped();
    const Angle turn = Below(3) == 0 ? Angle::Zero : Angle::FromDegrees(Between(0, 360));
    for (Float2& corner : corners) corner = Rotate(corner, turn);
    return corners;
  }

 private:
  // Joins strips that reach differently far to both sides, which gives L and U shapes, niches, pillars and narrow
  // necks.
  std::vector<Float2> MakeStepped() {
    std::vector<float> borders{-3000};
    for (size_t strips = 1 + Below(4); strips > 0; strips--) borders.push_back(borders.back() + Between(900, 1500));
    std::vector<Float2> corners = MakeSteps(borders, -1);
    const std::vector<Float2> back = MakeSteps(borders, 1);
    corners.insert(corners.end(), back.rbegin(), back.rend());
    return corners;
  }

  std::vector<Float2> MakeSteps(const std::vector<float>& borders, float side) {
    std::vector<Float2> corners;
    for (size_t i = 1; i < borders.size(); i++) {
      const float y = side * (250 + 700 * float(Below(4)));
      if (!corners.empty() && corners.back().Y == y)
        corners.pop_back();
      else
        corners.emplace_back(borders[i - 1], y);
      corners.emplace_back(borders[i], y);
    }
    return corners;
  }

  std::vector<Float2> MakeSlanted() {
    std::vector<Float2> corners(3 + Below(5));
    for (size_t i = 0; i < corners.size(); i++) {
      const float degrees = 360 * (float(i) + Between(0, 0.3f)) / float(corners.size());
      corners[i] = Rotate(Float2(Between(2800, 3500), 0), Angle::FromDegrees(degrees));
    }
    return corners;
  }

  std::mt19937 _random;
};

}  // namespace tessor
