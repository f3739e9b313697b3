/*
 * Checks that projects in older formats are brought to the current layout, with their doors,
 * tiles, bindings and attachments in the present form. The tests start from a small room in JSON,
 * alter it to what an older project holds, and pack it as a compressed document for the oldest
 * format or as an archive that carries a format identifier. The migration runs over the packed
 * bytes, as it would over a file. The tests then compare single entries of the result, or the room
 * parsed from it, with values worked out by hand.
 */
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "commands/RoomStage.h"
#include "files/DocumentDeserializer.h"
#include "files/FurnishedRoom.h"
#include "files/MemoryStorage.h"
#include "files/RoomJson.h"
#include "files/StringCompressor.h"
#include "files/migration/MigrationFactory.h"
#include "model/project/Document.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

// MakeArchive writes one of these into "package.data", and the layout of the other entries has to
// suit it: Version20 goes with a single "room.data", the other two with "rooms/0.data".
constexpr const char *Version20 = "AB29F78C-A8C5-4DCF-AEF7-BAEC5A7B32E8",
                     *Version213 = "A435BB85-7511-426B-A91C-E6A0B7D26F6B",
                     *Version215 = "0EB366D9-3DF7-4A1B-B1A2-8DC2492E14CC";

// An open chain of two walls.
constexpr const char* EmptyRoom = R"({
  "wall-height": "2500 mm", "name": "", "description": "",
  "walls": {"0": {"thickness": "100 mm"}, "1": {"thickness": "100 mm"}},
  "wall-knots": [
    {"id": 2, "order": 1, "wallId": 0, "isEndKnot": false, "location": {"x": "0 mm", "y": "0 mm"}},
    {"id": 3, "order": 2, "previousWallId": 0, "nextWallId": 1, "location": {"x": "3000 mm", "y": "0 mm"}},
    {"id": 4, "order": 1, "wallId": 1, "isEndKnot": true, "location": {"x": "3000 mm", "y": "2000 mm"}}],
  "blocks": [], "apertures": [], "roomObjects": [], "bindings": [],
  "sanitaryMurals": [], "cornerMurals": [], "freeMurals": [], "roofBevels": []})";

// The position is the middle of the box and all numbers are millimetres: a door at X 1000 with
// Length 800 reaches from 600 to 1400. The angle is text because it goes into the JSON unchanged.
struct Placement {
  float X, Y, Z, Length, Depth, Height;
  const char* Radians = "0";
};

// Position and size are written by the same functions that the current format uses, so only the
// keys around them are given here.
Json MakeBox(int id, Placement box) {
  Json object{{"id", id}};
  JsonExtensions::WriteLength3(object["position"], "location", Distance3::FromMM(box.X, box.Y, box.Z));
  JsonExtensions::WriteLength3(object["position"], "scale", Distance3::FromMM(box.Length, box.Depth, box.Height));
  object["position"]["rotation"] = box.Radians;
  return object;
}

// A binding names its two ends by type and id only, so the ids must match those given to MakeBox
// or to the walls, unless a test wants a parent that does not exist.
Json Bind(const std::string& parentType, int parent, const std::string& childType, int child) {
  const std::string space = "Orvane.Zel.Shared.DataModel.Bindings.";
  return {{"parent", {{"type", space + parentType}, {"dataModelId", parent}}},
          {"child", {{"type", space + childType}, {"dataModelId", child}}}};
}

// The identifier is stored in its binary form and not as text.
ProjectArchive MakeArchive(const char* format) {
  ProjectArchive archive;
  const Guid::Binary id = Guid::Parse(format).ToBinary();
  archive.Set("package.data", Bytes(id.begin(), id.end()));
  return archive;
}

// An archive with one room, in the layout that projects have from version 2.6 on.
ProjectArchive MakeProject(const char* format, const Json& room) {
  ProjectArchive archive = MakeArchive(format);
  SetJson(archive, "document.data", ParseJson(R"({"Rooms": ["0"]})"));
  SetJson(archive, "rooms/0.data", room);
  // White space holds no JSON value, so the migration also has to cope with an attachment list
  // that is blank. A test that needs attachments overwrites this entry.
  archive.Set("attachments.data", {' ', '\n'});
  return archive;
}

// Errors of the migration pass through to the caller, which lets a test expect them.
Json MigrateRoom(const ProjectArchive& archive) {
  return ReadJson(MigrationFactory::MigrateToCurrentFormat(archive.Write()), "rooms/0.data");
}

// The oldest format is one compressed JSON document and no archive. Its blocks become murals, and
// only the door keeps a binding.
TEST(Migration, OpensTheOldestProjects) {
  // The catalogue is reached through a static, so it has to be set before the room is opened.
  AperturesDatabase::Instance = New<DoorCatalogue>();
  Json room = ParseJson(EmptyRoom);
  Json door = MakeBox(10, {1000, -50, 1000, 800, 100, 2000});
  // Nothing else in this object tells the hinge side, so it has to be taken from the name.
  door["name"] = "D 1 Right";
  door["mountingDepth"] = "0 mm";
  room["apertures"].push_back(door);
  room["blocks"].push_back(MakeBox(11, {500, 500, 500, 100, 100, 1000}));
  // Both boxes hang on wall 0, but one binding is expected below, since that of the block does not
  // survive.
  room["bindings"] = {Bind("WallBindingParent", 0, "ApertureBindingChild", 10),
                      Bind("WallBindingParent", 0, "BlockBindingChild", 11)};
  const Json document{{"format_id", "{996A329A-1A17-4251-9037-C33B5390ABCF}"}, {"room", room}};

  MemoryStorage storage;
  const MemoryStream file(StringCompressor::Compress(WriteJson(document)));
  const auto [code, project] = DocumentDeserializer::DeserializeDocument(file, storage);
  EXPECT_EQ(code, DocumentDeserializer::DeserializationResultCode::RESULT_OK);
  ASSERT_EQ(project->Room->Walls.size(), 2u);
  ASSERT_EQ(project->Room->Murals.size(), 1u);
  EXPECT_EQ(project->Room->Murals[0]->Faces.size(), 4u);
  ASSERT_EQ(project->Room->Apertures.size(), 1u);
  EXPECT_EQ(project->Room->Apertures[0]->HingesDirection, HingesDirections::Right);
  ASSERT_EQ(project->Room->Bindings.size(), 1u);
  const auto hung = As<ApertureBindingChild>(project->Room->Bindings[0]->Child);
  ASSERT_TRUE(hung);
  // The distance is measured to the near edge of the door: 1000 - 800 / 2 = 600.
  EXPECT_NEAR(hung->RelativeDistance.X.ToMM(), 600, 0.01f);

  // The door stays where it was when it is put back into its wall.
  RoomStage stage(project->Room);
  // Reporting the wall as changed makes the next frame place the door again from its binding.
  // Without this, the check below would not test the migrated distance.
  stage.Updates->Wall().NotifyInvalidated(project->Room->Walls[0]);
  stage.Frame();
  OrvLogger::InitializeLogger({});
  const Float3 corner = project->Room->Apertures[0]->FrontHalfCoordinateSpace().OriginNative;
  // The origin is an upper corner of the door: X is 1000 - 400 = 600, Z is 1000 + 1000 = 2000, and
  // Y 0 is the line of the wall.
  EXPECT_LT((corner - Float3(600, 0, 2000)).Length(), 0.01f) << corner.X << " " << corner.Y << " " << corner.Z;
}

// The test makes a version 2.0 project from a current room, by removing the keys that tiles and objects have gained
// since.
TEST(Migration, OpensTilesAndObjectsOfVersion20) {
  const Json today = SerializeRoom(*MakeFurnishedRoom());
  Json room = ParseJson(EmptyRoom);
  for (Json& wall : room["walls"]) wall["FrontFace"] = wall["BackFace"] = today["walls"]["0"]["BackFace"];
  // The reference points into the room, so the edits in the loop below change the room itself and
  // not a copy.
  Json& floor = room["floor"]["Face"] = today["walls"]["1"]["FrontFace"];
  ASSERT_EQ(floor["Regions"].size(), 2u);  // a simple pattern and a module
  for (Json& region : floor["Regions"]) {
    // A schema is JSON kept as a string inside JSON, so it must be parsed, changed and written
    // back as text.
    Json schema = ParseJson(region["Schema"].get<std::string>());
    schema.erase("banding");
    for (const char* key : {"PriceUnit", "TileType", "Price", "ColorName", "MaterialName", "UsageArea", "Destination",
                            "Style", "Surface", "FormatFull", "FormatWidth", "FormatHeight"})
      schema["Tiles"][0]["Metadata"].erase(key);
    region["Schema"] = WriteJson(schema);
  }
  room["roomObjects"] = today["roomObjects"];
  for (Json& object : room["roomObjects"]) {
    object["Data"].erase("DimensioningType");
    for (const char* key : {"Price", "Subcategory"}) object["Data"]["Metadata"].erase(key);
  }
  // Only the first object gets the old flag. The migration has to turn it into TopCenter, while
  // the second object, which lacks it, gets Sides.
  room["roomObjects"][0]["Data"]["isSymmetric"] = true;
  ProjectArchive archive = MakeArchive(Version20);
  // This version wraps its only room in an object under "room", so the migration also has to move
  // it to "rooms/0.data".
  SetJson(archive, "room.data", {{"room", room}});

  // Parsing the result shows that the current reader finds the keys it needs after they were
  // removed above.
  const Ref<Room> read = ParseRoom(MigrateRoom(archive));
  EXPECT_EQ(read->Floor->Face->Regions().size(), 2u);
  ASSERT_EQ(read->Objects.size(), 2u);
  EXPECT_EQ(read->Objects[0]->Data->DimensioningType, DimensioningType::TopCenter);
  EXPECT_EQ(read->Objects[1]->Data->DimensioningType, DimensioningType::Sides);
}

// The word for a side in a name does not always decide: "Glass Double Rail right" is expected to
// hang on the left. "Window" keeps its name as id and has no hinge side.
TEST(Migration, FindsDoorsInTheCatalogue) {
  struct {
    const char *Name, *Id;
    HingesDirections Hinges;
  } const cases[] = {
      {"STANDARD_DOOR_LEFT", "DIN_DOOR", HingesDirections::Left},
      {"STANDARD_DOOR_RIGHT", "DIN_DOOR", HingesDirections::Right},
      {"Door Left Verical", "Door Vertical", HingesDirections::Left},
      {"Glass Double Rail right", "Single Sliding Built-in", HingesDirections::Left},
      {"Window", "Window", HingesDirections::none},
  };
  for (const auto& [name, id, hinges] : cases) {
    Json room = ParseJson(EmptyRoom);
    // The size of the box plays no part here, and the aperture has no binding either.
    room["apertures"].push_back(MakeBox(10, {0, 0, 0, 1, 1, 1}));
    room["apertures"][0]["name"] = name;
    // The identifier stands without braces here and with them in the test of the oldest projects,
    // so both spellings must be recognised.
    const Json document{{"format_id", "996A329A-1A17-4251-9037-C33B5390ABCF"}, {"room", room}};
    const ProjectArchive project =
        MigrationFactory::MigrateToCurrentFormat(StringCompressor::Compress(WriteJson(document)));
    const Json door = ReadJson(project, "rooms/0.data")["apertures"][0];
    EXPECT_EQ(door["db_objectId"], id) << name;
    // The direction is saved as the number of the enumerator.
    EXPECT_EQ(door["hingesDirection"], int(hinges)) << name;
  }
}

TEST(Migration, KeepsTilesWithNamesInSeveralLanguages) {
  Json room = ParseJson(EmptyRoom);
  // Old names join entries by "|" and part the language from its text by "^^". Here German comes
  // twice and English has no text.
  const Json schema = ParseJson(
      R"({"schemaType": "SimpleTilingSchema", "Tiles": [{"Metadata": {"Name": "de^^Fliese|de^^Platte|en"}}]})");
  room["floor"]["Face"]["Regions"] = Json::array({Json{{"Schema", WriteJson(schema)}}});
  ProjectArchive archive = MakeArchive(Version20);
  // The author stands beside the room in the old layout and has to end up in the data of the
  // document.
  SetJson(archive, "room.data", {{"room", room}, {"author", "Ada"}});

  const ProjectArchive project = MigrationFactory::MigrateToCurrentFormat(archive.Write());
  EXPECT_EQ(ReadJson(project, "document.data")["author"], "Ada");
  const Json face = ReadJson(project, "rooms/0.data")["floor"]["Face"];
  const Json migrated = ParseJson(face["Regions"][0]["Schema"].get<std::string>());
  EXPECT_EQ(migrated["banding"], 0);
  const Json& tile = migrated["Tiles"][0]["Metadata"];
  // The first German text wins over the second, and the English entry stays with an empty text.
  // The new name is itself JSON in a string.
  EXPECT_EQ(tile["Name"], R"([{"l":"de","v":"Fliese"},{"l":"en","v":""}])");
  EXPECT_EQ(tile["Price"], "0 €");
  EXPECT_EQ(tile["FormatWidth"], 0);
}

// Either case of the "x", blanks around it and a decimal comma are accepted: "29,5 x 59.5" gives
// 29.5 and 59.5. A third number is dropped, and a text without numbers gives 0 for both, while the
// full text is kept as it was.
TEST(Migration, SplitsTheFormatsOfTiles) {
  struct {
    const char* Format;
    double Width, Height;
  } const cases[] = {{"30X60", 30, 60}, {"29,5 x 59.5", 29.5, 59.5}, {"10x20x1", 10, 20}, {"", 0, 0}, {"mosaic", 0, 0}};
  for (const auto& [format, width, height] : cases) {
    Json schema;
    schema["Tiles"] = Json::array({Json{{"Metadata", {{"Format", format}}}}});
    Json room = ParseJson(EmptyRoom);
    // The schema lies directly under the floor here and not in a region, and must be found all the
    // same.
    room["floor"]["Schema"] = WriteJson(schema);
    const Json migrated = MigrateRoom(MakeProject(Version215, room));
    const Json tile = ParseJson(migrated["floor"]["Schema"].get<std::string>())["Tiles"][0]["Metadata"];
    EXPECT_EQ(tile["FormatFull"], format);
    EXPECT_EQ(tile["FormatWidth"], width) << format;
    EXPECT_EQ(tile["FormatHeight"], height) << format;
  }
}

TEST(Migration, PlacesDoorsAndWindowsInWhatHoldsThem) {
  struct {
    const char* Parent;
    int Id;
    Placement Aperture;
    // Heights count from the foot of the parent to the lower edge of the aperture. On the wall
    // this is 1100 - 1000 = 100. The block starts at 800 - 500 = 300, which gives 900 - 100 - 300
    // = 500. The slope starts at 2500 - 1500 = 1000 and rises at 45 degrees, so the middle of its
    // window, 800 further up and in, lies 800 * sqrt(2) along it, less half the height of 700. An
    // aperture turned by 45 degrees against its block, or one whose wall is gone, gets the
    // distance 0.
    float Distance, MountingHeight;
  } const cases[] = {
      {"WallBindingParent", 0, {1000, -50, 1100, 800, 100, 2000}, 600, 100},
      {"RoofBevelBindingParent", 30, {1000, 800, 1800, 600, 100, 700}, 700, 800 * std::sqrt(2.0f) - 350},
      {"MuralBindingParent", 20, {1000, 900, 900, 100, 50, 200}, std::hypot(250.f, 100.f), 500},
      {"MuralBindingParent", 20, {1200, 1000, 900, 100, 50, 200, "1.5707964"}, 250, 500},
      {"MuralBindingParent", 20, {1200, 1000, 900, 100, 50, 200, "0.7853982"}, 0, 500},
      {"WallBindingParent", 99, {1000, -50, 1100, 800, 100, 2000}, 0, 100},  // this wall was deleted
  };
  for (const auto& [parent, id, placement, distance, mountingHeight] : cases) {
    SCOPED_TRACE(std::string(parent) + " " + placement.Radians);
    Json room = ParseJson(EmptyRoom);
    room["apertures"].push_back(MakeBox(10, placement));
    room["apertures"][0]["frontHalfAperture"]["FrontFace"] = Json::object();
    // The block and the slope are in the room in every case, so that a case differs only in the
    // parent that its binding names.
    room["blocks"].push_back(MakeBox(20, {1000, 1000, 800, 400, 200, 1000}));
    room["roofBevels"].push_back({{"id", 30}, {"distanceFromWallTop", "1500 mm"}, {"angle", "0.7853982"}});
    // The order matters: the checks below read the binding of the aperture at index 1.
    room["bindings"] = {Bind("WallBindingParent", 0, "RoofBevelBindingChild", 30),
                        Bind(parent, id, "ApertureBindingChild", 10)};
    const Json migrated = MigrateRoom(MakeProject(Version213, room));
    using namespace JsonExtensions;
    EXPECT_NEAR(ReadLength2(migrated["bindings"][1]["child"], "relativeDistance").X.ToMM(), distance, 0.01f);
    EXPECT_NEAR(ReadLength(migrated["apertures"][0], "mountingHeight").ToMM(), mountingHeight, 0.01f);
  }
}

// The old attachments have no ids. The migration has to give them some and list these in the
// document, in the same order.
TEST(Migration, RenewsAttachments) {
  ProjectArchive archive = MakeProject(Version215, ParseJson(EmptyRoom));
  SetJson(archive, "attachments.data",
          ParseJson(R"([{"type": "DocumentCommentAttachment", "Metadata": {"value": "damp"}},
                                                     {"type": "DocumentImageAttachment", "Metadata": {}}])"));
  // The contents of an attachment are no JSON and must pass through byte for byte.
  archive.Set("attachments/photo.data", {1, 2, 3});
  const ProjectArchive project = MigrationFactory::MigrateToCurrentFormat(archive.Write());
  const Json attachments = ReadJson(project, "attachments.data");
  ASSERT_EQ(attachments.size(), 2u);
  EXPECT_EQ(attachments[0]["type"], "TextAttachment");
  EXPECT_EQ(attachments[0]["Metadata"]["fieldId"], "DOCUMENT_COMMENT");
  EXPECT_EQ(attachments[1]["type"], "ImageAttachment");
  EXPECT_EQ(ReadJson(project, "document.data")["Attachments"],
            Json::array({attachments[0]["id"], attachments[1]["id"]}));
  // Walls gain a list of their own, which is empty because nothing was attached to them.
  EXPECT_EQ(ReadJson(project, "rooms/0.data")["walls"]["1"]["Attachments"], Json::array());
  EXPECT_EQ(project.Entry("attachments/photo.data"), (Bytes{1, 2, 3}));
}

// A missing key must surface as a FormatError, which callers can handle as a bad file.
TEST(Migration, NamesWhatAnIncompleteProjectLacks) {
  Json room = ParseJson(EmptyRoom);
  room.erase("apertures");
  EXPECT_THROW(MigrateRoom(MakeProject(Version213, room)), FormatError);
}

}  // namespace
}  // namespace tessor
