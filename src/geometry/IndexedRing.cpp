/*
 * Measures a ring whose corners are indices by looking each corner up in the caller's list of
 * points. IndexedCorners makes the pair look like one list, so that the shared area function can
 * run on it.
 */
#include "geometry/IndexedRing.h"

#include <algorithm>
#include <cmath>

#include "math/vectors/SignedRingArea.h"
#include "utility/Errors.h"

namespace tessor::Geom2D {
namespace {

// The corners of an indexed ring, read like a list of points.
struct IndexedCorners {
  std::span<const int32_t> Indexes;
  std::span<const Point2D> Points;

  size_t size() const { return Indexes.size(); }
  const Point2D& operator[](size_t corner) const {
    // A negative index turns into a huge number in the cast, so this one comparison catches both
    // ends of the range.
    if (size_t(Indexes[corner]) >= Points.size()) throw IndexOutOfRangeError();
    return Points[size_t(Indexes[corner])];
  }
};

}  // namespace

double IndexedRing::GetArea(std::span<const Point2D> points) const {
  return std::abs(SignedRingArea(IndexedCorners{Indexes, points}));
}

double IndexedRing::GetPerimeterSqr(std::span<const Point2D> points) const {
  const IndexedCorners corners{Indexes, points};
  double sum = 0;
  // The remainder joins the last corner to the first. A square with sides of 2 gives 4 * 4 = 16.
  for (size_t i = 0; i < corners.size(); ++i) sum += corners[i].DistanceSqr(corners[(i + 1) % corners.size()]);
  return sum;
}

std::string IndexedRing::ToString() const {
  const auto inner = std::ranges::count_if(InnerRings, [](const IndexedRing& ring) { return !ring.Indexes.empty(); });
  return std::to_string(Indexes.size()) + (inner > 0 ? " + " + std::to_string(inner) : "");
}

}  // namespace tessor::Geom2D
