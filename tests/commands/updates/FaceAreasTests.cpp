/*
 * Builds small rooms on a RoomStage, puts blocks, roof slopes and openings into them, and checks
 * how much of each face is left to cover. Lengths go in as millimetres, while BackgroundOf is
 * compared with square metres worked out by hand from the plan and a room height of 2.5 m. Each
 * case gets a stage of its own, so nothing carries over between cases. Where a test runs commands
 * directly on the stage's Commands, it calls Frame before it reads results; after the stage's own
 * helpers it reads them at once.
 */
#include <gtest/gtest.h>

#include "commands/RoomStage.h"
#include "commands/elements/BindingCommands.h"
#include "commands/elements/BindingHelper.h"
#include "commands/elements/DeleteCommands.h"
#include "commands/elements/RoofBevelCommands.h"
#include "geometry/shapes/PathSegments.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "math/vectors/Float2Extensions.h"
#include "model/products/SurfaceMaterial.h"

namespace tessor {
namespace {

// Takes the corners by value, so the caller's plan stays as it was. The turn is about the origin
// and not about the middle of the room, so a block's centre must go through the same function to
// keep its place in the room.
std::vector<Float2> TurnPlan(std::vector<Float2> corners, float degrees) {
  for (Float2& corner : corners) corner = Rotate(corner, Angle::FromDegrees(degrees));
  return corners;
}

// Counts the corners of the face's visible area, which should be one polygon: a hairline would add corners or a ring.
size_t CountCornersShown(const ConstructionFace& face) {
  size_t corners = 0;
  // In a closed outline there are as many sides as corners. Sides without length are skipped,
  // since they would count a corner twice. Curved sides are not counted at all.
  for (const Geom2D::PathSegment& side : Geom2D::PathSegments(face.BackgroundRegion->FinalArea))
    corners += side.IsStraight() && side.Start != side.End();
  return corners;
}

// At the ceiling a slope reaches inwards by Drop / tan(Degrees), and that strip is lost. In the
// first case it is 1250 mm deep, which leaves 4 * (3 - 1.25) = 7 m².
TEST(ApplyFaces, ShowsOfTheCeilingWhatTheSlopesLeaveOfTheRoom) {
  struct Case {
    const char* Name;
    std::vector<Float2> Corners;
    size_t Wall;
    float Drop, Degrees;
    double Ceiling;
  };
  // At the cut corner the strip is 1150 / tan(54°) = 835.5 mm deep. It widens inwards up to the
  // neighbouring walls, so it takes 2.900 of 23.851 m², more than the wall's length times the
  // depth. The last room has 29.4525 m² with its bay and loses 4.95 * 1.25 along the wall on its
  // left.
  const Case cases[] = {
      {"turned", TurnPlan({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, 11), 0, 1250, 45, 7},
      {"a cut corner", {{0, 0}, {5950, 0}, {5950, 2400}, {4125, 4300}, {0, 4300}}, 2, 1150, 54, 20.951},
      {"a wall without a level top",
       {{0, 0}, {1300, 0}, {1300, -600}, {4600, -600}, {4600, 0}, {5550, 0}, {5550, 4950}, {0, 4950}},
       7,
       1250,
       45,
       23.265},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.Name);
    RoomStage stage;
    stage.AddWalls(c.Corners);
    const auto slope =
        New<CreateRoofBevelCommand>(*stage.Room, Distance::FromMM(c.Drop), Angle::FromDegrees(c.Degrees));
    stage.Commands.Do(slope);
    // The new slope belongs to the chosen wall only through this binding, so the command that
    // creates it has to run first: its NewRoofBevel is what gets bound.
    DoAndCommit(stage.Commands,
                BindingHelper::MakeObjectBindingCommand(*stage.Room, stage.Room->Walls[c.Wall],
                                                        New<RoofBevelBindingChild>(slope->NewRoofBevel)));
    stage.Frame();
    EXPECT_NEAR(BackgroundOf(*stage.Room->Ceiling->Face), c.Ceiling, 0.001);
  }
}

// Also behind a slit that is too narrow for a tile and a hand.
TEST(ApplyFaces, HidesTheWallBehindABlockThatTouchesItButForRounding) {
  struct Case {
    float Gap, Degrees;
    double Hidden;
  };
  // A negative gap puts the block slightly into the wall. A turn of 0.003° moves the ends of the
  // back by only 0.026 mm. Between 55 and 60 mm lies the limit from which the wall behind counts
  // as reachable.
  for (const Case& c :
       {Case{-0.007f, 0, 1.2}, Case{0.01f, 0, 1.2}, Case{0, 0.003f, 1.2}, Case{55, 0, 1.2}, Case{60, 0, 0}}) {
    RoomStage stage;
    stage.AddWalls({{0, 0}, {6000, 0}, {6000, 3000}, {0, 3000}});
    stage.AddBlock({5000, 100 + c.Gap}, {1000, 200, 1200}, c.Degrees);
    EXPECT_NEAR(BackgroundOf(*stage.Room->Walls[0]->FrontFace), 15 - c.Hidden, 0.001) << c.Gap << ", " << c.Degrees;
  }
}

// The casing ends 10 mm below the ceiling and hides its own plan of 0.25 * 0.2 = 0.05 m² there. It
// stands 75 mm from the left wall or from the right one, too far for the space beside it to be
// hidden as well.
TEST(ApplyFaces, HidesTheCeilingAboveAPipeCasingThatNearlyReachesIt) {
  for (const float x : {200.0f, 5800.0f}) {
    RoomStage stage;
    stage.AddWalls({{0, 0}, {6000, 0}, {6000, 3000}, {0, 3000}});
    stage.AddBlock({x, 1500}, {250, 200, 2490});
    EXPECT_NEAR(BackgroundOf(*stage.Room->Ceiling->Face), 18 - 0.05, 0.001) << x;
  }
}

// The expected sums are for the outside of the solids taken together: what is buried in a wall or
// another block, or rises above the ceiling, adds nothing.
TEST(ApplyFaces, LeavesOutWhatLiesInsideSomethingSolid) {
  struct Box {
    Float2 Center;
    Float3 Size;
  };
  // Faces is written as front + ends + top. For the block half in the wall, only 100 mm of its
  // depth is in the room: 1.2 for the front, 2 * 0.1 * 1.2 for the ends and 0.1 for the top. The
  // two blocks in one another cover 1.8 m together, as they share 200 mm, and their fronts must
  // not be counted twice although they are not quite in one plane. The block out of doors shows
  // four sides and its top, but no underside.
  const struct {
    const char* Name;
    std::vector<Box> Blocks;
    double Wall, Faces;  // m², of the wall at y = 0 and of all faces of the blocks
  } cases[] = {
      {"0.3 mm off the wall", {{{2000, 100.3f}, {1000, 200, 1200}}}, 8.8, 1.2 + 0.48 + 0.2},
      {"half in the wall", {{{2000, 0}, {1000, 200, 1200}}}, 8.8, 1.2 + 0.24 + 0.1},
      {"through the wall", {{{2000, 0}, {1000, 600, 1200}}}, 8.8, 1.2 + 0.72 + 0.3},
      {"higher than the room", {{{2000, 100}, {1000, 200, 2700}}}, 7.5, 2.5 + 1},
      {"in one another, the fronts 0.3 mm apart",
       {{{1500, 100}, {1000, 200, 1000}}, {{2300, 100.15f}, {1000, 200.3f, 1000}}},
       8.2,
       1.8 + 0.4 + 0.36},
      {"in one another, the fronts 0.07 mm apart",
       {{{1500, 100}, {1000, 200, 1000}}, {{2300, 100.035f}, {1000, 200.07f, 1000}}},
       8.2,
       1.8 + 0.4 + 0.36},
      {"out of doors by itself", {{{2000, -2000}, {1000, 500, 1000}}}, 10, 3.5},
      {"one wholly in another", {{{2000, 250}, {1000, 500, 1000}}, {{2000, 250}, {400, 400, 800}}}, 9, 2.5},
  };
  for (const auto& [name, blocks, wall, faces] : cases) {
    SCOPED_TRACE(name);
    RoomStage stage;
    stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
    for (const auto& [center, size] : blocks) stage.AddBlock(center, size);
    double shown = 0;
    for (const Ref<Mural>& block : stage.Room->Murals)
      for (const Ref<ConstructionFace>& face : block->AllFaces()) shown += BackgroundOf(*face);
    EXPECT_NEAR(shown, faces, 0.002);
    EXPECT_NEAR(BackgroundOf(*stage.Room->Walls[0]->FrontFace), wall, 0.002);
    // One undo for each block has to bring back the whole wall of 4 * 2.5 = 10 m², which shows
    // that no cut outlives the block that made it.
    for (size_t i = 0; i < blocks.size(); i++) stage.Undo();
    EXPECT_NEAR(BackgroundOf(*stage.Room->Walls[0]->FrontFace), 10, 0.001);
  }
}

// A slit is left when a wall is moved away from its block by a few centimetres.
TEST(ApplyFaces, LeavesOutTheSlitsAroundABlock) {
  const std::vector<Float2> box{{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}},
      chimney{{0, 0}, {1000, 0}, {1000, 400}, {2000, 400}, {2000, 0}, {4000, 0}, {4000, 3000}, {0, 3000}};
  // In the first case the block ends 45 mm before the wall, so the wall behind it loses 0.6 +
  // 0.045 m over a height of 1 m, and the floor loses 0.645 * 0.4. In the second, 50 mm are left
  // above the block too, so the walls lose their full height and the ceiling as much as the floor.
  // The pilaster also stands 50 mm from the corner but is only 20 mm deep, so that space stays
  // visible along with both its ends.
  const struct {
    const char* Name;
    std::vector<Float2> Corners;
    Float2 Center;
    Float3 Size;
    double Walls, Block, Floor, Ceiling;  // m² that are left of each
  } cases[] = {
      {"one wall moved away", box, {3655, 200}, {600, 400, 1000}, 35 - 0.645 - 0.4, 0.6 + 0.4 + 0.24, 12 - 0.258, 12},
      {"two walls and the ceiling moved away",
       box,
       {3650, 250},
       {600, 400, 2450},
       35 - (0.65 + 0.45) * 2.5,
       (0.6 + 0.4) * 2.45,
       12 - 0.2925,
       12 - 0.2925},
      {"flush with a chimney breast",
       chimney,
       {2330, 200},
       {600, 400, 1000},
       37 - 0.63 - 0.4,
       0.6 + 0.4 + 0.24,
       11.6 - 0.252,
       11.6},
      {"in a corner of 82°, 2 cm off the one wall and 5 off the other, 4 below the ceiling",
       {{0, 0}, {4000, 0}, {4000, 3000}, {421.62f, 3000}},
       {305.14f, 150},
       {500, 200, 2460},
       34.0196 - 2.0190,
       0.7 * 2.46,
       11.3676 - 0.1344,
       11.3676 - 0.1344},
      {"a pilaster beside a corner, where the space is wider than deep",
       box,
       {3800, 10},
       {300, 20, 2500},
       35 - 0.75,
       (0.3 + 0.02 + 0.02) * 2.5,
       12 - 0.006,
       12 - 0.006},
  };
  // Areas do not depend on the turn, so the same numbers must hold for each angle. 217° is there
  // besides the right angles because no wall is then parallel to an axis.
  for (const auto& c : cases)
    for (const float degrees : {0.0f, 90.0f, 217.0f}) {
      SCOPED_TRACE(c.Name + std::string(", turned by ") + std::to_string(degrees));
      RoomStage stage;
      stage.AddWalls(TurnPlan(c.Corners, degrees));
      const Ref<Mural> block = stage.AddBlock(TurnPlan({c.Center}, degrees).front(), c.Size, degrees);
      double walls = 0, sides = 0;
      for (const Ref<Wall>& wall : stage.Room->Walls) walls += BackgroundOf(*wall->FrontFace);
      for (const Ref<ConstructionFace>& side : block->AllFaces()) sides += BackgroundOf(*side);
      EXPECT_NEAR(walls, c.Walls, 0.0005);
      EXPECT_NEAR(sides, c.Block, 0.0005);
      EXPECT_NEAR(BackgroundOf(*stage.Room->Floor->Face), c.Floor, 0.0001);
      EXPECT_NEAR(BackgroundOf(*stage.Room->Ceiling->Face), c.Ceiling, 0.0001);
    }
}

// The block touches the first wall, and its end the second one at the corner. From there they part by 0.9°.
TEST(ApplyFaces, LeavesOutTheWedgeBehindABlockInACornerOutOfSquare) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {4000, 0}, {4047, 3000}, {0, 3000}});
  const Ref<Mural> block = stage.AddBlock({3700, 300}, {600, 600, 2500});
  double shown = 0;
  for (const Ref<ConstructionFace>& side : block->Faces) shown += BackgroundOf(*side);
  EXPECT_NEAR(shown, 2 * 0.6 * 2.5, 0.001);
  EXPECT_NEAR(BackgroundOf(*stage.Room->Walls[1]->FrontFace), (3.0004 - 0.6) * 2.5, 0.01);
}

// The end of the first block touches the second wall at a corner, and is turned from it by 0.0012 radians: they are
// 0.12 mm apart at the other corner. The second block is 60 mm away, and so just far enough for a hand.
TEST(ApplyFaces, HidesTheSameWhereverTheRoomIsTurned) {
  // The touching block hides 0.1 * 1 m² of the second wall's 7.5. The other ends at x = 3940 and
  // hides nothing, so both sides of the limit are tried at each angle, where rounding differs.
  for (const float degrees : {0.0f, 37.0f, 45.0f, 90.0f})
    for (const auto& [blockX, shown] : {std::pair(3600.0f, 7.4), {3540.0f, 7.5}}) {
      RoomStage stage;
      const float slant = blockX == 3600 ? 3.6f : 0;
      stage.AddWalls(TurnPlan({{0, 0}, {4000, 0}, {4000 + slant, 3000}, {0, 3000}}, degrees));
      stage.AddBlock(TurnPlan({{blockX, 50}}, degrees).front(), {800, 100, 1000}, degrees);
      EXPECT_NEAR(BackgroundOf(*stage.Room->Walls[1]->FrontFace), shown, 0.001) << blockX << ", " << degrees;
    }
}

// Corners are counted here and not areas, because a hairline is too small to show up in an area
// within the tolerances used elsewhere.
TEST(ApplyFaces, LeavesNoHairlinesInARoomThatIsOutOfSquare) {
  for (float degrees = 0; degrees < 90; degrees += 7) {
    SCOPED_TRACE(degrees);
    const std::vector<Float2> corners = TurnPlan({{-13, -16}, {3988, -19}, {3999, 2976}, {-16, 3020}}, degrees);
    RoomStage stage;
    stage.AddWalls(corners);
    EXPECT_EQ(CountCornersShown(*stage.Room->Floor->Face), 4u);
    EXPECT_EQ(CountCornersShown(*stage.Room->Ceiling->Face), 4u);

    // The opening starts at the floor, so its threshold adds a tongue to the floor's outline: four
    // corners more than the room's own four.
    stage.AddAperture(stage.Room->Walls[2], {900, 2000}, 500, 0);
    EXPECT_EQ(CountCornersShown(*stage.Room->Floor->Face), 8u) << "the threshold is one with the floor";

    // The block's middle is 500 mm along the wall and the block is 1000 mm wide, so it begins
    // exactly at the first corner. It then takes a notch out of the wall's corner and leaves an L
    // with six corners; a sliver left beside it would give eight.
    const Float2 along = (corners[1] - corners[0]).Normalize();
    stage.AddBlock(corners[0] + along * 500 + along.CwOrt() * 100, {1000, 200, 1200},
                   along.GetPolarAngle().ToDegrees());
    EXPECT_EQ(CountCornersShown(*stage.Room->Walls[0]->FrontFace), 6u) << "the block ends where the wall does";
  }
}

TEST(ApplyFaces, JoinsNoRevealWithTheBackOfAWall) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {5000, 0}, {5000, 2000}, {2000, 2000}, {2000, 4000}, {0, 4000}});
  // The window begins 150 mm from the corner where the room turns, so one reveal runs parallel to
  // the neighbouring wall and close behind its front. Each reveal must still keep an area of its
  // own.
  const Ref<Aperture> window = stage.AddAperture(stage.Room->Walls[3], {1000, 800}, 150, 1000);
  for (const Ref<ConstructionFace>& side : window->FrontHalf->SideFaces) EXPECT_GT(BackgroundOf(*side), 0.1);
}

// Picks the side whose normal is closest to the given direction, so it also works for a turned
// block, where no normal matches exactly. The reference points into the block, which must stay
// alive, and the block needs at least one side.
const ConstructionFace& GetSideTowards(const Mural& block, Float3 normal) {
  return *std::ranges::max(block.Faces, {},
                           [&](const auto& side) { return Float3::Dot(side->CoordinateSpace->Normal, normal); });
}

TEST(ApplyFaces, SpreadsNoTilesOfABlockOverTheBackOfAWall) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  const float thickness = stage.Room->Walls[0]->Thickness.ToMM();
  // The block fills the wall from front to back, so its side towards -Y lies in the plane of the
  // wall's back. Nothing of that side may be covered.
  const Ref<Mural> block = stage.AddBlock({2000, -thickness / 2}, {1000, thickness, 1200});
  // The regions are replaced directly and not by a command, so the faces have to be rebuilt before
  // the result is read.
  for (const Ref<ConstructionFace>& side : block->Faces)
    side->BackgroundRegion = New<TexturedSurfaceRegion>(side->Area, AffineTransform(), New<SurfaceMaterial>());
  stage.Rebuild();
  EXPECT_EQ(BackgroundOf(GetSideTowards(*block, -Float3::UnitY())), 0);
}

// The tops cross in a patch of 0.2 by 0.5 m, so together they show 1 + 0.3 - 0.1 = 1.2 m². Which
// of the two keeps the patch is left open, and only the sum is checked.
TEST(ApplyFaces, CountsOnceWhatFacesInOnePlaneHaveInCommon) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  const Ref<Mural> block = stage.AddBlock({2000, 1500}, {2000, 500, 1000});
  const Ref<Mural> across = stage.AddBlock({2700, 1500}, {200, 1500, 1000});
  EXPECT_NEAR(BackgroundOf(*block->TopFace) + BackgroundOf(*across->TopFace), 1.2, 0.0001);

  // From opposite sides of the block, and 10 mm into each other.
  const Ref<Aperture> windows[] = {stage.AddAperture(GetSideTowards(*block, Float3::UnitY()), {300, 300}, 705, 100),
                                   stage.AddAperture(GetSideTowards(*block, -Float3::UnitY()), {300, 300}, 705, 100)};
  // Each window begins 705 mm from the opposite end of a side 2000 mm long, so they span 705 to
  // 1005 and 995 to 1295. Their sills share 10 mm: 0.3 + 0.3 - 0.01 = 0.59 m, over the block's
  // depth of 0.5 m.
  double sills = 0;
  for (const Ref<Aperture>& window : windows) sills += BackgroundOf(*window->FrontHalf->SideFaces[3]);
  EXPECT_NEAR(sills, 0.59 * 0.5, 0.0001);
}

TEST(ApplyFaces, ShowsTheWallInPlaceOfARevealWhereAnOpeningEndsWithItsBlock) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  // The block's end stands against the wall at x = 0 and hides 0.2 * 2 = 0.4 m² of it. The opening
  // starts at that same end, so it has no reveal there and 0.2 * 0.3 = 0.06 m² of the wall can be
  // seen through it.
  const Ref<Mural> block = stage.AddBlock({500, 1500}, {1000, 200, 2000});
  const Ref<Aperture> window = stage.AddAperture(GetSideTowards(*block, Float3::UnitY()), {300, 300}, 0, 1000);
  EXPECT_NEAR(BackgroundOf(*stage.Room->Walls[3]->FrontFace), 7.5 - 0.4 + 0.06, 0.0001);
  EXPECT_EQ(BackgroundOf(*window->FrontHalf->SideFaces[0]), 0);
  EXPECT_EQ(BackgroundOf(GetSideTowards(*block, -Float3::UnitX())), 0);
}

TEST(ApplyFaces, CutsAWindowThroughTheCapsWhereItsWallOrSlopeEnds) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {5000, 0}, {5000, 2000}, {2000, 2000}, {2000, 4000}, {0, 4000}});
  const Ref<Wall> wall = stage.Room->Walls[2], thickWall = stage.Room->Walls[3];
  // The thickness is set before the slope and the windows are added, so that they are made for the
  // thick wall.
  thickWall->Thickness = Distance::FromMM(400);
  const Ref<RoofBevel> slope = stage.AddSlope(thickWall, 1250, 45);
  // Both windows are close to an end of their host: the one in the slope begins 60 mm from it, and
  // the one in the wall ends at 2150 + 800 = 2950 of 3000 mm.
  const std::pair<Ref<Construction>, Ref<Aperture>> windows[] = {
      {slope, stage.AddAperture(*slope->FrontFace, {660, 780}, 60, 220)},
      {wall, stage.AddAperture(wall, {800, 1000}, 2150, 900)}};
  for (const auto& [host, window] : windows) {
    const ConstructionFace& mouth = *window->FrontHalf->FrontFace;
    for (const Ref<ConstructionFace>& cap : host->AllFaces()) {
      // Faces that can join others are passed over, which leaves the caps. What is left of a cap
      // is projected onto the plane of the window's mouth, and there the two may share less than
      // 10 mm².
      if (cap->CanJoin()) continue;
      Area inTheWay = Geom2D::AreaTools::ReprojectAreaOnTarget(cap->BackgroundRegion->FinalArea, *cap->CoordinateSpace,
                                                               *mouth.CoordinateSpace);
      inTheWay.Intersect(mouth.Area);
      EXPECT_LT(inTheWay.CalculateArea(), 10);
    }
  }
}

// A room 2.5 m high with a slope of 45° that rises from 1.25 m, and a block 0.8 m wide and 0.5 m deep.
TEST(ApplyFaces, EndsABlockAndARoofSlopeWhereTheyMeet) {
  const double slant = std::sqrt(2);
  // The roof is 1.25 m high at the wall and rises by as much as one moves away, up to the ceiling
  // at 1.25 m. Against the wall, the block's front is thus 1.75 m high and its side 1.5 on
  // average. The free block's side lies half under the slope, from 2.25 to 2.5 m high, and half
  // under the level ceiling. The top is 0 throughout, as the block is as high as the room.
  const struct {
    const char* Name;
    float FromWall;  // mm, to the block's back
    double Front, Side, Top, LostSlope;
  } cases[] = {
      {"against the slope's wall", 0, 0.8 * 1.75, 0.5 * 1.5, 0, 0.8 * 0.5 * slant},
      // Behind the block, the last millimetre of the slope is too near to it to be covered.
      {"free, below the slope's upper edge", 1000, 0.8 * 2.5, 0.25 * 2.375 + 0.25 * 2.5, 0,
       0.8 * (0.25 * slant + 0.001)},
      {"beyond the slope", 1500, 0.8 * 2.5, 0.5 * 2.5, 0, 0},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.Name);
    RoomStage stage;
    stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
    const Ref<Mural> block = stage.AddBlock({2000, c.FromWall + 250}, {800, 500, 2500});
    const Ref<RoofBevel> slope = stage.AddSlope(stage.Room->Walls[0], 1250, 45);
    const double whole = 4 * 1.25 * slant;
    // Reads the faces anew at each call, so the same numbers can be checked after the slope is
    // added, after a full rebuild and after an undo.
    const auto expectCut = [&] {
      EXPECT_NEAR(BackgroundOf(GetSideTowards(*block, Float3::UnitY())), c.Front, 0.0001);
      EXPECT_NEAR(BackgroundOf(GetSideTowards(*block, Float3::UnitX())), c.Side, 0.0001);
      EXPECT_NEAR(BackgroundOf(*block->TopFace), c.Top, 0.0001);
      EXPECT_NEAR(BackgroundOf(*slope->FrontFace), whole - c.LostSlope, 0.0001);
    };
    expectCut();
    stage.Rebuild();
    expectCut();

    // The cut has to work both ways: without the slope the block gets its full front back, and
    // without the block the slope is whole again.
    stage.Edit(RoofBevelDeleteCommandMaker::CreateRoofBevelDeleteCommand(slope, *stage.Room));
    EXPECT_NEAR(BackgroundOf(GetSideTowards(*block, Float3::UnitY())), 0.8 * 2.5, 0.0001);
    stage.Undo();
    expectCut();
    stage.Edit(MuralDeleteCommandMaker::CreateMuralDeleteCommand(block, *stage.Room));
    EXPECT_NEAR(BackgroundOf(*slope->FrontFace), whole, 0.0001);
  }
}

// Two slopes of 45° that rise from 1.25 m meet above the diagonal of the corner, and a side of the block stands below
// that line. Before the side is the one slope, and behind it the other.
TEST(ApplyFaces, ShowsABlockUpToTheLineWhereTwoRoofSlopesMeet) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  for (const int wall : {0, 3}) stage.AddSlope(stage.Room->Walls[wall], 1250, 45);
  // The block's middle is set back by half its depth, so the side facing outwards passes through
  // (700, 700) and runs along the diagonal. The roof above it is 1.25 m plus the distance from the
  // corner along either wall, on average 1.25 + 0.7 over the side's 0.6 m. Its far end is at about
  // 0.91 m, still short of the level ceiling.
  const Float2 middle(700, 700), outwards = Float2(1, -1).Normalize();
  const Ref<Mural> block = stage.AddBlock(middle - outwards * 100, {600, 200, 2500}, 45);
  EXPECT_NEAR(BackgroundOf(GetSideTowards(*block, Float3(outwards, 0))), 0.6 * (1.25 + 0.7), 0.001);
}

// The slope of 45° ends at an inner corner with an upright triangle of 1.25 m by 1.25 m, up to the ceiling. That
// continues a wall of 2 m, so what faces the same way is covered as one.
TEST(ApplyFaces, KeepsTheEndOfARoofSlopeBesideABlock) {
  // The wall gives 2 * 2.5 = 5 m². The block's side is 1 m wide and shows below the slope, from
  // 2.25 down to 1.25 m high, which makes 1.75. The block before the end leaves only the tip of
  // the triangle that reaches 0.25 m past it, while the block under the slope leaves the whole
  // triangle.
  const struct {
    const char* Name;
    Float2 Center;
    double Shown;  // m², of the wall, the triangle and the block's side in their plane
  } cases[] = {
      {"a block before the end, which hides most of it", {1500, 1750}, 5 + 1.75 + 0.25 * 0.25 / 2},
      {"a block under the slope, flush with the end", {1500, 2250}, 5 + 1.75 + 1.25 * 1.25 / 2},
  };
  for (const auto& [name, center, shown] : cases) {
    SCOPED_TRACE(name);
    RoomStage stage;
    stage.AddWalls({{0, 0}, {4000, 0}, {4000, 2000}, {2000, 2000}, {2000, 4000}, {0, 4000}});
    const Ref<RoofBevel> slope = stage.AddSlope(stage.Room->Walls[3], 1250, 45);
    const Ref<Mural> block = stage.AddBlock(center, {1000, 500, 2500});
    // The side in question lies at y = 2000 in both cases, so it faces +Y for the block before
    // that plane and -Y for the one behind it.
    const Float3 towardsEnd = center.Y < 2000 ? Float3::UnitY() : -Float3::UnitY();
    const double wall = BackgroundOf(*stage.Room->Walls[2]->FrontFace), end = BackgroundOf(*slope->LeftFrontFace);
    EXPECT_NEAR(wall + end + BackgroundOf(GetSideTowards(*block, towardsEnd)), shown, 0.0001);
  }
}

TEST(ApplyFaces, ClosesABlockAboveTheRoofIn3D) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  const Ref<Mural> block = stage.AddBlock({2000, 250}, {800, 500, 2500});
  const ConstructionFace& front = GetSideTowards(*block, Float3::UnitY());
  stage.AddAperture(front, {400, 400}, 200, 1600);  // from 150 mm below the slope to 250 mm above it
  stage.AddSlope(stage.Room->Walls[0], 1250, 45);
  // The slope meets the front at a height of 1.75 m, and the window is cut out of both parts: 0.15
  // m of its height below that line and 0.25 m above. The upper part is not covered but kept in
  // OverlapArea, in mm², so that the block is closed when drawn.
  EXPECT_NEAR(BackgroundOf(front), 0.8 * 1.75 - 0.4 * 0.15, 0.0001);
  EXPECT_NEAR(front.OverlapArea.CalculateArea() / 1e6, 0.8 * 0.75 - 0.4 * 0.25, 0.0001);
}

// A completely hidden face has no regions that could change, but it must be reported since its hidden part is drawn
// too. The window is seen from the back of the block also through a slit.
TEST(ApplyFaces, TellsOfAFaceWhoseHiddenPartChanges) {
  for (const float gap : {0.0f, 50.0f}) {
    RoomStage stage;
    stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
    const Ref<Mural> block = stage.AddBlock({2000, 100 + gap}, {1000, 200, 2000});
    const Ref<ConstructionFace> back =
        std::ranges::min(block->Faces, {}, [](const auto& side) { return side->CoordinateSpace->Normal.Y; });
    // The window is behind the block both before and after the move, from 1600 to 2000 mm and then
    // from 1900 to 2300, while the block spans 1500 to 2500. Only the hidden part of the back
    // changes.
    const Ref<Aperture> window = stage.AddAperture(stage.Room->Walls[0], {400, 400}, 1600, 1000);

    WeakEventHandle handle;
    std::vector<Ref<ConstructionFace>> heard;
    // Subscribed after the window is in place, so that its creation is not counted. The move must
    // then report the back exactly once, neither missed nor repeated.
    stage.Updates->ConstructionFace().Invalidated().Subscribe(
        handle, [&](const Ref<ConstructionFace>& face) { heard.push_back(face); });
    const Ref<Binding> binding = BindingExtensions::TryGetParentBinding(*window, *stage.Room);
    DoAndCommit(stage.Commands, New<SetApertureRelativeDistanceCommand>(binding, Mm(1900, 0)));
    stage.Frame();
    EXPECT_EQ(std::ranges::count(heard, back), 1) << gap;
  }
}

}  // namespace
}  // namespace tessor
