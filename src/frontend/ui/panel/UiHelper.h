#pragma once
#include <optional>
#include <string>

#include "engine/ui/TextInput.h"
#include "frontend/ui/kit/MessageBox.h"
#include "frontend/ui/panel/Panel.h"

namespace tessor {

class DragAndDropHelpArrow;
class LengthInputWidget;
struct DialogParameters;

// The hub of the panels: the way to the view model, the dialog box, the loading window, and the key that goes back.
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

  static UiHelper& Instance();            // of the present scene; an InvalidOperationError when it has none
  void InitializeHelper(UiProxy& proxy);  // by the front end, before any panel is shown
  UiProxy& Proxy() const;

  void DisplayDialog(const DialogParameters& parameters);
  void HideDialog();
  void DisplayLoadingWindow(const std::string& text);  // a key
  void HideLoadingWindow();
  void ReportLoadingProgress(float progress);  // 0 to 1
  void MainUIVisibilityChanged(bool visible);
  LengthInputWidget& ShowLengthInputWidget();
  void HideOverlayHelpElements();
  static bool Covered();          // a dialog lies over the planner, which then gets no keys
  static bool WidgetTakesKeys();  // a text field that has the focus, or an open drop-down list

  void OnInput() override;

 private:
  Routine HandleEscape();

  UiProxy* _proxy = nullptr;
  engine::Alive<engine::TextInput> _focusedInput;  // when the loading window opened
  bool _escapeKeyHandled = false;
  std::optional<double> _unhandledEscapeHitTime;
};

}  // namespace tessor
