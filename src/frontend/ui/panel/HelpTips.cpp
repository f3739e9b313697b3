/*
 * Builds and drives three overlays of the work area: a hint that folds, an arrow that points into
 * the plan, and an offer to use a covering on all walls. Each Build makes an inactive object and
 * keeps the parts that later calls change. The arrow restarts its delayed fade whenever it gets a
 * new text. The offer checks the view model in each frame and ends itself, staying active until it
 * has slid out.
 */
#include "frontend/ui/panel/HelpTips.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "frontend/ui/kit/Kit.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

constexpr int TipWidth = 384, TipHeight = 40, TipPadding = 11, FromEdge = 12, Slide = 24;
constexpr double TimeForSecondClick = 0.3;  // seconds

}  // namespace

// A toggle value of false means unfolded, see the listener in Build. This doesn't activate the
// hint's object, which is left to the caller.
void HelpTipUI::SetTipData(const std::string& localizationKey) {
  _textLabel->SetKey(localizationKey);
  _toggle->Set(false);
}

HelpTipUI& HelpTipUI::Build(engine::SceneObject& workArea) {
  engine::SceneObject& object =
      Kit::Add(workArea, "HelpTip", {.Top = FromEdge, .Width = TipWidth, .Height = TipHeight}).Object();
  object.SetActive(false);
  HelpTipUI& tip = object.Add<HelpTipUI>();
  const Place all = Place::Whole();
  engine::SceneObject& unfolded = Kit::Add(object, "Unfolded", all).Object();
  engine::Sprite& plate = Kit::Plate(unfolded, "Solid", all, Look::Text);
  // The right margin equals the width of the square that folds the hint, so long lines wrap before
  // they reach the cross.
  engine::Label& text =
      Kit::Text(unfolded, {}, {.Left = 16, .Right = TipHeight, .Top = TipPadding},
                {.Size = 13, .Colour = Look::White, .Align = engine::TextAlign::Centre, .Fit = engine::TextFit::Wrap});
  plate.Bottom = {&text.Object(), 0, -TipPadding};  // the plate grows with the lines of the text
  plate.Follow = text.Follow = engine::Following::EveryFrame;
  tip._textLabel = &text;
  // The cross has no click handler of its own: it lies in the middle of the folding square built
  // below (11 + 18 + 11 = 40), whose toggle takes the click.
  engine::Sprite& cross =
      Kit::Icon(unfolded, "Cross", {.Right = 11, .Top = 11, .Width = 18, .Height = 18}, Look::White);

  const Place end{.Right = 0, .Top = 0, .Width = TipHeight, .Height = TipHeight};
  engine::SceneObject& folding = Kit::Add(object, "Fold", end).Object();
  folding.Get<engine::Widget>()->TakesPointer = true;
  engine::Sprite& folded = Kit::Plate(folding, "Solid", all, Look::Text);
  Kit::Icon(folded.Object(), "Question", {}, Look::White);
  engine::Toggle& toggle = folding.Add<engine::Toggle>();
  toggle.Mark = &folded;
  // The text part and the toggle are siblings, so hiding the text leaves the toggle in place to
  // unfold it again.
  toggle.Changed.Add([&toggle, &unfolded] { unfolded.SetActive(!toggle.Value()); });
  cross.Depth = 1;
  tip._toggle = &toggle;
  return tip;
}

void DragAndDropHelpArrow::AskForRoom(bool asks) {
  if (!asks) {
    // Only an arrow that shows the advice about rooms is taken away; one placed by PointFrom has
    // cleared the flag and stays.
    if (std::exchange(_asksForRoom, false)) Object().SetActive(false);
  } else if (!Object().Active()) {
    _asksForRoom = true;
    Object().Position.Y = 0;
    Show(FirstStep);
  }
}

void DragAndDropHelpArrow::PointFrom(const engine::Widget& tile, const std::string& localizationKey) {
  // The arrow now belongs to this advice, so a later AskForRoom(false) must not hide it.
  _asksForRoom = false;
  const engine::SceneObject& workArea = *Object().Parent();
  // Y counts from the middle of the work area. With a work area 800 high and the arrow's 56, reach
  // is (800 - 56) / 2 = 372, so a tile centred at 390 gives 372 and the arrow stays inside.
  const float reach = (workArea.Get<engine::Widget>()->Height - Object().Get<engine::Widget>()->Height) / 2;
  Object().Position.Y = std::round(std::clamp(tile.RectIn(workArea).Centre().Y, -reach, reach));
  Show(localizationKey);
}

void DragAndDropHelpArrow::Show(const std::string& localizationKey) {
  _text->SetKey(localizationKey);
  Object().SetActive(true);
  // A fade still waiting from an earlier call would otherwise start the tween in the middle of the
  // new wait.
  StopRoutines();
  Run(FadeIn());
}

// The arrow waits before it fades in, so that it doesn't flash up between the two clicks of a double click.
Routine DragAndDropHelpArrow::FadeIn() {
  // The tween goes back to its start before the wait; an arrow that was already visible would
  // otherwise stay so until the fade begins.
  _fade->Reset();
  co_await Wait::Seconds(TimeForSecondClick);
  _fade->Play();
}

DragAndDropHelpArrow& DragAndDropHelpArrow::Build(engine::SceneObject& workArea) {
  constexpr int ArrowWidth = 120, Height = 56, TextWidth = 216;
  const Place place{.Left = 24, .Width = ArrowWidth + TextWidth, .Height = Height};
  engine::SceneObject& object = Kit::Add(workArea, "DragAndDropHelpArrow", place).Object();
  object.SetActive(false);
  DragAndDropHelpArrow& arrow = object.Add<DragAndDropHelpArrow>();
  Kit::Plate(object, "DragArrow", {.Left = 0, .Width = ArrowWidth, .Height = Height}, Look::Accent);
  engine::Sprite& plate = Kit::Plate(object, "Round", {.Right = 0, .Width = TextWidth, .Height = Height}, Look::Accent);
  arrow._text = &Kit::Text(plate.Object(), FirstStep, {.Left = 12, .Right = 12, .Top = 4, .Bottom = 4},
                           {.Colour = Look::White, .Align = engine::TextAlign::Centre});
  arrow._fade = &object.Add<engine::Tween>();
  arrow._fade->Kind = engine::TweenKind::Alpha;
  arrow._fade->To = {1, 0, 0, 0};
  return arrow;
}

void ApplyToAllWallsTip::Show() {
  _isOffered = true;
  Object().SetActive(true);
  // A Hide that is still sliding out has left a listener that deactivates the tip, which would now
  // fire at the end of the slide in.
  _slide->Finished.Clear();
  _slide->Play();
}

void ApplyToAllWallsTip::Hide() {
  // Ending the offer at once makes a second Hide do nothing, so the slide out isn't started again.
  if (!std::exchange(_isOffered, false)) return;
  _slide->Finished.Clear();
  _slide->Finished.Add([this] { Object().SetActive(false); });
  _slide->Play(false);
}

void ApplyToAllWallsTip::OnFrame() {
  if (!_isOffered) return;
  const MiscProperties& properties = Proxy().Properties.MiscProperties;
  // Only the card is hidden while the covering can't be applied. The offer itself goes on, so the
  // card comes back as soon as CanApplyToAllWalls is true again.
  if (properties.HasCoveringForAllWalls())
    _card->SetActive(properties.CanApplyToAllWalls());
  else
    Hide();
}

void ApplyToAllWallsTip::Accept() {
  if (!_isOffered) return;  // ignores a click while the tip slides out
  // The offer ends before the action runs, so that if the action leads to a new Show, this Hide
  // doesn't take that offer away.
  Hide();
  Proxy().Actions.Misc.ApplyToAllWallsYesButtonClick();
}

ApplyToAllWallsTip& ApplyToAllWallsTip::Build(engine::SceneObject& workArea) {
  engine::Widget& frame =
      Kit::Add(workArea, "ApplyToAllWallsTip", {.Bottom = FromEdge, .Width = TipWidth, .Height = TipHeight});
  frame.Depth = 1;  // in front of the small overview plan, which the user can enlarge to reach this far
  engine::SceneObject& object = frame.Object();
  object.SetActive(false);
  ApplyToAllWallsTip& tip = object.Add<ApplyToAllWallsTip>();
  engine::Sprite& plate = Kit::Plate(object, "Solid", Place::Whole(), Look::Accent);
  plate.TakesPointer = true;
  engine::SceneObject& card = plate.Object();
  tip._card = &card;
  // The right margin of 96 clears the button, which takes up 6 + 80 = 86.
  Kit::Text(card, "Use this on all walls?", {.Left = 16, .Right = 96, .Top = 4, .Bottom = 4},
            {.Size = 13, .Colour = Look::White});
  Kit::TextButton(card, "Yes", Kit::ButtonKind::Plain, {.Right = 6, .Top = 6, .Width = 80, .Height = 28},
                  [&tip] { tip.Accept(); });
  tip._slide = &object.Add<engine::Tween>();
  tip._slide->Kind = engine::TweenKind::Offsets;
  // The offset runs from 12 to 12 + 24 = 36 when the tip is shown, and back again when Hide plays
  // the tween in reverse.
  tip._slide->From = {0, 0, FromEdge, 0};
  tip._slide->To = {0, 0, FromEdge + Slide, 0};
  return tip;
}

}  // namespace tessor
