/*
 * Builds a warning line that fades out after it is flashed, and a text field that flashes it. The
 * input's filter passes an added character to OnLoginValidate, which returns it if it is allowed,
 * or else flashes the warning and returns 0.
 */
#include "frontend/ui/kit/Warning.h"

#include "engine/ui/Tween.h"

namespace tessor {

Warning& Warning::Build(engine::SceneObject& parent, const std::string& text, const Place& place) {
  constexpr float Seconds = 3;
  engine::SceneObject& object = Kit::Text(parent, text, place, {.Size = 12, .Colour = Look::Danger}).Object();
  // Stays hidden until Flash; the tween's Finished handler hides it again.
  object.SetActive(false);
  engine::Tween& fade = object.Add<engine::Tween>();
  fade.Kind = engine::TweenKind::Alpha;
  fade.From = {1, 0, 0, 0};
  fade.Duration = Seconds;
  fade.EaseOut = false;
  fade.Finished.Add([&object] { object.SetActive(false); });
  return object.Add<Warning>();
}

void Warning::Flash() {
  Object().SetActive(true);
  engine::Tween& fade = *Object().Get<engine::Tween>();
  fade.Reset();
  fade.Play();
}

AddressField& AddressField::Build(engine::SceneObject& parent, const Place& place) {
  engine::TextInput& input = Kit::TextField(parent, place);
  AddressField& field = input.Object().Add<AddressField>();
  Place below = place;
  // Puts the warning 4 units under the field: with a top of 40 and a height of 36, it starts at
  // 80.
  below.Top = place.Top.value_or(0) + place.Height + 4;
  below.Height = 16;
  field._invalidSymbolPanel = &Warning::Build(parent, "This character can't be used here.", below);
  input.Filter = [&field](const std::string&, int position, char32_t added) {
    return field.OnLoginValidate(position, added);
  };
  return field;
}

char32_t AddressField::OnLoginValidate(int position, char32_t added) {
  const bool isPlain =
      (added >= U'A' && added <= U'Z') || (added >= U'a' && added <= U'z') || (added >= U'0' && added <= U'9');
  // A hyphen is accepted anywhere but at the start.
  if (isPlain || added == U'.' || added == U'@' || (added == U'-' && position > 0)) return added;
  if ((added == U'_' && AllowsUnderscore) || (added == U'+' && AllowsPlus)) return added;
  _invalidSymbolPanel->Flash();
  return 0;
}

}  // namespace tessor
