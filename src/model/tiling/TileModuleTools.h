#pragma once
#include <optional>
#include <vector>

#include "geometry/shapes/tools/ShapeTools.h"
#include "model/tiling/SingleTile.h"
#include "model/tiling/TileModule.h"

// Finds the repeat vectors of a TileModule (a group of tiles that is laid as a unit) that comes without them.
// Not used by the planner.
namespace tessor::TileModuleTools {

struct RepeatVectors {
  Float2 Vector1;
  std::optional<Float2> Vector2;  // nullopt if the module repeats in one direction only, which Vector1 then gives
};

// Finds two steps by which copies of tileShape cover the plane. Falls back to SolveStripeModule if there are none.
std::optional<RepeatVectors> SolveModule(const Area& tileShape, TileModule& module);
// Returns the first pair of repeat vectors that passes CheckVectorsAreas. It tries the first two `steps`, filled up
// with the width or height of the outline's bounds; then the first element's width with the outline's height, and the
// outline's width with that element's height.
std::optional<RepeatVectors> CheckVectors(const TileModule& module, std::vector<Float2> steps, const Area& outline);
// Whether moduleArea, repeated by the two vectors, neither overlaps itself nor leaves gaps.
bool CheckVectorsAreas(const Area& moduleArea, Float2 vector1, Float2 vector2);
// Returns the width and height, as repeat vectors, of the first element that has room for a copy of itself on all four
// sides. Failing that, returns the one direction in which all elements have such room, and sets module.IsStripe.
std::optional<RepeatVectors> SolveStripeModule(TileModule& module);

// The steps by which a module's element can repeat: its width along x and its height along y. Each is set only if a
// copy of the element fits on both sides without overlapping the module.
struct FreeSteps {
  std::optional<Float2> AlongX, AlongY;
  explicit operator bool() const { return AlongX || AlongY; }
};
FreeSteps CanElementBeTiled(const TileModule& module, const ModuleElement& element);
// Whether the element, moved by `size` in this direction, at most touches the module and doesn't overlap it.
bool CheckElementDirection(const TileModule& module, const ModuleElement& element, Float2 direction, float size);

// The corners at which the outline turns as Line2D::RelativeCCW says: 1 for the outer corners of an Area, -1 for its
// notches. With getAll, every corner.
std::vector<Point2D> GetCornerPoints(const Geom2D::Line2DCollection& lines, int relativeCCW, bool getAll = false);
std::vector<Point2D> GetCornerPoints(const Geom2D::Shape& shape, int relativeCCW, bool getAll = false);
// The turn from b to a in radians, from -π to π.
float GetAngle(Float2 a, Float2 b);

// The rectangles of all elements that reach into the region, uncut. None if the module's vectors are nearly parallel.
std::vector<SingleTile> TileRegionWithModule(const TileModule& module, const Area& regionArea);

}  // namespace tessor::TileModuleTools
