/*
 * Runs the application frame by frame and compares what components, routines and scenes write into
 * a log with the order expected. A Stage sets up the application with a scene, Frames goes on by a
 * number of frames, and Run lasts until something quits. Text is gathered in the log below or in
 * the Recorder, and taking it empties it, so each expectation covers just what happened since the
 * last one. The later tests deal with what lies outside: windows, signals, a lock file and the
 * browser.
 */
#include "engine/App.h"

#include <SDL.h>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/file.h>
#include <unistd.h>

#include <thread>

#include "engine/Recorder.h"
#include "engine/SceneRunner.h"
#include "engine/Stage.h"
#include "engine/services/Files.h"

namespace tessor::engine {
namespace {

// Shared by all tests of this file, so a test first takes what setting up its stage, or an earlier
// test, has left in it.
std::string log;
std::string TakeLog() { return std::exchange(log, {}); }

class Phases : public Component {
 public:
  void OnInput() override { log += "input, "; }
  void OnFrame() override { log += "frame, "; }
  void OnMessage(std::string_view operation, std::string_view) override { log += std::string(operation) + ", "; }
};

// Shows the places in a frame where a routine goes on. The second wait for the end of a frame
// begins at such an end, and must last until the next one.
Routine Waiting() {
  log += "first step, ";
  co_await Wait::NextFrame();
  log += "next frame, ";
  co_await Wait::EndOfFrame();
  log += "end of frame, ";
  co_await Wait::EndOfFrame();
  log += "end of the next, ";
}

TEST(App, RunsTheFrameInItsOrder) {
  Stage stage([](SceneObject& scene) { scene.AddChild("Phases").Add<Phases>(); });
  TakeLog();
  const RoutineHandle run = SceneObject::Find("Phases")->Get<Phases>()->Run(Waiting());
  stage.Application().Post("Phases", "message");
  // Run takes the first step at once, without a frame, while the posted message waits for the next
  // frame.
  EXPECT_EQ(TakeLog(), "first step, ");
  stage.Frames();
  EXPECT_EQ(TakeLog(), "message, input, frame, next frame, end of frame, ");
  stage.Frames();
  EXPECT_EQ(TakeLog(), "input, frame, end of the next, ");
  EXPECT_FALSE(run.Running());
}

Routine NineFrames() {
  for (int i = 0; i < 9; ++i) co_await Wait::NextFrame();
  log += "nine, ";
}

// The caller's counter must outlive the waits, since the condition writes to it. It holds at the
// fourth test, when the count gets to 4.
Routine SomeTime(int* asked) {
  co_await Wait::Seconds(0.1);
  log += "time, ";
  co_await Wait::Until([asked] { return ++*asked > 3; });
  log += "condition, ";
}

Routine Forever(RoutineHandle* self) {
  // Run takes the first step before the caller has stored the handle it returns, so self may be
  // used only after this wait.
  co_await Wait::NextFrame();
  // Stopping doesn't cut off the step that is running: it still writes its text, and ends at the
  // next wait.
  if (self) self->Stop();
  log += "to the next wait, ";
  co_await Wait::NextFrame();
  log += "never, ";
}

Routine Failing() {
  co_await Wait::NextFrame();
  throw std::runtime_error("a step failed");
}

TEST(App, RoutinesWaitForFramesTimeAndConditions) {
  // The inactive component writes no input or frame, so the log holds only what the routines
  // write.
  Stage stage([](SceneObject& scene) { scene.AddChild("Owner").Add<Phases>().SetActive(false); });
  // Deactivating only the component, not its object, does not stop its routines.
  Phases& owner = *SceneObject::Find("Owner")->Get<Phases>();
  TakeLog();
  int asked = 0;
  owner.Run(NineFrames());
  owner.Run(Failing());
  owner.Run(SomeTime(&asked));
  stage.Frames(4);
  EXPECT_EQ(TakeLog(), "");
  // An exception ends only the routine that threw it; the other two go on.
  EXPECT_EQ(stage.Log, std::vector<std::string>{"Exception: a step failed"});
  stage.Frames();
  EXPECT_EQ(TakeLog(), "time, ");
  // The condition is tested for the first time in the same frame in which the time is up.
  EXPECT_EQ(asked, 1);
  stage.Frames(3);
  EXPECT_EQ(TakeLog(), "condition, ") << "tested once a frame";
  stage.Frames();
  // This is frame 4 + 1 + 3 + 1 = 9, one for each wait.
  EXPECT_EQ(TakeLog(), "nine, ");
}

TEST(App, RoutinesAreBusyUnlessTheyWaitForATime) {
  Stage stage([](SceneObject& scene) { scene.AddChild("Owner").Add<Phases>(); });
  int asked = 0;
  SceneObject::Find("Owner")->Get<Phases>()->Run(SomeTime(&asked));
  std::string frames;
  for (int i = 0; i < 10; ++i) {
    stage.Frames();
    frames += SceneRunner::Current().Routines.IsBusy() ? 'x' : '.';
  }
  // Four frames wait for the time, then the condition is tested in frames 5 to 8. Frame 8, in
  // which it holds and the routine ends, still counts as busy.
  EXPECT_EQ(frames, "....xxxx..");
}

TEST(App, RoutinesEndWithTheirOwner) {
  Stage stage([](SceneObject& scene) { scene.AddChild("Owner").Add<Phases>().SetActive(false); });
  SceneObject& object = *SceneObject::Find("Owner");
  Phases& owner = *object.Get<Phases>();
  TakeLog();
  RoutineHandle itself;
  itself = owner.Run(Forever(&itself));
  stage.Frames(3);
  EXPECT_EQ(TakeLog(), "to the next wait, ");

  const RoutineHandle hidden = owner.Run(Forever(nullptr));
  // Unlike the component, the object takes its routines with it when it is deactivated, and a new
  // one doesn't start: the handle isn't running, and a warning is logged.
  object.SetActive(false);
  EXPECT_FALSE(hidden.Running());
  EXPECT_FALSE(owner.Run(Forever(nullptr)).Running());
  EXPECT_EQ(stage.Log.size(), 1u) << "a warning";

  object.SetActive(true);
  // A starter may be kept longer than its component. The first routine ends with the object, and
  // starting the second one afterwards does nothing.
  const StartRoutine start = owner.Starter();
  start(Forever(nullptr));
  object.Destroy();
  start(Forever(nullptr));
  stage.Frames(3);
  EXPECT_EQ(TakeLog(), "");
}

TEST(App, ReplacesTheSceneAndKeepsWhatLasts) {
  AppSetup setup = Stage::Windowless();
  setup.Scenes = {[](SceneObject& scene) {
    scene.AddChild("Second", Recording([](const std::string&) {
                     EXPECT_TRUE(App::Current().Scene().Children().front()->Get<Recorder>())
                         << "hooks see the new scene";
                   }));
  }};
  Stage stage([](SceneObject& scene) { scene.AddChild("First", Recording()); }, setup);
  stage.Application().Lasting().AddChild("Toast", Recording());
  Recorder::Take();

  stage.Application().LoadScene(1);
  // LoadScene only asks for the change; the scenes are exchanged in the next frame, so the hooks
  // of the old scene don't run in the middle of a caller.
  EXPECT_EQ(Recorder::Take(), "");
  stage.Frames();
  // The old scene is gone before the new one is created. Toast is neither disabled nor destroyed,
  // and it starts only now because no frame has run since it was added.
  EXPECT_EQ(Recorder::Take(),
            "First disabled, First destroyed, Second created, Second enabled, Toast started, Second started, ");
  // The stage's own scene is number 0 and the one in the setup number 1, so 2 is the first index
  // out of range.
  EXPECT_THROW(stage.Application().LoadScene(2), ArgumentOutOfRangeError);
}

TEST(App, DeliversMessagesOfOtherThreads) {
  Stage stage([](SceneObject& scene) { scene.AddChild("Meter", Recording(), false); });
  Recorder::Take();
  // Joined before the frame, so both messages are waiting by then. The one that finds no receiver
  // leaves an entry in the log and nothing else.
  std::thread([&] {
    stage.Application().Post("Meter", "SendDistance", "2.5");
    stage.Application().Post("Nobody", "SendDistance", "3");
  }).join();
  stage.Frames();
  EXPECT_EQ(Recorder::Take(), "Meter SendDistance=2.5, ");
  EXPECT_EQ(stage.Log.size(), 1u);
}

TEST(App, RunsUntilItQuits) {
  Stage stage([](SceneObject& scene) {
    scene.AddChild("Quitter", Recording([](const std::string& hook) {
                     if (hook == "leave=") App::Current().Quit();
                   }));
  });
  Recorder::Take();
  stage.Application().Post("Quitter", "leave");
  EXPECT_EQ(stage.Application().Run(), 0);
  EXPECT_TRUE(Recorder::Take().ends_with("Quitter started, Quitter quit, "));
}

// Counts the frames in the application's fourth second, then quits. A slow machine can only lower the count.
struct FrameCounter : Component {
  // Start is taken in the first frame, so the time for setting up doesn't count. The first three
  // seconds let the application come to rest.
  void OnFrame() override {
    App& app = App::Current();
    if (Start == 0) Start = app.Time();
    // Adds up the frames' own time, which must stay at least 0.1 s below the application's time,
    // or rests would be counted as frames.
    Worked += app.FrameTime();
    if (app.Time() > Start + 3) ++Count;
    if (app.Time() > Start + 4) app.Quit();
  }
  double Start = 0, Worked = 0;
  int Count = 0;
};

TEST(App, DrawsFewFramesWhileNothingHappens) {
  Stage stage([](SceneObject& scene) { scene.AddChild("Counter").Add<FrameCounter>(); }, Stage::Windowed(32, 32));
  stage.Application().Run();
  EXPECT_LE(SceneObject::FindFirst<FrameCounter>()->Count, 4);
  EXPECT_LT(SceneObject::FindFirst<FrameCounter>()->Worked, stage.Application().Time() - 0.1) << "rests are no frames";
}

TEST(App, TellsWhenItIsPausedAndQuits) {
  Stage stage([](SceneObject& scene) {
    scene.AddChild("Off", Recording()).Get<Recorder>()->SetActive(false);
    scene.AddChild("Hidden", Recording(), false);
  });
  Recorder::Take();
  // The window is restored twice, but only the first time ends a pause, so "resumed" is expected
  // once. The inactive component hears of it, the inactive object doesn't.
  for (const auto change : {SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_RESTORED, SDL_WINDOWEVENT_RESTORED}) {
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = change;
    stage.Application().Handle(event);
  }
  stage.Application().Quit();
  stage.Frames(2);
  EXPECT_EQ(Recorder::Take(), "Off paused, Off resumed, Off quit, ");
}

TEST(App, QuitsInOrderWhenItsTerminalIsClosed) {
  signal(SIGHUP, SIG_DFL);  // nohup may have had it ignored
  Stage stage([](SceneObject& scene) { scene.AddChild("Work", Recording()); }, Stage::Windowed(32, 32));
  // By default SIGHUP would end the process, tests included. It arrives before Run, which must
  // still notice it, tell the components and return 0.
  raise(SIGHUP);
  EXPECT_EQ(stage.Application().Run(), 0);
  EXPECT_TRUE(Recorder::Take().ends_with("Work quit, "));
}

TEST(App, OpensItsWindow) {
  AppSetup setup;
  setup.Width = 1000;
  setup.Height = 700;
  Stage stage({}, setup);
  stage.Frames();
  const DeviceInfo& device = stage.Application().Device;
  EXPECT_EQ(device.Width, 1000);
  EXPECT_EQ(device.SafeArea.Height, 700);
  EXPECT_GE(device.Dpi, 0);
  // The cursor must be released before the window is.
  stage.Application().Input.ShowCursor(New<Texture>(32, 32), {16, 16});
}

TEST(App, KnowsWhetherAnotherCopyRuns) {
  Stage stage({});
  EXPECT_TRUE(stage.Application().Alone());
  EXPECT_TRUE(stage.Log.empty());
  const int other = open((Files::Cache() + "/running").c_str(), O_RDWR);
  // A lock by flock belongs to the opened file and not to the process, so this second opening
  // stands for another copy. LOCK_NB makes it fail at once instead of waiting for a lock that this
  // very test holds.
  EXPECT_NE(flock(other, LOCK_EX | LOCK_NB), 0);
  close(other);
}

TEST(App, OpensOnlyWebAddresses) {
  Stage stage({});
  // The address with a space shows that beginning with https isn't enough.
  for (const char* address : {"file:///etc/passwd", "-x", "", "https://a b", "javascript:alert(1)"}) {
    EXPECT_FALSE(stage.Application().OpenInBrowser(address)) << address;
  }
}

}  // namespace
}  // namespace tessor::engine
