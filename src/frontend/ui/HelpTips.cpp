/*
 * Builds two cards that hang from the top of the work area: a help text that folds up into a
 * question mark, and an offer to use something on all walls. Both are built inactive. The first
 * keeps its folded state in a toggle, whose change handler shows or hides the text. The second
 * slides down past the first, and goes inactive only when its slide back has finished.
 */
#include "frontend/ui/HelpTips.h"

#include "frontend/ui/Kit.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

// Pitch is TipHeight plus a gap of 12: the first card covers 12 to 52 from the top, and the second
// comes to rest at 12 + 52 = 64.
constexpr int TipWidth = 400, TipHeight = 40, FromTop = 12, Pitch = 52;

}  // namespace

void HelpTipUI::SetTipData(const std::string& localizationKey) {
  _textLabel->SetKey(localizationKey);
  _toggle->Set(false);
}

HelpTipUI& HelpTipUI::Build(engine::SceneObject& workArea) {
  engine::SceneObject& object =
      Kit::Add(workArea, "HelpTip", {.Top = FromTop, .Width = TipWidth, .Height = TipHeight}).Object();
  object.SetActive(false);
  HelpTipUI& tip = object.Add<HelpTipUI>();
  const Place all{.Left = 0, .Right = 0, .Top = 0, .Bottom = 0};
  engine::SceneObject& unfolded = Kit::Plate(object, "Solid", all, Look::Text).Object();
  tip._textLabel = &Kit::Text(unfolded, {}, {.Left = 16, .Right = TipHeight, .Top = 4, .Bottom = 4},
                              {.Size = 13, .Colour = Look::White, .Align = engine::TextAlign::Centre});
  // The cross has no click handler of its own. It sits in the middle of the toggle's 40 by 40
  // corner, (40 - 18) / 2 = 11 from the edges, and the toggle takes the click.
  engine::Sprite& cross =
      Kit::Icon(unfolded, "Cross", {.Right = 11, .Top = 11, .Width = 18, .Height = 18}, Look::White);

  const Place end{.Right = 0, .Top = 0, .Width = TipHeight, .Height = TipHeight};
  engine::SceneObject& folding = Kit::Add(object, "Fold", end).Object();
  folding.Get<engine::Widget>()->TakesPointer = true;
  engine::Sprite& folded = Kit::Plate(folding, "Solid", all, Look::Text);
  Kit::Icon(folded.Object(), "Question", {}, Look::White);
  engine::Toggle& toggle = folding.Add<engine::Toggle>();
  toggle.Mark = &folded;
  toggle.Changed.Add([&toggle, &unfolded] { unfolded.SetActive(!toggle.Value()); });
  cross.Depth = 1;
  tip._toggle = &toggle;
  return tip;
}

void ApplyToAllWallsTip::Show() {
  Object().SetActive(true);
  // A Hide that is still sliding has left a handler that deactivates the card. Unless it is
  // removed, it would run at the end of this slide.
  _slide->Finished.Clear();
  _slide->Play();
}

void ApplyToAllWallsTip::Hide() {
  if (!Object().Active()) return;
  _slide->Finished.Clear();
  _slide->Finished.Add([this] { Object().SetActive(false); });
  _slide->Play(false);
}

ApplyToAllWallsTip& ApplyToAllWallsTip::Build(engine::SceneObject& workArea) {
  engine::Sprite& card =
      Kit::Plate(workArea, "Solid", {.Top = FromTop, .Width = TipWidth, .Height = TipHeight}, Look::Accent);
  engine::SceneObject& object = card.Object();
  object.Name = "ApplyToAllWallsTip";
  object.SetActive(false);
  ApplyToAllWallsTip& tip = object.Add<ApplyToAllWallsTip>();
  Kit::Text(object, "Use this on all walls?", {.Left = 16, .Right = 96, .Top = 4, .Bottom = 4},
            {.Size = 13, .Colour = Look::White});
  Kit::TextButton(object, "Yes", Kit::ButtonKind::Plain, {.Right = 6, .Top = 6, .Width = 80, .Height = 28}, [&tip] {
    tip.Proxy().Actions.Misc.ApplyToAllWallsYesButtonClick();
    tip.Hide();
  });
  tip._slide = &object.Add<engine::Tween>();
  tip._slide->Kind = engine::TweenKind::Offsets;
  tip._slide->From = {0, 0, 0, -FromTop};
  tip._slide->To = {0, 0, 0, -FromTop - Pitch};
  return tip;
}

}  // namespace tessor
