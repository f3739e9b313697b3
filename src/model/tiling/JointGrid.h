#pragma once
#include <vector>

#include "math/primitives/LineN.h"
#include "math/primitives/LineSegment.h"
#include "model/tiling/TilePattern.h"

// The lines of a pattern in the face's plane. Tiles lie in rows and columns of one pitch, their size and a joint.
namespace tessor::JointGrid {

enum class Stagger { None, Rows, Columns };  // which of them are moved against each other, so that their joints end

struct Grid {
  Vector2D Pitch;
  Stagger Staggered = Stagger::None;
  int Banding = 1;  // after so many rows or columns the joints meet again
};

// Along the middle of the joints, over the region's bounds.
std::vector<LineSegment> GetJoints(const Grid& grid, const TilePattern& pattern, const TilingPlace& place);
// The same for tiles that lie in any direction, as those of a module do.
std::vector<LineSegment> GetJointsOfEachTile(double jointWidth, const TilePattern& pattern, const TilingPlace& place);
// One for all that lie on the same line, from the first to the last. They run at tenths of a degree to `angle`.
std::vector<LineSegment> JoinCollinear(const std::vector<LineSegment>& joints, Angle angle);
// The parts of these inside of the region.
std::vector<LineSegment> ClipToRegion(const std::vector<LineSegment>& joints, const Area& region);

// Through the centres of the tiles.
std::vector<LineN<Float2>> GetHorizontalCentralLines(const Grid& grid, const TilePattern& pattern,
                                                     const TilingPlace& place);
std::vector<LineN<Float2>> GetVerticalCentralLines(const Grid& grid, const TilePattern& pattern,
                                                   const TilingPlace& place);

}  // namespace tessor::JointGrid
