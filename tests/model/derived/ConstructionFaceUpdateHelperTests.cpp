/*
 * Checks that the faces computed for walls and slopes enclose solid bodies, and that ceilings get
 * the right outline. For each body the tests set the area and plane of the front and back faces,
 * let the caps between them be built, and add everything up with ExpectClosed. The sums show a
 * gap, an overlap or a wrongly turned face without any expected coordinates. The remaining tests
 * compare single faces, ceilings and rings with values worked out by hand.
 */
#include "model/derived/ConstructionFaceUpdateHelper.h"

#include <gtest/gtest.h>

#include "geometry/shapes/tools/AreaTools.h"
#include "math/polygons/PolygonTools.h"
#include "model/derived/CeilingHelper.h"
#include "model/derived/FloorExtensions.h"
#include "model/derived/RoofedRooms.h"
#include "model/derived/TopViewOutlines.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"

namespace tessor {
namespace {

// Expects the faces to close a body: their areas, as vectors along their normals, add up to zero. Returns the volume in
// dm³.
double ExpectClosed(const std::vector<Ref<ConstructionFace>>& faces) {
  double sum[3] = {}, volume = 0;
  for (const Ref<ConstructionFace>& face : faces) {
    const CoordinateSpace2d& plane = *face->CoordinateSpace;
    const double area = face->Area.CalculateArea() / 1e4;  // dm²
    for (int i = 0; i < 3; i++) sum[i] += area * plane.Normal[i];
    // Each face is the base of a pyramid with its tip at the room's origin, and a third of base
    // times height is its volume. Any point of the plane gives the same height, so its origin will
    // do. Faces that look back at the room's origin count negative, which leaves just the body;
    // this needs normals that point outwards.
    volume += area * Float3::Dot(plane.OriginNative, plane.Normal) / 100 / 3;
  }
  for (const double component : sum) EXPECT_NEAR(component, 0, 0.05);
  return volume;
}

// No cap may lie behind the front face: an opening goes straight through that face, and caps get no hole for it.
void ExpectNoCapBehindFront(const std::vector<Ref<ConstructionFace>>& caps, const ConstructionFace& front) {
  for (const Ref<ConstructionFace>& cap : caps) {
    // Caps tilted by more than about 26° against the front are the ends, top and bottom of the
    // wall, not steps behind it.
    if (std::abs(Float3::Dot(cap->CoordinateSpace->Normal, front.CoordinateSpace->Normal)) < 0.9f) continue;
    Area behind = Geom2D::AreaTools::ReprojectAreaOnTarget(cap->Area, *cap->CoordinateSpace, *front.CoordinateSpace);
    behind.Intersect(front.Area);
    EXPECT_LT(behind.CalculateArea(), 1000) << "cap at " << cap->CoordinateSpace->OriginNative.ToString();
  }
}

TEST(ConstructionFaceUpdateHelper, ClosesTheBodiesOfWalls) {
  std::vector<RoofedRoom> rooms = RoofedRooms(40);
  rooms.push_back({"open chain", LoadRoom("open-chain")});
  for (const auto& [name, room] : rooms) {
    const ConstructionFaceUpdateHelper helper(*room);
    for (size_t i = 0; i < room->Walls.size(); i++) {
      SCOPED_TRACE(name + ", wall " + std::to_string(i));
      const Wall& wall = *room->Walls[i];
      wall.FrontFace->Area = helper.GetWallFrontArea(wall);
      wall.FrontFace->CoordinateSpace = WallExtensions::GetWallFrontFaceCoordinateSpace(wall, *room);
      wall.BackFace->Area = helper.GetWallBackArea(wall);
      wall.BackFace->CoordinateSpace = WallExtensions::GetWallBackFaceCoordinateSpace(wall, *room);

      // The caps are derived from these two faces alone, so their areas and planes must be set by
      // now.
      auto faces = ConstructionFaceUpdateHelper::BuildCapFaces(*wall.FrontFace, *wall.BackFace);
      double underneath = 0;
      for (const Ref<ConstructionFace>& cap : faces) {
        EXPECT_EQ(cap->Parent.Get(), Ref<Construction>(room->Walls[i]));
        EXPECT_FALSE(cap->CanJoin());
        if (cap->CoordinateSpace->Normal.Z < -0.999f) underneath += cap->Area.CalculateArea();
      }
      // The caps that look straight down must together cover the wall's outline in the plan.
      // Without slopes there are exactly four caps: top, bottom and two ends.
      EXPECT_NEAR(underneath, PolygonTools::GetArea(Distance2::ToMmArray(GetTopViewWallPolygon(wall))), 100);
      EXPECT_TRUE(!room->RoofBevels.empty() || faces.size() == 4);
      ExpectNoCapBehindFront(faces, *wall.FrontFace);
      // The front may join the list only after the check above, as it would be found to lie behind
      // itself.
      faces.insert(faces.end(), {wall.FrontFace, wall.BackFace});
      const double front = wall.FrontFace->Area.CalculateArea(), back = wall.BackFace->Area.CalculateArea();
      // At slanted corners front and back differ in length, so their mean counts. A front of 4000
      // × 2500 and a back of 4300 × 2500 with a thickness of 150 give 10.375 m² × 150 mm, about
      // 1556 dm³.
      const double volume = (front + back) / 2 * wall.Thickness.ToMM() / 1e6;
      EXPECT_NEAR(ExpectClosed(faces), volume, volume / 50);
    }
  }
}

TEST(ConstructionFaceUpdateHelper, ClosesTheBodiesOfSlopes) {
  using namespace RoofBevelExtensions;
  for (const auto& [name, room] : RoofedRooms(0)) {
    SCOPED_TRACE(name);
    const ConstructionFaceUpdateHelper helper(*room);
    for (const Ref<RoofBevel>& slope : room->RoofBevels) {
      const Wall& wall = *BindingExtensions::GetParentOfType<Wall>(*slope, *room);
      slope->FrontFace->Area = helper.GetRoofBevelFrontArea(*slope);
      slope->FrontFace->CoordinateSpace = GetRoofBevelFrontFaceCoordinateSpace(*slope, *room, wall);
      slope->BackFace->Area = helper.GetRoofBevelBackArea(*slope);
      slope->BackFace->CoordinateSpace = GetRoofBevelBackFaceCoordinateSpace(*slope, *room, wall);
      auto faces = ConstructionFaceUpdateHelper::BuildCapFaces(*slope->FrontFace, *slope->BackFace);
      faces.insert(faces.end(), {slope->FrontFace, slope->BackFace});
      ExpectClosed(faces);
    }
  }
}

TEST(ConstructionFaceUpdateHelper, PlacesTheFacesOfTurnedBoxes) {
  const Ref<Wall> owner = New<Wall>();
  ConstructionFace& face = *owner->FrontFace;
  const BoxObjectPositionInfo position{Distance3::FromMM(1000, 2000, 300), Angle::FromDegrees(90), {}};
  const CoordinateSpace2d space(Float3(50, 60, 70), Float3::UnitX(), Float3::UnitY());
  // The offset (100, 0) turned by 90° is (0, 100), which leads from (1000, 2000) to (1000, 2100).
  // The height is 300 + 80 / 2 = 340. The face's x axis turns with the box while its upright axis
  // stays.
  ConstructionFaceUpdateHelper::UpdateFace(face, Area(0, 0, 400, 200), {100, 0}, Float3::UnitX(), Float3::UnitZ(),
                                           {0, 0, 80}, position, space);
  EXPECT_TRUE(face.CoordinateSpace->OriginNative.EpsilonEquals({1000, 2100, 340}, 0.01f));
  EXPECT_TRUE(face.CoordinateSpace->DirectionX.EpsilonEquals(Float3::UnitY(), 1e-5f));
  EXPECT_TRUE(face.CoordinateSpace->DirectionY.EpsilonEquals(Float3::UnitZ(), 1e-5f));
  EXPECT_NEAR(face.BackgroundRegion->Transform.Width(), 400, 1e-6);
  // The background is placed by its centre, at 400 / 2.
  EXPECT_NEAR(face.BackgroundRegion->Transform.OffsetX(), 200, 1e-6);
}

TEST(CeilingHelper, OutlinesTheCeilingByWallsAndRidges) {
  const Ref<Room> room = MakeRoofedRoom({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, {{0}});
  const auto getSize = [](const Room& of, bool inner) {
    return PolygonTools::GetArea(CeilingHelper::GetCeilingPolygonPoints2(of, inner).at(0).Points);
  };
  // The slope takes 1250 of the room's depth of 3000 and leaves 1750. The outer outline adds the
  // wall's 150 on three sides, giving 4300 × 1900, but nothing at the ridge.
  EXPECT_NEAR(getSize(*room, true), 4000 * 1750, 10);
  EXPECT_NEAR(getSize(*room, false), 4300 * 1900, 10);
  const Ref<Room> chain = LoadRoom("open-chain");
  EXPECT_NEAR(getSize(*chain, true), PolygonTools::GetArea(FloorExtensions::GetInnerFloorPolygon(*chain)), 10);
}

TEST(CeilingHelper, TidiesRings) {
  const std::vector<Float2> square{{0, 0}, {1000, 0}, {1000, 1000}, {0, 1000}};
  // A point in the middle of a straight side is kept, so five points are left. The spike, which
  // returns to within 0.1 mm, and the three points within 1 mm each shrink to one such point. A
  // repeated corner vanishes.
  const struct {
    const char* Name;
    std::vector<Float2> Extra;  // between the second and the third corner
    size_t Left;
  } cases[] = {{"straight run", {{1000, 500}}, 5},
               {"spike", {{1000, 500}, {1500, 500}, {1000, 500.1f}}, 5},
               {"close points", {{1000, 500}, {1000, 500.5f}, {1000, 501}}, 5},
               {"repeated corner", {{1000, 0}}, 4}};
  for (const auto& [name, extra, left] : cases) {
    std::vector<Float2> ring = square;
    ring.insert(ring.begin() + 2, extra.begin(), extra.end());
    EXPECT_EQ(CeilingHelper::OptimizePolygon(ring).size(), left) << name;
  }
}

}  // namespace
}  // namespace tessor
