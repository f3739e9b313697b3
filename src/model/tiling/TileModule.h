#pragma once
#include <string>
#include <vector>

#include "geometry/shapes/Area.h"
#include "math/vectors/Angle.h"
#include "math/vectors/Float2.h"

namespace tessor {

// A point at which an element of a module attaches to another element.
struct Magnet {
  Float2 Position;
  std::string TileID;
};

// A tile in a module.
struct ModuleElement {
  Float2 Position;  // half a tile and half a joint beyond the tile's centre in x and y, however it is turned
  tessor::Angle Angle;
  std::string TileID;
  Float2 FullSize;  // the tile's size; catalogues omit it, so tiles are laid with the schema's TileSize
  std::vector<Magnet> ParentMagnets, ChildMagnets;

  bool IsRoot() const { return ParentMagnets.empty(); }
  // The size of the element's bounds after it is rotated by Angle.
  Float2 TransformedSize() const;
  // The tile's bounds within its module. They have their minimum corner at the origin if IsRoot(), else their maximum
  // corner at the first of the ParentMagnets.
  Rectangle2D GetShape() const;

  // Not used by the planner:
  Float2 GetCenterPoint() const;
};

// Several tiles of one type in a fixed arrangement, repeated along two vectors. All lengths are mm.
struct TileModule {
  std::vector<ModuleElement> Elements;
  Float2 Vector1, Vector2;
  float JointSize = 0;  // Vector1 and Vector2 already include the joint
  bool IsStripe = false, AutoVectors = false, IsRectified = false;

  Area GetShape() const;
};

}  // namespace tessor
