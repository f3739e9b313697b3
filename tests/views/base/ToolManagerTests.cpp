/*
 * Tests how a view passes input and events to its tools, how the tools are exchanged, and how the
 * framework's selection, the watches and the keyboard shortcuts behave. Recording tools write each
 * call into one shared log, so that its text shows both who was called and in what order. Tools
 * given to the view wait for the next frame, as does the announcement of a selection, which is why
 * most tests act, run a frame and then compare.
 */
#include "views/base/ToolManager.h"

#include <gtest/gtest.h>

#include <functional>
#include <string>

#include "model/elements/Wall.h"
#include "model/settings/Settings.h"
#include "views/SelectionManager.h"
#include "views/ViewStage.h"
#include "views/base/Events.h"
#include "views/base/GlobalWatches.h"
#include "views/input/KeyboardShortcuts.h"

namespace tessor {
namespace {

// A tool that logs the events it gets.
class Recorder : public ToolBehavior2D {
 public:
  // Keeps a reference to the log, which therefore has to outlive the tool.
  Recorder(std::string name, std::string& log) : _name(std::move(name)), _log(log) {}

  // Runs after the press is logged, so whatever it sets off appears behind that entry.
  std::function<void()> WhenPressed;

  void OnActivate() override { Log("activated"); }
  void OnAfterActivate() override { Log("after"); }
  void OnDeactivate() override {
    Log("ended");
    ToolBehavior2D::OnDeactivate();
  }
  void OnEvent(const IEvent& busEvent) override {
    // Tells the notice that the tools have changed from all other events, which are logged alike.
    Log(dynamic_cast<const ToolChangeEvent*>(&busEvent) ? "tools" : "event");
  }
  void OnMouseDown(const ToolMouseEvent&) override {
    Log("press");
    if (WhenPressed) WhenPressed();
  }
  void OnMouseMove(const ToolMouseEvent&) override { Log("move"); }
  void OnMouseScroll(const ToolMouseEvent&) override { Log("scroll"); }
  void OnMouseUp(const ToolMouseEvent&) override { Log("release"); }
  void OnTap(const TouchEvent&) override { Log("tap"); }
  void OnDoubleTap(const TouchEvent&) override { Log("double tap"); }
  void OnDrag(const TouchEvent&) override { Log("drag"); }
  void OnDrag2Fingers(const TouchEvent&) override { Log("drag 2"); }
  void OnDrag3Fingers(const TouchEvent&) override { Log("drag 3"); }
  void OnPinch(const TouchEvent&) override { Log("pinch"); }
  void OnKeyDown(const KeyboardEvent&) override { Log("key down"); }
  void OnKeyUp(const KeyboardEvent&) override { Log("key up"); }

 private:
  void Log(const std::string& what) { _log += _name + " " + what + ", "; }

  std::string _name;
  std::string& _log;
};

struct ToolManagerTest : testing::Test {
  Ref<Recorder> Tool(const std::string& name) { return New<Recorder>(name, _log); }
  // The frame is needed because the view only queues the tools. The log of their activation is
  // then thrown away, so a test starts with an empty one.
  void Choose(Tools tools) {
    Stage.View->ReplaceBehaviors(std::move(tools));
    Stage.Frame();
    TakeLog();
  }
  std::string TakeLog() { return std::exchange(_log, {}); }

 private:
  // Comes before the tools and the stage, because the static tool is built with it and destroying
  // the stage deactivates the view, which can still write to it.
  std::string _log;

 public:
  const Ref<Recorder> Static = Tool("S");
  ViewStage Stage{{Static}};
};

TEST_F(ToolManagerTest, HandsAllInputToTheViewsBehavioursAndThenToTheTools) {
  Choose({Tool("X"), Tool("Y")});
  IView& view = *Stage.View;
  const FrontendMouseEvent mouse = Stage.MouseAt({10, 10});
  const TouchEvent touch;
  const KeyboardEvent key;
  // Each name is also the word that the recorder logs for that input, so the expected text can be
  // built from it.
  const std::vector<std::pair<std::string, std::function<void()>>> inputs{
      {"press", [&] { view.OnMouseDown(mouse); }},
      {"move", [&] { view.OnMouseMove(mouse); }},
      {"scroll", [&] { view.OnMouseScroll(mouse); }},
      {"release", [&] { view.OnMouseUp(mouse); }},
      {"tap", [&] { view.OnTap(touch); }},
      {"double tap", [&] { view.OnDoubleTap(touch); }},
      {"drag", [&] { view.OnDrag(touch); }},
      {"drag 2", [&] { view.OnDrag2Fingers(touch); }},
      {"drag 3", [&] { view.OnDrag3Fingers(touch); }},
      {"pinch", [&] { view.OnPinch(touch); }},
      {"key down", [&] { view.OnKeyDown(key); }},
      {"key up", [&] { view.OnKeyUp(key); }},
  };
  for (const auto& [name, input] : inputs) {
    input();
    EXPECT_EQ(TakeLog(), "S " + name + ", X " + name + ", Y " + name + ", ");
  }
}

TEST_F(ToolManagerTest, AnEventReachesAllBeforeItsSenderGoesOn) {
  const auto x = Tool("X");
  Choose({x, Tool("Y")});
  // The event is pushed in the middle of the press. All three tools, the sender included, must get
  // it before the press goes on to Y.
  x->WhenPressed = [&] { x->PushEvent(RoomClosedEvent()); };
  Stage.View->OnMouseDown(Stage.MouseAt({10, 10}));
  EXPECT_EQ(TakeLog(), "S press, X press, S event, X event, Y event, Y press, ");
}

TEST_F(ToolManagerTest, OnlyTheLastToolsOfAFrameCome) {
  Choose({Tool("X"), Tool("Y")});
  Stage.View->ReplaceBehaviors({Tool("never")});
  // Replaces the tools queued one line above, which are then never activated and leave no trace in
  // the log.
  Stage.View->ReplaceBehaviors({Tool("Z"), Tool("W")});
  EXPECT_EQ(TakeLog(), "");
  Stage.Frame();
  // Old tools end before new ones start, and the second step of activation waits until all new
  // tools have had the first. The static tool stays and merely hears of the change.
  EXPECT_EQ(TakeLog(), "X ended, Y ended, Z activated, W activated, Z after, W after, S tools, Z tools, W tools, ");
}

TEST_F(ToolManagerTest, ToolsThatEndDuringAnInputGetNoneOfIt) {
  const auto x = Tool("X");
  Choose({x, Tool("Y")});
  // Asking the tool manager itself, not the view, exchanges the tools at once. Both end while the
  // press is still being handed round, so Y must not receive it.
  x->WhenPressed = [&] { Stage.View->ToolManager().ReplaceBehaviors({}); };
  Stage.View->OnMouseDown(Stage.MouseAt({10, 10}));
  EXPECT_EQ(TakeLog(), "S press, X press, X ended, Y ended, ");
}

// A hand that slips still clicks what it has pressed. What has been a drag once stays one.
TEST_F(ToolManagerTest, TellsAClickFromADrag) {
  struct Follower : ToolBehavior2D {
    std::string Heard;
    void Hear(const ToolMouseEvent& e) {
      // Records the position as the tool is told it, which for a click is where the button went
      // down and not where the pointer is.
      Heard += (e.IsClick ? "click " : "drag ") + e.PixelPosition().ToString() + " ";
    }
    void OnMouseMove(const ToolMouseEvent& e) override { Hear(e); }
    void OnMouseUp(const ToolMouseEvent& e) override { Hear(e); }
  };
  const auto tool = New<Follower>();
  Choose({tool});
  // Expects at least one place, since the release happens at the last one. The result has one
  // entry for each move and one for the release.
  const auto press = [&](std::vector<Float2> way) {
    Stage.View->OnMouseDown(Stage.MouseAt({100, 100}, MouseButton::Left));
    for (const Float2 place : way) Stage.View->OnMouseMove(Stage.MouseAt(place, MouseButton::Left));
    Stage.View->OnMouseUp(Stage.MouseAt(way.back(), MouseButton::Left));
    return std::exchange(tool->Heard, {});
  };
  const std::string there = Float2(100, 100).ToString() + " ", away = Float2(104, 100).ToString() + " ";
  EXPECT_EQ(press({{103, 100}}), "click " + there + "click " + there);
  // Both places are about 2.8 pixels from the press but 5.7 from each other. They still make a
  // click, so the distance is measured from the press.
  EXPECT_EQ(press({{98, 98}, {102, 102}}), "click " + there + "click " + there + "click " + there);
  EXPECT_EQ(press({{104, 100}}), "drag " + away + "drag " + away);
  // Returning to the exact place of the press does not turn the drag back into a click.
  EXPECT_EQ(press({{104, 100}, {100, 100}}), "drag " + away + "drag " + there + "drag " + there);
  {
    // On a dense screen 4 pixels are a shorter way for the hand, so they still count as a click.
    // The braces end this setting before the next one begins.
    const TemporaryDpi dense(192);
    EXPECT_EQ(press({{104, 100}}), "click " + there + "click " + there);
  }
  // A low density must not narrow the tolerance: 3 pixels remain a click.
  const TemporaryDpi coarse(50);  // a television
  EXPECT_EQ(press({{103, 100}}), "click " + there + "click " + there);
}

TEST_F(ToolManagerTest, NoToolsComeToAViewThatWasLeft) {
  Stage.View->ReplaceBehaviors({Tool("X")});
  Stage.View->Deactivate();
  // Drops what the deactivation itself logged, so that only the frame after it is judged. The
  // stage's destructor deactivates the view once more.
  TakeLog();
  Stage.Frame();
  EXPECT_EQ(TakeLog(), "");
}

TEST_F(ToolManagerTest, AToolMustBeActivated) {
  const auto tool = Tool("X");
  EXPECT_THROW(tool->Context(), InvalidOperationError);
  EXPECT_THROW(tool->PushEvent(RoomClosedEvent()), InvalidOperationError);
}

// The selection belongs to the framework, and all views hear of it.
struct SelectionManagerTest : testing::Test, IWeakEventHandleOwner {
  SelectionManagerTest() {
    SubscribeTo(*this, Selection.SelectionChanged(), [this] { ++Changes; });
  }
  WeakEventHandle& Handle() override { return _handle; }

  ViewStage Stage;
  // Refers into the framework of the stage, which must therefore be declared first.
  ISelectionManager& Selection = *Stage.Framework.SelectionManager;
  int Changes = 0;

 private:
  WeakEventHandle _handle;
};

TEST_F(SelectionManagerTest, HoldsAtOnceAndTellsOnceAFrame) {
  const auto first = New<Wall>(), second = New<Wall>();
  Selection.QueueForSelection(first);
  Selection.QueueForSelection(second);
  // The later of two selections in a frame wins and can be read immediately, but the two together
  // raise just one event.
  EXPECT_EQ(Selection.GetSelection<Wall>(), second);
  EXPECT_EQ(Changes, 0);
  Stage.Frame();
  EXPECT_EQ(Changes, 1);

  Selection.QueueForSelection(second);            // is selected already
  Selection.QueueForSelection(New<WallKnot1>());  // a knot can't be selected
  // An empty reference does not clear the selection. That takes QueueForDeselect.
  Selection.QueueForSelection({});
  Stage.Frame();
  EXPECT_EQ(Selection.Selection(), second);
  EXPECT_EQ(Changes, 1);

  Selection.QueueForDeselect();
  Stage.Frame();
  EXPECT_EQ(Selection.Selection(), nullptr);
  EXPECT_EQ(Changes, 2);
}

TEST_F(SelectionManagerTest, TellsOfWhatIsSelectedWhileItTells) {
  const auto first = New<Wall>(), second = New<Wall>();
  std::vector<Ref<IPickableItem>> told;
  SubscribeTo(*this, Selection.SelectionChanged(), [&] { told.push_back(Selection.Selection()); });
  // This handler must come second: the selection changes as soon as it is queued, so the one above
  // would otherwise never see the first wall. On the second round the wall is already selected,
  // which ends the exchange.
  SubscribeTo(*this, Selection.SelectionChanged(), [&] { Selection.QueueForSelection(second); });
  Selection.QueueForSelection(first);
  Stage.Frame();
  EXPECT_EQ(told, (std::vector<Ref<IPickableItem>>{first, second}));
}

TEST_F(SelectionManagerTest, GivesWhatTheSelectionIsBoundTo) {
  // A water tap is bound to a basin, which is bound to a wall.
  const auto wall = New<Wall>();
  const auto basin = New<RoomObject>(New<RoomObjectData>()), tap = New<RoomObject>(New<RoomObjectData>());
  Room& room = Stage.Framework.Room();
  room.Bindings = {New<Binding>(New<WallBindingParent>(wall), New<RoomObjectBindingChild>(basin)),
                   New<Binding>(New<RoomObjectBindingParent>(basin), New<RoomObjectBindingChild>(tap))};
  using namespace SelectionManagerExtensions;
  EXPECT_EQ(GetBoundSelection<Wall>(Selection, room), nullptr);
  Selection.QueueForSelection(tap);
  // The selection itself is considered before its parents, so asking for a room object gives the
  // tap and not the basin.
  EXPECT_EQ(GetBoundSelection<RoomObject>(Selection, room), tap);
  EXPECT_EQ(GetBoundSelection<Wall>(Selection, room), wall);
  // The direct variant goes one step only. From the tap that leads to the basin, which is no wall,
  // while from the basin it reaches the wall.
  EXPECT_EQ(GetBoundSelectionDirect<Wall>(Selection, room), nullptr);
  Selection.QueueForSelection(basin);
  EXPECT_EQ(GetBoundSelectionDirect<Wall>(Selection, room), wall);
}

TEST(GlobalWatchesTest, TellOfANewWatchAndOfAnotherValue) {
  GlobalWatches& watches = GlobalWatches::Instance();
  int added = 0, changes = 0;
  // The address of the counter serves as the key under which the handler is removed again.
  watches.ValuesChanged.Add(&added, [&] { ++added; });
  GlobalWatches::Set("pointer", "2");
  // The watch just added is the last in the list. This relies on nothing having set "pointer"
  // earlier in the process, as a known name adds no watch.
  const auto watch = watches.Values().back();
  watch->ValueChanged.Add(&changes, [&] { ++changes; });
  // Setting the same value again raises nothing, so only the step to "3" is counted.
  GlobalWatches::Set("pointer", "2");
  GlobalWatches::Set("pointer", "3");
  EXPECT_EQ(added, 1);
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(watch->NameValue(), "pointer: 3");
  // The watches outlive this test, so handlers that refer to its local counters have to go.
  watch->ValueChanged.Remove(&changes);
  watches.ValuesChanged.Remove(&added);
}

TEST(ShortcutTest, MatchesAKeyWithExactlyItsModifiers) {
  using KeyboardShortcuts::Undo, KeyboardShortcuts::Cancel;
  EXPECT_TRUE(Undo.Matches({Key::Z, Modifier::Control}));
  EXPECT_FALSE(Undo.Matches({Key::Z}));
  // An additional modifier spoils the match just as a missing one does.
  EXPECT_FALSE(Undo.Matches({Key::Z, Modifier::Control | Modifier::Shift}));
  EXPECT_TRUE(Cancel.Matches({Key::Escape}));

  // The result is the digit's character, not its value, and is the same for the number pad and the
  // upper row.
  EXPECT_EQ(TryGetNumber({Key::NumPad7}), '7');
  EXPECT_EQ(TryGetNumber({Key::D0}), '0');
  EXPECT_EQ(TryGetNumber({Key::A}), std::nullopt);
}

}  // namespace
}  // namespace tessor
