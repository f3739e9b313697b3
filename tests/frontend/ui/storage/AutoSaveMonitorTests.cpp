/*
 * Drives a planner on a stage and checks when AutoSaveMonitor stores, keeps, offers and drops the
 * copy of a room that isn't saved. A test starts a monitor, changes the room through the planner's
 * actions, lets frames or seconds pass and then looks into the preferences, where copies lie under
 * "autosave" and numbered keys beside it. A kill is played by destroying the monitor's object; the
 * copy stays behind, and the next monitor asks about it in the message box. Rooms are therefore
 * emptied between the two, so that walls seen later can only come from the copy.
 */
#include "frontend/ui/storage/AutoSaveMonitor.h"

#include <SDL_events.h>

#include <nlohmann/json.hpp>

#include "engine/services/Files.h"
#include "engine/services/NativeClass.h"
#include "engine/services/Preferences.h"
#include "files/FurnishedRoom.h"
#include "files/MemoryStorage.h"
#include "files/RoomJson.h"
#include "files/StringCompressor.h"
#include "frontend/ui/PanelStage.h"
#include "frontend/ui/dialogs/DocumentImageAttachmentsUI.h"
#include "frontend/ui/dialogs/GenericAttachmentsUI.h"
#include "frontend/ui/menus/LimitedModeUI.h"
#include "frontend/ui/storage/SaveOpenUI.h"
#include "model/project/Attachments.h"
#include "model/room/Room.h"
#include "model/text/JsonValues.h"
#include "model/text/Localization.h"
#include "utility/Base64.h"
#include "viewmodel/SavedProject.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/interactions/document/AttachmentInteractions.h"

namespace tessor {
namespace {

class AutoSaveMonitorTest : public PanelStage {
 protected:
  // Each call adds another monitor, even while an earlier one lives. The two frames give it time
  // to look for copies that were left behind and to ask about them, so callers can check Asks()
  // straight away.
  AutoSaveMonitor& Start() {
    AutoSaveMonitor& monitor = engine::App::Current().Scene().AddChild("AutoSave").Add<AutoSaveMonitor>();
    Frames(2);
    return monitor;
  }
  void DrawRoom() {
    _planner.Proxy.Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
    Frames(2);
  }
  void SetWallHeight(float metres) {
    _planner.Proxy.Actions.RightPanel.WallTab.WallHeightChanged(Distance::FromM(metres));
    Frames(2);
  }
  // Sends the event through the application's own handler, so the request takes the way of a real
  // click on the window's cross.
  void CloseWindow() {
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = SDL_WINDOWEVENT_CLOSE;
    _stage.Application().Handle(event);
    Frames();
  }
  // Undoes the steps of storing from the outside in: Base64, compression, JSON, room. It reads the
  // first place only, not the numbered ones.
  static Ref<Room> StoredRoom() {
    const std::string copy = BytesFromBase64String(engine::Preferences::Get("autosave"));
    return ParseRoom(ParseJson(StringCompressor::Decompress(Bytes(copy.begin(), copy.end()))));
  }
  static bool HasCopy() { return engine::Preferences::Has("autosave"); }
  // The same box serves for questions and for messages, so Asks() tells only that it is shown.
  // What it says has to be read from its labels.
  static engine::SceneObject& Question() { return engine::SceneObject::FindFirst<MessageBox>()->Object(); }
  static bool Asks() { return Question().Active(); }
};

TEST_F(AutoSaveMonitorTest, StoresChangesNowAndThen) {
  AutoSaveMonitor& monitor = Start();
  EXPECT_FALSE(Asks());
  EXPECT_FALSE(HasCopy()) << "of an empty room";
  DrawRoom();
  EXPECT_TRUE(HasCopy());

  // Saving drops the copy and starts a new wait. The first change was stored within two frames,
  // but the next one has to wait for the interval.
  monitor.DocumentSaved();
  EXPECT_FALSE(HasCopy());
  SetWallHeight(3);
  EXPECT_FALSE(HasCopy()) << "too early";
  // One frame that counts as a second more than the interval, so nothing has to wait in real time.
  _stage.Frames(1, monitor.SaveIntervalSeconds + 1);
  EXPECT_TRUE(HasCopy());
}

TEST_F(AutoSaveMonitorTest, KeepsNoCopyOfWhatIsSaved) {
  AutoSaveMonitor& monitor = Start();
  _planner.Proxy.Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
  ProjectState stored = ProjectState::FromText("as saved");
  // ReadState looks at the variable `stored` whenever it is called, while State keeps the value
  // from the time of opening. Assigning `stored` later thus plays somebody else who changes the
  // project.
  const ProjectPlace place{.Name = "Bath", .Address = "Bath", .State = stored, .ReadState = [&] { return stored; }};
  engine::SceneObject::FindFirst<SaveOpenUI>()->ProjectOpened.Raise(place);
  Frames(3);
  EXPECT_FALSE(HasCopy()) << "of a project that was only looked at";

  SetWallHeight(3);
  monitor.DocumentSaved();
  SetWallHeight(4);
  monitor.StorePendingChanges();
  EXPECT_TRUE(HasCopy());
  // Back at the saved height of 3 m the copy has to go, which shows that contents are compared;
  // counting changes would give two and keep it.
  SetWallHeight(3);
  monitor.StorePendingChanges();
  EXPECT_FALSE(HasCopy()) << "of a change that was taken back";
  // The room still equals what was saved, but the storage no longer holds it, so the planner has
  // the only one.
  for (const ProjectState& now : {ProjectState::OfDeleted(), ProjectState::FromText("another room")}) {
    stored = now;
    _stage.Frames(1, monitor.SaveIntervalSeconds + 1);
    EXPECT_TRUE(HasCopy()) << "of a project that others have removed or replaced";
    // Puts the project back as it was opened, so that the next round starts from matching states
    // again.
    stored = place.State;
    monitor.StorePendingChanges();
  }
  stored = ProjectState::FromText("another room");
  // After this event even a project that differs from the opened one brings no copy.
  _planner.Proxy.WeakEvents.Misc.ExitApplication.Send();
  monitor.StorePendingChanges();
  EXPECT_FALSE(HasCopy()) << "once the user has left it to the others";
}

TEST_F(AutoSaveMonitorTest, LeavingLimitedModeOffersToSaveWhatNoCopyHolds) {
  // No monitor runs in this test, so the note is in no copy. Confirming the first question must
  // therefore lead to a second one and not to the planner's end.
  AttachmentInteractions::SetDocumentValue(_planner.Proxy.Actions.Context, "note", std::string("Call Ada"));
  engine::SceneObject::FindFirst<LimitedModeUI>()->OnLimitedModeUIElementClick();
  Click(Question(), "Confirm");
  Frames(2);
  ASSERT_TRUE(_root) << "the planner has ended";
  EXPECT_TRUE(Asks());
}

TEST_F(AutoSaveMonitorTest, StoresWhatIsDrawnAndLeavesTheNextWallInTheUsersHand) {
  AutoSaveMonitor& monitor = Start();
  UiProxyActions& actions = _planner.Proxy.Actions;
  UHelper::SetWallCreateModeTool(actions.Context);
  Frames();
  const auto moveTo = [&](Float2 pixels) {
    actions.Input.OnMouseMove({{}, pixels, _planner.Proxy.CurrentView()});
    Frames(2);
  };
  // Moves there before it presses, as the wall in hand follows the pointer, and passes the same
  // event for press and release.
  const auto click = [&](Float2 pixels) {
    moveTo(pixels);
    const FrontendMouseEvent press{{MouseButton::Left, MouseButton::Left}, pixels, _planner.Proxy.CurrentView()};
    actions.Input.OnMouseDown(press);
    actions.Input.OnMouseUp(press);
    Frames();
  };
  int changes = 0;
  SubscribeTo(_planner, _planner.Proxy.WeakEvents.Misc.DocumentContentsChanged, [&] { ++changes; });
  // The first three frames let the last movement settle. In the twenty after them no change may be
  // reported, or the planner would keep itself busy with a pointer at rest.
  const auto expectRest = [&] {
    Frames(3);
    changes = 0;
    Frames(20);
    EXPECT_EQ(changes, 0) << "nobody moves";
  };
  // The first click begins a wall and the second, at 600, 300, ends it. Between the two the room
  // counts one wall, but it merely follows the pointer and isn't stored.
  click({300, 300});
  moveTo({600, 300});
  expectRest();
  EXPECT_EQ(_planner.ShownRoom().Walls.size(), 1u);
  EXPECT_FALSE(HasCopy()) << "a wall that follows the pointer is no room";
  click({600, 300});
  _stage.Frames(1, 1);
  EXPECT_TRUE(HasCopy()) << "of the first wall";
  click({600, 600});
  moveTo({300, 600});
  // Two walls are fixed by now and a third follows the pointer. The copy must hold 2 while the
  // room still shows 3, the last being the very same object, so that the user can go on drawing
  // it.
  const Ref<Wall> inHand = _planner.ShownRoom().Walls.back();
  _stage.Frames(1, monitor.SaveIntervalSeconds + 1);  // the user goes measuring
  EXPECT_EQ(StoredRoom()->Walls.size(), 2u);
  EXPECT_EQ(_planner.ShownRoom().Walls.size(), 3u);
  EXPECT_EQ(_planner.ShownRoom().Walls.back(), inHand);

  click({300, 600});
  monitor.DocumentSaved();
  // Only the wall in hand moves after the save. When the interval is over, the monitor must not
  // set off change after change.
  moveTo({300, 450});
  _stage.Frames(1, monitor.SaveIntervalSeconds + 1);
  expectRest();
}

TEST_F(AutoSaveMonitorTest, OffersTheRoomThatWasNotSaved) {
  AutoSaveMonitor& first = Start();
  DrawRoom();
  const std::size_t walls = _planner.ShownRoom().Walls.size();
  ASSERT_GT(walls, 0u);
  first.Object().Destroy();
  // With the room emptied, the number of walls found below can only come from the copy.
  _planner.Proxy.Actions.Misc.CreateDefaultRoom();

  Start();
  ASSERT_TRUE(Asks());
  Click(Question(), "Confirm");
  Frames();
  EXPECT_FALSE(Asks());
  EXPECT_EQ(_planner.ShownRoom().Walls.size(), walls);
  EXPECT_TRUE(HasCopy()) << "the room is still not saved";
}

TEST_F(AutoSaveMonitorTest, ForgetsACopyThatIsDeclinedAndSkipsOthers) {
  // This is no room at all, but the question comes before the copy is unpacked. Whether to ask is
  // decided by the format stored beside it.
  engine::Preferences::Set("autosave", "AAAA");
  // An empty format, one that is no identifier and one of another planner: none leads to a
  // question, and the copy stays where it is.
  for (const char* format : {"", "no identifier", "00112233-4455-6677-8899-aabbccddeeff"}) {
    engine::Preferences::Set("autosave_format", format);
    Start().Object().Destroy();
    EXPECT_FALSE(Asks()) << format;
    EXPECT_TRUE(HasCopy()) << "another version of the planner may read it";
  }
  engine::Preferences::Set("autosave_format", Settings::DocumentFormatId.ToString());
  Start();
  ASSERT_TRUE(Asks());
  // Declining gives the room up for good, unlike the cross, which merely puts the question off.
  Click(Question(), "Decline");
  EXPECT_FALSE(Asks());
  EXPECT_FALSE(HasCopy());
}

TEST_F(AutoSaveMonitorTest, ARoomWaitsUntilItsQuestionIsAnswered) {
  // leaveRoom destroys the monitor and starts another, so the variable must follow the living one.
  engine::Alive<AutoSaveMonitor> monitor = &Start();
  // Leaves a copy that can be told by its wall height, then plays a kill and a new start. The
  // question that is open afterwards is about this room, the latest.
  const auto leaveRoom = [&](float height) {
    DrawRoom();
    SetWallHeight(height);
    _stage.Frames(1, monitor->SaveIntervalSeconds + 1);
    monitor->Object().Destroy();  // the planner is killed
    _planner.Proxy.Actions.Misc.CreateDefaultRoom();
    monitor = &Start();
    ASSERT_TRUE(Asks());
  };
  const auto answer = [&](const char* button) {
    Click(Question(), button);
    Frames(2);
    EXPECT_FALSE(Asks()) << "a double click would answer twice";
    // The next question waits for a moment after an answer. Two plain frames don't bring it, two
    // frames of a second each do.
    _stage.Frames(2, 1);
  };
  leaveRoom(3);
  EXPECT_EQ(Question().Below<engine::Button>().size(), 3u) << "yes, no and the cross";
  answer("UI_MESSAGEBOX_BUTTON_CLOSE");
  EXPECT_FALSE(Asks());
  leaveRoom(4);
  answer("UI_MESSAGEBOX_BUTTON_CLOSE");
  EXPECT_FALSE(Asks()) << "about the older room, which was put off, too";
  // Rooms 3 and 4 were put off. Declining 5 brings up 4, which is restored.
  leaveRoom(5);
  answer("Decline");
  ASSERT_TRUE(Asks()) << "about the next room";
  answer("Confirm");
  EXPECT_EQ(_planner.ShownRoom().WallHeight, Distance::FromM(4)) << "the latest room that wasn't given up";
  // Now 5 is given up and 4 is restored, so once 6 is declined, 3 is the one that remains.
  leaveRoom(6);
  answer("Decline");
  answer("Confirm");
  EXPECT_EQ(_planner.ShownRoom().WallHeight, Distance::FromM(3)) << "the oldest one was never answered";
}

TEST_F(AutoSaveMonitorTest, SaysWhyTheCopyCanNotBeRestored) {
  // Made before the catalogue is emptied below, as the room needs a door that can't be found
  // later.
  const Bytes withDoor = StringCompressor::Compress(WriteJson(SerializeRoom(*MakeFurnishedRoom())));
  AperturesDatabase::Instance = {};  // as if the catalogue of openings couldn't be read
  for (const char* format : {"autosave_format", "autosave_format2"})
    engine::Preferences::Set(format, Settings::DocumentFormatId.ToString());
  // A second copy waits behind the first, so that the test can see the questions go on after a
  // failure.
  engine::Preferences::Set("autosave2", "AAAA");
  for (const auto& [copy, reason] : {std::pair(std::string("AAAA"), "CORE_MESSAGEBOX_OPEN_FAILED_TEXT"),
                                     {ToBase64String({reinterpret_cast<const char*>(withDoor.data()), withDoor.size()}),
                                      "CORE_MESSAGEBOX_OPEN_UNKNOWN_OPENING_TEXT"}}) {
    engine::Preferences::Set("autosave", copy);
    AutoSaveMonitor& monitor = Start();
    Click(Question(), "Confirm");
    ASSERT_TRUE(Asks());
    const auto labels = Question().Below<engine::Label>();
    EXPECT_TRUE(std::ranges::any_of(
        labels, [&](const engine::Label* label) { return label->Text() == Localization::Get(reason); }));
    _stage.Frames(2, 1);
    // Confirms the message about the failure. Only then may the question about the second copy
    // follow; it is put off by the cross, so it is there for the next round as well.
    Click(Question(), "Confirm");
    _stage.Frames(2, 1);
    EXPECT_TRUE(Asks()) << "about the next room";
    Click(Question(), "UI_MESSAGEBOX_BUTTON_CLOSE");
    monitor.Object().Destroy();
  }
}

TEST_F(AutoSaveMonitorTest, SaysOnceThatNoCopyCanBeStored) {
  // Takes the place of the Android side and counts its toasts, the only sign of a failure that the
  // test can see.
  struct Messages : engine::NativeClass {
    engine::NativeValue Call(std::string_view method, std::vector<engine::NativeValue>) override {
      Toasts += method == "ShowToast";
      return {};
    }
    int Toasts = 0;
  };
  const auto messages = New<Messages>();
  engine::NativeClass::Register("com.orvane.tessor.AndroidNativeInterface", messages);
  AutoSaveMonitor& monitor = Start();
  const std::filesystem::path preferences = engine::Folders::Current().Data / "preferences";
  // A plain file where the folder of preferences belongs makes each attempt to store fail.
  std::filesystem::remove_all(preferences);
  engine::Files::Write(preferences, {});  // as if the disk were full
  DrawRoom();
  // Three attempts fail, one per interval, but the user is told once.
  for (int i = 0; i < 3; ++i) _stage.Frames(1, monitor.SaveIntervalSeconds + 1);
  EXPECT_EQ(messages->Toasts, 1);
  std::filesystem::remove(preferences);
  // The room hasn't changed since, so the monitor must have kept in mind that its change is still
  // to be stored.
  _stage.Frames(1, monitor.SaveIntervalSeconds + 1);
  EXPECT_TRUE(HasCopy());
}

TEST_F(AutoSaveMonitorTest, ReplacesTheOldestCopyOnceAllPlacesAreTaken) {
  // The first place has no number and the others go from 2 to 99, which makes 99 places, all of
  // them taken.
  std::vector<std::string> ends = {""};
  for (int number = 2; number < 100; ++number) ends.push_back(std::to_string(number));
  for (const std::string& end : ends) {
    engine::Preferences::Set("autosave_format" + end, Settings::DocumentFormatId.ToString());
    engine::Preferences::Set("autosave" + end, "AAAA");
  }
  const std::filesystem::path oldest = engine::Folders::Current().Data / "preferences/autosave7";
  // Age is told by the time of the preference's file, so an hour less makes place 7 the oldest.
  std::filesystem::last_write_time(oldest, std::filesystem::last_write_time(oldest) - std::chrono::hours(1));
  Start();
  Click(Question(), "UI_MESSAGEBOX_BUTTON_CLOSE");
  DrawRoom();
  // Both sides are true for each place but 7, where the new room has replaced "AAAA".
  for (const std::string& end : ends)
    EXPECT_EQ(engine::Preferences::Get("autosave" + end) == "AAAA", end != "7") << end;
}

TEST_F(AutoSaveMonitorTest, TakesAValueThatIsStillBeingTypedWhenThePlannerIsEnded) {
  AutoSaveMonitor& monitor = Start();
  DrawRoom();
  const auto fields = _root->Below<LengthInputContainer>();
  const auto field = std::ranges::find(fields, "Wall height", [](const auto* each) { return each->Object().Name; });
  ASSERT_NE(field, fields.end());
  _stage.Click((*field)->Object().Below<engine::TextInput>().front()->Object());
  // Nothing ends the input, neither Return nor a click elsewhere. Storing has to take over the
  // open field first, or the copy would hold the old height.
  _stage.Type("312");
  monitor.StorePendingChanges();
  EXPECT_EQ(StoredRoom()->WallHeight, Distance::FromCM(312));
}

TEST_F(AutoSaveMonitorTest, AnEmptiedRoomReplacesNoCopy) {
  AutoSaveMonitor& monitor = Start();
  DrawRoom();
  const std::string copy = engine::Preferences::Get("autosave");
  // Makes a change that isn't due yet and then empties the room. StorePendingChanges doesn't wait
  // for the interval, but an empty room must leave the earlier copy as it was.
  DrawRoom();
  _planner.Proxy.Actions.Misc.CreateDefaultRoom();
  monitor.StorePendingChanges();
  EXPECT_EQ(engine::Preferences::Get("autosave"), copy);
}

TEST_F(AutoSaveMonitorTest, TheWindowClosesOverUnsavedWorkOnlyAfterAQuestion) {
  struct QuitWatch : engine::Component {
    void OnQuit() override { Quit = true; }
    bool Quit = false;
  };
  const QuitWatch& watch = _root->Add<QuitWatch>();
  const auto closeAsks = [&] {
    CloseWindow();
    const bool asks = Asks();
    // A request to close either asks or quits, never both or neither. Quit isn't set back, so the
    // call that really quits has to be the last one.
    EXPECT_NE(asks, watch.Quit);
    if (asks) Click(Question(), "Cancel");
    return asks;
  };
  AutoSaveMonitor& monitor = Start();
  DrawRoom();
  EXPECT_TRUE(closeAsks());
  Click(*_root, "New");
  // The window is closed while the question about a new project is open. Declining that one must
  // not count as leave to quit.
  CloseWindow();
  Click(Question(), "Decline");
  Frames(3);
  EXPECT_FALSE(Asks() || watch.Quit) << "that question was about a new project";
  DrawRoom();
  monitor.DocumentSaved();
  // The room is saved, so the note is the only thing that can cause the question.
  AttachmentInteractions::SetDocumentValue(_planner.Proxy.Actions.Context, "note", std::string("Call Ada"));
  EXPECT_TRUE(closeAsks()) << "a note is new";
  monitor.DocumentSaved();
  EXPECT_FALSE(closeAsks());
}

TEST_F(AutoSaveMonitorTest, ANoteCountsAsWorkWhileItIsTypedAndWithoutARoom) {
  // Nothing is drawn and all is marked as saved, so only the letters in the open field can count
  // as work.
  Start().DocumentSaved();
  engine::SceneObject::FindFirst<ProjectNotesUI>()->Open();
  Frames(20);
  _stage.Type("Ada");
  CloseWindow();
  EXPECT_TRUE(Asks());
}

TEST_F(AutoSaveMonitorTest, APhotosNameCountsAsWorkWhileItIsTyped) {
  State().StorageProvider = New<MemoryStorage>();
  _planner.Proxy.Actions.Attachments.AddDocumentImageAttachment(engine::Texture(8, 8).EncodePng(), "Bath");
  // Comes after the photo was added, so that the photo itself is saved and its name is the only
  // thing that changes.
  Start().DocumentSaved();
  DocumentImageAttachmentsUI& photos = *engine::SceneObject::FindFirst<DocumentImageAttachmentsUI>();
  photos.Open();
  Frames(20);
  Click(photos.Object(), "Picture");
  Frames();
  _stage.Click(photos.Object().Below<engine::TextInput>().front()->Object());
  _stage.Type("Shower");
  CloseWindow();
  EXPECT_TRUE(Asks());
  // The name has reached the document although the field was never left, and it replaced "Bath" as
  // a whole.
  const auto photo = _planner.Proxy.Properties.AttachmentProperties.DocumentAttachments().front();
  EXPECT_EQ(As<ImageAttachment>(photo)->ImageName, "Shower");
}

TEST_F(AutoSaveMonitorTest, PlannersThatRunAtOnceKeepACopyEach) {
  engine::Alive<AutoSaveMonitor> first = &Start();
  DrawRoom();
  ASSERT_TRUE(HasCopy());
  engine::Alive<AutoSaveMonitor> second = &Start();
  // A copy whose monitor is still alive belongs to a running planner and isn't offered to another.
  EXPECT_FALSE(Asks()) << "the first planner still has that room";
  first->Object().Destroy();
  // Only the second monitor is left to store this change, and it does so in a place of its own.
  // That makes two copies, which the loop below declines one by one until nothing is left to ask
  // about.
  SetWallHeight(3);
  second->Object().Destroy();
  _planner.Proxy.Actions.Misc.CreateDefaultRoom();
  for (const char* copy : {"the first planner's", "the second one's"}) {
    AutoSaveMonitor& next = Start();
    EXPECT_TRUE(Asks()) << copy;
    Click(Question(), "Decline");
    next.Object().Destroy();
  }
  Start();
  EXPECT_FALSE(Asks());
}

}  // namespace
}  // namespace tessor
