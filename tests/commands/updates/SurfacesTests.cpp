/*
 * Checks that faces which lie in one plane and touch are covered as one surface, and what becomes
 * of their tiles when the room changes. The tests change a small room by commands, mostly through
 * Edit and Undo of the stage, and then measure the result: Sum adds up the tiled square meters of
 * one tile width, and other checks count whole tiles or compare start points. Cover works on the
 * face that leads a surface, while AddArea puts an area on just the face it is given.
 */
#include "model/derived/Surfaces.h"

#include <gtest/gtest.h>

#include "commands/NoSelection.h"
#include "commands/RoomStage.h"
#include "commands/coverings/RegionCommands.h"
#include "commands/coverings/TilingHelper.h"
#include "commands/elements/BoxCommands.h"
#include "commands/walls/WallCommands.h"
#include "model/derived/RoomExtensions.h"
#include "model/products/Grout.h"
#include "model/tiling/RegionPlace.h"
#include "model/tiling/Tilings.h"

namespace tessor {
namespace {

// Coverings are told apart by their tile width alone, so each one in a test needs a width of its
// own. AddArea takes 50, which Cover should therefore not be given.
struct RoomToCover : RoomStage {
  explicit RoomToCover(const std::vector<Float2>& corners) { AddWalls(corners); }

  // As by a click: on the region that is seen there.
  void Cover(const Ref<ConstructionFace>& face, float tile) {
    // The first face of a surface leads it, so the region that is replaced may belong to another
    // face than the one that was clicked.
    const Ref<ConstructionFace> seen = Surfaces::GetSurface(*Room, face).front();
    const Ref<SurfaceRegion> present = seen->BackgroundRegion;
    const auto tiles = New<TiledSurfaceRegion>(present->OriginalArea, present->Transform, MakeSchema(tile, tile),
                                               GroutFactory::GetDefaultGrout());
    Edit(TilingHelper::CreateCoverCommand(Selection, *Room, seen, present, tiles));
  }
  void AddArea(const Ref<ConstructionFace>& face, float x, float y, float width, float height) {
    const Geom2D::Vector2D middle(x + width / 2, y + height / 2);
    // The transform makes the area from a unit square around the origin, so it takes the middle
    // and not the corner: x = 100 and a width of 1000 give 600.
    const auto placement = AffineTransform::CreateTransform(width, height, 0, middle);
    const auto area = New<TiledSurfaceRegion>(Area(x, y, width, height), placement, MakeSchema(50, 50),
                                              GroutFactory::GetDefaultGrout());
    Edit(New<CreateRegionCommand>(Selection, area, face, false));
  }
  // The m² of all tiles of this width.
  double Sum(float tile) const {
    double sum = 0;
    // The FinalArea of a region is without what other areas take from it: 10 m² with two areas of
    // 0.7 on them count as 8.6. The width is compared exactly.
    for (const Ref<ConstructionFace>& face : RoomExtensions::GetAllFaces(RoomExtensions::GetAllConstructions(*Room)))
      for (const auto& tiles : ConstructionFaceExtensions::GetRegionsOfType<TiledSurfaceRegion>(*face))
        if (tiles->TilingSchema->TileSize().X.ToMM() == tile) sum += tiles->FinalArea.CalculateArea() / 1e6;
    return sum;
  }
  Ref<ConstructionFace> Front(size_t wall) const { return Room->Walls[wall]->FrontFace; }

  NoSelection Selection;
};

// 4 by 3 m, and 2.5 m high. The first side is one wall of 1.5 m and one of 2.5 m.
struct SurfacesTests : testing::Test, RoomToCover {
  // The corner at 1500 splits a straight side, so walls 0 and 1 are in line. Wall 2 is at X =
  // 4000, wall 3 is opposite and wall 4 is at X = 0.
  SurfacesTests() : RoomToCover({{0, 0}, {1500, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}) {}
};

TEST_F(SurfacesTests, WallsInLineAreCoveredTogetherAndShowAllTheirAreas) {
  Cover(Front(1), 200);
  // 4 m by 2.5 m, though only wall 1 was clicked.
  EXPECT_NEAR(Sum(200), 10, 0.001);
  for (const size_t wall : {0, 1}) AddArea(Front(wall), 100, 1000, 1000, 700);
  EXPECT_NEAR(Sum(50), 1.4, 0.001);
  EXPECT_NEAR(Sum(200), 8.6, 0.001);

  // Which of the two is longer doesn't matter.
  Edit(New<WallMoveCommand>(Room->Walls[2], Room->Floor, Room->Ceiling, Mm(2000, 0), Mm(2000, 3000)));
  // Wall 1 is only 500 long now, so of its area from 100 to 1100 there are 400 left. Wall 0, with
  // 1500, has become the longer one.
  EXPECT_NEAR(Sum(50), 0.4 * 0.7 + 0.7, 0.001) << "the end of the second one is cut off";
  Undo();

  // Each keeps its own covering while they have different ones.
  Edit(New<ReplaceRegionCommand>(Selection, Front(1)->BackgroundRegion,
                                 New<TiledSurfaceRegion>(Front(1)->Area, Front(1)->BackgroundRegion->Transform,
                                                         MakeSchema(100, 100), GroutFactory::GetDefaultGrout()),
                                 Front(1), true));
  // 1.5 m by 2.5 m are 3.75 and 2.5 m by 2.5 m are 6.25, each less the area on that wall.
  EXPECT_NEAR(Sum(200), 3.75 - 0.7, 0.001);
  EXPECT_NEAR(Sum(100), 6.25 - 0.7, 0.001);
  // These take back the replacement, the two areas and then the covering of both walls.
  Undo(), Undo(), Undo(), Undo();
  EXPECT_EQ(Sum(200), 0) << "covered in one step";
}

TEST_F(SurfacesTests, TilesStayAtTheEdgesOfTheWholeSurface) {
  const auto countWhole = [&] {
    const auto tiles = As<TiledSurfaceRegion>(Surfaces::GetSurface(*Room, Front(1)).front()->BackgroundRegion);
    const TilingPlace place = GetTilingPlace(*tiles);
    const TileList pieces =
        tiles->TilingSchema->CalculateTiles(*tiles->TilingSchema->Tiles()[0], place.Outline, place.Rotation.ToRadians(),
                                            place.StartingPointOffset, place.Position, false);
    // A whole tile has 90,000 mm²; the 1 less forgives rounding.
    return std::ranges::count_if(*pieces,
                                 [](const SingleTile& piece) { return piece.CalculateArea() > 300 * 300 - 1; });
  };
  const auto startAtCorner = [&](KeyPoint corner) {
    const auto tiles = As<TiledSurfaceRegion>(Front(0)->BackgroundRegion);
    Edit(New<SetRegionOffsetPointCommand>(Front(0), tiles, GetStartAtKeyPoint(*tiles, corner)));
  };
  const auto moveJoint = [&](float to) {
    Edit(New<SetWallParametersCommand>(Room->Walls[0], Mm(to, 0), Room->Walls[0]->Thickness, *Room));
  };
  Cover(Front(0), 300);
  startAtCorner(KeyPoint::BottomLeft);
  // 13 tiles of 300 fit into 4000 and 8 into 2500; the rest are cut.
  EXPECT_EQ(countWhole(), 13 * 8);
  moveJoint(1510);
  EXPECT_EQ(countWhole(), 13 * 8) << "only the joint between the walls has moved";

  // The other wall leads when the first one is gone, and has the same tiles.
  const Distance2 start = Front(1)->BackgroundRegion->StartingPointOffset;
  Edit(New<DeleteWallCommand>(*Room, Room->Walls[0]));
  Undo();
  EXPECT_EQ(Front(1)->BackgroundRegion->StartingPointOffset, start);

  // Two steps are undone before the room is rebuilt.
  startAtCorner(KeyPoint::BottomRight);
  const auto move = [&] {
    return New<WallMoveCommand>(Room->Walls[2], Room->Floor, Room->Ceiling, Mm(4020, 0), Mm(4020, 3000));
  };
  Edit(move());
  const Distance2 after = Front(0)->BackgroundRegion->StartingPointOffset;
  // The move is taken back here and the start point by the next line. Redo then brings back only
  // the start point, so the same move must lead to the same result as the first time.
  Commands.Undo();
  Undo();
  Commands.Redo();
  Frame();
  Edit(move());
  EXPECT_TRUE(Front(0)->BackgroundRegion->StartingPointOffset.EpsilonEquals(after, Distance::FromMM(0.1f)));
}

TEST_F(SurfacesTests, TilesDontSpreadToWhatComesToTouchThem) {
  const Ref<Aperture> window = AddAperture(*Front(3), {1000, 1000}, 1000, 1400);
  const Ref<Mural> block = AddBlock({500, 1500}, {1000, 300, 2500});
  Cover(window->FrontHalf->SideFaces[1], 200);  // 100 mm below the ceiling
  const double reveal = Sum(200);
  // The reveal is 1 m wide and 150 mm deep.
  EXPECT_NEAR(reveal, 0.15, 0.001);
  // The window ends at 1400 + 1000 = 2400, so the lowered ceiling now meets its reveal in one
  // plane.
  Edit(New<SetWallHeightCommand>(*Room, Distance::FromMM(2400)));
  EXPECT_NEAR(Sum(200), reveal, 0.001);

  // The reveal of a bare ceiling can still be covered alone, and goes with a covered one.
  Undo(), Undo();
  Edit(New<SetWallHeightCommand>(*Room, Distance::FromMM(2400)));
  Cover(window->FrontHalf->SideFaces[1], 200);
  EXPECT_NEAR(Sum(200), reveal, 0.001);
  Undo();
  Cover(Room->Ceiling->Face, 200);
  // 4 m by 3 m, less the 1 m by 0.3 m that the block takes from the ceiling.
  EXPECT_NEAR(Sum(200), 12 - 0.3 + reveal, 0.001);
}

TEST(Surfaces, KeepTheirTilesWhenABlockIsNoLongerInLine) {
  RoomToCover stage({{0, 0}, {1500, 0}, {1500, -300}, {2500, -300}, {2500, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  // The block fills the niche and is flush with the walls, so they make one front of 1.5 + 1 + 1.5
  // = 4 m.
  const Ref<Mural> block = stage.AddBlock({2000, -150}, {1000, 300, 2500});
  stage.Cover(stage.Front(0), 200);
  EXPECT_NEAR(stage.Sum(200), 10, 0.001);
  BoxObjectPositionInfo forward = *block->Position;
  forward.Location.Y += Distance::FromMM(100);
  // The front of the block now stands 100 mm before the walls. A sum that is still 10 shows that
  // it keeps its tiles and that none are added at its sides.
  stage.Edit(New<MuralMoveResizeCommand>(*stage.Room, block, forward));
  EXPECT_NEAR(stage.Sum(200), 10, 0.001);
}

}  // namespace
}  // namespace tessor
