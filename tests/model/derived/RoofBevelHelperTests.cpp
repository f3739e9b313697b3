/*
 * Checks how the slopes of a roof cut each other, the walls and the ceiling. Most expectations are
 * properties that hold in any room: the lowest slope owns a point, the inner surfaces close the
 * space, a wall ends at the roof, and moving the room changes no area. They are tested on random
 * convex rooms with a fixed seed and on the rooms of RoofedRooms. The later tests pin down single
 * corners, projections and degenerate input with areas worked out by hand.
 */
#include "model/derived/RoofBevelHelper.h"

#include <gtest/gtest.h>

#include <cmath>
#include <random>

#include "geometry/shapes/tools/AreaTools.h"
#include "geometry/shapes/tools/RingTools.h"
#include "model/derived/ConstructionFaceUpdateHelper.h"
#include "model/derived/FloorExtensions.h"
#include "model/derived/RoofedRooms.h"
#include "model/derived/WallExtensions.h"
#include "model/room/WallChain.h"

namespace tessor {
namespace {

// All corners lie on a circle, so that each slope is a strip along its wall.
Ref<Room> MakeConvexRoom(std::mt19937& random) {
  const auto between = [&](float min, float max) { return std::uniform_real_distribution<float>(min, max)(random); };
  const Ref<Room> room = New<Room>(Distance::FromMM(2500));
  // Three to eight walls.
  const int count = 3 + int(random() % 6);
  const Distance2 center = Distance2::FromMM(between(-10000, 10000), between(-10000, 10000));
  std::vector<Distance2> corners;
  // Each corner stays within the first 80% of its own sector, so the corners run counterclockwise
  // and neighbours never coincide. With eight walls the sectors are 45° wide and the corners at
  // least 9° apart.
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
  // Each step moves along the line from a point of the polygon to one of its corners, and in a
  // convex polygon that line stays inside. In a concave one the point could leave it.
  for (const Float2& corner : convexPolygon) point = Float2::Lerp(point, corner, part(random));
  return point;
}

TEST(RoofBevelHelper, GivesEachPointToTheLowestSlope) {
  std::mt19937 random(1);
  for (int i = 0; i < 100; i++) {
    const Ref<Room> room = MakeConvexRoom(random);
    const std::vector<RoofSlope> slopes = RoofBevelHelper::CalculateCuttedBevels(*room);
    const std::vector<Float2> floor = FloorExtensions::GetInnerFloorPolygon(*room);
    for (int j = 0; j < 50; j++) {
      const Float2 point = RandomPointIn(floor, random);
      const RoofSlope* owner = nullptr;
      // The ceiling takes part as the height to beat; where no slope is lower, the owner stays
      // null and no footprint may contain the point.
      float lowest = room->WallHeight.ToMM(), second = lowest;
      for (const RoofSlope& slope : slopes) {
        const float height = slope.Front.HeightAt(point);
        // The second lowest height must be updated while lowest still holds the old value. Under a
        // ceiling at 2500, slopes at 2100 and then 1800 give second = 2500, lowest = 2100, and
        // after that second = 2100, lowest = 1800.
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

Area GetPlanInside(const Room& room) {
  return Geom2D::AreaTools::FromPolygonPoints(FloorExtensions::GetInnerFloorPolygon(room));
}

// Adds up the surfaces around a space. Where they close it, their areas cancel as vectors, and each axis gives the same
// volume.
struct Shell {
  // Volume holds the same volume worked out three times, once from the x, y and z components of
  // the surfaces. A hole or a doubled patch makes the three differ or leaves a rest in Open.
  double Open[3] = {}, Volume[3] = {};  // dm², dm³

  void Add(const Area& area, const CoordinateSpace2d& plane) {
    for (const Geom2D::Ring& ring : Geom2D::RingTools::ShapeToRings(area, 1)) {
      const Geom2D::Point2DCollection& p = ring.Points;
      // The ring is split into a fan of triangles around its first point. Their areas are signed,
      // so that parts which the fan covers outside a concave ring cancel out.
      for (size_t i = 2; i < p.size(); i++) {
        const double size = Cross(p[i - 1] - p[0], p[i] - p[0]) / 2 / 1e4;
        const Point2D sum = p[0] + p[i - 1] + p[i];
        // The middle of a triangle is enough for an exact result, because the position changes
        // linearly across it. Dividing by 100 turns mm into dm, to match the areas.
        const Float3 middle = plane.ToGlobalSpace(Float2(float(sum.X / 3), float(sum.Y / 3))) / 100;
        for (int axis = 0; axis < 3; axis++) {
          Open[axis] += size * plane.Normal[axis];
          Volume[axis] -= size * plane.Normal[axis] * middle[axis];
        }
      }
    }
  }
};

TEST(RoofBevelHelper, ClosesEveryRoomOnce) {
  using namespace RoofBevelExtensions;
  for (const auto& [name, room] : RoofedRooms(300)) {
    SCOPED_TRACE(name);
    const ConstructionFaceUpdateHelper faces(*room);
    // The ceiling's own y axis runs against the plan's. The area is mirrored into the plan to be
    // clipped there, and mirrored back before it is added on the ceiling's plane.
    Area ceiling = faces.GetCeilingArea().Scale(1, -1);
    ceiling.Intersect(GetPlanInside(*room));
    Shell shell;
    shell.Add(GetPlanInside(*room), {});
    for (const Ref<Wall>& wall : room->Walls)
      shell.Add(faces.GetWallFrontArea(*wall), WallExtensions::GetWallFrontFaceCoordinateSpace(*wall, *room));
    // Besides its front, a slope may have upright faces at its left and right ends. Without them
    // the shell would stay open wherever a slope stops before meeting another surface.
    for (const RoofSlope& slope : RoofBevelHelper::CalculateCuttedBevels(*room)) {
      const RoofBevel& bevel = *slope.Bevel;
      const Wall& wall = *slope.Wall;
      shell.Add(faces.GetRoofBevelFrontArea(bevel), GetRoofBevelFrontFaceCoordinateSpace(bevel, *room, wall));
      shell.Add(faces.GetRoofBevelLeftFrontArea(bevel), GetRoofBevelLeftFrontFaceCoordinateSpace2D(bevel, *room, wall));
      shell.Add(faces.GetRoofBevelRightFrontArea(bevel),
                GetRoofBevelRightFrontFaceCoordinateSpace2D(bevel, *room, wall));
      ceiling.Subtract(slope.Front.Footprint);  // the ceiling continues above the body of an end face
    }
    // Subtracting footprints that share a border with the ceiling can leave slivers, which are
    // removed first.
    shell.Add(Geom2D::AreaTools::RemoveHairlines(ceiling, 0.1).Scale(1, -1),
              FloorExtensions::GetCeilingCoordinateSpace(*room));
    for (int axis = 0; axis < 3; axis++) {
      EXPECT_NEAR(shell.Open[axis], 0, 0.5) << "along axis " << axis;
      EXPECT_NEAR(shell.Volume[axis], shell.Volume[2], 20) << "along axis " << axis;
    }
  }
}

TEST(RoofBevelHelper, CutsEveryWallAtTheRoof) {
  for (const auto& [name, room] : RoofedRooms(100)) {
    const ConstructionFaceUpdateHelper faces(*room);
    const std::vector<RoofSlope> slopes = RoofBevelHelper::CalculateCuttedBevels(*room);
    for (const Ref<Wall>& wall : room->Walls) {
      // The expected area is a sum of narrow strips, each as high as the roof above its middle. On
      // a wall of 4000 they are 8 mm wide.
      constexpr int samples = 500;
      const LineSegment side = WallExtensions::GetInternalSegmentInNativeUnits(*wall);
      const Float2 inwards = (side.End - side.Start).Normalize().CwOrt();
      double integral = 0;
      for (int i = 0; i < samples; i++) {
        const Float2 point = Float2::Lerp(side.Start, side.End, (float(i) + 0.5f) / samples);
        float height = room->WallHeight.ToMM();
        for (const RoofSlope& slope : slopes)
          if (slope.Front.Footprint.Contains(Point2D(point + inwards * 0.3f))) height = slope.Front.HeightAt(point);
        integral += height * side.Length() / samples;
      }
      EXPECT_NEAR(faces.GetWallFrontArea(*wall).CalculateArea(), integral, 4 * side.Length())
          << name << ", wall from " << side.Start.ToString();
    }
  }
}

TEST(RoofBevelHelper, RunsOnPastAProjection) {
  // The slope rises at 45° from 1250 below the ceiling, so it is 1250 deep. The projection takes
  // 600 × 400 out of it. Beyond that, a wall set back by 250 is met at a height of 1250 - 250 =
  // 1000. Set back by 2000, it would be met below the floor, so the slope stops at the projection
  // after 1500 and shows an upright triangle, 1250 - 400 = 850 wide and high.
  const struct {
    const char* Name;
    std::vector<Float2> Corners;
    double Footprint, FarWall, EndFace;  // mm²
  } cases[] = {
      {"down to a wall that is set back", ChimneyRoom(250), 4000 * 1250 - 600 * 400 + 1900 * 250, 1900 * 1000, 0},
      {"not down to the floor", ChimneyRoom(2000), 1500 * 1250, 1900 * 2500, 850 * 850 / 2.},
      {"not through the projection's wall", PartitionRoom(1000), 1800 * 1250, 1800 * 2500, 0},
  };
  for (const auto& [name, corners, footprint, farWall, endFace] : cases) {
    SCOPED_TRACE(name);
    const Ref<Room> room = MakeRoofedRoom(corners, {{0}});
    const RoofSlope slope = RoofBevelHelper::CalculateCuttedBevels(*room).front();
    EXPECT_NEAR(slope.Front.Footprint.CalculateArea(), footprint, 100);
    // Wall 4 is the one beyond the projection.
    EXPECT_NEAR(ConstructionFaceUpdateHelper(*room).GetWallFrontArea(*room->Walls[4]).CalculateArea(), farWall, 100);
    EXPECT_NEAR(slope.Right.Face.CalculateArea(), endFace, 100);
    EXPECT_TRUE(slope.Back.Footprint.IsSingular());
  }
}

std::vector<double> GetFaceAreas(const Room& room) {
  const ConstructionFaceUpdateHelper faces(room);
  // The order of the areas is fixed by the order of walls and slopes, so that two lists from the
  // same room can be compared index by index.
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
  for (const auto& [name, room] : RoofedRooms(100)) {
    SCOPED_TRACE(name);
    const std::vector<double> areas = GetFaceAreas(*room);
    // The room is turned by 33° and moved by several metres in place, after its areas were taken.
    // This leaves no wall along an axis of the plan and makes rounding errors larger, hence the
    // tolerance of 5000 mm².
    for (const Ref<WallKnot>& knot : RoomExtensions::EnumerateKnots(*room))
      knot->Location = knot->Location.RotateAround({}, Angle::FromDegrees(33)) + Distance2::FromMM(-9000, 20000);
    const std::vector<double> moved = GetFaceAreas(*room);
    for (size_t i = 0; i < areas.size(); i++) EXPECT_NEAR(moved[i], areas[i], 5000) << i;
  }
}

TEST(RoofBevelHelper, EndsFreeSlopesWithUprightFaces) {
  // An end face is the upright gap between a slope and the next surface above it. At 45° it is the
  // slope's own triangle less the part hidden by the neighbour: for the first jog 500000 - 245000
  // = 255000 mm².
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
    EXPECT_NEAR(slopes[index].Left.Face.CalculateArea(), left, 1000) << name << index;
    EXPECT_NEAR(slopes[index].Right.Face.CalculateArea(), right, 1000) << name << index;
  }
}

TEST(RoofBevelHelper, EndsAtACornerThatTurnsAway) {
  const Ref<Room> room = LoadRoom("l-shape");
  AddSlope(*room, room->Walls[2], 500, 45);  // from (5000, 2000) to the inner corner at (2000, 2000)
  const RoofSlope slope = RoofBevelHelper::CalculateCuttedBevels(*room).front();
  // At 45° a slope that starts 500 below the top is 500 deep, so it covers y from 1500 to 2000 and
  // stops at the inner corner, x = 2000. Its upright end there is as wide as it is high.
  EXPECT_EQ(slope.Front.Footprint.GetBounds(), Geom2D::Rectangle2D(2000, 1500, 3000, 500));
  EXPECT_EQ(slope.Right.Face.GetBounds(), Geom2D::Rectangle2D(0, 0, 500, 500));

  // Beyond a slanted corner the same end is longer.
  room->Walls[3]->EndKnot->Location = Distance2::FromMM(0, 4000);
  // Wall 3 now runs diagonally from (2000, 2000) to (0, 4000). The end face follows its line into
  // the room, so it crosses the depth of 500 at 45° and measures 500 * √2, about 707.
  const double length = RoofBevelHelper::CalculateCuttedBevels(*room).front().Right.Face.GetBounds().Width;
  EXPECT_NEAR(length, 500 * std::sqrt(2), 1);
}

TEST(RoofBevelHelper, LeavesOutWhatHasNoSurface) {
  const Ref<Room> room = LoadRoom("rectangle");
  AddSlope(*room, room->Walls[0], 500, 0);
  AddSlope(*room, room->Walls[1], 0, 45);
  room->RoofBevels.push_back(New<RoofBevel>());  // not bound
  // A slope without an angle, one that starts at the ceiling and one without a wall are skipped.
  // Asking for the faces of a skipped slope gives an empty area and no error.
  EXPECT_TRUE(RoofBevelHelper::CalculateCuttedBevels(*room).empty());
  EXPECT_TRUE(ConstructionFaceUpdateHelper(*room).GetRoofBevelBackArea(*room->RoofBevels[0]).IsEmpty());

  // The walls of this room run the other way round, so that the slope would rise away from it.
  const Ref<Room> reversed = MakeRoofedRoom({{0, 0}, {0, 3000}, {4000, 3000}, {4000, 0}}, {{0}});
  // The slope is still listed here, but with an empty footprint, so callers can't take an entry as
  // proof of a surface.
  EXPECT_TRUE(RoofBevelHelper::CalculateCuttedBevels(*reversed).front().Front.Footprint.IsEmpty());

  Room onlyWall(Distance::FromMM(2500));
  const Ref<Wall> wall = RoomsMaker::AddWalls(onlyWall, std::vector{Distance2(), Distance2::FromMM(3000, 0)},
                                              RoomsMaker::Outline::Open)[0];
  const Ref<RoofBevel> slope = AddSlope(onlyWall, wall, 500, 45);
  const ConstructionFaceUpdateHelper faces(onlyWall);
  // A single wall encloses no floor, so neither slope nor ceiling has an area. The wall is cut all
  // the same: its face starts 500 below the top and keeps 2000 of its 2500.
  EXPECT_TRUE(faces.GetRoofBevelFrontArea(*slope).IsEmpty());
  EXPECT_TRUE(faces.GetCeilingArea().IsEmpty());
  EXPECT_EQ(faces.GetWallFrontArea(*wall).GetBounds(), Geom2D::Rectangle2D(0, 500, 3000, 2000));
}

TEST(RoofBevelHelper, ShowsASlopeBeforeItIsThere) {
  const Ref<Room> room = LoadRoom("u-shape");
  const RoofBevel& slope = *room->RoofBevels[0];
  // The wall is passed in here, so the area can be had for a wall of the caller's choice. Going up
  // 1000 at 45° makes the surface 1000 * √2 long, about 1414.
  const Area area = RoofBevelHelper::GetRoofFrontArea(slope, *room->Walls[2], *room);
  EXPECT_NEAR(area.GetBounds().Width, 2000, 0.5);
  EXPECT_NEAR(area.GetBounds().Height, 1000 * std::sqrt(2), 0.5);
  EXPECT_NEAR(area.GetBounds().Y, 0, 0.5) << "y runs down from the ceiling";
}

TEST(RoofBevelHelper, IntersectsThreePlanes) {
  const Plane x(Float3::UnitX(), 1), y(Float3::UnitY(), 2), z(Float3::UnitZ(), 3);
  // A plane holds the points whose product with the normal plus the distance is zero, so (UnitX,
  // 1) lies at x = -1. Parallel planes have no common point and give the zero vector.
  EXPECT_EQ(RoofBevelHelper::GetThreePlanesIntersectionPoint(x, y, z), Float3(-1, -2, -3));
  EXPECT_EQ(RoofBevelHelper::GetThreePlanesIntersectionPoint(x, Plane(Float3::UnitX(), 5), z), Float3());
}

}  // namespace
}  // namespace tessor
