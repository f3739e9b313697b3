/*
 * Draws tiled or bare areas on the walls of a room, edits the room and checks which sides of the
 * areas go along and which stay. FurnishedRoom has a wall with a door and a shaft: Draw() puts an
 * area on it by its sides, methods such as SetLength() make a command, Edit() applies it, and
 * Read() turns the result back into sides. What an area touched when it was drawn and where it has
 * been both matter, so the order of drawing, placing blocks and editing is part of what a test
 * means. Many tests also undo their edits and expect the former place.
 */
#include "commands/updates/DrawnAreas.h"

#include "commands/NoSelection.h"
#include "commands/RoomStage.h"
#include "commands/core/EditInfos.h"
#include "commands/coverings/RegionCommands.h"
#include "commands/coverings/TilingHelper.h"
#include "commands/elements/BoxCommands.h"
#include "commands/elements/DeleteCommands.h"
#include "commands/updates/TileStarts.h"
#include "commands/walls/MoveWallsCommand.h"
#include "commands/walls/WallCommands.h"
#include "geometry/Convert.h"
#include "model/products/Grout.h"
#include "model/tiling/Tilings.h"

namespace tessor {
namespace {

// The left, right, lower and upper side of an area, in whole millimetres from the start of its wall and from the floor.
using Sides = std::array<int, 4>;

// Middle and size are in the face's own coordinates, where y on a wall counts down from the
// ceiling. In a room 2500 high, a middle at y = 1900 and a height of 1200 make an area that stands
// on the floor.
Ref<SurfaceRegion> DrawBare(RoomStage& room, const Ref<ConstructionFace>& face, const Point2D& middle,
                            const Point2D& size) {
  // A unit square around the origin is scaled and shifted into place, so the transform holds the
  // size and the middle of the area. Tests read them back with Transform.Width() and OffsetX().
  const auto placement = AffineTransform::CreateTransform(size.X, size.Y, 0, {middle.X, middle.Y});
  const auto area = New<EmptyRegion>(Area(-0.5, -0.5, 1, 1).Transform(placement), placement);
  NoSelection selection;
  room.Edit(New<CreateRegionCommand>(selection, area, face, false));
  return area;
}

// A rectangular room. The first wall has a door from 1000 to 1800, 2000 high, and a shaft stands at its end.
struct FurnishedRoom : RoomStage {
  // Blocks are given by their middle, so the shaft spans 3700 to 4000 and, being as high as the
  // room, hides the end of the wall. The door is given by its start along the wall.
  FurnishedRoom() {
    AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
    Door = AddAperture(Wall(), {800, 2000}, 1000, 0);
    Shaft = AddBlock({3850, 150}, {300, 300, 2500});
  }

  // The type needs its qualified name because this method hides it within the struct.
  const Ref<tessor::Wall>& Wall() const { return Room->Walls[0]; }
  const ConstructionFace& Face() const { return *Wall()->FrontFace; }

  Ref<SurfaceRegion> Draw(const Sides& sides) {
    const auto [left, right, low, high] = sides;
    const Float2 size(float(right - left), float(high - low));
    // The sides are x and z in the room, which works because this wall runs along the x axis.
    // Projecting the middle is enough, since lengths are the same on the face.
    const Float2 middle = Face().CoordinateSpace->Project(Float3(float(left) + size.X / 2, 0, float(low) + size.Y / 2));
    const auto placement = AffineTransform::CreateTransform(size.X, size.Y, 0, {middle.X, middle.Y});
    const auto area = New<TiledSurfaceRegion>(Area(-0.5, -0.5, 1, 1).Transform(placement), placement,
                                              MakeSchema(300, 200, 3), GroutFactory::GetDefaultGrout());
    NoSelection selection;
    Edit(New<CreateRegionCommand>(selection, area, Wall()->FrontFace, false));
    return area;
  }
  // Exchanges the bare background directly, unlike Cover(), which asks the planner where the tiles
  // start. Areas that are drawn later lie on these tiles.
  void Tile() {
    NoSelection selection;
    const Ref<SurfaceRegion> bare = Face().BackgroundRegion;
    const auto tiles = New<TiledSurfaceRegion>(bare->OriginalArea, bare->Transform, MakeSchema(200, 100),
                                               GroutFactory::GetDefaultGrout());
    Edit(New<ReplaceRegionCommand>(selection, bare, tiles, Wall()->FrontFace, true));
  }
  // Lays tiles where the planner lets them start.
  Ref<TiledSurfaceRegion> Cover(const Ref<ConstructionFace>& face, const Ref<SurfaceRegion>& region,
                                const Ref<ITilingSchema>& schema) {
    NoSelection selection;
    const auto tiles =
        New<TiledSurfaceRegion>(region->OriginalArea, region->Transform, schema, GroutFactory::GetDefaultGrout());
    Edit(TilingHelper::CreateCoverCommand(selection, *Room, face, region, tiles));
    return tiles;
  }
  // Draws the area, deletes its tiles so that a bare region is left, and lets Cover() lay the
  // wanted ones there. The bare region is expected to be the last one of the face. This makes
  // three edits, which counts when a test undoes them.
  Ref<TiledSurfaceRegion> Lay(const Sides& sides, const Ref<ITilingSchema>& schema) {
    const Ref<ConstructionFace> face = Wall()->FrontFace;
    Edit(New<DeleteRegionCommand>(face, Draw(sides), false));
    return Cover(face, face->Regions().back(), schema);
  }
  // Gives what still shows of the area, so a side can be the edge of something that covers it.
  // Tests that need the uncut sides read OriginalArea instead.
  Sides Read(const SurfaceRegion& area) const {
    const auto bounds = area.FinalArea.GetBounds();
    const auto get = [&](double x, double y) {
      return Face().CoordinateSpace->ToGlobalSpace(Float2(float(x), float(y)));
    };
    const Float3 a = get(bounds.MinX(), bounds.MinY()), b = get(bounds.MaxX(), bounds.MaxY());
    const auto round = [](float length) { return int(std::lround(length)); };
    // Minimum and maximum are taken anew in the room, because y on the face runs against z.
    return {round(std::min(a.X, b.X)), round(std::max(a.X, b.X)), round(std::min(a.Z, b.Z)), round(std::max(a.Z, b.Z))};
  }

  // Like the methods below, this makes a command and changes nothing until Edit() gets it. Wall 1
  // stands at the end of the first wall, so the wall grows or shrinks there while its start stays
  // at 0.
  Ref<CommandBase> SetLength(float length) const { return Correct(1, Mm(length, 0), Mm(length, 3000)); }
  Ref<CommandBase> SetHeight(float height) const { return New<SetWallHeightCommand>(*Room, Distance::FromMM(height)); }
  // Counts from where the shaft stands at the time of the call: -50 and then 50 bring it back,
  // provided that the first command was applied in between.
  Ref<CommandBase> MoveShaft(float by) const {
    BoxObjectPositionInfo box = *Shaft->Position;
    box.Location.X += Distance::FromMM(by);
    return New<MuralMoveResizeCommand>(*Room, Shaft, box);
  }

  // As the planner finds the room in a file, which doesn't tell at what areas were put.
  void OpenAgain(const std::vector<Ref<SurfaceRegion>>& areas) {
    // Without these, an area can't return to a place that it had before.
    for (const Ref<SurfaceRegion>& area : areas) area->FormerPlaces.clear();
    Room->Floor->Face->CoordinateSpace.reset();
    Rebuild();
  }

  // The origin of the door is at its top, so its z and its height get the same value, which keeps
  // its foot on the floor.
  Ref<CommandBase> SetDoorHeight(float height) const {
    CoordinateSpace2d place = Door->FrontHalfCoordinateSpace();
    place.OriginNative.Z = height;
    const ApertureEditInfo door{Distance3(Door->Scale.XY(), Distance::FromMM(height)), place};
    return New<ApertureMoveResizeCommand>(*Room, Door, Wall(), door, Wall()->FrontFace);
  }

  Ref<Aperture> Door;
  Ref<Mural> Shaft;
};

TEST(DrawnAreas, StayAtTheEdgesOfTheirSurface) {
  // Correct gets the room as a parameter because each case builds its own, and the command has to
  // be made for that one.
  struct Case {
    const char* Name;
    Sides Drawn;
    std::function<Ref<CommandBase>(const FurnishedRoom&)> Correct;
    Sides After;
  };
  const auto longer = [](const FurnishedRoom& r) { return r.SetLength(4090); };
  const auto higher = [](const FurnishedRoom& r) { return r.SetHeight(2570); };
  // A side moves when the edit moves what it lies at: 4000 at the corner goes to 4090, 2500 at the
  // ceiling to 2570, 3700 at the shaft to 3650. The side at 3500 touches nothing and stays. A
  // shaft that goes 1000 away counts as put elsewhere, so the area doesn't follow it to 2700.
  const Case cases[] = {
      {"to the corner behind the shaft", {1800, 4000, 0, 1200}, longer, {1800, 4090, 0, 1200}},
      {"beside the corner", {2000, 3500, 0, 1200}, longer, {2000, 3500, 0, 1200}},
      {"up to the ceiling", {1800, 3500, 1200, 2500}, higher, {1800, 3500, 1200, 2570}},
      {"up to a height", {1800, 3500, 0, 1200}, higher, {1800, 3500, 0, 1200}},
      {"as high as the door beside it, as all around the room",
       {1800, 3500, 0, 2000},
       [](const FurnishedRoom& r) { return r.SetDoorHeight(2100); },
       {1800, 3500, 0, 2000}},
      {"up to a shaft that is moved",
       {1800, 3700, 0, 1200},
       [](const FurnishedRoom& r) { return r.MoveShaft(-50); },
       {1800, 3650, 0, 1200}},
      {"up to a shaft that is put elsewhere",
       {1800, 3700, 0, 1200},
       [](const FurnishedRoom& r) { return r.MoveShaft(-1000); },
       {1800, 3700, 0, 1200}},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.Name);
    FurnishedRoom room;
    const Ref<SurfaceRegion> area = room.Draw(c.Drawn);
    // Read back instead of taken from c.Drawn, since an area drawn to 4000 lies partly behind the
    // shaft.
    const Sides drawn = room.Read(*area);
    room.Edit(c.Correct(room));
    EXPECT_EQ(room.Read(*area), c.After);
    room.Undo();
    EXPECT_EQ(room.Read(*area), drawn);
  }
}

TEST(DrawnAreas, KeepTheWidthOfBorders) {
  struct Case {
    const char* Name;
    std::vector<Sides> Drawn, After;
  };
  // The first row is 203 high and moves as a whole, by 90 with the corner and by 70 with the
  // ceiling. In the second case the border keeps its 100 and the area below takes up the 70. In
  // the last one the strip beside the shower is just as narrow as a border, but its left side
  // stays at the shower's edge, so it is widened from 100 to 190.
  const Case cases[] = {
      {"a row of large tiles below the ceiling", {{1800, 4000, 2297, 2500}}, {{1890, 4090, 2367, 2570}}},
      {"below the ceiling, above other tiles",
       {{1800, 4000, 0, 2400}, {1800, 4000, 2400, 2500}},
       {{1800, 4090, 0, 2470}, {1800, 4090, 2470, 2570}}},
      {"in a corner", {{3900, 4000, 0, 1200}}, {{3990, 4090, 0, 1200}}},
      {"what a shower leaves is none",
       {{1800, 3900, 0, 2500}, {3900, 4000, 0, 1200}},
       {{1800, 3900, 0, 2570}, {3900, 4090, 0, 1200}}},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.Name);
    FurnishedRoom room;
    // Without the shaft the areas reach the corner itself, and Read() shows their whole width.
    room.Edit(MuralDeleteCommandMaker::CreateMuralDeleteCommand(room.Shaft, *room.Room));
    std::vector<Ref<SurfaceRegion>> areas;
    for (const Sides& sides : c.Drawn) areas.push_back(room.Draw(sides));
    room.Edit(room.SetLength(4090));
    room.Edit(room.SetHeight(2570));
    for (size_t i = 0; i < areas.size(); i++) EXPECT_EQ(room.Read(*areas[i]), c.After[i]);
  }
}

// A wall of 4 m has tiles of 200 × 100 mm that start in its middle, and so move along with it.
TEST(DrawnAreas, StayTheTilesThatTheyReplace) {
  // Below is another tiled area that is drawn first, so that the one under test replaces its tiles
  // rather than those of the wall.
  struct Case {
    const char* Name;
    Sides Drawn, After;
    std::optional<Sides> Below = {};
  };
  // The wall grows by 90, so its middle and the tiles that start there move by 45. The middle tile
  // spans 1900 to 2100 and the next one 2100 to 2300, so an area on these joints goes to 2145.
  // From 2150 to 2350 it cuts tiles and stays, and a row from wall to wall is stretched. In the
  // last case the tiles are 300 wide, and the one around 2000 spans 1850 to 2150.
  const Case cases[] = {
      {"one tile", {2100, 2300, 1200, 1300}, {2145, 2345, 1200, 1300}},
      {"some tiles", {2100, 2700, 1200, 1400}, {2145, 2745, 1200, 1400}},
      {"across the joints", {2150, 2350, 1200, 1300}, {2150, 2350, 1200, 1300}},
      {"a row from wall to wall", {0, 4000, 2200, 2300}, {0, 4090, 2200, 2300}},
      {"one of other tiles that are drawn on the wall",
       {1850, 2150, 500, 700},
       {1895, 2195, 500, 700},
       Sides{0, 4000, 0, 1200}},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.Name);
    FurnishedRoom room;
    room.Edit(MuralDeleteCommandMaker::CreateMuralDeleteCommand(room.Shaft, *room.Room));
    room.Tile();
    if (c.Below) room.Draw(*c.Below);
    const Ref<SurfaceRegion> area = room.Draw(c.Drawn);
    const AffineTransform place = area->Transform;
    room.Edit(room.SetLength(4090));
    EXPECT_EQ(room.Read(*area), c.After);
    // The transform must be the very same again, not merely close, so no rounding may be left
    // over.
    room.Edit(room.SetLength(4000));
    EXPECT_EQ(area->Transform, place) << "the former length is typed again";
    // Ten steps of 9, from 4009 to 4090, have to end where the single step of 90 did, although
    // each moves the middle by just 4.5.
    for (float length = 4009; length <= 4090; length += 9) room.Edit(room.SetLength(length));
    EXPECT_EQ(room.Read(*area), c.After) << "the wall is dragged";
    // Twelve edits came after the place was stored: 4090, 4000 and the ten steps.
    for (int i = 0; i < 12; i++) room.Undo();
    EXPECT_EQ(area->Transform, place);
  }
}

// A strip beside a decor takes no whole tiles. A row between two showers is as wide as the tiles that it lies on, and
// half a row goes on to end with them. A decor pushes no other tiles away, however much shorter the wall gets.
TEST(DrawnAreas, StayTogetherWithAreasThatGoWithTheirTiles) {
  struct Case {
    bool IsWallTiled;
    std::vector<Sides> Drawn, After;
    float Length = 4090;
  };
  // In the second case the shower moves to the new corner with its 900, the area before it grows
  // to 3190, and the middle of that area moves by 45. The decor goes with it and takes its strip
  // along, and the row behind is stretched from 1400 to 1445. In the third case the middle between
  // 900 and the shower goes from 2000 to 1850. So the decor goes 150 to the left, to 790, past the
  // edge at 900, and the area on the left still keeps its width.
  const Case cases[] = {
      {true,
       {{2100, 2300, 1200, 1300}, {2300, 2350, 1200, 1300}},
       {{2145, 2345, 1200, 1300}, {2345, 2395, 1200, 1300}}},
      {false,
       {{0, 3100, 0, 1200},
        {3100, 4000, 0, 2500},
        {1400, 1700, 500, 700},
        {1350, 1400, 500, 700},
        {1700, 3100, 500, 700}},
       {{0, 3190, 0, 1200},
        {3190, 4090, 0, 2500},
        {1445, 1745, 500, 700},
        {1395, 1445, 500, 700},
        {1745, 3190, 500, 700}}},
      {false,
       {{0, 900, 0, 1200}, {900, 3100, 0, 1200}, {3100, 4000, 0, 2500}, {940, 1243, 500, 700}},
       {{0, 900, 0, 1200}, {900, 2800, 0, 1200}, {2800, 3700, 0, 2500}, {790, 1093, 500, 700}},
       3700},
      {false,
       {{0, 900, 0, 2500}, {3100, 4000, 0, 2500}, {900, 3100, 0, 1200}, {900, 3100, 500, 700}},
       {{0, 900, 0, 2500}, {3190, 4090, 0, 2500}, {900, 3190, 0, 1200}, {900, 3190, 500, 700}}},
  };
  for (const auto& [isWallTiled, drawn, after, length] : cases) {
    FurnishedRoom room;
    room.Edit(MuralDeleteCommandMaker::CreateMuralDeleteCommand(room.Shaft, *room.Room));
    if (isWallTiled) room.Tile();
    std::vector<Ref<SurfaceRegion>> areas;
    for (const Sides& sides : drawn) areas.push_back(room.Draw(sides));
    room.Edit(room.SetLength(length));
    for (size_t i = 0; i < areas.size(); i++) {
      // On this wall the face's x counts from the wall's start at x = 0, so it can be compared
      // with sides in the room.
      const auto bounds = areas[i]->OriginalArea.GetBounds();  // the door hides a part of them
      EXPECT_NEAR(bounds.MinX(), after[i][0], 0.1) << "area " << i;
      EXPECT_NEAR(bounds.MaxX(), after[i][1], 0.1) << "area " << i;
    }
  }
}

// Pasted areas are often wider than their wall.
TEST(DrawnAreas, StickOutAsFarAsBefore) {
  FurnishedRoom room;
  // It sticks out by 500 at both ends, so 4090 + 2 x 500 = 5090 is expected. The transform tells
  // the whole width, including what lies beyond the wall.
  const Ref<SurfaceRegion> area = room.Draw({-500, 4500, 0, 1200});
  room.Edit(room.SetLength(4090));
  EXPECT_NEAR(area->Transform.Width(), 5090, 0.1);
}

// White tiles end at a ledge, and a border above them with them. Another border lies on the ledge.
TEST(DrawnAreas, TakeTheirBordersAlong) {
  FurnishedRoom room;
  // The ledge spans 3000 to 3400 and is 600 high. It touches the tiles with its left side and
  // carries the other border on its top.
  const Ref<Mural> ledge = room.AddBlock({3200, 100}, {400, 200, 600});
  const Ref<SurfaceRegion> tiles = room.Draw({1800, 3000, 0, 1200}), border = room.Draw({1800, 3000, 1200, 1300}),
                           onLedge = room.Draw({3000, 3400, 600, 700});
  BoxObjectPositionInfo box = *ledge->Position;
  // Growing by 50 while the middle moves by -25 puts the left side at 2950 and leaves the right
  // one at 3400. In the same way the top rises to 630 and the foot stays on the floor.
  box.Scale = box.Scale + Distance3::FromMM(50, 0, 30);
  box.Location = box.Location + Distance3::FromMM(-25, 0, 15);
  room.Edit(New<MuralMoveResizeCommand>(*room.Room, ledge, box));
  EXPECT_EQ(room.Read(*tiles), (Sides{1800, 2950, 0, 1200}));
  // The ledge ends far below this border, which can't follow it directly. It has to follow the
  // tiles under it.
  EXPECT_EQ(room.Read(*border), (Sides{1800, 2950, 1200, 1300}));
  EXPECT_EQ(room.Read(*onLedge), (Sides{2950, 3400, 630, 730}));
  room.Undo();
  EXPECT_EQ(room.Read(*border), (Sides{1800, 3000, 1200, 1300}));
  EXPECT_EQ(room.Read(*onLedge), (Sides{3000, 3400, 600, 700}));
}

// Two ledges of one depth have one surface once they touch.
TEST(DrawnAreas, StayOnTheirLedgeWhenAnotherOneComesBesideIt) {
  FurnishedRoom room;
  // The ledges span 1200 to 1800 and 1900 to 2500, with a gap of 100 between them and both fronts
  // at y = 2800.
  const Ref<Mural> ledge = room.AddBlock({1500, 2900}, {600, 200, 900}),
                   other = room.AddBlock({2200, 2900}, {600, 200, 900});
  const auto front = std::ranges::find_if(
      ledge->Faces, [](const Ref<ConstructionFace>& face) { return face->CoordinateSpace->Normal.Y < -0.9f; });
  ASSERT_NE(front, ledge->Faces.end());
  const Point2D middle = (*front)->BackgroundRegion->OriginalArea.GetBounds().Center();
  // The band is as wide as the front of its ledge.
  const Ref<SurfaceRegion> band = DrawBare(room, *front, middle, {600, 300});
  BoxObjectPositionInfo box = *other->Position;
  // The other ledge now begins at 1800, where this one ends, and the joined surface is 1200 wide.
  // The band must keep to the 600 of its own ledge.
  box.Location.X -= Distance::FromMM(100);
  room.Edit(New<MuralMoveResizeCommand>(*room.Room, other, box));
  EXPECT_NEAR(band->Transform.Width(), 600, 1);

  // The other ledge goes away to 2000, and this one is then widened to reach from 1200 to 2000.
  // The fronts join in the same edit, so the band has to gain the 200 of its own ledge and none of
  // the 600 beside it.
  box.Location.X += Distance::FromMM(200);
  room.Edit(New<MuralMoveResizeCommand>(*room.Room, other, box));
  BoxObjectPositionInfo wider = *ledge->Position;
  wider.Location.X += Distance::FromMM(100);
  wider.Scale.X += Distance::FromMM(200);
  room.Edit(New<MuralMoveResizeCommand>(*room.Room, ledge, wider));
  EXPECT_NEAR(band->Transform.Width(), 800, 1) << "made wider until they touch";
}

// What comes to a side that was there before, or is put elsewhere, doesn't take it along.
TEST(DrawnAreas, StayWhenTheRoomIsFurnished) {
  FurnishedRoom room;
  const Sides sides{2000, 3000, 0, 1200};
  const Ref<SurfaceRegion> area = room.Draw(sides);
  // Takes the new middle of the block, not a shift.
  const auto put = [&](const Ref<Mural>& block, float x) {
    BoxObjectPositionInfo box = *block->Position;
    box.Location.X = Distance::FromMM(x);
    room.Edit(New<MuralMoveResizeCommand>(*room.Room, block, box));
  };
  // The cupboard spans 3000 to 3600, so it stands exactly at the right side of an area that was
  // there before.
  const Ref<Mural> cupboard = room.AddBlock({3300, 200}, {600, 400, 2000});
  put(cupboard, 3350);
  EXPECT_EQ(room.Read(*area), sides) << "a cupboard that was put at the area";
  // The cupboard first goes into the area, to 2600, and then out to 3200, so it passes the side at
  // 3000 without taking it along.
  put(cupboard, 2900);
  put(cupboard, 3500);
  EXPECT_EQ(room.Read(*area), sides) << "a cupboard that was pushed away";
  room.Edit(MuralDeleteCommandMaker::CreateMuralDeleteCommand(cupboard, *room.Room));
  // The side at 3000 touches nothing now, so a longer wall mustn't move it either.
  room.Edit(room.SetLength(4090));
  EXPECT_EQ(room.Read(*area), sides);

  const Ref<SurfaceRegion> besideShaft = room.Draw({3100, 3700, 0, 1200});
  const Ref<Mural> chest = room.AddBlock({2800, 250}, {500, 500, 2500});
  put(chest, 3300);
  // At 3250 to 3750 the chest covers the shaft's edge at 3700, as it is 500 deep and the shaft
  // 300. Once the chest is gone, the area must still reach to that edge.
  put(chest, 3500);
  room.Edit(MuralDeleteCommandMaker::CreateMuralDeleteCommand(chest, *room.Room));
  EXPECT_EQ(room.Read(*besideShaft), (Sides{3100, 3700, 0, 1200})) << "a chest was pushed before the shaft's edge";
}

// A cupboard was put at the left side of an area whose right side was drawn up to the shaft.
TEST(DrawnAreas, HoldOnToWhatTheyWerePutAt) {
  using Area = Ref<SurfaceRegion>;
  // Change returns the area to go on with, because some of the edits replace the region by another
  // one. Right is where its right side is expected after the shaft has moved by 50.
  struct Case {
    const char* Name;
    std::function<Area(FurnishedRoom&, const Area&)> Change;
    int Right = 3750;
  };
  NoSelection selection;
  const auto edit = [](FurnishedRoom& room, const Area& area, const Ref<CommandBase>& command) {
    room.Edit(command);
    return area;
  };
  const Case cases[] = {
      {"another start",
       [&](FurnishedRoom& r, const Area& area) {
         return edit(r, area, New<SetRegionOffsetPointCommand>(r.Wall()->FrontFace, area, Mm(70, 30)));
       }},
      {"another tile",
       [&](FurnishedRoom& r, const Area& area) { return r.Cover(r.Wall()->FrontFace, area, MakeSchema(200, 200)); }},
      {"no tile",
       [&](FurnishedRoom& r, const Area& area) {
         // The bare region that is left has to take over what the tiled one was put at.
         r.Edit(New<DeleteRegionCommand>(r.Wall()->FrontFace, area, false));
         return r.Face().Regions().front();
       }},
      {"another height",
       [&](FurnishedRoom& r, const Area& area) {
         // The height grows from 1200 to 1500 around the middle of the area. Moving that up by
         // 150, which is negative y, keeps the foot on the floor.
         const auto higher = AffineTransform::CreateTransform(1, 1.25, 0, {0, -150});
         return edit(r, area, New<RegionEditCommand>(r.Wall()->FrontFace, area, higher));
       }},
      {"opened again: the shaft could have come later, too",
       [&](FurnishedRoom& r, const Area& area) {
         // Nothing tells any more whether the shaft or the area was there first, so the right side
         // stays at 3700.
         r.OpenAgain({area});
         return area;
       },
       3700},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.Name);
    FurnishedRoom room;
    Area area = room.Draw({2500, 3700, 0, 1200});
    // The cupboard spans 1900 to 2500 and so stands at the area's left side, but it came later.
    // Its move mustn't take that side along, unlike the shaft's, to which the area was drawn.
    const Ref<Mural> cupboard = room.AddBlock({2200, 200}, {600, 400, 2000});
    area = c.Change(room, area);
    BoxObjectPositionInfo box = *cupboard->Position;
    box.Location.X -= Distance::FromMM(50);
    room.Edit(New<MuralMoveResizeCommand>(*room.Room, cupboard, box));
    room.Edit(room.MoveShaft(50));
    const Sides sides = room.Read(*area);
    EXPECT_EQ(sides[0], 2500);
    EXPECT_EQ(sides[1], c.Right);
  }
}

// The slope leaves no upright edge at the other end of the area, which sticks out as little as rounding in files
// causes.
TEST(DrawnAreas, LieAtTheCornerThatTheyTouchAlone) {
  FurnishedRoom room;
  room.AddSlope(room.Room->Walls[3], 1250, 45);
  // The wall is 0.05 shorter than the area's right side, which still has to count as lying at the
  // corner.
  room.Edit(room.SetLength(3999.95f));
  const Ref<SurfaceRegion> area = room.Draw({2000, 4000, 1300, 1400});
  // The wall on the left goes 300 outwards. The area touches the right corner alone, so its left
  // side must stay at 2000. Its right side reads 3700 because the shaft hides the rest.
  const WallPlaces places{{room.Room->Walls[3], Mm(-300, 3000), Mm(-300, 0)}};
  room.Edit(New<MoveWallsCommand>(*room.Room, places, MovedBy::Hand));
  EXPECT_EQ(room.Read(*area), (Sides{2000, 3700, 1300, 1400})) << "up to the shaft, as before";
}

// One is a shower at the low end of a gable, and the other one touches nothing but the slope.
TEST(DrawnAreas, StayOnAGableWhenTheHeightIsCorrected) {
  FurnishedRoom room;
  room.AddSlope(room.Room->Walls[3], 1250, 45);
  // The slope begins at a height of 1250 on the left wall and is 550 away from it at 1800. So it
  // cuts the upper left corner of the free area, which starts at 200, and the whole top of the
  // shower.
  const Ref<SurfaceRegion> shower = room.Draw({0, 900, 0, 2500}), free = room.Draw({200, 700, 0, 1800});
  room.Edit(room.SetHeight(2760));
  // The uncut bounds are compared, as the slope takes a part of both areas away.
  for (const auto& [area, left, right] : {std::tuple(shower, 0, 900), {free, 200, 700}}) {
    EXPECT_NEAR(area->OriginalArea.GetBounds().MinX(), left, 0.1);
    EXPECT_NEAR(area->OriginalArea.GetBounds().MaxX(), right, 0.1);
  }
}

// The wall is tiled from its door to a shower, with a decor on it. The shower goes on at the opposite wall, which is
// counted from there.
TEST(DrawnAreas, LieAsIfOnlyTheLastLengthHadBeenTyped) {
  // With 4300 the shower moves to the new corner and keeps its 900, the tiles before it take up
  // the 300, and the decor stays.
  const std::vector<Sides> drawn{{1800, 3100, 0, 1200}, {3100, 4000, 0, 2500}, {2000, 2200, 300, 500}},
      after{{1800, 3400, 0, 1200}, {3400, 4300, 0, 2500}, {2000, 2200, 300, 500}};
  // A wall of 430 is shorter than the shower alone, one of 2500 ends before the shower's start,
  // and 43000 is ten times the right length. None of this may leave a trace once 4300 is typed.
  for (const float wrong : {430.0f, 2500.0f, 43000.0f}) {
    SCOPED_TRACE(wrong);
    FurnishedRoom room;
    room.Edit(MuralDeleteCommandMaker::CreateMuralDeleteCommand(room.Shaft, *room.Room));
    std::vector<Ref<SurfaceRegion>> areas;
    for (const Sides& sides : drawn) areas.push_back(room.Draw(sides));
    // The opposite wall runs from x = 4000 to 0, so this area is counted from the corner that
    // moves. It keeps 0 to 900 whatever length is typed.
    const Ref<SurfaceRegion> opposite = DrawBare(room, room.Room->Walls[2]->FrontFace, {450, 1250}, {900, 2500});
    const auto expect = [&](const std::vector<Sides>& sides, const char* edit) {
      for (size_t i = 0; i < areas.size(); i++) EXPECT_EQ(room.Read(*areas[i]), sides[i]) << edit << ", area " << i;
      EXPECT_NEAR(opposite->OriginalArea.GetBounds().MinX(), 0, 0.1) << edit;
      EXPECT_NEAR(opposite->OriginalArea.GetBounds().MaxX(), 900, 0.1) << edit;
    };
    room.Edit(room.SetLength(wrong));
    room.Edit(room.SetHeight(2430));
    // Another start for the tiles, like the height before it, comes between the two lengths. It
    // mustn't make the area forget where it was before the wrong one.
    room.Edit(New<SetRegionOffsetPointCommand>(room.Wall()->FrontFace, areas[1], Mm(70, 30)));
    room.Edit(room.SetLength(4300));
    room.Edit(room.SetHeight(2500));
    expect(after, "typed");
    const WallPlaces dragged{{room.Room->Walls[1], Mm(4800, 0), Mm(4800, 3000)}};
    room.Edit(New<MoveWallsCommand>(*room.Room, dragged, MovedBy::Hand));
    // By hand the wall goes from 4300 to 4800 and the area's other side stays in the room, so the
    // area gets 500 wider. A typed length would have moved it instead.
    EXPECT_NEAR(opposite->Transform.Width(), 1400, 0.1) << "dragged";
    room.Edit(room.SetLength(4300));
    expect(after, "typed again");
    // Five edits led to the first check, and the drag and the last length make seven.
    for (int i = 0; i < 7; i++) room.Undo();
    expect(drawn, "undone");
  }
}

// The first wall gets longer at its start, from which areas are counted, and a shaft no longer stands in its corner.
// The cupboard came later than the area.
TEST(DrawnAreas, GoOnTouchingBlocksWhenALengthIsCorrected) {
  for (const bool isOpenedAgain : {false, true}) {
    FurnishedRoom room;
    // This second shaft spans 0 to 300, in the corner at the start of the wall.
    room.AddBlock({150, 150}, {300, 300, 2500});
    const Ref<SurfaceRegion> area = room.Draw({2500, 3700, 0, 1200}), free = room.Draw({2000, 2100, 1300, 1400}),
                             upToDoor = room.Draw({300, 1000, 0, 1200});
    // The cupboard ends at 2500, where the first area begins, and at 1250 it is too low to reach
    // the free area.
    room.AddBlock({2200, 200}, {600, 400, 1250});
    if (isOpenedAgain) room.OpenAgain({area, free, upToDoor});
    // The wall now starts at -60. What is counted from its start goes along by 60: the free area,
    // and the door with the side that was drawn up to it, from 1000 to 940. The sides at the
    // shafts and at the cupboard stay in the room.
    room.Edit(room.Correct(3, Mm(-60, 3000), Mm(-60, 0)));
    EXPECT_EQ(room.Read(*area), (Sides{2500, 3700, 0, 1200})) << isOpenedAgain;
    EXPECT_EQ(room.Read(*free), (Sides{1940, 2040, 1300, 1400})) << isOpenedAgain;
    EXPECT_EQ(room.Read(*upToDoor), (Sides{300, 940, 0, 1200})) << isOpenedAgain;
  }
}

// One side of the room was drawn as two walls, and the tiles of the second one begin between them.
TEST(DrawnAreas, FillTheWallBesideAnotherOneInLine) {
  // With 0 the wall beside is bare. With 900 it has an area that is lower than the one of 1200
  // under test, so the two don't look like one area across the joint.
  for (const double besideHeight : {0, 900}) {
    RoomStage room;
    room.AddWalls({{0, 0}, {1500, 0}, {3000, 0}, {3000, 2500}, {0, 2500}});
    if (besideHeight > 0)
      DrawBare(room, room.Room->Walls[0]->FrontFace, {750, 2500 - besideHeight / 2}, {1500, besideHeight});
    const Ref<SurfaceRegion> area = DrawBare(room, room.Room->Walls[1]->FrontFace, {750, 1900}, {1500, 1200});
    // The second wall grows from 1500 to 1800. Its area has to fill it from the joint on, without
    // moving to the right with the corner.
    room.Edit(room.Correct(2, Mm(3300, 0), Mm(3300, 2500)));
    EXPECT_NEAR(area->OriginalArea.GetBounds().MinX(), 0, 0.1) << besideHeight;
    EXPECT_NEAR(area->OriginalArea.GetBounds().MaxX(), 1800, 0.1) << besideHeight;
  }
}

// The door is as high as the room once that is lower.
TEST(DrawnAreas, StayAtADoorBelowAnotherCeiling) {
  FurnishedRoom room;
  const Ref<SurfaceRegion> area = room.Draw({1800, 4000, 0, 1200});
  // Now nothing of the wall is left above the door, so the surface begins at the door's side. The
  // area must still stay at 1800 when the length changes after that.
  room.Edit(room.SetHeight(2000));
  room.Edit(room.SetLength(4090));
  EXPECT_EQ(room.Read(*area), (Sides{1800, 4090, 0, 1200}));
}

// A corrected depth leaves the shaft before the wall, whose start is then corrected, too, after a wrong length.
TEST(DrawnAreas, StayWhereAShaftStoodAtTheirWall) {
  RoomStage room;
  room.AddWalls({{0, 0}, {3000, 0}, {3000, 2500}, {0, 2500}});
  room.AddBlock({150, 150}, {300, 300, 2500});
  const Ref<ConstructionFace> wall = room.Room->Walls[0]->FrontFace;
  // The area goes from the shaft's side at 300 to the end of the wall at 3000.
  const Ref<SurfaceRegion> area = DrawBare(room, wall, {1650, 1900}, {2700, 1200});
  room.Edit(room.Correct(1, Mm(3180, 0), Mm(3180, 2500)));
  // The wall goes back to y = -100 while the shaft still begins at y = 0, so they don't touch any
  // more. The area keeps its start all the same.
  room.Edit(room.Correct(0, Mm(0, -100), Mm(3180, -100)));
  EXPECT_NEAR(area->OriginalArea.GetBounds().MinX(), 300, 0.1);
  // A wrong start at 2000 is followed by the right one at -60. The face counts from there, so what
  // stays at 300 in the room is now at 360, and the end at 3180 is at 3240.
  for (const float start : {2000, -60}) room.Edit(room.Correct(3, Mm(start, 2500), Mm(start, -100)));
  EXPECT_NEAR(area->OriginalArea.GetBounds().MinX(), 360, 0.1);
  EXPECT_NEAR(area->OriginalArea.GetBounds().MaxX(), 3240, 0.1);
}

// One side of the room was drawn as two walls, and a shaft stood at the end of the first one until the depth of the
// room was corrected. The tiles go from there to a window.
TEST(DrawnAreas, BeginBetweenTwoWallsWhereAShaftStood) {
  RoomStage room;
  room.AddWalls({{0, 0}, {2200, 0}, {4500, 0}, {4500, 4000}, {0, 4000}});
  // The shaft spans 1900 to 2200 and ends at the joint, where the area begins. The window starts
  // 330 behind the joint, so the area fills the wall between the two.
  room.AddBlock({2050, 125}, {300, 250, 2500});
  const Ref<Wall> first = room.Room->Walls[0], second = room.Room->Walls[1];
  room.AddAperture(second, {800, 1200}, 330, 900);
  const Ref<SurfaceRegion> area = DrawBare(room, second->FrontFace, {165, 1600}, {330, 1800});
  // First both walls go back from the shaft, then the joint moves from 2200 to 2260. The face of
  // the second wall counts from the joint, so an area that goes along with it stays at 0 to 330.
  for (const Distance2 joint : {Mm(2200, -100), Mm(2260, -100)}) {
    const WallPlaces places{{first, Mm(0, -100), joint}, {second, joint, Mm(4500, -100)}};
    room.Edit(New<MoveWallsCommand>(*room.Room, places, MovedBy::Measure));
  }
  EXPECT_NEAR(area->OriginalArea.GetBounds().MinX(), 0, 0.1);
  EXPECT_NEAR(area->OriginalArea.GetBounds().MaxX(), 330, 0.1);
}

// A shower and the tiles beside it continue the joints of the floor, which starts in its middle.
TEST(DrawnAreas, KeepTheirTilesInLine) {
  FurnishedRoom room;
  const Ref<ConstructionFace> floor = room.Room->Floor->Face, wall = room.Wall()->FrontFace;
  const Ref<SurfaceRegion> tiles = room.Cover(floor, floor->BackgroundRegion, MakeSchema(300, 300, 3)),
                           rest = room.Lay({1800, 3100, 0, 1200}, MakeSchema(300, 300, 3)),
                           shower = room.Lay({3100, 4000, 0, 2500}, MakeSchema(300, 300, 3));
  const auto expectInLine = [&](const char* edit) {
    for (const Ref<SurfaceRegion>& area : {rest, shower}) {
      const Float3 start = wall->CoordinateSpace->ToGlobalSpace(Geom2D::Convert::Cast(GetStartOnFace(*area)));
      // Tiles of 300 with joints of 3 repeat every 303. The signed remainder is the distance to
      // the nearest multiple, so a start slightly below one passes as well as one slightly above.
      // In height, the middle of a tile that stands on the floor is at 150.
      EXPECT_NEAR(std::remainder(start.X - GetStartOnFace(*tiles).X, 303), 0, 0.1) << edit;
      EXPECT_NEAR(std::remainder(start.Z - 150, 303), 0, 2) << edit;
    }
  };
  room.Edit(room.SetLength(4037));
  expectInLine("a length");
  room.Edit(room.SetHeight(2471));
  expectInLine("the height");
  const double width = shower->Transform.Width();
  // The shower gets 110 wider and its middle moves by -55, so its right side stays in the corner
  // and the left one goes into the tiles beside it.
  room.Edit(
      New<RegionEditCommand>(wall, shower, AffineTransform::CreateTransform((width + 110) / width, 1, 0, {-55, 0})));
  expectInLine("a wider shower");
  room.Edit(room.SetLength(4000));
  expectInLine("the former length");
}

// Only the strip has been there before.
TEST(DrawnAreas, GoBackTogether) {
  FurnishedRoom room;
  const auto strip = room.Draw({3600, 3700, 0, 2000});
  room.Edit(room.MoveShaft(-50));
  EXPECT_EQ(room.Read(*strip), (Sides{3550, 3650, 0, 2000}));
  // This area is drawn up to the strip after the shaft has moved, so it has no former place for a
  // shaft at 3700. When the strip returns to 3600, the area has to follow it or a gap of 50 would
  // open.
  const auto beside = room.Draw({3000, 3550, 0, 2000});
  room.Edit(room.MoveShaft(50));
  EXPECT_EQ(room.Read(*strip), (Sides{3600, 3700, 0, 2000}));
  EXPECT_EQ(room.Read(*beside), (Sides{3000, 3600, 0, 2000}));
}

TEST(DrawnAreas, StayOnTheJointsOfTheTilesThatTheyReplace) {
  FurnishedRoom room;
  room.Tile();
  // Lays the tiles of the area anew and counts the pieces, cut ones included. On the joints, 1800
  // / 200 gives 9 in a row; half a tile aside there would be 10.
  const auto count = [](const Ref<TiledSurfaceRegion>& area) {
    const TilingPlace place = GetTilingPlace(*area);
    return TestRegion{place.Outline, place.StartingPointOffset, place.Position}.Lay(*area->TilingSchema)->size();
  };
  const Ref<TiledSurfaceRegion> row = room.Lay({1900, 3700, 1200, 1300}, MakeSchema(200, 100)),
                                top = room.Lay({1900, 3700, 2400, 2500}, MakeSchema(200, 100));
  EXPECT_EQ(count(row), 9);
  // The height doubles to 200 and the middle moves up by 50, so the foot stays at 1200 and the top
  // comes to the next joint at 1400.
  room.Edit(New<RegionEditCommand>(room.Wall()->FrontFace, row, AffineTransform::CreateTransform(1, 2, 0, {0, -50})));
  EXPECT_EQ(count(row), 18) << "one row higher";
  room.Edit(room.SetHeight(2530));
  // A border would move to 2430 and keep its 100. This row has the tiles of the wall, so its lower
  // side stays on their joint at 2400 and it grows to 130.
  EXPECT_EQ(room.Read(*top), (Sides{1900, 3700, 2400, 2530})) << "no border, though it is as narrow";
}

// While a niche is drawn, a length is typed.
TEST(DrawnAreas, GoWithTheirTilesAfterANicheWasUndone) {
  FurnishedRoom room;
  const Ref<ConstructionFace> floor = room.Room->Floor->Face;
  room.Cover(floor, floor->BackgroundRegion, MakeSchema(200, 200));
  room.Cover(room.Wall()->FrontFace, room.Face().BackgroundRegion, MakeSchema(200, 100));
  const auto mosaic = room.Lay({2100, 2300, 1200, 1300}, MakeSchema(50, 50));
  // Removing the left wall opens the room, and five new walls close it again around a niche of
  // 330.
  room.Edit(New<DeleteWallCommand>(*room.Room, room.Room->Walls.back()));
  const std::array corners{Mm(0, 3000), Mm(0, 2000), Mm(-330, 2000), Mm(-330, 900), Mm(0, 900), Mm(0, 0)};
  for (size_t i = 1; i < corners.size(); i++)
    room.Edit(New<CreateAttachedWallCommand>(*room.Room, corners[i - 1], corners[i], Distance::FromMM(100), false));
  room.Edit(room.SetLength(4010));
  // Seven undos take back the length, the five walls and the deleted wall, so the room has its
  // first walls and a length of 4000 again.
  for (size_t i = 0; i <= corners.size(); i++) room.Undo();
  // The length grows by 180, so the middle and the tiles that start there move by 90. The mosaic
  // replaces one of those tiles and has to go along, even after all that was undone.
  room.Edit(room.SetLength(4180));
  EXPECT_EQ(room.Read(*mosaic), (Sides{2190, 2390, 1200, 1300}));
}

// A forgotten niche is drawn in the wall on the left. So the floor has another middle, where its tiles start, and
// those of the wall go along with them.
TEST(DrawnAreas, GoToTheNearestJointsWhenWallsAreDrawnAnew) {
  for (const float depth : {330, 2730}) {
    FurnishedRoom room;
    const Ref<ConstructionFace> floor = room.Room->Floor->Face;
    room.Cover(floor, floor->BackgroundRegion, MakeSchema(200, 200));
    const Ref<SurfaceRegion> wall =
        room.Cover(room.Wall()->FrontFace, room.Face().BackgroundRegion, MakeSchema(200, 100));
    // Asks anew at each call, because the start moves when the floor gets another middle.
    const auto getStart = [&] { return TileStarts::GetLaidTiles(*wall)->Start.X; };
    const double start = getStart();
    const auto decor = room.Lay({2100, 2300, 1200, 1300}, MakeSchema(200, 100)),
               atFloor = room.Lay({2100, 2300, 0, 100}, MakeSchema(200, 100)),
               mosaic = room.Lay({2100, 2300, 1500, 1600}, MakeSchema(50, 50));
    // These two aren't to move at all: the shower reaches from 2900 to the shaft, and the area
    // beside it ends at the shower's side.
    const auto shower = room.Lay({2900, 3700, 0, 2000}, MakeSchema(300, 200)),
               beside = room.Lay({2500, 2900, 0, 2000}, MakeSchema(200, 100));
    room.Edit(room.SetHeight(2450));
    room.Edit(New<DeleteWallCommand>(*room.Room, room.Room->Walls.back()));
    const std::array corners{Mm(0, 3000), Mm(0, 2000), Mm(-depth, 2000), Mm(-depth, 900), Mm(0, 900), Mm(0, 0)};
    for (size_t i = 1; i < corners.size(); i++)
      room.Edit(New<CreateAttachedWallCommand>(*room.Room, corners[i - 1], corners[i], Distance::FromMM(100), false));
    // Joints repeat every 200, so the way to the nearest ones lies between -100 and 100. A start
    // that went 165 to the left, half the depth of 330, would give a way of 35 to the right.
    const int way = int(std::lround(std::remainder(getStart() - start, 200)));
    // With a way of 0 the checks below would pass without anything having moved.
    EXPECT_NE(way, 0);
    // The height is 2450 already, so the first round looks at the new walls alone. The other two
    // make sure that a later edit doesn't move the areas a second time.
    for (const float height : {2450, 2480, 2500}) {
      SCOPED_TRACE(height);
      room.Edit(room.SetHeight(height));
      EXPECT_EQ(room.Read(*decor), (Sides{2100 + way, 2300 + way, 1200, 1300})) << depth;
      EXPECT_EQ(room.Read(*atFloor), (Sides{2100 + way, 2300 + way, 0, 100})) << depth;
      EXPECT_EQ(room.Read(*mosaic), (Sides{2100, 2300, 1500, 1600})) << depth << ": isn't cut there";
      EXPECT_EQ(room.Read(*beside), (Sides{2500, 2900, 0, 2000})) << depth << ": touches the shower";
      EXPECT_EQ(room.Read(*shower), (Sides{2900, 3700, 0, 2000})) << depth;
    }
  }
}

// Two areas meet at the joint of two walls in line, which is a corner once it is dragged aside.
TEST(DrawnAreas, MeetAtAJointOfWallsThatIsDragged) {
  // The first joint stays on the line of the walls, the second is 50 beside it, and the third
  // makes a clear corner 300 aside.
  for (const Float2 joint : {Float2(2060, 0), Float2(2060, 50), Float2(1700, -300)}) {
    RoomStage room;
    room.AddWalls({{0, 0}, {2000, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
    const std::vector<Ref<Wall>> walls{room.Room->Walls[0], room.Room->Walls[1]};
    // Both areas fill their wall from end to end and so meet at x = 2000.
    for (const Ref<Wall>& wall : walls) DrawBare(room, wall->FrontFace, {1000, 1900}, {2000, 1200});
    const Distance2 place = Distance2::FromMM(joint);
    const WallPlaces places{{walls[0], Mm(0, 0), place}, {walls[1], place, Mm(4000, 0)}};
    room.Edit(New<MoveWallsCommand>(*room.Room, places, MovedBy::Hand));
    for (const Ref<Wall>& wall : walls) {
      // The lengths of both faces depend on the joint, so an area is compared with its face
      // instead of with fixed numbers.
      const auto area = wall->FrontFace->Regions()[0]->OriginalArea.GetBounds(),
                 whole = wall->FrontFace->Area.GetBounds();
      EXPECT_NEAR(area.MinX(), whole.MinX(), 0.1) << joint.X;
      EXPECT_NEAR(area.MaxX(), whole.MaxX(), 0.1) << joint.X;
    }
  }
}

TEST(DrawnAreas, GoAlongWithAWallThatIsDraggedBeyondThem) {
  RoomStage room;
  room.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  const Ref<ConstructionFace> wall = room.Room->Walls[0]->FrontFace;
  // The shower takes the last 900 of the wall, and the other area everything before it, from 0 to
  // 3100.
  const Ref<SurfaceRegion> shower = DrawBare(room, wall, {3550, 1250}, {900, 2500});
  const Ref<SurfaceRegion> rest = DrawBare(room, wall, {1550, 1900}, {3100, 1200});
  const auto expect = [&](double start, double end) {
    EXPECT_NEAR(rest->OriginalArea.GetBounds().MaxX(), start, 0.1);
    EXPECT_NEAR(shower->OriginalArea.GetBounds().MinX(), start, 0.1);
    EXPECT_NEAR(shower->OriginalArea.GetBounds().MaxX(), end, 0.1);
  };
  // At 2500 the wall is dragged past the shower's start at 3100. The shower keeps its width and
  // goes to 1600, and the other area shrinks to end there.
  const WallPlaces places{{room.Room->Walls[1], Mm(2500, 0), Mm(2500, 3000)}};
  room.Edit(New<MoveWallsCommand>(*room.Room, places, MovedBy::Hand));
  expect(1600, 2500);
  room.Undo();
  expect(3100, 4000);
}

// The floor starts in its middle, and the tiles of the wall continue its joints. Another wall is moved, so that they
// all move though the wall is as long as before.
TEST(DrawnAreas, GoWithTheFloorOnWallsThatStay) {
  RoomStage room;
  // Wall 3 at x = 4000 is the one that will move. Wall 0 at y = 0 and wall 6 at y = 2500 have none
  // of its corners, so their lengths stay as they are.
  room.AddWalls({{0, 0}, {3000, 0}, {3000, 1500}, {4000, 1500}, {4000, 3000}, {1500, 3000}, {1500, 2500}, {0, 2500}});
  const Ref<ConstructionFace> floor = room.Room->Floor->Face, wall = room.Room->Walls[0]->FrontFace,
                              bare = room.Room->Walls[6]->FrontFace;
  NoSelection selection;
  const auto cover = [&](const Ref<ConstructionFace>& face, const Ref<SurfaceRegion>& region) {
    const auto tiles = New<TiledSurfaceRegion>(region->OriginalArea, region->Transform, MakeSchema(300, 300, 3),
                                               GroutFactory::GetDefaultGrout());
    room.Edit(TilingHelper::CreateCoverCommand(selection, *room.Room, face, region, tiles));
    return tiles;
  };
  const auto lay = [&](const Ref<ConstructionFace>& face, const Point2D& middle) {
    return cover(face, DrawBare(room, face, middle, {303, 303}));
  };
  cover(floor, floor->BackgroundRegion);
  const Ref<SurfaceRegion> tiles = cover(wall, wall->BackgroundRegion);
  const Point2D tile = GetStartOnFace(*tiles);
  // A tile with its joint takes 303, so the decor replaces the tile diagonally beside the one at
  // the start. The other piece lies alone on a bare wall and has no tiles below it to follow.
  const Ref<SurfaceRegion> decor = lay(wall, {tile.X - 303, tile.Y - 303}), alone = lay(bare, {800, 800});
  // Its left side is 100 - 251.5 = -151.5 from the start, which is also the right side of the
  // decor: -303 + 151.5.
  const Ref<SurfaceRegion> border = DrawBare(room, wall, {tile.X + 100, tile.Y - 280}, {503, 80});  // beside the decor
  // Wall 6 runs against the x axis, so its start is turned into room coordinates. There a shift
  // has the same sign as on the first wall.
  const auto getStart = [&] {
    return bare->CoordinateSpace->ToGlobalSpace(Geom2D::Convert::Cast(GetStartOnFace(*alone))).X;
  };
  const float start = getStart();

  const auto expectMoved = [&](double by, const char* edit) {
    EXPECT_NEAR(GetStartOnFace(*tiles).X, tile.X + by, 0.1) << edit;
    EXPECT_NEAR(getStart(), start + by, 0.1) << edit;
    EXPECT_NEAR(GetStartOnFace(*decor).X, tile.X - 303 + by, 0.1) << edit;
    EXPECT_NEAR(decor->Transform.OffsetX(), tile.X - 303 + by, 0.1) << edit;
    EXPECT_NEAR(border->OriginalArea.GetBounds().MinX(), tile.X - 151.5 + by, 0.1) << edit;
  };
  // The floor gets 60 longer, so its middle and the tiles that start there move by 30.
  const WallPlaces longer{{room.Room->Walls[3], Mm(4060, 1500), Mm(4060, 3000)}};
  room.Edit(New<MoveWallsCommand>(*room.Room, longer, MovedBy::Measure));
  expectMoved(30, "a length");
  room.Undo();
  expectMoved(0, "undone");
}

// The border lies on the cut row at the top of an area whose tiles start at its bottom.
TEST(DrawnAreas, StayWithTheirBorderWhenTheOppositeSideIsPulled) {
  FurnishedRoom room;
  // Two rows of 600, each with a joint of 3, end at 600 + 2 x 603 = 1806. The border lies on the
  // cut row from there to 2000, so the area below reads 1806 as its top.
  const Ref<SurfaceRegion> tiles = room.Lay({1900, 3600, 600, 2000}, MakeSchema(300, 600, 3)),
                           border = room.Lay({1900, 3600, 1806, 2000}, MakeSchema(100, 100, 3));
  const auto expectBottom = [&](int bottom) {
    EXPECT_EQ(room.Read(*tiles), (Sides{1900, 3600, bottom, 1806}));
    EXPECT_EQ(room.Read(*border), (Sides{1900, 3600, 1806, 2000}));
  };
  // The height goes from 1400 to 1650 and the middle down by 125, which is positive y. So the top
  // stays at 2000 and the bottom goes from 600 to 350. The border must stay on the upper row
  // although the tiles are counted from the side that moved.
  const auto pull = AffineTransform::CreateTransform(1, 1650 / 1400.0, 0, {0, 125});
  room.Edit(New<RegionEditCommand>(room.Wall()->FrontFace, tiles, pull));
  expectBottom(350);
  room.Undo();
  expectBottom(600);
  // The redo is done on the commands directly, so the frame that updates the room is run here
  // before the places are read.
  room.Commands.Redo();
  room.Frame();
  expectBottom(350);
}

// It has the tiles of that area, so it stays one of their rows when the height of the room is corrected.
TEST(DrawnAreas, StayTheUppermostRowOfAnArea) {
  FurnishedRoom room;
  room.Lay({1900, 3600, 0, 2500}, MakeSchema(200, 100));
  const Ref<SurfaceRegion> row = room.Lay({1900, 3600, 2400, 2500}, MakeSchema(200, 100));
  // As a border the row would go to 2430. As a row of the area it stays on the joint at 2400 and
  // takes up the 30 itself.
  room.Edit(room.SetHeight(2530));
  EXPECT_EQ(room.Read(*row), (Sides{1900, 3600, 2400, 2530}));
}

// The others have half the height, so that the area cuts none of them either.
TEST(DrawnAreas, StayWhenTheTilesBelowAreExchanged) {
  FurnishedRoom room;
  room.Tile();
  // The area takes the place of one tile of 200 x 100, so it would go along if the exchange
  // counted as a move of the tiles.
  const Ref<SurfaceRegion> area = room.Draw({2100, 2300, 1200, 1300});
  const AffineTransform place = area->Transform;
  NoSelection selection;
  const Ref<SurfaceRegion> tiles = room.Face().BackgroundRegion;
  const auto others = New<TiledSurfaceRegion>(tiles->OriginalArea, tiles->Transform, MakeSchema(200, 50),
                                              GroutFactory::GetDefaultGrout());
  room.Edit(TilingHelper::CreateCoverCommand(selection, *room.Room, room.Wall()->FrontFace, tiles, others));
  EXPECT_EQ(area->Transform, place);
  room.Undo();
  EXPECT_EQ(area->Transform, place) << "undone";
}

// The area is counted from the wall's upper edge, and its tiles from its middle: both move with the ceiling.
TEST(DrawnAreas, ComeBackWithTheirTiles) {
  FurnishedRoom room;
  const Ref<SurfaceRegion> area = room.Draw({1800, 4000, 0, 2500});
  // The start is put at the lower left corner but stored as an offset from the middle, so it has
  // to change whenever the size of the area does.
  const Distance2 start = GetStartAtKeyPoint(*As<TiledSurfaceRegion>(area), KeyPoint::BottomLeft);
  room.Edit(New<SetRegionOffsetPointCommand>(room.Wall()->FrontFace, area, start));
  const AffineTransform place = area->Transform;
  room.Edit(room.SetHeight(2570));
  room.Edit(room.SetLength(3700));
  EXPECT_EQ(room.Read(*area), (Sides{1800, 3700, 0, 2570}));
  // The middle has moved with both edits, so the stored offset is another one by now. It still has
  // to mean the lower left corner, to within 0.1 mm.
  EXPECT_TRUE(area->StartingPointOffset.EpsilonEquals(
      GetStartAtKeyPoint(*As<TiledSurfaceRegion>(area), KeyPoint::BottomLeft), Distance::FromMM(0.1f)));
  // Takes back the length and then the height, while the start that was set before stays. Place
  // and offset must then be exactly the stored ones.
  room.Undo();
  room.Undo();
  EXPECT_EQ(area->Transform, place);
  EXPECT_EQ(area->StartingPointOffset, start);
}

}  // namespace
}  // namespace tessor
