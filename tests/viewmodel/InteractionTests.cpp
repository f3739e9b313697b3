/*
 * Drives a planner through its actions and checks what becomes of recorded commands, tools, the
 * selection, help tips and the question whether to save. Commands are written as JSON, read back
 * and in one case replayed, which must give the same command and hit the same place. The other
 * tests build a room, act as a user would and look at the selection, the events raised or the
 * dialogs that the stage collects. Frame is called between an action and a check wherever the
 * planner has to catch up first. Each test makes its own stage, but settings and catalogues are
 * static and shared.
 */
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>
#include <set>

#include "commands/updates/UpdatesManager.h"
#include "files/FurnishedRoom.h"
#include "files/RoomJson.h"
#include "model/AddWalls.h"
#include "model/RecordedRooms.h"
#include "model/derived/RoomExtensions.h"
#include "model/project/Attachments.h"
#include "model/project/Document.h"
#include "model/text/JsonValues.h"
#include "model/text/Localization.h"
#include "viewmodel/EquippedRoom.h"
#include "viewmodel/PlannerStage.h"
#include "viewmodel/SampleServices.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "viewmodel/interactions/RegisteredCommands.h"
#include "viewmodel/interactions/coverings/TilingInteractions.h"
#include "viewmodel/interactions/document/AttachmentInteractions.h"
#include "viewmodel/interactions/document/RoomInteractions.h"
#include "viewmodel/interactions/elements/DimensionInteractions.h"
#include "viewmodel/interactions/input/InputInteractions.h"

namespace tessor {
namespace {

// Runs over the registry itself, so a newly registered command is covered without a change here.
// Numbers and types must be unique, because reading finds the class by its number. Writing the
// command again after reading shows that no argument was lost.
TEST(RegisteredCommandsTest, ReadsBackWhatItRecords) {
  std::set<int> ids;
  std::set<std::type_index> types;
  for (const RegisteredCommand& known : RegisteredCommands::Instance().All()) {
    SCOPED_TRACE(known.Name);
    EXPECT_TRUE(ids.insert(known.Id).second);
    EXPECT_TRUE(types.insert(known.Type).second);
    const Json recorded = known.Create()->Serialize();
    EXPECT_EQ(recorded["cmdType"], known.Id);
    const auto command = InteractionCommand::Deserialize(recorded);
    // typeid of the dereferenced pointer gives the class of the object itself, not the base class
    // through which it is held.
    EXPECT_EQ(std::type_index(typeid(*command)), known.Type);
    EXPECT_EQ(command->Serialize(), recorded);
  }
}

// Returns the message of an Error, or "no error" if the action ends normally, so that a failed
// comparison shows which of the two happened. Exceptions of other types pass through and fail the
// test.
template <class Action>
std::string ErrorTextOf(Action action) {
  try {
    action();
  } catch (const Error& error) {
    return error.what();
  }
  return "no error";
}

TEST(RegisteredCommandsTest, NamesCommandsWithoutANumberAndNumbersGivenTwice) {
  // A registry of its own, so that the clash made on purpose does not touch the shared one.
  RegisteredCommands some;
  some.Register<UMouseMoveCommand>(3, "UMouseMoveCommand");
  EXPECT_EQ(ErrorTextOf([&] { some.Register<UMouseUpCommand>(3, "UMouseUpCommand"); }),
            "Command with this ID is already registered. Tried to register: UMouseUpCommand\n"
            "Already registered: UMouseMoveCommand");
  // One class is registered and one is not; the message must name just the second.
  const std::type_index classes[] = {typeid(UMouseMoveCommand), typeid(UMouseEventBase)};
  EXPECT_EQ(ErrorTextOf([&] { some.CheckRegistered(classes); }), "Not registered commands: tessor::UMouseEventBase");
  // With an empty list of used classes the check would pass without looking at anything.
  EXPECT_GT(UsedInteractionClasses().size(), 100) << "the check at the start sees what the panels can run";
}

TEST(RegisteredCommandsTest, RefusesAMouseEventOfAnUnknownView) {
  PlannerStage stage, other;
  other.Proxy.Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
  other.Frame();
  // The event belongs to the view of another planner. Running it on this one must not throw, but
  // it cannot be written down, as the recording would have no view to name.
  UMouseEventBase foreign(FrontendMouseEvent{{}, {300, 200}, other.Proxy.CurrentView2D()});
  foreign.Run(stage.Proxy.Actions.Context);
  EXPECT_EQ(ErrorTextOf([&] { foreign.Serialize(); }), "This view is not supported!");

  // A valid recording serves as the pattern, so that the number of the view is the one thing wrong
  // with it.
  Json recorded = UMouseMoveCommand().Serialize();
  recorded["data"]["view"] = 2;
  EXPECT_EQ(ErrorTextOf([&] { other.Proxy.TryGetMouseEvent(*InteractionCommand::Deserialize(recorded)); }),
            "This view is not supported!");
}

TEST(RegisteredCommandsTest, ARecordedClickHitsTheSamePlaceAfterTheViewWasMoved) {
  PlannerStage stage;
  UiProxy& planner = stage.Proxy;
  planner.Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
  stage.Frame();
  const auto view = planner.CurrentView2D();
  // The place in the room is taken before the zoom changes. Afterwards the same pixel would stand
  // for another place.
  const Distance2 place = view->CalculateWorldPosition(Float2(300, 200)).World2DPosition;
  planner.Actions.Input.OnMouseMove({{}, {300, 200}, view});

  view->SetZoom(view->Zoom() / 2);
  // The command is written only after the zoom has changed. It must therefore hold the place from
  // the moment of the event; a place worked out now from the old pixel would be wrong.
  const auto replayed = InteractionCommand::Deserialize(planner.GetExecutedEvents().back().Command->Serialize());
  const std::optional<Float2> pixel = planner.TryGetMouseEvent(*replayed);
  ASSERT_TRUE(pixel);
  EXPECT_LT(pixel->DistanceTo(view->CalculateWorldPosition(place).PixelPosition), 0.01f);
  EXPECT_NO_THROW(planner.RunAndLog(replayed));
  // The first event is the click that made the room. It is no mouse event, so there is no pixel to
  // return.
  EXPECT_FALSE(planner.TryGetMouseEvent(*planner.GetExecutedEvents().front().Command));
}

// Compares the exact text, because recordings already made depend on these numbers and keys.
// Lengths are written with their unit and key points by name, but keys and modifiers as numbers,
// so renumbering those enums would change what old recordings mean.
TEST(RegisteredCommandsTest, KeepsArgumentsUnderTheirKeys) {
  const auto recorded = [](const InteractionCommand& command) { return WriteJson(command.Serialize()); };
  EXPECT_EQ(recorded(USetTilingInsideOutsideDistance(Distance::FromMM(2), Distance::FromMM(5.5f))),
            R"({"cmdType":117,"data":{"inside":"2 mm","outside":"5.5 mm"}})");
  EXPECT_EQ(recorded(USetTilingKeyPoint(KeyPoint::BottomLeft)), R"({"cmdType":119,"data":{"point":"BottomLeft"}})");
  EXPECT_EQ(recorded(UKeyboardKeyUpCommand(KeyboardEvent{Key::Z, Modifier::Control})),
            R"({"cmdType":16,"data":{"key":69,"modifiers":2}})");

  // Covers missing data, empty data, data that is no object, a missing argument and an unknown
  // name. Each must end in the planner's own Error; an exception of another type fails the test.
  for (const char* bad : {R"({"cmdType":119})", R"({"cmdType":2,"data":{}})", R"({"cmdType":1,"data":5})",
                          R"({"cmdType":119,"data":{}})", R"({"cmdType":119,"data":{"point":"Nowhere"}})"})
    EXPECT_THROW(InteractionCommand::Deserialize(ParseJson(bad)), Error) << bad;
}

TEST(RegisteredCommandsTest, ReadsTheMeasuredLengthOfOlderRecordingsFromItsText) {
  UseTextsOf("English");
  const Json recorded =
      UOnDimensionEditedCommand(Float2(1, 0), Distance::FromMM(1234), EditType::Self, Distance::FromMM(900))
          .Serialize();
  // The measured 1234 mm appear as 123.4, in centimetres. This text is all that remains of the
  // length once objectMeasured is erased below, and the length must be regained from it.
  EXPECT_EQ(recorded["data"].value("objectText", ""), "123.4");
  Json older = recorded;
  older["data"].erase("objectMeasured");
  EXPECT_EQ(InteractionCommand::Deserialize(older)->Serialize(), recorded);
}

TEST(ToolSwitchingTest, ARoofSlopeIsPlacedInThePlanOnly) {
  PlannerStage stage;
  UiCommandContext& context = stage.Proxy.Actions.Context;
  stage.Proxy.Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
  stage.Frame();
  int tips = 0;
  SubscribeTo(stage, stage.Proxy.WeakEvents.Misc.ShowHelpTip, [&](const std::string&) { ++tips; });
  // The plan has to come first, because the loop switches to the wall view and does not go back.
  for (const bool inPlan : {true, false}) {
    if (!inPlan) stage.Proxy.Actions.TopStrip.OnButtonWallViewClick();
    // Leaves the create mode of the pass before, which would otherwise still be active and spoil
    // the check for the wall view. The tips are counted from zero after this, so that one shown by
    // this switch does not count.
    UHelper::SetWallEditModeTool(context);
    tips = 0;
    UHelper::SetRoofBevelCreateTool(context);
    EXPECT_EQ(context.UiState.IsCreateModeToolActive, inPlan);
    EXPECT_EQ(tips, inPlan ? 1 : 0);
  }
}

// Delete would remove it unseen.
TEST(SelectionTest, WhatStandsAtNoWallIsNotSelectedInAnElevation) {
  PlannerStage stage;
  const EquippedRoom equipped(0);
  stage.Proxy.Framework.Document->Room = equipped.Room;
  stage.Frame();
  // Both are held by their common base type, so that the braced list in the loop has one element
  // type.
  const Ref<IPickableItem> cabinet = equipped.Cabinet, door = equipped.Door;
  for (const auto& item : {cabinet, door}) {
    stage.Proxy.Actions.TopStrip.OnButtonFloorViewClick();
    stage.Select(item);
    stage.Proxy.Actions.TopStrip.OnButtonWallViewClick();
    stage.Frame();
    // The selection has to survive the change of view for the door and to be gone for the cabinet,
    // which stands at no wall.
    EXPECT_EQ(stage.Proxy.Framework.SelectionManager->Selection() == item, item == door);
  }
}

TEST(SelectionTest, AnEscapeThatDeselectsIsNoWishToClose) {
  PlannerStage stage;
  stage.Proxy.Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
  stage.Select(stage.ShownRoom().Walls[0]);
  int handled = 0;
  SubscribeTo(stage, stage.Proxy.WeakEvents.Misc.EscapeKeyHandledInCore, [&] { ++handled; });
  // The first Escape clears the selection and reports itself as handled. The second finds nothing
  // selected and must not report, so the count stays at 1 and a listener can take that key press
  // as meant for itself.
  for (int press = 0; press < 2; ++press) {
    stage.Proxy.Actions.Input.OnKeyDown({Key::Escape, Modifier::None, stage.Proxy.CurrentView()});
    stage.Frame();
    EXPECT_EQ(handled, 1);
  }
}

TEST(SelectionTest, ADragSelectsWhatItBeginsOnUnlessItIsTakenBack) {
  PlannerStage stage;
  const EquippedRoom equipped(0);
  RoomCreationHelper::CreateRoom(stage.Proxy.Actions.Context, equipped.Room);
  stage.Frame();
  stage.Proxy.Actions.LeftPanel.OnSaniTabClick();
  stage.Frame();
  // Starts with nothing selected, so that the first drag meets a cabinet that is not selected yet.
  stage.Proxy.Framework.SelectionManager->QueueForDeselect();
  stage.Frame();
  const Distance3 place = equipped.Cabinet->Position->Location;
  // Drags from wherever the cabinet stands now and returns what is selected afterwards. The
  // release is sent even after Escape, as the user still has to let go of the button.
  const auto drag = [&](Distance3 end, bool isTakenBack) {
    const auto view = stage.Proxy.CurrentView2D();
    const Float2 from = view->CalculateWorldPosition(equipped.Cabinet->Position->Location).PixelPosition;
    const Float2 to = view->CalculateWorldPosition(end).PixelPosition;
    InputActions& input = stage.Proxy.Actions.Input;
    input.OnMouseMove({{}, from, view});
    input.OnMouseDown({{MouseButton::Left, MouseButton::Left}, from, view});
    input.OnMouseMove({{MouseButton::None, MouseButton::Left}, to, view});
    if (isTakenBack) input.OnKeyDown({Key::Escape, Modifier::None, view});
    input.OnMouseUp({{MouseButton::Left, MouseButton::None}, to, view});
    stage.Frame();
    return stage.Proxy.Framework.SelectionManager->Selection();
  };
  const Distance3 onPillar = equipped.Pillar->Position->Location, onFloor = Distance3::FromMM(1000, 800, 0);
  // The drag ends on the pillar, so the result shows that the element under its start is selected
  // and not the one under its end.
  EXPECT_EQ(drag(onPillar, false), equipped.Cabinet);
  EXPECT_EQ(equipped.Cabinet->Position->Location, place) << "it was not selected yet";
  // The cabinet is selected by now, through the first drag. Escape must leave it in its place and
  // clear the selection, which is why it is selected again before the last drag.
  EXPECT_EQ(drag(onFloor, true), nullptr);
  EXPECT_EQ(equipped.Cabinet->Position->Location, place);
  stage.Select(equipped.Cabinet);
  EXPECT_EQ(drag(onFloor, false), equipped.Cabinet);
  EXPECT_NE(equipped.Cabinet->Position->Location, place);
}

// It can be selected in the small plan, while another wall is shown.
TEST(SelectionTest, ADoorIsShownAtItsOwnWall) {
  PlannerStage stage;
  const EquippedRoom equipped(0);
  stage.Proxy.Framework.Document->Room = equipped.Room;
  stage.Frame();
  const UiCommandContext& context = stage.Proxy.Actions.Context;
  const auto own = RoomExtensions::FindWallOf(equipped.Door, *equipped.Room);
  for (const Ref<Wall>& wall : equipped.Room->Walls) {
    UHelper::SetWallRegionView(stage.Proxy.Actions.Context, wall);
    stage.Frame();
    stage.Select(equipped.Door);
    stage.Frame();
    EXPECT_EQ(UHelper::GetShownWall(context), own);
    EXPECT_EQ(stage.Proxy.Framework.SelectionManager->Selection(), equipped.Door);
  }
}

TEST(HelpTipsTest, AreSwitchedOnAgainForWhatIsInUse) {
  PlannerStage stage;
  MiscStates& misc = stage.Proxy.Actions.Context.UiState.Misc;
  const auto store = New<MemoryConfiguration>();
  // Settings go to a store in memory, so the test can read back what was written and leaves the
  // user's own settings alone.
  stage.Proxy.Actions.Context.UiState.PersistentConfigurationProvider = store;
  std::string shown;
  SubscribeTo(stage, stage.Proxy.WeakEvents.Misc.ShowHelpTip, [&](const std::string& key) { shown = key; });
  stage.Proxy.Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
  misc.ShowHelpTips = false;
  stage.Proxy.Actions.LeftPanel.OnRegionTabClick();
  stage.Frame();
  EXPECT_EQ(shown, "");
  // The region tab is still open, so its tip must appear at once, without another click or frame.
  // The choice must also reach the store, or the tips would be off again at the next start.
  stage.Proxy.Actions.Misc.OnResetInToolTipsButtonClick();
  EXPECT_EQ(shown, "UI_HELPTIP_REGION_TAB");
  EXPECT_TRUE(misc.ShowHelpTips);
  EXPECT_EQ(store->TryGetValue<bool>("SETTINGS", "ENABLE_HELP_TIPS"), true);
}

// Each case gives an answer to the question whether to save and, for Yes, what the user then does in the save dialog.
TEST(AskToSaveTest, ReplacesTheRoomOnlyWhenAllowed) {
  enum class Answer { Yes, No, Cancel };
  const struct {
    Answer Given;
    bool Saved, Expected;
  } cases[] = {
      {Answer::Yes, true, true}, {Answer::Yes, false, false}, {Answer::No, {}, true}, {Answer::Cancel, {}, false}};
  for (const auto& [answer, saved, expected] : cases) {
    SCOPED_TRACE(int(answer));
    PlannerStage stage;
    std::vector<SaveRoomUICallbacks> pages;
    SubscribeTo(stage, stage.Proxy.WeakEvents.SaveUI.ShowSaveUIEvent,
                [&](const SaveRoomUICallbacks& page) { pages.push_back(page); });
    // Hiding empties the list, so the check at the end that it is empty shows that the save page
    // was closed.
    SubscribeTo(stage, stage.Proxy.WeakEvents.SaveUI.HideSaveUIEvent, [&] { pages.clear(); });
    bool isReplaced = false;
    const auto replace = [&] { isReplaced = true; };

    AskToSave(stage.Proxy.Actions.Context, replace);
    // The exchange also sets the flag back to false, so the next question starts afresh.
    EXPECT_TRUE(std::exchange(isReplaced, false)) << "an empty room is no loss";

    // One wall is enough to make the room worth saving.
    AddWalls(stage.ShownRoom(), {{0, 0}, {4000, 0}}, Outline::Open);
    AskToSave(stage.Proxy.Actions.Context, replace);
    ASSERT_EQ(stage.Dialogs.size(), 1);
    EXPECT_FALSE(isReplaced);
    // Copied, because the answer removes the dialog from the list while its action is still
    // running. The page below is copied for the same reason.
    const DialogParameters question = stage.Dialogs.front();
    (answer == Answer::Yes  ? question.DialogConfirmAction
     : answer == Answer::No ? question.DialogNoAction
                            : question.DialogCancelAction)();
    if (answer == Answer::Yes) {
      ASSERT_EQ(pages.size(), 1);
      const SaveRoomUICallbacks page = pages.front();
      (saved ? page.SaveCallback : page.CancelCallback)();
    }
    // The room is replaced after No, and after Yes once the save went through. Cancelling the save
    // page counts like Cancel in the question.
    EXPECT_EQ(isReplaced, expected);
    EXPECT_TRUE(stage.Dialogs.empty());
    EXPECT_TRUE(pages.empty());
  }
}

// Goes through one project step by step, each step resting on the state left by the one before, so
// the order matters. First the document changes, then what is stored, and at last the stored state
// is learned through a callback.
TEST(AskToSaveTest, AsksOnlyForWhatIsNotStored) {
  PlannerStage stage;
  UiCommandContext& context = stage.Proxy.Actions.Context;
  AddWalls(stage.ShownRoom(), {{0, 0}, {4000, 0}}, Outline::Open);
  const auto ofWall = New<TextAttachment>("notes", "Damp");
  context.Framework.Document->AttachmentCollection.push_back(ofWall);
  // The wall holds just the id, while the note itself lies in the document's collection. A
  // comparison of the walls alone would miss a change of its text.
  stage.ShownRoom().Walls.front()->Attachments.push_back(ofWall->AttachmentId);
  ProjectState stored = ProjectState::FromText("as saved");
  // ReadState refers to the local variable, so assigning to stored below acts as if somebody else
  // had changed the saved project.
  ProjectPlace place{.Name = "Bath", .Address = "Bath", .State = stored, .ReadState = [&] { return stored; }};
  context.UiState.Saved.Become(place);
  context.UiState.Saved.Remember(*context.Framework.Document);
  // Returns the text of the question, or an empty text if none was asked. The dialogs are cleared
  // first because these questions are not answered and the last one would still be there.
  const auto asks = [&](Replaced replaced) {
    stage.Dialogs.clear();
    AskToSave(
        context, [] {}, replaced);
    return stage.Dialogs.empty() ? "" : stage.Dialogs.front().DialogText;
  };
  EXPECT_EQ(asks(Replaced::Project), "");
  EXPECT_EQ(asks(Replaced::Room), "");
  ofWall->SetValue(std::string("Very damp"));
  EXPECT_EQ(asks(Replaced::Room), Localization::Get("CORE_MESSAGEBOX_SAVE_ROOM_TEXT")) << "the note goes with its wall";
  // Putting the old text back makes the project unchanged again, so contents are compared and not
  // a mark that something was edited.
  ofWall->SetValue(std::string("Damp"));
  AttachmentInteractions::SetDocumentValue(context, "customer", std::string());
  EXPECT_EQ(asks(Replaced::Project), "") << "an empty field is no change";
  AttachmentInteractions::SetDocumentValue(context, "note", std::string("Call Ada"));
  EXPECT_EQ(asks(Replaced::Project), Localization::Get("CORE_MESSAGEBOX_SAVE_ROOM_TEXT"));
  EXPECT_EQ(asks(Replaced::Room), Localization::Get("CORE_MESSAGEBOX_SAVE_ROOM_NOTES_STAY")) << "only a message";

  // Takes the note as saved, so that the next two questions come from the stored state alone.
  context.UiState.Saved.Remember(*context.Framework.Document);
  stored = ProjectState::OfDeleted();
  EXPECT_EQ(asks(Replaced::Project), Localization::Get("CORE_MESSAGEBOX_SAVE_ROOM_GONE"));
  stored = ProjectState::FromText("another room");
  EXPECT_EQ(asks(Replaced::Project), Localization::Get("CORE_MESSAGEBOX_SAVE_ROOM_CHANGED"));
  // The stored state matches again, so the question that follows is due to the new wall height.
  stored = place.State;
  stage.ShownRoom().WallHeight = Distance::FromCM(300);
  EXPECT_EQ(asks(Replaced::Project), Localization::Get("CORE_MESSAGEBOX_SAVE_ROOM_TEXT"));

  place.ReadState = {};  // as in a cloud
  context.UiState.Saved.Become(place);
  context.UiState.Saved.Remember(*context.Framework.Document);
  // Stands in for a cloud and answers before it returns, so asks can read the dialog right after
  // AskToSave. With an unknown state it tells nothing and still calls then, as one that cannot be
  // reached might.
  context.UiState.Saved.AskCloud = [&](const std::function<void()>& then) {
    if (stored.IsKnown()) context.UiState.Saved.Tell(place, stored);
    then();
  };
  // The unknown answer comes first, before any state was told. It must not lead to a question, and
  // neither must the state that was saved; a deleted or different project must.
  const std::pair<ProjectState, const char*> answers[] = {
      {{}, nullptr},
      {place.State, nullptr},
      {ProjectState::OfDeleted(), "CORE_MESSAGEBOX_SAVE_ROOM_GONE"},
      {ProjectState::FromText("another room"), "CORE_MESSAGEBOX_SAVE_ROOM_CHANGED"}};
  for (const auto& [answer, question] : answers) {
    stored = answer;
    for (const Replaced replaced : {Replaced::Project, Replaced::Nothing})
      EXPECT_EQ(asks(replaced), question ? Localization::Get(question) : "") << stored.Text();
  }
}

// A default thickness changes how the room is built but not what the user drew, so it must not
// count as an edit.
TEST(AskToSaveTest, OtherSettingsAreNoChangeOfTheProject) {
  PlannerStage stage;
  UiCommandContext& context = stage.Proxy.Actions.Context;
  RoomCreationHelper::CreateRoom(context, LoadRoom("attic"));
  stage.Frame();
  context.UiState.Saved.Remember(*context.Framework.Document);
  // The setting is static and outlasts this test unless it is set back at the end.
  Settings::DefaultWallThickness = Distance::FromCM(20);  // that of the roof, too
  // Nothing in the room itself has changed, so it has to be marked for rebuilding before the new
  // thickness can take effect.
  context.Framework.UpdatesManager->InvalidateRoom();
  stage.Frame();
  EXPECT_TRUE(context.UiState.Saved.HasAllOf(*context.Framework.Document));
  Settings::SetMetricSystem();
}

// A file has fewer digits than the planner works with.
TEST(AskToSaveTest, AnEditOfAnOpenedRoomThatWasUndoneIsNoChange) {
  AperturesDatabase::Instance = New<DoorCatalogue>();
  // Turning by 30 degrees gives coordinates with many digits: the corner at (4000, 0) goes to
  // about (3464.1016, 2000). Writing and reading the room rounds such numbers, which a room at 0
  // degrees would hardly show.
  const Json stored = SerializeRoom(*EquippedRoom(30).Room);
  PlannerStage stage;
  UiCommandContext& context = stage.Proxy.Actions.Context;
  // EquippedRoom has three openings, in a wall, a pillar and a slope. The room is parsed anew for
  // each, so that no pass builds on an earlier edit.
  for (const size_t opening : {0, 1, 2}) {
    RoomCreationHelper::CreateRoom(context, ParseRoom(stored));
    stage.Frame();
    context.UiState.Saved.Remember(*context.Framework.Document);
    stage.Select(stage.ShownRoom().Apertures[opening]);
    // None of the three openings measures 700 by 500 mm, so this is a real change for each of
    // them.
    stage.Proxy.Actions.RightPanel.ApertureTab.OnApertureWidthHeightChanged(Distance2::FromMM(700, 500));
    stage.Frame();
    EXPECT_FALSE(context.UiState.Saved.HasAllOf(*context.Framework.Document));
    context.CommandsManager().Undo();
    stage.Frame();
    // Undo must bring back a state that compares equal to the one remembered after opening. If
    // rebuilding left other last digits behind, the user would be asked about a change that was
    // undone.
    EXPECT_TRUE(context.UiState.Saved.HasAllOf(*context.Framework.Document)) << opening;
  }
}

TEST(AskToSaveTest, SaysThatNotesStayWithAnotherRoom) {
  PlannerStage stage;
  UiCommandContext& context = stage.Proxy.Actions.Context;
  AddWalls(stage.ShownRoom(), {{0, 0}, {4000, 0}}, Outline::Open);
  // Reads the first dialog without checking that there is one, so each call must lead to a
  // question. The wall added above, which was not saved, sees to that.
  const auto question = [&](Replaced replaced) {
    stage.Dialogs.clear();
    AskToSave(
        context, [] {}, replaced);
    return stage.Dialogs.front().DialogText;
  };
  const std::string usual = question(Replaced::Room);
  AttachmentInteractions::SetDocumentValue(context, "note", std::string("Call Ada"));
  // Replacing the whole project takes the note along, so the usual text fits. Replacing just the
  // room leaves the note in the document, and the text has to say so.
  EXPECT_EQ(question(Replaced::Project), usual);
  EXPECT_NE(question(Replaced::Room), usual);
}

}  // namespace
}  // namespace tessor
