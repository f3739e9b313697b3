/*
 * Checks how a floor outline is broken up into boxes. FloorArea turns corners in metres into an
 * area in millimetres, and the boxes made from it are counted and, for the plain shapes, probed
 * for gaps. The other tests use outlines with tiny sides, a shallow alcove, no area at all or
 * sides that cross.
 */
#include "views/3d/presentation/ConcaveRoomPartitioner.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "geometry/shapes/GeneralPath.h"

namespace tessor {
namespace {

using Box = BoundingBoxN<Float2>;

// The area of a floor whose `corners` are given in metres.
Area FloorArea(const std::vector<Float2>& corners) {
  Geom2D::GeneralPath path;
  // Corner 0 is read without a check, so the list must not be empty.
  path.MoveTo(corners[0].X * 1000, corners[0].Y * 1000);
  for (const Float2& corner : corners) path.LineTo(corner.X * 1000, corner.Y * 1000);
  path.ClosePath();
  return Area(path);
}

const std::vector<Float2> L{{0, 0}, {4, 0}, {4, 2}, {2, 2}, {2, 4}, {0, 4}};

TEST(ConcaveRoomPartitioner, GivesEachWingABox) {
  const struct {
    const char* Name;
    std::vector<Float2> Corners;
    std::size_t Boxes;
  } cases[] = {
      {"square", {{0, 0}, {3, 0}, {3, 3}, {0, 3}}, 1},
      {"L", L, 2},
      {"U", {{0, 0}, {6, 0}, {6, 4}, {4, 4}, {4, 2}, {2, 2}, {2, 4}, {0, 4}}, 3},
      {"T", {{0, 0}, {6, 0}, {6, 2}, {4, 2}, {4, 5}, {2, 5}, {2, 2}, {0, 2}}, 2},
      {"cross", {{2, 0}, {4, 0}, {4, 2}, {6, 2}, {6, 4}, {4, 4}, {4, 6}, {2, 6}, {2, 4}, {0, 4}, {0, 2}, {2, 2}}, 3},
  };
  for (const auto& row : cases) {
    std::vector<Float2> corners = row.Corners;
    for (std::size_t i = 0; i < corners.size(); ++i) {
      // Each round starts the outline at another corner, and the last one is back at the order in
      // the table. The count must not depend on where the outline begins.
      std::rotate(corners.begin(), corners.begin() + 1, corners.end());
      const std::vector<Box> boxes = ConcaveRoomPartitioner::BreakUpArea(FloorArea(corners));
      EXPECT_EQ(boxes.size(), row.Boxes) << row.Name;
      for (float x = 0.5f; x < 6; ++x) {  // the middle of each square metre
        for (float y = 0.5f; y < 6; ++y) {
          const Float2 middle(x * 1000, y * 1000);
          if (!FloorArea(corners).Contains(middle.X, middle.Y)) continue;
          EXPECT_TRUE(std::ranges::any_of(boxes, [&](const Box& box) { return box.Contains(middle); }))
              << row.Name << ": nothing covers " << middle.ToString();
        }
      }
    }
  }
}

TEST(ConcaveRoomPartitioner, PassesOverWhatIsNoWing) {
  std::vector<Float2> corners = L;
  // The added points leave a side of 15 mm and a corner that is 1 mm off the straight line, and
  // still only the two boxes of the L may result.
  corners.insert(corners.begin() + 1, {{1, 0}, {1.015f, 0}, {2, 0.001f}});  // a short side, and one nearly straight
  EXPECT_EQ(ConcaveRoomPartitioner::BreakUpArea(FloorArea(corners)).size(), 2u);
  // The alcove is 500 mm wide and 300 mm deep, and gets no box of its own.
  const std::vector<Float2> alcove{{0, 0}, {4, 0}, {4, 3}, {2, 3}, {2, 3.3f}, {1.5f, 3.3f}, {1.5f, 3}, {0, 3}};
  EXPECT_EQ(ConcaveRoomPartitioner::BreakUpArea(FloorArea(alcove)).size(), 1u);
  EXPECT_TRUE(ConcaveRoomPartitioner::BreakUpArea(Area()).empty());
}

// Such a floor can belong to a room that still lacks a wall.
TEST(ConcaveRoomPartitioner, EndsForAnOutlineThatCrossesItself) {
  // Reaching the comparison already shows that the work ends, and the count is bounded by the six
  // corners.
  const std::vector<Float2> corners{{1.8f, 1}, {0.8f, 3.8f}, {4.5f, 1.8f}, {1, 1.4f}, {4.1f, 0.6f}, {0.3f, 4.5f}};
  EXPECT_LE(ConcaveRoomPartitioner::BreakUpArea(FloorArea(corners)).size(), corners.size());
}

}  // namespace
}  // namespace tessor
