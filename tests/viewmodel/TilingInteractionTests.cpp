/*
 * Tiles the walls and the floor of a room through the planner's actions and measures, in
 * millimetres, where the tiles come to lie. Lay selects a region and covers it; Turn, SetJoints
 * and the tile tab then act on that selection, so a Lay has to come first. Each of these helpers
 * ends with a frame, after which PiecesOf lays the region's pattern out once more and returns the
 * pieces. On a wall, y grows downwards, so the floor is at 2500.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "commands/RoomStage.h"
#include "model/catalogue/CatalogItems.h"
#include "model/tiling/Tilings.h"
#include "viewmodel/PlannerStage.h"
#include "viewmodel/interactions/coverings/CoveringInteractions.h"

namespace tessor {
namespace {

constexpr float Edge = 1.59f;  // between new tiles and the edge of what they cover

// An L-shaped room, 2.5 m high, whose first wall is 4 m long.
struct TilingInteractionTest : testing::Test, PlannerStage {
  TilingInteractionTest() {
    Stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {2130, 3000}, {2130, 2090}, {0, 2090}});
    Floor = Stage.Room->Floor->Face;
    Wall = Stage.Room->Walls[0]->FrontFace;
    // The planner takes over the room that the other stage has built. It has to be told that the
    // room changed before the frame is drawn.
    Proxy.Framework.Document->Room = Stage.Room;
    Proxy.Framework.UpdatesManager->InvalidateRoom();
    Proxy.Actions.TopStrip.OnView3DButtonClick();
    Frame();
  }

  // Covers the region with new tiles. The size and the joint are in millimetres; with the default
  // joint, tiles 300 wide repeat every 303. Without a module they lie in rows.
  void Lay(const Ref<SurfaceRegion>& region, const std::string& name, Float2 size, float joint = 3,
           const Ref<const TileModule>& module = {}) {
    const auto metadata = New<Tile::TileMetadata>();
    metadata->ObjectID = name;
    Select(region);
    CoveringInteractions::AssignTilingToSelectedRegion(
        Proxy.Actions.Context,
        New<TileInfo>(metadata, Distance3::FromMM(size.X, size.Y, 0), Distance::FromMM(joint), Distance(), module));
    Frame();
  }
  void Turn(float degrees) {
    Tab.OnTiledRegionAngleChanged(Angle::FromDegrees(degrees));
    Frame();
  }
  void SetJoints(float joint, float edge) {
    Proxy.Actions.RightPanel.JointTab.OnTiledRegionInsideOutsideDistanceChanged(Distance::FromMM(joint),
                                                                                Distance::FromMM(edge));
    Frame();
  }
  // Covers a drawn area, given by two corners on the face.
  Ref<SurfaceRegion> Draw(const Ref<ConstructionFace>& face, Float2 from, Float2 to) {
    // Stretches a unit square around the origin to the area's size and moves it to the middle
    // between the corners. From (0, 0) to (4000, 300), it is scaled by 4000 and 300 and moved to
    // (2000, 150).
    const auto placement =
        AffineTransform::CreateTransform(to.X - from.X, to.Y - from.Y, 0, Geom2D::Vector2D((from + to) / 2));
    face->AddRegion(New<EmptyRegion>(Area(-0.5, -0.5, 1, 1).Transform(placement), placement));
    Proxy.Framework.UpdatesManager->InvalidateRoom();
    Frame();
    // A region that was just added is the last one of its face.
    return face->Regions().back();
  }

  // Returns the bounds of all pieces, including those that are cut at the region's outline.
  static std::vector<Geom2D::Rectangle2D> PiecesOf(const SurfaceRegion& region) {
    const TilingPlace place = GetTilingPlace(region);
    std::vector<Geom2D::Rectangle2D> pieces;
    const TestRegion laid{place.Outline, place.StartingPointOffset, place.Position, place.Rotation.ToRadians()};
    for (const SingleTile& piece : *laid.Lay(*GetSchema(region))) pieces.push_back(piece.Tile().GetBounds());
    return pieces;
  }
  // Whether a whole tile of this size has its corner of smaller x and y here.
  static bool HasTile(const SurfaceRegion& region, Float2 corner, Float2 size) {
    // Comparing the size as well rules out cut tiles. A tenth of a millimetre is allowed for
    // rounding.
    return std::ranges::any_of(PiecesOf(region), [&](const Geom2D::Rectangle2D& piece) {
      const double differences[] = {piece.X - corner.X, piece.Y - corner.Y, piece.Width - size.X,
                                    piece.Height - size.Y};
      return std::ranges::all_of(differences, [](double difference) { return std::abs(difference) < 0.1; });
    });
  }

  RoomStage Stage;
  TileTabActions& Tab = Proxy.Actions.RightPanel.TileTab;
  Ref<ConstructionFace> Floor, Wall;
};

TEST_F(TilingInteractionTest, TilesStayWhereTheyWereMadeToStartInAnyShape) {
  // A reference to the face's own field, so it also follows a region that replaces the old one.
  const Ref<SurfaceRegion>& tiles = Wall->BackgroundRegion;
  // Where a tile of this size lies that starts at a corner, at a side or in the middle of the wall.
  const auto getCorner = [](KeyPoint point, Float2 size, float edge) {
    // The multipliers run from -1 to 1. For a tile 600 wide, the corner can move by 3400 at most:
    // -1 gives x = 1.59, 0 gives 1700 and 1 gives 3398.41.
    const Float2 side = GetMultipliers(point), most = Float2(4000, 2500) - size;
    return Float2(most.X / 2 + side.X * (most.X / 2 - edge), most.Y / 2 + side.Y * (most.Y / 2 - edge));
  };
  Lay(tiles, "first", {300, 600});
  for (int i = 0; i <= int(KeyPoint::Middle); i++) {
    SCOPED_TRACE(i);
    const KeyPoint point = KeyPoint(i);
    Tab.OnTiledRegionKeyPointClick(point);
    Frame();
    const Distance2 start = tiles->StartingPointOffset;
    Turn(90);
    EXPECT_TRUE(HasTile(*tiles, getCorner(point, {600, 300}, Edge), {600, 300}));
    SetJoints(5, 10);
    EXPECT_TRUE(HasTile(*tiles, getCorner(point, {600, 300}, 10), {600, 300}));
    SetJoints(3, Edge);
    Turn(0);
    // Turning and changing the joints there and back must not let the start drift.
    EXPECT_TRUE(tiles->StartingPointOffset.EpsilonEquals(start, Distance::FromMM(0.01f)));
  }
}

TEST_F(TilingInteractionTest, TurnedTilesStandOnTheFloorAndGoOnFromItsJoints) {
  Lay(Floor->BackgroundRegion, "floor", {300, 300});
  const Ref<ConstructionFace> shortWall = Stage.Room->Walls[2]->FrontFace;  // the floor's tiles start beyond its end
  const Ref<SurfaceRegion>& tiles = shortWall->BackgroundRegion;
  Lay(tiles, "wall", {200, 300});
  // The tiles are now 300 wide and 200 high, which gives them the same step of 303 as those on the
  // floor.
  Turn(90);
  const Float2 middleOfFloor(2000, 1500);
  const float x = shortWall->CoordinateSpace->Project(Float3(middleOfFloor, 0)).X;
  // A floor tile lies centred on the middle of the floor, so one of its edges is at x - 150, and
  // the others follow every 303. The remainder gives the first edge on the wall; to the left of
  // the wall it counts backwards. With x = -130 the edge is at -280, aside is 280 and the corner
  // 23.
  const float aside = std::fmod(std::abs(x - 150), 303.f);
  const float corner = x < 0 ? 303 - aside : aside;
  EXPECT_TRUE(HasTile(*tiles, {corner, 2500 - Edge - 200}, {300, 200})) << corner;
}

TEST_F(TilingInteractionTest, WhatWasMovedByHandStaysThere) {
  const Ref<SurfaceRegion>& tiles = Wall->BackgroundRegion;
  Lay(tiles, "first", {300, 600});
  Tab.OnTiledRegionRightStepButtonClick(Distance::FromMM(40));
  Frame();
  Turn(90);
  // The middle of the wall is at 2000, and 40 were added by hand. The turned tile is 600 wide and
  // stays centred on 2040.
  EXPECT_TRUE(HasTile(*tiles, {2040 - 300, 2500 - Edge - 300}, {600, 300})) << "aside, and still on the floor";
}

TEST_F(TilingInteractionTest, DecorsTakeThePlacesOfTheTilesBelow) {
  const float x = Edge, y = 2500 - Edge - 600;  // the upper corner of the tile at the wall's end
  const struct {
    const char* Place;
    int Bond;
    // Corners in steps of 303 by 603, counted from the lowest tile on the left; negative y goes
    // up. Halves are needed where the bond shifts a column by half a tile.
    Float2 From, To;  // in tiles from there
    size_t Pieces;
  } cases[] = {{"two neighbours", 1, {1, 0}, {3, 1}, 2},
               {"two by two", 1, {4, -2}, {6, 0}, 4},
               {"a row from wall to wall", 1, {-1, -1}, {20, 0}, 14},
               {"down to the floor", 1, {1, -1}, {2, 20}, 2},
               {"a column in half bond", 2, {1, -1.5f}, {2, 0.5f}, 2}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.Place);
    Lay(Wall->BackgroundRegion, "wall", {300, 600});
    Tab.OnTiledRegionKeyPointClick(KeyPoint::BottomLeft);
    Tab.OnTiledRegionBandingChanged(c.Bond);
    Frame();
    const auto toFace = [&](Float2 tiles) {
      // The area reaches to the middle of the joints around the tiles, hence the 1.5. For "two
      // neighbours" x runs from 303.09 to 909.09. Clamping ends the long row at the walls: 13
      // whole tiles and a cut one make 14 pieces.
      return Float2(std::clamp(x - 1.5f + tiles.X * 303, 0.f, 4000.f),
                    std::clamp(y - 1.5f + tiles.Y * 603, 0.f, 2500.f));
    };
    const Ref<SurfaceRegion> bare = Draw(Wall, toFace(c.From), toFace(c.To));
    Lay(bare, "decor", {300, 600});
    const Ref<SurfaceRegion> decors = Wall->Regions().back();
    EXPECT_EQ(PiecesOf(*decors).size(), c.Pieces);
    // The next case needs a wall without decors.
    Wall->RemoveRegion(*decors);
  }
}

TEST_F(TilingInteractionTest, WallsThatWereTiledBeforeTheFloorFollowItsJointsInAnotherSize) {
  const Ref<ConstructionFace> wall = Stage.Room->Walls[2]->FrontFace;
  Lay(wall->BackgroundRegion, "first", {300, 600});
  Lay(Floor->BackgroundRegion, "floor", {300, 300});
  Lay(wall->BackgroundRegion, "next", {200, 250});
  const Distance2 followed = wall->BackgroundRegion->StartingPointOffset;
  // Tiles centred on the wall would have an offset of 0 here, so a larger one shows that they
  // follow the floor.
  EXPECT_GT(std::abs(followed.X.ToMM()), 1);

  Tab.OnTiledRegionKeyPointClick(KeyPoint::BottomMiddle);  // but if that was chosen, it stays
  Frame();
  Lay(wall->BackgroundRegion, "last", {300, 600});
  EXPECT_NEAR(wall->BackgroundRegion->StartingPointOffset.X.ToMM(), 0, 0.01);
}

TEST_F(TilingInteractionTest, DecorsLieLikeTheTilesThatTheyReplace) {
  Lay(Wall->BackgroundRegion, "wall", {300, 600}, 5);
  Tab.OnTiledRegionKeyPointClick(KeyPoint::BottomLeft);
  Turn(90);
  // The middle of the joint above the lowest row: the tiles are 300 high after turning, and half
  // of the joint of 5 is 2.5.
  const float top = 2500 - Edge - 300 - 2.5f;
  const auto cover = [&](float height) {
    Lay(Draw(Wall, {0, top - height}, {4000, top}), "decor", {300, 600}, 2);
    return As<BaseTilingSchema>(GetSchema(*Wall->Regions().back()));
  };
  // 305 is one tile and one joint, so the area holds exactly one row, and the decors take on its
  // angle.
  EXPECT_EQ(cover(305)->Angle(), Angle::FromDegrees(90));
  const Ref<SurfaceRegion> row = Wall->Regions().back();
  EXPECT_EQ(PiecesOf(*row).size(), 7);
  // The decors keep the wall's step of 605 although their own joint is 2. Six whole tiles end
  // before 3632, and a cut one fills the rest.
  for (int i = 0; i < 6; i++) EXPECT_TRUE(HasTile(*row, {Edge + float(i) * 605, top - 302.5f}, {600, 300})) << i;
  Wall->RemoveRegion(*row);

  EXPECT_EQ(cover(400)->Angle(), Angle::Zero) << "this area cuts the tiles below";
}

TEST_F(TilingInteractionTest, ADecorTakesThePlaceOfASingleTileInAnyPattern) {
  constexpr float joint = 5;
  const Ref<const TileModule> herringbone = MakeHerringboneModule(joint);
  for (const Ref<const TileModule>& pattern : {herringbone, Ref<const TileModule>()}) {
    Lay(Wall->BackgroundRegion, pattern ? "herringbone" : "rows", {300, 100}, joint, pattern);
    SetJoints(joint, 10);
    const std::vector<Geom2D::Rectangle2D> tiles = PiecesOf(*Wall->BackgroundRegion);
    // The herringbone has both lying and standing tiles, so both are tried.
    for (const Float2 size : {Float2(300, 100), Float2(100, 300)}) {
      const auto isWhole = [&](const Geom2D::Rectangle2D& tile) {
        return std::abs(tile.Width - size.X) + std::abs(tile.Height - size.Y) < 0.1;
      };
      const auto tile = std::ranges::find_if(tiles, isWhole);
      if (tile == tiles.end()) continue;  // in rows, none stands
      SCOPED_TRACE(size.ToString());
      const Float2 corner(float(tile->X), float(tile->Y)), halfJoint(joint / 2, joint / 2);
      // Half a joint is added on each side, so the area for a tile of 300 by 100 measures 305 by
      // 105.
      Draw(Wall, corner - halfJoint, corner + size + halfJoint);
      for (const Ref<const TileModule>& own : {Ref<const TileModule>(), herringbone}) {
        Lay(Wall->Regions().back(), own ? "other decor" : "decor", {300, 100}, 2, own);
        const Ref<SurfaceRegion> decor = Wall->Regions().back();
        // Even a decor with a pattern of its own gives a single whole tile here, not a cut piece
        // of that pattern.
        EXPECT_EQ(PiecesOf(*decor).size(), 1);
        EXPECT_TRUE(HasTile(*decor, corner, size));
      }
      Wall->RemoveRegion(*Wall->Regions().back());
    }
  }
}

// The other walls with the same tiles get the new ones, too.
TEST_F(TilingInteractionTest, UndoAndRedoSelectTheWallThatWasCovered) {
  Proxy.Actions.LeftPanel.OnTileTabClick();
  // The type is qualified because the fixture has a member called Wall.
  for (const Ref<tessor::Wall>& wall : Stage.Room->Walls) Lay(wall->FrontFace->BackgroundRegion, "first", {300, 600});
  const Ref<ConstructionFace> covered = Stage.Room->Walls[1]->FrontFace;
  const auto expectSelected = [&] {
    // The region is looked up at each check, since undo and redo can exchange it.
    EXPECT_EQ(Proxy.Framework.SelectionManager->Selection(), covered->BackgroundRegion);
  };
  Lay(covered->BackgroundRegion, "second", {200, 200});
  expectSelected();
  for (const auto& click : {&TopStripActions::OnButtonUndoClick, &TopStripActions::OnButtonRedoClicked}) {
    (Proxy.Actions.TopStrip.*click)();
    Frame();
    expectSelected();
  }
}

}  // namespace
}  // namespace tessor
