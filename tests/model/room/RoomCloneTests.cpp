/*
 * Checks that copying a room yields a separate graph of walls, knots, objects and bindings. A
 * RoomClone copies on construction, with flags choosing the optional parts, and then maps each
 * source element to its copy. The tests compare links inside the copy with that mapping, since a
 * link left pointing into the source would tie both rooms together.
 */
#include "model/room/RoomClone.h"

#include <gtest/gtest.h>

#include "model/RecordedRooms.h"

namespace tessor {
namespace {

constexpr int Everything = RoomClone::CopyMurals | RoomClone::CopyApertures | RoomClone::CopyRoomObjects |
                           RoomClone::CopyBindings | RoomClone::CopyRoofBevels;

TEST(RoomClone, LeavesItsSourceAlone) {
  const Ref<Room> room = LoadRoom("open-chain");
  const Ref<Wall> wall = room->Walls[1];
  const RoomClone clone(*room);
  const Ref<Wall> copy = clone.GetClonedWall(*wall);
  EXPECT_EQ(clone.GetClonedRoom()->Walls[1], copy);
  EXPECT_EQ(clone.GetClonedKnot(*wall->EndKnot), copy->EndKnot);
  // Neighbouring walls must share one copied knot, not get one each.
  EXPECT_EQ(copy->EndKnot, clone.GetClonedRoom()->Walls[2]->StartKnot);
  EXPECT_EQ(copy->Thickness, wall->Thickness);

  // Moving the copied knot would also move the source's if the two rooms shared it.
  copy->EndKnot->Location = {};
  EXPECT_EQ(wall->EndKnot->Location, Distance2::FromMM(3500, 0));
}

// A shelf with a socket, in which a lamp is plugged by its pin; the shelf follows a wall.
struct RoomToClone {
  // Source has to be declared before Shelf and Lamp, because their initializers call Add, which
  // appends to it.
  Ref<Room> Source = LoadRoom("attic");
  Ref<RoomObject> Shelf = Add(Punkt::PunktType::Socket), Lamp = Add(Punkt::PunktType::Pin);

  RoomToClone() {
    const Ref<RoomObjectBindingChild> shelf = New<RoomObjectBindingChild>(Shelf);
    shelf->RelativeLocation = Distance3::FromMM(100, 200, 300);
    Source->Bindings.push_back(New<Binding>(New<WallBindingParent>(Source->Walls[0]), shelf));
    Source->Bindings.push_back(New<Binding>(New<RoomObjectSocketBindingParent>(Shelf, Shelf->Data->Punkts[0]),
                                            New<RoomObjectPinBindingChild>(Lamp, Lamp->Data->Punkts[0])));
  }
  Ref<RoomObject> Add(Punkt::PunktType type) {
    const Ref<RoomObject> object = New<RoomObject>(New<RoomObjectData>());
    object->Data->Punkts = {New<Punkt>()};
    object->Data->Punkts[0]->ConnectionPointType = type;
    Source->Objects.push_back(object);
    return object;
  }
};

TEST(RoomClone, BindsTheCopies) {
  const RoomToClone room;
  const RoomClone clone(*room.Source, Everything);
  const std::vector<Ref<Binding>>& bindings = clone.GetClonedRoom()->Bindings;
  // Three bindings come with the recorded room; the two added by the fixture follow at indices 3
  // and 4.
  ASSERT_EQ(bindings.size(), 5);
  EXPECT_EQ(bindings[1]->Child->DataModelChild(),
            Ref<ModelObject>(clone.GetClonedRoofBevel(*room.Source->RoofBevels[1])));

  const Ref<RoomObject> shelf = clone.GetClonedRoomObject(*room.Shelf), lamp = clone.GetClonedRoomObject(*room.Lamp);
  EXPECT_EQ(bindings[3]->Parent->DataModelParent(), Ref<ModelObject>(clone.GetClonedWall(*room.Source->Walls[0])));
  EXPECT_EQ(As<RoomObjectBindingChild>(bindings[3]->Child)->RelativeLocation, Distance3::FromMM(100, 200, 300));
  // Socket and pin must be the points of the copied objects, so points have to be mapped as well
  // as their owners.
  EXPECT_EQ(As<RoomObjectSocketBindingParent>(bindings[4]->Parent)->Socket, shelf->Data->Punkts[0]);
  EXPECT_EQ(As<RoomObjectPinBindingChild>(bindings[4]->Child)->Pin, lamp->Data->Punkts[0]);
  EXPECT_NE(shelf->Data->Punkts[0], room.Shelf->Data->Punkts[0]);
}

TEST(RoomClone, RefusesWhatItCannotCopy) {
  const RoomToClone room;
  // Copying bindings without the elements they join leaves nothing to bind to, so it is refused.
  EXPECT_THROW(RoomClone(*room.Source, RoomClone::CopyBindings), InvalidOperationError);
  // Objects aren't copied by default, and asking for the copy of one throws instead of returning
  // null.
  EXPECT_THROW(RoomClone(*room.Source).GetClonedRoomObject(*room.Lamp), InvalidOperationError);

  room.Source->Walls[2]->StartKnot = nullptr;
  EXPECT_THROW(RoomClone(*room.Source), InvalidOperationError);
}

}  // namespace
}  // namespace tessor
