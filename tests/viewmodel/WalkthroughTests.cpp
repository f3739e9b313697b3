/*
 * Plays sessions of a user against the planner and checks what the room, the view, the selection,
 * the dialogs and the undo history look like afterwards. Input goes in as mouse and key events or
 * as calls of panel actions on Proxy, a frame lets the planner react, and the checks read
 * ShownRoom(), State and Dialogs. Points are given in millimetres of the view that is current, so
 * the same numbers mean a place on the floor in the plan and a place on the wall in an elevation.
 * Tests that run several rounds create a fresh default room for each, since walls and undo steps
 * would otherwise carry over.
 */
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "commands/core/CommandsManager.h"
#include "commands/core/ElementFactories.h"
#include "commands/updates/UpdatesManager.h"
#include "files/MemoryStorage.h"
#include "files/RoomJson.h"
#include "files/StringCompressor.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/RoomObject.h"
#include "model/project/Attachments.h"
#include "model/room/Bindings.h"
#include "model/room/RoomsMaker.h"
#include "model/text/JsonValues.h"
#include "model/text/Localization.h"
#include "model/tiling/Tilings.h"
#include "viewmodel/PlannerStage.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/interactions/editing/SelectionInteractions.h"
#include "views/plan/DescribeShapes.h"
#include "views/plan/region/RegionView.h"

namespace tessor {
namespace {

// The helpers that send input end with a frame. A test that calls Proxy.Actions directly has to
// run Frame() itself where the result appears only with the next frame.
class WalkthroughTest : public testing::Test, public PlannerStage {
 protected:
  // The tests count walls from zero, so they depend on the default room having none.
  WalkthroughTest() {
    Proxy.Actions.Misc.CreateDefaultRoom();
    Frame();
  }

  // The pixel position is worked out from the view and zoom of this moment. An event must
  // therefore be made right before it is sent, not kept across a change of view.
  FrontendMouseEvent MouseAt(Float2 place, MouseButton button = MouseButton::None) const {
    const auto view = Proxy.CurrentView2D();
    return {{button, button}, view->CalculateWorldPosition(Distance2::FromMM(place)).PixelPosition, view};
  }
  void MoveTo(Float2 place) {
    Proxy.Actions.Input.OnMouseMove(MouseAt(place));
    Frame();
  }
  // The move comes first, with a frame of its own, so that the tool in use has followed the
  // pointer to the place before the button goes down. No frame runs between down and up.
  void Click(Float2 place) {
    MoveTo(place);
    Proxy.Actions.Input.OnMouseDown(MouseAt(place, MouseButton::Left));
    Proxy.Actions.Input.OnMouseUp(MouseAt(place, MouseButton::Left));
    Frame();
  }
  // The view is asked for again for the second event, because the first may have led to another
  // one.
  void Press(Key key, Modifier modifier = Modifier::None) {
    Proxy.Actions.Input.OnKeyDown({key, modifier, Proxy.CurrentView()});
    Proxy.Actions.Input.OnKeyUp({key, modifier, Proxy.CurrentView()});
    Frame();
  }
  size_t CountSnappingLines() const {
    return GetBoundsOfTagged<SnappingFeedbackTag>(Proxy.CurrentView2D()->VisibleShapes()).size();
  }
  // Each corner after the first adds a wall, so three corners give two walls. The tool stays
  // active afterwards, and a following MoveTo puts one more wall in the user's hand. Ending on the
  // first corner closes the room and ends the drawing instead.
  void DrawWalls(const std::vector<Float2>& corners) {
    UHelper::SetWallCreateModeTool(Context);
    Frame();
    for (const Float2 corner : corners) Click(corner);
  }

  // State is bound through Context, so Context has to be declared first.
  UiCommandContext& Context = Proxy.Actions.Context;
  UiState& State = Context.UiState;
};

// Clockwise with y up, so that the walls' bodies would lie inside the room.
const std::vector<Float2> WrongWayRound = {{0, 0}, {0, 3000}, {4000, 3000}, {4000, 0}};

TEST_F(WalkthroughTest, LeavingTheDrawingOfWallsKeepsTheAcceptedOnesWithTheirBodiesOutside) {
  // Each way out must do the same: drop the wall that follows the pointer, keep the accepted ones
  // and end the tool.
  struct {
    const char* Name;
    std::function<void()> Leave;
  } ways[] = {{"floor plan", [&] { Proxy.Actions.TopStrip.OnButtonFloorViewClick(); }},
              {"3D", [&] { Proxy.Actions.TopStrip.OnView3DButtonClick(); }},
              {"Escape", [&] { Press(Key::Escape); }},
              {"Delete", [&] { Press(Key::Delete); }}};
  for (const auto& [name, leave] : ways) {
    SCOPED_TRACE(name);
    Proxy.Actions.Misc.CreateDefaultRoom();
    Frame();
    DrawWalls(WrongWayRound);
    MoveTo({2000, 0});  // a fourth wall follows the pointer
    // Four corners give three accepted walls, and the one in hand is the fourth. Without this
    // check the count of three below would prove nothing about dropping it.
    ASSERT_EQ(ShownRoom().Walls.size(), 4);
    leave();
    Frame();
    EXPECT_EQ(ShownRoom().Walls.size(), 3);
    EXPECT_TRUE(RoomExtensions::IsClockwiseWindingOrder(ShownRoom()));
    EXPECT_FALSE(Has(State.ActiveViewType, ViewType::WallDrawingView));
    EXPECT_FALSE(State.IsCreateModeToolActive);
    EXPECT_TRUE(Context.CommandsManager().CanUndo());
  }
}

// Without Return. The mouse goes to the button, which is outside the view.
TEST_F(WalkthroughTest, CloseRoomEntersWhatIsTypedForTheWallThatWasPointedOut) {
  // Corners are clicked, Aim gives the direction of the next wall and Typed its length. In the
  // first case the pointer is 2000 mm from the last corner, but the typed 400 cm count, and
  // closing adds the missing 300. In the third case 280 ends 20 cm short of the start; no fifth
  // wall fills the gap, the opposite wall becomes 280 as well. In the fifth case 500 cm downwards
  // from y = 3000 would cross the first wall at y = 0, so the wall is refused with a message.
  const struct {
    const char* What;
    std::vector<Float2> Corners;
    std::optional<Float2> Aim;
    const char* Typed;
    std::vector<long> Lengths;  // in cm, in the order of drawing
    bool IsClosed, HasMessage;
  } cases[] = {
      {"a wall is still missing",
       {{0, 0}, {4000, 0}, {4000, 3000}},
       Float2(2000, 3000),
       "400",
       {400, 300, 400, 300},
       true,
       false},
      {"it closes the room",
       {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}},
       Float2(0, 1000),
       "300",
       {400, 300, 400, 300},
       true,
       false},
      {"it is read a little wrong",
       {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}},
       Float2(0, 1000),
       "280",
       {400, 280, 400, 280},
       true,
       false},
      {"nothing was pointed out",
       {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}},
       {},
       "280",
       {400, 300, 400, 300},
       true,
       false},
      {"another wall is in the way",
       {{0, 0}, {4000, 0}, {4000, 3000}, {2000, 3000}},
       Float2(2000, 2000),
       "500",
       {400, 300, 200},
       false,
       true},
      {"it is no length", {{0, 0}, {4000, 0}, {4000, 3000}}, Float2(2000, 3000), "4x", {400, 300}, false, true}};
  for (const auto& [what, corners, aim, typed, lengths, isClosed, hasMessage] : cases) {
    SCOPED_TRACE(what);
    Dialogs.clear();
    Proxy.Actions.Misc.CreateDefaultRoom();
    Frame();
    DrawWalls(corners);
    // Without an aim no wall has a direction, so the typed number has nothing to apply to.
    if (aim) MoveTo(*aim);
    for (const char character : std::string(typed))
      Proxy.Actions.Input.OnKeyDown({Key::None, Modifier::None, Proxy.CurrentView(), std::string(1, character)});
    // What was typed has to last for some frames, as it does while a user reaches for the button.
    for (int i = 0; i < 10; i++) Frame();
    // Tells the tool that the pointer is gone, as on the way to the button. The typed length and
    // the direction must survive this.
    Proxy.CurrentView2D()->ToolManager().OnPointerLeft();
    Proxy.Actions.RightPanel.WallTab.OnCloseRoomButtonClick();
    Frame();
    std::vector<long> found;
    // A refused wall must not be among these: "4x" leaves just 400 and 300. Rounding to whole
    // centimetres absorbs small errors from the conversion between pixels and millimetres.
    for (const Ref<Wall>& wall : UHelper::FinishRoom(Context).Walls)
      found.push_back(std::lround(WallExtensions::Length(*wall).ToCM()));
    EXPECT_EQ(found, lengths);
    EXPECT_EQ(RoomExtensions::IsClosed(ShownRoom()), isClosed);
    EXPECT_EQ(!Dialogs.empty(), hasMessage);
  }
}

// The fifth click falls on the first corner, which closes the room without the button and leaves
// the drawing view.
TEST_F(WalkthroughTest, AClosedRoomIsShownInThePlanWithItsLastWallSelected) {
  DrawWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}, {0, 0}});
  EXPECT_TRUE(RoomExtensions::IsClosed(ShownRoom()));
  EXPECT_EQ(State.ActiveViewType, ViewTypes::Floor);
  EXPECT_EQ(Proxy.Framework.SelectionManager->Selection(), ShownRoom().Walls.back());
  EXPECT_EQ(State.Misc.LastSelectedWall, ShownRoom().Walls.back());

  // Undoing everything takes away the wall that is selected. Neither the selection nor
  // LastSelectedWall may go on pointing to a wall that the room no longer has.
  while (State.TopStrip.CanUndo()) {
    Press(Key::Z, Modifier::Control);
  }
  EXPECT_TRUE(ShownRoom().Walls.empty());
  EXPECT_EQ(Proxy.Framework.SelectionManager->Selection(), nullptr);
  EXPECT_EQ(State.Misc.LastSelectedWall, nullptr);
}

TEST_F(WalkthroughTest, AnotherRoomStartsWithNothingOfTheOldOne) {
  Proxy.Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
  Frame();
  EXPECT_EQ(ShownRoom().Walls.size(), 8);
  // The first wall is selected with the new room, so Delete below has a target and leaves seven of
  // eight walls.
  EXPECT_EQ(Proxy.Framework.SelectionManager->Selection(), ShownRoom().Walls.front());
  // Set to something other than the default, so that the check after starting anew can tell
  // whether the height was reset.
  ShownRoom().WallHeight = Distance::FromM(3);
  Press(Key::Delete);
  EXPECT_EQ(ShownRoom().Walls.size(), 7);
  Proxy.Framework.Document->DocumentName = "Bathroom";

  Proxy.Actions.TopStrip.OnNewDocumentButtonClick();
  ASSERT_EQ(Dialogs.size(), 1);
  // A copy, because Dialogs is emptied in the course of the answer and the action must not be
  // destroyed while it runs.
  const DialogParameters question = Dialogs.front();
  question.DialogNoAction();
  Frame();
  EXPECT_TRUE(RoomExtensions::IsEmpty(ShownRoom()));
  EXPECT_EQ(ShownRoom().WallHeight, Settings::DefaultWallHeight);
  EXPECT_TRUE(Dialogs.empty());
  EXPECT_FALSE(State.TopStrip.CanUndo());
  EXPECT_EQ(State.Misc.LastSelectedWall, nullptr);
  EXPECT_EQ(State.ActiveViewType, ViewTypes::Floor);
}

TEST_F(WalkthroughTest, ABadTemplateLeavesTheRoomAsItIs) {
  const Bytes good = StringCompressor::Compress(WriteJson(SerializeRoom(*RoomsMaker::MakeRectangle())));
  Proxy.Actions.Debug.LoadRoomTemplateFromFile(good);
  EXPECT_EQ(ShownRoom().Walls.size(), 4);
  // One template is cut short by 20 bytes; the other is compressed correctly but its JSON holds no
  // room. Both must throw before the shown room is replaced, so the four walls of the good
  // template remain.
  for (const Bytes& bad : {Bytes(good.begin(), good.end() - 20), StringCompressor::Compress("{}")})
    EXPECT_THROW(Proxy.Actions.Debug.LoadRoomTemplateFromFile(bad), Error);
  EXPECT_EQ(ShownRoom().Walls.size(), 4);
}

TEST_F(WalkthroughTest, AWallThatFollowsThePointerIsNeitherSavedNorMadeHigherNorClosed) {
  State.StorageProvider = New<MemoryStorage>();
  std::vector<Bytes> saved;
  // Collects the bytes of each save, so their number also tells how often the event was raised.
  SubscribeTo(*this, Proxy.WeakEvents.SaveUI.SaveDataToFileEvent,
              [&](const Ref<Stream>& project, const Ref<ITexture>&) { saved.push_back(ReadAll(*project)); });
  // Compared after saving, which also hands over a texture: the setting must be back at its value,
  // and no additional view may be left.
  const float dpi = Settings::ScreenPixelsPerInch;

  DrawWalls(WrongWayRound);
  MoveTo({2000, 0});
  Proxy.Actions.RightPanel.WallTab.WallHeightChanged(Distance::FromM(3));
  // Three walls are accepted and a fourth is in hand. Changing the height drops the fourth, and
  // the next move of the pointer brings a new one.
  EXPECT_EQ(ShownRoom().Walls.size(), 3);
  MoveTo({2000, 0});
  EXPECT_EQ(ShownRoom().Walls.size(), 4) << "drawing goes on";
  // The wall itself is kept, not just the count, because dropping it and making another one would
  // also give four.
  const Ref<Wall> inHand = ShownRoom().Walls.back();
  Bytes kept;
  SubscribeTo(*this, Proxy.WeakEvents.SaveUI.RecieveRoomDataEvent, [&](const Bytes& room) { kept = room; });
  Proxy.Actions.SaveUI.RequestSerializedRoom();
  // The serialized room has three walls although the shown one still has four at this moment.
  EXPECT_EQ(ParseRoom(ParseJson(StringCompressor::Decompress(kept)))->Walls.size(), 3);
  EXPECT_EQ(ShownRoom().Walls.back(), inHand) << "auto-saving leaves it in the user's hand";
  EXPECT_GT(CountSnappingLines(), 0);
  Proxy.Actions.SaveUI.OnSaveButtonClick();
  EXPECT_EQ(CountSnappingLines(), 0) << "they belong to the wall that was in hand";
  ASSERT_EQ(saved.size(), 1);
  EXPECT_EQ(Settings::ScreenPixelsPerInch, dpi);
  EXPECT_TRUE(Adapter.AdditionalView.expired());

  Proxy.Actions.Misc.CreateDefaultRoom();
  Frame();
  DrawWalls({{0, 0}, {3000, 0}});
  MoveTo({3000, 2000});
  Proxy.Actions.RightPanel.WallTab.OnCloseRoomButtonClick();
  // Two corners and a pointer make one accepted wall and one in hand, which is too few to close a
  // room. The refusal still drops the one in hand.
  EXPECT_EQ(ShownRoom().Walls.size(), 1);
  ASSERT_EQ(Dialogs.size(), 1);
  EXPECT_EQ(Dialogs[0].DialogText, Localization::Get("CORE_MESSAGEBOX_CLOSE_ROOM_NOT_ENOUGHT_WALLS_TEXT"));

  // Opens the project that was saved in the middle of drawing. It has the three accepted walls and
  // the changed height, and opening it is not a step that can be undone.
  Proxy.Actions.SaveUI.DeserializeDocument(New<MemoryStream>(saved.front()));
  Frame();
  EXPECT_EQ(ShownRoom().Walls.size(), 3);
  EXPECT_EQ(ShownRoom().WallHeight, Distance::FromM(3));
  EXPECT_TRUE(RoomExtensions::IsClockwiseWindingOrder(ShownRoom()));
  EXPECT_FALSE(State.TopStrip.CanUndo());
}

TEST_F(WalkthroughTest, AWallThatFollowsThePointerIsNoRoom) {
  UHelper::SetWallCreateModeTool(Context);
  Frame();
  Click({0, 0});
  MoveTo({0, 3000});
  // A single click gives a start but no accepted wall; the only wall in the room is the one in
  // hand. It must count neither as something to show in 3D nor as something to save.
  ASSERT_EQ(ShownRoom().Walls.size(), 1);
  Proxy.Actions.TopStrip.OnView3DButtonClick();
  EXPECT_EQ(State.ActiveViewType, ViewTypes::WallDrawing);
  EXPECT_EQ(Dialogs.size(), 1) << "there is nothing to show yet";
  Dialogs.clear();
  // Puts a wall in hand again, so that New meets the same situation as the 3D button did.
  MoveTo({0, 3000});
  Proxy.Actions.TopStrip.OnNewDocumentButtonClick();
  EXPECT_TRUE(Dialogs.empty()) << "there is nothing to save";
}

TEST_F(WalkthroughTest, AWallChosenInTheSmallPlanEndsDrawing) {
  DrawWalls({{0, 0}, {3000, 0}, {3000, 2000}});
  MoveTo({1000, 2000});
  Select(ShownRoom().Walls[0]);
  // Three corners gave two accepted walls. The third, which followed the pointer, goes when the
  // selection ends the tool.
  EXPECT_EQ(ShownRoom().Walls.size(), 2);
  EXPECT_EQ(State.ActiveViewType, ViewTypes::Floor);
}

TEST_F(WalkthroughTest, TheRoomIsClosedAlongTheWallThatFollowsThePointer) {
  DrawWalls(WrongWayRound);
  // The pointer leads from the last corner (4000, 0) away from the start at (0, 0), but on the
  // same line y = 0. Closing must run along that line back to the start and give four walls,
  // without a leftover piece towards 6000.
  MoveTo({6000, 0});
  Proxy.Actions.RightPanel.WallTab.OnCloseRoomButtonClick();
  EXPECT_TRUE(Dialogs.empty());
  EXPECT_TRUE(RoomExtensions::IsClosed(ShownRoom()));
  EXPECT_EQ(ShownRoom().Walls.size(), 4);
  // The room is closed already, so a second press only brings a message.
  Proxy.Actions.RightPanel.WallTab.OnCloseRoomButtonClick();
  ASSERT_EQ(Dialogs.size(), 1);
  EXPECT_EQ(Dialogs[0].DialogTitle, Localization::Get("CORE_MESSAGEBOX_ROOM_CLOSED_TITILE"));
}

TEST_F(WalkthroughTest, NewAsksNothingAfterWallsWereSavedWhileDrawing) {
  State.StorageProvider = New<MemoryStorage>();
  DrawWalls({{0, 3000}, {0, 0}, {4000, 0}});  // saving turns them round
  MoveTo({4000, 1000});
  Proxy.Actions.SaveUI.OnSaveButtonClick();
  State.Saved.Become({.ReadState = [] { return ProjectState::FromText("stored"); }});
  // Remembered after the save and not before it, so that whatever saving itself does to the walls
  // is not taken for a later change by the user.
  State.Saved.Remember(*Context.Framework.Document);
  Frame();
  Proxy.Actions.TopStrip.OnNewDocumentButtonClick();
  EXPECT_TRUE(Dialogs.empty());
}

TEST_F(WalkthroughTest, TheWallsAreDrawnAsTheyAreAfterTheyWereSavedUnfinished) {
  State.StorageProvider = New<MemoryStorage>();
  DrawWalls({{0, 0}, {0, 3000}, {4000, 3000}});
  Proxy.Actions.SaveUI.OnSaveButtonClick();
  Frame();
  // Describes the visible shapes without the grid, so that two states of the drawing can be
  // compared.
  const auto describe = [&] {
    auto shapes = Proxy.CurrentView2D()->VisibleShapes();
    std::erase_if(shapes, [](const auto& shape) { return dynamic_cast<const TheGridShape*>(shape->Shape()); });
    return Describe(shapes);
  };
  const auto shown = describe();
  // Has everything about the room worked out again. If the description then differs, the view was
  // showing something outdated after the save.
  Context.Framework.UpdatesManager->InvalidateRoom();
  Frame();
  EXPECT_EQ(shown, describe());
}

TEST_F(WalkthroughTest, ASelectionShowsItsLengthsWhateverToolWasInUseBefore) {
  Proxy.Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
  Frame();
  Select(ShownRoom().Walls[0]);
  // The lengths read before a tool is taken are the measure for both rounds below.
  const auto shownLengths = [&] {
    Frame();  // the tool is replaced one frame after the selection has changed
    return GetLengths(Proxy.CurrentView2D()->VisibleShapes());
  };
  const Texts lengths = shownLengths();
  EXPECT_FALSE(lengths.empty());
  const auto data = New<RoomObjectData>();
  data->Metadata = New<RoomObjectData::SaniMetadata>();
  data->Dimensions = Distance3::FromMM(600, 400, 500);
  const std::function<void()> tools[] = {[&] { UHelper::SetRoomObjectCreateTool(Context, data); },
                                         [&] { Proxy.Actions.BottomStrip.OnRulerButtonClick(); }};
  for (const auto& take : tools) {
    // The round before ended on the wall mural tab. Going back to another tab makes the click on
    // it below a real change again, which is what ends the tool.
    State.LeftPanel.ActiveTab.Set(UiTab::Sani);
    take();
    Frame();
    MoveTo({310, 210});
    // Makes sure that the tool has drawn its feedback; otherwise finding none after leaving it
    // would mean nothing.
    EXPECT_GT(CountSnappingLines(), 0);
    Proxy.Actions.LeftPanel.OnWallMuralTabClick();
    Frame();
    EXPECT_EQ(shownLengths(), lengths);
    EXPECT_EQ(CountSnappingLines(), 0);
  }
}

TEST_F(WalkthroughTest, AToolThatIsLeftLeavesThePlanInPlaceAndNoneOfItsButtons) {
  for (const Key key : {Key::Escape, Key::Delete}) {
    Proxy.Actions.Misc.CreateDefaultRoom();
    Frame();
    DrawWalls({{0, 0}, {4000, 0}, {4000, 3000}});
    // Half the present zoom is a value the plan would hardly choose for itself, so it shows
    // whether leaving the tool fits the plan anew.
    const float zoom = Proxy.CurrentView2D()->Zoom() / 2;
    Proxy.CurrentView2D()->SetZoom(zoom);
    Press(key);
    EXPECT_EQ(Proxy.CurrentView2D()->Zoom(), zoom);
    // A second Delete must not delete what was just drawn.
    EXPECT_EQ(Proxy.Framework.SelectionManager->Selection(), key == Key::Escape ? ShownRoom().Walls.back() : nullptr);
  }
  const auto block = New<MuralMetadata>(MultilingualStringContainer(), "3", MultilingualStringContainer());
  UHelper::SetBlockCreateTool(Context, New<DefaultBlockFactory>(block, Settings::DefaultBlockSize));
  Frame();
  // The button belongs to the block tool and must go when the ruler takes over, although one tool
  // follows the other directly.
  EXPECT_TRUE(State.BottomStrip.FreePositionButtonVisible());
  Proxy.Actions.BottomStrip.OnRulerButtonClick();
  Frame();
  EXPECT_FALSE(State.BottomStrip.FreePositionButtonVisible());
}

TEST_F(WalkthroughTest, DeleteDropsWhatIsInHandAndNothingThatStandsThere) {
  DrawWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}, {0, 0}});
  const auto block = New<MuralMetadata>(MultilingualStringContainer(), "3", MultilingualStringContainer());
  const auto take = [&] {
    UHelper::SetBlockCreateTool(Context, New<DefaultBlockFactory>(block, Settings::DefaultBlockSize));
    Frame();
    MoveTo({2000, 1500});
  };
  // The first block is set down by the click, the second stays in hand.
  take();
  Click({1000, 1000});
  take();
  // The first Delete drops the block in hand. The second must find nothing to delete, so the block
  // set down at (1000, 1000) remains and the count is one, not zero.
  for (int i = 0; i < 2; i++) Press(Key::Delete);
  EXPECT_EQ(ShownRoom().Murals.size(), 1);
  EXPECT_FALSE(State.IsCreateModeToolActive);
}

TEST_F(WalkthroughTest, TheSmallPlanFollowsEveryChangeOfTheCamera) {
  Proxy.Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
  Frame();
  Proxy.Actions.TopStrip.OnView3DButtonClick();
  Frame();
  const auto view = Proxy.CurrentView();
  // The second change builds on the first, as the camera isn't put back. The marker is therefore
  // read again before each one.
  const std::function<void()> changes[] = {
      [&] { Proxy.Actions.BottomStrip.OnFieldOfViewChanged(Settings::MinimumFieldOfView); },
      [&] {  // far out, where the limit pushes the camera aside
        Context.CurrentView3D()->Camera->SetLocation({90000, 0, 1000});
        Proxy.Actions.Input.OnMouseScroll({{MouseButton::None, MouseButton::None, 1}, {500, 400}, view});
      }};
  for (const auto& change : changes) {
    const auto marker = [&] {
      return GetBoundsOfTagged<NavigationViewCameraFOVTag>(Proxy.CurrentNavigationView()->VisibleShapes());
    };
    const Texts before = marker();
    ASSERT_EQ(before.size(), 1);
    // No frame runs before the marker is read again, so the small plan has to be up to date at
    // once.
    change();
    EXPECT_NE(marker(), before);
  }
}

TEST_F(WalkthroughTest, KeysThatEditWaitUntilADragIsOver) {
  DrawWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}, {0, 0}});
  const Ref<Wall> wall = ShownRoom().Walls[0];
  Select(wall);
  Frame();
  // The wall runs along y = 0 with its body outside the room, so 50 mm below the line is a place
  // on the wall.
  MoveTo({2000, -50});
  Proxy.Actions.Input.OnMouseDown(MouseAt({2000, -50}, MouseButton::Left));
  // The events are sent one by one instead of with Click, so that the keys arrive while the button
  // is down. Moving from -50 to -550 shifts the wall by 500 mm, and its start must end at y = -500
  // as if no key had been pressed.
  Proxy.Actions.Input.OnMouseMove(MouseAt({2000, -550}, MouseButton::Left));
  Press(Key::Z, Modifier::Control);
  Press(Key::Delete);
  Proxy.Actions.Input.OnMouseUp(MouseAt({2000, -550}, MouseButton::Left));
  EXPECT_EQ(ShownRoom().Walls.size(), 4);
  EXPECT_NEAR(wall->StartKnot->Location.Y.ToMM(), -500, 1);
}

TEST_F(WalkthroughTest, AProjectComesBackWithItsPhotosAndADamagedOneChangesNothing) {
  State.StorageProvider = New<MemoryStorage>();
  Bytes saved;
  SubscribeTo(*this, Proxy.WeakEvents.SaveUI.SaveDataToFileEvent,
              [&](const Ref<Stream>& project, const Ref<ITexture>&) { saved = ReadAll(*project); });
  std::vector<Ref<IAttachment>> shown;
  SubscribeTo(*this, Proxy.WeakEvents.DocumentAttachments.DocumentAttachmentsChanged,
              [&](const std::vector<Ref<IAttachment>>& attachments) { shown = attachments; });

  Proxy.Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
  Frame();
  Proxy.Actions.Attachments.AddDocumentImageAttachment({1, 2, 3}, "Bath");
  Proxy.Actions.Attachments.AddDocumentImageAttachment({4}, " ");
  ASSERT_EQ(shown.size(), 2);
  Proxy.Actions.Attachments.RemoveDocumentImageAttachment(shown.back());
  // The wall and the project have a field of the same name.
  Proxy.Actions.Attachments.UpdateSelectionAttachment("note", std::string("move the socket"));
  Proxy.Actions.Attachments.UpdateDocumentAttachment("note", std::string("first floor"));
  // The same field again replaces the value instead of adding an attachment, so the project has
  // one note.
  Proxy.Actions.Attachments.UpdateDocumentAttachment("note", std::string("second floor"));
  // A number is not a kind of value that a new field can take.
  EXPECT_THROW(Proxy.Actions.Attachments.UpdateDocumentAttachment("new", 3), NotImplementedError);
  Proxy.Actions.SaveUI.OnSaveButtonClick();

  Proxy.Actions.Misc.CreateDefaultRoom();
  Frame();
  Proxy.Actions.SaveUI.DeserializeDocument(New<MemoryStream>(saved));
  Frame();
  EXPECT_EQ(ShownRoom().Walls.size(), 8);
  // The event lists what belongs to the project itself, one photo and one note. The collection
  // below also counts the note of the wall, which makes three.
  ASSERT_EQ(shown.size(), 2);
  EXPECT_EQ(shown[0]->GetSerializationData(), Bytes({1, 2, 3}));
  EXPECT_EQ(As<TextAttachment>(shown[1])->Value, "second floor");
  EXPECT_EQ(Proxy.Document()->AttachmentCollection.size(), 3);

  // Half of the file cannot be read. The one dialog is the first in this test, so the complete
  // file was opened without a message, and the room from it stays.
  saved.resize(saved.size() / 2);
  Proxy.Actions.SaveUI.DeserializeDocument(New<MemoryStream>(saved));
  EXPECT_EQ(Dialogs.size(), 1);
  EXPECT_EQ(ShownRoom().Walls.size(), 8);

  // A room that is serialized, as auto-saving does, is restored into the same project.
  Bytes kept;
  SubscribeTo(*this, Proxy.WeakEvents.SaveUI.RecieveRoomDataEvent, [&](const Bytes& room) { kept = room; });
  Proxy.Actions.SaveUI.RequestSerializedRoom();
  Proxy.Actions.Misc.CreateDefaultRoom();
  // No data at all gives a room without walls rather than an error.
  Proxy.Actions.SaveUI.DeserializeAutoSaveRoom({});
  EXPECT_TRUE(ShownRoom().Walls.empty());
  Proxy.Actions.SaveUI.DeserializeAutoSaveRoom(kept);
  EXPECT_EQ(ShownRoom().Walls.size(), 8);
  EXPECT_EQ(Proxy.Document()->AttachmentCollection.size(), 2) << "the note of the wall went with its room";
  const auto isMeasured = [](const Ref<Wall>& wall) { return wall->Measure && wall->Measure->IsTyped; };
  EXPECT_TRUE(std::ranges::all_of(ShownRoom().Walls, isMeasured)) << "as in a project that is opened";
}

TEST_F(WalkthroughTest, DrawingGoesOnAfterSavingAndANewProjectKeepsNothing) {
  State.StorageProvider = New<MemoryStorage>();
  DrawWalls(WrongWayRound);
  MoveTo({2000, 0});
  Proxy.Actions.SaveUI.OnSaveButtonClick();
  // The click ends the wall from (4000, 0) at the first corner. Saving must not have made the
  // drawing lose the corner from which it goes on.
  Click({0, 0});
  ASSERT_EQ(ShownRoom().Walls.size(), 4);
  EXPECT_TRUE(RoomExtensions::IsClosed(ShownRoom()));
  EXPECT_TRUE(RoomExtensions::IsClockwiseWindingOrder(ShownRoom()));

  Proxy.Actions.Attachments.AddDocumentImageAttachment({1, 2, 3}, "Bath");
  Proxy.Actions.TopStrip.OnButtonWallViewClick();
  Proxy.Actions.TopStrip.OnNewDocumentButtonClick();
  // Copied for the same reason as in the test of another room: the answer empties the list it came
  // from.
  DialogParameters(Dialogs.at(0)).DialogNoAction();
  Frame();
  EXPECT_TRUE(Proxy.Document()->AttachmentCollection.empty());
  EXPECT_FALSE(State.TopStrip.CanUndo());
  EXPECT_TRUE(State.RightPanel.WallTab.WallOrthogonalModeButtonEnabled());
}

TEST_F(WalkthroughTest, DeletingTheOnlyWallClearsOnlyARoomWithNothingElseInIt) {
  DrawWalls({{0, 0}, {4000, 0}});
  Press(Key::Escape);
  Select(ShownRoom().Walls.front());
  Press(Key::Delete);
  EXPECT_TRUE(ShownRoom().Walls.empty());
  // The room had nothing but this wall, so deleting it starts afresh and leaves no step to go back
  // to.
  EXPECT_FALSE(State.TopStrip.CanUndo());

  DrawWalls({{0, 0}, {4000, 0}});
  Press(Key::Escape);
  const Distance size = Distance::FromCM(50);
  // With a block in the room the same deletion must be an ordinary step: the block stays, and
  // undoing brings the wall back.
  RoomsMaker::AddBlock(ShownRoom(), {size, size, size}, {size, size, size}, {},
                       New<MuralMetadata>(MultilingualStringContainer(), "3", MultilingualStringContainer()));
  Select(ShownRoom().Walls.front());
  Press(Key::Delete);
  EXPECT_TRUE(ShownRoom().Walls.empty());
  EXPECT_EQ(ShownRoom().Murals.size(), 1);
  Press(Key::Z, Modifier::Control);
  EXPECT_EQ(ShownRoom().Walls.size(), 1);
}

TEST_F(WalkthroughTest, TilesAreLaidOnFloorAndWallsByAClick) {
  Proxy.Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
  Frame();
  const auto wall = ShownRoom().Walls[2];
  // Takes the tile tool, clicks once and returns the selected region, which is null if no tiled
  // region is selected. The tool must end with that one click.
  const auto cover = [&](Float2 place) {
    UHelper::SetRegionAssignTool(Context, New<TiledRegionFactory>(MakeSchema(300, 300)));
    Frame();
    Click(place);
    EXPECT_FALSE(State.IsCreateModeToolActive);
    return Proxy.Framework.SelectionManager->GetSelection<TiledSurfaceRegion>();
  };

  UHelper::SetFloorRegionView(Context);
  Frame();
  const auto middle = RoomExtensions::GetTopViewRoomCentroid(ShownRoom()).XY().ToMM();
  const auto floorTiles = cover(middle);
  EXPECT_TRUE(floorTiles);
  EXPECT_EQ(ShownRoom().Floor->Face->BackgroundRegion, floorTiles);
  EXPECT_EQ(State.ActiveViewType, ViewTypes::FloorRegion);

  UHelper::SetWallRegionView(Context, wall);
  Frame();
  // The tiles of the floor can't stay selected in a view that shows a wall.
  EXPECT_NE(Proxy.Framework.SelectionManager->Selection(), floorTiles);
  const auto wallTiles = cover({300, 300});
  EXPECT_TRUE(wallTiles);
  EXPECT_EQ(wall->FrontFace->BackgroundRegion, wallTiles);

  // Leaving the region view leads back to the wall view, which shows the tiles.
  UHelper::SwitchFromRegionOrWallDrawingView(Context);
  Frame();
  EXPECT_EQ(State.ActiveViewType, ViewTypes::Wall);
  EXPECT_EQ(UHelper::GetShownWall(Context), wall);
  // Moves on to another wall before undoing, so the undo has to find the wall it belongs to and
  // not the one in view.
  Proxy.Actions.Misc.OnNextItemButtonClick();
  Frame();

  // Covering the floor and covering the wall were separate steps. One undo takes the tiles off the
  // wall and leaves those on the floor.
  Press(Key::Z, Modifier::Control);
  EXPECT_FALSE(As<TiledSurfaceRegion>(wall->FrontFace->BackgroundRegion));
  EXPECT_EQ(ShownRoom().Floor->Face->BackgroundRegion, floorTiles);
}

TEST_F(WalkthroughTest, TheQuestionForAllWallsIsAboutAWholeWallThatIsSelected) {
  Proxy.Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
  State.LeftPanel.ActiveTab.Set(UiTab::Tile);
  State.RightPanel.ActiveTabPage.Set(UiTabPage::Tile);
  const Ref<ConstructionFace> face = ShownRoom().Walls[0]->FrontFace;
  UHelper::SetWallRegionView(Context, ShownRoom().Walls[0]);
  Frame();
  const auto cover = [&](Float2 place) {
    UHelper::SetRegionAssignTool(Context, New<TiledRegionFactory>(MakeSchema(300, 300)));
    Frame();
    Click(place);
  };
  const auto isAsked = [&] { return Proxy.Properties.MiscProperties.CanApplyToAllWalls(); };
  // A click on a wall without other regions covers its whole background, so it makes sense to
  // offer the same for all walls.
  cover({300, 300});
  EXPECT_TRUE(isAsked());
  SelectionInteractions::SwitchWall(Context, WallIterationType::Right);
  Frame();
  EXPECT_TRUE(isAsked());
  // Here the background region is selected in place of the wall, and the question has to
  // disappear.
  Select(As<RegionView>(Proxy.CurrentView())->Face()->BackgroundRegion);
  EXPECT_FALSE(isAsked());

  SelectionInteractions::SwitchWall(Context, WallIterationType::Left);
  Frame();
  EXPECT_TRUE(isAsked());
  // The region lies around (1500, 1500), so the click there falls into it and not on the
  // background.
  const auto placement = AffineTransform::CreateTransform(1000, 500, 0, {1500, 1500});
  face->AddRegion(New<EmptyRegion>(Area(-0.5, -0.5, 1, 1).Transform(placement), placement));
  // The region was added without a command, so the view has to be told that the room has changed.
  Context.Framework.UpdatesManager->InvalidateRoom();
  Frame();
  cover({1500, 1500});
  EXPECT_TRUE(As<TiledSurfaceRegion>(face->Regions().front()));
  // Just a part of the wall was covered this time.
  EXPECT_FALSE(isAsked());
}

TEST_F(WalkthroughTest, AWallIsShownInElevationAndGivesWayToTheNextWhenItIsDeleted) {
  Proxy.Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
  Frame();
  // A copy, so that the walls can still be compared by their old places after one was deleted.
  const auto walls = ShownRoom().Walls;
  Select(walls[3]);
  Proxy.Actions.TopStrip.OnButtonWallViewClick();
  Frame();
  EXPECT_EQ(State.ActiveViewType, ViewTypes::Wall);
  EXPECT_EQ(UHelper::GetShownWall(Context), walls[3]);
  const float length = WallExtensions::Length(*walls[3]).ToMM();
  // The arrow is 390 mm beyond the end of the wall at half its height; for a wall of 2000 mm that
  // is x = 2390.
  Click({length + 390, ShownRoom().WallHeight.ToMM() / 2});  // the arrow to the next wall
  EXPECT_EQ(UHelper::GetShownWall(Context), walls[4]);
  Select(walls[3]);
  EXPECT_EQ(UHelper::GetShownWall(Context), walls[3]);
  Press(Key::Delete);
  EXPECT_EQ(ShownRoom().Walls.size(), walls.size() - 1);
  // The deleted wall can't be shown any longer, so the elevation falls back to the first one,
  // without selecting it. A second Delete would have no target.
  EXPECT_EQ(UHelper::GetShownWall(Context), ShownRoom().Walls.front());
  EXPECT_EQ(Proxy.Framework.SelectionManager->Selection(), nullptr);
  Proxy.Actions.TopStrip.OnButtonFloorViewClick();
  Frame();
  EXPECT_EQ(State.ActiveViewType, ViewTypes::Floor);
}

TEST_F(WalkthroughTest, WhatFindsNoPlaceAtAWallStaysInHandForTheNextOne) {
  DrawWalls({{0, 0}, {3000, 0}, {3000, 2000}, {800, 2000}, {800, 3500}, {0, 3500}, {0, 0}});
  const auto walls = ShownRoom().Walls;
  // This wall runs from (800, 3500) to (0, 3500) and is 800 mm long. The object below is 1200 mm
  // wide and can't fit, but the next wall, with 3500 mm, has room for it.
  Select(walls[4]);
  Proxy.Actions.TopStrip.OnButtonWallViewClick();
  Frame();
  const auto data = New<RoomObjectData>();
  data->Metadata = New<RoomObjectData::SaniMetadata>();
  data->Dimensions = Distance3::FromMM(1200, 1000, 500);
  UHelper::SetRoomObjectCreateTool(Context, data);
  Frame();
  Click({400, 1000});
  EXPECT_EQ(Dialogs.size(), 1u);
  EXPECT_TRUE(ShownRoom().Objects.empty());
  Dialogs.clear();
  // For this wall the arrow is at x = 800 + 390 = 1190.
  Click({WallExtensions::Length(*walls[4]).ToMM() + 390, ShownRoom().WallHeight.ToMM() / 2});  // the arrow
  EXPECT_EQ(UHelper::GetShownWall(Context), walls[5]);
  // The click on the arrow must change the wall without also setting the object down there.
  EXPECT_TRUE(ShownRoom().Objects.empty());
  EXPECT_TRUE(Dialogs.empty());
  // The tool isn't taken again, so the object set down now is the one that was refused before.
  Click({1000, 1000});
  EXPECT_EQ(ShownRoom().Objects.size(), 1u);
}

}  // namespace
}  // namespace tessor
