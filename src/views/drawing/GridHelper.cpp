/*
 * Lays out grid lines axis by axis. MakeGridLines coarsens the step first, then derives the first
 * line, the line count and the big line offset from that one step; mixing steps would put the big
 * lines in the wrong places.
 */
#include "views/drawing/GridHelper.h"

#include <algorithm>
#include <cmath>

#include "model/settings/Settings.h"

namespace tessor::GridHelper {

float GetGridLinesStart(float viewPortStart, float gridLineStep) {
  // fmod keeps the sign of viewPortStart, hence two cases. With a step of 10, 23 leaves 3 and
  // moves up to 30, while -23 leaves -3 and moves up to -20.
  const float beyondLine = std::fmod(viewPortStart, gridLineStep);
  return beyondLine > 0 ? viewPortStart - (beyondLine - gridLineStep) : viewPortStart - beyondLine;
}

int GetLinesCount(float start, float viewPortEnd, float gridLineStep) {
  return viewPortEnd > start ? int(std::ceil((viewPortEnd - start) / gridLineStep)) : 0;
}

int GetBigLinesOffset(float start, float gridLineStep) {
  if (std::isnan(start)) throw InvalidOperationError("Can't use NaN floats for grid!");
  const int every = Settings::BigGridLineEvery;
  const long sinceBigLine = std::lround(start / gridLineStep) % every;
  return int((every - sinceBigLine) % every);
}

bool IsBigLine(int index, int bigLinesOffset) { return (index - bigLinesOffset) % Settings::BigGridLineEvery == 0; }

// A step of zero must skip the loop, since multiplying would never enlarge it.
float GetCoarserStep(float gridLineStep, float length, float mostLines) {
  while (gridLineStep > 0 && length / gridLineStep > mostLines) gridLineStep *= float(Settings::BigGridLineEvery);
  return gridLineStep;
}

std::vector<GridLine> MakeGridLines(const BoundingBoxN<Float2>& viewPort, Distance gridLineStep) {
  std::vector<GridLine> lines;
  constexpr float mostLines = 10'000;  // more than a screen has pixels
  const Float2 size = viewPort.GetDimensions();
  const float step = GetCoarserStep(gridLineStep.ToMM(), std::max(size.X, size.Y), mostLines);
  for (const int axis : {1, 0}) {
    const bool isVertical = axis == 0;
    const float start = GetGridLinesStart(viewPort.Minimum[axis], step);
    const int count = GetLinesCount(start, viewPort.Maximum[axis], step);
    const int bigLinesOffset = GetBigLinesOffset(start, step);
    for (int i = 0; i < count; ++i) {
      // Multiplying instead of adding up steps keeps rounding errors from accumulating.
      const float at = start + i * step;
      const Float2 from = isVertical ? Float2(at, viewPort.Minimum.Y) : Float2(viewPort.Minimum.X, at);
      lines.push_back({LineN<Float2>(from, isVertical ? Float2::UnitY() : Float2::UnitX()),
                       !IsBigLine(i, bigLinesOffset), isVertical});
    }
  }
  return lines;
}

}  // namespace tessor::GridHelper
