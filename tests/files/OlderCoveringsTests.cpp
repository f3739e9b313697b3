// In older projects, and in those of others, one face of a plane led: its covering was laid over all others that
// touched it, and only its areas were seen.
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "commands/RoomStage.h"
#include "files/FurnishedRoom.h"
#include "files/RoomJson.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/Surfaces.h"
#include "model/tiling/RegionPlace.h"

namespace tessor {
namespace {

// The fixture is a stage itself, so the tests build their room directly in it and reopen a saved
// copy.
struct OlderCoverings : testing::Test, RoomStage {
  OlderCoverings() { AperturesDatabase::Instance = New<DoorCatalogue>(); }

  Ref<ConstructionFace> Front(size_t wall) const { return Room->Walls[wall]->FrontFace; }
  static Ref<TiledSurfaceRegion> MakeTiles(const Area& area, const AffineTransform& place, float tile) {
    return New<TiledSurfaceRegion>(area, place, MakeSchema(tile, tile), GroutFactory::GetDefaultGrout());
  }
  // Replaces the background of the whole face by square tiles but keeps its transform, so the
  // pattern stays where it was.
  static void Cover(ConstructionFace& face, float tile) {
    face.BackgroundRegion = MakeTiles(face.Area, face.BackgroundRegion->Transform, tile);
  }
  // The place of the new region is the middle of the bounds of its area, in the coordinates of the
  // face. A tile size of 0 makes a bare area. The region is returned as the face stores it.
  static Ref<SurfaceRegion> AddArea(ConstructionFace& face, const Area& area, float tile = 0) {
    const Rectangle2D bounds = area.GetBounds();
    const auto place = AffineTransform::CreateTransform(bounds.Width, bounds.Height, 0, Vector2D(bounds.Center()));
    face.AddRegion(tile == 0 ? Ref<SurfaceRegion>(New<EmptyRegion>(area, place)) : MakeTiles(area, place, tile));
    return face.Regions().back();
  }

  // Saves the room as if the first of these faces led, and opens it.
  Ref<tessor::Room> Reopen(const Surfaces::Faces& plane) const {
    // This is a reference, so the background of the leader stays enlarged in the fixture's own
    // room after the call. Carry brings each area into the coordinates of the leader before it is
    // added.
    Area& laid = plane[0]->BackgroundRegion->OriginalArea;
    for (const Ref<ConstructionFace>& face : plane) laid.Add(Surfaces::Carry(face->Area, *face, *plane[0]));
    return RoomStage(ParseRoom(ParseJson(WriteJson(SerializeRoom(*Room))))).Room;
  }
  // The m² of all tiles of this width.
  static double Sum(const tessor::Room& room, float tile) {
    // Final areas are in mm², hence the division by 1e6. Regions that are hidden altogether add
    // nothing.
    double sum = 0;
    for (const Ref<ConstructionFace>& face : RoomExtensions::GetAllFaces(RoomExtensions::GetAllConstructions(room)))
      for (const auto& tiles : ConstructionFaceExtensions::GetRegionsOfType<TiledSurfaceRegion>(*face))
        if (tiles->TilingSchema->TileSize().X.ToMM() == tile) sum += tiles->FinalArea.CalculateArea() / 1e6;
    return sum;
  }
};

TEST_F(OlderCoverings, AreasThatWereNeverSeenLeaveNoHoles) {
  // The first two walls lie in one line and together are 3640 long, so their fronts form one
  // plane. A point of the second wall has an x that is 1740 less than on the first.
  AddWalls({{0, 0}, {1740, 0}, {3640, 0}, {3640, 2800}, {0, 2800}});
  const Ref<ConstructionFace> hidden = Front(0), leader = Front(1);
  Cover(*leader, 200);
  AddArea(*hidden, Area(500, 500, 800, 700));
  AddArea(*hidden, Area(500, 1600, 800, 700), 100);
  // In the coordinates of the hidden wall this starts at 1740 - 1230 = 510 and 1610, only 10 off
  // the area with the tiles of 100. It therefore replaces that area, which must not come back.
  AddArea(*leader, Area(-1230, 1610, 800, 700), 50);  // drawn again
  AddArea(*leader, Area(1000, 500, 500, 500));        // bare, and seen
  const double side = 3.64 * 2.5;
  for (const bool isAlike : {false, true}) {
    if (isAlike) Cover(*hidden, 200);  // it started in its own middle
    const Ref<tessor::Room> room = Reopen({leader, hidden});
    // Only what was seen is cut out of the large tiles: 0.8 * 0.7 = 0.56 for the small ones and
    // 0.5 * 0.5 = 0.25 for the bare area. The bare area of the hidden wall leaves no hole.
    EXPECT_NEAR(Sum(*room, 200), side - 0.56 - 0.25, 0.001);
    EXPECT_NEAR(Sum(*room, 50), 0.56, 0.001);
    EXPECT_EQ(Sum(*room, 100), 0);
  }
}

TEST_F(OlderCoverings, TilesThatComeBackStartAsNewOnes) {
  AddWalls({{0, 0}, {1740, 0}, {3640, 0}, {3640, 2800}, {0, 2800}});
  Cover(*Front(1), 200);
  const Ref<SurfaceRegion> area = AddArea(*Front(0), Area(500, 500, 800, 730), 100);
  // An arbitrary start that must not survive: the leader drew nothing over this area, so its tiles
  // come back, but they start at the bottom middle as new ones do.
  area->StartingPointOffset = Mm(37, 23);
  const Ref<tessor::Room> room = Reopen({Front(1), Front(0)});
  const auto tiles = As<TiledSurfaceRegion>(room->Walls[0]->FrontFace->Regions().at(0));
  EXPECT_NEAR(Sum(*room, 100), 0.584, 0.001);
  EXPECT_TRUE(tiles->StartingPointOffset.EpsilonEquals(GetStartAtKeyPoint(*tiles, KeyPoint::BottomMiddle),
                                                       Distance::FromMM(0.01f)));
}

// Each wall has a background of its own size here, so no face leads. The bare area was therefore
// really seen, and its 0.56 m² must stay bare.
TEST_F(OlderCoverings, BareAreasOfPresentProjectsStay) {
  AddWalls({{0, 0}, {1900, 0}, {3640, 0}, {3640, 2800}, {0, 2800}});
  for (const size_t wall : {0, 1}) Cover(*Front(wall), 200);
  AddArea(*Front(1), Area(500, 500, 800, 700));
  Rebuild();
  for (int opened = 0; opened < 2; opened++) {
    const RoomStage stage(ParseRoom(ParseJson(WriteJson(SerializeRoom(*Room)))));
    EXPECT_NEAR(Sum(*stage.Room, 200), 3.64 * 2.5 - 0.56, 0.001);
  }
}

// The door leaves only 20 mm on either side of its wall of 900. The tiles of the first wall must
// still reach the third one, over the 490 mm above the door.
TEST_F(OlderCoverings, TilesGoOnOverADoorThatFillsItsWall) {
  AddWalls({{0, 0}, {1280, 0}, {2180, 0}, {2590, 0}, {2590, 3020}, {0, 3020}});
  AddAperture(Room->Walls[1], {860, 2010}, 20, 0)->Data = ApertureSerializer::LoadAperture(DoorCatalogue::Door);
  Cover(*Front(0), 300);
  EXPECT_NEAR(Sum(*Reopen({Front(0), Front(1), Front(2)}), 300), 2.59 * 2.5 - 0.86 * 2.01, 0.001);
}

TEST_F(OlderCoverings, TilesGoOnOverTheSillsOfWindowsSideBySide) {
  AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  Surfaces::Faces sills;
  // The windows are 800 wide and start 800 apart, so their sills touch and form one strip of 2400.
  for (const float along : {500, 1300, 2100}) {
    const Ref<Aperture> window = AddAperture(Room->Walls[0], {800, 1000}, along, 900);
    window->Data = ApertureSerializer::LoadAperture(DoorCatalogue::Door);
    // Of the side faces of the opening, the sill is the one whose normal points up.
    for (const Ref<ConstructionFace>& face : window->FrontHalf->SideFaces)
      if (face->CoordinateSpace->Normal.Z > 0.5f) sills.push_back(face);
  }
  ASSERT_EQ(sills.size(), 3u);
  Cover(*sills[0], 100);
  EXPECT_NEAR(Sum(*Reopen(sills), 100), 2.4 * 0.15, 0.001);
}

}  // namespace
}  // namespace tessor
