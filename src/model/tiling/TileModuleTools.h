#pragma once
#include <optional>

#include "model/tiling/SingleTile.h"
#include "model/tiling/TileModule.h"

// Finds out how a module repeats, for one that comes without its vectors.
namespace tessor::TileModuleTools {

struct RepeatVectors {
  Float2 Vector1;
  std::optional<Float2> Vector2;  // none for a stripe, of which the first is only the direction
};

// Steps by which the outline covers the plane; or else the direction in which the module runs on as a stripe.
std::optional<RepeatVectors> SolveModule(const Area& tileShape, const TileModule& module);
// Whether the outline, repeated by these, neither overlaps itself nor leaves gaps.
bool CheckVectorsAreas(const Area& moduleArea, Float2 vector1, Float2 vector2);
// The steps of the first element that is free on all sides, or the direction in which all are free.
std::optional<RepeatVectors> SolveStripeModule(const TileModule& module);

// The rectangles of all elements that reach into the region, uncut.
std::vector<SingleTile> TileRegionWithModule(const TileModule& module, const Area& regionArea);

}  // namespace tessor::TileModuleTools
