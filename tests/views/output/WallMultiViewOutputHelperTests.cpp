/*
 * Feeds boxes on a wall to the helper and collects the dimension lines it draws, grouped by their
 * distance from the wall. Drawn takes the helper through its order of calls: zoom first, then
 * openings and objects, then the horizontal and vertical lines. The tests compare the collected
 * ranges with layouts worked out by hand, and finally look for overlaps in random ones.
 */
#include "views/output/WallMultiViewOutputHelper.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <random>

namespace tessor {
namespace {

using Box = WallMultiViewOutputHelper::Box;

constexpr float Spacing = 100, LabelWidth = 240;
// Y grows downwards, so 2500 is the floor and 0 the top of the wall.
const Box Wall({0, 0}, {4000, 2500});

// What is measured on each dimension line, from left to right and from the top down. Lines are known by how far they
// are from the wall: below it, at its left or at its right side.
struct Drawn {
  explicit Drawn(const std::vector<Box>& objects, const std::vector<Box>& openings = {}) {
    WallMultiViewOutputHelper helper(Wall, LabelWidth);
    helper.UpdateZoom(Spacing);
    for (const Box& opening : openings) helper.AddOpening(opening);
    for (const Box& object : objects) helper.AddNewLine(object);
    helper.DrawHorizontalLines([&](Float2 start, Float2 end, float offset) {
      // Lines run from their right end to their left one, so the ends are swapped to give a range
      // with its minimum first. The vertical lines on the left need the same, those on the right
      // don't.
      Below[offset - Wall.Maximum.Y].push_back({end.X, start.X});
    });
    helper.DrawVerticalLines([&](Float2 start, Float2 end, float offset) {
      // The left side is recognised by x being exactly 0, the wall's edge.
      if (start.X == 0)
        Left[offset].push_back({end.Y, start.Y});
      else
        Right[offset].push_back({start.Y, end.Y});
    });
    for (auto* lines : {&Below, &Left, &Right})
      for (auto& [offset, line] : *lines) std::ranges::sort(line, {}, &Range<float>::Min);
    VerticalLines = helper.GetVerticalLinesCount();
  }

  using Line = std::vector<Range<float>>;
  std::map<float, Line> Below, Left, Right;
  int VerticalLines = 0;
};

TEST(WallMultiViewOutputHelper, MeasuresObjectsAndWhatIsBetweenThem) {
  const Drawn apart({Box({500, 2000}, {700, 2400}), Box({100, 1000}, {300, 1750})});
  EXPECT_EQ(apart.Below, (std::map<float, Drawn::Line>{{100, {{0, 100}, {100, 300}, {300, 500}, {500, 700}}}}));
  // The gap from 1750 to 2000 is 250, enough for a label of 240, so one line will do.
  EXPECT_EQ(apart.Left, (std::map<float, Drawn::Line>{{0, {{1000, 1750}, {1750, 2000}, {2000, 2400}, {2400, 2500}}}}));
  EXPECT_EQ(apart.VerticalLines, 1);

  // The label of a small gap doesn't fit on its line, so a second line is used.
  const Drawn close({Box({3000, 1000}, {3300, 1850}), Box({3300, 2000}, {3700, 2500})});
  EXPECT_EQ(close.Below,
            (std::map<float, Drawn::Line>{{100, {{0, 3000}, {3000, 3300}}}, {200, {{0, 3300}, {3300, 3700}}}}));
  // Here the gap from 1850 to 2000 is just 150. It is left out, and the second line measures from
  // 1850 down to the floor instead.
  EXPECT_EQ(close.Right, (std::map<float, Drawn::Line>{{0, {{1000, 1850}, {2000, 2500}}}, {100, {{1850, 2500}}}}));
  EXPECT_EQ(close.VerticalLines, 2);
}

TEST(WallMultiViewOutputHelper, MeasuresASillFromTheFloor) {
  const Drawn toiletBelowWindow({Box({600, 1650}, {1000, 2500})}, {Box({500, 500}, {1100, 1200})});
  // The sill is at 1200, so 1200 to 2500 is its height above the floor. The toilet's own height
  // would lie over that range and moves to the next line.
  EXPECT_EQ(toiletBelowWindow.Left,
            (std::map<float, Drawn::Line>{{0, {{500, 1200}, {1200, 2500}}}, {100, {{1650, 2500}}}}));
}

TEST(WallMultiViewOutputHelper, SpreadsSmallObjectsOverRowsAndGivesTheirCommonHeightOnce) {
  const Drawn hooks({Box({100, 900}, {200, 1000}), Box({250, 900}, {350, 1000}), Box({400, 900}, {500, 1000})});
  // The hooks are 50 apart, too close for one row. The first and third share a row, in which 200
  // to 400 passes over the second; the second is measured from the wall's edge in a row of its
  // own.
  EXPECT_EQ(hooks.Below, (std::map<float, Drawn::Line>{{100, {{0, 100}, {100, 200}, {200, 400}, {400, 500}}},
                                                       {200, {{0, 250}, {250, 350}}}}));
  EXPECT_EQ(hooks.VerticalLines, 1);
}

TEST(WallMultiViewOutputHelper, NeverDrawsOneDimensionOverAnother) {
  std::mt19937 random(7);
  const auto upTo = [&](float end) { return std::uniform_real_distribution<float>(0, end)(random); };
  for (int round = 0; round < 200; round++) {
    std::vector<Box> objects;
    // The boxes stay within the wall: at most 3000 + 950 = 3950 across and 1500 + 950 = 2450 down.
    for (int i = 0; i < 8; i++)
      objects.push_back(Box::FromStartAndDimensions(upTo(3000), upTo(1500), 50 + upTo(900), 50 + upTo(900)));
    const Drawn drawn(objects);
    for (const auto* lines : {&drawn.Below, &drawn.Left, &drawn.Right})
      for (const auto& [offset, line] : *lines)
        for (std::size_t i = 1; i < line.size(); i++) EXPECT_GE(line[i].Min, line[i - 1].Max) << round;
  }
}

}  // namespace
}  // namespace tessor
