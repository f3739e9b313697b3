/*
 * Tests that values typed into the right panel's tabs reach the room, are shown again and can be
 * undone. A test selects an element, calls the panel action that typing would call, lets a frame
 * run, and then compares three things: the state the panel shows, the room saved as text, and the
 * undo stack. The fixture builds a furnished room turned by the test parameter in degrees, so the
 * same measures must hold whether or not the walls lie along the axes. Lengths are millimetres.
 * Several tests check how an opening gives way to its wall or roof and comes back when a later
 * value makes room.
 */
#include <gtest/gtest.h>

#include <functional>

#include "commands/core/CommandsManager.h"
#include "commands/elements/MuralCommands.h"
#include "files/RoomDifference.h"
#include "model/text/DistanceParser.h"
#include "viewmodel/EquippedRoom.h"
#include "viewmodel/PlannerStage.h"
#include "viewmodel/interactions/document/RoomInteractions.h"
#include "views/drawing/ShapeTags.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {
namespace {

constexpr Distance MM(float value) { return Distance::FromMM(value); }
constexpr Angle Degrees(float value) { return Angle::FromDegrees(value); }

constexpr Distance Tolerance = Distance::FromMM(0.1f);
bool IsNear(Distance a, Distance b) { return a.EpsilonEquals(b, Tolerance); }
bool IsNear(Distance2 a, Distance2 b) { return a.EpsilonEquals(b, Tolerance); }
bool IsNear(Distance3 a, Distance3 b) { return a.EpsilonEquals(b, Tolerance); }
bool IsNear(Angle a, Angle b) { return a.EpsilonEquals(b, Degrees(0.01f)); }
// Whole numbers must match exactly; this overload lets ExpectField treat a counted value such as
// the bond like a measured one.
bool IsNear(int a, int b) { return a == b; }

// The references below point into Proxy, a member of the PlannerStage base, which is constructed
// before them. Context must stay declared above Shown, because Shown is initialised from it.
class PanelFieldTest : public testing::TestWithParam<float>, public PlannerStage {
 protected:
  PanelFieldTest() {
    RoomCreationHelper::CreateRoom(Context, Furniture.Room);
    // The first frame runs before a test reads anything, so the tests start with the new room
    // already processed.
    Frame();
  }

  // Comparing this text before and after an action catches a change anywhere in the saved room,
  // not just in the field under test.
  std::string Saved() { return TextOf(ShownRoom()); }
  // Returns whether there was a step to undo, so a caller can expect one without calling Undo on
  // an empty stack. The frame runs in both cases, which brings the shown states up to date.
  bool TryUndo() {
    const bool canUndo = Context.CommandsManager().CanUndo();
    if (canUndo) Context.CommandsManager().Undo();
    Frame();
    return canUndo;
  }

  // Expects that typing the value that a field already shows changes nothing, and that typing `other` is shown after
  // the frame and undone in one step.
  template <class Shown, class Tab, class T>
  void ExpectField(const char* name, Ref<IPickableItem> element, const Shown& shown, Tab& tab, void (Tab::*type)(T),
                   T other) {
    // T is deduced from both the action and `other`, so the two must agree exactly: an action
    // taking a Distance needs a Distance here. `shown` is anything that can be called without
    // arguments, either a state or a lambda that joins two states. The second value must differ
    // from the one in the room, or the check that the saved text changed fails.
    SCOPED_TRACE(name);
    Select(std::move(element));
    const std::string before = Saved();
    (tab.*type)(shown());
    Frame();
    EXPECT_EQ(FindDifference(Saved(), before), "") << "typed what is shown";
    EXPECT_FALSE(Context.CommandsManager().CanUndo()) << "typed what is shown";
    // The expectations above do not end the test when they fail, so the stack is emptied to keep a
    // stray step from being counted as the step of the second value.
    Context.CommandsManager().Clear();

    (tab.*type)(other);
    Frame();
    EXPECT_TRUE(IsNear(shown(), other));
    EXPECT_NE(Saved(), before);
    EXPECT_TRUE(TryUndo());
    // One undo must have emptied the stack, which proves that the typed value made a single step.
    // The room is then as it was, so calls for the same element can follow one another.
    EXPECT_FALSE(Context.CommandsManager().CanUndo());
    EXPECT_EQ(FindDifference(Saved(), before), "") << "undone";
  }

  EquippedRoom Furniture{GetParam()};
  UiCommandContext& Context = Proxy.Actions.Context;
  RightPanelStates& Shown = Context.UiState.RightPanel;
  RightPanelActions& Panel = Proxy.Actions.RightPanel;
};

TEST_P(PanelFieldTest, ShowsWhatIsTyped) {
  const auto& wall = Furniture.FrontWall;
  ExpectField("wall length", wall, Shown.WallTab.WallLength, Panel.WallTab, &WallTabActions::WallLengthChanged,
              MM(3500));
  ExpectField("wall thickness", wall, Shown.WallTab.WallThickness, Panel.WallTab, &WallTabActions::WallThicknessChanged,
              MM(200));
  ExpectField("wall height", wall, Shown.WallTab.WallHeight, Panel.WallTab, &WallTabActions::WallHeightChanged,
              MM(2700));

  const struct {
    const char* Name;
    Ref<Aperture> Opening;
  } openings[] = {{"door", Furniture.Door}, {"niche", Furniture.Niche}, {"skylight", Furniture.Skylight}};
  for (const auto& [name, opening] : openings) {
    SCOPED_TRACE(name);
    const ApertureTabStates& tab = Shown.ApertureTab;
    ExpectField("mounting height", opening, tab.ApertureMountingHeight, Panel.ApertureTab,
                &ApertureTabActions::OnApertureMountingHeightChanged, MM(150));
    ExpectField("mounting depth", opening, tab.ApertureMountingDepth, Panel.ApertureTab,
                &ApertureTabActions::OnApertureMountingDepthChanged, MM(30));
    ExpectField("size", opening, tab.ApertureWidthHeight, Panel.ApertureTab,
                &ApertureTabActions::OnApertureWidthHeightChanged, Distance2::FromMM(320, 250));
  }
  // This runs for the door alone. A niche and a skylight have their distance input disabled and do
  // not take a typed distance, as a later test checks.
  ExpectField("distance", Furniture.Door, Shown.ApertureTab.ApertureDistance, Panel.ApertureTab,
              &ApertureTabActions::OnApertureDistanceChanged, MM(1000));

  ExpectField("block position", Furniture.Pillar, Shown.MuralTab.MuralPosition, Panel.MuralTab,
              &MuralTabActions::OnMuralPositionChanged, Distance3::FromMM(700, 900, 100));
  ExpectField("block rotation", Furniture.Pillar, Shown.MuralTab.MuralRotation, Panel.MuralTab,
              &MuralTabActions::OnMuralRotationChanged, Degrees(15));
  ExpectField("block size", Furniture.Pillar, Shown.MuralTab.MuralScale, Panel.MuralTab,
              &MuralTabActions::OnMuralScaleChanged, Distance3::FromMM(1000, 500, 2000));

  ExpectField("object position", Furniture.Cabinet, Shown.SaniTab.SaniObjectPosition, Panel.SaniTab,
              &SaniTabActions::OnRoomObjectPositionChanged, Distance3::FromMM(700, 900, 100));
  ExpectField("object rotation", Furniture.Cabinet, Shown.SaniTab.SaniObjectRotation, Panel.SaniTab,
              &SaniTabActions::OnRoomObjectRotationChanged, Degrees(15));
  ExpectField("object size", Furniture.Cabinet, Shown.SaniTab.SaniObjectSize, Panel.SaniTab,
              &SaniTabActions::OnRoomObjectScaleChanged, Distance3::FromMM(500, 300, 700));

  ExpectField("slope depth", Furniture.Slope, Shown.RoofBevelTab.RoofBevelDepth, Panel.RoofBevelTab,
              &RoofBevelActions::DepthChanged, MM(1200));
  ExpectField("slope height", Furniture.Slope, Shown.RoofBevelTab.RoofBevelMountingheight, Panel.RoofBevelTab,
              &RoofBevelActions::MountingHeightChanged, MM(1400));
  ExpectField("slope angle", Furniture.Slope, Shown.RoofBevelTab.RoofBevelAngle, Panel.RoofBevelTab,
              &RoofBevelActions::AngleChanged, Degrees(50));

  ExpectField("tile angle", Furniture.Tiles, Shown.TileTab.TilingAngle, Panel.TileTab,
              &TileTabActions::OnTiledRegionAngleChanged, Degrees(45));
  ExpectField("bond", Furniture.Tiles, Shown.TileTab.TilingBanding, Panel.TileTab,
              &TileTabActions::OnTiledRegionBandingChanged, 3);
  // The two widths are separate states but are typed by one action, so they are joined into one
  // value that IsNear can compare.
  const auto joints = [&] {
    return Distance2(Shown.JointTab.TilingInsideDistance(), Shown.JointTab.TilingOutsideDistance());
  };
  // ExpectField calls an action with one argument, while this one takes two. The adapter splits
  // the pair: (5, 8) becomes 5 for the inside and 8 for the outside.
  struct JointFields {
    JointTabActions& Tab;
    void Type(Distance2 widths) { Tab.OnTiledRegionInsideOutsideDistanceChanged(widths.X, widths.Y); }
  } jointFields{Panel.JointTab};
  ExpectField("joints", Furniture.Tiles, joints, jointFields, &JointFields::Type, Distance2::FromMM(5, 8));
  const auto regionSize = [&] { return Distance2(Shown.RegionTab.WidthValue(), Shown.RegionTab.HeightValue()); };
  ExpectField("region size", Furniture.Picture, regionSize, Panel.RegionTab,
              &RegionTabActions::OnRegionWidthHeightChanged, Distance2::FromMM(900, 300));
  ExpectField("texture size", Furniture.Picture, Shown.MaterialTab.TextureSize, Panel.MaterialTab,
              &MaterialTabActions::OnTexturedRegionTextureSizeChanged, Distance2::FromMM(900, 300));
  ExpectField("texture start", Furniture.Picture, Shown.MaterialTab.TextureOffset, Panel.MaterialTab,
              &MaterialTabActions::OnTexturedRegionTextureOffsetChanged, Distance2::FromMM(30, -20));
  ExpectField("texture angle", Furniture.Picture, Shown.MaterialTab.TextureAngle, Panel.MaterialTab,
              &MaterialTabActions::OnTexturedRegionTextureRotationChanged, Degrees(30));
}

TEST_P(PanelFieldTest, CoveringsShowWhatIsTypedOnEveryKindOfSurface) {
  const std::pair<const char*, Ref<ConstructionFace>> faces[] = {{"floor", ShownRoom().Floor->Face},
                                                                 {"pillar", Furniture.Pillar->AllFaces().front()},
                                                                 {"slope", Furniture.Slope->FrontFace}};
  for (const auto& [name, face] : faces) {
    SCOPED_TRACE(name);
    const auto middle = face->BackgroundRegion->OriginalArea.GetBounds();
    // The region starts as a unit square around the origin. This transform makes it 300 by 200,
    // turns it with the room and puts its centre in the middle of the face. The same transform is
    // handed to the region, so its outline and its tiles start from one placement.
    const auto placement =
        AffineTransform::CreateTransform(300, 200, Furniture.Turn.ToRadians(), {middle.CenterX(), middle.CenterY()});
    const auto tiles = New<TiledSurfaceRegion>(Area(-0.5, -0.5, 1, 1).Transform(placement), placement,
                                               MakeSchema(100, 50, 3), GroutFactory::GetDefaultGrout());
    face->AddRegion(tiles);
    // The region was added straight to the model and not by a command, so the room has to be
    // invalidated by hand. It also leaves no undo step, which ExpectField relies on.
    Context.Framework.UpdatesManager->InvalidateRoom();
    const auto size = [&] { return Distance2(Shown.RegionTab.WidthValue(), Shown.RegionTab.HeightValue()); };
    ExpectField("size", tiles, size, Panel.RegionTab, &RegionTabActions::OnRegionWidthHeightChanged,
                Distance2::FromMM(250, 300));
    ExpectField("angle", tiles, Shown.TileTab.TilingAngle, Panel.TileTab, &TileTabActions::OnTiledRegionAngleChanged,
                Degrees(45));
    ExpectField("bond", tiles, Shown.TileTab.TilingBanding, Panel.TileTab, &TileTabActions::OnTiledRegionBandingChanged,
                3);
  }
}

TEST_P(PanelFieldTest, OpeningsShowTheChosenSides) {
  const ApertureTabStates& tab = Shown.ApertureTab;
  for (const auto& opening : {Furniture.Door, Furniture.Niche, Furniture.Skylight}) {
    Select(opening);
    // Both sides are chosen before a single frame, so neither choice may overwrite the other.
    // Going to Outside and Right and then back makes each state change at least once, whatever the
    // opening started with.
    Panel.ApertureTab.OnApertureOpeningDirectionOutsideButtonClick();
    Panel.ApertureTab.OnApertureHingesDirectionRightButtonClick();
    Frame();
    EXPECT_EQ(tab.ApertureOpeningDirection(), OpeningDirections::Outside);
    EXPECT_EQ(tab.ApertureHingesDirection(), HingesDirections::Right);
    Panel.ApertureTab.OnApertureOpeningDirectionInsideButtonClick();
    Panel.ApertureTab.OnApertureHingesDirectionLeftButtonClick();
    Frame();
    EXPECT_EQ(tab.ApertureOpeningDirection(), OpeningDirections::Inside);
    EXPECT_EQ(tab.ApertureHingesDirection(), HingesDirections::Left);
  }
}

TEST_P(PanelFieldTest, AFieldIsToldItsOldValueWhenTheTypedOneIsNotTaken) {
  const BoxObjectPositionInfo box{
      {Distance2::FromMM(Furniture.At(3800, 200)), MM(500)}, Degrees(GetParam()), Distance3::FromMM(400, 400, 1000)};
  const auto creation =
      New<CreateCornerMuralCommand>(ShownRoom(), box, Furniture.Pillar->Metadata, Furniture.FrontWall->EndKnot);
  DoAndCommit(Context.CommandsManager(), creation);
  Frame();
  // Creating the block is preparation. Its step is dropped so that CanUndo below speaks only of
  // the typed values.
  Context.CommandsManager().Clear();
  std::string before = Saved();
  // Plays the part of an input field that listens to an event. Selecting the element tells the
  // field its value, which is kept as `old`, and then the field is filled with the typed text. If
  // the refused action did not tell the old value again, the field would still hold the typed one.
  const auto expectOldValue = [&]<class Tab, class T>(const char* name, Ref<IPickableItem> element, Event<T>& told,
                                                      Tab& tab, void (Tab::*type)(T), T typed) {
    SCOPED_TRACE(name);
    T field;
    WeakEventHandle listening;
    // The callback writes to the local `field` by reference, so the subscription must not outlive
    // this call. The handle is declared after `field` and is therefore destroyed first.
    told.Subscribe(listening, [&](T value) { field = value; });
    // The element may be selected already, as the corner block is below. Deselecting first makes
    // the selection a real change, so that the field is told its value.
    Proxy.Framework.SelectionManager->QueueForDeselect();
    Select(std::move(element));
    const T old = std::exchange(field, typed);
    (tab.*type)(typed);
    Frame();
    EXPECT_TRUE(IsNear(field, old));
    EXPECT_EQ(FindDifference(Saved(), before), "");
    EXPECT_FALSE(Context.CommandsManager().CanUndo());
  };
  RightPanelEvents& events = Proxy.WeakEvents.RightPanel;
  expectOldValue("short wall", Furniture.FrontWall, events.WallTab.WallLengthChangedEvent, Panel.WallTab,
                 &WallTabActions::WallLengthChanged, MM(10));
  // The typed value is worked out from the shown position before the lambda runs, so the block has
  // to be selected here as well as inside it.
  Select(creation->NewCornerMural);
  expectOldValue("corner block", creation->NewCornerMural, events.MuralTab.MuralPositionChangeEvent, Panel.MuralTab,
                 &MuralTabActions::OnMuralPositionChanged,
                 Shown.MuralTab.MuralPosition() + Distance3::FromMM(50, 0, 0));
  Furniture.Cabinet->Position->Scale.X = MM(600.4f);  // a command would round it
  // The width was set past the commands, so the text to compare with must be taken anew. If typing
  // the same position ran a command, the rounded width would show up as a difference.
  before = Saved();
  Select(Furniture.Cabinet);
  expectOldValue("same place", Furniture.Cabinet, events.SaniTab.SaniObjectPositionChangeEvent, Panel.SaniTab,
                 &SaniTabActions::OnRoomObjectPositionChanged, Shown.SaniTab.SaniObjectPosition());
  // Only openings in walls are placed by their distance.
  for (const auto& opening : {Furniture.Niche, Furniture.Skylight}) {
    expectOldValue("distance", opening, events.ApertureTab.ApertureDistanceChangeEvent, Panel.ApertureTab,
                   &ApertureTabActions::OnApertureDistanceChanged, MM(50));
    EXPECT_FALSE(Shown.ApertureTab.ApertureDistanceInputEnabled());
  }
  Select(Furniture.Door);
  EXPECT_TRUE(Shown.ApertureTab.ApertureDistanceInputEnabled());
}

TEST_P(PanelFieldTest, ShowsWhereAnOpeningThatIsHeldBackReallyIs) {
  Select(Furniture.Door);
  // At 3000 the 900 wide door ends at 3900, inside the 4000 wall. Shortening the wall to 3400
  // leaves 3400 - 900 = 2500 as the furthest start, and the panel must show that and not the typed
  // 3000.
  Panel.ApertureTab.OnApertureDistanceChanged(MM(3000));
  Frame();
  Select(Furniture.FrontWall);
  Panel.WallTab.WallLengthChanged(MM(3400));
  Frame();
  Select(Furniture.Door);
  EXPECT_NEAR(Shown.ApertureTab.ApertureDistance().ToMM(), 3400 - 900, 0.1);

  Panel.ApertureTab.OnApertureMountingDepthChanged(MM(350));
  // The typed depth of 350 is held back by a wall of 150 but not forgotten: with a wall of 400 it
  // is 350 again.
  for (const auto& [thickness, depth] : {std::pair(150.f, 150.f), {400.f, 350.f}}) {
    Select(Furniture.FrontWall);
    Panel.WallTab.WallThicknessChanged(MM(thickness));
    Select(Furniture.Door);
    EXPECT_NEAR(Shown.ApertureTab.ApertureMountingDepth().ToMM(), depth, 0.1);
  }
}

TEST_P(PanelFieldTest, ADoorStandsSoFarFromTheLeftEndOfItsWall) {
  const Aperture& door = *Furniture.Door;
  const CoordinateSpace2d wall = Furniture.FrontWall->FrontFace->CoordinateSpace.value();
  Select(Furniture.Door);
  // The door is 900 wide in a wall of 4000, so 3100 is the last start that fits: 3500 ends there
  // and -50 ends at 0. The place is read from the geometry of the door and not from the panel, so
  // a wrong value cannot hide behind a matching display.
  const struct { float Typed, Expected; } cases[] = {{0, 0}, {1000, 1000}, {3500, 3100}, {-50, 0}};
  for (const auto& [typed, expected] : cases) {
    Panel.ApertureTab.OnApertureDistanceChanged(MM(typed));
    Frame();
    EXPECT_NEAR(wall.Project(door.FrontHalfCoordinateSpace().OriginNative).X, expected, 0.1) << typed;
  }
  // A resized door grows to both sides and stays on the floor.
  Panel.ApertureTab.OnApertureDistanceChanged(MM(1000));
  Frame();
  Panel.ApertureTab.OnApertureWidthHeightChanged(Distance2::FromMM(1100, 2100));
  Frame();
  // Y runs down from the top of the 2500 high wall, so a door of 2100 that stands on the floor has
  // its upper corner at 400. In X the centre stays at 1000 + 450 = 1450, and half of the new
  // width, 550, puts the start at 900.
  const Float2 corner = wall.Project(door.FrontHalfCoordinateSpace().OriginNative);
  EXPECT_NEAR(corner.X, 900, 0.1);
  EXPECT_NEAR(corner.Y, 400, 0.1);
}

// The wrong width pushes the door, which stands 200 mm from the corner, against it.
TEST_P(PanelFieldTest, AWrongWidthOfADoorLeavesNothingBehindOnceTheRightOneIsTyped) {
  const Aperture& door = *Furniture.Door;
  const auto type = [&](float width) {
    Panel.ApertureTab.OnApertureWidthHeightChanged(Distance2::FromMM(width, 2000));
  };
  const auto typeIntoDimension = [&](float width) {
    // The reference `door` is read at each call, so the measured width passed on is the present
    // one, even after the wrong width was taken.
    Proxy.Actions.Misc.OnDimensionEdited({1, 0}, door.Scale.X, EditType::Self, MM(width));
  };
  const std::function<void(float)> ways[] = {type, typeIntoDimension};
  // Typed in the panel, 1800 around a centre of 650 would start at -250, so the door is pushed to
  // 0. From 2900 it would end beyond 4000, so it is pushed the other way. 9000 fills the whole
  // wall. In each case the 900 typed next must bring back the first distance and not merely shrink
  // the door where it was pushed to.
  for (const auto& way : ways)
    for (const auto& [distance, wrong] : {std::pair(200.f, 1800.f), {200.f, 9000.f}, {2900.f, 1800.f}}) {
      SCOPED_TRACE(wrong);
      Select(Furniture.Door);
      Panel.ApertureTab.OnApertureDistanceChanged(MM(distance));
      Frame();
      for (const float width : {wrong, 900.f}) {
        way(width);
        Frame();
      }
      EXPECT_NEAR(door.Scale.X.ToMM(), 900, 0.1);
      EXPECT_NEAR(Shown.ApertureTab.ApertureDistance().ToMM(), distance, 0.1);
    }
}

TEST_P(PanelFieldTest, AnOpeningBecomesNoLargerThanItsHost) {
  const struct {
    const char* Name;
    Ref<Aperture> Opening;
    Float2 Largest;
  } cases[] = {{"door", Furniture.Door, {4000, 2500}},
               {"niche", Furniture.Niche, {900, 2200}},
               {"skylight", Furniture.Skylight, {4000, 1414.2f}}};
  for (const auto& [name, opening, largest] : cases) {
    SCOPED_TRACE(name);
    Select(opening);
    // Checks both the model and the panel, then undoes the step, so each way of typing starts from
    // the first size again.
    const auto expectLargest = [&](Float2 size) {
      Frame();
      EXPECT_TRUE(opening->Scale.XZ().ToMM().EpsilonEquals(size, 1)) << opening->Scale.ToMM().ToString();
      EXPECT_TRUE(Shown.ApertureTab.ApertureWidthHeight().ToMM().EpsilonEquals(size, 1));
      EXPECT_TRUE(TryUndo());
      Frame();
    };
    Panel.ApertureTab.OnApertureWidthHeightChanged(Distance2::FromMM(5000, 3000));
    expectLargest(largest);
    // Read after the undo, so this is the original height. The two inputs below give only a width,
    // and the height must stay as it is.
    const float height = opening->Scale.Z.ToMM();
    Proxy.Actions.Misc.OnDimensionEdited({1, 0}, MM(900), EditType::Self, MM(6000));
    expectLargest({largest.X, height});
    Proxy.Actions.Input.OnDistanceMeterDistanceChanged(MM(6000));
    expectLargest({largest.X, height});
  }
}

// What gave way comes back once a typed measure makes room for it, but not if something else did.
TEST_P(PanelFieldTest, AMeasureOfAnOpeningMovesNothingElseOnceItsWallHasChanged) {
  const ApertureTabStates& tab = Shown.ApertureTab;
  // `field` is a pointer to an action of the wall tab, which lets one helper set the length or the
  // height. It leaves the wall selected, so a test must select its opening again before typing.
  const auto setWall = [&](auto field, float length) {
    Select(Furniture.FrontWall);
    (Panel.WallTab.*field)(MM(length));
    Frame();
  };
  const auto type = [&](float width, float height) {
    Panel.ApertureTab.OnApertureWidthHeightChanged(Distance2::FromMM(width, height));
    Frame();
  };
  Select(Furniture.Door);
  // 3500 + 900 goes beyond 4000, so the door stands at 3100. With a width of 400 it would end at
  // 3900, so the typed 3500 fits and comes back.
  Panel.ApertureTab.OnApertureDistanceChanged(MM(3500));
  type(900, 2100);
  EXPECT_NEAR(tab.ApertureDistance().ToMM(), 3100, 0.1);
  type(400, 2100);
  EXPECT_NEAR(tab.ApertureDistance().ToMM(), 3500, 0.1) << "now there is room for the typed distance";
  type(900, 2100);
  EXPECT_NEAR(tab.ApertureDistance().ToMM(), 3100, 0.1);
  // In a wall of 4500 the door could stand at 3500 again, ending at 4400. The room was made by the
  // wall, though, and not by a measure of the opening, so typing a size must leave the door at
  // 3100.
  setWall(&WallTabActions::WallLengthChanged, 4500);
  Select(Furniture.Door);
  type(900, 2000);
  EXPECT_NEAR(tab.ApertureDistance().ToMM(), 3100, 0.1);

  const auto window = Furniture.AddAperture(Furniture.FrontWall, {1000, 1200}, 300, 1000);
  Select(window);
  // The sill is at 1000, and 1000 + 2000 is more than the wall height of 2500, so the window goes
  // down to 500. The wall of 2600 below would allow 600, but as with the distance it must not
  // move.
  type(1000, 2000);
  EXPECT_NEAR(tab.ApertureMountingHeight().ToMM(), 500, 0.1);
  setWall(&WallTabActions::WallHeightChanged, 2600);
  Select(window);
  type(900, 2000);
  EXPECT_NEAR(tab.ApertureMountingHeight().ToMM(), 500, 0.1);
}

// What is typed is what the field shows already.
TEST_P(PanelFieldTest, ASlopeKeepsAMeasureThatWasConfirmedInARoomOfAnotherHeight) {
  const RoofBevel& slope = *Furniture.Slope;
  const auto setHeight = [&](float height) {
    Select(Furniture.FrontWall);
    Panel.WallTab.WallHeightChanged(MM(height));
    Frame();
    Select(Furniture.Slope);
  };
  Select(Furniture.Slope);
  // Confirming the shown depth makes it the measure to keep. At 45 degrees a slope that starts at
  // 1500 would meet a 2400 ceiling after only 900, so keeping 1000 means that another measure
  // gives way.
  Panel.RoofBevelTab.DepthChanged(MM(1000));
  setHeight(2400);
  EXPECT_NEAR(slope.Depth().ToMM(), 1000, 0.1);
  // This must be a copy: `slope` is a reference to the live object, and its angle may change with
  // the room height.
  const Angle angle = slope.Angle;
  Panel.RoofBevelTab.AngleChanged(angle);
  setHeight(2500);
  EXPECT_TRUE(IsNear(slope.Angle, angle));
}

TEST_P(PanelFieldTest, AWallThatGetsTooShortForItsDoorTellsOfIt) {
  Select(Furniture.FrontWall);
  // The order matters. At 800 the door shrinks from 900 and the user is told. At 850 it grows back
  // a little, which needs no message although it is still too narrow. At 2000 it has its full 900
  // again.
  const std::pair<float, const char*> cases[] = {
      {800, "There is not enough space for the width of all openings: 90 cm became 80 cm."}, {850, ""}, {2000, ""}};
  for (const auto& [length, told] : cases) {
    Dialogs.clear();
    Panel.WallTab.WallLengthChanged(MM(length));
    Frame();
    EXPECT_EQ(Dialogs.empty() ? "" : Dialogs[0].DialogText, told);
    EXPECT_NEAR(Furniture.Door->Scale.X.ToMM(), std::min(length, 900.f), 0.1);
  }
}

TEST_P(PanelFieldTest, AWidthMovesTheEndsThatItMovesWhereItIsTyped) {
  Select(Furniture.Door);
  const auto type = [&](float width) {
    Panel.ApertureTab.OnApertureWidthHeightChanged(Distance2::FromMM(width, 2000));
    Frame();
  };
  const auto typeIntoDimension = [&](float width) {
    Proxy.Actions.Misc.OnDimensionEdited({1, 0}, Furniture.Door->Scale.X, EditType::Self, MM(width));
    Frame();
  };
  const auto start = [&] { return Shown.ApertureTab.ApertureDistance().ToMM(); };
  Panel.ApertureTab.OnApertureDistanceChanged(MM(1000));
  // The panel keeps the centre: 1000 + 450 = 1450, so a width of 1000 starts at 950. The dimension
  // in the plan keeps the start and moves the far end, so 1100 still starts at 950. That moves the
  // centre to 1500, from which the panel's 1200 starts at 900.
  type(1000);
  EXPECT_NEAR(start(), 950, 0.1);
  typeIntoDimension(1100);
  EXPECT_NEAR(start(), 950, 0.1);
  type(1200);
  EXPECT_NEAR(start(), 900, 0.1);
}

// The measures are typed from top to bottom of the page, when the window still stands 1000 mm above the floor.
TEST_P(PanelFieldTest, AWindowTakesAllMeasuresThatFitTogether) {
  const Ref<Wall> gable = Furniture.Room->Walls[1];  // its top falls from 2500 at 2000 to 1500 at 3000
  // Each case fits once all measures are typed, but not always before. In the second, the window
  // ends at 2050 + 800 = 2850, where the roof is at 1650, so a height of 1400 needs a sill of at
  // most 250. The sill is still to be typed when the distance is, so the window has to give way in
  // between and still end up with every typed value.
  const struct {
    Ref<Wall> Host;
    Float2 Size;
    float Distance, Sill;
  } cases[] = {
      {Furniture.FrontWall, {900, 2100}, 600, 50}, {gable, {800, 1400}, 2050, 200}, {gable, {1000, 600}, 200, 1850}};
  for (const auto& [host, size, distance, sill] : cases) {
    SCOPED_TRACE(size.ToString());
    Select(Furniture.AddAperture(host, {1000, 1200}, 300, 1000));
    const ApertureTabStates& tab = Shown.ApertureTab;
    const auto type = [&](auto field, auto value) {
      (Panel.ApertureTab.*field)(value);
      Frame();
    };
    // A wrong measure that is corrected leaves nothing behind.
    for (const float width : {size.X * 10, size.X})
      type(&ApertureTabActions::OnApertureWidthHeightChanged, Distance2::FromMM(width, 1200));
    type(&ApertureTabActions::OnApertureWidthHeightChanged, Distance2::FromMM(size));
    for (const float typed : {distance * 10, distance}) type(&ApertureTabActions::OnApertureDistanceChanged, MM(typed));
    // The first sill is a wrong figure that fits: in the second case 240 + 1400 = 1640 is just
    // below the roof at 1650. It must be replaced as completely as one that does not fit.
    for (const float typed : {sill + 40, sill}) type(&ApertureTabActions::OnApertureMountingHeightChanged, MM(typed));
    EXPECT_TRUE(IsNear(tab.ApertureWidthHeight(), Distance2::FromMM(size)));
    EXPECT_TRUE(IsNear(tab.ApertureDistance(), MM(distance))) << tab.ApertureDistance().ToMM();
    EXPECT_TRUE(IsNear(tab.ApertureMountingHeight(), MM(sill)));
  }
}

TEST_P(PanelFieldTest, NoTypedFigurePutsAWindowIntoTheRoof) {
  const Ref<Wall> wall = Furniture.Room->Walls[1];  // below the slope, its top falls from 2500 at 2000 to 1500 at 3000
  const Ref<Aperture> window = Furniture.AddAperture(wall, {800, 1000}, 200, 900);
  const CoordinateSpace2d plane = wall->FrontFace->CoordinateSpace.value();
  Select(window);
  // `place` is the upper left corner on the wall, with Y counted down from the full height of
  // 2500. The sill is therefore 2500 - Y - height: a place of 900 with a height of 1000 means a
  // sill of 600.
  const auto expectPlace = [&](Float2 place, Float2 size) {
    Frame();
    EXPECT_TRUE(window->Scale.XZ().ToMM().EpsilonEquals(size, 1)) << window->Scale.ToMM().ToString();
    const Float2 corner = plane.Project(window->FrontHalfCoordinateSpace().OriginNative);
    EXPECT_TRUE(corner.EpsilonEquals(place, 1)) << corner.ToString();
  };
  // To get as far as that, the window goes down.
  Panel.ApertureTab.OnApertureDistanceChanged(MM(2100));
  expectPlace({2100, 900}, {800, 1000});
  // A relative dimension of 100 typed as 0 closes that gap, so the window moves on by 100. It now
  // ends at 3000 under a roof of 1500, which lowers it by another 100.
  Proxy.Actions.Misc.OnDimensionEdited(plane.DirectionX.XY(), MM(100), EditType::Relative, MM(0));
  expectPlace({2200, 1000}, {800, 1000});
  // To get as high or as large as that, it goes along the wall.
  Panel.ApertureTab.OnApertureMountingHeightChanged(MM(1100));
  expectPlace({1600, 400}, {800, 1000});
  // The top rises to 2300, which the roof allows as far as 2200, so the start moves to 1400. The
  // wider window after it has the same right end and starts at 1000.
  Panel.ApertureTab.OnApertureWidthHeightChanged(Distance2::FromMM(800, 1200));
  expectPlace({1400, 200}, {800, 1200});
  Panel.ApertureTab.OnApertureWidthHeightChanged(Distance2::FromMM(1200, 1200));
  expectPlace({1000, 200}, {1200, 1200});
  // Only on the floor there is room for this width, and for no such height.
  Panel.ApertureTab.OnApertureWidthHeightChanged(Distance2::FromMM(5000, 1200));
  expectPlace({0, 1000}, {3000, 1200});
  Panel.ApertureTab.OnApertureWidthHeightChanged(Distance2::FromMM(3000, 1600));
  expectPlace({0, 1000}, {3000, 1500});
  Proxy.Actions.Misc.OnCenterSelectionButtonClick();
  expectPlace({0, 1000}, {3000, 1500});
  // The window shrinks around the middle of the wall, 1500 - 400 = 1100. Once the height is 1000
  // again, the sill typed earlier, 1100, fits and comes back: 2500 - 1100 - 1000 = 400.
  Panel.ApertureTab.OnApertureWidthHeightChanged(Distance2::FromMM(800, 1500));
  Panel.ApertureTab.OnApertureWidthHeightChanged(Distance2::FromMM(800, 1000));
  expectPlace({1100, 400}, {800, 1000});
}

TEST_P(PanelFieldTest, WhatDoesNotFitIsRefusedWithoutAStepOfUndo) {
  const std::string before = Saved();
  Select(Furniture.Door);
  // The door is 2000 high in a wall of 2500, so 500 is the highest sill that fits and 501 is the
  // first that does not. -1 would put it below the floor.
  for (const float height : {-1.f, 501.f}) {
    // The state is first set to the refused value, as if the field already held it. Zero
    // afterwards then proves that the action put the old value back, and it must do so without a
    // frame.
    Shown.ApertureTab.ApertureMountingHeight.Set(MM(height));
    Panel.ApertureTab.OnApertureMountingHeightChanged(MM(height));
    EXPECT_TRUE(IsNear(Shown.ApertureTab.ApertureMountingHeight(), Distance::Zero)) << "the field shows the old value";
  }
  // Refused widths are not checked one by one. The empty undo stack and the unchanged text at the
  // end cover them together with the sizes of the pillar.
  for (const float width : {-100.f, 0.f, 5.f})
    Panel.ApertureTab.OnApertureWidthHeightChanged(Distance2::FromMM(width, 2000));
  Select(Furniture.Pillar);
  Panel.MuralTab.OnMuralScaleChanged(Distance3::FromMM(5, 400, 2200));
  Panel.MuralTab.OnMuralScaleChanged(Distance3::FromMM(900, 400, -100));
  Select(Furniture.Tiles);
  // The selected region is tiled and has no texture to turn, so the action throws instead of
  // ignoring the value. It must do so before it leaves a step or a change behind.
  EXPECT_THROW(Panel.MaterialTab.OnTexturedRegionTextureRotationChanged(Degrees(30)), InvalidOperationError);
  EXPECT_FALSE(Context.CommandsManager().CanUndo());
  EXPECT_EQ(Saved(), before);
}

// The dimension labels in the plan that the user can edit.
std::vector<Ref<UiAdapterShape<Text>>> GetEditableDimensions(const View2DBase& view) {
  std::vector<Ref<UiAdapterShape<Text>>> texts;
  for (const auto& shape : view.VisibleShapes())
    if (const auto text = As<UiAdapterShape<Text>>(shape); text && text->Shape()->IsEditable) texts.push_back(text);
  return texts;
}

TEST_P(PanelFieldTest, ALengthInThePlanBecomesWhatIsTypedThere) {
  const struct {
    const char* Name;
    Ref<IPickableItem> Element;
  } cases[] = {{"wall", Furniture.FrontWall},
               {"pillar", Furniture.Pillar},
               {"cabinet", Furniture.Cabinet},
               {"door", Furniture.Door}};
  for (const auto& [name, element] : cases) {
    SCOPED_TRACE(name);
    Select(element);
    Frame();
    const std::string before = Saved();
    // The labels are fetched anew at each call, because an edit and its frame can replace the
    // shapes. `text` holds its own reference, so the tag taken from it can still be used.
    const auto shown = [&] { return GetEditableDimensions(*Context.CurrentView2D()); };
    EXPECT_FALSE(shown().empty());
    for (size_t i = 0; i < shown().size(); i++) {
      const auto text = shown()[i];
      SCOPED_TRACE(text->Shape()->TheText);
      const auto tag = text->Tags.FindTagOfType<EditableDimensionTextTag>();
      // The new length is taken from the text that the user reads, less 20, while the action also
      // gets the measured value from the tag.
      const Distance typed = DistanceParser::Parse(text->Shape()->TheText) - MM(20);
      Proxy.Actions.Misc.OnDimensionEdited(tag->Direction, tag->Measured, tag->EditType, typed);
      Frame();
      Frame();
      // This ends the test if the label is gone, since the next line would read past the end of
      // the list.
      ASSERT_GT(shown().size(), i);
      const Distance measured = shown()[i]->Tags.FindTagOfType<EditableDimensionTextTag>()->Measured;
      EXPECT_NEAR(measured.ToMM(), typed.ToMM(), 0.01) << "faces that touch must lie in one plane";
      // Undoing each edit gives the next label the same room to start from, so the lengths are
      // tested one at a time and do not add up.
      EXPECT_TRUE(TryUndo());
      Frame();
      EXPECT_EQ(FindDifference(Saved(), before), "");
    }
    Context.CommandsManager().Clear();
  }
}

// The values are the turn of the room in degrees. At 30 the walls lie along neither axis, so code
// that mixes up directions in the room with those of a wall shows itself.
INSTANTIATE_TEST_SUITE_P(Turned, PanelFieldTest, testing::Values(0, 30, 90));

}  // namespace
}  // namespace tessor
