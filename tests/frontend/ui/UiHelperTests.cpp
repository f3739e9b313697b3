/*
 * Drives the interface hub over a live planner. A dialog put into the UI state covers the screen
 * after a frame, until its confirm action takes it out again.
 */
#include "frontend/ui/UiHelper.h"

#include "frontend/ui/PanelStage.h"
#include "viewmodel/DialogParameters.h"

namespace tessor {
namespace {

class UiHelperTest : public PanelStage {
 protected:
  UiHelper& Hub() { return UiHelper::Instance(); }
  void PressBack() {
    _stage.Key(SDLK_ESCAPE);
    Frames(10);
  }
};

TEST_F(UiHelperTest, ShowsTheDialogsOfThePlanner) {
  std::string answer;
  DialogParameters dialog;
  dialog.Type = DialogParameters::DialogType::Confirmation;
  dialog.DialogTitle = "Sure?";
  dialog.DialogConfirmAction = [&] {
    answer = "yes";
    State().HideDialog();
  };
  State().DisplayDialog(dialog);
  Frames();
  EXPECT_TRUE(UiHelper::Covered());
  _stage.Click(*engine::SceneObject::Find("Confirm"));
  EXPECT_EQ(answer, "yes");
  EXPECT_FALSE(UiHelper::Covered());
}

TEST_F(UiHelperTest, TheSecondBackKeyLeavesThePlanner) {
  const auto asksToLeave = [this] { return LastCommand().find("Exit") != std::string::npos; };
  Hub().FullScreenBlockerEnabled = true;
  PressBack();  // it only uncovers the screen
  // With the blocker gone this press still leaves nothing but a warning at most; only the next one
  // sends a command with Exit in its text.
  PressBack();
  EXPECT_FALSE(asksToLeave());
  PressBack();
  EXPECT_TRUE(asksToLeave()) << LastCommand();
}

}  // namespace
}  // namespace tessor
