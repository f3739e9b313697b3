/*
 * Fades one tooltip in and out beside the pointer. The static calls look it up in the scene and
 * have no effect if there is none. SetText stores the owner, lays out the text and sets the
 * target; OnFrame then moves the progress towards that target, and ShowTransition turns the
 * progress into opacity, place and scale. An empty text only lowers the target, so the old text
 * stays until the fade has ended.
 */
#include "frontend/ui/kit/Tooltip.h"

#include <algorithm>
#include <cmath>

#include "engine/App.h"
#include "model/text/Localization.h"

namespace tessor {
namespace {

constexpr float PointerHeight = 16;  // the height of the mouse cursor, in UI units

}  // namespace

UITooltipEx* UITooltipEx::Instance() { return engine::SceneObject::FindFirst<UITooltipEx>(); }

void UITooltipEx::Show(const std::string& text) {
  if (UITooltipEx* tooltip = Instance()) tooltip->SetText(text);
}

void UITooltipEx::Hide() { Show({}); }

bool UITooltipEx::IsVisible() {
  const UITooltipEx* tooltip = Instance();
  return tooltip && tooltip->_target == 1;
}

void UITooltipEx::OnCreated() { SetAlpha(0); }

void UITooltipEx::OnFrame() {
  const engine::App& app = engine::App::Current();
  if (_owner.Get() != app.Pointer.TooltipOwner()) _target = 0;
  if (_current == _target) return;
  // Covers a share of the remaining way: with a speed of 10, a frame of 0.02 seconds covers a
  // fifth of it. The limit of 1 keeps a long frame from overshooting.
  _current += (_target - _current) * std::min(app.FrameTime() * AppearSpeed, 1.0f);
  // The steps keep shrinking, so the last bit is skipped to reach the equality that the early
  // return above tests for.
  if (std::abs(_target - _current) < 0.001f) _current = _target;
  if (_current == 0 && _target == 0) Text->SetText({});
  ShowTransition();
}

void UITooltipEx::ShowTransition() {
  SetAlpha(_current * _current);
  const float away = ScalingTransitions ? 1 - _current : 0, scale = 1 + away / 2;
  const Float2 place = _place + Float2(-Background->Width, Background->Height) * (away / 4);
  Object().Position = {place.X, place.Y, 0};
  Object().Scale = {scale, scale, scale};
}

void UITooltipEx::SetAlpha(float alpha) { Object().Get<engine::Widget>()->Colour.W = alpha; }

void UITooltipEx::SetText(const std::string& text) {
  _target = text.empty() ? 0 : 1;
  if (text.empty()) return;
  const engine::App& app = engine::App::Current();
  _owner = app.Pointer.TooltipOwner();
  Text->SetText(text);

  const engine::UiRoot& root = *Object().Above<engine::UiRoot>();
  const float width = Text->Width + 2 * float(Border), height = Text->Height + float(Border);
  Background->Width = width;
  Background->Height = height;
  const Float2 pointer = root.ToSpace(*Object().Parent(), app.Input.Position());
  const float farLeft = -root.Width / 2, bottom = -root.Height / 2;
  // The inner maximum keeps the clamp's bounds in order when the tooltip is wider than the root;
  // it then starts at the left edge.
  const float left = std::clamp(pointer.X, farLeft, std::max(farLeft, farLeft + root.Width - width));
  float top = pointer.Y - PointerHeight - float(TooltipOffset);
  if (top - height < bottom) top = pointer.Y + float(TooltipOffset) + height;
  _place = {std::round(left + width / 2), std::round(top - height / 2)};
  ShowTransition();
}

void UIButtonEx::OnTooltip(bool shown) {
  if (!shown) return UITooltipEx::Hide();
  if (!TooltipKey.empty()) UITooltipEx::Show(Localization::Get(TooltipKey));
}

}  // namespace tessor
