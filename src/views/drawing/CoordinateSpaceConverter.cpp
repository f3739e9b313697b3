#include "views/drawing/CoordinateSpaceConverter.h"

namespace tessor::CoordinateSpaceConverter {

std::vector<Float2> WorldMmToPixel(std::span<const Float2> worldPointsMm, float scale, Distance2 screenTopLeft) {
  std::vector<Float2> pixels;
  pixels.reserve(worldPointsMm.size());
  for (const Float2& point : worldPointsMm) pixels.push_back(WorldMmToPixel(point, scale, screenTopLeft));
  return pixels;
}

}  // namespace tessor::CoordinateSpaceConverter
