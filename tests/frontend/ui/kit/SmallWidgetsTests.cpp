/*
 * Checks three small widgets: a text field that remembers earlier values, a tooltip that animates
 * into place, and a drop-down list that sizes itself and fades out. Each test builds its widget
 * with Build, acts on it and lets frames pass, then reads the result from the preferences or the
 * scene objects.
 */
#include "engine/services/Preferences.h"
#include "frontend/ui/KitTest.h"
#include "frontend/ui/kit/AutoCompleteDropdown.h"

namespace tessor {
namespace {

using SmallWidgetsTest = KitTest;

TEST_F(SmallWidgetsTest, AFieldOffersItsTenLatestValues) {
  // An entry for another field is there beforehand, to show that storing values for EMAIL leaves
  // it alone.
  engine::Preferences::Set("AUTOCOMPLETE_DB", R"({"OTHER":["kept"]})");
  AutoCompleteDropdown* history = nullptr;
  Build([&](engine::SceneObject& root) {
    history = &AutoCompleteDropdown::Build(Kit::TextField(root, {.Width = 300, .Height = 32}), "EMAIL");
  });
  // Twelve submissions of eleven different letters. When "k" arrives, "a" drops out as the
  // eleventh; the repeated "d" then moves to the front instead of being stored twice.
  for (const char letter : std::string_view("abcdefghijkd")) history->FormSubmit({letter});
  EXPECT_EQ(engine::Preferences::Get("AUTOCOMPLETE_DB"),
            R"({"OTHER":["kept"],"EMAIL":["d","k","j","i","h","g","f","e","c","b"]})");

  engine::SceneObject& field = history->Object();
  field.SetActive(false);
  field.SetActive(true);
  _stage.Frames();
  _stage.Click(*engine::SceneObject::Find("Recently used"));
  _stage.Frames(2);
  _stage.Click(*engine::SceneObject::Find("k"));
  EXPECT_EQ(field.Get<engine::TextInput>()->Text(), "k");
}

TEST_F(SmallWidgetsTest, ATooltipSettlesIntoItsPlace) {
  engine::Button* button = nullptr;
  Build([&](engine::SceneObject& root) { button = &Kit::IconButton(root, "Save", "Save", {}, [] {}); });
  _stage.MoveTo(button->Object());
  // Waits for the tooltip to appear rather than for a fixed delay, and gives up after 200 frames.
  for (int frame = 0; frame < 200 && !UITooltipEx::IsVisible(); ++frame) _stage.Frames();
  const engine::SceneObject& tip = *engine::SceneObject::Find("Tooltip");
  // A copy, because tip refers to the live object, whose position changes while it settles.
  const Float3 start = tip.Position;
  EXPECT_GT(tip.Scale.X, 1.2f);
  _stage.Frames(50);
  EXPECT_EQ(tip.Scale.X, 1);
  EXPECT_GT(tip.Position.X, start.X);
  // With y growing upwards, the tooltip moves right and down while it shrinks to its normal size.
  EXPECT_LT(tip.Position.Y, start.Y);
}

TEST_F(SmallWidgetsTest, AListWithoutAHeightShowsAllAndFadesAway) {
  UIPopupListWithScrollView* list = nullptr;
  Build([&](engine::SceneObject& root) { list = &Kit::Choice(root, {.Width = 200, .Height = 32}, {}); });
  // The data is the square of the number: 81 belongs to "9", and 5 to no item, so the second
  // removal changes nothing and nine items stay.
  for (int i = 0; i < 10; ++i) list->AddItem(std::to_string(i), i * i);
  list->RemoveItemByData(81);
  list->RemoveItemByData(5);
  EXPECT_EQ(list->Items.back(), "8");

  // A maximum of 0 means no limit, so the list must be taller than its nine rows.
  list->MaxHeight = 0;
  list->IsAnimated = true;
  list->Show();
  // A handle that turns false once the object is gone, so it can still be tested after the list
  // has faded and been destroyed.
  const engine::Alive<engine::SceneObject> open = engine::SceneObject::Find("Drop-down List");
  EXPECT_GT(open->Get<engine::Widget>()->Height, 9 * Look::Row);
  list->Close();
  _stage.Frames(4);
  EXPECT_LT(open->Get<engine::Widget>()->Colour.W, 1);
  _stage.Frames(10);
  EXPECT_FALSE(open);
}

}  // namespace
}  // namespace tessor
