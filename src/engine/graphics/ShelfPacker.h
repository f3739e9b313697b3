#pragma once
#include <optional>
#include <vector>

namespace tessor::engine {

// Finds places for small pictures in a large one: side by side on shelves, each as high as its first picture.
// Pictures keep one pixel between them, so that smooth drawing doesn't mix neighbours.
class ShelfPacker {
 public:
  struct Place {
    int X, Y;
  };

  ShelfPacker(int width, int height) : _width(width), _height(height) {}
  std::optional<Place> Add(int width, int height);  // empty if there is no room left

 private:
  struct Shelf {
    int Y, Height, Used;
  };

  int _width, _height;
  std::vector<Shelf> _shelves;  // from the bottom
};

}  // namespace tessor::engine
