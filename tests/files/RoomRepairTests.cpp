/*
 * Checks what happens to stored or edited rooms that are damaged: elements without a valid parent
 * or place are left out, missing sizes are filled in, and doubled bindings are removed. Damage
 * beyond that raises a FormatError. The tests reach the repair through ParseRoom or call
 * RepairRoom directly, and a DamageReport that is alive meanwhile shows whether anything was
 * reported.
 */
#include "files/RoomRepair.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "files/FurnishedRoom.h"
#include "files/RoomJson.h"
#include "model/text/DamageReport.h"

namespace tessor {
namespace {

// The dot before the name makes the whole class name count, so "Mural" wouldn't find a
// "SanitaryMural". The result refers into the given JSON, and writing to it changes the room.
Json& BindingOf(Json& room, const std::string& childType) {
  for (Json& binding : room["bindings"])
    if (binding["child"]["type"].get<std::string>().ends_with("." + childType + "BindingChild")) return binding;
  throw ArgumentError(childType);
}

TEST(RoomRepair, LeavesOutWhatHasLostItsParentAndSaysSo) {
  const Ref<Room> sound = MakeFurnishedRoom();
  const auto count = [](const Room& room) {
    return room.Apertures.size() + room.RoofBevels.size() + room.Murals.size();
  };
  // It isn't passed to anything, so it has to exist before the room is parsed.
  const DamageReport none;
  EXPECT_EQ(count(*ParseRoom(SerializeRoom(*sound))), count(*sound));
  EXPECT_TRUE(none.IsEmpty());

  for (const char* child : {"Aperture", "RoofBevel", "CornerMural"}) {
    // The parent is either an id that no element has, or an existing element of a kind that can't
    // carry the child.
    for (const bool dangles : {true, false}) {
      Json stored = SerializeRoom(*sound);
      Json& parent = BindingOf(stored, child)["parent"];
      if (dangles)
        parent["dataModelId"] = 999;
      else
        parent = BindingOf(stored, "SanitaryMural")["parent"];  // a basin
      const DamageReport damage;
      // Just the one element may go; the other elements stay.
      EXPECT_EQ(count(*ParseRoom(stored)), count(*sound) - 1) << child;
      EXPECT_FALSE(damage.IsEmpty()) << child;
    }
  }
}

TEST(RoomRepair, GivesASizeToWhatHasNoneAndLeavesOutWhatLiesNowhere) {
  const Ref<Room> room = MakeFurnishedRoom();
  room->Objects[0]->Position->Scale = Distance3::FromMM(0, -50, 200);
  // Two equal axes span no plane, so the aperture has no place and goes together with its binding.
  room->Apertures[0]->SetFrontHalfCoordinateSpace({Float3(), Float3::UnitX(), Float3::UnitX()});
  const std::size_t bindings = room->Bindings.size();
  const DamageReport damage;
  RepairRoom(*room);
  // Zero and negative sizes both become 10 mm, while the valid 200 mm is kept.
  EXPECT_EQ(room->Objects[0]->Position->Scale, Distance3::FromMM(10, 10, 200));
  EXPECT_TRUE(room->Apertures.empty());
  EXPECT_EQ(room->Bindings.size(), bindings - 1);
  EXPECT_FALSE(damage.IsEmpty());

  // A wall without length can't be repaired, so this raises an error instead of leaving something
  // out.
  room->Walls[0]->EndKnot->Location = room->Walls[0]->StartKnot->Location;
  EXPECT_THROW(RepairRoom(*room), FormatError);
}

TEST(RoomRepair, KeepsOneBindingForEachElement) {
  const Ref<Room> room = MakeFurnishedRoom();
  const std::size_t bindings = room->Bindings.size();
  room->Bindings.push_back(room->Bindings.back());
  RepairRoom(*room);
  EXPECT_EQ(room->Bindings.size(), bindings);
}

TEST(RoomRepair, IsNotTriedOnWhatIsLargerThanAnyRoom) {
  const std::pair<const char*, Json> cases[] = {
      {"/wall-knots/1/location/x", "1e9 mm"},
      {"/floor/Face/Background/Parameters/startingPoint/x", "-1e30 mm"},
      {"/apertures/0/frontHalfAperture/FrontFace/CoordinateSpace2d/origin/z", "1e12"},
      {"/ceiling/Face/Regions/0/Parameters/transform/5", 3e38},
      {"/ceiling/Face/Regions/0/Parameters/area", "0 0,1e30 0,0 1e30;0,1,2,-1"}};
  for (const auto& [path, value] : cases) {
    // Each case starts from a sound room, so that only the one value can cause the error.
    Json stored = SerializeRoom(*MakeFurnishedRoom());
    stored.at(Json::json_pointer(path)) = value;
    EXPECT_THROW(ParseRoom(stored), FormatError) << path;
  }
}

}  // namespace
}  // namespace tessor
