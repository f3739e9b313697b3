/*
 * Checks the pick boxes that the builder gives to walls and openings, and where a lamp is put when
 * its place is too near a wall or outside the room. The box tests build a small model, make its
 * scene object and read the box back through PickBoxOf. The lamp test needs no scene, only a room
 * with an L-shaped outline.
 */
#include "views/3d/presentation/Scene3DBuilder.h"

#include <gtest/gtest.h>

#include "model/AddWalls.h"
#include "model/RecordedRooms.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/products/ApertureElements.h"
#include "views/3d/presentation/RoomLighting.h"
#include "views/3d/scene/SceneObjectExtensions.h"

namespace tessor {
namespace {

// The component is used without a check, so the object must have a collision box.
OrientedBoundingBox PickBoxOf(const SceneObject& object) {
  return GetComponentOfType<OrientedBoundingBoxCollisionComponent>(object)->OBB();
}

TEST(Scene3DBuilder, EndsTheBodyOfAWallWhereItsSlopeStarts) {
  const Ref<Room> room = RoomsMaker::MakeRectangle();
  const Ref<Wall> wall = room->Walls[1];
  EXPECT_EQ(PickBoxOf(*Scene3DBuilder::MakeWall(*room, wall)).Scale, Float3(4000, 150, 2500));
  const auto slope = New<RoofBevel>();
  slope->DistanceFromWallTop = Distance::FromMM(500);
  room->Bindings.push_back(New<Binding>(New<WallBindingParent>(wall), New<RoofBevelBindingChild>(slope)));
  const OrientedBoundingBox below = PickBoxOf(*Scene3DBuilder::MakeWall(*room, wall));
  // The slope begins 500 mm below the top, so 2500 becomes 2000 and the centre lies at half of
  // that. The y of -75 is half the thickness of 150.
  EXPECT_EQ(below.Scale, Float3(4000, 150, 2000));
  EXPECT_EQ(below.Center, Float3(2000, -75, 1000));
}

TEST(Scene3DBuilder, GivesTheDinDoorAFrameAroundItsOpening) {
  const auto construction = New<ConstructiveAperture>();
  const auto aperture = New<Aperture>(construction);
  aperture->Scale = Distance3::FromMM(900, 150, 2000);
  for (const auto face : {&HalfAperture::FrontFace, &HalfAperture::BackFace})
    (*aperture->FrontHalf).*face = New<ConstructionFace>(*aperture->FrontHalf, false);
  // The origin lies at the top of the opening, 2000 mm up, with one axis running down and the
  // other along x.
  aperture->SetFrontHalfCoordinateSpace({Float3(0, 0, 2000), -Float3::UnitZ(), Float3::UnitX()});
  for (const bool isDinDoor : {false, true}) {
    const auto metadata =
        New<ConstructiveAperture::ApertureMetadata>(isDinDoor ? "DIN_DOOR" : "din_door", MultilingualStringContainer());
    construction->Metadata = metadata;
    const OrientedBoundingBox box = PickBoxOf(*Scene3DBuilder::MakeAperture(aperture));
    // The frame adds 45 mm on either side, 900 + 2 * 45 = 990, so the centre stays at 450. The
    // lower-case name gets no frame, as the comparison minds the case.
    EXPECT_EQ(box.Scale, isDinDoor ? Float3(990, 160, 2000) : Float3(900, 150, 2000));
    EXPECT_FLOAT_EQ(box.Center.X, 450);
  }
}

TEST(RoomLighting, KeepsItsLampAWallAwayFromTheWalls) {
  const Ref<Room> room = New<Room>(Distance::FromMM(2500));
  AddWalls(*room, {{0, 0}, {4000, 0}, {4000, 2000}, {2000, 2000}, {2000, 4000}, {0, 4000}},
           RoomsMaker::Outline::Closed);
  // The walls are shuffled, since the result must not depend on the order in which they were drawn.
  std::rotate(room->Walls.begin(), room->Walls.begin() + 2, room->Walls.end());
  std::swap(room->Walls[0], room->Walls[3]);
  // An empty To means that the point can stay. The point at x 2400 lies in the notch of the L and
  // goes to 2000 - 150 = 1850.
  const struct {
    Float2 From;
    std::optional<Float2> To;
  } Cases[] = {{{1000, 1000}, {}},
               {{3000, 100}, Float2(3000, 150)},
               {{2400, 3000}, Float2(1850, 3000)},
               {{-500, 1000}, Float2(150, 1000)}};
  for (const auto& [from, to] : Cases) {
    const auto moved = RoomLighting::TryPlacePointInsideRoom(*room, from);
    ASSERT_EQ(moved.has_value(), to.has_value()) << from.ToString();
    EXPECT_TRUE(!to || moved->EpsilonEquals(*to, 0.01f)) << from.ToString();
  }
}

}  // namespace
}  // namespace tessor
