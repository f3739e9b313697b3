/*
 * Clicks and types through the save and open dialog of a windowless planner, and checks what the
 * dialog shows and what a small HTTP server in the same process has received. That server plays
 * both the cloud and the mail service. The test class inherits from it and from the stage, so one
 * test can act as the user, as another device and as a failing network. The server answers on a
 * thread of its own while the planner advances frame by frame, so most checks run frames until a
 * condition holds, and what both threads touch is atomic or under a mutex. Its switches must be
 * set before the step that sends the request they are meant for.
 */
#include <atomic>
#include <chrono>
#include <map>

#include "catalogue/NoResources.h"
#include "catalogue/protocol/EmailMessage.pb.h"
#include "catalogue/resources/Download.h"
#include "engine/services/Files.h"
#include "engine/services/Preferences.h"
#include "files/DocumentDeserializer.h"
#include "files/Encryption.h"
#include "frontend/Loopback.h"
#include "frontend/catalogue/BuiltInCatalogServices.h"
#include "frontend/catalogue/CatalogServiceSelector.h"
#include "frontend/catalogue/Deployment.h"
#include "frontend/storage/StorageProvider.h"
#include "frontend/ui/PanelStage.h"
#include "frontend/ui/storage/AutoSaveMonitor.h"
#include "frontend/ui/storage/EmailPages.h"
#include "frontend/ui/storage/OlderCopy.h"
#include "frontend/ui/storage/SaveOpenUI.h"
#include "model/elements/RoomObject.h"
#include "model/project/Document.h"
#include "model/room/Room.h"
#include "model/text/Localization.h"
#include "utility/Base64.h"
#include "utility/Text.h"
#include "viewmodel/interactions/document/AttachmentInteractions.h"

// The pages for the cloud, e-mails and reports, from the click to the service and back.
namespace tessor {
namespace {

using engine::SceneObject;

// The password holds an ampersand and a hash sign, which would split or end a URL query, so
// signing in works only if the planner escapes them. The token is what the server hands out for it
// and expects in the later project requests.
constexpr const char *Password = "open&sesame#1", *Token = "t0ken-of-ada";

// The cloud and the mail service of one user.
class Services {
 public:
  // The members are built before this body runs, so the server already has its address. Catalogues
  // are deployed as offline here; a test that wants online ones changes that itself.
  Services() {
    Deployment::Current.ContentDelivery = {_server.Address(), ServiceType::Offline};
    Deployment::Current.CloudUrl = _server.Address();
    Settings::EmailAuthenticationKey = "key";
  }
  // These settings are global and outlive the test, so the next one would otherwise start with the
  // address of a server that is gone.
  ~Services() {
    Deployment::Current = {};
    Settings::EmailAuthenticationKey.clear();
  }

  // Returns a copy made under the lock, so a test can look through it while the server goes on
  // answering.
  std::map<std::string, std::string> Projects() {
    const std::lock_guard lock(_mutex);
    return _projects;
  }
  webprotocol::OutgoingEMailMessage Mail() {
    const std::lock_guard lock(_mutex);
    return _mail;
  }
  std::vector<std::string> Recipients() {
    const std::lock_guard lock(_mutex);
    return _recipients;
  }
  void Store(const std::string& name, const std::string& content = "another room") {  // as another device does
    const std::lock_guard lock(_mutex);
    _projects[name] = content;
  }
  void Remove(const std::string& name) {
    const std::lock_guard lock(_mutex);
    _projects.erase(name);
  }
  std::size_t RequestCount() { return _server.Requests().size(); }

  // Written by the test and read by the server's thread. Down leaves requests unanswered, Newer
  // reports another protocol, Slow holds requests until it is cleared, LosesAnswers stores a
  // project but doesn't say so, and IsFull refuses to store one.
  std::atomic<bool> Down = false, Newer = false, Slow = false, LosesAnswers = false, IsFull = false;

 private:
  // Goes from the general to the particular: first the switch that fails everything, then what
  // needs no token, then the token, then the projects. No value means that the request fails; "0"
  // is a refusal and "1" a success.
  std::optional<std::string> Answer(const httplib::Request& request) {
    while (Slow) std::this_thread::yield();
    const std::lock_guard lock(_mutex);
    const std::string& path = request.path;
    const auto name = [&](const char* key) {
      std::string code = request.get_param_value(key);
      // Rounds the length up to a multiple of four to put back the lost padding. "Bath" is
      // "QmF0aA==" in Base64 and arrives as "QmF0aA": (6 + 3) / 4 * 4 is 8, so two equals signs
      // are added. A complete value keeps its length.
      code.resize((code.size() + 3) / 4 * 4, '=');  // this server cuts values at an equals sign
      return BytesFromBase64String(code);
    };
    if (Down) return std::nullopt;
    if (path == "/GetProtocolVersion") return Newer ? "2" : "1";
    if (path == "/version") return Newer ? "10" : "9";
    if (path == "/Login") return request.get_param_value("password") == Password ? Token : "0";
    // Mail is taken without a token. The condition also fills _mail, so Mail() returns the latest
    // message, while _recipients keeps one entry for each message that could be parsed.
    if (path.starts_with("/SendEmail/") && _mail.ParseFromString(request.body)) {
      _recipients.push_back(_mail.email());
      return "";
    }
    if (request.get_param_value("token") != Token) return "0";
    if (path == "/GetFile") return _projects[name("name")];
    if (path == "/SaveRoom" && IsFull) return "0";
    if (path == "/SaveRoom") _projects[name("name")] = request.body;
    // The order of these three lines makes the difference: a full cloud refuses before anything is
    // stored, whereas a lost answer comes after the project has been replaced.
    if (path == "/SaveRoom" && LosesAnswers) return std::nullopt;
    if (path == "/DeleteRoom") _projects.erase(name("name"));
    // An assignment evaluates its right side first, so the old entry is taken out before the new
    // one is made. The old name must exist, as an empty node has no value to move. A project that
    // already has the new name is replaced without a word, so the question about it has to come
    // from the planner.
    if (path == "/RenameRoom") _projects[name("newName")] = _projects.extract(name("oldName")).mapped();
    // Saving, deleting and renaming end here once they have done their work. Only the list of
    // projects needs more than a "1".
    if (path != "/GetFiles") return "1";
    nlohmann::json list = nlohmann::json::array();
    for (const auto& [project, content] : _projects) list.push_back({{"Name", project}, {"Preview", project}});
    return list.dump();
  }

  std::mutex _mutex;
  std::map<std::string, std::string> _projects;
  webprotocol::OutgoingEMailMessage _mail;
  std::vector<std::string> _recipients;
  // Declared last, so it is built after the mutex, the projects and the switches that its handler
  // uses, and destroyed before them.
  Loopback _server{[this](const httplib::Request& request) { return Answer(request); }};
};

// A catalogue whose pictures keep a report waiting until the test gives them up.
struct SlowPictures : NoResources {
  Downloader<Ref<ITexture>> FetchTexture(const TextureIdentifier&) override { return Wait(); }
  Downloader<Ref<ITexture>> FetchTexture(const PreviewIdentifier&) override { return Wait(); }
  // Keeps only the callback for failure and drops the one for success, so a picture from here
  // never arrives; it can only be given up.
  Downloader<Ref<ITexture>> Wait() {
    return New<Download<Ref<ITexture>>>([this](auto, auto failed) { Waiting.push_back(failed); });
  }
  // Empties the list before it calls anyone. A callback that asks for another picture then adds to
  // the new list and not to the one being walked, and that picture waits for the next call.
  void GiveUp() {
    for (const auto& failed : std::exchange(Waiting, {})) failed(DataRetrievalException(0, "too slow", "", ""));
  }
  std::vector<ICatalogService::Failed> Waiting;
};

// Services comes first among the bases, so the addresses are set before the stage starts the
// planner, and the server outlives the stage.
class StoragePagesTest : protected Services, public PanelStage {
 protected:
  // The pictures are a parameter because the stage, a base, needs them before the member _pictures
  // exists. Both must hold the same object, or giving up would reach the wrong one.
  explicit StoragePagesTest(Ref<SlowPictures> pictures = New<SlowPictures>())
      : PanelStage(engine::Stage::Windowless(), pictures), _pictures(pictures) {
    State().StorageProvider = New<StorageProvider>();
    State().ProjectFilesCatalogService = New<ProjectFilesCatalogService>();
    _stage.Application().Scene().AddChild("Services").Add<CatalogServiceSelector>();
    _planner.Proxy.Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
    Frames();
    // Tests recognise this T-shaped room later by its number of walls.
    _walls = _planner.ShownRoom().Walls.size();
  }

  // Runs at least one frame before the first check and gives up after twenty seconds. The limit is
  // a time and not a number of frames, because the server's thread doesn't keep step with the
  // frames. The condition is asked once more for the result, so it must not change anything.
  template <class Condition>
  [[nodiscard]] bool Eventually(Condition holds) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    for (Frames(); !holds() && std::chrono::steady_clock::now() < end; Frames()) std::this_thread::yield();
    return holds();
  }
  static bool Shown(const char* name) {
    const SceneObject* object = SceneObject::Find(name);
    return object && object->ActiveInTree();
  }
  [[nodiscard]] bool Appears(const char* name) {
    return Eventually([&] { return Shown(name); });
  }
  [[nodiscard]] bool Closes() {
    return Eventually([&] { return !_dialog.Object().Active(); });
  }
  // Waits until the progress panel is gone as well, so that a list still being loaded isn't
  // counted. Checking Shown first also keeps the search for "Projects" from returning null.
  [[nodiscard]] bool Lists(std::size_t projects) {
    return Eventually([&] {
      return Shown("Projects") && !Shown("ProcessPanel") &&
             SceneObject::Find("Projects")->Children().size() == projects;
    });
  }
  // Compares whole labels, so a text that is only part of a label isn't found. It looks in the
  // dialog unless another panel is given, such as the message box.
  bool Says(const std::string& text, const SceneObject* panel = nullptr) const {
    const auto labels = (panel ? *panel : _dialog.Object()).Below<engine::Label>();
    return std::ranges::any_of(labels, [&](const engine::Label* label) { return label->Text() == text; });
  }

  void Show(const char* command, const char* tab) {
    Click(*_root, command);
    Frames(20);
    Press(tab);
  }
  void Press(const char* button) {
    Click(_dialog.Object(), button);
    Frames();
  }
  // Types into whichever field has the keyboard, so the page must have given it to the right one.
  // Return then does what the page does with it: go on to the password, sign in, save, open or
  // rename. No frame runs afterwards; the caller has to wait for the result.
  void Enter(const std::string& text) {
    _stage.Type(text);
    _stage.Key(SDLK_RETURN);
  }
  // Fills the text fields of the page that is shown, in their order.
  void Fill(const std::vector<std::string>& texts) {
    const auto fields = _dialog.Object().Below<engine::TextInput>();
    for (std::size_t i = 0; i < texts.size(); ++i) fields.at(i)->SetText(texts[i]);
    Frames();
  }
  // Expects an empty cloud, so a test puts projects there only after this. It leaves the save page
  // open, ready for a project name. A failed ASSERT leaves only this function, and the test goes
  // on.
  void SignIn() {
    Show("Save", "Halcyra");
    ASSERT_TRUE(Appears("SignIn"));
    Enter("ada");
    Enter(Password);
    ASSERT_TRUE(Lists(0));
  }
  // With an interval of zero the monitor needn't wait between copies, so a few frames after a
  // change are enough to have it written.
  void StartAutoSaving() {
    _autoSave = &engine::App::Current().Scene().AddChild("AutoSave").Add<AutoSaveMonitor>();
    _autoSave->SaveIntervalSeconds = 0;
  }
  // Plays a crash and a new start. The monitor goes first, so that it can't replace its copy with
  // the blank document made here. The new one comes last and finds that copy beside a fresh
  // default room. StartAutoSaving must have been called before.
  void KillAndStartAgain() {
    _autoSave->Object().Destroy();
    _planner.Proxy.Framework.Document = New<Document>();
    _planner.Proxy.Framework.Document->Room = New<Room>(Distance::FromM(2));
    State().Saved.Become();
    _planner.Proxy.Actions.Misc.CreateDefaultRoom();
    StartAutoSaving();
  }
  // Begins a new project, and answers the question whether to save the present one by exporting a report.
  void ExportBeforeNew() {
    SaveBeforeNew("UI_SAVE_EXPORT_PROJECT_INFO");
    Fill({"Bath"});
    Press("Export");
  }
  // Here "Confirm" means to save first, which brings up the dialog. If the chosen page counts as
  // saving, the new project follows and the old walls disappear.
  void SaveBeforeNew(const char* tab) {
    Click(*_root, "New");
    Click(Question(), "Confirm");
    Frames(20);
    Press(tab);
  }
  // Reads the project with a storage provider of its own, so the result depends on the file and
  // not on what the planner has open.
  static std::size_t WallsOf(const std::string& project) {
    StorageProvider storage;
    const MemoryStream file(Bytes(project.begin(), project.end()));
    return DocumentDeserializer::DeserializeDocument(file, storage).Document->Room->Walls.size();
  }
  // The message box exists even while it asks nothing, so callers check Active() to learn whether
  // there is a question.
  static SceneObject& Question() { return SceneObject::FindFirst<MessageBox>()->Object(); }
  // Waits for this question about the project "Bath", and answers it.
  void ExpectQuestion(const char* key, const char* answer = "Cancel") {
    // Builds the text as the user sees it, with the name filled in. The key tells apart questions
    // that have the same buttons.
    std::string text = Localization::Get(key);
    ReplaceAll(text, "%name%", "Bath");
    EXPECT_TRUE(Eventually([&] { return Question().Active() && Says(text, &Question()); })) << key;
    Click(Question(), answer);
  }

  // A report on this room asks for the object's picture, which SlowPictures withholds. The report
  // so stays in State().Reports until FinishReports, and a test can act in between.
  void AddObjectWithSlowPicture() {
    const auto data = New<RoomObjectData>();
    data->Metadata = New<RoomObjectData::SaniMetadata>();
    data->Dimensions = Distance3::FromCM(60, 45, 20);
    _planner.ShownRoom().Objects.push_back(New<RoomObject>(data));
  }
  // Gives up again in each frame, because a report may ask for further pictures after the first
  // have failed.
  void FinishReports() {
    for (int frame = 0; frame < 30; ++frame) {
      _pictures->GiveUp();
      Frames();
    }
    EXPECT_TRUE(State().Reports.empty());
  }
  // The folder may not exist before the first export, which counts as no reports.
  static std::size_t ExportedReports() {
    const std::filesystem::path folder = engine::Folders::Current().Documents;
    return std::filesystem::exists(folder) ? engine::Files::List(folder, ".pdf").size() : 0;
  }

  const Ref<SlowPictures> _pictures;
  // Null until StartAutoSaving.
  AutoSaveMonitor* _autoSave = nullptr;
  // Found after the stage, a base, has been built, so the dialog is already there.
  SaveOpenUI& _dialog = *SceneObject::FindFirst<SaveOpenUI>();
  std::size_t _walls = 0;
};

TEST_F(StoragePagesTest, TheCloudKeepsRenamesOpensAndDeletesAProject) {
  SignIn();
  // Six bytes in UTF-8, so its Base64 needs no padding, while that of "Bath" needs two signs. The
  // two names cover both cases.
  Enter("Küche");
  ASSERT_TRUE(Closes());
  EXPECT_EQ(WallsOf(Projects().at("Küche")), _walls);

  // Puts another room in place, so that the walls found after opening must have come from the
  // cloud.
  _planner.Proxy.Actions.Misc.CreateDefaultRoom();
  Show("Open", "Halcyra");
  ASSERT_TRUE(Lists(1)) << "the user is still signed in";
  EXPECT_TRUE(Says("ada"));
  Press("Project");
  Press("Rename");
  Enter("Bath");
  ASSERT_TRUE(Lists(1));
  Enter("Bath");
  ASSERT_TRUE(Closes());
  EXPECT_EQ(_planner.ShownRoom().Walls.size(), _walls);

  Show("Save", "Halcyra");
  ASSERT_TRUE(Lists(1));
  Press("Project");
  Press("Delete");
  Click(Question(), "Confirm");
  EXPECT_TRUE(Lists(0));
  Down = true;
  Enter("Bath");
  ASSERT_TRUE(Appears("ErrorPanel"));
  Down = false;
  Press("Sign out");
  EXPECT_TRUE(Appears("SignIn"));
  EXPECT_FALSE(Shown("ErrorPanel")) << "it would cover the form";
}

TEST_F(StoragePagesTest, TheNameCanBeTypedWhileTheCloudIsSlow) {
  SignIn();
  Enter("Bath");
  ASSERT_TRUE(Closes());
  // Holds the answers from before the page opens, so the name is typed first and the list arrives
  // afterwards. The list must not clear the field.
  Slow = true;
  Show("Save", "Halcyra");
  _stage.Type("Kitchen");
  Slow = false;
  ASSERT_TRUE(Lists(1));
  EXPECT_EQ(_dialog.Object().Below<engine::TextInput>().front()->Text(), "Kitchen");
}

TEST_F(StoragePagesTest, TheCloudSaysWhatIsWrong) {
  Newer = true;
  Show("Save", "Halcyra");
  ASSERT_TRUE(Appears("SignIn"));
  EXPECT_TRUE(Says("The service needs a newer version of the planner."));
  Enter("ada");
  Enter("a guess");
  ASSERT_TRUE(Eventually([&] { return Says("Wrong user name or password."); }));

  State().InternetReachable = [] { return false; };
  // Counted after the connection is gone. None of the following clicks may add a request, and the
  // frames at the end give a stray one time to show.
  const std::size_t requests = RequestCount();
  Press("Sign in");
  Press("Retry");
  EXPECT_TRUE(Says("No internet connection."));
  Press("UI_SAVE_SEND_TO_MAIL");
  EXPECT_TRUE(Says("No internet connection."));
  Press("Halcyra");
  Frames(5);
  EXPECT_EQ(RequestCount(), requests);

  State().InternetReachable = [] { return true; };
  Newer = false;
  Press("Retry");
  ASSERT_TRUE(Appears("SignIn"));
  EXPECT_FALSE(Says("The service needs a newer version of the planner."));
}

TEST_F(StoragePagesTest, NoKeysReachTheFieldsBelowAnError) {
  SignIn();
  Enter("Bath");
  ASSERT_TRUE(Closes());
  Down = true;
  Show("Save", "Halcyra");
  _stage.Type("Kitchen");
  ASSERT_TRUE(Appears("ErrorPanel"));
  EXPECT_FALSE(engine::TextInput::Typing()) << "Return would save, though the service was not asked for its protocol";
  Press("Halcyra");
  EXPECT_FALSE(engine::TextInput::Typing()) << "after a click on the open tab";
  Down = false;
  Press("Retry");
  ASSERT_TRUE(Lists(1));
  EXPECT_TRUE(engine::TextInput::Typing());
}

TEST_F(StoragePagesTest, APageThatIsLeftGetsNoMoreAnswers) {
  Down = true;
  Click(*_root, "Save");
  Frames(20);
  Click(_dialog.Object(), "Halcyra");
  // Raises the click directly, with no frame since the one on the cloud's tab. Press would run a
  // frame in between, and the failed answer could arrive before the page is left.
  for (engine::Button* tab : _dialog.Object().Below<engine::Button>())
    if (tab->Object().Name == "UI_SAVE_LOCAL_DEVICE") tab->Clicked.Raise();
  ASSERT_TRUE(Lists(0));
  Frames(100);
  EXPECT_FALSE(Shown("ErrorPanel"));
}

TEST_F(StoragePagesTest, ACancelledExportEndsInNothing) {
  AddObjectWithSlowPicture();
  // The pictures are given up only after the cancel, so the report ends when nobody wants it any
  // more. It must then neither write a file nor begin the new project.
  for (const int framesAfterCancel : {0, 20}) {  // the dialog still slides away, or is gone
    ExportBeforeNew();
    ASSERT_EQ(State().Reports.size(), 1u);
    EXPECT_TRUE(Says("Please wait…"));
    Press("UI_MESSAGEBOX_BUTTON_CLOSE");
    Frames(framesAfterCancel);
    FinishReports();
    ASSERT_EQ(_planner.ShownRoom().Walls.size(), _walls);
    EXPECT_EQ(ExportedReports(), 0u);
  }
}

TEST_F(StoragePagesTest, AReportIsNoSavedProject) {
  ExportBeforeNew();
  ASSERT_TRUE(Closes());
  EXPECT_EQ(ExportedReports(), 1u);
  // Had the report counted as a save, the new project would have emptied the room.
  EXPECT_EQ(_planner.ShownRoom().Walls.size(), _walls);
}

TEST_F(StoragePagesTest, AnEmailIsNoSavedProject) {
  SaveBeforeNew("UI_SAVE_SEND_TO_MAIL");
  Fill({"ada@example.com", "Bath"});
  Press("Send");
  ASSERT_TRUE(Closes());
  EXPECT_EQ(Recipients().size(), 1u);
  EXPECT_EQ(_planner.ShownRoom().Walls.size(), _walls);
}

TEST_F(StoragePagesTest, AsksBeforeItReplacesWhatAnotherDeviceHasJustSaved) {
  SignIn();
  // Stored after the list was loaded, so the page still shows no projects. The planner has to ask
  // the cloud again just before it saves.
  Store("Bath");
  Enter("Bath");
  EXPECT_TRUE(Eventually([] { return Question().Active(); }));
  EXPECT_EQ(Projects().at("Bath"), "another room");
  Click(Question(), "Confirm");
  ASSERT_TRUE(Closes());
  EXPECT_EQ(WallsOf(Projects().at("Bath")), _walls);

  _planner.Proxy.Actions.Misc.CreateDefaultRoom();
  Show("Open", "Halcyra");
  ASSERT_TRUE(Lists(1));
  Store("Kitchen");
  Press("Project");
  Press("Rename");
  // The first text field is that of the page, the second that of the rename panel. The button is
  // searched within its panel because the one that opened the panel has the same name.
  _dialog.Object().Below<engine::TextInput>().at(1)->SetText("Kitchen");
  Click(*SceneObject::Find("RenamePanel"), "Rename");
  EXPECT_TRUE(Eventually([] { return Question().Active(); }));
  EXPECT_EQ(Projects().at("Kitchen"), "another room");
}

TEST_F(StoragePagesTest, ARestoredRoomGoesBackIntoItsCloudProject) {
  UiProxyActions& actions = _planner.Proxy.Actions;
  StartAutoSaving();
  AttachmentInteractions::SetDocumentValue(actions.Context, "customer", std::string("Ada"));
  SignIn();
  Enter("Bath");
  ASSERT_TRUE(Closes());
  // Changes the room after the save, so the automatic copy holds something the cloud doesn't have.
  actions.RightPanel.WallTab.WallHeightChanged(Distance::FromM(3));
  Frames(3);
  // The cases build on each other. The last two replace the project in the cloud, so those that
  // need the real one, with its note about the customer, come first.
  for (const std::string cloud :
       {"answers", "didn't delete it", "is down", "sends a page", "has another project there now"}) {
    SCOPED_TRACE("the cloud " + cloud);
    if (cloud == "didn't delete it") {
      Show("Save", "Halcyra");
      ASSERT_TRUE(Lists(1));
      Press("Project");
      Press("Delete");
      // Fails the deletion between the question and its answer. The project is still in the cloud,
      // so the next restored room must find its notes there.
      Down = true;
      Click(Question(), "Confirm");
      ASSERT_TRUE(Appears("ErrorPanel"));
      Press("UI_MESSAGEBOX_BUTTON_CLOSE");
      Frames(20);
    }
    // Also brings the cloud back after the failed deletion and after the case in which it is down.
    Down = cloud == "is down";
    if (cloud == "sends a page") Store("Bath", "<html>Please log in to the hotel's network.</html>");
    if (cloud == "has another project there now") Store("Bath");
    // The wall height comes back in all five cases, but the note only from an unchanged project
    // that can be read. An extra message is expected when the cloud is down or sends a page, and
    // none when another project lies there.
    const bool isAlone = cloud != "answers" && cloud != "didn't delete it";
    const bool isSilent = cloud == "is down" || cloud == "sends a page";
    KillAndStartAgain();
    ASSERT_TRUE(Eventually([] { return Question().Active(); }));
    Click(Question(), "Confirm");
    EXPECT_TRUE(Eventually([&] { return _planner.ShownRoom().WallHeight == Distance::FromM(3); }));
    EXPECT_EQ(_planner.Proxy.Framework.Document->AttachmentCollection.size(), isAlone ? 0u : 1u);
    EXPECT_EQ(Question().Active(), isSilent) << "whether the user is told only now that the notes are missing";
    if (isSilent) Click(Question(), "UI_MESSAGEBOX_BUTTON_CLOSE");
    Frames(2);
  }
}

// Walks one open project through what can happen to it: unchanged, damaged, replaced, deleted and
// saved again. The questions are cancelled, so nothing is written in between and each step starts
// from the same room.
TEST_F(StoragePagesTest, KnowsWhatOthersHaveDoneToTheOpenProjectInTheCloud) {
  _stage.Application().Scene().AddChild("AutoSave").Add<AutoSaveMonitor>();
  const auto save = [&] {
    Show("Save", "Halcyra");
    ASSERT_TRUE(Lists(1));
    Enter("Bath");
  };
  const auto leave = [&] {
    Press("UI_MESSAGEBOX_BUTTON_CLOSE");
    ASSERT_TRUE(Closes());
  };
  SignIn();
  Enter("Bath");
  ASSERT_TRUE(Closes());
  save();
  ExpectQuestion("UI_SAVE_FILE_EXISTS_TEXT");
  leave();
  Store("Bath", "");
  save();
  ExpectQuestion("UI_SAVE_FILE_UNKNOWN_TEXT");  // what is damaged there can be saved again
  leave();

  Store("Bath");
  save();
  ExpectQuestion("UI_SAVE_FILE_CHANGED_TEXT");
  leave();
  Click(*_root, "New");
  ExpectQuestion("CORE_MESSAGEBOX_SAVE_ROOM_CHANGED");
  Remove("Bath");
  Click(*_root, "New");
  ExpectQuestion("CORE_MESSAGEBOX_SAVE_ROOM_GONE");

  Show("Save", "Halcyra");
  ASSERT_TRUE(Lists(0));
  Enter("Bath");
  ASSERT_TRUE(Closes());
  Click(*_root, "New");
  EXPECT_TRUE(Eventually([&] { return _planner.ShownRoom().Walls.empty(); })) << "the cloud has it";
  EXPECT_FALSE(Question().Active());
}

TEST_F(StoragePagesTest, NobodyHasChangedAProjectThatWasNeverOpened) {
  StartAutoSaving();
  SignIn();
  Store("Bath");
  // The save is confirmed but refused. "Bath" must not count as the planner's own project after
  // that, so the second attempt asks the same question as the first.
  IsFull = true;
  Enter("Bath");
  ExpectQuestion("UI_SAVE_FILE_OTHER_TEXT", "Confirm");
  ASSERT_TRUE(Appears("ErrorPanel"));
  Press("UI_MESSAGEBOX_BUTTON_CLOSE");
  ASSERT_TRUE(Closes());
  Show("Save", "Halcyra");
  ASSERT_TRUE(Lists(1));
  Enter("Bath");
  ExpectQuestion("UI_SAVE_FILE_OTHER_TEXT");
}

TEST_F(StoragePagesTest, ACopyFromAnotherVersionCanNotTellWhetherOthersHaveChangedItsProject) {
  StartAutoSaving();
  AttachmentInteractions::SetDocumentValue(_planner.Proxy.Actions.Context, "customer", std::string("Ada"));
  SignIn();
  Enter("Bath");
  ASSERT_TRUE(Closes());
  _planner.Proxy.Actions.RightPanel.WallTab.WallHeightChanged(Distance::FromM(3));
  Frames(3);
  // Comes after the frames that write the copy and before the restart that reads it. The notes
  // still return from the cloud, but a later save can't say whether the project has changed.
  MakeCopyOlder();
  KillAndStartAgain();
  ASSERT_TRUE(Eventually([] { return Question().Active(); }));
  Click(Question(), "Confirm");
  Frames(2);
  EXPECT_EQ(_planner.Proxy.Framework.Document->AttachmentCollection.size(), 1u);
  Show("Save", "Halcyra");
  ASSERT_TRUE(Lists(1));
  Enter("Bath");
  ExpectQuestion("UI_SAVE_FILE_UNKNOWN_TEXT");
}

// Nothing tells an encrypted file from another one, so its first letter can be that of a web page.
TEST_F(StoragePagesTest, OpensAProjectThatBeginsLikeAPage) {
  SignIn();
  Enter("Bath");
  ASSERT_TRUE(Closes());
  const std::string saved = Projects().at("Bath");
  const SaveEncryption cipher(Settings::ProjectCipherKey, Settings::ProjectCipherVector);
  Bytes archive = cipher.Decrypt(Bytes(saved.begin(), saved.end())), file;
  constexpr std::size_t Time = 10;  // where an archive keeps the time of its first entry, in two bytes
  // Tries other times until the encrypted file begins with '<'. About one try in 256 should do, so
  // 65,536 are plenty. The time doesn't matter for the room, and the check for an empty file keeps
  // the first round from reading a byte that isn't there.
  for (int time = 0; time < 1 << 16 && (file.empty() || file[0] != '<'); ++time) {
    // Low byte first: a time of 258 becomes 2 and 1.
    archive[Time] = std::uint8_t(time);
    archive[Time + 1] = std::uint8_t(time >> 8);
    file = cipher.Encrypt(archive);
  }
  ASSERT_EQ(file[0], '<');
  Store("Bath", {file.begin(), file.end()});

  _planner.Proxy.Actions.Misc.CreateDefaultRoom();
  Show("Open", "Halcyra");
  ASSERT_TRUE(Lists(1));
  Enter("Bath");
  ASSERT_TRUE(Closes());
  EXPECT_EQ(_planner.ShownRoom().Walls.size(), _walls);
}

TEST_F(StoragePagesTest, ASaveWhoseAnswerWasLostIsStillThePlannersOwn) {
  UiProxyActions& actions = _planner.Proxy.Actions;
  StartAutoSaving();
  AttachmentInteractions::SetDocumentValue(actions.Context, "customer", std::string("Ada"));
  SignIn();
  Enter("Bath");
  ASSERT_TRUE(Closes());
  const auto saveInVain = [&] {
    Show("Save", "Halcyra");
    ASSERT_TRUE(Lists(1));
    Enter("Bath");
    std::string text = Localization::Get("UI_SAVE_FILE_EXISTS_TEXT");
    ReplaceAll(text, "%name%", "Bath");
    ASSERT_TRUE(Eventually([&] { return Says(text, &Question()) && Question().Active(); }))
        << "nobody else has changed it";
    Click(Question(), "Confirm");
    ASSERT_TRUE(Appears("ErrorPanel"));
    Press("UI_MESSAGEBOX_BUTTON_CLOSE");
    ASSERT_TRUE(Closes());
  };
  // The cloud stores the room, but the planner sees an error. It has to remember what it sent, or
  // the next save would blame somebody else for the change. The second height checks this against
  // a save that was itself in vain.
  LosesAnswers = true;
  for (const float height : {3.0f, 4.0f}) {
    actions.RightPanel.WallTab.WallHeightChanged(Distance::FromM(height));
    saveInVain();
  }
  // Taken while the room is the one that the cloud received last, with a height of 4 m. The room
  // then grows to 5 m, which is worth restoring; this copy is not.
  const std::string copy = engine::Preferences::Get("autosave");
  actions.RightPanel.WallTab.WallHeightChanged(Distance::FromM(5));
  Frames(3);
  KillAndStartAgain();
  ASSERT_TRUE(Eventually([] { return Question().Active(); }));
  EXPECT_TRUE(Says(Localization::Format("CORE_MESSAGEBOX_AUTO_SAVE_PROJECT_TEXT", {"Bath"}), &Question()));
  Click(Question(), "Confirm");
  Frames(2);
  EXPECT_EQ(_planner.ShownRoom().WallHeight, Distance::FromM(5));
  EXPECT_EQ(_planner.Proxy.Framework.Document->AttachmentCollection.size(), 1u);
  EXPECT_FALSE(Question().Active()) << "nothing is missing";

  // No frame runs before the old monitor is destroyed, so it can't write its own copy over this
  // one.
  engine::Preferences::Set("autosave", copy);
  KillAndStartAgain();
  EXPECT_TRUE(Eventually([] { return !engine::Preferences::Has("autosave"); })) << "the cloud has this very room";
  EXPECT_FALSE(Question().Active());
}

TEST_F(StoragePagesTest, ARoomIsOfferedOnlyWhereItReplacesNothingAndIsNotReplaced) {
  StartAutoSaving();
  SignIn();
  Enter("Bath");
  ASSERT_TRUE(Closes());
  _planner.Proxy.Actions.RightPanel.WallTab.WallHeightChanged(Distance::FromM(3));
  Frames(3);
  // Holds the cloud's answer back until the dialog is open. The offer must then wait until the
  // dialog has closed, since the user may be opening something else.
  Slow = true;
  KillAndStartAgain();
  Show("Open", "UI_SAVE_LOCAL_DEVICE");
  Slow = false;
  Frames(200);
  EXPECT_FALSE(Question().Active()) << "a project may be opened there";
  Press("UI_MESSAGEBOX_BUTTON_CLOSE");
  EXPECT_TRUE(Eventually([] { return Question().Active(); }));
  Click(Question(), "UI_MESSAGEBOX_BUTTON_CLOSE");

  Slow = true;
  KillAndStartAgain();
  // Changes the new document before the cloud answers. Restoring would now replace work, so no
  // offer may follow.
  AttachmentInteractions::SetDocumentValue(_planner.Proxy.Actions.Context, "customer", std::string("Bob"));
  Slow = false;
  Frames(200);
  EXPECT_FALSE(Question().Active()) << "the notes would be lost";
}

TEST_F(StoragePagesTest, OffersToRegisterOnlyWhereThereIsAWebSite) {
  Show("Save", "Halcyra");
  ASSERT_TRUE(Appears("SignIn"));
  EXPECT_FALSE(Shown("Register"));
}

TEST_F(StoragePagesTest, WithoutARoomThereIsNothingToReport) {
  _planner.ShownRoom().Walls.clear();
  Show("Save", "UI_SAVE_EXPORT_PROJECT_INFO");
  Fill({"Bath"});
  Press("Export");
  EXPECT_TRUE(Appears("ErrorPanel"));
  EXPECT_EQ(ExportedReports(), 0u);
}

TEST_F(StoragePagesTest, TheWindowClosesDuringACloudSaveOnlyAfterAQuestion) {
  AutoSaveMonitor& window = _stage.Application().Scene().AddChild("AutoSave").Add<AutoSaveMonitor>();
  SignIn();
  // Starts a save that hangs and asks the window to close meanwhile. Returns whether the planner
  // asks about breaking off.
  const auto saveAndClose = [&](const char* name) {
    Slow = true;
    Enter(name);
    Frames();
    window.OnCloseRequested();
    return Says(Localization::Get("UI_BREAK_OFF_SAVING_TEXT"), &Question());
  };
  EXPECT_TRUE(saveAndClose("Bath"));
  // Lets the save finish while the question is still open; it must go away by itself.
  Slow = false;
  ASSERT_TRUE(Closes());
  Frames();
  EXPECT_FALSE(Question().Active()) << "the project is saved";

  Show("Save", "Halcyra");
  ASSERT_TRUE(Lists(1));
  EXPECT_TRUE(saveAndClose("Kitchen"));
  Click(Question(), "Confirm");
  Slow = false;
  EXPECT_TRUE(Closes());
}

TEST_F(StoragePagesTest, ADoubleClickExportsOneReport) {
  AddObjectWithSlowPicture();
  Show("Save", "UI_SAVE_EXPORT_PROJECT_INFO");
  Fill({"Bath"});
  Press("Export");
  Press("Export");
  FinishReports();
  EXPECT_EQ(ExportedReports(), 1u);
}

TEST_F(StoragePagesTest, ACancelledEmailIsNotSent) {
  AddObjectWithSlowPicture();
  Show("Save", "UI_SAVE_SEND_TO_MAIL");
  Fill({"wrong@example.com", "Bath"});
  Press("Send");
  ASSERT_EQ(State().Reports.size(), 1u);
  Press("UI_MESSAGEBOX_BUTTON_CLOSE");
  ASSERT_TRUE(Closes());
  Show("Save", "UI_SAVE_SEND_TO_MAIL");
  FinishReports();
  // The cancelled report has ended by now. It may neither send its mail nor close the dialog that
  // has been opened again.
  ASSERT_TRUE(_dialog.Object().Active());

  Fill({"ada@example.com", "Bath"});
  Press("Send");
  FinishReports();
  ASSERT_TRUE(Closes());
  EXPECT_EQ(Recipients(), std::vector<std::string>{"ada@example.com"});
}

TEST_F(StoragePagesTest, SecretsAreNeitherLoggedNorStoredInTheClear) {
  SignIn();
  // Makes a request with the token fail, so that an error which quotes its address would put the
  // token into the log.
  Down = true;
  Enter("Bath");
  ASSERT_TRUE(Appears("ErrorPanel"));
  std::vector<std::string> texts = _stage.Log;
  for (const auto& file :
       std::filesystem::recursive_directory_iterator(engine::Folders::Current().Data.parent_path())) {
    const Bytes content = file.is_regular_file() ? engine::Files::Read(file) : Bytes();
    texts.emplace_back(content.begin(), content.end());
  }
  for (const engine::TextInput* field : _root->Below<engine::TextInput>(true)) texts.push_back(field->Text());
  // Looks for a part of the password without special characters, which is found even where the
  // rest has been escaped.
  for (const std::string& text : texts)
    for (const char* secret : {"sesame", Token}) EXPECT_EQ(text.find(secret), text.npos) << text;
}

TEST_F(StoragePagesTest, OnlineCataloguesNeedNothingOnTheDeviceButTheRightProtocol) {
  Newer = true;
  Deployment::Current.ContentDelivery.serviceType = ServiceType::Online;
  auto& catalogues = _stage.Application().Scene().AddChild("Services").Add<CatalogServiceSelector>();
  std::string message;
  catalogues.Message.Add([&](const DialogParameters& told) { message = told.DialogTitle; });
  Frames();
  EXPECT_TRUE(catalogues.MandatoryDatabasesAvailable());
  EXPECT_TRUE(Eventually([&] { return message == "Unsupported protocol version"; }));
  catalogues.SetServiceURL("http://elsewhere/");
  // Passes the address on to the resource fetcher; the check below reads it from there.
  catalogues.SetServiceURLs();
  EXPECT_EQ(catalogues.ResourceFetcher()->BackendServiceUrl(), "http://elsewhere/");
}

TEST_F(StoragePagesTest, SamplesDoNotStandInForTheCataloguesOfAService) {
  EXPECT_FALSE(SceneObject::FindFirst<CatalogServiceSelector>()->MandatoryDatabasesAvailable());
}

TEST_F(StoragePagesTest, AnEmailCarriesProjectAndReport) {
  Show("Save", "UI_SAVE_SEND_TO_MAIL");
  Fill({"", "Bath"});
  _stage.Type("ada+plans@example.com");
  // Waits for the request that the page sends on opening. Otherwise Down could fail that one
  // instead of the mail.
  ASSERT_TRUE(Eventually([&] { return RequestCount() == 1; }));
  Frames(20);
  Down = true;
  Press("Send");
  ASSERT_TRUE(Appears("ErrorPanel"));
  EXPECT_TRUE(std::ranges::any_of(_stage.Log, [](const std::string& line) { return line.find("404") != line.npos; }));
  Down = false;
  Press("Retry");
  Press("Send");
  ASSERT_TRUE(Closes());
  EXPECT_EQ(Mail().email(), "ada+plans@example.com");
  EXPECT_EQ(Mail().subject(), "Room plan: Bath");
  EXPECT_TRUE(Mail().pdfoutput().starts_with("%PDF"));
  EXPECT_EQ(WallsOf(Mail().projectfile()), _walls);
}

TEST_F(StoragePagesTest, ACustomerGetsHisPlanOnceHeHasAgreed) {
  _dialog.AddPage<CustomerSavePage>(true, false);
  Click(*_root, "Save");
  Frames(20);
  // The page was added last, so its tab is the last one.
  _stage.Click(SceneObject::Find("Tabs")->Below<engine::Button>().back()->Object());
  Fill({"Ada", "ada@example.com", "", "See you."});
  // Without consent the click must not even start a report.
  Press("Send");
  EXPECT_FALSE(Says("Please wait…"));
  _stage.Click(_dialog.Object().Below<engine::Toggle>().front()->Object());
  Frames();
  Press("Send");
  ASSERT_TRUE(Closes());
  EXPECT_EQ(Mail().email(), "ada@example.com");
  EXPECT_EQ(Mail().emailbody(), "Hello Ada, here is your room plan. See you.");
  EXPECT_TRUE(Says("Thank you. Your plan is on its way.", &Question()));
}

TEST_F(StoragePagesTest, ReportsLieAmongTheDocumentsAndReplaceNone) {
  constexpr std::string_view Second = "Bath_2 (2).pdf";
  // The slash can't be part of a file name and becomes an underscore. The second export finds
  // "Bath_2.pdf" taken and adds a number, and only then is the user told which file is the new
  // one.
  for (const std::string_view file : {std::string_view("Bath_2.pdf"), Second}) {
    Show("Save", "UI_SAVE_EXPORT_PROJECT_INFO");
    EXPECT_TRUE(Says(engine::Files::Documents()));
    _stage.Type("Bath/2");
    Frames();
    Press("Export");
    ASSERT_TRUE(Closes());
    const Bytes report = engine::Files::Read(engine::Folders::Current().Documents / file);
    EXPECT_TRUE(std::string(report.begin(), report.end()).ends_with("%%EOF\n"));
    EXPECT_EQ(Question().Active(), file == Second) << "or somebody sends the older one";
  }
  EXPECT_TRUE(Says("The new report is " + (engine::Folders::Current().Documents / Second).string(), &Question()));
  Click(Question(), "Confirm");
  EXPECT_FALSE(Question().Active());
}

}  // namespace
}  // namespace tessor
