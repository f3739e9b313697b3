#include "frontend/ui/panel/UiHelper.h"

#include <algorithm>

#include "engine/App.h"
#include "engine/ui/TextInput.h"
#include "frontend/ui/kit/Kit.h"
#include "frontend/ui/kit/PopupList.h"
#include "frontend/ui/panel/HelpTips.h"
#include "frontend/ui/panel/LengthInputWidget.h"
#include "model/text/Localization.h"
#include "plugins/AndroidNativeInterface.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

constexpr double EscapeDelay = 0.1, TimeToExit = 2;  // seconds

bool ReadAlike(const DialogParameters& a, const DialogParameters& b) {
  return a.DialogTitle == b.DialogTitle && a.DialogText == b.DialogText;
}

bool IsBackPressed() {
  const engine::InputState& input = engine::App::Current().Input;
  return input.WentDown(SDLK_ESCAPE) || input.WentDown(SDLK_AC_BACK);
}

}  // namespace

UiHelper& Panel::Hub() const { return UiHelper::Instance(); }
UiProxy& Panel::Proxy() const { return Hub().Proxy(); }

DialogParameters Panel::MakeQuestion(const std::string& title, const std::string& text,
                                     std::function<void()> confirmed) {
  DialogParameters question;
  question.Type = DialogParameters::DialogType::Confirmation;
  question.DialogTitle = Localization::Get(title);
  question.DialogText = Localization::Get(text);
  question.DialogConfirmButtonText = Localization::Get("UI_MESSAGEBOX_BUTTON_YES");
  question.DialogCancelButtonText = Localization::Get("UI_MESSAGEBOX_BUTTON_NO");
  question.DialogConfirmAction = WhileAlive([this, confirmed = std::move(confirmed)] {
    Hub().HideDialog();
    confirmed();
  });
  question.DialogCancelAction = WhileAlive([this] { Hub().HideDialog(); });
  return question;
}

UiHelper& UiHelper::Instance() {
  static engine::Alive<UiHelper> helper;  // cached: panels ask in every frame, and FindFirst visits every object
  if (!helper) helper = engine::SceneObject::FindFirst<UiHelper>();
  if (!helper) throw InvalidOperationError("The scene has no hub for its panels.");
  return *helper;
}

UiProxy& UiHelper::Proxy() const {
  if (!_proxy) throw InvalidOperationError("The panels have no view model yet.");
  return *_proxy;
}

void UiHelper::InitializeHelper(UiProxy& proxy) {
  _proxy = &proxy;
  MiscEvents& events = proxy.WeakEvents.Misc;
  On(events.MainUiVisibilityChangedEvent, [this](bool visible) { MainUIVisibilityChanged(visible); });
  On(events.RequestDialogDisplayEvent, [this](const DialogParameters& parameters) { DisplayDialog(parameters); });
  On(events.RequestHideDialogEvent, [this] { HideDialog(); });
  On(events.RequestLoadingBannerDisplayEvent, [this](const std::string& text) { DisplayLoadingWindow(text); });
  On(events.RequestLoadingBannerHideEvent, [this] { HideLoadingWindow(); });
  On(events.EscapeKeyHandledInCore, [this] {
    if (IsBackPressed()) EscapeIsHandled();  // the front end also sends an Escape that nobody has pressed
  });
  On(events.ExitApplication, [] { engine::App::Current().Quit(); });
}

int UiHelper::DisplayDialog(const DialogParameters& parameters) {
  const Dialog dialog{parameters, ++_dialogs};
  if (dialog.IsForClosing) {
    // The window is raised so that the question is seen: it may have been closed from the task bar while minimised.
    AndroidNativeInterface::Instance().PopAppToFront();
    // The answer to an open question may start to save the project. This one would then offer to break that off.
    if (_openQuestion) return dialog.Number;
  }
  const auto waiting =
      std::ranges::find_if(_waitingDialogs, [&](const auto& other) { return ReadAlike(other, dialog); });
  if (!_openQuestion || ReadAlike(*_openQuestion, dialog))
    Show(dialog);
  else if (waiting == _waitingDialogs.end())
    _waitingDialogs.push_back(dialog);
  else
    *waiting = dialog;
  return dialog.Number;
}

void UiHelper::WithdrawDialog(int number) {
  std::erase_if(_waitingDialogs, [&](const Dialog& waiting) { return waiting.Number == number; });
  if (_openQuestion && _openQuestion->Number == number) HideDialog();
}

// A queued dialog is shown here and not in HideDialog, because the callback that hides a question may go on to ask a
// follow-up question, which must come first.
void UiHelper::OnFrame() {
  if (_waitingDialogs.empty() || MessageBoxUI->Object().Active()) return;
  Show(_waitingDialogs.front());
  _waitingDialogs.pop_front();
}

void UiHelper::Show(const Dialog& dialog) {
  if (dialog.Type != DialogParameters::DialogType::Message) _openQuestion = dialog;
  FullScreenBlockerEnabled = true;
  if (engine::TextInput* typing = engine::TextInput::Typing()) typing->SetFocused(false);
  switch (dialog.Type) {
    case DialogParameters::DialogType::Message:
      return MessageBoxUI->DisplayMessage(dialog.DialogTitle, dialog.DialogText, dialog.DialogConfirmAction,
                                          Localization::Get("UI_MESSAGEBOX_BUTTON_CLOSE"));
    case DialogParameters::DialogType::Confirmation:
      return MessageBoxUI->DisplayConfirmationDialog(dialog.DialogTitle, dialog.DialogText, dialog.DialogConfirmAction,
                                                     dialog.DialogCancelAction, dialog.DialogConfirmButtonText,
                                                     dialog.DialogCancelButtonText, dialog.Destroys);
    case DialogParameters::DialogType::YesNoCancel:
      return MessageBoxUI->DisplayYesNoCancelDialog(dialog.DialogTitle, dialog.DialogText, dialog.DialogConfirmAction,
                                                    dialog.DialogNoAction, dialog.DialogCancelAction,
                                                    dialog.DialogConfirmButtonText, dialog.DialogNoButtonText,
                                                    dialog.DialogCancelButtonText);
  }
}

void UiHelper::HideDialog() {
  _openQuestion.reset();
  MessageBoxUI->HideDialog();
}

void UiHelper::DisplayLoadingWindow(const std::string& text) {
  LoadingUI->Object().SetActive(true);
  LoadingUI->SetLocalizedText(text);
  LoadingUI->SetProgress(0);
  _focusedInput = engine::TextInput::Typing();
  if (_focusedInput) _focusedInput->SetFocused(false);
}

void UiHelper::HideLoadingWindow() {
  LoadingUI->Object().SetActive(false);
  if (_focusedInput) _focusedInput->SetFocused(true);
}

void UiHelper::ReportLoadingProgress(float progress) { LoadingUI->SetProgress(progress); }
void UiHelper::MainUIVisibilityChanged(bool visible) { MainUI->SetActive(visible); }

LengthInputWidget& UiHelper::ShowLengthInputWidget() {
  LengthInputWidgetObject->Object().SetActive(true);
  return *LengthInputWidgetObject;
}

void UiHelper::HideOverlayHelpElements() const {
  if (DragAndDropHelpArrow) DragAndDropHelpArrow->Object().SetActive(false);
}

bool UiHelper::Covered() { return Backdrop::AnyShown(); }

bool UiHelper::WidgetTakesKeys() { return engine::TextInput::Typing() || UIPopupListWithScrollView::Opened(); }

// An Escape that only leaves a text field or closes a drop-down list doesn't count towards exiting the planner.
void UiHelper::OnInput() {
  const engine::InputState& input = engine::App::Current().Input;
  if ((input.WentDown(SDLK_ESCAPE) && !WidgetTakesKeys()) || input.WentDown(SDLK_AC_BACK)) Run(HandleEscape(Covered()));
}

// A second unhandled Escape within TimeToExit closes the planner, as the window's own button does. The view model gets
// the same key, and has EscapeDelay to report that it has handled it. An Escape over a dialog, which it may have
// closed by then, doesn't count: whoever presses it wants to leave the dialog.
Routine UiHelper::HandleEscape(bool isOverDialog) {
  co_await Wait::Seconds(EscapeDelay);
  if (_escapeKeyHandled || FullScreenBlockerEnabled || isOverDialog || Covered()) {
    _escapeKeyHandled = FullScreenBlockerEnabled = false;
    co_return;
  }
  const double now = engine::App::Current().Time();
  if (_unhandledEscapeHitTime && now - *_unhandledEscapeHitTime <= TimeToExit) {
    engine::App::Current().Close();
    co_return;
  }
  _unhandledEscapeHitTime = now;
  AndroidNativeInterface::Instance().ShowToast(Localization::Get("UI_HELPTIP_TAB_AGAIN_TO_EXIT"), true);
}

}  // namespace tessor
