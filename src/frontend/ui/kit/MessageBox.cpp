/*
 * Runs one reusable dialog for questions and messages, and a small progress window. Each public
 * Display method first calls the private Display, which clears the three choices, fits the card to
 * its text and starts a short wait; then it calls Offer for the choices it needs, cancel first and
 * confirm last, because a button's place depends on those already shown. The wait ends by setting
 * _takesAnswers. From then on OnFrame reacts to keys, while clicks are let through by _takesClick,
 * which OnInput sets at a press.
 */
#include "frontend/ui/kit/MessageBox.h"

#include <algorithm>
#include <utility>

#include "engine/App.h"
#include "frontend/ui/kit/Kit.h"

namespace tessor {
namespace {

constexpr int ButtonWidth = 100, Margin = 24, SymbolSize = 40, BoxDepth = 80, LoadingDepth = 70;
constexpr int BoxWidth = 420, LowestBox = 200;
// The buttons reach 20 + 36 = 56 units up from the card's bottom, so 68 keeps 12 units free
// between them and the text.
constexpr int AboveText = 56, BelowText = 68;  // at least
constexpr double TimeToNotice = 0.3;           // seconds; what is pressed sooner was meant for what was there before

// Takes a copy of the action, because that may display the next dialog and so replace the choice's.
void Answer(const MessageBox::Action action) {
  if (action) action();
}

}  // namespace

void MessageBox::Display(const std::string& title, const std::string& content, bool isQuestion, bool destroys) {
  // Clears what the previous dialog left. Offer counts active buttons, so one that stayed active
  // would push the new ones to the left.
  for (Choice* choice : {&_confirm, &_decline, &_cancel}) {
    choice->Run = {};
    choice->Button->Object().SetActive(false);
  }
  _destroys = destroys;
  Kit::Paint(*_confirm.Button, destroys ? Kit::ButtonKind::Danger : Kit::ButtonKind::Primary);
  _title->SetText(title);
  _content->SetText(content);
  _icon->Object().SetActive(isQuestion);
  _content->Left.Offset = isQuestion ? Margin + SymbolSize + 16 : Margin;
  Object().SetActive(true);
  // The label wraps, so its printed height depends on its width, which the new left offset may
  // have changed. Measuring before this call would use the old width.
  _content->ApplyAnchors();
  // Text up to 76 units tall fits the lowest box, as 56 + 76 + 68 = 200; a text of 100 units gives
  // a card of 224.
  _card->Height = std::max(float(LowestBox), AboveText + _content->PrintedSize().Y + BelowText);
  _card->Object().Broadcast("UpdateAnchors");
  // A wait left from the previous dialog would set _takesAnswers too early for the new text, so it
  // is stopped first.
  StopRoutines();
  Run(TakeAnswersWhenRead());
}

Routine MessageBox::TakeAnswersWhenRead() {
  _takesAnswers = _takesClick = false;
  co_await Wait::Drawn();
  co_await Wait::Seconds(TimeToNotice);
  _takesAnswers = true;
}

// A click counts by its press, however late it is let go.
void MessageBox::OnInput() {
  using engine::PointerEvent;
  for (const engine::InputEvent& event : engine::App::Current().Input.Events()) {
    const auto* pointer = std::get_if<PointerEvent>(&event);
    // Keeps the state at the press for the click that may follow. A press during the wait stores
    // false, so letting go after the wait does nothing.
    if (pointer && pointer->What == PointerEvent::Kind::Press) _takesClick = _takesAnswers;
  }
}

// The keys are read here and not in OnInput: a field that the answer gives the focus to would get the same key
// otherwise.
void MessageBox::OnFrame() {
  if (!_takesAnswers) return;
  const engine::InputState& input = engine::App::Current().Input;
  if (input.WentDown(SDLK_ESCAPE)) return OnCloseButtonClick();
  const bool confirms = input.WentDown(SDLK_RETURN) || input.WentDown(SDLK_KP_ENTER);
  if (confirms && !_destroys) Answer(_confirm.Run);
}

// Buttons are placed from right to left, so the choice offered last is the leftmost.
void MessageBox::Offer(Choice& choice, const std::string& text, Action action) {
  // Stored even when there will be no button, since the cross and Escape run the cancel choice's
  // action without one.
  choice.Run = std::move(action);
  if (text.empty()) return;
  // The choice's own button is still inactive and isn't counted. With two others shown, right is
  // 24 + 2 * (100 + 8) = 240; the offset is negative because it runs inwards from the right edge.
  int right = Margin;
  for (const Choice* other : {&_confirm, &_decline, &_cancel}) {
    if (other->Button->Object().Active()) right += ButtonWidth + Look::Gap;
  }
  engine::SceneObject& button = choice.Button->Object();
  button.Get<engine::Widget>()->Right.Offset = -right;
  button.SetActive(true);
  button.Below<engine::Label>().front()->SetText(text);
}

void MessageBox::DisplayMessage(const std::string& title, const std::string& content, Action closeAction,
                                const std::string& closeText) {
  Display(title, content, false);
  // Copies the action, which the next line moves away, so the two calls can't change places.
  Offer(_cancel, {}, closeAction);  // for the cross in the corner
  Offer(_confirm, closeText, std::move(closeAction));
}

void MessageBox::DisplayConfirmationDialog(const std::string& title, const std::string& content, Action confirmAction,
                                           Action cancelAction, const std::string& confirmText,
                                           const std::string& cancelText, bool destroys) {
  Display(title, content, true, destroys);
  Offer(_cancel, cancelText, std::move(cancelAction));
  Offer(_confirm, confirmText, std::move(confirmAction));
}

void MessageBox::DisplayYesNoCancelDialog(const std::string& title, const std::string& content, Action yesAction,
                                          Action noAction, Action cancelAction, const std::string& yesText,
                                          const std::string& noText, const std::string& cancelText) {
  Display(title, content, true);
  Offer(_cancel, cancelText, std::move(cancelAction));
  Offer(_decline, noText, std::move(noAction));
  Offer(_confirm, yesText, std::move(yesAction));
}

void MessageBox::HideDialog() { Object().SetActive(false); }

void MessageBox::OnCloseButtonClick() { Answer(_cancel.Run); }

void MessageBox::AddChoice(Choice& choice, engine::Button& button) {
  choice.Button = &button;
  // Connected once, when the dialog is built. Run is looked up at each click, so Offer can change
  // the action without touching the connection.
  button.Clicked.Add([this, &choice] {
    if (_takesClick) Answer(choice.Run);
  });
}

MessageBox& MessageBox::Build(engine::SceneObject& parent) {
  engine::SceneObject& object = parent.AddChild("MessageBoxUI", {}, false);
  MessageBox& box = object.Add<MessageBox>();
  object.Add<engine::Widget>().Depth = BoxDepth;
  engine::SceneObject& card = Kit::Card(object, "Card", {BoxWidth, LowestBox}, {}, [&box] {
    if (box._takesClick) box.OnCloseButtonClick();
  });
  box._card = card.Get<engine::Widget>();
  box._title = card.Get<CardTitle>()->Text;
  box._icon = &Kit::Plate(card, "Round", {.Left = Margin, .Top = 68, .Width = SymbolSize, .Height = SymbolSize},
                          Look::AccentPale);
  Kit::Icon(box._icon->Object(), "Question", {}, Look::Accent);
  box._content = &Kit::Text(card, {}, {.Left = Margin, .Right = Margin}, {.Fit = engine::TextFit::Wrap});
  box._content->Object().Position.Y = (BelowText - AboveText) / 2.0f;
  const auto addChoice = [&](Choice& choice, const char* name, Kit::ButtonKind kind) {
    const Place place{.Right = Margin, .Bottom = 20, .Width = ButtonWidth, .Height = 36};
    box.AddChoice(choice, Kit::TextButton(card, name, kind, place, {}));
  };
  addChoice(box._confirm, "Confirm", Kit::ButtonKind::Primary);
  addChoice(box._decline, "Decline", Kit::ButtonKind::Plain);
  addChoice(box._cancel, "Cancel", Kit::ButtonKind::Plain);
  return box;
}

void LoadingWindow::SetLocalizedText(const std::string& textLocalizationKey) { _label->SetKey(textLocalizationKey); }
void LoadingWindow::SetProgress(float value) { _progressBar->Set(value); }

LoadingWindow& LoadingWindow::Build(engine::SceneObject& parent) {
  engine::SceneObject& object = parent.AddChild("LoadingUI", {}, false);
  LoadingWindow& window = object.Add<LoadingWindow>();
  object.Add<engine::Widget>().Depth = LoadingDepth;
  // Without a close action the card gets no cross, so the user can't dismiss the window.
  engine::SceneObject& card = Kit::Card(object, "Card", {320, 96}, {}, {});
  window._label = &Kit::Text(card, {}, {.Left = Margin, .Right = Margin, .Top = 20, .Height = 24});
  window._progressBar = &Kit::ProgressBar(card, {.Left = Margin, .Right = Margin, .Bottom = 28, .Height = 8});
  return window;
}

}  // namespace tessor
