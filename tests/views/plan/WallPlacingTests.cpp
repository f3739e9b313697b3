/*
 * Checks how the placing tools of the wall elevation turn pointer positions into openings, blocks,
 * room objects and murals in the room. A test puts a wall on the stage, hands a create behavior to
 * Use, sends clicks, taps or drags, and then reads the result from the room's lists. Pointer
 * positions are in elevation millimetres: x runs along the wall from its start and y runs down
 * from its top, so on a wall 2500 high a pointer at y 600 means a height of 1900. Expected places
 * are in room coordinates, where z goes up from the floor. Boxes are given by their middle,
 * openings by an upper corner.
 */
#include <gtest/gtest.h>

#include "commands/core/ElementFactories.h"
#include "model/derived/MuralHelper.h"
#include "model/derived/RoofedRooms.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "model/elements/RoomObject.h"
#include "model/products/ConstructiveAperture.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Bindings.h"
#include "model/settings/Settings.h"
#include "model/tiling/Tilings.h"
#include "views/base/Events.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"
#include "views/plan/DescribeShapes.h"
#include "views/plan/PlanStage.h"
#include "views/plan/wall/WallView.h"
#include "views/plan/wall/tools/ApertureCreateBehavior.h"
#include "views/plan/wall/tools/BoxAtWallPlacingTool.h"
#include "views/plan/wall/tools/WallMuralCreateTools.h"

namespace tessor {
namespace {

// The elevation of a wall that runs up in the plan and is 3 m long and 2.5 m high.
struct ElevationStage : PlanStage<WallView> {
  // Wall 1 runs from (4000, 0) to (4000, 3000), so an elevation x equals the room's y, and what
  // stands before the wall has a room x below 4000.
  ElevationStage() {
    AddWalls(Room(), {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed);
    Redraw();
    // With snapping on, a placed element could be pulled away from the pointer, and the exact
    // numbers expected below would no longer follow from it.
    View->ToolManager().GlobalSnappingState = false;
    View->ChangeWall(Room().Walls[1]);
  }
  Ref<IPickableItem> Selection() { return Framework.SelectionManager->Selection(); }
};

// The size set here is the product's own. The tests pass the same size to the create behavior a
// second time.
Ref<ConstructiveAperture> Opening(OpeningType type, Distance3 size) {
  const auto opening = New<ConstructiveAperture>();
  opening->OpeningType = type;
  opening->BaseScale = size;
  return opening;
}

// The front half of an opening starts at its upper corner.
void ExpectOpeningAt(const Ref<Aperture>& opening, Float3 corner, Distance3 size) {
  EXPECT_TRUE(opening->FrontHalfCoordinateSpace().OriginNative.EpsilonEquals(corner, 0.5f))
      << opening->FrontHalfCoordinateSpace().OriginNative.ToString();
  EXPECT_TRUE(opening->Scale.ToMM().EpsilonEquals(size.ToMM(), 0.5f)) << opening->Scale.ToMM().ToString();
}

// An opening is placed with its middle at the pointer, then pushed back inside the wall. The depth
// of 100 that goes in comes out as 150 in every case here.
TEST(WallPlacing, PutsOpeningsIntoTheWallWhereThePointerIsOrWhereTheyStart) {
  ElevationStage stage;
  // Places one opening and takes it back, so that the next call finds the wall empty again. The
  // returned reference keeps the opening alive after the undo, which lets the caller still check
  // its corner and size.
  const auto place = [&](OpeningType type, Distance3 size, std::optional<Float2> pointer) {
    stage.Use(New<WallBehaviors::ApertureCreateBehavior>(Opening(type, size), size));
    if (pointer) {
      stage.Click(*pointer);
    } else {
      // Without a pointer position just the release of the button is sent, so the opening lands
      // where the tool had put it at the start.
      stage.View->OnMouseUp(stage.MouseAt({}, MouseButton::Left));
      stage.Frame();
    }
    const auto opening = stage.Room().Apertures.back();
    EXPECT_EQ(stage.Selection(), opening);
    // Selection and binding have to be checked before the undo, while the opening is still part of
    // the room.
    EXPECT_TRUE(BindingExtensions::IsBoundTo(*opening, *stage.View->Wall(), stage.Room()));
    stage.Commands().Undo();
    stage.Frame();
    return opening;
  };
  const Distance3 window = Distance3::FromMM(1000, 100, 800), door = Distance3::FromMM(900, 100, 2000);
  // The window starts in the middle of the wall, at 1500 along it and 1250 up. Half its width of
  // 1000 and half its height of 800 give the corner at y 1000 and z 1650.
  ExpectOpeningAt(place(OpeningType::Window, window, {}), {4000, 1000, 1650}, Distance3::FromMM(1000, 150, 800));
  ExpectOpeningAt(place(OpeningType::Window, window, Float2(1000, 600)), {4000, 500, 2300},
                  Distance3::FromMM(1000, 150, 800));
  // Centred at 2900 the window would reach 3400, past the wall's end at 3000. Its middle is held
  // at 2500, so it begins at 2000.
  ExpectOpeningAt(place(OpeningType::Window, window, Float2(2900, 600)), {4000, 2000, 2300},
                  Distance3::FromMM(1000, 150, 800));
  ExpectOpeningAt(place(OpeningType::Door, door, {}), {4000, 1050, 2000}, Distance3::FromMM(900, 150, 2000));
  // A door follows the pointer along the wall but not in height: 1000 less half of 900 gives 550,
  // while its top stays at 2000 with its foot on the floor.
  ExpectOpeningAt(place(OpeningType::Door, door, Float2(1000, 600)), {4000, 550, 2000},
                  Distance3::FromMM(900, 150, 2000));
  // A door that is larger than the wall is shrunk to fit.
  ExpectOpeningAt(place(OpeningType::Door, Distance3::FromMM(5000, 100, 3000), {}), {4000, 0, 2400},
                  Distance3::FromMM(3000, 150, 2400));
}

TEST(WallPlacing, MakesNoOpeningInAWallThatIsTooLow) {
  for (const float wallHeight : {50, 100}) {
    ElevationStage stage;
    stage.Room().WallHeight = Distance::FromMM(wallHeight);
    stage.Redraw();
    const Distance3 size = Distance3::FromMM(1000, 100, 800);
    stage.Use(New<WallBehaviors::ApertureCreateBehavior>(Opening(OpeningType::Window, size), size));
    stage.MoveTo({1500, 25});
    // An empty list means that no preview is drawn either, so the user isn't shown an opening that
    // a click would then not make.
    EXPECT_EQ(GetBoundsOfTagged<ApertureCreationPreviewTag>(stage.View->VisibleShapes()), Texts());
    // A y of 25 lies within both wall heights, 50 and 100, so the missing opening is not due to a
    // click beside the wall.
    stage.Click({1500, 25});
    EXPECT_TRUE(stage.Room().Apertures.empty());
  }
}

// Undo works while a tool is in hand.
TEST(WallPlacing, KeepsToTheWallAsItIsNow) {
  ElevationStage stage;
  const Distance3 size = Distance3::FromMM(600, 400, 900);
  stage.Use(New<WallBehaviors::BlockCreateBehavior>(New<DefaultBlockFactory>(nullptr, size)));
  // Knots 2 and 3 are moved after the tool was picked, which shortens the wall from 3000 to 2000
  // behind its back. A tool that had kept the old length would place the block at 2700.
  for (const size_t corner : {2, 3}) stage.Room().Walls[corner]->StartKnot->Location.Y = Distance::FromMM(2000);
  stage.Redraw();
  // The pointer at 2800 is past the new end, so the middle is held at 2000 - 300 = 1700. The
  // height 2500 - 2050 = 450 is just half of the block's 900, so it stands on the floor.
  stage.Click({2800, 2050});
  const Float3 place = stage.Room().Murals.at(0)->Position->Location.ToMM();
  EXPECT_TRUE(place.EpsilonEquals({3800, 1700, 450}, 1)) << place.ToString();
}

TEST(WallPlacing, PutsBlocksAndObjectsInFrontOfTheWall) {
  ElevationStage stage;
  const Distance3 size = Distance3::FromMM(600, 400, 900);
  stage.Use(New<WallBehaviors::BlockCreateBehavior>(New<DefaultBlockFactory>(nullptr, size)));
  // A tap away from the waiting block must not place it. The block is 600 wide around 1500, so 200
  // is well outside it, while the next tap hits its middle.
  stage.Tap({200, 200});
  EXPECT_TRUE(stage.Room().Murals.empty());
  stage.Tap({1500, 1250});
  const auto block = stage.Room().Murals.at(0);
  EXPECT_EQ(stage.Selection(), block);
  // The x of 3800 is the wall's 4000 less half the depth of 400, so the back of the block touches
  // the wall.
  EXPECT_TRUE(block->Position->Location.ToMM().EpsilonEquals({3800, 1500, 1250}, 0.5f));

  const auto data = New<RoomObjectData>();
  data->Metadata = New<RoomObjectData::SaniMetadata>();
  data->Dimensions = size;
  stage.Use(New<WallBehaviors::RoomObjectCreateBehavior>(data));
  // The finger ends at 2950 along the wall and 50 above the floor. Half the width of 600 and half
  // the height of 900 hold the middle at 2700 and 450.
  stage.DragFinger({1500, 1250}, {2950, 2450});
  const auto object = stage.Room().Objects.at(0);
  EXPECT_EQ(stage.Selection(), object);
  EXPECT_TRUE(object->Position->Location.ToMM().EpsilonEquals({3800, 2700, 450}, 0.5f))
      << object->Position->Location.ToMM().ToString();
}

TEST(WallPlacing, StartsUnderTheSlopesOfAGable) {
  PlanStage<WallView> stage(LoadRoom("attic"));
  stage.View->ToolManager().GlobalSnappingState = false;
  const Ref<Wall> gable = stage.Room().Walls[3];
  stage.View->ChangeWall(gable);
  stage.Use(
      New<WallBehaviors::BlockCreateBehavior>(New<DefaultBlockFactory>(nullptr, Distance3::FromMM(3000, 400, 1500))));
  // The wall's middle is projected into the elevation, because the tap needs a 2D position and the
  // gable comes from a recorded room.
  stage.Tap(stage.View->GetCoordinateSpace().Project(stage.View->GetCenter().ToMM()));
  const auto front = BoxObjectPositionedItemDrawer::GetWallViewPolygon(*stage.Room().Murals.at(0)->Position,
                                                                       stage.View->GetCoordinateSpace());
  // What remains of the block's front after the face of the gable is subtracted is the part that
  // sticks out into the slopes. Up to 5 square millimetres are allowed for rounding.
  Area inSlope = Geom2D::AreaTools::FromPolygonPoints(Distance2::ToMmArray(front));
  inSlope.Subtract(gable->FrontFace->Area);
  EXPECT_LT(inSlope.CalculateArea(), 5);
}

// At an inner corner of an L-shaped room the floor continues past the end of the wall, so no
// neighbouring wall stops the box there. It must still stay within the length of the wall in view.
TEST(WallPlacing, KeepsABoxBeforeTheShownWallWhereTheRoomGoesOn) {
  const std::vector<Float2> lShape = {{0, 0}, {4000, 0}, {4000, 4000}, {2000, 4000}, {2000, 2000}, {0, 2000}};
  const std::vector<Float2> twoWalls = {{0, 0}, {4000, 0}, {4000, 3000}};
  const struct {
    const char* Case;
    std::vector<Float2> Corners;
    Outline Closed;
    int Wall;
    float Pointer;
    Float2 Expected;
  } cases[] = {{"past the end", lShape, Outline::Closed, 3, 3500, {2200, 2300}},
               {"past the start", lShape, Outline::Closed, 4, -900, {1700, 1800}},
               {"a room that is still open", twoWalls, Outline::Open, 0, 400, {400, 200}}};
  for (const auto& [name, corners, closed, wall, pointer, expected] : cases) {
    PlanStage<WallView> stage;
    AddWalls(stage.Room(), corners, closed);
    stage.Redraw();
    stage.View->ToolManager().GlobalSnappingState = false;
    stage.View->ChangeWall(stage.Room().Walls[wall]);
    const auto factory = New<DefaultBlockFactory>(nullptr, Distance3::FromMM(600, 400, 900));
    stage.Use(New<WallBehaviors::BlockCreateBehavior>(factory));
    stage.Click({pointer, 2000});
    const Float2 place = stage.Room().Murals.at(0)->Position->Location.ToMM().XY();
    EXPECT_TRUE(place.EpsilonEquals(expected, 1)) << name << place.ToString();
  }
}

// The wall is 1650 long. A block of 2000 is cut to that length, while an object keeps its size and
// is turned by 90 degrees, so that its depth lies along the wall.
TEST(WallPlacing, ShortensBlocksAndTurnsObjectsThatAreTooLongForTheWall) {
  PlanStage<WallView> stage;
  AddWalls(stage.Room(), {{0, 0}, {1650, 0}, {1650, 3000}, {0, 3000}}, Outline::Closed);
  stage.Redraw();
  stage.View->ToolManager().GlobalSnappingState = false;
  stage.View->ChangeWall(stage.Room().Walls[0]);
  stage.Use(
      New<WallBehaviors::BlockCreateBehavior>(New<DefaultBlockFactory>(nullptr, Distance3::FromMM(2000, 200, 1200))));
  stage.Click({300, 2000});
  EXPECT_EQ(stage.Room().Murals.at(0)->Position->Scale.X, Distance::FromMM(1650));

  // Its back is towards the nearer wall.
  for (const auto& [pointer, middle, degrees] : {std::tuple(200.0f, 375.0f, -90.0f), {1500.0f, 1275.0f, 90.0f}}) {
    const auto data = New<RoomObjectData>();
    data->Metadata = New<RoomObjectData::SaniMetadata>();
    data->Dimensions = Distance3::FromMM(1700, 750, 570);
    stage.Use(New<WallBehaviors::RoomObjectCreateBehavior>(data));
    stage.Click({pointer, 2400});
    const BoxObjectPositionInfo& box = *stage.Room().Objects.back()->Position;
    EXPECT_TRUE(box.Location.ToMM().EpsilonEquals({middle, 850, 285}, 1)) << box.Location.ToMM().ToString();
    EXPECT_NEAR(box.Rotation.ToDegrees(), degrees, 0.01f);
  }
}

TEST(WallPlacing, AtAKneeWallCutsBlocksAndRefusesObjectsThatAreTooHigh) {
  PlanStage<WallView> stage(MakeRoofedRoom({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, {{1, 1000}}));
  stage.View->ToolManager().GlobalSnappingState = false;
  stage.View->ChangeWall(stage.Room().Walls[1]);
  bool isTold = false;
  // The flag is only ever raised, so it tells whether the event came at any time up to the check.
  stage.View->ToolManager().EventBus.EventPushed.Add(
      &stage, [&](const IEvent& e) { isTold |= dynamic_cast<const NoRoomAtWallEvent*>(&e) != nullptr; });
  const Distance3 size = Distance3::FromMM(600, 400, 2000);
  stage.Use(New<WallBehaviors::BlockCreateBehavior>(New<DefaultBlockFactory>(nullptr, size)));
  stage.Click({800, 2000});
  const Float3 place = stage.Room().Murals.at(0)->Position->Location.ToMM();
  // The z of 1000 is half of 2000: the middle of a block that stands on the floor at its full
  // height, although the wall is lower than that.
  EXPECT_TRUE(place.EpsilonEquals({3800, 800, 1000}, 1)) << place.ToString();
  EXPECT_FALSE(isTold);

  const auto data = New<RoomObjectData>();
  data->Metadata = New<RoomObjectData::SaniMetadata>();
  data->Dimensions = size;
  // An object of the same size at the same pointer is refused, and the event is what tells the
  // user why nothing appears.
  stage.Use(New<WallBehaviors::RoomObjectCreateBehavior>(data));
  stage.Click({800, 2000});
  EXPECT_TRUE(stage.Room().Objects.empty());
  EXPECT_TRUE(isTold);
}

TEST(WallPlacing, KeepsWhatFingersLeaveBehind) {
  ElevationStage stage;
  // The pass with false has to come first. Both passes share one room, and the expected counts 0
  // and 1 hold only while nothing was placed before.
  for (const bool isHandHeld : {false, true}) {
    stage.Use(
        New<WallBehaviors::BlockCreateBehavior>(New<DefaultBlockFactory>(nullptr, Distance3::FromMM(600, 400, 900))));
    Settings::IsHandHeldDevice = isHandHeld;
    // Taking the tool away without a click leaves the block in the room on a hand-held device and
    // drops it otherwise.
    stage.View->ReplaceBehaviors({});
    stage.Frame();
    // The setting is static and outlives this test, so it is put back before anything is checked.
    Settings::IsHandHeldDevice = false;
    EXPECT_EQ(stage.Room().Murals.size(), size_t(isHandHeld));
    EXPECT_FALSE(stage.Selection());
  }
}

// The middle of the wall, at 1500, decides the corner: 1400 goes to the left end and 1600 to the
// right. The click's height of 200 doesn't count, as the mural fills 1500 to 2500, down to the
// floor.
TEST(WallPlacing, FillsTheNearerCornerOfTheWall) {
  ElevationStage stage;
  // The footprint is 500 by 300, and the side along this wall changes with the corner: 300 at the
  // left end, 500 at the right.
  for (const auto& [x, filled] :
       {std::pair(1400.0f, Rectangle2D(0, 1500, 300, 1000)), {1600.0f, {2500, 1500, 500, 1000}}}) {
    stage.Use(New<WallBehaviors::CornerMuralCreateBehavior>(nullptr, Distance3::FromMM(500, 300, 1000)));
    stage.Click({x, 200});
    const Area seen = MuralHelper::GetDrawableArea(*stage.Room().Murals.back(), stage.View->GetCoordinateSpace());
    EXPECT_NEAR(seen.GetBounds().X, filled.X, 1);
    EXPECT_NEAR(seen.GetBounds().Y, filled.Y, 1);
    EXPECT_NEAR(seen.CalculateArea(), filled.Width * filled.Height, 2000);
  }
}

TEST(WallPlacing, LetsAFreeMuralStandOutOfTheWallAsItWasDrawn) {
  ElevationStage stage;
  stage.Use(New<WallBehaviors::FreeMuralCreateBehavior>(nullptr));
  const std::vector<Float2> corners = {{500, 500}, {1500, 500}, {1500, 1000}};
  for (const Float2 corner : corners) stage.Click(corner);
  // The right click ends the outline and adds no corner of its own.
  stage.Click({0, 0}, MouseButton::Right);
  const auto mural = stage.Room().Murals.at(0);
  // The middle of the drawn bounds is 1000 along the wall and 750 below its top, hence y 1000 and
  // z 1750.
  EXPECT_TRUE(mural->Position->Location.ToMM().EpsilonEquals({3900, 1000, 1750}, 0.5f));
  Area difference = MuralHelper::GetDrawableArea(*mural, stage.View->GetCoordinateSpace());
  // The exclusive or keeps what is in one shape but not in the other, so a mural that is too large
  // fails just like one that is too small. The triangle itself has 250000 square millimetres.
  difference.ExclusiveOr(Geom2D::AreaTools::FromPolygonPoints(corners));
  EXPECT_LT(difference.CalculateArea(), 2000);
}

TEST(WallPlacing, LaysObjectsOutByTheTilesBehindThem) {
  // Uses a new stage for each call and returns the middle of the object along the wall.
  const auto placeAt = [](float x, DimensioningType type) {
    ElevationStage stage;
    const Ref<Wall> wall = stage.View->Wall();
    const TiledRegionFactory tiles(MakeSchema(700, 700), Distance2::FromMM(350, 350));
    wall->FrontFace->AddRegion(tiles.MakeRegion(Area(0, 0, 2800, 2500), {}));
    stage.Redraw();
    // The stage switches snapping off, so it is switched on again here. The grid stays off, so
    // that it can't be what pulls the object.
    stage.View->ToolManager().GlobalSnappingState = true;
    stage.View->ToolManager().SnappingStates[Settings::GridSnappingName] = false;
    const auto data = New<RoomObjectData>();
    data->Metadata = New<RoomObjectData::SaniMetadata>();
    data->Dimensions = Distance3::FromMM(400, 300, 900);
    data->DimensioningType = type;
    stage.Use(New<WallBehaviors::RoomObjectCreateBehavior>(data));
    stage.MoveTo({x, 1100});
    stage.Click({x, 1100});
    return stage.Room().Objects.at(0)->Position->Location.Y.ToMM();
  };
  // The pointer is 5 off in each case. Here the width of 400 puts the left side at 900 - 200 =
  // 700; the tile between the joints at 700 and 1400 has its middle at 1050.
  EXPECT_NEAR(placeAt(905, DimensioningType::Sides), 900, 0.5f);        // its left side at the first joint
  EXPECT_NEAR(placeAt(1055, DimensioningType::TopCenter), 1050, 0.5f);  // its middle in the middle of a tile
  EXPECT_NEAR(placeAt(1405, DimensioningType::TopCenter), 1400, 0.5f);  // its middle at the second joint
}

TEST(WallPlacing, LeavesTheArrowsBesideTheWallAlone) {
  ElevationStage stage;
  int switched = 0;
  stage.View->ToolManager().EventBus.EventPushed.Add(
      &stage, [&](const IEvent& e) { switched += dynamic_cast<const NextPreviousWallChangeEvent*>(&e) != nullptr; });
  const Distance3 size = Distance3::FromMM(900, 100, 2000);
  stage.Use(New<WallBehaviors::ApertureCreateBehavior>(Opening(OpeningType::Door, size), size));
  std::vector<Float2> arrows;
  for (const auto& shape : stage.View->VisibleShapes())
    if (shape->Tags.FindTagOfType<SwitchingArrowHitboxTag>())
      arrows.push_back(shape->Shape()->GetBoundingRect().GetCenter());
  // This has to stop the test, since the lines below index both arrows.
  ASSERT_EQ(arrows.size(), 2u);
  // One arrow is clicked and the other tapped, as mouse and finger must both reach the arrow and
  // not the tool in hand.
  stage.Click(arrows[0]);
  stage.Tap(arrows[1]);
  EXPECT_EQ(switched, 2);
  EXPECT_TRUE(stage.Room().Apertures.empty());
  stage.Click({1500, 1500});
  EXPECT_EQ(stage.Room().Apertures.size(), 1u);
}

TEST(WallPlacing, GoesOnAtTheWallThatIsShownNext) {
  ElevationStage stage;
  const Distance3 size = Distance3::FromMM(1000, 100, 800);
  stage.Use(New<WallBehaviors::ApertureCreateBehavior>(Opening(OpeningType::Window, size), size));
  // With no wall in view the tool stays in hand but a click makes nothing. It works again once a
  // wall is shown, without another call of Use.
  stage.View->ChangeWall({});
  stage.Click({500, 500});
  EXPECT_TRUE(stage.Room().Apertures.empty());
  stage.View->ChangeWall(stage.Room().Walls[0]);
  stage.Click({2000, 1250});
  // Wall 0 runs along the room's x axis, so the pointer's 2000 less half the width gives x 1500,
  // and y is 0.
  ExpectOpeningAt(stage.Room().Apertures.at(0), {1500, 0, 1650}, Distance3::FromMM(1000, 150, 800));
}

}  // namespace
}  // namespace tessor
