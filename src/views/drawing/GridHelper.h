#pragma once
#include <vector>

#include "math/measurements/Distance.h"
#include "math/primitives/BoundingBoxN.h"
#include "math/primitives/LineN.h"

namespace tessor {

struct GridLine {
  LineN<Float2> Line;
  // True for the ordinary lines; false for a big line, which comes every `Settings::BigGridLineEvery` steps.
  bool Secondary;
  bool IsVertical;
};

// Computes where the lines of a grid lie, in millimetres. They stand at the multiples of the step, so that they keep
// their places while a view moves over them. All functions but `MakeGridLines` work along a single axis.
namespace GridHelper {

// The coordinate of the first line at or after `viewPortStart`.
float GetGridLinesStart(float viewPortStart, float gridLineStep);
// The number of grid lines from the coordinate `start` on that lie before `viewPortEnd`.
int GetLinesCount(float start, float viewPortEnd, float gridLineStep);
// The index, counted from the line at `start`, of the first big line.
int GetBigLinesOffset(float start, float gridLineStep);
// Whether the grid line at `index` is a big one. `bigLinesOffset` is the result of GetBigLinesOffset.
bool IsBigLine(int index, int bigLinesOffset);

// Multiplies the step by `Settings::BigGridLineEvery` until no more than `mostLines` lines fall within `length`.
float GetCoarserStep(float gridLineStep, float length, float mostLines);

// The grid lines in `viewPort`, the horizontal ones first. The step is coarsened if there would be too many lines.
std::vector<GridLine> MakeGridLines(const BoundingBoxN<Float2>& viewPort, Distance gridLineStep);

}  // namespace GridHelper

}  // namespace tessor
