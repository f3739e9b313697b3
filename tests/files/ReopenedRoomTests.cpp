/*
 * Checks that a room looks the same after it was saved and opened again. The tests build or load a
 * room on a stage, edit it, give its faces coverings and send it through JSON text into a new
 * stage, whose update pass computes the visible areas anew. Rooms are compared by material: since
 * a material belongs to one face, its visible area and normal show whether a covering was lost,
 * resized or moved to another side. Coverings have to be in place before saving, as bare faces
 * leave nothing to compare.
 */
#include <gtest/gtest.h>

#include <map>
#include <nlohmann/json.hpp>

#include "commands/StageEditor.h"
#include "files/FaceJson.h"
#include "files/FurnishedRoom.h"
#include "files/RoomJson.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "math/vectors/Float2Extensions.h"
#include "model/derived/MuralHelper.h"

// Rooms that are saved, opened and brought up to date by the update pass, as in the running planner.
namespace tessor {
namespace {

// The JSON passes through text, so numbers are rounded as in a file. The stage is temporary, but
// the returned reference keeps the room alive.
Ref<Room> Reopen(const Json& saved) { return RoomStage(ParseRoom(ParseJson(WriteJson(saved)))).Room; }

Ref<MuralMetadata> AnyMuralMetadata() {
  return New<MuralMetadata>(MultilingualStringContainer("Block"), "1", MultilingualStringContainer());
}

// Loads a recorded room and rotates it about the origin.
Ref<Room> LoadTurnedRoom(const std::string& name, float degrees) {
  const Ref<Room> room = LoadRoom(name);
  const Angle angle = Angle::FromDegrees(degrees);
  // Only X and Y turn, so heights stay as recorded. The murals also need the angle added to their
  // own rotation, or they would no longer stand parallel to their walls.
  const auto turn = [&](Distance2 point) { return Distance2::FromMM(Rotate(point.ToMM(), angle)); };
  for (const Ref<WallKnot>& knot : RoomExtensions::EnumerateKnots(*room)) knot->Location = turn(knot->Location);
  for (const Ref<Mural>& mural : room->Murals) {
    mural->Metadata = AnyMuralMetadata();
    BoxObjectPositionInfo& position = *mural->Position;
    position.Location = {turn(position.Location.XY()), position.Location.Z};
    position.Rotation = position.Rotation + angle;
  }
  return room;
}

struct MaterialUse {
  double Area = 0;  // cm²
  Float3 Normal;
};

// The visible area and the normal of each material, by its id. No material is used on two faces.
std::map<std::string, MaterialUse> FindMaterials(const Room& room) {
  // A later use of the same id would replace the earlier one, which is why a material must not be
  // on two faces.
  std::map<std::string, MaterialUse> uses;
  for (const Ref<ConstructionFace>& face : RoomExtensions::GetAllFaces(RoomExtensions::GetAllConstructions(room)))
    for (const auto& region : ConstructionFaceExtensions::GetRegionsOfType<TexturedSurfaceRegion>(*face))
      uses[region->MaterialInfo->Metadata->MaterialID] = {region->FinalArea.CalculateArea() / 100,
                                                          face->CoordinateSpace->Normal};
  return uses;
}

// A material that the room lacks is looked up as an area of 0, so a lost covering fails unless
// less than a hairline of it was visible. For such slivers the normal is not compared either.
void ExpectSameMaterials(const Room& room, const Room& expected) {
  constexpr double Hairline = 1;  // cm²
  std::map<std::string, MaterialUse> uses = FindMaterials(room);
  for (const auto& [id, use] : FindMaterials(expected)) {
    SCOPED_TRACE("material " + id);
    EXPECT_NEAR(uses[id].Area, use.Area, Hairline);
    EXPECT_TRUE(use.Area < Hairline || uses[id].Normal.EpsilonEquals(use.Normal, 0.001f));
  }
}

TEST(ReopenedRoom, HasTheSameQuantitiesAfterRandomEdits) {
  constexpr int edits = 12;
  AperturesDatabase::Instance = New<DoorCatalogue>();
  // Each pair of room and angle gets its own fixed seed, so the same edits come again in each run
  // and a failure can be repeated.
  unsigned seed = 0;
  for (const std::string& name : RecordedRooms())
    for (const float degrees : {0.0f, 11.0f, 90.0f}) {
      SCOPED_TRACE(name + " turned by " + std::to_string(degrees));
      StageEditor editor(LoadTurnedRoom(name, degrees), seed++);
      editor.Door = ApertureSerializer::LoadAperture(DoorCatalogue::Door);
      for (int edit = 0; edit < edits; edit++) {
        // The coverings come after the first six edits, so that the other six act on covered
        // faces.
        if (edit == edits / 2) editor.CoverAll();
        editor.Edit();
      }
      ExpectSameMaterials(*Reopen(SerializeRoom(*editor.Stage.Room)), *editor.Stage.Room);
    }
}

TEST(ReopenedRoom, KeepsWhatCoversCapsUnderAKeyThatBareOnesDoNotNeed) {
  for (const char* name : {"open-chain", "attic"}) {
    SCOPED_TRACE(name);
    StageEditor editor(LoadRoom(name), 0);
    const Room& room = *editor.Stage.Room;
    // Nothing is covered yet, so the key for caps must not appear.
    EXPECT_EQ(WriteJson(SerializeRoom(room)).find("AdditionalFaces"), std::string::npos);
    editor.CoverAll();
    const Json saved = SerializeRoom(room);
    ExpectSameMaterials(*Reopen(saved), room);
    // The parsed room is written without a stage in between, so what was read for the caps must be
    // kept even before the faces are computed.
    ExpectSameMaterials(*Reopen(SerializeRoom(*ParseRoom(saved))), room);  // saved again before any update
  }
}

// A file measures the place of a roof window from the edges of the slope's visible face.
TEST(ReopenedRoom, KeepsTheWindowOfASlopeThatAnotherOneCuts) {
  AperturesDatabase::Instance = New<DoorCatalogue>();
  RoomStage stage;
  stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  // This steep slope on the neighbouring wall cuts off the start of the next one, so the visible
  // face of that slope no longer starts at 0.
  stage.AddSlope(stage.Room->Walls[3], 2400, 60);
  const Ref<RoofBevel> slope = stage.AddSlope(stage.Room->Walls[0], 1250, 45);
  const Ref<Aperture> window = stage.AddAperture(*slope->FrontFace, {660, 780}, 2500, 200);
  window->Data = ApertureSerializer::LoadAperture(DoorCatalogue::Door);
  const Float3 place = window->FrontHalfCoordinateSpace().OriginNative;

  const double edge = slope->FrontFace->Area.GetBounds().MinX();
  // Makes sure that the slope really is cut. With an edge at 0, both ways of measuring would agree
  // and the test would show nothing.
  EXPECT_GT(edge, 10);
  const Json saved = SerializeRoom(*stage.Room);
  const Json& binding = saved["bindings"].back()["child"];
  // The window was placed 2500 from the start of the slope, and the file holds this less the part
  // that is cut off.
  EXPECT_NEAR(JsonExtensions::ReadLength2(binding, "relativeDistance").X.ToMM(), 2500 - edge, 0.1);

  RoomStage reopened(ParseRoom(saved));
  const Room& room = *reopened.Room;
  const auto expectInPlace = [&] {
    EXPECT_LT(room.Apertures[0]->FrontHalfCoordinateSpace().OriginNative.DistanceTo(place), 0.1f);
  };
  expectInPlace();
  // Saving again must give the same numbers, or the window would creep a little with every save.
  EXPECT_EQ(SerializeRoom(room)["bindings"], saved["bindings"]);
  // The first slope is the one that cuts. Making it steeper shifts the visible edge of the other,
  // and the window must not follow that edge.
  reopened.Edit(New<SetRoofBevelAngleCommand>(*reopened.Room, room.RoofBevels[0], Angle::FromDegrees(70)));
  expectInPlace();
}

// The middle of an opening can be as near to the short sides of a narrow block as to its own side.
TEST(ReopenedRoom, KeepsTheOpeningsOfANarrowBlock) {
  AperturesDatabase::Instance = New<DoorCatalogue>();
  // Steps of 17 degrees avoid right angles, so the sides of the block are never parallel to the
  // axes.
  for (int degrees = 3; degrees < 360; degrees += 17) {
    SCOPED_TRACE(degrees);
    StageEditor editor(LoadRoom("rectangle"), 0);
    RoomStage& stage = editor.Stage;
    const Ref<Mural> block = stage.AddBlock({2000, 1500}, {900, 900, 2200}, float(degrees));
    block->Metadata = AnyMuralMetadata();
    // The opening is made while the block is 900 wide, where 800 fits with 50 left on either side.
    // The block is narrowed to 300 only afterwards.
    stage.AddAperture(*block->Faces[1], {800, 2000}, 50, 0)->Data =
        ApertureSerializer::LoadAperture(DoorCatalogue::Door);
    BoxObjectPositionInfo narrow = *block->Position;
    narrow.Scale.X = narrow.Scale.Y = Distance::FromMM(300);
    stage.Edit(New<MuralMoveResizeCommand>(*stage.Room, block, narrow));
    editor.CoverAll();
    ExpectSameMaterials(*Reopen(SerializeRoom(*stage.Room)), *stage.Room);
  }
}

TEST(ReopenedRoom, KeepsWhatCoversTheSidesOfAMuralWhoseEdgeIsAlmostLevel) {
  constexpr float Hair = 0.0001f;  // mm: less than a file keeps
  // The first outline has an extra corner that lies a hair off the straight edge, and the other
  // two have an edge that is a hair higher at one end. Floats near 300 are about 0.00003 apart, so
  // the hair exists in memory but is lost in the file. The sides must still get their own
  // coverings back.
  const std::map<std::string, std::vector<Float2>> outlines{
      {"bent", {{-400, -300}, {0, -300 - Hair}, {400, -300}, {400, 300}, {-400, 300}}},
      {"rising", {{-400, -300 - Hair}, {400, -300}, {400, 300}, {-400, 300}}},
      {"falling", {{-400, -300}, {400, -300 - Hair}, {400, 300}, {-400, 300}}}};
  const BoxObjectPositionInfo place{Distance3::FromMM(1000, 1000, 250), {}, Distance3::FromMM(800, 600, 500)};
  for (const auto& [name, corners] : outlines) {
    SCOPED_TRACE(name);
    StageEditor editor(LoadRoom("rectangle"), 0);
    Room& room = *editor.Stage.Room;
    editor.Stage.Edit(New<CreateFreeMuralCommand>(room, Geom2D::AreaTools::FromPolygonPoints(corners), place,
                                                  AnyMuralMetadata(), CoordinateSpace2d::XYSpace()));
    editor.CoverAll();
    ExpectSameMaterials(*Reopen(SerializeRoom(room)), room);
  }
}

TEST(ReopenedRoom, FindsTheFrontOfACornerMuralInOlderProjects) {
  StageEditor editor(LoadRoom("rectangle"), 0);
  Room& room = *editor.Stage.Room;
  const BoxObjectPositionInfo size{Distance3::FromMM(0, 0, 500), {}, Distance3::FromMM(300, 400, 1000)};
  // Puts one mural into each corner, so the front is looked for in four different directions.
  for (const Ref<Wall>& wall : room.Walls)
    editor.Stage.Edit(New<CreateCornerMuralCommand>(room, size, AnyMuralMetadata(), wall->StartKnot));
  editor.CoverAll();

  Json saved = SerializeRoom(room);
  // The index serves both lists, which works because the room holds no murals other than these
  // corner ones.
  for (size_t i = 0; i < room.Murals.size(); i++) {
    Json& stored = saved["cornerMurals"][i];
    stored.erase("frontFaceIndex");
    // Projects without "frontFaceIndex" have a face for each side of the outline, in the outline's order.
    const Mural& mural = *room.Murals[i];
    // The front is the longest side of the outline, so its index there must also be the index of
    // the front face in the file. This is what lets the reader find the front without the key.
    const std::vector<LineSegment> sides = MuralHelper::GetSideSegments(mural.TopFace->Area);
    const auto longest = std::ranges::max_element(sides, {}, &LineSegment::Length);
    EXPECT_EQ(stored["Faces"][longest - sides.begin()], WriteConstructionFace(*mural.Faces.front()));
  }
  // The coverings differ from face to face, so a wrongly chosen front would show as a changed area
  // or normal.
  ExpectSameMaterials(*Reopen(saved), room);
}

}  // namespace
}  // namespace tessor
