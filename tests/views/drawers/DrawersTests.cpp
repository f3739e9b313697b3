/*
 * Checks the geometry that the drawers derive for walls, boxes, regions and roof slopes, in the
 * plan and in the elevation of a wall. The tests that call MakeRoom rest on its 4000 by 3000 by
 * 2500 mm and on walls 150 mm thick. The others pass in their own numbers and need no room.
 */
#include <gtest/gtest.h>

#include <numbers>

#include "geometry/shapes/AffineTransform.h"
#include "math/primitives/BoundingBoxN.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/room/Bindings.h"
#include "model/room/RoomsMaker.h"
#include "utility/Errors.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"
#include "views/drawers/RegionDrawer.h"
#include "views/drawers/RoofBevelDrawer.h"
#include "views/drawers/WallDrawer.h"

namespace tessor {
namespace {

// 4 m by 3 m and 2.5 m high. The first wall runs along the x axis.
Ref<Room> MakeRoom() {
  const Ref<Room> room = RoomsMaker::MakeRectangle();
  room->WallHeight = Distance::FromMM(2500);
  return room;
}

TEST(WallDrawer, KnowsWhatThePointerIsOver) {
  const Ref<Room> room = MakeRoom();
  const Wall& wall = *room->Walls[0];
  const Distance2 knot = wall.EndKnot->Location;
  const float zoom = 0.01f;
  const Distance reach = WallDrawer::GetWallKnotSideSize(zoom);
  EXPECT_EQ(reach, Distance::FromMM(150));

  EXPECT_EQ(WallDrawer::IsOverWallKnot(wall, knot + Distance2(reach, Distance::Zero), zoom), wall.EndKnot);
  // The reach is a circle: a point 150 mm away along x is over the knot, but one 150 mm away on
  // both axes is 212 mm off and isn't. The drawn shape is a square all the same.
  EXPECT_FALSE(WallDrawer::IsOverWallKnot(wall, knot + Distance2(reach, reach), zoom));
  EXPECT_EQ(WallDrawer::CreateWallKnotShapePath({10, 20}, 5),
            (std::vector<Float2>{{5, 15}, {15, 15}, {15, 25}, {5, 25}}));

  const LineSegment outer = GetOuterSide(wall);
  // Halfway between the start of the outer side and the end knot lies the middle of the wall, 75
  // mm from both faces. A reach of 76 mm finds an edge there and 75 mm doesn't.
  const Float2 center = (outer.Start + knot.ToMM()) / 2;
  EXPECT_TRUE(WallDrawer::IsOverWall(wall, Distance2::FromMM(center)));
  EXPECT_TRUE(WallDrawer::IsOverWallEdge(wall, center, 76));
  EXPECT_FALSE(WallDrawer::IsOverWallEdge(wall, center, 75));
}

// The elevation starts at the upper left corner, with y down.
TEST(WallDrawer, PlacesTheWallInItsElevation) {
  const Ref<Room> room = MakeRoom();
  for (const Ref<Wall>& wall : room->Walls) {
    const float length = WallExtensions::Length(*wall).ToMM();
    const Segment top = WallDrawer::GetWallViewTopWallSegment(*wall, *room);
    const Segment left = WallDrawer::GetWallViewLeftWallSegment(*wall, *room);
    const Distance epsilon = Distance::FromMM(1e-2f);
    // The left segment runs upwards, from the floor to the corner at the origin, so it is its end
    // that is compared with zero.
    EXPECT_TRUE(top.Start.EpsilonEquals(Distance2(), epsilon) && left.End.EpsilonEquals(Distance2(), epsilon));
    EXPECT_TRUE(top.End.EpsilonEquals(Distance2::FromMM(length, 0), epsilon)) << top.End.ToString();
    EXPECT_TRUE(left.Start.EpsilonEquals(Distance2::FromMM(0, 2500), epsilon)) << left.Start.ToString();
  }
}

TEST(WallDrawer, OutlinesTheFrontFace) {
  const Ref<Room> room = MakeRoom();
  Wall& wall = *room->Walls[0];
  EXPECT_TRUE(WallDrawer::GetWallViewWallPolygon(wall).empty());
  wall.FrontFace->Area = Area(0, 0, 4000, 2500);
  const auto outline = Distance2::ToMmArray(WallDrawer::GetWallViewWallPolygon(wall));
  EXPECT_EQ(outline.size(), 4u);
  EXPECT_EQ(BoundingBoxN<Float2>::FromPoints(outline), BoundingBoxN<Float2>({0, 0}, {4000, 2500}));
}

TEST(BoxObjectPositionedItemDrawer, OutlinesBoxesInTheElevation) {
  const CoordinateSpace2d wall(Float3(0, 0, 2500), Float3(1, 0, 0), Float3(0, 0, -1));
  // The position is the middle of the box, so it covers x 700 to 1300 and z 0 to 1000, which is y
  // 1500 to 2500 in a plane that starts at z = 2500 and points down.
  BoxObjectPositionInfo box{Distance3::FromMM(1000, 400, 500), {}, Distance3::FromMM(600, 600, 1000)};
  const auto bounds = [&] {
    const auto outline = BoxObjectPositionedItemDrawer::GetWallViewPolygon(box, wall);
    EXPECT_EQ(outline.size(), 4u);
    return BoundingBoxN<Float2>::FromPoints(Distance2::ToMmArray(outline));
  };
  EXPECT_EQ(bounds(), BoundingBoxN<Float2>({700, 1500}, {1300, 2500}));
  // `bounds` reads the box by reference and so sees the new angle. The width grows to the
  // diagonal, 848.5 mm.
  box.Rotation = Angle::FromDegrees(45);
  EXPECT_NEAR(bounds().GetDimensions().X, 600 * std::sqrt(2), 0.1);
}

TEST(RegionDrawer, TurnsRegionsAboutTheirCentre) {
  const auto placement = AffineTransform::CreateTransform(400, 200, std::numbers::pi / 2, {1000, 500});
  const std::vector<Float2> unturned{{800, 400}, {1200, 400}, {1200, 600}, {800, 600}};
  // Corner i stays corner i: (800, 400) is (-200, -100) from the centre, a quarter turn makes that
  // (100, -200), and the result is (1100, 300).
  const std::vector<Float2> turned{{1100, 300}, {1100, 700}, {900, 700}, {900, 300}};
  for (size_t i = 0; i < 4; i++) {
    EXPECT_TRUE(RegionDrawer::GetUnrotatedRectangleRegionPolygon(placement)[i].EpsilonEquals(unturned[i], 0.01f));
    EXPECT_TRUE(RegionDrawer::GetRectangleRegionPolygon(placement)[i].EpsilonEquals(turned[i], 0.01f));
  }
}

TEST(RoofBevelDrawer, LeansIntoTheRoom) {
  const Ref<Room> room = MakeRoom();
  const Ref<Wall> wall = room->Walls[0];
  const auto slope = New<RoofBevel>();
  slope->Angle = Angle::FromDegrees(45);
  slope->DistanceFromWallTop = Distance::FromMM(500);
  // The slope gets its wall from a binding in the room, and without one there is no polygon to
  // give.
  EXPECT_THROW(RoofBevelDrawer::GetFrontFacePolygon(*slope, *room), InvalidOperationError);

  room->Bindings.push_back(New<Binding>(New<WallBindingParent>(wall), New<RoofBevelBindingChild>(slope)));
  const auto face = RoofBevelDrawer::GetFrontFacePolygon(*slope, *room);
  const auto back = RoofBevelDrawer::GetBackFacePolygon(*slope, *room);
  EXPECT_EQ(face[0], Distance3(wall->StartKnot->Location, Distance::FromMM(2000)));
  EXPECT_EQ(face[3], Distance3(wall->EndKnot->Location, Distance::FromMM(2000)));
  const Segment foot(face[0].XY(), face[3].XY()), outerFoot(back[0].XY(), back[3].XY());
  // At 45° the last 500 mm of height lead 500 mm into the room. The distance from the outer foot,
  // 500 + 150, tells this from a slope that leans outwards, which would give 350.
  for (const Distance3& ridge : {face[1], face[2]}) {
    EXPECT_EQ(ridge.Z, room->WallHeight);
    EXPECT_NEAR(foot.DistanceTo(ridge.XY()).ToMM(), 500, 0.1);
    EXPECT_NEAR(outerFoot.DistanceTo(ridge.XY()).ToMM(), 650, 0.1);
  }
}

TEST(WallTopPolygon, HasMitredSidesAndSquareCaps) {
  const auto at = [](float x, float y) { return Distance2::FromMM(x, y); };
  const Distance thickness = Distance::FromMM(100);
  const auto polygon = WallDrawer::GetTopWallPolygon({at(0, 0), at(1000, 0), thickness}, std::nullopt,
                                                     WallPlan{at(1000, 0), at(1000, 1000), thickness});
  // The next wall turns off at a right angle, so the back is 100 mm longer than the wall and the
  // side runs obliquely to the corner, while the cap stays square. On the left there is no
  // neighbour, so side and cap are the same.
  EXPECT_EQ(polygon.Back, Segment(at(0, -100), at(1100, -100)));
  EXPECT_EQ(polygon.RightSide, Segment(at(1100, -100), at(1000, 0)));
  EXPECT_EQ(polygon.RightCap, Segment(at(1000, 0), at(1000, -100)));
  EXPECT_EQ(polygon.LeftCap, polygon.LeftSide);
}

}  // namespace
}  // namespace tessor
