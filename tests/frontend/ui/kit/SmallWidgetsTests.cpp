#include "engine/services/Preferences.h"
#include "frontend/ui/KitTest.h"
#include "frontend/ui/kit/AutoCompleteDropdown.h"

namespace tessor {
namespace {

using SmallWidgetsTest = KitTest;

TEST_F(SmallWidgetsTest, AFieldOffersItsTenLatestValues) {
  engine::Preferences::Set("AUTOCOMPLETE_DB", R"({"OTHER":["kept"]})");
  AutoCompleteDropdown* history = nullptr;
  Build([&](engine::SceneObject& root) {
    history = &AutoCompleteDropdown::Build(Kit::TextField(root, {.Width = 300, .Height = 32}), "EMAIL");
  });
  for (const char letter : std::string_view("abcdefghijkd")) history->FormSubmit({letter});
  EXPECT_EQ(engine::Preferences::Get("AUTOCOMPLETE_DB"),
            R"({"OTHER":["kept"],"EMAIL":["d","k","j","i","h","g","f","e","c","b"]})");

  engine::SceneObject& field = history->Object();
  field.SetActive(false);
  field.SetActive(true);
  _stage.Frames();
  _stage.Click(*engine::SceneObject::Find("Used before"));
  _stage.Frames(2);
  _stage.Click(*engine::SceneObject::Find("k"));
  EXPECT_EQ(field.Get<engine::TextInput>()->Text(), "k");
}

}  // namespace
}  // namespace tessor
