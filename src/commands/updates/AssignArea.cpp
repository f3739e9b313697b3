/*
 * Compares the two paths segment by segment, with no tolerance, and copies the value only at the
 * first difference in type or coordinates.
 */
#include "commands/updates/AssignArea.h"

#include <algorithm>

#include "geometry/shapes/Area.h"
#include "geometry/shapes/PathIterator.h"

namespace tessor {
namespace {

bool HaveSameOutlines(const Area& a, const Area& b) {
  if (&a.Curves() == &b.Curves()) return true;
  if (a.Curves().size() != b.Curves().size()) return false;
  const auto pathA = a.GetPathIterator(nullptr), pathB = b.GetPathIterator(nullptr);
  for (; !pathA->IsDone() && !pathB->IsDone(); pathA->Next(), pathB->Next()) {
    // Zeroed for each segment, so coordinates that a shorter segment, such as a line, leaves unset
    // compare as equal.
    double pointsA[6] = {}, pointsB[6] = {};
    if (pathA->CurrentSegment(pointsA) != pathB->CurrentSegment(pointsB) || !std::ranges::equal(pointsA, pointsB))
      return false;
  }
  return pathA->IsDone() && pathB->IsDone();
}

}  // namespace

bool AssignArea(Area& target, const Area& value) {
  if (HaveSameOutlines(target, value)) return false;
  target = value;
  return true;
}

}  // namespace tessor
