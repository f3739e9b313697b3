#pragma once
#include <vector>

#include "math/primitives/LineN.h"
#include "math/primitives/LineSegment.h"
#include "model/tiling/TilePattern.h"

// The joints and centre lines of a pattern, in the face's plane. Tiles lie in rows and columns at a fixed pitch: the
// tile size plus one joint.
namespace tessor::JointGrid {

enum class Stagger { None, Rows, Columns };  // whether rows or columns are shifted against each other

struct Grid {
  Vector2D Pitch;
  Stagger Staggered = Stagger::None;
  int Banding = 1;  // after this many rows or columns the joints line up again
};

// The centre lines of the joints, over the region's bounds.
std::vector<LineSegment> GetJoints(const Grid& grid, const TilePattern& pattern, const TilingPlace& place);
// Like GetJoints, for tiles that may lie in any direction, as those of a module do.
std::vector<LineSegment> GetJointsOfEachTile(double jointWidth, const TilePattern& pattern, const TilingPlace& place);
// Merges all joints on the same line into one segment. Their directions are rounded to tenths of a degree from `angle`.
std::vector<LineSegment> JoinCollinear(const std::vector<LineSegment>& joints, Angle angle);
// The parts of the joints that lie inside the region.
std::vector<LineSegment> ClipToRegion(const std::vector<LineSegment>& joints, const Area& region);

// The lines through the centres of the tiles, upright in the pattern's axes.
std::vector<LineN<Float2>> GetVerticalCentralLines(const Grid& grid, const TilePattern& pattern,
                                                   const TilingPlace& place);

// Not used by the planner:
std::vector<LineN<Float2>> GetHorizontalCentralLines(const Grid& grid, const TilePattern& pattern,
                                                     const TilingPlace& place);

}  // namespace tessor::JointGrid
