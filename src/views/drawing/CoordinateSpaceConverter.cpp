/*
 * Converts whole lists of points, giving one result per point in the same order. The first
 * function defers to the conversion of a single point; the other two calculate directly in
 * millimetres.
 */
#include "views/drawing/CoordinateSpaceConverter.h"

#include "utility/EnumerableExtensions.h"

namespace tessor::CoordinateSpaceConverter {

std::vector<Float2> WorldMmToPixel(std::span<const Float2> worldPointsMm, float scale, Distance2 screenTopLeft) {
  std::vector<Float2> pixels;
  pixels.reserve(worldPointsMm.size());
  for (const Float2& point : worldPointsMm) pixels.push_back(WorldMmToPixel(point, scale, screenTopLeft));
  return pixels;
}

std::vector<Float2> ScreenToPixel(std::span<const Float2> points, Distance pixelSize) {
  return SelectArray(points, [&](Float2 point) { return point / pixelSize.ToMM(); });
}

std::vector<Float2> WorldToScreen(std::span<const Float2> points, float scale, Float2 screenTopLeft) {
  // The shift comes before the scale: 300 with a corner at 100 and scale 0.1 gives 20.
  return SelectArray(points, [&](Float2 point) { return (point - screenTopLeft) * scale; });
}

}  // namespace tessor::CoordinateSpaceConverter
