/*
 * Checks where tiles start after a room, an opening or an area has changed: at the edge, corner or
 * joint they were laid from, or else along with the middle of their face. Most tests build a
 * TiledRoom, which covers its faces in a fixed order, then change it by commands and compare start
 * points or numbers of tiles. Results are held against a room built with the new measures from the
 * beginning, against the state before an undo, or against a room whose planner has forgotten the
 * former places. Tiles are 300 by 200 with joints of 3, so the pattern repeats after 303 and 203.
 */
#include "commands/updates/TileStarts.h"

#include <gtest/gtest.h>

#include "commands/NoSelection.h"
#include "commands/RoomStage.h"
#include "commands/core/EditInfos.h"
#include "commands/coverings/OptimizeTilingCommand.h"
#include "commands/coverings/RegionCommands.h"
#include "commands/elements/BoxCommands.h"
#include "commands/walls/WallCommands.h"
#include "geometry/Convert.h"
#include "model/derived/Surfaces.h"
#include "model/products/Grout.h"
#include "model/tiling/RegionPlace.h"
#include "model/tiling/Tilings.h"

namespace tessor {
namespace {

// The defaults are the room before a correction. A case names just the measure that differs, and a
// room built from the result shows what the correction should lead to.
struct Measures {
  float Width = 3050, Height = 2400, Thickness = 150, Knee = 1000, Degrees = 45, BlockHeight = 900;
};

// A rectangular room with a slope and a block. All tiles start in the corner nearest to the origin. A door and a window
// at the end of their wall are made last: floor and wall go on into them, but the tiles still start in the corners.
struct TiledRoom : RoomStage {
  explicit TiledRoom(const Measures& m) : RoomStage(New<tessor::Room>(Distance::FromMM(m.Height))) {
    AddWalls({{0, 0}, {m.Width, 0}, {m.Width, 3750}, {0, 3750}});
    Edit(New<SetWallParametersCommand>(Room->Walls[0], Mm(m.Width, 0), Distance::FromMM(m.Thickness), *Room));
    // The knee is counted from the floor and AddSlope takes what is above it: 2400 - 1000 = 1400.
    // So in a room of 2470 the slope still begins at 1000.
    Slope = AddSlope(Room->Walls[0], m.Height - m.Knee, m.Degrees);
    Block = AddBlock({1500, 2500}, {800, 500, m.BlockHeight});
    // Count, Starts and Regions go through the faces in this order, so the results of two rooms
    // can be compared by index. The ceiling isn't among them; a test that needs it adds it.
    Faces = {Slope->FrontFace, Room->Floor->Face, Block->Faces[0], Block->Faces[1]};
    for (const Ref<Wall>& wall : Room->Walls) Faces.push_back(wall->FrontFace);
    for (const Ref<ConstructionFace>& face : Faces) Cover(face);
    AddAperture(Room->Walls[3], {900, 2000}, 1500, 0);
    AddAperture(Room->Walls[3], {400, 300}, 3350, 400);
  }

  void Cover(const Ref<ConstructionFace>& face) {
    NoSelection selection;
    const Ref<SurfaceRegion> bare = face->BackgroundRegion;
    const auto tiles = New<TiledSurfaceRegion>(bare->OriginalArea, bare->Transform, MakeSchema(300, 200, 3),
                                               GroutFactory::GetDefaultGrout());
    // The new region goes onto the face first, as its FinalArea is read next to find the corners.
    Edit(New<ReplaceRegionCommand>(selection, bare, tiles, face, true));
    const Geom2D::Rectangle2D bounds = tiles->FinalArea.GetBounds();
    // Measures from the origin of the room and not of the face, as each face has its own
    // directions. The multipliers lead from the center to a corner: with -1 and a width of 3050,
    // that is 1525 back.
    const auto distance = [&](KeyPoint corner) {
      const Float2 side = GetMultipliers(corner);
      const Float2 place(float(bounds.CenterX() + side.X * bounds.Width / 2),
                         float(bounds.CenterY() + side.Y * bounds.Height / 2));
      return face->CoordinateSpace->ToGlobalSpace(place).Length();
    };
    constexpr std::array corners{KeyPoint::TopLeft, KeyPoint::TopRight, KeyPoint::BottomRight, KeyPoint::BottomLeft};
    // If two corners are equally near, the first in the list is taken, so the order of the list
    // matters.
    const KeyPoint nearest = *std::ranges::min_element(corners, {}, distance);
    Edit(New<SetRegionOffsetPointCommand>(face, tiles, GetStartAtKeyPoint(*tiles, nearest)));
  }

  // Only makes the command, so that the caller can run it by Edit.
  Ref<CommandBase> SetBlockHeight(float height) const {
    BoxObjectPositionInfo box = *Block->Position;
    box.Scale.Z = Distance::FromMM(height);
    // The location is the middle of the block, so it has to follow the height to keep the block on
    // the floor: 475 for 950.
    box.Location.Z = box.Scale.Z / 2;
    return New<MuralMoveResizeCommand>(*Room, Block, box);
  }

  // The pieces on each face, and how many of them are whole.
  std::vector<std::pair<size_t, int>> Count() const {
    std::vector<std::pair<size_t, int>> counts;
    for (const Ref<ConstructionFace>& face : Faces) {
      const auto tiles = As<TiledSurfaceRegion>(face->BackgroundRegion);
      // The start point alone doesn't tell which tiles are cut, so the tiles are really laid
      // within the outline of the region.
      const TilingPlace place = GetTilingPlace(*tiles);
      const TileList pieces = tiles->TilingSchema->CalculateTiles(*tiles->TilingSchema->Tiles()[0], place.Outline,
                                                                  place.Rotation.ToRadians(), place.StartingPointOffset,
                                                                  place.Position, false);
      // A whole tile has 60,000 mm²; the 1 less forgives rounding.
      const auto isWhole = [](const SingleTile& piece) { return piece.Tile().CalculateArea() > 300 * 200 - 1; };
      counts.emplace_back(pieces->size(), int(std::ranges::count_if(*pieces, isWhole)));
    }
    return counts;
  }
  std::vector<Distance2> Starts() const {
    std::vector<Distance2> starts;
    for (const Ref<SurfaceRegion>& region : Regions()) starts.push_back(region->StartingPointOffset);
    return starts;
  }
  // The background of each face comes before the areas on it. An area that is added shifts the
  // index of all regions after it, so only rooms with the same areas can be compared.
  std::vector<Ref<SurfaceRegion>> Regions() const {
    std::vector<Ref<SurfaceRegion>> regions;
    for (const Ref<ConstructionFace>& face : Faces) {
      regions.push_back(face->BackgroundRegion);
      for (const Ref<SurfaceRegion>& area : face->Regions()) regions.push_back(area);
    }
    return regions;
  }
  // Lets the planner forget what it does in a file that is opened again.
  void Forget() {
    // The StartingPointOffset stays, so the tiles lie as before and only the memory of why they
    // lie there is gone.
    for (const Ref<SurfaceRegion>& region : Regions()) region->Start.reset();
    Rebuild();
  }

  Ref<RoofBevel> Slope;
  Ref<Mural> Block;
  std::vector<Ref<ConstructionFace>> Faces;
};

TEST(TileStarts, StayAtTheirEdgesWhenTheRoomIsCorrected) {
  struct Case {
    const char* Name;
    Measures After;
    // A function and not a finished command, as the command needs the walls, slope or block of a
    // room that is made only when the case runs.
    std::function<Ref<CommandBase>(TiledRoom&)> Correct;
  };
  const Case cases[] = {
      {"higher walls",
       {.Height = 2470},
       [](TiledRoom& r) { return New<SetWallHeightCommand>(*r.Room, Distance::FromMM(2470)); }},
      {"lower walls",
       {.Height = 2350},
       [](TiledRoom& r) { return New<SetWallHeightCommand>(*r.Room, Distance::FromMM(2350)); }},
      {"wider room", {.Width = 3060}, [](TiledRoom& r) { return r.Correct(1, Mm(3060, 0), Mm(3060, 3750)); }},
      {"thicker wall",
       {.Thickness = 310},
       [](TiledRoom& r) {
         return New<SetWallParametersCommand>(r.Room->Walls[0], Mm(3050, 0), Distance::FromMM(310), *r.Room);
       }},
      {"higher slope",
       {.Knee = 1050},
       [](TiledRoom& r) { return New<SetRoofBevelMountingHeightCommand>(*r.Room, r.Slope, Distance::FromMM(1050)); }},
      {"steeper slope",
       {.Degrees = 47},
       [](TiledRoom& r) { return New<SetRoofBevelAngleCommand>(*r.Room, r.Slope, Angle::FromDegrees(47)); }},
      {"higher block", {.BlockHeight = 950}, [](TiledRoom& r) { return r.SetBlockHeight(950); }},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.Name);
    TiledRoom room({});
    const auto before = room.Starts();
    room.Edit(c.Correct(room));
    // The pieces of each face, whole and in all, must be the same as if the room had been built
    // with the right measures at once.
    EXPECT_EQ(room.Count(), TiledRoom(c.After).Count());
    room.Undo();
    // Compared without a tolerance: an undo has to bring back the very same values.
    EXPECT_EQ(room.Starts(), before);
  }
}

TEST(TileStarts, StayWholeAcrossTheDoorwayInWhichTheFloorWasStarted) {
  TiledRoom room({});
  const Ref<Wall> opposite = room.Room->Walls[1], wall = room.Room->Walls[3];  // from (0, 3750) to (0, 0)
  // The first door lies from 1500 to 2400 along the wall, which is Y = 2250 to 1350. This one lies
  // beside it, from 200 to 1100.
  const Ref<Aperture> door = room.Room->Apertures[0], other = room.AddAperture(wall, {900, 2000}, 200, 0);
  const Ref<ConstructionFace> floor = room.Room->Floor->Face;
  const Ref<SurfaceRegion> tiles = floor->BackgroundRegion;
  const auto getStart = [&] { return GetStartOnFace(*tiles); };

  room.Count();  // lays the tiles, and so finds the start points that are offered
  for (const auto& point : GetSchema(*tiles)->GetTilingKeyPointParameters()) {
    const Point2D place(point.WorldSpaceStartingPoint.ToMM());
    // Takes a start point in the first doorway: near the wall or beyond it in X, and between the
    // sides of the door in Y. If several fit, the last one stays.
    if (place.X < 10 && place.Y > 1350 && place.Y < 2250)
      room.Edit(
          New<SetRegionOffsetPointCommand>(floor, tiles, GetTilingPlace(*tiles).StartingAt(place).StartingPointOffset));
  }
  // The start point is the middle of a tile. The doorway ends at -150, and half a tile of 300
  // further on is 0.
  ASSERT_NEAR(getStart().X, -150 + 150, 0.1) << "a whole tile at the outer end of the doorway";

  const auto shift = [&](const Ref<Aperture>& opening, float to) {
    // The distance along the wall belongs to the binding between opening and wall, so that is
    // looked up first.
    const Ref<Binding> binding = BindingExtensions::TryGetParentBinding(*opening, *room.Room);
    return New<SetApertureRelativeDistanceCommand>(binding, Mm(to, 0));
  };
  const CoordinateSpace2d& across = *opposite->FrontFace->CoordinateSpace;
  const CoordinateSpace2d place(across.ToGlobalSpace({1500, 400}), across.DirectionY, across.DirectionX);
  // All these commands are made before the first one runs. That works because each case is undone
  // before the next, so each command meets the room it was made for.
  const struct {
    const char* Name;
    Ref<CommandBase> Change;
    // How far the start should go. Across the room it keeps to the outer end of the doorway: when
    // the wall has 250, that end goes from -150 to -250, so by -100. Along the wall it goes with
    // the middle of the floor: 3950 instead of 3750 moves that by 100.
    Vector2D Move;
  } cases[] = {
      {"the door leads through the opposite wall",
       New<ApertureMoveResizeCommand>(*room.Room, door, opposite, ApertureEditInfo{door->Scale, place},
                                      opposite->FrontFace),
       {0, 0}},
      {"the opposite wall is corrected", room.Correct(1, Mm(3250, 0), Mm(3250, 3750)), {0, 0}},
      {"the wall of the door is corrected", room.Correct(3, Mm(-200, 3750), Mm(-200, 0)), {-200, 0}},
      {"that wall gets thicker",
       New<SetWallParametersCommand>(wall, Mm(0, 0), Distance::FromMM(250), *room.Room),
       {-100, 0}},
      {"the wall beside is corrected", room.Correct(2, Mm(3000, 3950), Mm(0, 3950)), {0, 100}},
      {"the door is moved along", shift(door, 1300), {0, 0}},
      {"the other door is moved along", shift(other, 300), {0, 0}},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.Name);
    const Point2D before = getStart();
    room.Edit(c.Change);
    EXPECT_NEAR(getStart().X - before.X, c.Move.X, 0.1);
    EXPECT_NEAR(getStart().Y - before.Y, c.Move.Y, 0.1);
    room.Undo();
    EXPECT_EQ(getStart(), before);
  }
}

TEST(TileStarts, ComeBackWithTheWallsThatWereDeleted) {
  TiledRoom room({});
  const Ref<ConstructionFace> floor = room.Room->Floor->Face;
  // Away from all edges, so that the start can't be found again from a corner alone.
  room.Edit(New<SetRegionOffsetPointCommand>(floor, floor->BackgroundRegion, Mm(40, 70)));
  std::vector<std::vector<Distance2>> before;
  for (int i = 0; i < 3; i++) {
    // Faces still lists the fronts of deleted walls, so each of these lists has the same length.
    before.push_back(room.Starts());
    room.Edit(New<DeleteWallCommand>(*room.Room, room.Room->Walls.back()));
  }
  // The last state comes back first, so the list is compared and emptied from its end.
  for (; !before.empty(); before.pop_back()) {
    room.Undo();
    EXPECT_EQ(room.Starts(), before.back()) << before.size();
  }
}

// The block gets its first size back, but half of it is in the wall then, so that its tiles don't start at an edge.
TEST(TileStarts, ComeBackWithEachFormerSurface) {
  TiledRoom room({});
  room.Edit(room.SetBlockHeight(950));
  const auto before = room.Starts();
  BoxObjectPositionInfo box = *room.Block->Position;
  box.Scale.Z = Distance::FromMM(900);
  // The block is 800 wide, so around X = 0 it reaches from -400 to 400. Z is half its height,
  // which keeps it on the floor.
  box.Location = Distance3::FromMM(0, 2500, 450);
  room.Edit(New<MuralMoveResizeCommand>(*room.Room, room.Block, box));
  room.Undo();
  EXPECT_EQ(room.Starts(), before);
}

TEST(TileStarts, GoWithTheTilesOfTheFloorAwayFromTheEdges) {
  TiledRoom room({});
  // Gives the origin of the tile pattern in the room, as offsets on floor and walls are counted in
  // different directions and can't be compared directly.
  const auto getStart = [&](const Ref<ConstructionFace>& face) {
    const Point2D start = PatternToFace(GetTilingPlace(*face->BackgroundRegion), {}).Transform(Point2D());
    return face->CoordinateSpace->ToGlobalSpace(Geom2D::Convert::Cast(start));
  };
  const Ref<ConstructionFace> floor = room.Room->Floor->Face;
  const std::array walls{room.Room->Walls[0]->FrontFace, room.Room->Walls[2]->FrontFace};
  for (const Ref<ConstructionFace>& face : {floor, walls[0], walls[1]}) {
    const Ref<SurfaceRegion> tiles = face->BackgroundRegion;
    // The same way in the room for all three, so that the joints of the walls still meet those of
    // the floor.
    const float along = face == walls[1] ? -70 : 70;  // that wall runs the other way
    room.Edit(New<SetRegionOffsetPointCommand>(face, tiles, tiles->StartingPointOffset + Mm(along, 50)));
  }
  const auto getWay = [&](const Ref<ConstructionFace>& wall) {  // from a joint of the floor to one of the wall
    return Float2(getStart(wall).X - getStart(floor).X, getStart(wall).Z);
  };
  const std::array before{getWay(walls[0]), getWay(walls[1])};
  // The widths follow each other without an undo, so errors would add up. The last one is the
  // first width again.
  for (const float width : {3060.0f, 2900.0f, 3050.0f}) {
    room.Edit(room.Correct(1, Mm(width, 0), Mm(width, 3750)));
    for (size_t i = 0; i < walls.size(); i++)
      EXPECT_TRUE(getWay(walls[i]).EpsilonEquals(before[i], 0.01f)) << width << " " << i;
  }

  // If the floor is laid anew, the walls keep their tiles.
  const Distance2 start = walls[0]->BackgroundRegion->StartingPointOffset;
  // 30 is no multiple of 303, so the joints of floor and walls part here.
  room.Edit(New<SetRegionOffsetPointCommand>(floor, floor->BackgroundRegion,
                                             floor->BackgroundRegion->StartingPointOffset + Mm(30, 0)));
  EXPECT_EQ(walls[0]->BackgroundRegion->StartingPointOffset, start);

  // Its joints don't meet those of the floor any more, so its tiles go with its middle now.
  room.Edit(room.Correct(1, Mm(3250, 0), Mm(3250, 3750)));
  // The offset is counted from the middle, so tiles that go with the middle keep it although the
  // wall is 200 longer.
  EXPECT_NEAR(walls[0]->BackgroundRegion->StartingPointOffset.X.ToMM(), start.X.ToMM(), 0.01);
}

TEST(TileStarts, StayAtTheEdgesOfAnAreaThatIsResized) {
  TiledRoom room({});
  NoSelection selection;
  const Ref<ConstructionFace> wall = room.Room->Walls[1]->FrontFace;
  const auto placement = AffineTransform::CreateTransform(1000, 700, 0, {1500, 1200});
  const auto area = New<TiledSurfaceRegion>(Area(1000, 850, 1000, 700), placement, MakeSchema(300, 200, 3),
                                            GroutFactory::GetDefaultGrout());
  room.Edit(New<CreateRegionCommand>(selection, area, wall, false));
  // Where the tiles start before the area is resized; the undo below has to bring back exactly
  // this.
  const Distance2 corner = GetStartAtKeyPoint(*area, KeyPoint::BottomLeft);
  room.Edit(New<SetRegionOffsetPointCommand>(wall, area, corner));

  // The area becomes 1050 by 630 and its middle moves by 20 and 30, so all four edges move and the
  // offset has to be found anew.
  room.Edit(New<RegionEditCommand>(wall, area, AffineTransform::CreateTransform(1.05, 0.9, 0, {20, 30})));
  EXPECT_TRUE(area->StartingPointOffset.EpsilonEquals(GetStartAtKeyPoint(*area, KeyPoint::BottomLeft),
                                                      Distance::FromMM(0.01f)));
  room.Undo();
  EXPECT_EQ(area->StartingPointOffset, corner);

  room.Edit(New<SetRegionOffsetPointCommand>(wall, area, Distance2()));
  // A move without resizing. The offset must stay exactly zero, so it can't be worked out from
  // places in the room and back.
  room.Edit(New<RegionEditCommand>(wall, area, AffineTransform::CreateTransform(1, 1, 0, {33.3, -20.7})));
  EXPECT_EQ(area->StartingPointOffset, Distance2()) << "tiles go with their area, without rounding noise";

  // Three tiles fit exactly, so there are whole ones at both edges, and the left edge stays.
  room.Edit(New<RegionEditCommand>(wall, area, AffineTransform::CreateTransform(0.906, 1, 0, {0, 0})));
  // 0.906 made the area 906 wide, which is three tiles of 300 and two joints of 3.
  room.Edit(New<SetRegionOffsetPointCommand>(wall, area, GetStartAtKeyPoint(*area, KeyPoint::BottomLeft)));
  // The width grows by 100 to 1006, 50 at each side, and the move by 50 puts the left edge back
  // where it was. Only the right edge goes.
  room.Edit(New<RegionEditCommand>(wall, area, AffineTransform::CreateTransform(1006 / 906.0, 1, 0, {50, 0})));
  EXPECT_TRUE(area->StartingPointOffset.EpsilonEquals(GetStartAtKeyPoint(*area, KeyPoint::BottomLeft),
                                                      Distance::FromMM(0.01f)));
}

// Beside the next wall, the side of a window is laid as one with it. It must not matter then whether the planner still
// knows the former places of the tiles, as it doesn't in a file that was opened again.
TEST(TileStarts, AreTheirOwnAgainWhenAWindowLeavesACorner) {
  for (const bool isOpenedAgain : {false, true}) {
    TiledRoom room({});
    const Ref<Wall> wall = room.Room->Walls[2];
    const Ref<Aperture> window = room.AddAperture(wall, {600, 800}, 1000, 900);
    // Kept from before the first move, so moveAlong counts from the first place of the window and
    // not from the present one.
    const CoordinateSpace2d place = window->FrontHalfCoordinateSpace();
    const auto moveAlong = [&](float distance) {
      CoordinateSpace2d moved = place;
      moved.OriginNative = moved.OriginNative + wall->FrontFace->CoordinateSpace->DirectionX * distance;
      room.Edit(New<ApertureMoveResizeCommand>(*room.Room, window, wall, ApertureEditInfo{window->Scale, moved},
                                               wall->FrontFace));
    };
    std::vector<Ref<ConstructionFace>> sides = window->FrontHalf->AllFaces();
    // These sides don't get into Faces, so Forget would pass them over; that is why their memory
    // is cleared by hand below.
    for (const Ref<ConstructionFace>& side : sides) room.Cover(side);
    std::vector<Distance2> before;
    for (const Ref<ConstructionFace>& side : sides) before.push_back(side->BackgroundRegion->StartingPointOffset);

    // The window is 600 wide and 1000 from the start of a wall of 3050, so 1450 further it ends at
    // the corner, where its side is in line with wall 3.
    moveAlong(3050 - 600 - 1000);
    EXPECT_EQ(Surfaces::GetSurface(*room.Room, room.Room->Walls[3]->FrontFace).size(), 2)
        << "with a side of the window";
    if (isOpenedAgain)
      for (const Ref<ConstructionFace>& side : sides) side->BackgroundRegion->Start.reset();
    // Done in both runs, so that they differ in nothing but the cleared memory.
    room.Rebuild();
    // Now it lies from 1500 to 2100, clear of both corners, and each side must have the offset it
    // was first laid with.
    moveAlong(500);
    for (size_t i = 0; i < sides.size(); i++)
      EXPECT_EQ(sides[i]->BackgroundRegion->StartingPointOffset, before[i]) << i << isOpenedAgain;
  }
}

TEST(TileStarts, GoTheSameWayInARoomThatIsOpenedAgain) {
  struct Case {
    const char* Name;
    std::function<void(TiledRoom&)> Prepare;
  };
  const auto widen = [](TiledRoom& r, float width) { r.Edit(r.Correct(1, Mm(width, 0), Mm(width, 3750))); };
  const Case cases[] = {
      {"tiles that were turned, and left the joints of the floor so",
       [](TiledRoom& r) {
         const Ref<ConstructionFace> wall = r.Room->Walls[2]->FrontFace;
         const auto tiles = As<TiledSurfaceRegion>(wall->BackgroundRegion);
         // 303 is one tile and its joint, so the tiles lie as before but start from another one.
         // The turn after it then takes them off the joints of the floor.
         r.Edit(New<SetRegionOffsetPointCommand>(wall, tiles, tiles->StartingPointOffset - Mm(303, 0)));
         r.Edit(New<SetTilingRegionAngleCommand>(wall, tiles, Angle::FromDegrees(50)));
       }},
      {"tiles of a ceiling whose corner is behind a slope now",
       [](TiledRoom& r) {
         // Added to Faces first, so that Starts and Forget take in the ceiling too.
         r.Faces.push_back(r.Room->Ceiling->Face);
         r.Cover(r.Faces.back());
         // At 45 degrees a slope that begins 1250 below the ceiling also cuts 1250 off it, and
         // with that the corner at the origin from which its tiles start.
         r.AddSlope(r.Room->Walls[3], 1250, 45);
       }},
      {"a turned area whose floor was laid anew",
       [&](TiledRoom& r) {
         const Ref<ConstructionFace> wall = r.Room->Walls[2]->FrontFace, floor = r.Room->Floor->Face;
         widen(r, 3100);
         NoSelection selection;
         const auto placement = AffineTransform::CreateTransform(900, 600, 0.5, {1500, 1200});
         // The outline of a turned area can't be given by its corner and size, so the unit square
         // is put through the same transform as the tiles.
         const auto area = New<TiledSurfaceRegion>(Area(-0.5, -0.5, 1, 1).Transform(placement), placement,
                                                   MakeSchema(300, 200, 3), GroutFactory::GetDefaultGrout());
         r.Edit(New<CreateRegionCommand>(selection, area, wall, false));
         r.Edit(New<SetRegionOffsetPointCommand>(floor, floor->BackgroundRegion, Mm(40, 70)));
       }},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.Name);
    // Both rooms go through the same steps, and only the second one forgets. What it finds out
    // from the tiles as they lie must lead to the same starts as what the first one remembers.
    TiledRoom room({}), openedAgain({});
    c.Prepare(room);
    c.Prepare(openedAgain);
    openedAgain.Forget();
    for (TiledRoom* edited : {&room, &openedAgain}) {
      // Two corrections in a row, as the second one builds on what the planner has noted at the
      // first.
      edited->Edit(New<SetWallHeightCommand>(*edited->Room, Distance::FromMM(2470)));
      widen(*edited, 3300);
    }
    const std::vector<Distance2> starts = room.Starts(), others = openedAgain.Starts();
    for (size_t i = 0; i < starts.size(); i++)
      EXPECT_TRUE(starts[i].EpsilonEquals(others[i], Distance::FromMM(0.1f)))
          << i << ": " << starts[i].X.ToMM() << " " << starts[i].Y.ToMM() << ", " << others[i].X.ToMM() << " "
          << others[i].Y.ToMM();
  }
}

// A measured room is seldom quite square, and often becomes so by a correction.
TEST(TileStarts, GoOnWithTheJointsOfTheFloorAlongAWallThatLeans) {
  RoomStage room;
  room.AddWalls({{0, 0}, {3000, 0}, {3000, 3600}, {0, 3600}});
  const Ref<ConstructionFace> floor = room.Room->Floor->Face, wall = room.Room->Walls[2]->FrontFace;
  NoSelection selection;
  const auto cover = [&](const Ref<ConstructionFace>& face) {
    const Ref<SurfaceRegion> bare = face->BackgroundRegion;
    const auto tiles = New<TiledSurfaceRegion>(bare->OriginalArea, bare->Transform, MakeSchema(300, 200, 3),
                                               GroutFactory::GetDefaultGrout());
    room.Edit(New<ReplaceRegionCommand>(selection, bare, tiles, face, true));
    // Lets the command choose the start, unlike the Cover of TiledRoom, which sets it to a corner.
    room.Edit(New<OptimizeTilingCommand>(tiles, face, *room.Room));
    room.Rebuild();
  };
  const auto getPlaceInRoom = [](const ConstructionFace& face) {
    return face.CoordinateSpace->ToGlobalSpace(Geom2D::Convert::Cast(GetStartOnFace(*face.BackgroundRegion)));
  };
  // How far the columns of the wall are beside those of the floor.
  const auto getMiss = [&] { return std::remainder(getPlaceInRoom(*wall).X - getPlaceInRoom(*floor).X, 303); };
  // The floor has to come first, as the wall takes its joints from it.
  cover(floor);
  cover(wall);
  EXPECT_NEAR(getMiss(), 0, 0.1);
  // The wall now leans by 120 over 3000. A step of 303 along it is only 302.76 in X, so the joints
  // can't all meet exactly and the limit is 0.5 instead of 0.1.
  room.Edit(room.Correct(2, Mm(3000, 3660), Mm(0, 3540)));
  EXPECT_NEAR(getMiss(), 0, 0.5) << "in the corrected room";
  cover(wall);
  EXPECT_NEAR(getMiss(), 0, 0.5) << "laid anew";

  const Ref<ConstructionFace> slope = room.AddSlope(room.Room->Walls[2], 1250, 45)->FrontFace;
  cover(slope);
  const Float3 apart = getPlaceInRoom(*slope) - getPlaceInRoom(*wall);
  // Measured along the wall and not in X, as the wall leans.
  EXPECT_NEAR(std::remainder(Float3::Dot(apart, wall->CoordinateSpace->DirectionX), 303), 0, 0.5) << "on the slope";
  // Both are laid again, so that the joints meet before the floor is turned.
  cover(floor);
  cover(wall);
  const Float3 before = getPlaceInRoom(*wall);
  room.Edit(
      New<SetTilingRegionAngleCommand>(floor, As<TiledSurfaceRegion>(floor->BackgroundRegion), Angle::FromDegrees(45)));
  // The place in the room is compared and not the miss, as a floor at 45 degrees has no columns
  // that the wall could meet.
  EXPECT_NEAR((getPlaceInRoom(*wall) - before).Length(), 0, 0.1) << "beside a floor that is turned";
}

}  // namespace
}  // namespace tessor
