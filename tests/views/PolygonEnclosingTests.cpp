/*
 * Checks how a box is kept within a room's outline, using seeded random boxes and places. The free
 * area is worked out for a box centred on the origin, so it holds the places where the box's
 * centre may be. The first two tests move the box to such places and put the moved corners to a
 * separate predicate, so that the area and the constraint are not measured by themselves alone.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "math/PolygonTools.h"
#include "math/VectorExtensions.h"
#include "views/constraints/PolygonEnclosingConstraint.h"

namespace tessor {
namespace {

using namespace PolygonEnclosingConstraint;
using Outline = std::vector<Float2>;

// The first two are one rectangle with its corners in opposite orders, so results must not depend
// on the winding. The others have inward corners, and the last has a slot only 500 wide.
const std::vector<Outline> Rooms{
    {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}},
    {{0, 0}, {0, 3000}, {4000, 3000}, {4000, 0}},
    {{0, 0}, {5000, 0}, {5000, 1500}, {2500, 1500}, {2500, 4000}, {0, 4000}},
    {{0, 0}, {1500, 0}, {1500, 2500}, {3000, 2300}, {3000, 0}, {5000, 500}, {4500, 4000}, {0, 4000}},
    {{0, 0}, {2000, 0}, {2000, 1200}, {2500, 1200}, {2500, 0}, {5000, 0}, {5000, 3000}, {0, 3000}}};

Outline MakeBox(float width, float depth, float angle) {
  const Outline box{{-width / 2, -depth / 2}, {width / 2, -depth / 2}, {width / 2, depth / 2}, {-width / 2, depth / 2}};
  return RotateAround(box, Float2(), angle);
}

Outline At(Outline box, Float2 place) {
  for (Float2& corner : box) corner = corner + place;
  return box;
}

bool IsFree(const std::vector<Outline>& parts, Float2 place) {
  return std::ranges::any_of(parts, [&](const Outline& part) { return PolygonTools::ContainsPoint(part, place); });
}

// Asked place by place.
TEST(PolygonEnclosing, FreePlacesAreThoseWhereTheBoxFits) {
  std::mt19937 random(5);
  const auto between = [&](float low, float high) { return std::uniform_real_distribution(low, high)(random); };
  int disagreements = 0;
  for (int i = 0; i < 40; i++) {
    const Outline& room = Rooms[i % Rooms.size()];
    // Every third box stays unturned. As 3 and the 5 rooms share no factor, each room meets both
    // turned and unturned boxes.
    const Outline box = MakeBox(between(100, 1400), between(100, 900), i % 3 ? between(0, 3) : 0);
    const auto free = CalculateFreeMovementArea(box, room);
    for (int sample = 0; sample < 100; sample++) {
      const Float2 place(between(-200, 5200), between(-200, 4200));
      // Equal answers count as a disagreement, because the predicate is true where the box does
      // not fit.
      disagreements += IsFree(free, place) == IsConstrainedObjectInsidePolygon(At(box, place), room);
    }
  }
  EXPECT_LE(disagreements, 4);  // on the border itself, where 5 mm² may lie outside
}

TEST(PolygonEnclosing, KeepsWhatIsDraggedInside) {
  std::mt19937 random(6);
  const auto between = [&](float low, float high) { return std::uniform_real_distribution(low, high)(random); };
  for (int i = 0; i < 300; i++) {
    const Outline& room = Rooms[i % Rooms.size()];
    const Outline box = MakeBox(between(100, 700), between(100, 700), i % 3 ? between(0, 3) : 0);
    const auto free = CalculateFreeMovementArea(box, room);
    ASSERT_FALSE(free.empty());
    // A corner of the free area starts the box right against the outline, while the end may lie
    // far outside the room.
    const Float2 start = free[0][0], end(between(-2000, 7000), between(-2000, 6000));

    const Float2 nearest = ConstrainPolygon(At(box, start), room, start, end, true).ConstrainedPosition;
    const Float2 dragged = ConstrainPolygon(At(box, start), room, start, end, false).ConstrainedPosition;
    for (const Float2 place : {nearest, dragged})
      EXPECT_FALSE(IsConstrainedObjectInsidePolygon(At(box, place), room)) << place.ToString();
    // The last argument asks for the free place closest to the end, so that result may not be
    // farther away than the dragged one, give or take 1.
    EXPECT_LE(Float2::Distance(nearest, end), Float2::Distance(dragged, end) + 1);
    EXPECT_LE(Float2::Distance(dragged, end), Float2::Distance(start, end) + 1);
  }
}

TEST(PolygonEnclosing, LeavesInPlaceWhatFitsNowhere) {
  // At 5000 wide and unturned, the box cannot fit into a room 4000 wide, so it must stay where it
  // started.
  const Outline box = MakeBox(5000, 1000, 0);
  for (const bool closest : {true, false})
    EXPECT_EQ(ConstrainPolygon(At(box, {900, 800}), Rooms[0], {900, 800}, {2000, 2000}, closest).ConstrainedPosition,
              Float2(900, 800));
  // Two corners enclose nothing.
  EXPECT_EQ(ConstrainPolygon(box, Outline{{0, 0}, {4000, 0}}, {}, {2000, 2000}, true).ConstrainedPosition,
            Float2(2000, 2000));
}

}  // namespace
}  // namespace tessor
