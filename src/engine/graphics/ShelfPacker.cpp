/*
 * Puts a picture on the first shelf that suits it, or opens a new shelf above the last.
 */
#include "engine/graphics/ShelfPacker.h"

#include <algorithm>

namespace tessor::engine {

std::optional<ShelfPacker::Place> ShelfPacker::Add(int width, int height) {
  constexpr int Gap = 1;
  const auto fits = [&](const Shelf& shelf) {
    // A shelf 40 high takes heights from 30 to 40; lower pictures would waste too much of it.
    const bool wasteful = height < shelf.Height * 3 / 4;
    return height <= shelf.Height && !wasteful && shelf.Used + width <= _width;
  };
  auto shelf = std::ranges::find_if(_shelves, fits);
  if (shelf == _shelves.end()) {
    const int y = _shelves.empty() ? 0 : _shelves.back().Y + _shelves.back().Height + Gap;
    if (width > _width || height > _height - y) return {};
    shelf = _shelves.insert(_shelves.end(), {y, height, 0});
  }
  const Place place{shelf->Used, shelf->Y};
  shelf->Used += width + Gap;
  return place;
}

}  // namespace tessor::engine
