/*
 * Checks the geometry of single walls, and the floor outlines that follow from them. A wall's
 * knots lie on its inner line, and its body extends from there to the outside by its thickness.
 * Distances, the frames of the faces and the outer floor polygon all build on this.
 */
#include "model/derived/WallExtensions.h"

#include <gtest/gtest.h>

#include "math/polygons/PolygonTools.h"
#include "model/AddWalls.h"
#include "model/RecordedRooms.h"
#include "model/derived/FloorExtensions.h"
#include "model/derived/RoofedRooms.h"

namespace tessor {
namespace {

TEST(WallExtensions, MeasuresDistancesFromTheRightLine) {
  const Ref<Room> room = LoadRoom("rectangle");
  const Wall& wall = *room->Walls[0];  // from (0, 0) to (4000, 0), with its body below
  EXPECT_EQ(WallExtensions::GetCenterInNativeUnits(wall), Float2(2000, -75));
  // The point lies on the outer side of the body. That is 150 mm from the line through the knots,
  // but 75 mm from the middle line at y = -75.
  EXPECT_EQ(WallExtensions::DistanceTo(wall, Distance2::FromMM(1000, -150)).ToMM(), 150);
  EXPECT_EQ(WallExtensions::DistanceFromMidLineTo(wall, Distance2::FromMM(1000, -150)).ToMM(), 75);

  // A corner points at the wall.
  const BoxObjectPositionInfo box{Distance3::FromMM(2000, 1000, 0), Angle::FromDegrees(45), Distance3::FromMM(200)};
  // Half the diagonal of the 200 mm box is 100 * √2, about 141.4 mm, so its nearest corner is
  // about 858.6 mm away.
  EXPECT_NEAR(WallExtensions::DistanceTo(wall, box).ToMM(), 1000 - 100 * std::sqrt(2), 0.01);
}

// Checks the coordinate space of each face of a wall: its corners lie where they should, and its normal points out of
// the body.
TEST(WallExtensions, PlacesTheFaces) {
  for (const char* name : {"rectangle", "open-chain", "thicknesses"}) {
    const Ref<Room> room = LoadRoom(name);
    for (const Ref<Wall>& wall : room->Walls) {
      const float length = WallExtensions::Length(*wall).ToMM(), height = room->WallHeight.ToMM();
      const Float2 start = wall->StartKnot->Location.ToMM(), end = wall->EndKnot->Location.ToMM();
      const Float3 center(WallExtensions::GetCenterInNativeUnits(*wall), height / 2);
      const float half = wall->Thickness.ToMM() / 2;

      const CoordinateSpace2d front = WallExtensions::GetWallFrontFaceCoordinateSpace(*wall, *room);
      const CoordinateSpace2d back = WallExtensions::GetWallBackFaceCoordinateSpace(*wall, *room);
      // Both frames have their origin at the top and count y downwards. The front runs from the
      // start knot to the end knot and the back the other way, so each reads from left to right
      // for someone who looks at it. That is why the start knot at floor level is (length, height)
      // on the back.
      EXPECT_TRUE(front.ToGlobalSpace({length, height}).EpsilonEquals({end, 0}, 0.01f));
      EXPECT_TRUE(front.Project(Float3(start, height)).EpsilonEquals({0, 0}, 0.01f));
      EXPECT_TRUE(back.Project(Float3(start, 0)).EpsilonEquals({length, height}, 0.01f));

      const struct {
        CoordinateSpace2d Face;
        float Distance;
      } faces[] = {{front, half},
                   {back, half},
                   {WallExtensions::GetWallTopFaceCoordinateSpace(*wall, *room), height / 2},
                   {WallExtensions::GetWallBottomFaceCoordinateSpace(*wall, *room), height / 2}};
      // The origin may lie anywhere in its face, since offsets within the face drop out of the dot
      // product. A normal that pointed into the body would make the result negative.
      for (const auto& [face, distance] : faces)
        EXPECT_NEAR(Float3::Dot(face.OriginNative - center, face.Normal), distance, 0.01f);
    }
  }
}

TEST(WallExtensions, SlidesAKnotAlongTheNeighbour) {
  const Ref<Room> chain = LoadRoom("open-chain");  // (0, 3000), (0, 0), (3500, 0), (5000, 1500)
  const Wall &first = *chain->Walls[0], &middle = *chain->Walls[1];
  const struct {
    const Wall& Dragged;
    const WallKnot& Knot;
    Float2 Target;
  } cases[] = {{middle, *middle.StartKnot, {0, 500}},    // up the upright neighbour
               {middle, *middle.EndKnot, {4000, 500}},   // along the slanted one
               {first, *first.StartKnot, {300, 3000}}};  // square to the wall at its open end
  for (const auto& [wall, knot, target] : cases) {
    // What counts is the part of (300, 500) across the dragged wall. For the middle wall that is
    // 500 mm in y, and the slanted neighbour, which rises at 45°, turns it into 500 mm in x as
    // well: from (3500, 0) to (4000, 500).
    const auto moved = WallExtensions::GetOrthogonalMove(wall, knot, Distance2::FromMM(300, 500));
    ASSERT_TRUE(moved);
    EXPECT_TRUE(moved->ToMM().EpsilonEquals(target, 0.01f)) << moved->ToString();
  }

  const auto inLine = AddWalls(*chain, {{0, 0}, {1000, 0}, {2000, 0}}, Outline::Open);
  // The neighbour continues the wall in a straight line, so no slide along it can move the knot
  // sideways, and there is no result.
  EXPECT_FALSE(WallExtensions::GetOrthogonalMove(*inLine[0], *inLine[0]->EndKnot, Distance2::FromMM(0, 100)));
}

TEST(FloorExtensions, OutlinesTheFloor) {
  const Ref<Room> room = LoadRoom("rectangle");
  EXPECT_EQ(FloorExtensions::GetInnerFloorPolygon(*room),
            (std::vector<Float2>{{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}));
  EXPECT_EQ(FloorExtensions::GetOuterFloorPolygon(*room),
            (std::vector<Float2>{{-150, -150}, {4150, -150}, {4150, 3150}, {-150, 3150}}));
  // The outer sides of a partition that is two walls thick meet in one point twice.
  const Ref<Room> divided = MakeRoofedRoom(PartitionRoom(300), {});
  // The partition's flanks are at x = 1800 and 2100, and their outer sides both at 1950, so the
  // slit between them has no area. What remains is the full rectangle, 4600 + 2 * 150 by 3500 + 2
  // * 150.
  EXPECT_EQ(PolygonTools::GetArea(FloorExtensions::GetOuterFloorPolygon(*divided)), 4900 * 3800);
  room->Walls.resize(1);
  // One wall alone encloses nothing, so the outline is empty.
  EXPECT_TRUE(FloorExtensions::GetOuterFloorPolygon(*room).empty());
}

}  // namespace
}  // namespace tessor
