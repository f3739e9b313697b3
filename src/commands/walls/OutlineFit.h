#pragma once
#include <complex>
#include <vector>

#include "math/vectors/Angle.h"

// The sides of an outline that was measured side by side. Measures seldom fit together exactly, so the last side ends
// beside the start of the first one. These rules close that gap. They know nothing of walls.
namespace tessor::OutlineFit {

using Vector = std::complex<double>;  // in mm; a product with std::polar(1, angle) turns it

struct Side {
  Vector Way;  // from its start to its end
};
using Sides = std::vector<Side>;

double Dot(Vector a, Vector b);
double Cross(Vector a, Vector b);
Vector GetDirection(Vector way);

// The way from the end of the last side to the start of the first one.
Vector GetGap(const Sides& sides);

// A side that is less slanted is square to the others, but for rounding. On a wall of 3 m it is 7 mm.
constexpr Angle Askew = Angle::FromDegrees(0.14f);

// By how much the two are from being parallel or square to each other, up to 45°.
Angle GetSlant(Vector a, Vector b);

// The direction of the sides to which most of the outline is parallel or square. The longest side may be a slanted one.
Vector GetMainDirection(const Sides& sides);

// Whether the side is parallel or square to most of the outline, or to a side next to it.
bool IsSquare(const Sides& sides, size_t side);

// What a side can do to close the gap: get longer or shorter, or turn about one of its ends.
struct Change {
  size_t Side;
  enum { Length, Direction } What;
};

// All outlines in which these two changes close the gap: up to two, since the circles on which sides turn cross twice.
std::vector<Sides> CloseBy(const Sides& sides, Change first, Change second);

// All outlines in which any two of these changes do.
std::vector<Sides> CloseByTwo(const Sides& sides, const std::vector<Change>& changes);

// Whether each side still runs where it did, and is at least `shortest`, or as long as it was.
bool RunAsBefore(const Sides& before, const Sides& after, double shortest);

struct Place {
  Vector Start, End;
};

// Where the sides are if they follow one another around the outline, and the side `fixed` begins at `start`.
std::vector<Place> PlaceSides(const Sides& sides, size_t fixed, Vector start);

// Whether a side no longer lies where what stands at it would still do so.
bool LeavesLine(const Place& before, const Place& after);

}  // namespace tessor::OutlineFit
