/*
 * Reduces a shape to the ends of its segments and walks along that polyline with PlaceChords,
 * which both ways of making chords share. For a given number of points, GetPartLength first
 * searches for the chord length by bisection, judging each trial with TryLength, and Make then
 * places chords of that length.
 */
#include "geometry/shapes/tools/Linearizer.h"

#include <limits>

#include "geometry/shapes/PathSegments.h"
#include "geometry/shapes/tools/Segment2D.h"

namespace tessor::Geom2D::Linearizer {
namespace {

Point2DCollection GetPoints(const Shape& shape) {
  Point2DCollection points;
  for (const PathSegment& segment : PathSegments(shape, nullptr, 0)) points.Add(segment.End());
  return points;
}

// Steps along the polyline `pts` in chords of `length`, and returns its start and the end of each full chord. It stops
// as soon as it has more than `limit` points.
Point2DCollection PlaceChords(double length, const Point2DCollection& pts, int limit) {
  if (pts.empty()) throw IndexOutOfRangeError();
  if (!(length > 0)) throw ArgumentError("A chord needs a length.", "partLength");
  const double lengthSqr = length * length;
  Point2DCollection placed{pts[0]};
  for (size_t i = 1; i < pts.size(); ++i) {
    // A long side can hold several chords, while short sides are passed over until one ends at
    // least a chord's length away. The length is measured straight from the last chord end, not
    // along the polyline.
    while (pts[i].DistanceSqr(placed.back()) >= lengthSqr) {
      const Point2D next = Segment2D::GetIntersectionWithCircle(placed.back(), lengthSqr, pts[i - 1], pts[i]);
      // A chord that doesn't move on would keep this loop running for ever.
      if (next.IsNaN() || next == placed.back())
        throw ArgumentError("The chords are too short for these coordinates.", "partLength");
      placed.Add(next);
      if ((int)placed.size() > limit) return placed;
    }
  }
  return placed;
}

enum class Fit { TooShort, Exact, TooLong };

// Here numParts counts points, not chords: a straight line of 10 with numParts 3 is matched by
// length 5, with points at 0, 5 and 10.
Fit TryLength(double length, int numParts, const Point2DCollection& pts) {
  constexpr double tolerance = 0.001;
  const Point2DCollection placed = PlaceChords(length, pts, numParts);
  const double restSqr = placed.back().DistanceSqr(pts.back());
  // Rounding can make the last chord fall just short of the polyline's end. A rest as long as a
  // chord therefore counts as one more point.
  const bool isRestWhole = std::abs(restSqr - length * length) < tolerance;
  const int count = (int)placed.size() + isRestWhole;
  if (count < numParts) return Fit::TooLong;
  // With the right count but a rest left over, the chords must grow to reach the end.
  return count == numParts && (isRestWhole || restSqr < tolerance) ? Fit::Exact : Fit::TooShort;
}

}  // namespace

// On a straight line of 10, partLength 4 gives 0, 4, 8 and 10, while 3 gives 0, 3, 6 and 10,
// because the chord end at 9 is moved.
Point2DCollection Make(double partLength, const Point2DCollection& pts) {
  Point2DCollection result = PlaceChords(partLength, pts, std::numeric_limits<int>::max());
  // If 1 mm or less of the polyline is left over, the last chord is stretched to its end instead of adding a chord.
  if (result.back().DistanceSqr(pts.back()) > 1) result.Add(pts.back());
  result.back() = pts.back();
  return result;
}

Point2DCollection Make(double partLength, const Shape& shape) { return Make(partLength, GetPoints(shape)); }

Point2DCollection Make(int numParts, const Point2DCollection& pts) { return Make(GetPartLength(numParts, pts), pts); }

Point2DCollection Make(int numParts, const Shape& shape) { return Make(numParts, GetPoints(shape)); }

double GetPartLength(int numParts, const Point2DCollection& pts) {
  constexpr double precision = 1e-6;
  double total = 0;
  for (size_t i = 1; i < pts.size(); ++i) total += pts[i - 1].Distance(pts[i]);
  // With an infinite or NaN total the bisection below would have no usable upper bound.
  if (!std::isfinite(total)) throw ArgumentError("The points are not finite.", "pts");
  if (total <= precision) return total / 2;

  double low = 0, high = total;
  // Too long a chord lowers the upper bound, and too short a one raises the lower. For a straight
  // line of 10 and numParts 5, the trials are 5, which is too long, and 2.5, which fits.
  for (;;) {
    const double length = low + (high - low) / 2;
    const Fit fit = TryLength(length, numParts, pts);
    // The second test ends the search where no length fits exactly; the result is then only the
    // closest trial.
    if (fit == Fit::Exact || high - length <= precision) return length;
    (fit == Fit::TooLong ? high : low) = length;
  }
}

double GetPartLength(int numParts, const Shape& shape) { return GetPartLength(numParts, GetPoints(shape)); }

}  // namespace tessor::Geom2D::Linearizer
