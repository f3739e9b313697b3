/*
 * Gives MeantOutline::Explain the sides of a room as they were drawn, with the errors that people
 * make in measuring and clicking, and checks what it takes them for. The first three tests look at
 * the explanation at the front of the list, for its lengths, its missing wall and its right
 * angles. The last one compares the price of closing the outline with that of drawing on.
 */
#include "commands/walls/MeantOutline.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

namespace tessor {
namespace {

using MeantOutline::DrawnSide, MeantOutline::Explanation;

// The three helpers take cm and give Way in mm. This one leaves the flags at their defaults; the
// next two set one each.
DrawnSide Square(double x, double y) { return {.Way = {x * 10, y * 10}}; }
DrawnSide Free(double x, double y) { return {.Way = {x * 10, y * 10}, .IsPointedOut = true}; }
DrawnSide Clicked(double x, double y) { return {.Way = {x * 10, y * 10}, .IsTyped = false}; }

// The sides as somebody has drawn them, in cm, and the lengths that the whole room gets. If it has one more, it's the
// missing wall.
TEST(MeantOutline, IsWhatSomebodyMostLikelyMeasured) {
  // In the first case the sides add up to 0 by 100, which leaves a wall of 100. With 415 instead
  // of 400, 15 are left over in the other direction, too, and the expected answer changes the 415
  // back to 400 instead of slanting the missing wall to 101.
  const struct {
    const char* What;
    std::vector<DrawnSide> Drawn;
    std::vector<long> Lengths;
  } cases[] = {
      {"the last wall is missing, though others were drawn without right angles",
       {Free(250, 0), Free(0, 300), Free(-400, 0), Square(0, -200), Square(150, 0)},
       {250, 300, 400, 200, 150, 100}},
      {"a bay, free only for its slanted walls, without its front",
       {Free(30, 80), Square(80, 0), Square(0, -300), Square(-280, 0), Square(0, 300), Square(80, 0), Free(30, -80)},
       {85, 80, 300, 280, 300, 80, 85, 60}},
      {"an attic, and right angles came back too late",
       {Free(-400, 50), Free(-8, -350), Square(400, 0)},
       {403, 350, 400, 300}},
      {"a length was misread by 15",
       {Square(250, 0), Square(0, 300), Square(-415, 0), Square(0, -200), Square(150, 0)},
       {250, 300, 400, 200, 150, 100}},
      {"but not the length that was typed again",
       {Square(400, 0), Square(0, 300), {.Way = {-4100, 0}, .IsCorrected = true}},
       {410, 300, 410, 300}},
      {"the wall opposite was drawn anew, so the one that a button drew gets its length, too",
       {Square(400, 0), {.Way = {0, 3500}, .IsTyped = false, .IsRest = true}, Square(-400, 0), Square(0, -300)},
       {400, 300, 400, 300}},
      {"a corner was clicked one step of the grid beside its place",
       {Clicked(300, 0), Clicked(0, 300), Clicked(-290, 0)},
       {290, 300, 290, 300}},
      {"so were two of four, and the others typed",
       {Square(300, 0), Clicked(0, 240), Clicked(-310, 0), Square(0, -250)},
       {300, 250, 300, 250}},
      {"but nobody clicks two steps beside it, so the last wall is slanted",
       {Clicked(260, 0), Square(0, 300), Clicked(-240, 0)},
       {260, 300, 240, 301}},
      {"begun beside a door",
       {Square(310, 0), Square(0, 300), Square(-400, 0), Square(0, -300)},
       {310, 300, 400, 300, 90}},
      {"an old room whose walls lean",
       {Free(400, 0), Free(0, 305), Free(-408, 0), Free(0, -300)},
       {400, 305, 408, 300}},
      {"one wall alone was drawn without right angles",
       {Square(0, 400), Square(250, 0), Free(-25, -400)},
       {400, 250, 401, 225}},
      {"the first wall was clicked, and the others typed",
       {Clicked(400, 0), Square(0, 300), Square(-365, 0), Square(0, -300)},
       {365, 300, 365, 300}},
      {"a cut corner of 60 by 15",
       {Square(340, 0), Square(0, 300), Square(-400, 0), Square(0, -285)},
       {340, 300, 400, 285, 62}},
      {"one leans by 20, and no wall is missing",
       {Free(410, 0), Free(0, 220), Free(-430, 0), Free(0, -221)},
       {410, 220, 430, 221}},
  };
  for (const auto& [what, drawn, lengths] : cases) {
    SCOPED_TRACE(what);
    const std::vector<Explanation> explanations = MeantOutline::Explain(drawn, false);
    ASSERT_FALSE(explanations.empty());
    EXPECT_LT(std::abs(OutlineFit::GetGap(explanations.front().Sides)), 0.01);
    std::vector<long> found;
    // Rounded to whole cm, as Lengths are: a slanted side of 30 by 80 is 85.4 long and counts as
    // 85, and a cut corner of 60 by 15 counts as 62.
    for (const OutlineFit::Side& side : explanations.front().Sides)
      found.push_back(std::lround(std::abs(side.Way) / 10));
    EXPECT_EQ(found, lengths);
  }
}

TEST(MeantOutline, TheMissingWallLeansIfRightAnglesAreOffForIt) {
  // After 400, 300 and -385, the way back is 15 by 300. With false as the last argument it is
  // taken as one slanted wall; with true, the 15 have to be made up elsewhere.
  const std::vector<DrawnSide> drawn{Square(400, 0), Square(0, 300), Square(-385, 0)};
  EXPECT_TRUE(MeantOutline::Explain(drawn, false, false).front().IsMissingSlanted);
  EXPECT_FALSE(MeantOutline::Explain(drawn, false, true).front().IsMissingSlanted);
}

// It was saved half drawn, so nobody knows any more that all of its walls were pointed out.
TEST(MeantOutline, AnOpenedRoomStaysSquareThoughItRunsBesideTheWindow) {
  const std::vector<DrawnSide> drawn{Free(3, -337), Square(-401, -8), Free(10, 337)};
  const std::vector<Explanation> explanations = MeantOutline::Explain(drawn, false);
  ASSERT_FALSE(explanations.empty());
  // Measured against the second side, the one drawn with right angles, which is itself about 1°
  // off the axes. The third was drawn almost 3° off square to it and is expected to be
  // straightened.
  for (const OutlineFit::Side& side : explanations.front().Sides)
    EXPECT_LT(OutlineFit::GetSlant(side.Way, drawn[1].Way), OutlineFit::Askew);
}

TEST(MeantOutline, StaysOpenWhileMoreWallsAreLikely) {
  const struct {
    const char* What;
    std::vector<DrawnSide> Drawn;
    bool StaysOpen;
  } cases[] = {
      {"an error in measuring", {Square(400, 0), Square(0, 300), Square(-404, 0), Square(0, -302)}, false},
      {"a jog is missing", {Square(400, 0), Square(0, 300), Square(-430, 0), Square(0, -300)}, true},
      {"the last wall runs over the first point",
       {Square(400, 0), Square(0, 300), Square(-400, 0), Square(0, -312)},
       false},
      {"the first wall leans, and no wall fits into the gap as it was drawn",
       {Free(300, 30), Free(0, -400), Free(-300, 0), Free(0, 365)},
       false},
      {"345 was typed as 435", {Free(460, 0), Free(0, 345), Free(-460, 0), Free(0, -435)}, true},
  };
  for (const auto& [what, drawn, staysOpen] : cases) {
    const std::vector<Explanation> explanations = MeantOutline::Explain(drawn, false);
    // The first explanation without a missing wall, which need not be the first of all.
    const auto complete = std::ranges::find(explanations, false, &Explanation::IsWallMissing);
    ASSERT_NE(complete, explanations.end()) << what;
    // The outline stays open if closing it costs at least as much as going on. Sides that miss by
    // 4 and 2 cm close it; a gap of 30 keeps it open.
    EXPECT_EQ(complete->Price >= MeantOutline::GetPriceToGoOn(drawn, false), staysOpen) << what;
  }
}

}  // namespace
}  // namespace tessor
