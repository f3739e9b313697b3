/*
 * Checks who gives way when the first side of a closed outline gets a new length: which other
 * sides change, lean or vanish, and where the outline then starts. Each case becomes a list of
 * payers, one for each side, that goes to FindWays together with the new length. Only the first
 * way returned is looked at, so the order of the ways is what counts here. Its sides are compared
 * by length and then placed in the plane to find the new start.
 */
#include "commands/walls/WhoPays.h"

#include <gtest/gtest.h>

namespace tessor {
namespace {

using OutlineFit::Vector;

// One length of a measured room was misread, or the room gets another size.
TEST(WhoPays, TheBestExplanationCounts) {
  // The largest size_t, which no index reaches: a case that leaves such a field out marks no side
  // with it.
  constexpr size_t none = -1;
  // The cases name their fields, and C++ wants them in the order of this declaration, so moving a
  // field here means moving it in the cases too.
  const struct {
    const char* What;
    std::vector<Vector> Corners;
    // In the first case this is side 4, of 1500. The first side grows from 3000 to 3200, and side
    // 4 takes up the 200 and becomes 1700, while the typed 1500 of side 2 stays.
    size_t Untold = none;       // nobody has typed the length of this side
    size_t HasPaid = none;      // this one has given way before,
    // Given to the payer in place of the drawn length. In the case with 2540 the side is drawn
    // with 2500; it ends at 2360, as 3360 less the 1000 of side 2.
    double Measured = 0;        // and was as long as that once
    // With side 1 of the rectangle occupied, 3800 instead of 4000 is reached by moving the
    // opposite side, and the start goes to (200, 0).
    size_t Occupied = none;     // something stands at this one
    double Length;              // of the first side
    bool WasDrawnFree = false;  // without right angles
    // If false, a side may lean to take up a small difference: 4030 leaves the opposite side at
    // 4000, but 4200 makes both 4200.
    bool HasRightAngles = true;
    // All sides afterwards, in order from the first one. There can be fewer than Corners: the
    // stump of 150 disappears, and five sides become four.
    std::vector<double> Lengths;
    // Where a case doesn't say otherwise, the start stays. The default reads Corners, which must
    // therefore be declared before it.
    Vector Start = Corners.front();  // of the first side, afterwards
  } cases[] = {
      {.What = "the misread length had changed the only one that nobody told",
       .Corners = {{0, 0}, {3000, 0}, {3000, 2000}, {1500, 2000}, {1500, 3000}, {0, 3000}},
       .Untold = 4,
       .Length = 3200,
       .Lengths = {3200, 2000, 1500, 1000, 1700, 3000}},
      {.What = "but not if the side opposite is as long: then a niche stays as it is",
       .Corners = {{0, 0}, {0, 3000}, {-3000, 3000}, {-3000, 0}, {-2000, 0}, {-2000, -600}, {-1000, -600}, {-1000, 0}},
       .Untold = 6,
       .Length = 3500,
       .Lengths = {3500, 3000, 3500, 1000, 600, 1000, 600, 1000}},
      {.What = "it had made the last side as long, which nobody told",
       .Corners = {{0, 0}, {3100, 0}, {3100, 1500}, {2600, 1500}, {2600, 2500}, {3100, 2500}, {3100, 4000}, {0, 4000}},
       .Untold = 6,
       .Length = 3000,
       .Lengths = {3000, 1500, 500, 1000, 500, 1500, 3000, 4000}},
      {.What = "both sides of a chimney get deeper",
       .Corners = {{2000, 300}, {2000, 0}, {4000, 0}, {4000, 3000}, {0, 3000}, {0, 0}, {1500, 0}, {1500, 300}},
       .Length = 400,
       .Lengths = {400, 2000, 3000, 4000, 3000, 1500, 400, 500},
       .Start = {2000, 400}},
      {.What = "the room, and not the chimney",
       .Corners = {{4000, 0}, {4000, 3000}, {0, 3000}, {0, 0}, {1500, 0}, {1500, 300}, {2000, 300}, {2000, 0}},
       .Length = 3050,
       .Lengths = {3050, 4000, 3050, 1500, 300, 500, 300, 2000}},
      {.What = "one of two shafts in corners",
       .Corners = {{3500, 0}, {3500, 300}, {4000, 300}, {4000, 3000}, {0, 3000}, {0, 300}, {500, 300}, {500, 0}},
       .Length = 400,
       .Lengths = {400, 500, 2600, 4000, 2700, 500, 300, 3000}},
      {.What = "it had left a stump",
       .Corners = {{0, 0}, {4150, 0}, {4150, 3000}, {150, 3000}, {0, 3000}},
       .Length = 4000,
       .Lengths = {4000, 3000, 4000, 3000}},
      {.What = "but a wall isn't one that is only nearly as long as the mistake",
       .Corners = {{0, 0}, {0, 2000}, {5700, 2000}, {5700, 900}, {4200, 900}, {4200, 0}},
       .Untold = 4,
       .Length = 1075,
       .WasDrawnFree = true,
       .HasRightAngles = false,
       .Lengths = {1075, 5775, 1100, 1500, 900, 4200}},
      {.What = "without right angles a side leans for an error in measuring",
       .Corners = {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}},
       .Length = 4030,
       .HasRightAngles = false,
       .Lengths = {4030, 3000, 4000, 3000}},
      {.What = "but not for another size",
       .Corners = {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}},
       .Length = 4200,
       .HasRightAngles = false,
       .Lengths = {4200, 3000, 4200, 3000}},
      {.What = "the side opposite a bath moves, and not the one at which it stands",
       .Corners = {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}},
       .Occupied = 1,
       .Length = 3800,
       .Lengths = {3800, 3000, 3800, 3000},
       .Start = {200, 0}},
      {.What = "the length changes that has already given way",
       .Corners = {{0, 0}, {3500, 0}, {3500, 1500}, {2500, 1500}, {2500, 3000}, {0, 3000}},
       .HasPaid = 4,
       .Measured = 2540,
       .Length = 3360,
       .Lengths = {3360, 1500, 1000, 1500, 2360, 3000}},
      {.What = "but no other one comes back with it",
       .Corners = {{0, 3000}, {0, 0}, {4000, 0}, {3900, 3000}},
       .HasPaid = 3,
       .Measured = 3940,
       .Length = 2700,
       .HasRightAngles = false,
       .Lengths = {2700, 4000, 2702, 3900}},
      {.What = "the room gets another size, and not its chimney",
       .Corners = {{4000, 0}, {4000, 3000}, {2500, 3000}, {2500, 2600}, {2000, 2600}, {2000, 3000}, {0, 3000}, {0, 0}},
       .Length = 2950,
       .Lengths = {2950, 1500, 400, 500, 400, 2000, 2950, 4000}},
      {.What = "others lean for the side that was measured again, and not this side",
       .Corners = {{4500, 0}, {4400, 2000}, {0, 2000}, {0, 0}},
       .Length = 2242,
       .Lengths = {2242, 4388, 2240, 4500}},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.What);
    std::vector<WhoPays::Payer> payers;
    for (size_t i = 0; i < c.Corners.size(); i++) {
      // The last side closes the outline: of four corners, side 3 goes from corner 3 to corner 0.
      const Vector start = c.Corners[i], end = c.Corners[(i + 1) % c.Corners.size()];
      payers.push_back({.Start = start,
                        .End = end,
                        .Length = i == c.HasPaid ? c.Measured : std::abs(end - start),
                        .IsTyped = i != c.Untold,
                        .IsPointedOut = c.WasDrawnFree,
                        .HasGivenWay = i == c.HasPaid,
                        .IsOccupied = i == c.Occupied,
                        .IsBare = i != c.Occupied});
    }
    const auto ways = WhoPays::FindWays(payers, c.Length, c.HasRightAngles);
    // An ASSERT, because front() of an empty list is undefined. It ends the whole test, so the
    // cases after it don't run.
    ASSERT_FALSE(ways.empty());
    // Bound by position and not by name: if the members of a way change their order, these names
    // silently change their meaning.
    const auto& [sides, turns, gone, follower, fixed, start, price] = ways.front();
    ASSERT_EQ(sides.size(), c.Lengths.size());
    // Within 1, as leaning sides don't come out in whole numbers.
    for (size_t i = 0; i < sides.size(); i++) EXPECT_NEAR(std::abs(sides[i].Way), c.Lengths[i], 1) << "side " << i;
    // The sides alone have no place; fixed and start give them one. This finds an outline of the
    // right shape that moved the wrong way.
    EXPECT_LT(std::abs(OutlineFit::PlaceSides(sides, fixed, start).front().Start - c.Start), 1);
  }
}

}  // namespace
}  // namespace tessor
