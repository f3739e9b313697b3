/*
 * Reduces the joints of a tiling to the straight lines on which they lie. Joints are grouped by
 * direction, then each group is sorted by its offset across that direction and swept once, so that
 * neighbours at nearly the same offset merge into one line.
 */
#include "views/snapping/JointLines.h"

#include <algorithm>
#include <cmath>

#include "math/Float2Extensions.h"

namespace tessor {
namespace {

constexpr float Parallel = 0.001f;  // the sine of the angle between two joints
constexpr float InLine = 0.5f;      // mm

// Joints of one direction.
struct Family {
  Float2 Direction;
  std::vector<LineSegment> Joints = {};

  float Along(Float2 point) const { return Float2::Dot(Direction, point); }
  float Across(const LineSegment& joint) const { return Float2::ScalarCross(Direction, joint.Start); }
};

std::vector<Family> SortByDirection(const std::vector<LineSegment>& joints) {
  std::vector<Family> families;
  for (const LineSegment& joint : joints) {
    // A joint this short has no reliable direction, and one of length zero has none at all.
    if (joint.Length() < InLine) continue;
    const Float2 direction = (joint.End - joint.Start).Normalize();
    // The absolute value lets joints that run in opposite directions share a family.
    const auto known = std::ranges::find_if(families, [&](const Family& family) {
      return std::abs(Float2::ScalarCross(family.Direction, direction)) < Parallel;
    });
    (known != families.end() ? *known : families.emplace_back(Family{direction})).Joints.push_back(joint);
  }
  return families;
}

// Each line goes through the two ends that lie farthest apart: that of one short joint would lean by its rounding.
void AddLines(Family& family, std::vector<LineN<Float2>>& lines) {
  std::ranges::sort(family.Joints, {}, [&](const LineSegment& joint) { return family.Across(joint); });
  for (auto joint = family.Joints.begin(); joint != family.Joints.end();) {
    // The limit counts from the first joint of the run, so a run can't drift: offsets 0, 0.4 and
    // 0.8 give one line for the first two and another for 0.8. The first joint itself passes, so
    // `ends` is never empty.
    const float limit = family.Across(*joint) + InLine;
    std::vector<Float2> ends;
    for (; joint != family.Joints.end() && family.Across(*joint) <= limit; ++joint)
      ends.insert(ends.end(), {joint->Start, joint->End});
    const auto [first, last] = std::ranges::minmax(ends, {}, [&](Float2 end) { return family.Along(end); });
    lines.push_back(LineN<Float2>::FromPoints(Round(first, 1), Round(last, 1)));
  }
}

}  // namespace

std::vector<LineN<Float2>> GetJointLines(const std::vector<LineSegment>& joints) {
  std::vector<LineN<Float2>> lines;
  for (Family& family : SortByDirection(joints)) AddLines(family, lines);
  return lines;
}

}  // namespace tessor
