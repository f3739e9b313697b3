/*
 * Checks that a furnished room survives being written as JSON and read back, and that the stored
 * form keeps its ids and keys. SerializeRoom turns a room into JSON and ParseRoom builds a room
 * from it. Some tests compare a round trip, while others alter the JSON or the room in between and
 * look at what is dropped, replaced or raised. The last test swaps sampled values for foreign ones
 * and accepts either a room or an Error.
 */
#include "files/RoomJson.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "files/FurnishedRoom.h"
#include "model/AddWalls.h"
#include "model/room/WallChain.h"

namespace tessor {
namespace {

TEST(RoomJson, KeepsAllOfARoom) {
  const Ref<Room> room = MakeFurnishedRoom();
  const Json stored = SerializeRoom(*room);
  // The JSON goes through its text as well, so numbers and umlauts have to survive WriteJson and
  // ParseJson, not just the conversion of the room.
  const Ref<Room> read = ParseRoom(ParseJson(WriteJson(stored)));
  // This compares only what the writer stores. A property that the writer forgets would be missing
  // on both sides, hence the direct checks on the read room below.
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

// One sequence of ids runs through the walls, knots, floor and blocks: four walls take 0 to 3,
// their four knots 4 to 7, the floor 8 and the block 9. Bindings refer to elements by such ids, so
// the order of numbering matters.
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

// A round trip wouldn't notice a key renamed in both writer and reader, but existing projects would no longer open.
TEST(RoomJson, UsesTheKeysOfStoredProjects) {
  // Each case pairs a JSON pointer with the keys expected there, separated by spaces. The empty
  // pointer stands for the whole room.
  const std::pair<const char*, const char*> cases[] = {
      {"",
       "name description wall-height walls floor ceiling wall-knots blocks sanitaryMurals cornerMurals freeMurals "
       "apertures roomObjects roofBevels bindings"},
      {"/walls/0", "thickness Attachments FrontFace BackFace"},
      {"/wall-knots/0", "location id order previousWallId nextWallId"},
      {"/blocks/0", "id position name orderNumber TopFace BottomFace Attachments Faces"},
      {"/blocks/0/position", "rotation location scale"},
      {"/sanitaryMurals/0",
       "id position name orderNumber TopFace BottomFace Attachments Faces Area InnerArea "
       "MuralSize SegmentLength Height CutCorners"},
      {"/apertures/0",
       "id db_objectId db_vendorId mountingDepth openingDirection hingesDirection mountingHeight size "
       "frontHalfAperture backHalfAperture Attachments"},
      {"/apertures/0/frontHalfAperture", "FrontFace BackFace SideFaces"},
      {"/apertures/0/frontHalfAperture/FrontFace", "Background Regions CoordinateSpace2d"},
      {"/apertures/0/frontHalfAperture/FrontFace/CoordinateSpace2d", "origin directionX directionY"},
      {"/roomObjects/0", "id Data position Attachments"},
      {"/roomObjects/0/Data", "dimensions mountingHeight pivotLocation DimensioningType Metadata Pins"},
      {"/roomObjects/0/Data/Metadata",
       "ObjectID GlobalID Name Description BrandID Brand OrderNumber Series SeriesID "
       "TypeDescription Price Subcategory"},
      {"/roomObjects/0/Data/Pins/0", "location ortX ortZ connectionPointType connectionId type"},
      {"/roofBevels/0",
       "id distanceFromWallTop angle BackFace FrontFace LeftBackFace LeftFrontFace RightBackFace "
       "RightFrontFace Attachments"},
      {"/ceiling/Face/Regions/0", "type Parameters Schema Metadata groutColor"},
      {"/ceiling/Face/Regions/0/Parameters", "area transform startingPoint"},
      {"/ceiling/Face/Regions/0/Metadata", "ObjectID Name BrandID Brand OrderNumber"},
      {"/floor/Face/Background", "type Parameters Metadata angle size defaultSize"},
      {"/floor/Face/Background/Metadata", "ObjectID Name BrandID Brand OrderNumber Description TypeID"},
  };
  const Json room = SerializeRoom(*MakeFurnishedRoom());
  for (const auto& [path, expected] : cases) {
    std::string keys;
    // The keys are joined in the order in which they are stored, so a moved member fails as well
    // as a renamed one. A path that doesn't exist makes at() throw.
    for (const auto& member : room.at(Json::json_pointer(path)).items())
      keys += (keys.empty() ? "" : " ") + member.key();
    EXPECT_EQ(keys, expected) << path;
  }
}

// A number that stands for no known kind must not make the room unreadable; the reader falls back
// to Sides.
TEST(RoomJson, MeasuresObjectsOfAnUnknownKindFromTheirSides) {
  Json object = SerializeRoom(*MakeFurnishedRoom());
  object["roomObjects"][0]["Data"]["DimensioningType"] = 7;
  EXPECT_EQ(ParseRoom(object)->Objects[0]->Data->DimensioningType, DimensioningType::Sides);
}

TEST(RoomJson, KeepsEveryOutlineAndOpenChain) {
  const Ref<Room> room = New<Room>(Distance::FromMM(2500));
  // Three corners of a closed outline give three walls, so the two separate outlines give six.
  AddWalls(*room, {{0, 0}, {4000, 0}, {4000, 3000}}, Outline::Closed);
  AddWalls(*room, {{9000, 0}, {12000, 0}, {12000, 3000}}, Outline::Closed);
  EXPECT_EQ(ParseRoom(SerializeRoom(*room))->Walls.size(), 6u);
  // An open chain of two points adds one wall but two knots, which makes 3 + 3 + 1 = 7 walls and 3
  // + 3 + 2 = 8 knots.
  AddWalls(*room, {{20000, 0}, {21000, 0}}, Outline::Open);
  const Ref<Room> read = ParseRoom(SerializeRoom(*room));
  EXPECT_EQ(read->Walls.size(), 7u);
  EXPECT_EQ(RoomExtensions::EnumerateKnots(*read).size(), 8u);
}

TEST(RoomJson, LeavesStaleBindingsOut) {
  const Ref<Room> room = MakeFurnishedRoom();
  const size_t bindings = room->Bindings.size();
  // Taken before the tap is removed, so this JSON still holds all bindings and tests the reader
  // independently of the writer.
  Json object = SerializeRoom(*room);
  room->Objects.pop_back();  // the tap
  // The room itself still lists the tap's binding; it is the writer that skips it.
  EXPECT_EQ(SerializeRoom(*room)["bindings"].size(), bindings - 1);
  // No element has the id 999, so the reader can't find the parent and drops this binding alone.
  object["bindings"][0]["parent"]["dataModelId"] = 999;
  EXPECT_EQ(ParseRoom(object)->Bindings.size(), bindings - 1);
}

TEST(RoomJson, NamesTheDoorThatTheCatalogueLacks) {
  Json object = SerializeRoom(*MakeFurnishedRoom());
  object["apertures"][0]["db_objectId"] = "D 2";
  try {
    ParseRoom(object);
    // Reached only if the unknown door was accepted. An exception of another type isn't caught
    // here and fails the test too.
    FAIL();
  } catch (const UnknownOpeningError& error) {
    EXPECT_NE(std::string(error.what()).find("D 2"), std::string::npos);
  }
}

// Lists the value itself and then everything nested in it, parents before children. The pointers
// lead into the tree and hold only while no array or object in it grows, shrinks or is copied.
void CollectValues(Json& value, std::vector<Json*>& values) {
  values.push_back(&value);
  if (value.is_structured())
    for (Json& child : value) CollectValues(child, values);
}

// Asserts nothing: the test fails by an exception that is no Error, by a crash, or by a report of the sanitizers.
TEST(RoomJson, OpensOrRaisesAnErrorWhateverStandsInThePlaceOfAValue) {
  Json object = SerializeRoom(*MakeFurnishedRoom());
  std::vector<Json*> values;
  CollectValues(object, values);
  // The value at 0 is the whole room, so the first round replaces the entire document. The step of
  // 17 takes a sample, since each value costs six parses.
  for (size_t i = 0; i < values.size(); i += 17) {
    for (const Json& other : {Json(), Json("x"), Json(-1), Json(1e30), Json::array(), Json::object()}) {
      // The old value is moved out, which leaves its nested values at their addresses in memory.
      Json original = std::exchange(*values[i], other);
      try {
        ParseRoom(object);
      } catch (const Error&) {
      }
      *values[i] = std::move(original);  // moved back, not copied, so that the pointers to nested values stay valid
    }
  }
}

}  // namespace
}  // namespace tessor
