#pragma once
#include <complex>
#include <vector>

// The sides of an outline that was measured side by side. Measures seldom fit together exactly, so the last side ends
// beside the start of the first one. These rules close that gap. They know nothing of walls.
namespace tessor::OutlineFit {

using Vector = std::complex<double>;  // in mm; a product with std::polar(1, angle) turns it

struct Side {
  Vector Way;                 // from its start to its end
  bool IsTyped = false;       // the user has told its length
  bool IsPointedOut = false;  // its direction was only pointed out
  bool Turns = false;         // true for a side that takes the direction that is left
  bool HasLength = true;      // false for a side that takes the length that is left
};
using Sides = std::vector<Side>;

double Dot(Vector a, Vector b);
double Cross(Vector a, Vector b);
Vector GetDirection(Vector way);

// The way from the end of the last side to the start of the first one.
Vector GetGap(const Sides& sides);

// Turns sides as little as it takes to make the gap as small as they can. They keep their lengths.
Sides TurnToMeet(Sides sides);

// What a side can do to close the gap: get longer or shorter, or turn about one of its ends.
struct Change {
  size_t Side;
  enum { Length, Direction } What;
};

// All outlines in which these two changes close the gap: up to two, since the circles on which sides turn cross twice.
std::vector<Sides> CloseBy(const Sides& sides, Change first, Change second);

}  // namespace tessor::OutlineFit
