/*
 * Closes the gap in a measured outline by changing two of its sides at a time. CloseByTwo hands
 * each pair of changes to CloseBy, which lays the two sides end to end, adds the gap and lets
 * FindCorners tell where they can meet. The other sides are copied unchanged, and the given
 * outline is never modified. RunAsBefore and LeavesLine compare a result with what was there
 * before. Sides need a length above zero, since GetDirection divides by it.
 */
#include "commands/walls/OutlineFit.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace tessor {

using OutlineFit::Sides;
using OutlineFit::Vector;

namespace {

// Where the line through 0 with this direction crosses the circle on which a side turns that has ended at `present`. Of
// the two places this is the nearer one: at the other one, the side leans the other way.
std::vector<Vector> CrossCircle(Vector direction, Vector centre, double radius, Vector present) {
  // Since `direction` has length 1, these are the centre's distance from the line and the place on
  // the line nearest to it. For the direction (1, 0), the centre (3000, 400) and a radius of 500,
  // `half` is 300, so the places are at 2700 and 3300.
  const double beside = OutlineFit::Cross(direction, centre), along = OutlineFit::Dot(direction, centre);
  if (std::abs(beside) > radius) return {};
  const double half = std::sqrt(radius * radius - beside * beside);
  const Vector first = direction * (along - half), second = direction * (along + half);
  return {std::abs(present - first) < std::abs(present - second) ? first : second};
}

// Where the circle around 0 crosses the other one.
std::vector<Vector> CrossCircles(double radius, Vector otherCentre, double otherRadius) {
  const double apart = std::abs(otherCentre);
  // How far from 0 towards the other centre the circles cross, and `beside` is how far off that
  // line. Radii of 300 and 400 with centres 500 apart give 180 and 240.
  const double along = (apart * apart + radius * radius - otherRadius * otherRadius) / (2 * apart);
  // Negated so that NaN, which equal circles around one centre give, also ends here.
  if (!(std::abs(along) <= radius)) return {};
  const double beside = std::sqrt(radius * radius - along * along);
  const Vector direction = otherCentre / apart;
  return {direction * Vector(along, -beside), direction * Vector(along, beside)};
}

// The two sides as one way from 0 to `end`: where the corner between them can be if each keeps its direction, and so
// lies on a line, or its length, and so lies on a circle.
std::vector<Vector> FindCorners(Vector end, Vector first, bool firstTurns, Vector second, bool secondTurns) {
  const Vector a = OutlineFit::GetDirection(first), b = OutlineFit::GetDirection(second);
  if (firstTurns && secondTurns) return CrossCircles(std::abs(first), end, std::abs(second));
  if (secondTurns) return CrossCircle(a, end, std::abs(second), end - second);
  // The same task walked backwards: CrossCircle finds the way of the second side, and the corner
  // lies that way before `end`.
  if (firstTurns) {
    std::vector<Vector> corners = CrossCircle(b, end, std::abs(first), end - first);
    for (Vector& corner : corners) corner = end - corner;
    return corners;
  }
  constexpr double parallel = 1e-6;  // such lines cross beyond any room, if at all
  const double sine = OutlineFit::Cross(a, b);
  if (std::abs(sine) < parallel) return {};
  // Both sides keep their directions, so the rest of the way from the corner to `end` must be
  // parallel to `b`. The factor may be negative, and the first side then runs backwards.
  return {a * (OutlineFit::Cross(end, b) / sine)};
}

}  // namespace

// The product's angle is the one from `a` to `b`, so its real part holds the cosine and its
// imaginary part the sine, each times both lengths.
double OutlineFit::Dot(Vector a, Vector b) { return (std::conj(a) * b).real(); }
double OutlineFit::Cross(Vector a, Vector b) { return (std::conj(a) * b).imag(); }
Vector OutlineFit::GetDirection(Vector way) { return way / std::abs(way); }

Vector OutlineFit::GetGap(const Sides& sides) {
  Vector gap;
  for (const Side& side : sides) gap -= side.Way;
  return gap;
}

Angle OutlineFit::GetSlant(Vector a, Vector b) {
  // The sine of twice the angle is 0 for parallel and for square sides alike: 89° gives the sine
  // of 178°, and so a slant of 1°.
  const double sineOfTwice =
      std::abs(2 * Cross(GetDirection(a), GetDirection(b)) * Dot(GetDirection(a), GetDirection(b)));
  // Rounding can lift the sine just above 1, for which asin would return NaN.
  return Angle::FromRadians(float(std::asin(std::min(sineOfTwice, 1.0)) / 2));
}

// Each side is tried as the axis and rated by the total length square to it; of equal totals the
// longer axis wins. There must be at least one side.
Vector OutlineFit::GetMainDirection(const Sides& sides) {
  const auto rate = [&](const Side& axis) {
    double length = 0;
    for (const Side& side : sides)
      if (GetSlant(side.Way, axis.Way) < Askew) length += std::abs(side.Way);
    return std::pair(length, std::abs(axis.Way));
  };
  return std::ranges::max_element(sides, {}, rate)->Way;
}

bool OutlineFit::IsSquare(const Sides& sides, size_t side) {
  const auto isSquareTo = [&](Vector way) { return GetSlant(sides[side].Way, way) < Askew; };
  const size_t next = (side + 1) % sides.size(), previous = (side + sides.size() - 1) % sides.size();
  return isSquareTo(sides[next].Way) || isSquareTo(sides[previous].Way) || isSquareTo(GetMainDirection(sides));
}

std::vector<Sides> OutlineFit::CloseBy(const Sides& sides, Change first, Change second) {
  const Vector a = sides[first.Side].Way, b = sides[second.Side].Way, gap = GetGap(sides);
  std::vector<Sides> ways;
  // One side alone takes the whole gap, whichever changes were asked for.
  if (first.Side == second.Side) {
    ways.push_back(sides);
    ways.back()[first.Side].Way += gap;
    return ways;
  }
  // The two ways must add up to this for the outline to close. The sides need not be neighbours:
  // those between them only shift.
  const Vector end = a + b + gap;
  for (const Vector corner :
       FindCorners(end, a, first.What == Change::Direction, b, second.What == Change::Direction)) {
    ways.push_back(sides);
    ways.back()[first.Side].Way = corner;
    ways.back()[second.Side].Way = end - corner;
  }
  return ways;
}

std::vector<Sides> OutlineFit::CloseByTwo(const Sides& sides, const std::vector<Change>& changes) {
  std::vector<Sides> ways;
  for (size_t i = 0; i < changes.size(); i++)
    for (size_t j = i + 1; j < changes.size(); j++)
      for (Sides& closed : CloseBy(sides, changes[i], changes[j])) ways.push_back(std::move(closed));
  return ways;
}

bool OutlineFit::RunAsBefore(const Sides& before, const Sides& after, double shortest) {
  return std::ranges::equal(before, after, [&](const Side& was, const Side& is) {
    // A side shorter than `shortest` may stay as it is but not shrink: with 100, one of 60 must
    // keep its 60, while one of 3000 may go down to 100.
    return Dot(was.Way, is.Way) > 0 && std::abs(is.Way) >= std::min(std::abs(was.Way), shortest);
  });
}

std::vector<OutlineFit::Place> OutlineFit::PlaceSides(const Sides& sides, size_t fixed, Vector start) {
  std::vector<Place> places(sides.size());
  for (size_t i = 0; i < sides.size(); i++) {
    // Counts around the outline from `fixed`, but each place is stored under the index of its
    // side.
    const size_t side = (fixed + i) % sides.size();
    places[side] = {start, start + sides[side].Way};
    start = places[side].End;
  }
  return places;
}

bool OutlineFit::LeavesLine(const Place& before, const Place& after) {
  constexpr double inLine = 2;  // mm
  const Vector direction = GetDirection(after.End - after.Start);
  // Only movement across the side counts, so one that slides or grows along its own line has not
  // left it.
  return std::abs(Cross(after.Start - before.Start, direction)) > inLine ||
         std::abs(Cross(after.End - before.End, direction)) > inLine;
}

}  // namespace tessor
