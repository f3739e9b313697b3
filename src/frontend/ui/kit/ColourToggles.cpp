/*
 * Applies a state to the look of controls by changing colours, sprites or visibility, and runs a
 * callback on a press or drag. The setters apply the state at once, even if it hasn't changed.
 * Where a Button colours the same widget, its `Rest` colour is kept in step.
 */
#include "frontend/ui/kit/ColourToggles.h"

#include "engine/App.h"

namespace tessor {
namespace {

void LogMissingTarget(const std::string& kind) {
  engine::Log(engine::LogLevel::Error, "You forgot to assign target to a " + kind + "!");
}

}  // namespace

void StateColours::SetState(bool state) {
  _state = state;
  OnStateChanged();
}

void StateColours::OnStateChanged() {
  // One target is enough; with neither, the error is logged and nothing is coloured.
  if (!TargetSprite && !TargetLabel) LogMissingTarget(_kind);
  if (TargetSprite) TargetSprite->Colour = _state ? SpriteActiveColor : SpriteDisabledColor;
  if (TargetLabel) TargetLabel->Colour = _state ? TextActiveColor : TextDisabledColor;
}

void SpriteColorToggle::OnStateChanged() {
  // Must come first, because the button's `Rest` is copied from the colour set here.
  StateColours::OnStateChanged();
  engine::Button* button = Object().Get<engine::Button>();
  if (!button || !button->Target) return;
  // A button that colours some other widget keeps its own `Rest`.
  const bool coloured = button->Target == TargetSprite || button->Target.Get() == TargetLabel.Get();
  if (coloured) button->Rest = button->Target->Colour;
}

void WidgetAlphaToggle::SetState(bool state) {
  _state = state;
  if (!TargetWidget) return LogMissingTarget("WidgetAlphaToggle");
  TargetWidget->Colour.W = state ? SpriteActiveAlpha : SpriteDisabledAlpha;
}

void ToggleButton::SetIsChecked(bool checked) {
  // Saved only while unchecked. On a second SetIsChecked(true), HoverSprite already holds the
  // checked sprite, and saving it would lose the original.
  if (!_checked) _hoverSprite = ButtonTarget->HoverSprite;
  _checked = checked;
  ButtonTarget->NormalSprite = checked ? CheckedStateSprite : NormalStateSprite;
  ButtonTarget->HoverSprite = checked ? CheckedStateSprite : _hoverSprite;
  auto* sprite = dynamic_cast<engine::Sprite*>(ButtonTarget->Target.Get());
  if (!sprite) return;
  // Updates the visible sprite immediately, choosing the hover sprite if the pointer is already
  // over the button.
  const bool over = engine::App::Current().Pointer.Hovered() == &ButtonTarget->Object();
  sprite->Name = over ? ButtonTarget->HoverSprite : ButtonTarget->NormalSprite;
}

void ToggleSprite::SetIsChecked(bool checked) {
  _checked = checked;
  if (CheckedStateSprite) CheckedStateSprite->SetActive(checked);
  for (const auto& each : AdditionalCheckedSprites) {
    if (each) each->SetActive(checked);
  }
  const Float4 colour = checked ? CheckedStateColor : UncheckedStateColor;
  if (SpriteText) SpriteText->Colour = colour;
  if (StaticSprite) StaticSprite->Colour = colour;
  engine::Button* button = Object().Get<engine::Button>();
  // The button may sit on the label instead of on this object.
  if (!button && SpriteText) button = SpriteText->Object().Get<engine::Button>();
  if (button) button->Rest = colour;
}

void HoverToggle::OnHover(bool over) {
  if (HoverObjectTarget) HoverObjectTarget->SetActive(over);
}

void ClickOrDragOverToExecute::OnPress(bool down) {
  if (down && Target) Target();
}

void ClickOrDragOverToExecute::OnDragOver() {
  if (Target) Target();
}

}  // namespace tessor
