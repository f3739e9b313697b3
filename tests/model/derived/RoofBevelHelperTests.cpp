#include "model/derived/RoofBevelHelper.h"

#include <gtest/gtest.h>

#include <cmath>
#include <random>

#include "math/polygons/PolygonTools.h"
#include "model/RecordedRooms.h"
#include "model/derived/CeilingHelper.h"
#include "model/derived/ConstructionFaceUpdateHelper.h"
#include "model/derived/FloorExtensions.h"
#include "model/room/WallChain.h"

namespace tessor {
namespace {

Ref<RoofBevel> AddSlope(Room& room, const Ref<Wall>& wall, float drop, float degrees) {
  const Ref<RoofBevel> slope = New<RoofBevel>();
  slope->DistanceFromWallTop = Distance::FromMM(drop);
  slope->Angle = Angle::FromDegrees(degrees);
  room.RoofBevels.push_back(slope);
  room.Bindings.push_back(New<Binding>(New<WallBindingParent>(wall), New<RoofBevelBindingChild>(slope)));
  return slope;
}

// All corners lie on a circle, so that each slope is a strip along its wall.
Ref<Room> MakeRandomRoom(std::mt19937& random) {
  const auto between = [&](float min, float max) { return std::uniform_real_distribution<float>(min, max)(random); };
  const Ref<Room> room = New<Room>(Distance::FromMM(2500));
  const int count = 3 + int(random() % 6);
  const Distance2 center = Distance2::FromMM(between(-10000, 10000), between(-10000, 10000));
  std::vector<Distance2> corners;
  for (int i = 0; i < count; i++)
    corners.push_back(center + Distance2::InDirection(Angle::FromDegrees(360 * (i + between(0, 0.8f)) / count),
                                                      Distance::FromMM(3500)));
  for (const Ref<Wall>& wall : RoomsMaker::AddWalls(*room, corners, RoomsMaker::Outline::Closed))
    if (random() % 3) AddSlope(*room, wall, between(200, 2300), between(20, 75));
  return room;
}

Float2 RandomPointIn(const std::vector<Float2>& convexPolygon, std::mt19937& random) {
  std::uniform_real_distribution<float> part(0, 1);
  Float2 point = convexPolygon.front();
  for (const Float2& corner : convexPolygon) point = Float2::Lerp(point, corner, part(random));
  return point;
}

TEST(RoofBevelHelper, GivesEachPointToTheLowestSlope) {
  std::mt19937 random(1);
  for (int i = 0; i < 100; i++) {
    const Ref<Room> room = MakeRandomRoom(random);
    const std::vector<RoofSlope> slopes = RoofBevelHelper::CalculateCuttedBevels(*room);
    const std::vector<Float2> floor = FloorExtensions::GetInnerFloorPolygon(*room);
    for (int j = 0; j < 50; j++) {
      const Float2 point = RandomPointIn(floor, random);
      const RoofSlope* owner = nullptr;
      float lowest = room->WallHeight.ToMM(), second = lowest;
      for (const RoofSlope& slope : slopes) {
        const float height = slope.Front.HeightAt(point);
        second = std::min(second, std::max(height, lowest));
        if (height < lowest) owner = &slope;
        lowest = std::min(height, lowest);
      }
      if (second - lowest < 5) continue;  // too near to a border
      for (const RoofSlope& slope : slopes)
        EXPECT_EQ(slope.Front.Footprint.Contains(Geom2D::Point2D(point)), &slope == owner)
            << "room " << i << ", " << point.ToString();
    }
  }
}

// Slopes and ceiling make up the floor.
void ExpectCoversRoomOnce(const Room& room) {
  const std::vector<RoofSlope> slopes = RoofBevelHelper::CalculateCuttedBevels(room);
  double covered = CeilingHelper::GetCeilingArea(room, slopes).CalculateArea();
  for (size_t i = 0; i < slopes.size(); i++) {
    covered += slopes[i].Back.Footprint.CalculateArea();
    for (size_t j = 0; j < i; j++) {
      Area shared = slopes[i].Back.Footprint;
      shared.Intersect(slopes[j].Back.Footprint);
      EXPECT_LT(shared.CalculateArea(), 1000);
    }
  }
  EXPECT_NEAR(covered, PolygonTools::GetArea(FloorExtensions::GetOuterFloorPolygon(room)), 5000);
}

TEST(RoofBevelHelper, CoversEveryRoomOnce) {
  for (const std::string& name : RecordedRooms()) {
    SCOPED_TRACE(name);
    ExpectCoversRoomOnce(*LoadRoom(name));
  }
  std::mt19937 random(2);
  for (int i = 0; i < 100; i++) {
    SCOPED_TRACE(i);
    ExpectCoversRoomOnce(*MakeRandomRoom(random));
  }
}

std::vector<double> GetFaceAreas(const Room& room) {
  const ConstructionFaceUpdateHelper faces(room);
  std::vector<Area> areas{faces.GetCeilingArea()};
  for (const Ref<Wall>& wall : room.Walls) {
    areas.push_back(faces.GetWallFrontArea(*wall));
    areas.push_back(faces.GetWallBackArea(*wall));
  }
  for (const Ref<RoofBevel>& slope : room.RoofBevels) {
    areas.push_back(faces.GetRoofBevelFrontArea(*slope));
    areas.push_back(faces.GetRoofBevelBackArea(*slope));
    areas.push_back(faces.GetRoofBevelLeftFrontArea(*slope));
    areas.push_back(faces.GetRoofBevelRightFrontArea(*slope));
  }
  std::vector<double> sizes;
  for (const Area& area : areas) sizes.push_back(area.CalculateArea());
  return sizes;
}

TEST(RoofBevelHelper, MakesTheSameFacesWhereverTheRoomLies) {
  for (const std::string& name : RecordedRooms()) {
    SCOPED_TRACE(name);
    const Ref<Room> room = LoadRoom(name);
    const std::vector<double> areas = GetFaceAreas(*room);
    for (const Ref<WallKnot>& knot : RoomExtensions::EnumerateKnots(*room))
      knot->Location = knot->Location.RotateAround({}, Angle::FromDegrees(33)) + Distance2::FromMM(-9000, 20000);
    const std::vector<double> moved = GetFaceAreas(*room);
    for (size_t i = 0; i < areas.size(); i++) EXPECT_NEAR(moved[i], areas[i], 5000) << i;
  }
}

TEST(RoofBevelHelper, EndsFreeSlopesWithUprightFaces) {
  const struct {
    const char* Room;
    int Slope;
    double Left, Right;  // mm²
  } cases[] = {
      {"attic", 0, 0, 0},
      // The neighbour in the inner corner starts 400 mm higher and is met after 400 / tan 60°.
      {"inner-corner", 1, 0, 0},
      {"inner-corner", 2, 400 * 400 / std::sqrt(3) / 2, 0},
      // Up to the slope beyond the jog, which is 300 mm higher; and up to the one in line, 500 mm higher.
      {"jog", 1, 1000 * 1000 / 2. - 700 * 700 / 2., 0},
      {"jog", 2, 1500 * 1500 / 2. - 1000 * 1000 / 2., 0},
  };
  for (const auto& [name, index, left, right] : cases) {
    const std::vector<RoofSlope> slopes = RoofBevelHelper::CalculateCuttedBevels(*LoadRoom(name));
    EXPECT_NEAR(slopes[index].LeftFace.CalculateArea(), left, 1000) << name << index;
    EXPECT_NEAR(slopes[index].RightFace.CalculateArea(), right, 1000) << name << index;
  }
}

TEST(RoofBevelHelper, EndsAtACornerThatTurnsAway) {
  const Ref<Room> room = LoadRoom("l-shape");
  AddSlope(*room, room->Walls[2], 500, 45);  // from (5000, 2000) to the inner corner at (2000, 2000)
  const RoofSlope slope = RoofBevelHelper::CalculateCuttedBevels(*room).front();
  EXPECT_EQ(slope.Front.Footprint.GetBounds(), Geom2D::Rectangle2D(2000, 1500, 3000, 500));
  EXPECT_EQ(slope.RightFace.GetBounds(), Geom2D::Rectangle2D(0, 0, 500, 500));

  // Beyond a slanted corner the same end is longer.
  room->Walls[3]->EndKnot->Location = Distance2::FromMM(0, 4000);
  const double length = RoofBevelHelper::CalculateCuttedBevels(*room).front().RightFace.GetBounds().Width;
  EXPECT_NEAR(length, 500 * std::sqrt(2), 1);
}

TEST(RoofBevelHelper, LeavesOutWhatHasNoSurface) {
  const Ref<Room> room = LoadRoom("rectangle");
  AddSlope(*room, room->Walls[0], 500, 0);
  AddSlope(*room, room->Walls[1], 0, 45);
  room->RoofBevels.push_back(New<RoofBevel>());  // not bound
  EXPECT_TRUE(RoofBevelHelper::CalculateCuttedBevels(*room).empty());
  EXPECT_TRUE(ConstructionFaceUpdateHelper(*room).GetRoofBevelBackArea(*room->RoofBevels[0]).IsEmpty());

  Room onlyWall(Distance::FromMM(2500));
  const Ref<Wall> wall = RoomsMaker::AddWalls(onlyWall, std::vector{Distance2(), Distance2::FromMM(3000, 0)},
                                              RoomsMaker::Outline::Open)[0];
  const Ref<RoofBevel> slope = AddSlope(onlyWall, wall, 500, 45);
  const ConstructionFaceUpdateHelper faces(onlyWall);
  EXPECT_TRUE(faces.GetRoofBevelFrontArea(*slope).IsEmpty());
  EXPECT_TRUE(faces.GetCeilingArea().IsEmpty());
  EXPECT_EQ(faces.GetWallFrontArea(*wall).GetBounds(), Geom2D::Rectangle2D(0, 500, 3000, 2000));
}

TEST(RoofBevelHelper, ShowsASlopeBeforeItIsThere) {
  const Ref<Room> room = LoadRoom("u-shape");
  const RoofBevel& slope = *room->RoofBevels[0];
  const Area area = RoofBevelHelper::GetRoofFrontArea(slope, *room->Walls[2], *room);
  EXPECT_NEAR(area.GetBounds().Width, 2000, 0.5);
  EXPECT_NEAR(area.GetBounds().Height, 1000 * std::sqrt(2), 0.5);
  EXPECT_NEAR(area.GetBounds().Y, 0, 0.5) << "y runs down from the ceiling";
}

}  // namespace
}  // namespace tessor
