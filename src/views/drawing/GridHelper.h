#pragma once
#include <vector>

#include "math/measurements/Distance.h"
#include "math/primitives/BoundingBoxN.h"
#include "math/primitives/LineN.h"

namespace tessor {

struct GridLine {
  LineN<Float2> Line;
  bool Secondary;  // not one of the big lines
  bool IsVertical;
};

// Where the lines of a grid lie, in millimetres. They stand at the multiples of the step, so that they keep their
// places while a view moves over them. The first three look along one axis.
namespace GridHelper {

// The first line at or behind this place.
float GetGridLinesStart(float viewPortStart, float gridLineStep);
// The number of lines from `start` on that lie before the end.
int GetLinesCount(float start, float viewPortEnd, float gridLineStep);
// How many lines behind `start` the first big one comes.
int GetBigLinesOffset(float start, float gridLineStep);
// Whether the line with this number, counted from `start`, is a big one.
bool IsBigLine(int index, int bigLinesOffset);

// The step itself, or that of its big lines, or of theirs: the first with no more than so many lines in this length.
float GetCoarserStep(float gridLineStep, float length, float mostLines);

// The horizontal ones come first. A view port of kilometres gets only the big lines.
std::vector<GridLine> MakeGridLines(const BoundingBoxN<Float2>& viewPort, Distance gridLineStep);

}  // namespace GridHelper

}  // namespace tessor
