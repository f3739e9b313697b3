#pragma once
#include <deque>
#include <optional>
#include <string>

#include "engine/ui/TextInput.h"
#include "frontend/ui/kit/MessageBox.h"
#include "frontend/ui/panel/Panel.h"
#include "viewmodel/DialogParameters.h"

namespace tessor {

class DragAndDropHelpArrow;
class LengthInputWidget;

// The hub that all panels share: it gives access to the view model, owns the message box and the loading window, and
// handles the Escape or back key.
class UiHelper : public Panel {
 public:
  // Set by the scene
  engine::Alive<engine::SceneObject> MainCamera, MainUI;
  engine::Alive<tessor::DragAndDropHelpArrow> DragAndDropHelpArrow;
  engine::Alive<LengthInputWidget> LengthInputWidgetObject;
  engine::Alive<MessageBox> MessageBoxUI;
  engine::Alive<LoadingWindow> LoadingUI;

  // Set while something covers the screen; the next press of the back key only clears it.
  bool FullScreenBlockerEnabled = false;

  static UiHelper& Instance();            // the current scene's; throws an InvalidOperationError if it has none
  void InitializeHelper(UiProxy& proxy);  // the front end calls this before any panel is shown
  UiProxy& Proxy() const;

  // While a question is open, the new dialog is queued. It replaces one with the same title and text, which belongs to
  // something that the user has wanted before. A question for closing the planner is left out instead. Returns the
  // number by which WithdrawDialog knows the dialog.
  int DisplayDialog(const DialogParameters& parameters);
  void HideDialog();
  void WithdrawDialog(int number);                     // hides it, or removes it from the queue
  void DisplayLoadingWindow(const std::string& text);  // `text` is a localization key
  void HideLoadingWindow();
  void MainUIVisibilityChanged(bool visible);
  void HideOverlayHelpElements() const;
  static bool Covered();          // whether a modal dialog is open; the planner then gets no keys
  static bool WidgetTakesKeys();  // whether a text field has the focus or a drop-down list is open

  void EscapeIsHandled() { _escapeKeyHandled = true; }  // the pressed Escape doesn't count towards exiting

  void OnInput() override;
  void OnFrame() override;

  // Not used by the planner:
  void ReportLoadingProgress(float progress);  // 0 to 1
  LengthInputWidget& ShowLengthInputWidget();

 private:
  struct Dialog : DialogParameters {
    int Number;
  };
  void Show(const Dialog& dialog);
  Routine HandleEscape(bool isOverDialog);

  UiProxy* _proxy = nullptr;
  engine::Alive<engine::TextInput> _focusedInput;  // gets the focus back when the loading window closes
  std::optional<Dialog> _openQuestion;
  std::deque<Dialog> _waitingDialogs;
  int _dialogs = 0;  // how many were displayed or queued
  bool _escapeKeyHandled = false;
  std::optional<double> _unhandledEscapeHitTime;
};

}  // namespace tessor
