/*
 * Runs the dialog that saves, opens, renames and deletes projects against real files in the folder
 * Rooms. Tests open it by Show or by the planner's own buttons, type a name, press a button and
 * let the dialog slide; then they look at the files, the message box and the room. Where unsaved
 * work matters, an AutoSaveMonitor runs beside it. A kill is played by destroying that monitor,
 * resetting Saved, emptying the room and starting a new monitor, in this order. The last test
 * draws the dialog on a stage of its own and compares the picture.
 */
#include "frontend/ui/storage/SaveOpenUI.h"

#include "Picture.h"
#include "engine/services/Files.h"
#include "engine/services/Preferences.h"
#include "files/DocumentSerializer.h"
#include "files/FurnishedRoom.h"
#include "files/ProjectArchive.h"
#include "frontend/storage/LocalFileStorageSaveProvider.h"
#include "frontend/storage/StorageProvider.h"
#include "frontend/ui/PanelStage.h"
#include "frontend/ui/dialogs/SettingsUI.h"
#include "frontend/ui/storage/AutoSaveMonitor.h"
#include "frontend/ui/storage/OlderCopy.h"
#include "model/project/Attachments.h"
#include "model/project/Document.h"
#include "model/room/Room.h"
#include "model/settings/InputLimits.h"
#include "model/text/Localization.h"
#include "utility/Text.h"
#include "viewmodel/interactions/document/AttachmentInteractions.h"
#include "viewmodel/interactions/document/StorageInteractions.h"

namespace tessor {
namespace {

constexpr int TimeToSlide = 20;  // frames

// Made anew for each call, so it tells what is on the disk and nothing that the dialog merely
// remembers.
LocalFileStorageSaveProvider Projects() {
  return LocalFileStorageSaveProvider(engine::Folders::Current().Data / "Rooms");
}

// Three bytes are enough to be listed, renamed, replaced or deleted, but they are no project that
// could be opened.
void StoreProject(const std::string& name, const Ref<engine::Texture>& preview = {}) {
  Projects().SaveFile(name, MemoryStream({1, 2, 3}), preview, [] {});
}

class SaveOpenUITest : public PanelStage {
 protected:
  // Gives the planner the provider that works with files before a test opens the dialog.
  SaveOpenUITest() { State().StorageProvider = New<StorageProvider>(); }

  // The dialog doesn't hide by itself: these callbacks do it, after saving as well as after
  // cancelling. The frames at the end let it arrive before anything is clicked.
  void Show(bool saves) {
    SaveRoomUICallbacks saving;
    saving.SaveCallback = saving.CancelCallback = [this] { State().Misc.HideSaveUI(); };
    OpenRoomUICallbacks opening;
    opening.CancelCallback = [this] { State().Misc.HideOpenUI(); };
    saves ? State().Misc.ShowSaveUI(saving) : State().Misc.ShowOpenUI(opening);
    Frames(TimeToSlide);
  }
  // For buttons of the dialog, with time for it to slide away. Answer is for the message box and
  // doesn't wait, so a test can look at what follows at once.
  void Press(const char* button) {
    Click(_dialog.Object(), button);
    Frames(TimeToSlide);
  }
  void Answer(const char* button) { Click(Question(), button); }
  // Takes the first input below the object of that name. Both the object and the input must exist,
  // and the dialog has one in FileBrowser and one in RenamePanel.
  engine::TextInput& Field(const char* below) {
    return *engine::SceneObject::Find(below)->Below<engine::TextInput>().front();
  }
  // Empties the field, focuses it by a click and types letter by letter as a user does, so what
  // the field refuses is left out. SetText alone would skip that.
  void Type(const std::string& name) {
    Field("FileBrowser").SetText({});
    _stage.Click(Field("FileBrowser").Object());
    _stage.Type(name);
  }
  // Goes the user's whole way and closes the dialog by its cross, so the caller finds it closed as
  // before.
  void Rename(const std::string& project, const std::string& name) {
    Show(false);
    Type(project);
    Press("Rename");
    Field("RenamePanel").SetText(name);
    Click(*engine::SceneObject::Find("RenamePanel"), "Rename");
    Press("UI_MESSAGEBOX_BUTTON_CLOSE");
  }
  // Whether the dialog's button `name` is enabled.
  bool Enabled(const std::string& name) {
    for (const engine::Button* button : _dialog.Object().Below<engine::Button>()) {
      if (button->Object().Name == name) return button->Active();
    }
    // A name that no button bears counts as disabled too, so a false result doesn't prove that the
    // button is there.
    return false;
  }
  // The list may be missing altogether, which counts as no projects.
  std::size_t Listed() {
    const engine::SceneObject* projects = engine::SceneObject::Find("Projects");
    return projects ? projects->Children().size() : 0;
  }
  static engine::SceneObject& Question() { return engine::SceneObject::FindFirst<MessageBox>()->Object(); }

  // Found once the base class has built the planner, as bases are constructed before members.
  SaveOpenUI& _dialog = *engine::SceneObject::FindFirst<SaveOpenUI>();
};

TEST_F(SaveOpenUITest, SavesTheRoomAndOpensItAgain) {
  _planner.Proxy.Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
  Frames();
  const std::size_t walls = _planner.ShownRoom().Walls.size();
  Click(*_root, "Save");
  Frames(TimeToSlide);
  EXPECT_TRUE(UiHelper::Covered());
  EXPECT_FALSE(Enabled("Save"));
  // A blank can't name a project, and the dots mean folders to the file system.
  for (const char* noName : {" ", ".", ".."}) {
    Type(noName);
    EXPECT_FALSE(Enabled("Save")) << noName;
  }
  Type("Küche 1/2");
  // The slash never gets into the field, or it would lead into another folder.
  EXPECT_EQ(Field("FileBrowser").Text(), "Küche 12");
  Press("Save");
  EXPECT_FALSE(_dialog.Object().Active());
  EXPECT_TRUE(Projects().FileExists("Küche 12"));

  // Empties the room, so that the walls counted at the end must come from the file.
  _planner.Proxy.Actions.Misc.CreateDefaultRoom();
  Frames();
  Click(*_root, "Open");
  Frames(TimeToSlide);
  EXPECT_FALSE(Enabled("Open"));
  Press("Project");
  EXPECT_TRUE(Enabled("Open"));
  // Return does what the button for the current mode does, here opening the chosen project.
  _stage.Key(SDLK_RETURN);
  Frames(TimeToSlide);
  EXPECT_FALSE(_dialog.Object().Active());
  EXPECT_EQ(_planner.ShownRoom().Walls.size(), walls);
}

TEST_F(SaveOpenUITest, TakesTheNameAtOnce) {
  StoreProject("Bath");
  Click(*_root, "Save");
  // Types at once, with the dialog still on its way in. No letter may get lost, not even the
  // first.
  for (const char* letter : {"K", "i", "t"}) _stage.Type(letter);
  Frames(TimeToSlide);
  EXPECT_EQ(Field("FileBrowser").Text(), "Kit");
  Press("UI_SAVE_LOCAL_DEVICE");  // the open tab
  // Pressing the tab that is already open selects the whole name, so the new word replaces "Kit"
  // and isn't added to it.
  _stage.Type("Room");
  EXPECT_EQ(Field("FileBrowser").Text(), "Room");
}

TEST_F(SaveOpenUITest, AsksBeforeItReplacesOrDeletesAProject) {
  StoreProject("Bath");
  Show(true);
  Type("Bath");
  _stage.Key(SDLK_RETURN);
  ASSERT_TRUE(Question().Active());
  // Letters typed during the question must not change the name that it is about.
  _stage.Type("room");
  EXPECT_EQ(Field("FileBrowser").Text(), "Bath") << "the question is about this one";
  Answer("Cancel");
  EXPECT_TRUE(_dialog.Object().Active());

  // The first round cancels and leaves one project, the second confirms and leaves none.
  for (const auto& [answer, left] : {std::pair("Cancel", 1u), {"Confirm", 0u}}) {
    Press("Delete");
    Answer(answer);
    Frames();
    EXPECT_EQ(Projects().FileExists("Bath"), left == 1);
    EXPECT_EQ(Listed(), left);
  }
  // The name of the deleted project goes as well, and with it the reason for the button to be
  // enabled.
  EXPECT_EQ(Field("FileBrowser").Text(), "");
  EXPECT_FALSE(Enabled("Delete"));
}

TEST_F(SaveOpenUITest, SaysWhyAProjectDoesNotOpen) {
  ProjectArchive newer;
  // An identifier made on the spot is one that this planner can't know, so the file counts as
  // written by a newer one.
  const Guid::Binary format = Guid::New().ToBinary();
  newer.Set("package.data", Bytes(format.begin(), format.end()));
  Document furnished;
  furnished.Room = MakeFurnishedRoom();
  MemoryStream withDoor;
  DocumentSerializer::SerializeDocument(furnished, "", withDoor);
  // The door was serialized above while the catalogue was still there. From here on its opening is
  // unknown.
  AperturesDatabase::Instance = {};  // as if the catalogue of openings couldn't be read
  for (const auto& [file, reason] : {std::pair(newer.Write(), "CORE_MESSAGEBOX_OPEN_NEWER_TEXT"),
                                     {withDoor.Content, "CORE_MESSAGEBOX_OPEN_UNKNOWN_OPENING_TEXT"},
                                     {Bytes{1, 2, 3}, "CORE_MESSAGEBOX_OPEN_FAILED_TEXT"}}) {
    // All three files take the same name in turn, so each round replaces the file of the last.
    Projects().SaveFile("Bath", MemoryStream(file), {}, [] {});
    Click(*_root, "Open");
    Frames(TimeToSlide);
    Type("Bath");
    Press("Open");
    const auto labels = Question().Below<engine::Label>();
    EXPECT_TRUE(std::ranges::any_of(
        labels, [&](const engine::Label* label) { return label->Text() == Localization::Get(reason); }));
    Answer("UI_MESSAGEBOX_BUTTON_CLOSE");
  }
}

TEST_F(SaveOpenUITest, CallsNoProjectDamagedWhenTheDiskIsFull) {
  Document withPhoto;
  withPhoto.Room = New<Room>(Distance::FromCM(250));
  withPhoto.AttachmentCollection.push_back(
      New<ImageAttachment>("Window", State().StorageProvider->StoreTemporaryFile(Bytes{1, 2, 3})));
  MemoryStream project;
  DocumentSerializer::SerializeDocument(withPhoto, "", project);
  // The stream has the photo's bytes by now, so the temporary file isn't needed when its folder
  // goes.
  withPhoto.AttachmentCollection.clear();
  const std::filesystem::path folder = engine::Folders::Current().Cache / "tmp";
  std::filesystem::remove_all(folder);
  // A plain file in place of the folder makes the unpacking fail though the project is intact. The
  // message has to blame the disk and not the project.
  engine::Files::Write(folder, {});  // where the photo would be unpacked
  StorageInteractions::OpenProject(_planner.Proxy.Actions.Context, New<MemoryStream>(project.Content));
  const auto labels = Question().Below<engine::Label>();
  EXPECT_TRUE(std::ranges::any_of(labels, [](const engine::Label* label) {
    return label->Text() == Localization::Get("CORE_MESSAGEBOX_OPEN_DISK_TEXT");
  }));
}

TEST_F(SaveOpenUITest, AProjectIsSavedAsLongAsItsOwnFileIsThere) {
  AutoSaveMonitor& copies = engine::App::Current().Scene().AddChild("AutoSave").Add<AutoSaveMonitor>();
  // With no interval a change is stored in the next frames, so the test can ask for a copy right
  // after an action.
  copies.SaveIntervalSeconds = 0;
  StoreProject("Old");
  _planner.Proxy.Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
  const auto save = [this] {
    Show(true);
    Type("Bath");
    Press("Save");
  };
  // Tells whether deleting the project of that name leaves the planner with unsaved work, seen by
  // the copy that the monitor stores.
  const auto storesACopyWhenDeleting = [this](const char* name) {
    Show(false);
    Type(name);
    Press("Delete");
    Answer("Confirm");
    Press("UI_MESSAGEBOX_BUTTON_CLOSE");
    EXPECT_FALSE(Projects().FileExists(name));
    return engine::Preferences::Has("autosave");
  };
  save();
  // The room was saved as "Bath", so losing "Old" doesn't concern it.
  EXPECT_FALSE(storesACopyWhenDeleting("Old"));
  // The room's place has to follow the new name. Otherwise the planner would go on looking for
  // "Bath" and not notice that "Bath 2" is deleted.
  Rename("Bath", "Bath 2");
  EXPECT_TRUE(storesACopyWhenDeleting("Bath 2"));

  save();
  _planner.Proxy.Actions.Misc.CreateDefaultRoom();
  Frames();
  // The same must hold for a project that was opened and not saved in this session, and for a file
  // that vanishes without the dialog's doing.
  Click(*_root, "Open");
  Frames(TimeToSlide);
  Type("Bath");
  Press("Open");
  std::filesystem::remove(engine::Folders::Current().Data / "Rooms/Bath.ozl");
  copies.OnCloseRequested();
  EXPECT_TRUE(Question().Active()) << "another program has removed the file";
}

TEST_F(SaveOpenUITest, ARestoredRoomKeepsThePhotosAndNotesOfItsProject) {
  UiProxyActions& actions = _planner.Proxy.Actions;
  const auto start = [] { return &engine::App::Current().Scene().AddChild("AutoSave").Add<AutoSaveMonitor>(); };
  AutoSaveMonitor* monitor = start();
  monitor->SaveIntervalSeconds = 0;
  actions.QuickRoomSelection.OnTShapeRoomButtonClick();
  AttachmentInteractions::SetDocumentValue(actions.Context, "customer", std::string("Ada"));
  AttachmentInteractions::AddImage(actions.Context, {1, 2, 3}, "Window");
  Frames(2);
  Show(true);
  Type("Bath");
  Press("Save");
  // A change after the save, so that there is a copy which differs from the project.
  actions.RightPanel.WallTab.WallHeightChanged(Distance::FromCM(300));
  Frames(3);

  // The second round shows that a restored room is itself still covered by a copy, the third that
  // its project is found under another name.
  for (const std::string project : {"there", "there after a second crash", "renamed"}) {
    SCOPED_TRACE(project);
    if (project == "renamed") Rename("Bath", "Bath 2");
    monitor->Object().Destroy();  // the planner is killed
    // A new document without attachments, so that the note and the photo counted below can only
    // come from the restored room's project.
    const auto empty = New<Document>();
    empty->Room = New<Room>(Distance::FromCM(250));
    _planner.Proxy.Framework.Document = empty;
    State().Saved.Become();
    actions.Misc.CreateDefaultRoom();
    monitor = start();
    Frames(2);
    ASSERT_TRUE(Question().Active());
    Answer("Confirm");
    Frames(2);
    EXPECT_EQ(_planner.ShownRoom().WallHeight, Distance::FromCM(300));
    EXPECT_EQ(_planner.Proxy.Framework.Document->AttachmentCollection.size(), 2u);
    // Nothing is left to ask or to complain about, such as a project that wasn't found.
    EXPECT_FALSE(Question().Active());
  }
}

TEST_F(SaveOpenUITest, AsksWhetherToRestoreARoomByWhatHasBecomeOfItsProject) {
  const auto start = [] { return &engine::App::Current().Scene().AddChild("AutoSave").Add<AutoSaveMonitor>(); };
  const std::filesystem::path file = engine::Folders::Current().Data / "Rooms/Bath.ozl";
  const auto says = [](const char* text) {
    const auto labels = Question().Below<engine::Label>();
    return std::ranges::any_of(
        labels, [&](const auto* label) { return label->Text() == Localization::Format(text, {"Bath"}); });
  };
  struct Case {
    const char* Text;
    // Empty if the restored room belongs to no project, so that saving it can't replace somebody
    // else's file unasked.
    std::string Project;  // to which the restored room belongs
    std::function<void()> Meanwhile;
  };
  // Writes other contents under the same name, as another planner might do.
  const std::function<void()> saveOther = [] { StoreProject("Bath"); };
  // An untouched project is kept, even when an older planner wrote the copy. One that was changed
  // or removed is no longer the room's own, and the question says so or names no project.
  for (const auto& [text, project, meanwhile] :
       {Case{"CORE_MESSAGEBOX_AUTO_SAVE_PROJECT_TEXT", "Bath", [] {}},
        Case{"CORE_MESSAGEBOX_AUTO_SAVE_PROJECT_TEXT", "Bath", MakeCopyOlder},
        Case{"CORE_MESSAGEBOX_AUTO_SAVE_CHANGED_TEXT", "", saveOther},
        Case{"CORE_MESSAGEBOX_AUTO_SAVE_TEXT", "", [&] { std::filesystem::remove(file); }}}) {
    SCOPED_TRACE(text);
    AutoSaveMonitor* monitor = start();
    monitor->SaveIntervalSeconds = 0;
    _planner.Proxy.Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
    // Clears away the file of the round before, so that saving doesn't ask whether to replace it.
    std::filesystem::remove(file);
    Show(true);
    Type("Bath");
    Press("Save");
    _planner.Proxy.Actions.RightPanel.WallTab.WallHeightChanged(Distance::FromCM(300));
    Frames(3);
    monitor->Object().Destroy();  // the planner is killed
    // Runs between the two monitors: the old one could still react to it, and the new one has to
    // find the result when it starts.
    meanwhile();
    State().Saved.Become();
    _planner.Proxy.Actions.Misc.CreateDefaultRoom();
    monitor = start();
    Frames(2);
    ASSERT_TRUE(Question().Active());
    EXPECT_TRUE(says(text));
    Answer("Confirm");
    Frames(2);
    EXPECT_EQ(_planner.ShownRoom().WallHeight, Distance::FromCM(300));
    EXPECT_EQ(State().Saved.Place().Name, project);
    // Drops the copy of this round, so that the next one isn't asked about two rooms.
    monitor->DocumentSaved();
    monitor->Object().Destroy();
  }
}

TEST_F(SaveOpenUITest, ThereIsNothingToRestoreAfterAKillAtTheEndOfASave) {
  std::string copy;
  const auto start = [&] {
    AutoSaveMonitor& made = engine::App::Current().Scene().AddChild("AutoSave").Add<AutoSaveMonitor>();
    Frames(2);
    // Raised while a save is under way. The handler keeps the copy as it is at that moment, which
    // is what a kill right then would leave behind.
    _dialog.StoringProject.Add([&](const ProjectPlace&) { copy = engine::Preferences::Get("autosave"); });
    return &made;
  };
  AutoSaveMonitor* monitor = start();
  const auto save = [&](const char* name) {
    Show(true);
    Type(name);
    Press("Save");
    // The name may be taken from an earlier save, and then the dialog asks before it replaces the
    // file.
    if (Question().Active()) Answer("Confirm");
  };
  // Saves the changed room once under the name it already has and once under a new one.
  for (const char* name : {"Bath", "Bath 2"}) {
    _planner.Proxy.Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
    save("Bath");
    _planner.Proxy.Actions.RightPanel.WallTab.WallHeightChanged(Distance::FromCM(300));
    save(name);
    ASSERT_FALSE(copy.empty());
    monitor->Object().Destroy();
    // Puts the kept copy back and empties `copy`, so the check above proves in the next round that
    // the event was raised again.
    engine::Preferences::Set("autosave", std::exchange(copy, {}));  // as if it hadn't been deleted yet
    engine::Preferences::Set("autosave_format", Settings::DocumentFormatId.ToString());
    State().Saved.Become();
    _planner.Proxy.Actions.Misc.CreateDefaultRoom();
    monitor = start();
    EXPECT_FALSE(Question().Active()) << name;
    // The copy matches the project that was just stored, so the new monitor removes it without a
    // question.
    EXPECT_FALSE(engine::Preferences::Has("autosave"));
  }
}

TEST_F(SaveOpenUITest, SaysThatOthersHaveChangedTheProjectThatIsToBeReplaced) {
  AutoSaveMonitor& monitor = engine::App::Current().Scene().AddChild("AutoSave").Add<AutoSaveMonitor>();
  _planner.Proxy.Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
  for (const char* text : {"UI_SAVE_FILE_EXISTS_TEXT", "UI_SAVE_FILE_CHANGED_TEXT"}) {
    Projects().DeleteFile("Bath", [] {});
    Show(true);
    Type("Bath");
    Press("Save");
    // Only the second round lets somebody else write the file between the two saves, and only then
    // may the question speak of a change.
    if (text == std::string("UI_SAVE_FILE_CHANGED_TEXT")) StoreProject("Bath");
    Show(true);
    Type("Bath");
    Press("Save");
    std::string question = Localization::Get(text);
    ReplaceAll(question, "%name%", "Bath");
    const auto labels = Question().Below<engine::Label>();
    EXPECT_TRUE(std::ranges::any_of(labels, [&](const auto* label) { return label->Text() == question; })) << text;
    Answer("Cancel");
    Press("UI_MESSAGEBOX_BUTTON_CLOSE");
  }
  // The file now holds the other project's three bytes, and the user didn't replace it.
  EXPECT_TRUE(State().Saved.IsLost()) << "only this planner has the room";
  monitor.Object().Destroy();
}

TEST_F(SaveOpenUITest, SavesNothingThatIsTooLargeToBeOpened) {
  // Claims to be one byte over the limit without taking up that memory. The size has to be checked
  // before anything is written.
  struct LargeProject : MemoryStream {
    std::uint64_t Length() const override { return InputLimits::LargestProject + 1; }
  };
  StoreProject("Bath");
  Show(true);
  Type("Bath");
  State().Misc.SaveData(New<LargeProject>(), {});
  Frames();
  const auto labels = engine::SceneObject::Find("ErrorPanel")->Below<engine::Label>();
  EXPECT_TRUE(std::ranges::any_of(
      labels, [](const auto* label) { return label->Text() == Localization::Get("UI_SAVE_TOO_LARGE"); }));
  // The old project still has its three bytes, so the refused one hasn't touched it.
  Projects().OpenFile("Bath", [](const Ref<Stream>& project) { EXPECT_EQ(project->Length(), 3u); });
}

TEST_F(SaveOpenUITest, TheFrameMarksTheProjectThatIsMeant) {
  StoreProject("Bath");
  Show(true);
  Press("Project");
  const auto parts = engine::SceneObject::Find("Project")->Children();
  // The first star gives the list's element and the second the object it points to. An entry
  // without a child "Focus" would fail here.
  const engine::SceneObject& mark = **std::ranges::find(parts, "Focus", &engine::SceneObject::Name);
  EXPECT_TRUE(mark.Active());
  // The name typed no longer matches the entry, and a frame that stayed would point to the wrong
  // project.
  Type("Bath 2");
  EXPECT_FALSE(mark.Active());
}

TEST_F(SaveOpenUITest, RenamesAProjectToAFreeName) {
  StoreProject("Bath");
  StoreProject("Kitchen");
  Show(false);
  Type("Bath");
  const engine::SceneObject& panel = *engine::SceneObject::Find("RenamePanel");
  Press("Rename");
  ASSERT_TRUE(panel.Active());
  EXPECT_EQ(Field("RenamePanel").Text(), "Bath");
  for (const char* refused : {"", "Kitchen"}) {
    Field("RenamePanel").SetText(refused);
    // Focuses the field, so that "zz" would end up in it if the message let letters through.
    _stage.Click(Field("RenamePanel").Object());
    Click(panel, "Rename");
    ASSERT_TRUE(Question().Active()) << refused;
    _stage.Type("zz");
    EXPECT_EQ(Field("RenamePanel").Text(), refused) << "the message is about this one";
    Answer("UI_MESSAGEBOX_BUTTON_CLOSE");
    // After a refusal the panel stays open, so the user can correct the name in place.
    EXPECT_TRUE(panel.Active());
  }
  Field("RenamePanel").SetText("Bath 2");
  Click(panel, "Rename");
  EXPECT_FALSE(panel.Active());
  EXPECT_TRUE(Projects().FileExists("Bath 2"));
  EXPECT_FALSE(Projects().FileExists("Bath"));
}

TEST_F(SaveOpenUITest, SavesUnderWhatAFileCanBeCalledAndWithoutBlanksAtTheEnds) {
  // Stored past the dialog, which would cut off the blank, so that there is an older file with
  // such a name.
  StoreProject("Old ");
  for (const std::string& typed : {std::string(300, 'a'), std::string(" Bath  ")}) {
    Show(true);
    Type(typed);
    Press("Save");
  }
  // Of 300 letters 200 are kept, and " Bath  " loses the blanks on both sides.
  EXPECT_TRUE(Projects().FileExists(std::string(200, 'a')));
  EXPECT_TRUE(Projects().FileExists("Bath"));
  Show(false);
  Type("Old ");
  // Names are trimmed for saving only. To open, "Old " must match with its blank, or the file
  // couldn't be reached.
  EXPECT_TRUE(Enabled("Open"));
}

TEST_F(SaveOpenUITest, AFailureLeavesTheDialogUsable) {
  Show(true);
  // SetText gets past the limit that holds for typing, which is how the save is made to fail.
  Field("FileBrowser").SetText(std::string(300, 'a'));  // too long for a file name
  Press("Save");
  EXPECT_TRUE(engine::SceneObject::Find("ErrorPanel")->Active());
  EXPECT_FALSE(engine::SceneObject::Find("ProcessPanel")->Active());
  // Leads from the error back to the name, and a shorter one can then be saved in the same dialog.
  Press("Retry");
  Type("short");
  Press("Save");
  EXPECT_TRUE(Projects().FileExists("short"));
}

TEST_F(SaveOpenUITest, TakesNoInputWhileItSlidesAway) {
  Show(true);
  Type("Bath");
  const auto buttons = _dialog.Object().Below<engine::Button>();
  engine::Button& save = **std::ranges::find(buttons, "Save", [](const auto* button) { return button->Object().Name; });
  _stage.Click(save.Object());
  ASSERT_TRUE(Projects().FileExists("Bath"));
  // The file is there and the dialog is leaving. Neither the button's event nor a click nor Return
  // may start a second save, which would ask about replacing the file just written.
  save.Clicked.Raise();  // a double click within one slow frame
  _stage.Click(save.Object());
  _stage.Key(SDLK_RETURN);
  EXPECT_FALSE(Question().Active()) << "whether to replace what was just saved";
}

TEST_F(SaveOpenUITest, OpensInFrontOfOtherCards) {
  // The settings are open first, so the name and the click have to reach a dialog that came later.
  engine::SceneObject::FindFirst<SettingsUI>()->Open();
  Show(true);
  Type("Bath");
  Press("Save");
  EXPECT_TRUE(Projects().FileExists("Bath"));
}

TEST_F(SaveOpenUITest, OpensAgainWhileItStillSlidesAway) {
  Show(true);
  State().Misc.HideSaveUI();
  // Only 2 of the 20 frames pass, so the dialog is shown again in mid-slide. The end of the first
  // slide must not hide it then.
  Frames(2);
  Show(false);
  Frames(TimeToSlide);
  EXPECT_TRUE(_dialog.Object().Active());
  Press("UI_MESSAGEBOX_BUTTON_CLOSE");
  EXPECT_FALSE(_dialog.Object().Active());
}

// Doesn't build on PanelStage: the picture needs a window of fixed size with nothing but this
// dialog in it, while _planner supplies the proxy behind it.
class SaveOpenUIPictureTest : public KitTest {
 protected:
  SaveOpenUIPictureTest() : KitTest(engine::Stage::Windowed(1000, 720)) {}
  PlannerStage _planner;
};

TEST_F(SaveOpenUIPictureTest, ShowsProjectsByTheirPlans) {
  const auto preview = New<engine::Texture>(64, 48);
  for (engine::Pixel& each : preview->Edit()) each = {120, 160, 200, 255};
  // The long name shows how a title is fitted in, and "Guests" has no preview, so the entry
  // without a plan is in the picture too.
  for (const char* name : {"Attic", "Bath on the second floor, with the sauna", "Guests", "Küche"})
    StoreProject(name, name == std::string("Guests") ? nullptr : preview);
  SaveOpenUI* dialog = nullptr;
  Build([&](engine::SceneObject& root) {
    // The helper gets its proxy before the dialog is built, as the dialog belongs to the same
    // root.
    root.Add<UiHelper>().InitializeHelper(_planner.Proxy);
    Kit::Background(root);
    dialog = &SlidingCard::Build<SaveOpenUI>(root, "UI_SAVE_TITLE", {960, 640});
  });
  dialog->InitOpenUI({});
  _stage.Frames(TimeToSlide);
  _stage.Click(*engine::SceneObject::Find("Project"));
  // Takes the pointer off the chosen entry, so the picture shows it as selected and not as pointed
  // at.
  _stage.MoveTo(Float2(2, 2));
  ExpectPicture("save_open.png", *_stage.Picture());
}

}  // namespace
}  // namespace tessor
