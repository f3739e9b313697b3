/*
 * Moves a pointer over small hit areas and compares what their objects are told, as one string in
 * the order of the messages. The recorders write the entries, and Recorder::Take hands them over
 * and empties the record, so a comparison covers the steps since the last Take; a bare Take drops
 * what does not matter. The stage turns moves, presses and keys into input for the App, whose
 * PointerState decides who hears what. Its frames let time pass, on which double clicks and
 * tooltips depend.
 */
#include "engine/ui/PointerState.h"

#include <SDL_events.h>

#include "engine/Recorder.h"
#include "engine/ui/Button.h"
#include "engine/ui/UiTest.h"

namespace tessor::engine {
namespace {

class PointerRecorder : public Recorder {
 public:
  void OnPress(bool down) override { Write(down ? "press" : "release"); }
  void OnClick() override { Write("click"); }
  void OnDoubleClick() override { Write("double click"); }
  void OnHover(bool over) override { Write(over ? "hover" : "leave"); }
  void OnSelect(bool selected) override { Write(selected ? "select" : "deselect"); }
  void OnTooltip(bool shown) override { Write(shown ? "tooltip" : "no tooltip"); }
  void OnDragOver() override { Write("drag over"); }
  void OnWheel(float steps) override { Write("wheel " + std::to_string(int(steps))); }
};

// Takes drags, which PointerRecorder does not: a press that moves becomes a drag here and can
// still be a click there. Of the movement it writes the whole pixels in x.
class DragRecorder : public PointerRecorder {
 public:
  void OnDragStart() override { Write("drag start"); }
  void OnDrag(Float2 pixels) override { Write("drag " + std::to_string(int(pixels.X))); }
  void OnDragEnd() override { Write("drag end"); }
};

class PointerStateTest : public UiTest {
 protected:
  // Hit areas of 50 × 50 pixels from left to right.
  template <class T>
  SceneObject& AddRecorder(const char* name, float x) {
    SceneObject& object = Add(Root(), name, {x, 0, 50, 50}, std::function([](Widget& widget) {
                                widget.TakesPointer = true;
                                widget.Object().Add<T>();
                              }))
                              .Object();
    _stage.Frames();
    // Drops what making the object has written, so a test starts with an empty record.
    Recorder::Take();
    return object;
  }
  PointerState& Pointer() { return _stage.Application().Pointer; }
};

TEST_F(PointerStateTest, TellsClicks) {
  SceneObject &a = AddRecorder<PointerRecorder>("A", 0), &b = AddRecorder<PointerRecorder>("B", 100);
  _stage.MoveTo(a);
  EXPECT_EQ(Recorder::Take(), "A hover, ");
  _stage.Press();
  // The selection changes before the press is told. A press on empty ground, as at the end of this
  // test, takes it away.
  EXPECT_EQ(Recorder::Take(), "A select, A press, ");
  _stage.Release();
  EXPECT_EQ(Recorder::Take(), "A release, A click, ");
  _stage.Frames(20);
  _stage.Click(b);
  EXPECT_EQ(Recorder::Take(), "A leave, B hover, A deselect, B select, B press, B release, B click, ");
  _stage.Click(b);
  EXPECT_EQ(Recorder::Take(), "B press, B release, B click, B double click, ");
  _stage.Click(b);
  EXPECT_EQ(Recorder::Take(), "B press, B release, B click, ") << "a third click begins anew";
  _stage.MoveTo({10, 10});
  _stage.Press();
  EXPECT_EQ(Recorder::Take(), "B leave, B deselect, ");
}

TEST_F(PointerStateTest, ADoubleClickGoesByTheTimesOfItsEventsAndNotOfTheFrames) {
  _stage.MoveTo(AddRecorder<PointerRecorder>("A", 0));
  App& app = _stage.Application();
  const auto click = [&](Uint32 milliseconds) {
    for (const SDL_EventType type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) {
      SDL_Event event{.type = type};
      event.button.timestamp = milliseconds;
      event.button.button = SDL_BUTTON_LEFT;
      event.button.x = int(app.Input.Position().X);
      // SDL counts y from the top, Position from the bottom.
      event.button.y = int(app.Device.Height - app.Input.Position().Y);
      app.Handle(event);
    }
  };
  click(1000);
  click(1500);
  _stage.Frames(1, 0.5);
  // The clicks are 500 ms apart by their own time, too long for a double click though both arrive
  // in one frame. The next comes 100 ms after the second and makes one, although a frame of half a
  // second lies between.
  EXPECT_EQ(Recorder::Take(), "A hover, A select, A press, A release, A click, A press, A release, A click, ");
  click(1600);
  _stage.Frames(1, 0.5);
  EXPECT_EQ(Recorder::Take(), "A press, A release, A click, A double click, ");
}

// The first click has opened or closed something there, or has deleted an entry of a list.
TEST_F(PointerStateTest, TheSecondPressOfADoubleClickHitsNothingThatIsNewThere) {
  // Both lie at the same place with B on top, so a click there reaches A just while B is off.
  SceneObject &below = AddRecorder<PointerRecorder>("A", 0), &above = AddRecorder<PointerRecorder>("B", 0);
  const auto click = [&](bool byFinger) {
    for (const SDL_EventType type : {SDL_FINGERDOWN, SDL_FINGERUP}) {
      if (!byFinger) continue;
      SDL_Event event{.type = type};
      const Float2 place = below.Get<Widget>()->ScreenRect().Centre();
      // Fingers are given as parts of the window from 0 to 1, with y from the top.
      event.tfinger.x = place.X / float(_stage.Application().Device.Width);
      event.tfinger.y = 1 - place.Y / float(_stage.Application().Device.Height);
      _stage.Application().Handle(event);
      _stage.Frames();
    }
    if (!byFinger) _stage.Click(below);
  };
  // Twelve cases: between two clicks B appears over A or vanishes from it, by mouse and by finger.
  // The second click is lost after 0.1 and 0.4 s and heard after 0.6 s.
  for (const bool byFinger : {false, true})
    for (const bool appears : {false, true})
      for (const auto& [seconds, isHeard] : {std::pair(0.1, false), {0.4, false}, {0.6, true}}) {
        _stage.Frames(1, 1);
        above.SetActive(!appears);
        _stage.Frames();
        click(byFinger);
        above.SetActive(appears);
        _stage.Frames(1, seconds);
        Recorder::Take();
        click(byFinger);
        EXPECT_EQ(Recorder::Take().find(appears ? "B click" : "A click") != std::string::npos, isHeard)
            << byFinger << appears << " after " << seconds << " s";
      }
  _stage.Frames(1, 1);
  _stage.Click(below);
  _stage.Key(SDLK_z, KMOD_CTRL);
  above.SetActive(false);
  _stage.Frames();
  Recorder::Take();
  _stage.Click(below);
  EXPECT_NE(Recorder::Take().find("A click"), std::string::npos) << "a key was pressed meanwhile";
}

TEST_F(PointerStateTest, TellsDragsThatSomebodyTakesAndClicksOfAllOthers) {
  SceneObject &dragged = AddRecorder<DragRecorder>("A", 0), &plain = AddRecorder<PointerRecorder>("B", 100);
  _stage.MoveTo({650, 410});
  _stage.Press();
  _stage.MoveTo({653, 410});
  EXPECT_EQ(Recorder::Take(), "A hover, A select, A press, ");
  _stage.MoveTo({656, 410});
  // Three pixels are not yet a drag, six are, and the first message has the whole way since the
  // press. The next has the step since the last one: from 656 to the middle of B at 765 are 109.
  EXPECT_EQ(Recorder::Take(), "A drag start, A drag 6, ");
  _stage.MoveTo(plain);
  _stage.Release();
  // While the press lasts, the area under the pointer gets "drag over" and no hover; the hover of
  // B follows with the next move after the release. The drag ends without a click.
  EXPECT_EQ(Recorder::Take(), "A leave, A drag 109, B drag over, A drag end, A release, ");

  _stage.MoveTo({745, 405});
  _stage.Press();
  _stage.MoveTo({760, 405});
  _stage.Release();
  EXPECT_EQ(Recorder::Take(), "B hover, A deselect, B select, B press, B release, B click, ")
      << "a hand that slips still clicks";
  _stage.Press();
  _stage.MoveTo(dragged);
  _stage.Release();
  EXPECT_EQ(Recorder::Take(), "B press, B leave, A drag over, B release, ") << "released elsewhere";
}

TEST_F(PointerStateTest, ShowsTooltipsAfterARest) {
  SceneObject& a = AddRecorder<PointerRecorder>("A", 0);
  _stage.MoveTo(a);
  _stage.Frames(25);
  // The tooltip comes after more than 25 and at most 35 frames of rest, and a press takes it away.
  EXPECT_EQ(Recorder::Take(), "A hover, ");
  _stage.Frames(10);
  EXPECT_EQ(Recorder::Take(), "A tooltip, ");
  EXPECT_EQ(Pointer().TooltipOwner(), &a);
  _stage.Press();
  EXPECT_EQ(Recorder::Take(), "A no tooltip, A select, A press, ");
  EXPECT_EQ(Pointer().TooltipOwner(), nullptr);
}

// A dragged tile hands the pointer to a copy of itself, which ends when it is dropped.
TEST_F(PointerStateTest, GoesOnWithAnotherObjectInMidDrag) {
  class Tile : public Component {
    void OnDragStart() override {
      SceneObject& copy = Object().Clone();
      copy.Name = "Copy";
      PointerTouch& touch = *App::Current().Pointer.Touch;
      // From here on the copy gets the drags and their end in place of the tile.
      touch.Pressed = touch.Dragged = &copy;
    }
    void OnDragEnd() override { Object().Destroy(); }
  };
  SceneObject& tile = Add(Root(), "Tile", {0, 0, 50, 50}, std::function([](Widget& widget) {
                            widget.TakesPointer = true;
                            widget.Object().Add<Tile>();
                            // Added after Tile, so it hears of the end of the drag when Tile has
                            // already destroyed the object.
                            widget.Object().Add<DragRecorder>();
                          }))
                          .Object();
  SceneObject& target = Add(Root(), "Target", {200, 0, 50, 50}).Object();
  _stage.Frames();
  _stage.MoveTo(tile);
  Recorder::Take();
  _stage.Press();
  _stage.MoveTo(target);
  Recorder::Take();
  _stage.MoveTo(tile);
  // The middles of tile and target are 200 pixels apart. The way there has been dropped above;
  // this is the way back.
  EXPECT_EQ(Recorder::Take(), "Copy hover, Copy drag -200, ");
  _stage.Release();
  EXPECT_EQ(Recorder::Take(), "Copy disabled, Copy destroyed, Copy drag end, ")
      << "the second component hears of the end too, and nobody of a click";
  EXPECT_TRUE(_stage.Log.empty());
}

TEST_F(PointerStateTest, IgnoresWhatIsSwitchedOff) {
  SceneObject& a = AddRecorder<PointerRecorder>("A", 0);
  a.Get<Recorder>()->SetActive(false);
  Recorder::Take();
  _stage.Click(a);
  EXPECT_EQ(Recorder::Take(), "");
  a.Get<Recorder>()->SetActive(true);
  Pointer().AcceptsMouse = false;
  Recorder::Take();
  _stage.Click(a);
  EXPECT_EQ(Recorder::Take(), "");
}

TEST_F(PointerStateTest, ButtonsShowTheirStateAndLetThePointerThroughWhenOff) {
  constexpr Float4 Rest{1, 0, 0, 1}, Hovered{0, 1, 0, 1}, Pressed{0, 0, 1, 1};
  Sprite& plate = Add<Sprite>(Root(), "Button", {0, 0, 50, 50}, std::function([&](Sprite& sprite) {
                                Button& button = sprite.Object().Add<Button>();
                                button.Target = &sprite;
                                button.Rest = Rest;
                                button.Hovered = Hovered;
                                button.Pressed = Pressed;
                                button.HoverSprite = "Lit";
                                button.NormalSprite = "Plain";
                              }));
  Button& button = *plate.Object().Get<Button>();
  int clicks = 0;
  button.Clicked.Add([&] { ++clicks; });
  _stage.Frames();
  EXPECT_EQ(plate.Colour, Rest);
  _stage.MoveTo(plate.Object());
  EXPECT_EQ(plate.Colour, Hovered);
  EXPECT_EQ(plate.Name, "Lit");
  _stage.Press();
  EXPECT_EQ(plate.Colour, Pressed);
  _stage.Release();
  // The pointer is still over the button after the release, so the colour goes back to that of
  // hovering and not of rest.
  EXPECT_EQ(plate.Colour, Hovered);
  _stage.Click(plate.Object(), 1);
  EXPECT_EQ(clicks, 1) << "only the primary button counts";

  button.SetActive(false);
  // Switched off under the pointer, the button takes its colour of rest at once, and the pointer
  // no longer finds it though the sprite is still there.
  EXPECT_EQ(plate.Colour, Rest);
  _stage.Click(plate.Object());
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(Pointer().Hovered(), nullptr);
}

TEST_F(PointerStateTest, TogglesShowTheirMark) {
  Widget& box = Add(Root(), "Box", {0, 0, 50, 50}, std::function([](Widget& widget) {
                      widget.TakesPointer = true;
                      Toggle& toggle = widget.Object().Add<Toggle>();
                      toggle.Mark = &Add(widget.Object(), "Mark", {-10, -10, 20, 20});
                    }));
  Toggle& toggle = *box.Object().Get<Toggle>();
  int changes = 0;
  toggle.Changed.Add([&] { ++changes; });
  _stage.Frames();
  EXPECT_FALSE(toggle.Mark->Object().Active());
  _stage.Click(box.Object());
  EXPECT_TRUE(toggle.Value());
  EXPECT_TRUE(toggle.Mark->Object().Active());
  // The second argument keeps the change quiet: the mark still goes, but Changed is not called and
  // the count stays at 1.
  toggle.Set(false, false);
  EXPECT_FALSE(toggle.Mark->Object().Active());
  EXPECT_EQ(changes, 1);
}

}  // namespace
}  // namespace tessor::engine
