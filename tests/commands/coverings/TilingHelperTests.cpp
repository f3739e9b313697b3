/*
 * Checks where tiles start and which faces are covered together, on small rooms whose measures
 * make the expected joints easy to work out. The fixture tiles the floor and the inner side of the
 * walls. TilingHelper then makes commands that cover a region or change similar ones, and these
 * run through the stage, which updates the room before the faces are read. Results are judged by
 * the start of a region, by its schema and grout, or by laying its tiles again and looking at the
 * pieces.
 */
#include "commands/coverings/TilingHelper.h"

#include <gtest/gtest.h>

#include "commands/NoSelection.h"
#include "commands/RoomStage.h"
#include "commands/coverings/RegionCommands.h"
#include "geometry/Convert.h"
#include "model/catalogue/CatalogItems.h"
#include "model/products/Grout.h"
#include "model/tiling/RegionPlace.h"
#include "model/tiling/Tilings.h"

namespace tessor {
namespace {

// The floor has tiles of 300 mm and the walls have tiles of 200 mm. Both start somewhere.
struct TilingHelperTests : testing::Test {
  TilingHelperTests() {
    // The last but one wall, from (1000, 3000) to (0, 2000), is slanted. The others run along the
    // axes.
    Stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {1000, 3000}, {0, 2000}});
    Tile(Stage.Room->Floor->Face, MakeSchema(300, 300, 2), {137, 59});
    for (const Ref<Wall>& wall : Stage.Room->Walls) Tile(wall->FrontFace, Old, {31, 47});
  }

  // The start is set on the region that is about to be replaced, as the new tiled region isn't
  // given one of its own here.
  void Tile(const Ref<ConstructionFace>& face, const Ref<ITilingSchema>& schema, Float2 start) {
    const Ref<SurfaceRegion> present = face->BackgroundRegion;
    present->StartingPointOffset = Distance2::FromMM(start);
    const auto tiles =
        New<TiledSurfaceRegion>(present->OriginalArea, present->Transform, schema, GroutFactory::GetDefaultGrout());
    Do(New<ReplaceRegionCommand>(Selection, present, tiles, face, true));
  }
  // One command is one undo step, which is why a single Undo is enough in the tests.
  void Do(const Ref<CommandBase>& command) {
    DoAndCommit(Stage.Commands, command);
    Stage.Frame();
  }
  static Ref<TiledSurfaceRegion> TilesOf(const ConstructionFace& face) {
    return As<TiledSurfaceRegion>(face.BackgroundRegion);
  }
  // One corner of each whole tile of the face, in room coordinates.
  static std::vector<Float3> GetCorners(const ConstructionFace& face) {
    const Ref<TiledSurfaceRegion> region = TilesOf(face);
    const Geom2D::Vector2D position = region->Transform.Offset();
    // Lays the tiles with the shape, start and position that the region has on its face, so that
    // the corners are where the face shows them.
    const TestRegion place{region->FinalArea, region->StartingPointOffset,
                           Distance2::FromMM(float(position.X), float(position.Y))};
    std::vector<Float3> corners;
    for (const SingleTile& piece : *place.Lay(*region->TilingSchema)) {
      const Geom2D::Rectangle2D bounds = piece.Tile().GetBounds();
      // Other sizes are left out altogether, so this works for tilings of 300 mm only. On a wall Y
      // runs down, which makes the corner with the largest Y a lower one.
      if (std::abs(bounds.Width - 300) < 0.1 && std::abs(bounds.Height - 300) < 0.1)  // an uncut tile
        corners.push_back(face.CoordinateSpace->ToGlobalSpace(Float2(float(bounds.MaxX()), float(bounds.MaxY()))));
    }
    return corners;
  }

  NoSelection Selection;
  RoomStage Stage;
  // All walls are given this one schema, so a change to it applies to the tiles of each of them.
  const Ref<SimpleTilingSchema> Old = MakeSchema(200, 200, 3);
};

TEST_F(TilingHelperTests, CoversAWallInsideForTheOutsideOfAClosedRoomOnly) {
  const auto getTarget = [](const RoomStage& stage) {
    const Ref<ConstructionFace> back = stage.Room->Walls[0]->BackFace;
    return TilingHelper::GetTarget(*stage.Room, back->BackgroundRegion, back).Face;
  };
  EXPECT_EQ(getTarget(Stage), Stage.Room->Walls[0]->FrontFace);
  RoomStage open;
  // Three points without a closing wall give two walls and no inside, so the back face is its own
  // target.
  AddWalls(*open.Room, {{0, 0}, {4000, 0}, {4000, 3000}}, Outline::Open);
  open.Rebuild();
  EXPECT_EQ(getTarget(open), open.Room->Walls[0]->BackFace);
}

TEST_F(TilingHelperTests, LeavesNoLaidTilesOnTheUndoStack) {
  const Ref<ConstructionFace> floor = Stage.Room->Floor->Face;
  const Ref<TiledSurfaceRegion> region = TilesOf(*floor);
  // The pointer that Lay returns is gone after this line. If the list is still alive, something
  // else holds it.
  const std::weak_ptr laid = TestRegion{region->FinalArea}.Lay(*region->TilingSchema);
  ASSERT_FALSE(laid.expired());
  Tile(floor, MakeSchema(200, 200), {});
  // The old region is still held by this test and can come back by Undo, but its list of pieces
  // must have been let go.
  EXPECT_TRUE(laid.expired());
}

TEST_F(TilingHelperTests, GoesOnFromTheJointsOfTheFloor) {
  // The joint of 9 is there to be ignored: the check below only works out if the walls keep the
  // joint of 2 that Old gets.
  const Ref<SimpleTilingSchema> next = MakeSchema(300, 300, 9);
  const auto metadata = New<Tile::TileMetadata>();
  metadata->ObjectID = "another";
  // The tile has an ID of its own, so the walls have to follow the floor because of the size and
  // joint and not because the tile is the same.
  next->ReplaceTiles({New<tessor::Tile>(tessor::Tile{metadata, Distance::FromMM(300), Distance::FromMM(300)})});
  Old->SetInsideDistance(Distance::FromMM(2));
  const auto apply = [&] {
    return TilingHelper::CreateApplyTilingToSimilarWallBackgroundRegionsCommand(Selection, *Stage.Room, Old->Tiles(),
                                                                                next);
  };
  Do(apply());

  const std::vector<Float3> floorTiles = GetCorners(*Stage.Room->Floor->Face);
  for (const Ref<Wall>& wall : Stage.Room->Walls) {
    const Float3 along = wall->FrontFace->CoordinateSpace->DirectionX;
    // The floor's joints meet a slanted wall at an angle, so they can't line up with its joints.
    if (along.X != 0 && along.Y != 0) continue;
    const std::vector<Float3> wallTiles = GetCorners(*wall->FrontFace);
    ASSERT_FALSE(wallTiles.empty());
    float lowest = 2500;
    for (const Float3& tile : wallTiles) {
      lowest = std::min(lowest, tile.Z);
      EXPECT_TRUE(std::ranges::any_of(floorTiles, [&](const Float3& floorTile) {
        // Counts the distance along the wall in steps of one tile and one joint, 300 + 2, and then
        // takes what is missing to a whole number of steps. Where the wall runs against the
        // floor's X, the two corners are on opposite sides of a tile: 300 / 302 rounds to 1 and
        // leaves 2, which is just the joint.
        const float steps = Float3::Dot(tile - floorTile, along) / 302;
        const float offset = std::abs(steps - std::round(steps)) * 302;
        return offset < 0.1f || std::abs(offset - 2) < 0.1f;  // on the other side of the joint
      }));
    }
    // The starting value of 2500 is the height of the room, so this fails unless some whole tile
    // reaches down to the floor.
    EXPECT_NEAR(lowest, 0, 0.1f) << "whole tiles stand on the floor";
  }
  // These walls no longer share a schema as they did with Old.
  EXPECT_NE(TilesOf(*Stage.Room->Walls[0]->FrontFace)->TilingSchema,
            TilesOf(*Stage.Room->Walls[1]->FrontFace)->TilingSchema);

  const Distance2 start = TilesOf(*Stage.Room->Walls[1]->FrontFace)->StartingPointOffset;
  Stage.Commands.Undo();
  Stage.Frame();
  // The same schema object has to come back, with the wall's tiling as it was before the command.
  EXPECT_EQ(TilesOf(*Stage.Room->Walls[1]->FrontFace)->TilingSchema, Old);
  Stage.Commands.Redo();
  EXPECT_EQ(TilesOf(*Stage.Room->Walls[1]->FrontFace)->StartingPointOffset, start);
}

// Their joints differ from those of the wall, and its tiles don't start from the floor's.
TEST_F(TilingHelperTests, DividesOneTileIntoWholeOnes) {
  const Ref<ConstructionFace> face = Stage.Room->Walls[0]->FrontFace;
  const Point2D tile = GetStartOnFace(*face->BackgroundRegion);
  // The tiles of 200 with joints of 3 repeat every 203. The square is as large as one such step
  // and lies three steps, or 609 mm, to the side of the starting tile, so it holds one tile with
  // half a joint around it.
  const auto place = AffineTransform::CreateTransform(203, 203, 0, {tile.X + 3 * 203, tile.Y});
  const auto area = New<EmptyRegion>(Area(-0.5, -0.5, 1, 1).Transform(place), place);
  Do(New<CreateRegionCommand>(Selection, area, face, false));
  const auto tiles =
      New<TiledSurfaceRegion>(area->OriginalArea, place, MakeSchema(100, 100, 2), GroutFactory::GetDefaultGrout());
  Do(TilingHelper::CreateCoverCommand(Selection, *Stage.Room, face, area, tiles));
  const TilingPlace laid = GetTilingPlace(*tiles);
  const TileList pieces = TestRegion{laid.Outline, laid.StartingPointOffset, laid.Position}.Lay(*tiles->TilingSchema);
  // Two tiles of 100 and the joint of 2 between them take 202 of the 203, so two by two fit. A
  // start taken from the wall's tiles or the floor's would cut some and give more pieces.
  EXPECT_EQ(pieces->size(), 4);
}

TEST_F(TilingHelperTests, StartsANewFloorInTheMiddleBetweenItsWallsAndKeepsTheStartAfterwards) {
  RoomStage stage;
  AddWalls(*stage.Room, {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed);
  // Only two adjoining walls are made thicker. The middle of the outer outline is then no longer
  // the middle of the room, and a start taken from it would miss (2000, 1500).
  for (const size_t wall : {0, 1}) stage.Room->Walls[wall]->Thickness = Distance::FromMM(365);
  stage.Rebuild();
  const Ref<ConstructionFace> floor = stage.Room->Floor->Face;
  const auto coverWith = [&](float tile) {
    const Ref<SurfaceRegion> present = floor->BackgroundRegion;
    const auto tiles = New<TiledSurfaceRegion>(present->OriginalArea, present->Transform, MakeSchema(tile, tile),
                                               GroutFactory::GetDefaultGrout());
    stage.Edit(TilingHelper::CreateCoverCommand(Selection, *stage.Room, floor, present, tiles));
    // The start is relative to the region's transform, so both are added to get a point on the
    // floor.
    return Distance2::FromMM(ToZelcraftVector(tiles->Transform.Offset())) + tiles->StartingPointOffset;
  };
  EXPECT_TRUE(coverWith(300).EpsilonEquals(Mm(2000, 1500), Distance::FromMM(0.01f)));
  // Moves the start as a user would. The next covering must keep (2070, 1530) and not go back to
  // the middle.
  floor->BackgroundRegion->StartingPointOffset = floor->BackgroundRegion->StartingPointOffset + Mm(70, 30);
  EXPECT_TRUE(coverWith(200).EpsilonEquals(Mm(2070, 1530), Distance::FromMM(0.01f)));
}

TEST_F(TilingHelperTests, LaysWholeTilesAtTheEdgeOfACeilingAndNotBehindItsWalls) {
  const Ref<ConstructionFace> ceiling = Stage.Room->Ceiling->Face;
  const Ref<SurfaceRegion> bare = ceiling->BackgroundRegion;
  const Ref<SimpleTilingSchema> schema = MakeSchema(300, 300);
  const auto tiles =
      New<TiledSurfaceRegion>(bare->OriginalArea, bare->Transform, schema, GroutFactory::GetDefaultGrout());
  Do(TilingHelper::CreateCoverCommand(Selection, *Stage.Room, ceiling, bare, tiles));
  // Asks the schema about the place where the tiles really ended up after the command. Only the
  // second of its two answers matters here.
  EXPECT_TRUE(schema->StartsAt(KeyPoint::BottomMiddle, GetTilingPlace(*tiles)).second);
}

TEST_F(TilingHelperTests, AnotherSizeStartsAtThePointThatWasChosen) {
  RoomStage stage;
  // The room is L-shaped, so the bounds of the floor include a corner, 2130 by 910, where there is
  // no floor.
  stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {2130, 3000}, {2130, 2090}, {0, 2090}});
  const auto cover = [&](const Ref<ConstructionFace>& face, float width, float height) {
    const Ref<SurfaceRegion> present = face->BackgroundRegion;
    const auto tiles = New<TiledSurfaceRegion>(present->OriginalArea, present->Transform, MakeSchema(width, height, 2),
                                               GroutFactory::GetDefaultGrout());
    stage.Edit(TilingHelper::CreateCoverCommand(Selection, *stage.Room, face, present, tiles));
    return tiles;
  };
  const auto start = [&](const Ref<ConstructionFace>& face, Distance2 offset) {
    stage.Edit(New<SetRegionOffsetPointCommand>(face, face->BackgroundRegion, offset));
  };
  const auto isAt = [](const TiledSurfaceRegion& tiles, Distance2 offset) {
    return tiles.StartingPointOffset.EpsilonEquals(offset, Distance::FromMM(0.01f));
  };
  const Ref<ConstructionFace> floor = stage.Room->Floor->Face, wall = stage.Room->Walls[0]->FrontFace;
  for (const Ref<ConstructionFace>& face : {floor, wall})
    for (int point = 0; point <= int(KeyPoint::Middle); point++) {
      // Large tiles are put at a key point first. The smaller ones that follow must then be at
      // that point by their own size, which gives another offset than keeping the old one.
      start(face, GetStartAtKeyPoint(*cover(face, 600, 600), KeyPoint(point)));
      const Ref<TiledSurfaceRegion> next = cover(face, 200, 100);
      EXPECT_TRUE(isAt(*next, GetStartAtKeyPoint(*next, KeyPoint(point)))) << point;
    }

  stage.AddAperture(stage.Room->Walls[0], {900, 2000}, 1000, 0);
  const Float2 betweenShortWalls{2130, 3000}, inDoorway{1000, -150};
  for (const Float2 corner : {betweenShortWalls, inDoorway}) {
    const auto getStart = [&](float size) {
      // The start is half a tile away from the corner, towards the floor: downwards from 3000,
      // upwards from the outer edge of the doorway at -150. For tiles of 600 the first corner
      // gives (2430, 2700), for tiles of 150 it gives (2205, 2925).
      const float up = corner == inDoorway ? size / 2 : -size / 2;
      return GetTilingPlace(*floor->BackgroundRegion)
          .StartingAt({corner.X + size / 2, corner.Y + up})
          .StartingPointOffset;
    };
    cover(floor, 600, 600);
    start(floor, getStart(600));
    EXPECT_TRUE(isAt(*cover(floor, 150, 150), getStart(150))) << corner.Y;
  }
}

TEST_F(TilingHelperTests, StartsInTheCornersOfTheRoomAndNotOfADoorway) {
  const Ref<ConstructionFace> floor = Stage.Room->Floor->Face, wall = Stage.Room->Walls[0]->FrontFace;
  // Collected before the openings are made, since these enlarge the faces. The loop at the end
  // must go through faces and points in the same order.
  std::vector<Distance2> before;
  for (const Ref<ConstructionFace>& face : {floor, wall})
    for (int point = 0; point <= int(KeyPoint::Middle); point++)
      before.push_back(GetStartAtKeyPoint(*TilesOf(*face), KeyPoint(point)));

  Stage.AddAperture(Stage.Room->Walls[0], {900, 2000}, 500, 0);
  Stage.AddAperture(Stage.Room->Walls[1], {600, 800}, 0, 900);  // its side continues the first wall
  // The doorway adds the 150 mm of the wall's thickness to the floor's 3000, and the second
  // opening adds as much to the wall's 4000. The starts mustn't move with these larger bounds.
  EXPECT_EQ(floor->BackgroundRegion->FinalArea.GetBounds().Height, 3150);
  EXPECT_EQ(wall->BackgroundRegion->FinalArea.GetBounds().Width, 4150);
  auto expected = before.begin();
  for (const Ref<ConstructionFace>& face : {floor, wall})
    for (int point = 0; point <= int(KeyPoint::Middle); point++) {
      const Distance2 start = TilingHelper::GetStartAtKeyPoint(*Stage.Room, face, *TilesOf(*face), KeyPoint(point));
      EXPECT_TRUE(start.EpsilonEquals(*expected++, Distance::FromMM(0.01f))) << point;
    }
}

TEST_F(TilingHelperTests, StartsInADoorwayIfNothingElseIsSeenOfTheFloor) {
  const Ref<ConstructionFace> floor = Stage.Room->Floor->Face;
  Stage.AddAperture(Stage.Room->Walls[0], {900, 2000}, 500, 0);
  // As large as the whole room, so that only the strip of 150 mm in the doorway is left of the
  // floor.
  Stage.AddBlock({2000, 1500}, {4000, 3000, 100});
  const TiledSurfaceRegion& tiles = *TilesOf(*floor);
  EXPECT_EQ(tiles.FinalArea.GetBounds().Height, 150);
  // With no other floor in sight, the helper must give the same point as the plain function that
  // knows nothing of the room.
  EXPECT_EQ(TilingHelper::GetStartAtKeyPoint(*Stage.Room, floor, tiles, KeyPoint::Middle),
            GetStartAtKeyPoint(tiles, KeyPoint::Middle));
}

TEST_F(TilingHelperTests, ReachesBlocksAndRevealsThatWereCoveredAlike) {
  const Ref<Mural> block = Stage.AddBlock({2000, 1500}, {1000, 500, 1000});
  const Ref<Aperture> window = Stage.AddAperture(Stage.Room->Walls[0], {1000, 1000}, 500, 1000);
  // Neither face belongs to a wall's background, but both get the same size and joint as Old and
  // so have to change with the walls.
  const std::array alike{block->TopFace, window->FrontHalf->SideFaces[0]};
  for (const Ref<ConstructionFace>& face : alike) Tile(face, MakeSchema(200, 200, 3), {});
  Tile(block->Faces[0], MakeSchema(100, 100), {});
  const Ref<SimpleTilingSchema> next = MakeSchema(250, 250);
  Do(TilingHelper::CreateApplyTilingToSimilarWallBackgroundRegionsCommand(Selection, *Stage.Room, Old->Tiles(), next));
  const auto hasNext = [&](const ConstructionFace& face) {
    // Compares the tiles and not the schema, because a face may have been given a schema of its
    // own.
    return TilesOf(face)->TilingSchema->HasSameTiles(next->Tiles());
  };
  for (const Ref<ConstructionFace>& face : alike) EXPECT_TRUE(hasNext(*face));
  EXPECT_FALSE(hasNext(*block->Faces[0]));
  EXPECT_FALSE(hasNext(*Stage.Room->Floor->Face));
}

TEST_F(TilingHelperTests, ChangesWhatLooksTheSameOnly) {
  const Ref<ConstructionFace> herringbone = Stage.Room->Walls[1]->FrontFace;
  Tile(herringbone, MakeHerringbone(), {});
  const Ref<const Grout> old = GroutFactory::GetDefaultGrout();
  const GroutInfo white(old->Metadata, Float4(1, 1, 1, 1));
  Do(TilingHelper::CreateApplyGroutToSimilarWallBackgroundRegionsCommand(*Stage.Room, *old, white));
  EXPECT_EQ(TilesOf(*Stage.Room->Walls[0]->FrontFace)->Grout->Color, white.Color);
  // This wall had the same grout as the others, but its pattern differs, so it is left alone. The
  // floor is left out for not being a wall.
  EXPECT_EQ(TilesOf(*herringbone)->Grout->Color, old->Color);
  EXPECT_EQ(TilesOf(*Stage.Room->Floor->Face)->Grout->Color, old->Color);

  const SurfaceRegion& wallTiles = *herringbone->BackgroundRegion;
  const SurfaceRegion& floorTiles = *Stage.Room->Floor->Face->BackgroundRegion;
  EXPECT_TRUE(TilingHelper::IsRegionOnWall(*Stage.Room, wallTiles));
  EXPECT_TRUE(TilingHelper::IsRegionBackground(*Stage.Room, wallTiles));
  EXPECT_FALSE(TilingHelper::IsRegionOnWall(*Stage.Room, floorTiles));
}

}  // namespace
}  // namespace tessor
