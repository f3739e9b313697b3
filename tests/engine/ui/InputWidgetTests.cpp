// Text fields, sliders, scrolling and resizing.
#include <SDL_clipboard.h>

#include <tuple>

#include "engine/ui/ResizeHandle.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/UiTest.h"

namespace tessor::engine {

// Rects count from the middle of the parent with y upwards: in the window of 1280 × 800 a field at
// {0, 0, 300, 30} covers x 640 to 940 and y 400 to 430. The screen points below depend on this.
class TextInputTest : public UiTest {
 protected:
  TextInputTest() : UiTest(Stage::Windowed(1280, 800)) {}  // the clipboard belongs to the window

  TextInput& AddField(Rect rect, bool severalLines = false) {
    Widget& box = Add(Root(), "Field", rect, std::function([=](Widget& widget) {
                        widget.TakesPointer = true;
                        TextInput& input = widget.Object().Add<TextInput>();
                        input.SeveralLines = severalLines;
                        input.Display = &Add<Label>(widget.Object(), "Text",
                                                    {-rect.Width / 2, -rect.Height / 2, rect.Width, rect.Height});
                      }));
    _stage.Frames();
    return *box.Object().Get<TextInput>();
  }
};

TEST_F(TextInputTest, EditsByKeys) {
  TextInput& input = AddField({0, 0, 300, 30});
  struct Step {
    SDL_Keycode Key;
    int Modifiers;
    std::string Typed, Expected;
  };
  // Ctrl+Left stops before "alle", so the first Backspace takes the blank. Home and two steps
  // right end behind "Gr", where Delete takes the "ü" with both its bytes. Shift+End then marks
  // "ße analle" for the typed "ü" to replace. The last Backspace finds an empty field.
  const Step steps[] = {
      {0, 0, "Grüße an alle", "Grüße an alle"}, {SDLK_LEFT, KMOD_CTRL, "", "Grüße an alle"},
      {SDLK_BACKSPACE, 0, "", "Grüße analle"},  {SDLK_HOME, 0, "", "Grüße analle"},
      {SDLK_RIGHT, 0, "", "Grüße analle"},      {SDLK_RIGHT, 0, "", "Grüße analle"},
      {SDLK_DELETE, 0, "ue", "Grueße analle"},  {SDLK_END, KMOD_SHIFT, "ü", "Grueü"},
      {SDLK_BACKSPACE, 0, "", "Grue"},          {SDLK_a, KMOD_CTRL, "Ω", "Ω"},
      {SDLK_BACKSPACE, KMOD_CTRL, "", ""},      {SDLK_BACKSPACE, 0, "", ""},
  };
  _stage.Click(input.Object());
  for (const Step& step : steps) {
    if (step.Key) _stage.Key(step.Key, step.Modifiers);
    _stage.Type(step.Typed);
    EXPECT_EQ(input.Text(), step.Expected);
  }
}

TEST_F(TextInputTest, TakesTypingBackWordByWord) {
  TextInput& input = AddField({0, 0, 300, 30});
  input.SetText("old");
  _stage.Click(input.Object());
  // One letter per event, so it is the field that puts together the words taken back below. The
  // click has selected "old", and the first letter replaces it.
  for (const char letter : std::string_view("new text")) _stage.Type({&letter, 1});
  // Typing goes back in the pieces "text", the blank and "new"; a fourth Ctrl+Z finds nothing
  // more. Ctrl+Y and Ctrl+Shift+Z bring pieces back. Backspace is a new edit that drops the rest
  // of them, so the Ctrl+Y after it changes nothing.
  const std::tuple<SDL_Keycode, int, const char*> steps[] = {
      {SDLK_z, KMOD_CTRL, "new "}, {SDLK_z, KMOD_CTRL, "new"}, {SDLK_z, KMOD_CTRL, "old"},
      {SDLK_z, KMOD_CTRL, "old"},  {SDLK_y, KMOD_CTRL, "new"}, {SDLK_z, KMOD_CTRL | KMOD_SHIFT, "new "},
      {SDLK_BACKSPACE, 0, "new"},  {SDLK_y, KMOD_CTRL, "new"}, {SDLK_ESCAPE, 0, "new"}};
  for (const auto& [key, modifiers, expected] : steps) {
    _stage.Key(key, modifiers);
    EXPECT_EQ(input.Text(), expected);
  }
  EXPECT_FALSE(input.Focused());
}

TEST_F(TextInputTest, TabGoesRoundTheFieldsThatCanBeReached) {
  TextInput &first = AddField({0, 200, 300, 30}), &off = AddField({0, 150, 300, 30});
  AddField({0, 100, 300, 30});
  // Lies over the field added before it and takes its pointer, so Tab passes over that field as it
  // does over the inactive one.
  Add(Root(), "Dialog", {0, 100, 300, 30}).TakesPointer = true;
  TextInput& notes = AddField({0, 0, 300, 80}, true);
  off.SetActive(false);
  _stage.Click(first.Object());
  // Two fields are left to go round, so Tab and Shift+Tab both lead from one to the other, even
  // out of the notes with their several lines.
  for (const auto& [modifiers, expected] : {std::pair(KMOD_NONE, &notes), {KMOD_NONE, &first}, {KMOD_LSHIFT, &notes}}) {
    _stage.Key(SDLK_TAB, modifiers);
    EXPECT_EQ(TextInput::Typing(), expected);
  }
  _stage.Type("A long story");
  _stage.Key(SDLK_ESCAPE);
  EXPECT_EQ(notes.Text(), "A long story");
  _stage.Click(off.Object());
  EXPECT_EQ(TextInput::Typing(), nullptr) << "the keys stay with the application";
}

TEST_F(TextInputTest, FiltersTypedAndPastedCharacters) {
  TextInput& input = AddField({0, 0, 300, 30});
  std::string positions;
  // A result of 0 refuses the character. Positions count characters and not bytes: "ä" is at 0,
  // the comma at 1. The refused "x" is asked about at 2 and leaves that place to the "5"; the line
  // break at 3 becomes a blank in this field of one line.
  input.Filter = [&](const std::string&, int position, char32_t added) {
    positions += std::to_string(position) + " ";
    return added == U',' ? U'.' : added == U'x' ? 0 : added;
  };
  int changes = 0, submissions = 0;
  input.Changed.Add([&] { ++changes; });
  input.Submitted.Add([&] { ++submissions; });
  _stage.Click(input.Object());
  SDL_SetClipboardText("ä,x5\n");
  _stage.Key(SDLK_v, KMOD_CTRL);
  EXPECT_EQ(input.Text(), "ä.5 ");
  EXPECT_EQ(positions, "0 1 2 2 3 ");
  EXPECT_EQ(changes, 1);
  _stage.Key(SDLK_a, KMOD_CTRL);
  _stage.Type("x");
  EXPECT_EQ(input.Text(), "ä.5 ") << "a refused character replaces nothing";
  _stage.Key(SDLK_x, KMOD_CTRL);
  EXPECT_EQ(input.Text(), "");
  const std::unique_ptr<char, void (*)(void*)> clipboard(SDL_GetClipboardText(), SDL_free);
  EXPECT_STREQ(clipboard.get(), "ä.5 ");

  input.SetText("7");
  input.SetText("8", false);
  // The paste, the cut and SetText("7") make three; the refused "x" and SetText with false tell
  // nobody.
  EXPECT_EQ(changes, 3);
  EXPECT_EQ(submissions, 0);
  _stage.Key(SDLK_RETURN);
  EXPECT_EQ(submissions, 1);
  input.SetActive(false);
  _stage.Type("9");
  EXPECT_EQ(input.Text(), "8");
  for (const bool isPressed : {false, true}) {
    if (isPressed) _stage.Click(input.Object());
    input.SetActive(true);
    EXPECT_FALSE(input.Focused()) << "an inactive field has no focus to come back to";
    input.SetActive(false);
  }
}

TEST_F(TextInputTest, SelectsByMouse) {
  TextInput& input = AddField({0, 0, 300, 30});
  input.SetText("one two three");
  const Label& label = *input.Display;
  const float left = label.ScreenRect().X;
  // Gives a point one pixel behind the given text, measured in the font at size 14, at half the
  // height of the field.
  const auto at = [&](std::string_view before) { return Float2(left + OpenSans()->Width(before, 14) + 1, 415); };
  _stage.MoveTo(at("one "));
  _stage.Press();
  _stage.Release();
  EXPECT_EQ(label.Marks.To - label.Marks.From, 13u) << "the first click selects all";
  // Lets the time for a double click pass, so the next press starts a drag that marks "two".
  _stage.Frames(20);
  _stage.Press();
  _stage.MoveTo(at("one two"));
  _stage.Release();
  _stage.Type("2");
  EXPECT_EQ(input.Text(), "one 2 three");
  _stage.Frames(20);
  _stage.MoveTo(at("one 2 th"));
  for (int i = 0; i < 2; ++i) _stage.Press(), _stage.Release();
  _stage.Type("3");
  EXPECT_EQ(input.Text(), "one 2 3");
}

TEST_F(TextInputTest, KeepsTheCursorInSight) {
  TextInput& input = AddField({0, 0, 100, 30});
  _stage.Click(input.Object());
  _stage.Type("a long text that has no room");
  _stage.MoveTo({640 + 99, 415});
  _stage.Press();
  // Typing has scrolled the end of the text to the right edge, so a press at pixel 99 of 100 finds
  // it. After Home the left edge has position 0 in the same way.
  EXPECT_EQ(*input.Display->Marks.Cursor, input.Text().size());
  _stage.Release();
  _stage.Key(SDLK_HOME);
  _stage.MoveTo({640 + 1, 415});
  _stage.Frames(20);
  _stage.Press();
  EXPECT_EQ(*input.Display->Marks.Cursor, 0u);
}

TEST_F(TextInputTest, HasSeveralLinesAndKeepsTheirBreaks) {
  TextInput& input = AddField({0, 0, 200, 100}, true);
  input.SetText("first\r\nsecond\nthird");
  EXPECT_EQ(input.Text(), "first\r\nsecond\nthird");
  EXPECT_EQ(input.Display->Lines().size(), 3u);
  input.SetFocused(true);
  // Two steps up reach the first of the three lines from any of them. End stops behind "first",
  // Right crosses the break, and Backspace removes "\r\n" as a whole; Return then puts in a plain
  // "\n".
  _stage.Key(SDLK_UP);
  _stage.Key(SDLK_UP);
  _stage.Key(SDLK_END);
  _stage.Key(SDLK_RIGHT);
  _stage.Key(SDLK_BACKSPACE);
  EXPECT_EQ(input.Text(), "firstsecond\nthird") << "a break of two characters goes at once";
  _stage.Key(SDLK_RETURN);
  EXPECT_EQ(input.Text(), "first\nsecond\nthird");
}

TEST_F(TextInputTest, ScrollsByTheWheelAndTakesAPressForTheLineThatIsSeen) {
  TextInput& input = AddField({0, 0, 200, 100}, true);
  std::string text;
  for (char line = 'a'; line <= 'z'; ++line) text += std::string(1, line) + '\n';
  input.SetText(text);
  const Rect box = input.Display->ScreenRect();
  const Float2 top{box.X + box.Width / 2, box.Y + box.Height - 5};
  const auto first = [&] { return input.Text()[input.Display->PositionAt({box.X, top.Y})]; };
  EXPECT_EQ(first(), 'a');
  _stage.MoveTo(top);
  _stage.Press();
  _stage.Release();
  // The press was to the right of the letter, so the cursor is at the end of the line. Had the
  // click selected all, as in a field of one line, the "1" would have replaced the text.
  _stage.Type("1");
  EXPECT_EQ(input.Text().substr(0, 3), "a1\n") << "not where the cursor has been";

  _stage.Wheel(-2);
  // Two steps of the wheel move by six lines, "a" to "g", and leave the cursor where it is.
  EXPECT_EQ(first(), 'g');
  _stage.Type("2");
  EXPECT_EQ(input.Text().substr(0, 4), "a12\n");
  EXPECT_EQ(first(), 'a') << "typing goes on in sight";
  _stage.Wheel(-2);
  _stage.Frames(20);  // or it were a double click
  _stage.Press();
  _stage.Release();
  _stage.Type("3");
  EXPECT_NE(input.Text().find("\ng3\n"), std::string::npos);
  _stage.Wheel(-20);
  EXPECT_GT(first(), 'p');
  _stage.Wheel(20);
  EXPECT_EQ(first(), 'a');
}

TEST_F(TextInputTest, HidesPasswords) {
  TextInput& input = AddField({0, 0, 200, 30});
  input.Password = true;
  _stage.Click(input.Object());
  _stage.Type("geheim");
  _stage.Key(SDLK_LEFT);
  _stage.Type("ü");
  EXPECT_EQ(input.Text(), "geheiüm");
  // One dot for each character: "ü" has two bytes but adds one dot, which makes seven.
  EXPECT_EQ(input.Display->Text(), "•••••••");
  SDL_SetClipboardText("before");
  _stage.Key(SDLK_a, KMOD_CTRL);
  _stage.Key(SDLK_c, KMOD_CTRL);
  const std::unique_ptr<char, void (*)(void*)> clipboard(SDL_GetClipboardText(), SDL_free);
  EXPECT_STREQ(clipboard.get(), "before");
}

class ScrollingTest : public UiTest {};

TEST_F(ScrollingTest, SlidersFollowThePointer) {
  Slider& slider = *Add(Root(), "Slider", {0, 0, 220, 20}, std::function([](Widget& widget) {
                          widget.TakesPointer = true;
                          Slider& made = widget.Object().Add<Slider>();
                          made.Thumb = &Add(widget.Object(), "Thumb", {0, -10, 20, 20});
                          made.Fill = &Add(widget.Object(), "Fill", {0, -2, 20, 4});
                        }))
                        .Object()
                        .Get<Slider>();
  std::vector<float> told;
  slider.Changed.Add([&](float value) { told.push_back(value); });
  _stage.Frames();
  _stage.MoveTo({640 + 110, 410});
  _stage.Press();
  // The slider spans x 640 to 860, so 750 is its middle. The press alone brings the thumb there,
  // and the fill ends at the middle of the thumb.
  EXPECT_FLOAT_EQ(slider.Value(), 0.5f);
  EXPECT_FLOAT_EQ(slider.Thumb->ScreenRect().Centre().X, 640 + 110);
  EXPECT_FLOAT_EQ(slider.Fill->ScreenRect().Width, 110);
  _stage.MoveTo({2000, 410});
  EXPECT_EQ(slider.Value(), 1);
  _stage.Release();
  slider.Set(2);
  slider.Set(0.25f, false);
  slider.Set(std::numeric_limits<float>::quiet_NaN());
  // Told are the press, the move beyond the end, Set(2) limited to 1 although the value was 1
  // already, and NaN taken as 0. The release and the Set with false add nothing.
  EXPECT_EQ(told, (std::vector<float>{0.5f, 1, 1, 0}));
}

TEST_F(ScrollingTest, ScrollsWithinItsContent) {
  ScrollView& view = Add<ScrollView>(Root(), "View", {0, 0, 100, 100}, std::function([](ScrollView& made) {
                                       made.TakesPointer = true;
                                       // The bar is a sibling of the view and not its child, so it
                                       // is no part of the content that scrolls.
                                       SceneObject& bar =
                                           made.Object().Parent()->AddChild("Bar", [](SceneObject& object) {
                                             object.Add<Widget>().Height = 100;
                                             Slider& slider = object.Add<Slider>();
                                             slider.Vertical = true;
                                             slider.Thumb = &Add(object, "Thumb", {0, 0, 6, 20});
                                           });
                                       made.Bar = bar.Get<Slider>();
                                     }));
  Widget& first = Add(view.Object(), "First", {-50, 0, 100, 50}, std::function([](Widget& widget) {
                        widget.TakesPointer = true;
                        widget.Object().Add<DragScroll>();
                      }));
  EXPECT_TRUE(view.Fits());
  _stage.Frames();
  EXPECT_FALSE(view.Bar->Object().Active());
  Widget& last = Add(view.Object(), "Last", {-50, -350, 100, 50});  // the content is 400 high
  int stops = 0;
  view.Stopped.Add([&] { ++stops; });
  _stage.Frames();
  EXPECT_FALSE(view.Fits());
  EXPECT_TRUE(view.Bar->Object().Active());
  EXPECT_EQ(view.Position(), 0);
  EXPECT_FALSE(view.Shows(last));

  view.Scroll(-1);
  _stage.Frames(30);
  // Content of 400 pixels in a view of 100 leaves a way of 300, of which this step takes 100. The
  // bar counts from the other end, so it stands at 1 - 1/3 = 2/3. The first widget, 50 high, is
  // out of sight by then.
  EXPECT_NEAR(view.Position(), 1.0f / 3, 0.001);
  EXPECT_NEAR(view.Bar->Value(), 2.0f / 3, 0.001);
  EXPECT_EQ(stops, 1);
  EXPECT_FALSE(view.Shows(first));
  view.Bar->Set(0);
  EXPECT_EQ(view.Position(), 1);
  EXPECT_TRUE(view.Shows(last));
  _stage.Frames(3);
  EXPECT_EQ(stops, 2);
  view.Scroll(-5);
  _stage.Frames(30);
  EXPECT_EQ(view.Position(), 1) << "no overshoot";

  view.ToStart();
  _stage.Frames(3);
  stops = 0;
  _stage.MoveTo(first.Object());
  _stage.Press();
  _stage.MoveTo({690, 475 + 60});
  // The press was at y 475, so the drag goes 60 pixels up, out of the 300. Resting there with the
  // button down is not yet a stop; that comes after the release.
  EXPECT_NEAR(view.Position(), 60.0f / 300, 0.001);
  _stage.Frames(3);
  EXPECT_EQ(stops, 0);
  _stage.Release();
  _stage.Frames(2);
  EXPECT_EQ(stops, 1);
  last.Object().SetActive(false);
  _stage.Frames();
  EXPECT_EQ(view.Position(), 0) << "shorter content comes back into sight";
}

TEST_F(ScrollingTest, HandlesMoveTheNearestEdges) {
  Widget& box = Add(Root(), "Box", {100, 100, 200, 100}, std::function([this](Widget& widget) {
                      // These two edges are tied to the root, at 1280 - 340 = 940 and 800 - 200 =
                      // 600, and stay there while the handle at the opposite corner is dragged.
                      widget.Right = {&Root(), 1, -340};
                      widget.Top = {&Root(), 1, -200};
                    }));
  SceneObject& corner = Add(box.Object(), "Corner", {-100, -50, 20, 20}, std::function([&](Widget& widget) {
                              widget.TakesPointer = true;
                              widget.Left = {&box.Object(), 0, 0};
                              widget.Bottom = {&box.Object(), 0, 0};
                              ResizeHandle& handle = widget.Object().Add<ResizeHandle>();
                              handle.Target = &box;
                              handle.MinimumWidth = 150;
                            }))
                            .Object();
  _stage.Frames();
  const Rect before = box.ScreenRect();
  _stage.MoveTo(corner);
  _stage.Press();
  _stage.MoveTo({before.X + 10 - 30, before.Y + 10 - 40});
  const Rect larger = box.ScreenRect();
  EXPECT_EQ(larger.X, before.X - 30);
  EXPECT_EQ(larger.Height, before.Height + 40);
  EXPECT_EQ(larger.X + larger.Width, before.X + before.Width);
  _stage.MoveTo({before.X + 500, before.Y + 10});
  EXPECT_EQ(box.Width, 150);
  _stage.MoveTo({before.X + 10, before.Y + 10});
  // The way beyond the minimum is not added up: back at the point of the press, the box has its
  // old width.
  EXPECT_EQ(box.Width, before.Width) << "the edge is under the pointer again";
  EXPECT_EQ(corner.Get<Widget>()->ScreenRect().X, before.X);
  _stage.MoveTo({-200, before.Y + 10});
  EXPECT_EQ(box.ScreenRect().X, 0) << "the handle stays within reach";
}

}  // namespace tessor::engine
