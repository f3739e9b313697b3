/*
 * Checks how PlacesAlong spreads a change in the length of a side over the areas on it. Each case
 * gives the new length and the areas before it; the loop builds a PlacesAlong from them, moves
 * both ends of each area by GetMove and compares them with the expected places. The start at 0
 * stays and the end at 3000 goes to the new length, so the strips between them must take up the
 * difference.
 */
#include "commands/updates/PlacesAlong.h"

#include <gtest/gtest.h>

namespace tessor {
namespace {

// A side of 3 m. Each area is told by where it is and then, by the same numbers, by where it goes.
TEST(PlacesAlong, LetOneStripTakeAllTheGrowth) {
  using Areas = std::vector<PlacesAlong::Covered>;
  // In the case with a length of 800, 2200 are lost: the strip of 2100 gives up 2099 and keeps 1,
  // and the shower gives the other 101, from 900 to 799.
  const struct {
    const char* Name;
    float Length;
    Areas Before;
    std::vector<Range<float>> After;
    // Each is a place before the change and the place it goes to. The door at 1800 stays at 1800,
    // which leaves the 300 of growth to the tiles between it and the corner.
    std::vector<PlacesAlong::Known> Edges = {};  // of openings and blocks at which areas end
  } cases[] = {
      {"a shower keeps its width", 3100, {{{2100, 3000}, 2500}, {{0, 2100}, 1200}}, {{2200, 3100}, {0, 2200}}},
      {"what lies on it goes along",
       3100,
       {{{2100, 3000}, 2500}, {{0, 2100}, 1200}, {{2400, 2700}, 1500}},
       {{2200, 3100}, {0, 2200}, {2500, 2800}}},
      {"a decor on the rest stays, and the rest grows behind it",
       3100,
       {{{2100, 3000}, 2500}, {{0, 2100}, 1200}, {{200, 400}, 900}},
       {{2200, 3100}, {0, 2200}, {200, 400}}},
      {"a shower in three parts, one above the other",
       3100,
       {{{0, 900}, 1000}, {{0, 900}, 1100}, {{0, 900}, 2100}, {{900, 3000}, 1200}},
       {{0, 900}, {0, 900}, {0, 900}, {900, 3100}}},
      {"one that has a strip of mosaic between its tiles",
       3100,
       {{{2100, 2400}, 2500}, {{2400, 2700}, 2500}, {{2700, 3000}, 2500}, {{0, 2100}, 1200}},
       {{2200, 2500}, {2500, 2800}, {2800, 3100}, {0, 2200}}},
      {"tiles begin a step of the grid beside a shower",
       3100,
       {{{0, 900}, 2500}, {{910, 3000}, 1200}},
       {{0, 900}, {910, 3100}}},
      {"all is tiled to the ceiling: the widest grows",
       3100,
       {{{0, 900}, 2500}, {{900, 3000}, 2500}},
       {{0, 900}, {900, 3100}}},
      {"in a kitchen, the panel at the cooker keeps its width",
       3100,
       {{{0, 3000}, 1500}, {{1000, 1600}, 1500}},
       {{0, 3100}, {1000, 1600}}},
      {"a border runs along a painted wall, above tiles behind a washbasin and a low shower",
       3100,
       {{{0, 3000}, 2080}, {{500, 1100}, 1500}, {{2100, 3000}, 1900}},
       {{0, 3100}, {500, 1100}, {2200, 3100}}},
      {"bare wall gives way before tiles, and the last of it first",
       2900,
       {{{0, 500}, 1200}, {{1000, 1600}, 1500}, {{2100, 3000}, 2500}},
       {{0, 500}, {1000, 1600}, {2000, 2900}}},
      {"bare wall that is all gone", 1500, {{{1000, 1600}, 1500}, {{2100, 3000}, 2500}}, {{1000, 1600}, {600, 1500}}},
      {"tiles that would vanish leave the rest to the next",
       800,
       {{{2100, 3000}, 2500}, {{0, 2100}, 1200}},
       {{1, 800}, {0, 1}}},
      {"a joint between tiles isn't bare", 3100, {{{0, 2097}, 1200}, {{2100, 3000}, 2500}}, {{0, 2197}, {2200, 3100}}},
      {"tiles from a door to the corner", 3300, {{{1800, 3000}, 1200}}, {{1800, 3300}}, {{1800, 1800}}},
      {"tiles at both sides of a shaft that goes along with the last corner",
       3300,
       {{{0, 1000}, 1200}, {{1400, 2100}, 1200}, {{2100, 3000}, 2500}},
       {{0, 1300}, {1700, 2400}, {2400, 3300}},
       {{1400, 1700}, {1000, 1300}}},
  };
  for (const auto& [name, length, before, after, edges] : cases) {
    SCOPED_TRACE(name);
    // The edges are appended unsorted: those of the shaft follow the 3000 of the corner, and 1400
    // comes before 1000. PlacesAlong has to take them in that order.
    std::vector<PlacesAlong::Known> known{{0, 0}, {3000, length}};
    known.insert(known.end(), edges.begin(), edges.end());
    const PlacesAlong places(known, {}, before);
    for (size_t i = 0; i < before.size(); i++) {
      const auto [first, last] = before[i].Places;
      // GetMove gives a distance, not a place, and is told nothing but the old place. So two areas
      // that meet at 2100 get the same move there and stay together.
      EXPECT_NEAR(first + places.GetMove(first), after[i].Min, 0.01) << "area " << i;
      EXPECT_NEAR(last + places.GetMove(last), after[i].Max, 0.01) << "area " << i;
    }
  }
}

}  // namespace
}  // namespace tessor
