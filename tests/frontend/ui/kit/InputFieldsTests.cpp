/*
 * Types into, steps and leaves the input fields of the kit as a user would, with real key and
 * pointer events, and compares the text shown, the value held and the changes reported. Fields are
 * built on a page through the same stack that lays out panels. The tests keep apart what the user
 * does, which is reported, and what code sets on a length field, which is not.
 */
#include "frontend/ui/kit/InputFields.h"

#include "frontend/ui/KitTest.h"
#include "model/settings/Settings.h"

namespace tessor {

class InputFieldsTest : public KitTest {
 protected:
  // The units are static and would otherwise stay imperial for the tests that run later.
  ~InputFieldsTest() override { Settings::OutputUnits = Settings::Units::Metric; }

  template <class T>
  T& AddField(T& (Stack::*make)(const FieldSpec&), const FieldSpec& spec) {
    engine::SceneObject& root = Build([=](engine::SceneObject& made) {
      Stack stack(Kit::Add(made, "Page", {.Left = 0, .Top = 0, .Width = 272, .Height = 300}).Object(), 0);
      (stack.*make)(spec);
    });
    return *root.Below<T>().front();
  }

  void Commit(InputField& field, std::string_view text) {
    field.SetIsSelected(true);
    // Selecting everything first makes the typed text replace the old one instead of joining it.
    _stage.Key(SDLK_a, KMOD_CTRL);
    _stage.Type(text);
    _stage.Key(SDLK_RETURN);
    EXPECT_FALSE(field.IsSelected());
  }
  void Press(InputField& field, const char* button) {
    for (engine::Button* each : field.Object().Below<engine::Button>()) {
      if (each->Object().Name == button) _stage.Click(each->Object());
    }
  }
};

TEST_F(InputFieldsTest, TakesLengthsAsPeopleTypeThem) {
  LengthInputContainer& field = AddField(&Stack::Length, {"Height", "1", "1000"});
  float told = -1;
  bool isRefused = false;
  field.OnDistanceChanged.Add([&](Distance length) { told = length.ToMM(); });
  field.OnUnreadable.Add([&] { isRefused = true; });
  struct Case {
    const char *Typed, *Shown;
    float MM;  // the value that the field reports; -1 if it reports none
  };
  // Bare numbers are centimetres, so 250 is 2500 mm. Results are held between 1 and 1000 cm: 0.5
  // becomes 1 cm and 20 m becomes 1000 cm. The rows build on each other: "12 km" is refused and
  // the field falls back to the 1.25 m of the row before, written as 125 cm.
  const Case cases[] = {{"250", "250", 2500},  {"1.25 m", "1.25 m", 1250}, {"12 km", "125 cm", -1},
                        {"0.5", "1 cm", 10},   {"20 m", "1000 cm", 10000}, {"22,5", "22,5", 225},
                        {"4\"", "4\"", 101.6f}};
  for (const Case& each : cases) {
    told = -1;
    isRefused = false;
    Commit(field, each.Typed);
    EXPECT_EQ(isRefused, each.MM < 0) << each.Typed;
    EXPECT_EQ(field.Digits->Text(), each.Shown) << each.Typed;
    EXPECT_FLOAT_EQ(told, each.MM) << each.Typed;
  }
  Settings::OutputUnits = Settings::Units::Imperial;
  field.SetLength(Distance::FromInches(96));
  EXPECT_EQ(field.Digits->Text(), "96\"");
  EXPECT_FLOAT_EQ(told, 101.6f) << "code reports nothing";
}

TEST_F(InputFieldsTest, StepsWithinTheBoundAhead) {
  LengthInputContainer& field = AddField(&Stack::Length, {.Caption = "Height", .Minimum = "1", .Maximum = "30"});
  field.SetLength(Distance::FromCM(15));
  // A step is 10 cm and stops at the bounds: 15, 25, then 30 instead of 35, and down again 20, 10,
  // then 1 instead of 0.
  const std::pair<const char*, float> steps[] = {
      {"Plus", 25}, {"Plus", 30}, {"Minus", 20}, {"Minus", 10}, {"Minus", 1}};
  for (const auto& [button, cm] : steps) {
    Press(field, button);
    EXPECT_FLOAT_EQ(field.Value().ToCM(), cm);
  }
  field.SetIsEnabled(false);
  Press(field, "Plus");
  // Calling the handler directly must be refused too, not just the click.
  field.OnPlusButtonClick();
  EXPECT_EQ(field.Digits->Text(), "1 cm");
}

TEST_F(InputFieldsTest, TakesBareNumbersForMillimetresWhereItShowsThem) {
  LengthInputContainer& field =
      AddField(&Stack::Length, {.Caption = "Joint", .Millimetres = true, .StepMetric = "0.1"});
  Commit(field, "15");
  EXPECT_EQ(field.Value(), Distance::FromMM(15));
  EXPECT_EQ(field.Digits->Text(), "15 mm");
  Press(field, "Plus");
  EXPECT_EQ(field.Digits->Text(), "16 mm");
  Commit(field, "2.5");
  EXPECT_EQ(field.Value(), Distance::FromMM(2.5f));
}

TEST_F(InputFieldsTest, TakesWhatWasTypedWhenItIsLeft) {
  LengthInputContainer& field = AddField(&Stack::Length, {"Height"});
  int changes = 0;
  field.OnDistanceChanged.Add([&](Distance) { ++changes; });
  const auto clickElsewhere = [&] {
    _stage.MoveTo({5, 5});
    _stage.Press();
    _stage.Release();
  };
  const auto typeAndBeOvertaken = [&] {
    _stage.Type("300");
    field.SetLength(Distance::FromM(1));
  };
  const auto pressEscape = [&] { _stage.Key(SDLK_ESCAPE); };
  const auto pressReturn = [&] { _stage.Key(SDLK_RETURN); };
  // 4 inches are 10.16 cm, so the text is rounded. Leaving without typing must not read it back,
  // or the value would drift to 102 mm and count as a change.
  const Distance before = Distance::FromInches(4);  // shown as 10.2 cm
  // Typed text wins even over a value that code sets meanwhile. A reading behaves like typing: a
  // click elsewhere takes it and Escape drops it.
  const struct {
    const char* Way;
    std::function<void()> Type, Leave;
    Distance Value;
  } cases[] = {
      {"Tab", [&] { _stage.Type("300"); }, [&] { _stage.Key(SDLK_TAB); }, Distance::FromCM(300)},
      {"a click", [&] { _stage.Type("300"); }, clickElsewhere, Distance::FromCM(300)},
      {"Escape", [&] { _stage.Type("300"); }, pressEscape, before},
      {"a click, with a text that is no length", [&] { _stage.Type("wide"); }, clickElsewhere, before},
      {"Return", [&] { _stage.Type("300"); }, pressReturn, Distance::FromCM(300)},
      {"Return, with nothing typed", [] {}, pressReturn, before},
      {"a click, with nothing typed", [] {}, clickElsewhere, before},
      {"a click, after code has set the text", [&] { field.SetLength(before); }, clickElsewhere, before},
      {"a click, after code has set another value", typeAndBeOvertaken, clickElsewhere, Distance::FromCM(300)},
      {"a click, after a reading", [&] { field.TypeReading(Distance::FromM(2)); }, clickElsewhere, Distance::FromM(2)},
      {"Escape, after a reading", [&] { field.TypeReading(Distance::FromM(2)); }, pressEscape, before}};
  for (const auto& [way, type, leave, value] : cases) {
    field.SetIsSelected(false);
    field.SetLength(before);
    _stage.Click(field.Digits->Object());
    type();
    // Counting starts after the typing, so that only the leaving is judged.
    changes = 0;
    leave();
    EXPECT_EQ(field.Value(), value) << way;
    EXPECT_EQ(changes, value == before ? 0 : 1) << way;
    if (value != before) continue;
    EXPECT_EQ(field.Digits->Text(), "10.2 cm") << way;
  }
}

TEST_F(InputFieldsTest, ADoubleClickSelectsTheUnitToo) {
  LengthInputContainer& field = AddField(&Stack::Length, {.Caption = "Joint", .Millimetres = true});
  field.SetLength(Distance::FromMM(20));
  for (int click = 0; click < 2; ++click) _stage.Click(field.Digits->Object());
  // Were the unit not selected, it would remain behind the new digits.
  _stage.Type("10");
  EXPECT_EQ(field.Digits->Text(), "10");
}

TEST_F(InputFieldsTest, TakesAngles) {
  AngleInputContainer& field = AddField(&Stack::Angle, {"Rotation"});
  std::vector<float> told;
  field.OnAngleChanged.Add([&](Angle angle) { told.push_back(angle.ToDegrees()); });
  // Three of the four are silent or not by their value: the second repeats 22.5 and "nan" is no
  // angle, so neither reports. Plus then takes 350 round to 0.
  for (const char* typed : {"22,5", "22.5", "nan", "350"}) Commit(field, typed);
  Press(field, "Plus");
  EXPECT_EQ(told, (std::vector<float>{22.5f, 350, 0}));
  field.SetAngle(Angle::FromDegrees(33.333f));
  EXPECT_EQ(field.Digits->Text(), "33.33");
}

TEST_F(InputFieldsTest, ChoosesFromAList) {
  engine::SceneObject& root = Build([](engine::SceneObject& made) {
    UIPopupListWithScrollView& list = Kit::Choice(made, {.Left = 10, .Bottom = 10, .Width = 120, .Height = 32}, {});
    for (int i = 0; i < 20; ++i) list.AddItem("Item " + std::to_string(i), i);
  });
  UIPopupListWithScrollView& list = *root.Below<UIPopupListWithScrollView>().front();
  int changes = 0;
  list.OnChange.Add([&] { ++changes; });
  _stage.Click(list.Object());
  ASSERT_TRUE(list.IsOpen());
  _stage.Frames(2);
  _stage.Click(*engine::SceneObject::Find("Item 3"));
  EXPECT_FALSE(list.IsOpen());
  EXPECT_EQ(list.Value(), "Item 3");
  EXPECT_EQ(std::any_cast<int>(list.Data()), 3);
  EXPECT_EQ(list.TextLabel->Text(), "Item 3");

  _stage.Click(list.Object());
  _stage.Key(SDLK_DOWN);
  EXPECT_EQ(list.Value(), "Item 4");
  EXPECT_TRUE(list.IsOpen());
  // Ten more steps lead from Item 4 to Item 14, and the list has to scroll along to keep the
  // chosen item in view.
  for (int i = 0; i < 10; ++i) _stage.Key(SDLK_DOWN);
  const engine::SceneObject& chosen = *engine::SceneObject::Find("Item 14");
  EXPECT_TRUE(chosen.Above<engine::ScrollView>()->Shows(*chosen.Get<engine::Widget>()));
  _stage.MoveTo({800, 600});
  _stage.Press();
  EXPECT_FALSE(list.IsOpen()) << "a press elsewhere closes it";
  // One change for the click, one for the first key and ten for the rest; closing adds none.
  EXPECT_EQ(changes, 12);

  // A value that isn't in the list is accepted but has no data. This call and the next report one
  // change between them.
  list.SetValue("Other");
  EXPECT_FALSE(list.Data().has_value());
  list.SetValue({});
  EXPECT_EQ(changes, 13);
}

}  // namespace tessor
