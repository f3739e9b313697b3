#include "files/RoomJson.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "files/FurnishedRoom.h"
#include "model/AddWalls.h"
#include "model/WallChain.h"

namespace tessor {
namespace {

TEST(RoomJson, KeepsAllOfARoom) {
  const Ref<Room> room = MakeFurnishedRoom();
  const Json stored = SerializeRoom(*room);
  const Ref<Room> read = ParseRoom(ParseJson(WriteJson(stored)));
  EXPECT_EQ(WriteJson(SerializeRoom(*read), 1), WriteJson(stored, 1));

  EXPECT_EQ(read->Walls.size(), 4u);
  EXPECT_EQ(read->Murals.size(), 4u);
  EXPECT_EQ(read->Bindings.size(), room->Bindings.size());
  EXPECT_EQ(read->Murals[2]->Space, room->Murals[2]->Space) << "a panel on a wall stays there";
  EXPECT_EQ(read->Walls[1]->FrontFace->Regions().size(), 2u);
  EXPECT_EQ(read->Ceiling->Face->Regions().size(), 1u);
  EXPECT_EQ(read->Floor->Face->BackgroundRegion->StartingPointOffset, Distance2::FromMM(10, 20));
  EXPECT_EQ(read->Apertures[0]->FrontHalfCoordinateSpace(), room->Apertures[0]->FrontHalfCoordinateSpace());
}

TEST(RoomJson, NumbersTheElements) {
  const Ref<Room> room = New<Room>(Distance::FromMM(2500));
  AddWalls(*room, {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed);
  room->Murals.push_back(
      New<Block>(New<MuralMetadata>(MultilingualStringContainer("B"), "1", MultilingualStringContainer())));
  const Json object = SerializeRoom(*room);
  EXPECT_EQ(object["wall-height"], "2500 mm");
  EXPECT_EQ(object["walls"].items().begin().key(), "0");
  EXPECT_EQ(object["wall-knots"][0]["id"], 4);
  EXPECT_EQ(object["wall-knots"][0]["order"], 2);
  EXPECT_EQ(object["floor"]["id"], 8);
  EXPECT_EQ(object["blocks"][0]["id"], 9);
}

TEST(RoomJson, KeepsEveryOutlineAndOpenChain) {
  const Ref<Room> room = New<Room>(Distance::FromMM(2500));
  AddWalls(*room, {{0, 0}, {4000, 0}, {4000, 3000}}, Outline::Closed);
  AddWalls(*room, {{9000, 0}, {12000, 0}, {12000, 3000}}, Outline::Closed);
  EXPECT_EQ(ParseRoom(SerializeRoom(*room))->Walls.size(), 6u);
  AddWalls(*room, {{20000, 0}, {21000, 0}}, Outline::Open);
  const Ref<Room> read = ParseRoom(SerializeRoom(*room));
  EXPECT_EQ(read->Walls.size(), 7u);
  EXPECT_EQ(RoomExtensions::EnumerateKnots(*read).size(), 8u);
}

TEST(RoomJson, LeavesStaleBindingsOut) {
  const Ref<Room> room = MakeFurnishedRoom();
  const size_t bindings = room->Bindings.size();
  Json object = SerializeRoom(*room);
  room->Objects.pop_back();  // the tap
  EXPECT_EQ(SerializeRoom(*room)["bindings"].size(), bindings - 1);
  object["bindings"][0]["parent"]["dataModelId"] = 999;
  EXPECT_EQ(ParseRoom(object)->Bindings.size(), bindings - 1);
}

TEST(RoomJson, NamesTheDoorThatTheCatalogueLacks) {
  Json object = SerializeRoom(*MakeFurnishedRoom());
  object["apertures"][0]["db_objectId"] = "D 2";
  try {
    ParseRoom(object);
    FAIL();
  } catch (const FormatError& error) {
    EXPECT_NE(std::string(error.what()).find("D 2"), std::string::npos);
  }
}

void CollectValues(Json& value, std::vector<Json*>& values) {
  values.push_back(&value);
  if (value.is_structured())
    for (Json& child : value) CollectValues(child, values);
}

TEST(RoomJson, OpensOrRaisesAnErrorWhateverStandsInThePlaceOfAValue) {
  Json object = SerializeRoom(*MakeFurnishedRoom());
  std::vector<Json*> values;
  CollectValues(object, values);
  for (size_t i = 0; i < values.size(); i += 17) {
    for (const Json& other : {Json(), Json("x"), Json(-1), Json(1e30), Json::array(), Json::object()}) {
      Json original = std::exchange(*values[i], other);
      try {
        ParseRoom(object);
      } catch (const Error&) {
      }
      *values[i] = std::move(original);  // or the values inside of it would move
    }
  }
}

}  // namespace
}  // namespace tessor
