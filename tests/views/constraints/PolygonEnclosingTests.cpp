#include <gtest/gtest.h>

#include <algorithm>

#include "math/GeosPolygon.h"
#include "math/polygons/PolygonNearest.h"
#include "math/polygons/PolygonTools.h"
#include "math/vectors/VectorExtensions.h"
#include "model/RandomOutlines.h"
#include "views/constraints/EdgeSliding.h"
#include "views/constraints/PolygonEnclosingConstraint.h"

namespace tessor {
namespace {

using namespace PolygonEnclosingConstraint;
using Outline = std::vector<Float2>;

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

float GetDistanceToBorder(const std::vector<Outline>& parts, Float2 place) {
  float distance = INFINITY;
  for (const Outline& part : parts) distance = std::min(distance, GetNearestPoint(part, place).DistanceTo(place));
  return distance;
}

double GetAreaOutside(const Outline& box, const Outline& room) {
  return GeosPolygon(box).Difference(GeosPolygon(room)).Area();
}

// A box, upright or not, in a room that runs either way round.
struct Scene {
  Scene(RandomOutlines& random, float largestSide)
      : Room(random.Next()),
        Box(MakeBox(random.Between(100, largestSide), random.Between(100, largestSide),
                    random.Below(3) ? random.Between(0, 3) : 0)) {
    if (random.Below(2)) std::ranges::reverse(Room);
    Free = CalculateFreeMovementArea(Box, Room);
  }
  Outline Room, Box;
  std::vector<Outline> Free;
};

// GEOS is asked place by place: anywhere, and just beside the corners of the free area.
TEST(PolygonEnclosing, FreePlacesAreThoseWhereTheBoxFits) {
  RandomOutlines random(5);
  int freePlaces = 0, noticedShifts = 0;
  for (int round = 0; round < 500; round++) {
    const Scene scene(random, 1400);
    std::vector<Float2> places;
    for (int i = 0; i < 20; i++) places.push_back(random.Within(3500));
    for (const Outline& part : scene.Free)
      for (const Float2 corner : part) places.push_back(corner + random.Within(3));
    for (const Float2 place : places) {
      if (GetDistanceToBorder(scene.Free, place) < 0.1f) continue;
      const bool fits = GetAreaOutside(At(scene.Box, place), scene.Room) == 0;
      ASSERT_EQ(IsFree(scene.Free, place), fits) << "round " << round << " at " << place.ToString();
      freePlaces += fits;
      noticedShifts += IsFree(scene.Free, place + Float2(50, 0)) != fits;
    }
  }
  EXPECT_GT(freePlaces, 1000);
  EXPECT_GT(noticedShifts, 100) << "the places would show a wrong area";
}

TEST(PolygonEnclosing, KeepsWhatIsDraggedInside) {
  RandomOutlines random(6);
  for (int round = 0; round < 300; round++) {
    SCOPED_TRACE(round);
    const auto [room, box, free] = Scene(random, 700);
    if (free.empty()) continue;
    const Outline& part = free[random.Below(free.size())];
    const Float2 start = part[random.Below(part.size())], end = random.Within(5000);

    const Float2 nearest = ConstrainPolygon(At(box, start), room, start, end, true).ConstrainedPosition;
    const Float2 dragged = ConstrainPolygon(At(box, start), room, start, end, false).ConstrainedPosition;
    for (const Float2 place : {nearest, dragged}) EXPECT_LE(GetAreaOutside(At(box, place), room), 5);
    EXPECT_LE(nearest.DistanceTo(end), (IsFree(free, end) ? 0 : GetDistanceToBorder(free, end)) + 0.01f);
    EXPECT_LE(dragged.DistanceTo(end), start.DistanceTo(end) + 0.01f);
  }
}

TEST(PolygonEnclosing, SlidesAlongTheNearestSideUpToItsEnds) {
  const Outline room{{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, box = At(MakeBox(800, 400, 0), {2000, 1500});
  for (const auto& [pointer, expected] :
       {std::pair<Float2, Float2>{{1500, 700}, {1500, 200}}, {{3900, -500}, {3600, 200}}, {{4300, 1000}, {3600, 1000}}})
    EXPECT_TRUE(ConstrainObjectInsidePolygon(box, room, {2000, 1500}, pointer).value().EpsilonEquals(expected, 0.01f))
        << pointer.ToString();
}

TEST(PolygonEnclosing, LeavesInPlaceWhatFitsNowhere) {
  const Outline room{{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, box = MakeBox(5000, 1000, 0);
  for (const bool closest : {true, false})
    EXPECT_EQ(ConstrainPolygon(At(box, {900, 800}), room, {900, 800}, {2000, 2000}, closest).ConstrainedPosition,
              Float2(900, 800));
  // Two corners enclose nothing.
  EXPECT_EQ(ConstrainPolygon(box, Outline{{0, 0}, {4000, 0}}, {}, {2000, 2000}, true).ConstrainedPosition,
            Float2(2000, 2000));
}

}  // namespace
}  // namespace tessor
