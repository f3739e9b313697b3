/*
 * Runs the application on a disk that stops working after a given number of calls, and checks what
 * the next start makes of the remains: catalogues, settings, a saved project and its automatic
 * copy. AtEachWrite does this in rounds. It prepares the data on a working disk, runs the work on
 * the failing one and checks the outcome on a working disk again. The rounds of a test share one
 * stage and its data folder, so whatever a round must not inherit has to be removed in its
 * preparation.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <limits>
#include <map>

#include "app/FailingDisk.h"
#include "app/PlannerScene.h"
#include "app/StartScene.h"
#include "engine/Stage.h"
#include "engine/services/Files.h"
#include "engine/services/Preferences.h"
#include "engine/ui/Button.h"
#include "engine/ui/TextInput.h"
#include "files/DocumentDeserializer.h"
#include "frontend/Frontend.h"
#include "frontend/catalogue/BuildInDatabaseProcessor.h"
#include "frontend/catalogue/CatalogServiceSelector.h"
#include "frontend/catalogue/CatalogueKind.h"
#include "frontend/storage/StorageProvider.h"
#include "frontend/ui/kit/MessageBox.h"
#include "frontend/ui/storage/SaveOpenUI.h"
#include "model/project/Document.h"
#include "model/room/Room.h"
#include "viewmodel/UiProxy.h"

// The program is killed, or the disk is full, at each write in turn.
namespace tessor {
namespace {

namespace fs = std::filesystem;
using engine::SceneObject;
using Failure = FailingDisk::Failure;

engine::AppSetup WithPlanner() {
  // Saving draws a preview, which needs a window, however small.
  engine::AppSetup setup = engine::Stage::Windowed(32, 32);
  // The fixture builds the stage with the start scene, which Start loads as scene 0. The planner
  // is listed here so that the start has a scene to go on to.
  setup.Scenes = {BuildPlannerScene};
  return setup;
}

class InterruptedWrites : public testing::Test {
 protected:
  // `work` runs on a disk that fails at its first call, then at its second and so on, until it gets through.
  void AtEachWrite(const std::function<void()>& prepare, const std::function<void()>& work,
                   const std::function<void()>& check) {
    for (const Failure failure : {Failure::Killed, Failure::Full}) {
      int goodCalls = 0;
      // `failed` begins as true so that a first round takes place, and the round in which the disk
      // holds out is the last. A failed expectation ends the loop too, so the trace names the
      // first call that does harm.
      for (bool failed = true; failed && !HasFailure(); ++goodCalls) {
        SCOPED_TRACE((failure == Failure::Killed ? "killed at call " : "full at call ") + std::to_string(goodCalls));
        prepare();
        {
          // The inner block ends this disk's life before `check` runs, so that the check works on
          // a sound disk. `failed` must therefore be read inside the block.
          const FailingDisk disk(_data.parent_path(), failure, goodCalls);
          work();
          failed = disk.HasFailed();
        }
        check();
      }
      // The counter also rises after the last round. Work with 3 disk calls fails after 0, 1 and 2
      // good ones, gets through with 3, and leaves 4 here.
      EXPECT_GT(goodCalls, 3) << "the program writes past the test's disk";
    }
  }

  // Starts the application and returns whether it got to the planner without an error screen. Such a screen is skipped.
  bool Start() {
    // Emptied first, so that Complaints tells of this start alone.
    _stage.Log.clear();
    _stage.Application().LoadScene(0);
    _stage.Frames();
    bool smooth = true;
    // The planner has come once a Frontend exists. The limit keeps a start that hangs from
    // blocking the tests.
    for (int frame = 0; frame < 100 && !SceneObject::FindFirst<Frontend>(); ++frame) {
      if (SceneObject::Find("ErrorUI")->Active()) {
        smooth = false;
        Press(*SceneObject::Find("ErrorUI"), "Skip");
      }
      _stage.Frames();
    }
    return smooth;
  }
  void ExpectGoodStart() {
    EXPECT_TRUE(Start());
    EXPECT_TRUE(SceneObject::FindFirst<CatalogServiceSelector>()->MandatoryDatabasesAvailable());
    EXPECT_EQ(Complaints(), std::vector<std::string>());
  }
  std::vector<std::string> Complaints() const {
    std::vector<std::string> lines = _stage.Log;
    std::erase_if(lines, [](const std::string& line) { return line.starts_with("Info"); });
    return lines;
  }

  // Raises the button's event directly, without the pointer. If the name is missing the test
  // fails, but the caller goes on, because FAIL leaves just this function.
  static void Press(const SceneObject& panel, const std::string& name) {
    for (engine::Button* button : panel.Below<engine::Button>())
      if (button->Object().Name == name) return button->Clicked.Raise();
    FAIL() << "There is no button \"" << name << "\".";
  }
  void Confirm() {
    _stage.Frames(3, 0.25);  // to read the question
    _stage.Click(*SceneObject::Find("Confirm"));
  }
  // Looked up at each call, since Start loads the scenes anew and a reference kept from before
  // would belong to the old ones.
  static UiProxy& Planner() { return *SceneObject::FindFirst<Frontend>()->Proxy(); }
  static SceneObject& Question() { return SceneObject::FindFirst<MessageBox>()->Object(); }
  static std::size_t Walls() { return Planner().Framework.Room().Walls.size(); }

  void DrawRoom() {
    Planner().Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
    _stage.Frames(2);
  }
  // Saves the project through the dialog, and returns whether the dialog reports success.
  bool SaveAsBath() {
    const SceneObject& dialog = SceneObject::FindFirst<SaveOpenUI>()->Object();
    Planner().Actions.TopStrip.OnSaveRoomButtonClick();
    _stage.Frames(1, 1);
    SceneObject::Find("FileBrowser")->Below<engine::TextInput>().front()->SetText("Bath");
    Press(dialog, "Save");
    if (Question().Active()) Confirm();
    _stage.Frames(2, 1);
    // The dialog must stay open exactly when the error panel shows, which lets its state serve as
    // the result.
    EXPECT_EQ(dialog.Active(), SceneObject::Find("ErrorPanel")->Active());
    return !dialog.Active();
  }
  std::size_t SavedWalls() const {
    StorageProvider storage;
    const FileStream file(_project, FileMode::Read);
    return DocumentDeserializer::DeserializeDocument(file, storage).Document->Room->Walls.size();
  }

  engine::Stage _stage{BuildStartScene, WithPlanner()};
  // Members are initialised in the order of their declaration, so _data has to precede _project.
  // The file name must match what SaveAsBath types.
  const fs::path _data = engine::Folders::Current().Data, _project = _data / "Rooms/Bath.ozl";
};
using InterruptedStart = InterruptedWrites;
using InterruptedSaving = InterruptedWrites;

TEST_F(InterruptedStart, LeavesNoHalfCatalogue) {
  // The test installs all lists but only the smallest container, since every container is written in the same way.
  engine::Folders folders = engine::Folders::Current();
  // `shipped` keeps the former resource folder, while `folders` now names a small one that takes
  // effect with Folders::Use below.
  const fs::path shipped = std::exchange(folders.Resources, _data.parent_path() / "resources");
  fs::create_directories(folders.Resources);
  fs::copy(shipped / "Grout", folders.Resources / "Grout");
  for (const CatalogueKind* kind : CatalogueKinds::All) fs::copy(shipped / kind->VendorList, folders.Resources);
  engine::Folders::Use(folders);

  // AtEachWrite handles no exceptions, so one that left this function would end the test in its
  // first round.
  const auto install = [] { engine::Guard(BuildInDatabaseProcessor::CheckDatabasesAtOnce); };
  const auto clear = [this] {
    for (const CatalogueKind* kind : CatalogueKinds::All) fs::remove_all(_data / kind->Folder);
  };
  // Paths and sizes together reveal a file that is missing, left over or cut short; contents are
  // not compared.
  const auto sizes = [this] {
    std::map<fs::path, std::uintmax_t> all;
    for (const auto& file : fs::recursive_directory_iterator(_data))
      if (file.is_regular_file()) all[file] = file.file_size();
    return all;
  };
  clear();
  install();
  const auto whole = sizes();
  // The second install must end with the same files as an undisturbed one, whatever the
  // interrupted one left behind.
  AtEachWrite(clear, install, [&] {
    const FailingDisk quick(_data, Failure::Full, std::numeric_limits<int>::max());
    _stage.Log.clear();
    install();
    EXPECT_EQ(sizes(), whole);
    EXPECT_EQ(Complaints(), std::vector<std::string>());
  });
}

TEST_F(InterruptedStart, OpensWithoutItsSettingsStored) {
  ExpectGoodStart();
  const auto start = [this] {
    EXPECT_TRUE(Start());
    DrawRoom();
    EXPECT_GT(Walls(), 0u);
  };
  // Just the settings are removed between rounds. The catalogues from the first good start stay,
  // so these rounds are about the settings.
  AtEachWrite([this] { fs::remove_all(_data / "preferences"); }, start, [this] { ExpectGoodStart(); });
}

TEST_F(InterruptedStart, OpensOnADiskThatWasAlwaysFull) {
  // Empties both folders but keeps the folders themselves. With 0 good calls the disk then fails
  // from the start through to the saving.
  for (const auto& folder : {_data, engine::Folders::Current().Cache})
    for (const auto& entry : fs::directory_iterator(folder)) fs::remove_all(entry);
  const FailingDisk disk(_data.parent_path(), Failure::Full, 0);
  EXPECT_FALSE(Start());
  DrawRoom();
  EXPECT_GT(Walls(), 0u);
  EXPECT_FALSE(SaveAsBath());
}

TEST_F(InterruptedStart, AnUnreadableContainerCostsOneLogLine) {
  ExpectGoodStart();
  const fs::path container = CatalogueKinds::Tiles.ContainerOf("1");
  const std::uintmax_t size = fs::file_size(container);
  // An empty file, one cut off early and one that lacks its last byte. The start must bring each
  // back to full size without an error screen.
  for (const std::uintmax_t left : {std::uintmax_t(0), std::uintmax_t(100), size - 1}) {
    fs::resize_file(container, left);
    EXPECT_TRUE(Start());
    EXPECT_EQ(Complaints().size(), 1u) << left;
    EXPECT_EQ(fs::file_size(container), size);
  }
}

TEST_F(InterruptedSaving, LeavesTheOldOrTheNewProjectAndTheCopyOfWhatIsNotSaved) {
  ExpectGoodStart();
  ASSERT_TRUE(SaveAsBath());
  const Bytes oldProject = engine::Files::Read(_project);
  const std::size_t oldWalls = Walls();
  // The first round's work runs in the planner opened here, each later one in the planner that the
  // check before it has started.
  ExpectGoodStart();

  std::size_t newWalls = 0;
  bool copied = false, saved = false;
  const auto prepare = [&] {
    engine::Files::Write(_project, oldProject);
    engine::Preferences::Remove("autosave");
    engine::Preferences::Remove("autosave_format");
  };
  const auto work = [&] {
    DrawRoom();
    newWalls = Walls();
    // If the disk still works after the drawing, the automatic copy must have been stored, and the
    // check insists on it.
    copied = !FailingDisk::Current()->HasFailed();
    saved = SaveAsBath();
  };
  AtEachWrite(prepare, work, [&] {
    // Read before the new start, so that it tells what the interrupted run left.
    const bool hasCopy = engine::Preferences::Has("autosave");
    ExpectGoodStart();
    EXPECT_EQ(Question().Active(), hasCopy && !saved) << "a copy may be left of what was saved";
    EXPECT_EQ(SavedWalls(), saved ? newWalls : oldWalls);
    // The comparison above would accept a missing copy together with a missing question. This
    // rules that out when the drawing was stored but the saving failed.
    if (copied && !saved) {
      EXPECT_TRUE(Question().Active()) << "the room is lost";
    }
    if (!Question().Active()) return;
    Confirm();
    _stage.Frames();
    EXPECT_EQ(Walls(), newWalls);
    _stage.Frames(2, 100);  // past the interval between two auto-saves
    _stage.Frames(1, 100);
  });
}

}  // namespace
}  // namespace tessor
