#include "commands/walls/WhoPays.h"

#include <gtest/gtest.h>

namespace tessor {
namespace {

using OutlineFit::Vector;

// One length of a measured room was misread, or the room gets another size.
TEST(WhoPays, TheBestExplanationCounts) {
  constexpr size_t none = -1;
  const struct {
    const char* What;
    std::vector<Vector> Corners;
    size_t Untold;  // nobody has typed the length of this side
    double Length;  // of the first side
    std::vector<double> Lengths;
    bool HasRightAngles = true;
  } cases[] = {
      {"the misread length had changed the only one that nobody told",
       {{0, 0}, {3000, 0}, {3000, 2000}, {1500, 2000}, {1500, 3000}, {0, 3000}},
       4,
       3200,
       {3200, 2000, 1500, 1000, 1700, 3000}},
      {"but not if the side opposite is as long: then a niche stays as it is",
       {{0, 0}, {0, 3000}, {-3000, 3000}, {-3000, 0}, {-2000, 0}, {-2000, -600}, {-1000, -600}, {-1000, 0}},
       6,
       3500,
       {3500, 3000, 3500, 1000, 600, 1000, 600, 1000}},
      {"it had made the last side as long, which nobody told",
       {{0, 0}, {3100, 0}, {3100, 1500}, {2600, 1500}, {2600, 2500}, {3100, 2500}, {3100, 4000}, {0, 4000}},
       6,
       3000,
       {3000, 1500, 500, 1000, 500, 1500, 3000, 4000}},
      {"both sides of a chimney get deeper",
       {{2000, 300}, {2000, 0}, {4000, 0}, {4000, 3000}, {0, 3000}, {0, 0}, {1500, 0}, {1500, 300}},
       none,
       400,
       {400, 2000, 3000, 4000, 3000, 1500, 400, 500}},
      {"the room, and not the chimney",
       {{4000, 0}, {4000, 3000}, {0, 3000}, {0, 0}, {1500, 0}, {1500, 300}, {2000, 300}, {2000, 0}},
       none,
       3050,
       {3050, 4000, 3050, 1500, 300, 500, 300, 2000}},
      {"one of two shafts in corners",
       {{3500, 0}, {3500, 300}, {4000, 300}, {4000, 3000}, {0, 3000}, {0, 300}, {500, 300}, {500, 0}},
       none,
       400,
       {400, 500, 2600, 4000, 2700, 500, 300, 3000}},
      {"it had left a stump",
       {{0, 0}, {4150, 0}, {4150, 3000}, {150, 3000}, {0, 3000}},
       none,
       4000,
       {4000, 3000, 4000, 3000}},
      {"without right angles a side leans for an error in measuring",
       {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}},
       none,
       4030,
       {4030, 3000, 4000, 3000},
       false},
      {"but not for another size",
       {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}},
       none,
       4200,
       {4200, 3000, 4200, 3000},
       false},
  };
  for (const auto& [what, corners, untold, length, lengths, hasRightAngles] : cases) {
    SCOPED_TRACE(what);
    std::vector<WhoPays::Payer> payers;
    for (size_t i = 0; i < corners.size(); i++) {
      const Vector start = corners[i], end = corners[(i + 1) % corners.size()];
      payers.push_back(
          {.Start = start, .End = end, .Length = std::abs(end - start), .IsTyped = i != untold, .IsBare = true});
    }
    const auto ways = WhoPays::FindWays(payers, length, hasRightAngles);
    ASSERT_FALSE(ways.empty());
    const OutlineFit::Sides& sides = ways.front().Sides;
    ASSERT_EQ(sides.size(), lengths.size());
    for (size_t i = 0; i < sides.size(); i++) EXPECT_NEAR(std::abs(sides[i].Way), lengths[i], 1) << "side " << i;
  }
}

}  // namespace
}  // namespace tessor
