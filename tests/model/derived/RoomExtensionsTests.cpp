/*
 * Checks the queries that tell about a whole room: its state and middle, its nearest wall, its
 * constructions and faces, its bindings and its indicators. The tests load a recorded room or
 * build walls, add the few objects they need and compare the answers with known values. Bindings
 * and indicators are plain lists on the room, so a test can fill them by hand before it asks. The
 * last test measures rooms made from templates.
 */
#include "model/derived/RoomExtensions.h"

#include <gtest/gtest.h>

#include "model/AddWalls.h"
#include "model/RecordedRooms.h"
#include "model/elements/FloorAndCeiling.h"

namespace tessor {
namespace {

TEST(RoomExtensions, KnowsTheStateOfEveryRecordedRoom) {
  for (const std::string& name : RecordedRooms()) {
    SCOPED_TRACE(name);
    const Ref<Room> room = LoadRoom(name);
    EXPECT_FALSE(RoomExtensions::IsEmpty(*room));
    // Among the recorded rooms, only the open chain may have ends that don't meet. A new open
    // recording must be named here too.
    EXPECT_EQ(RoomExtensions::IsClosed(*room), name != "open-chain");
    EXPECT_TRUE(RoomExtensions::IsClockwiseWindingOrder(*room));
    const Distance3 centroid = RoomExtensions::GetTopViewRoomCentroid(*room);
    EXPECT_TRUE(RoomExtensions::GetTopViewWallBounds(*room).ToNative().Contains(centroid.XY().ToMM()));
  }
}

TEST(RoomExtensions, TellsWallsThatStandInTheRoom) {
  Room room(Distance::FromMM(2500));
  // The corners run up the y axis first, against the order (0, 0), (4000, 0), (4000, 3000) of the
  // rectangle. This turns the sign of the outline's area, and the bodies of the walls come to lie
  // inside the triangle.
  AddWalls(room, {{0, 0}, {0, 3000}, {3000, 3000}}, Outline::Closed);
  EXPECT_FALSE(RoomExtensions::IsClockwiseWindingOrder(room));
}

TEST(RoomExtensions, FindsTheMiddleOfTheRoom) {
  Room room(Distance::FromMM(2500));
  // Without walls, both methods fall back to fixed points, and these differ: 500 for the center,
  // 1000 for the centroid. The height is half that of the walls, 2500 / 2 = 1250.
  EXPECT_EQ(RoomExtensions::GetTopViewRoomCenter(room), Distance3::FromMM(500, 500, 1250));
  EXPECT_EQ(RoomExtensions::GetTopViewRoomCentroid(room), Distance3::FromMM(1000, 1000, 1250));

  const Ref<Room> rectangle = RoomsMaker::MakeRectangle();
  EXPECT_EQ(RoomExtensions::GetTopViewRoomCenter(*rectangle), Distance3::FromMM(2000, 1500, 1250));

  // The outline through these two walls crosses itself.
  for (const float y : {0.f, 3000.f}) AddWalls(room, {{0, y}, {4000, y}}, Outline::Open);
  // Its two loops have equal and opposite areas, so a centroid weighted by area would divide by
  // zero. The expected point is the middle of the walls' bodies instead. Each is 150 mm thick and
  // lies below its line, so they span y from -150 to 3000, which gives 1425 and not 1500.
  EXPECT_EQ(RoomExtensions::GetTopViewRoomCentroid(room), Distance3::FromMM(2000, 1425, 1250));
}

TEST(RoomExtensions, FindsTheNearestWall) {
  const Ref<Room> room = LoadRoom("rectangle");
  EXPECT_EQ(RoomExtensions::TryGetNearestWall(*room, Distance2::FromMM(3900, 1500)), room->Walls[1]);
  // This point is 500 mm from the first wall and from the last. The tie goes to the one that comes
  // first in the list.
  EXPECT_EQ(RoomExtensions::TryGetNearestWall(*room, Distance2::FromMM(500, 500)), room->Walls[0]);
  EXPECT_FALSE(RoomExtensions::TryGetNearestWall(Room(Distance::FromMM(2500)), Distance2()));
}

TEST(RoomExtensions, ListsConstructionsAndFaces) {
  const Ref<Room> room = LoadRoom("pillar");
  room->RoofBevels.push_back(New<RoofBevel>());
  room->Apertures.push_back(New<Aperture>(New<ConstructiveAperture>()));
  HalfAperture& reveal = *room->Apertures[0]->FrontHalf;
  reveal.FrontFace = reveal.BackFace = New<ConstructionFace>(reveal, true);
  const std::vector<Ref<Construction>> constructions = RoomExtensions::GetAllConstructions(*room);
  // The sum follows the order of the list: walls, murals, the slope, the front half of the
  // aperture, then floor and ceiling. The indices below depend on it: 4 is the first mural and 7
  // the half aperture.
  ASSERT_EQ(constructions.size(), 4 + 2 + 1 + 1 + 2);
  EXPECT_EQ(constructions[4], Ref<Construction>(room->Murals[0]));
  EXPECT_EQ(constructions[7], Ref<Construction>(room->Apertures[0]->FrontHalf));
  EXPECT_EQ(constructions.back(), Ref<Construction>(room->Ceiling));

  const auto faces = RoomExtensions::GetAllFaces(constructions);
  const Ref<SurfaceRegion> region = New<EmptyRegion>();
  EXPECT_FALSE(RoomExtensions::GetRegionOwner(faces, *region));
  room->Walls[2]->BackFace->AddRegion(region);
  EXPECT_EQ(RoomExtensions::GetRegionOwner(faces, *region), room->Walls[2]->BackFace);

  EXPECT_TRUE(RoomExtensions::Contains(*room, *room->Ceiling));
  EXPECT_TRUE(RoomExtensions::Contains(*room, *room->Apertures[0]));
  EXPECT_FALSE(RoomExtensions::Contains(*room, *room->Walls[0]->FrontFace));
}

TEST(RoomExtensions, BindsAChildOnce) {
  const Ref<Room> room = LoadRoom("attic");
  const Ref<Binding> binding = room->Bindings[0];
  EXPECT_EQ(RoomExtensions::GetBoundParent(*room, *room->RoofBevels[1]), Ref<ModelObject>(room->Walls[1]));
  // The lookup goes from child to parent. This wall is a parent in a binding but nobody's child,
  // so the answer is null.
  EXPECT_FALSE(RoomExtensions::GetBoundParent(*room, *room->Walls[1]));
  EXPECT_THROW(RoomExtensions::AddBinding(*room, New<Binding>(binding->Parent, binding->Child)), InvalidOperationError);
  EXPECT_EQ(room->Bindings.size(), 3);
}

TEST(RoomExtensions, FindsWhatIsClose) {
  const Ref<Room> room = LoadRoom("pillar");
  const Ref<Wall> wall = room->Walls[0], other = room->Walls[1];
  const Ref<Mural> block = room->Murals[0];
  room->Indicators = {New<SurfaceCutoutIndicator>(wall->FrontFace, block->TopFace, 0),
                      New<ProximityIndicator>(wall, block), New<ProximityIndicator>(other, wall)};

  EXPECT_EQ(RoomExtensions::GetProximityObjectOfType<Wall>(room->Indicators, *wall), other);
  EXPECT_EQ(RoomExtensions::GetProximityObjectOfType<Block>(room->Indicators, *wall), block);
  // The class must match exactly.
  EXPECT_FALSE(RoomExtensions::GetProximityObjectOfType<Mural>(room->Indicators, *wall));
  EXPECT_EQ(RoomExtensions::GetProximityObjectsOfType<Wall>(room->Indicators, *block), std::vector{wall});
  EXPECT_TRUE(RoomExtensions::IsObjectInProximityWith(room->Indicators, *block, *wall));
  // Both are close to the first wall, but closeness doesn't carry over from one pair to the next.
  EXPECT_FALSE(RoomExtensions::IsObjectInProximityWith(room->Indicators, *block, *other));
  // Here a derived class does count, unlike in the lookups of objects above: the one match is the
  // cutout indicator.
  EXPECT_EQ(RoomExtensions::GetIndicatorsOfType<SurfacePairIndicator>(room->Indicators).size(), 1);
  EXPECT_EQ(RoomExtensions::GetIndicatorsForObject(room->Indicators, *other).size(), 1);
}

TEST(RoomExtensions, ATapStandsAtTheWallOfItsBasin) {
  const Ref<Room> room = LoadRoom("rectangle");
  const auto basin = New<RoomObject>(New<RoomObjectData>()), tap = New<RoomObject>(New<RoomObjectData>());
  room->Objects = {basin, tap};
  room->Indicators = {New<ProximityIndicator>(basin, room->Walls[0])};
  // The tap has no indicator of its own. Once it is bound to the basin's socket, it takes over the
  // basin's wall, and no indicator has to be added for it.
  EXPECT_FALSE(RoomExtensions::StandsAt(*room, *tap, *room->Walls[0]));
  RoomExtensions::AddBinding(
      *room, New<Binding>(New<RoomObjectSocketBindingParent>(basin, New<Punkt>()), New<RoomObjectBindingChild>(tap)));
  for (const Ref<RoomObject>& object : room->Objects) {
    EXPECT_TRUE(RoomExtensions::StandsAt(*room, *object, *room->Walls[0]));
    EXPECT_FALSE(RoomExtensions::StandsAt(*room, *object, *room->Walls[1]));
  }
}

TEST(RoomsMaker, MakesATemplate) {
  const auto mm = Distance::FromMM;
  const Ref<Room> room = RoomsMaker::MakeTShapeRoom(mm(4000), mm(1400), mm(1500), mm(1000), mm(1500));
  std::vector<float> lengths;
  for (const Ref<Wall>& wall : room->Walls)
    lengths.push_back(wall->StartKnot->Location.DistanceTo(wall->EndKnot->Location).ToMM());
  // The steps beside the stem and the stem's end add up to the long wall, 1000 + 1500 + 1500 =
  // 4000, so the last wall leads back to the first knot.
  EXPECT_EQ(lengths, (std::vector<float>{4000, 1400, 1000, 1000, 1500, 1000, 1500, 1400}));
  EXPECT_TRUE(RoomExtensions::IsClosed(*room));
  EXPECT_TRUE(RoomExtensions::IsClockwiseWindingOrder(*room));
  EXPECT_FALSE(RoomExtensions::IsClosed(*RoomsMaker::MakeCShapeRoom()));
}

}  // namespace
}  // namespace tessor
