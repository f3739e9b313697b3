#include "frontend/ui/panel/UiHelper.h"

#include "frontend/ui/PanelStage.h"
#include "frontend/ui/panel/LengthInputWidget.h"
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

TEST_F(UiHelperTest, DialogsWaitForTheAnswerToAnOpenQuestionAndReplaceTheirLike) {
  using Type = DialogParameters::DialogType;
  std::vector<std::string> answered;
  int shown = 0;
  for (const auto& [type, title] : {std::pair(Type::YesNoCancel, "Restore?"),
                                    {Type::Message, "Too old"},
                                    {Type::YesNoCancel, "Restore?"},
                                    {Type::Confirmation, "Leave?"},
                                    {Type::Confirmation, "Leave?"}}) {
    DialogParameters dialog;
    dialog.Type = type;
    dialog.DialogTitle = title;
    dialog.DialogConfirmAction = dialog.DialogCancelAction = [&, name = title + std::to_string(++shown)] {
      answered.push_back(name);
      Hub().HideDialog();
    };
    Hub().DisplayDialog(dialog);
  }
  for (Frames(); UiHelper::Covered(); Frames()) Hub().MessageBoxUI->OnCloseButtonClick();
  EXPECT_EQ(answered, (std::vector<std::string>{"Restore?3", "Too old2", "Leave?5"}));
}

TEST_F(UiHelperTest, TheSecondBackKeyLeavesThePlanner) {
  const auto asksToLeave = [this] { return LastCommand().find("Exit") != std::string::npos; };
  Hub().FullScreenBlockerEnabled = true;
  PressBack();  // the first press only clears FullScreenBlockerEnabled
  PressBack();
  EXPECT_FALSE(asksToLeave());
  PressBack();
  EXPECT_TRUE(asksToLeave()) << LastCommand();
}

TEST_F(UiHelperTest, EscapeFromAFieldIsNoBackKey) {
  InputField& field = *engine::SceneObject::Find("Wall height")->Get<InputField>();
  field.SetIsSelected(true);
  PressBack();
  EXPECT_FALSE(field.IsSelected());
  PressBack();
  EXPECT_EQ(LastCommand().find("Exit"), std::string::npos);
}

TEST_F(UiHelperTest, AsksForALengthOnce) {
  std::vector<Distance> told;
  LengthInputWidget& widget = Hub().ShowLengthInputWidget();
  widget.OnSubmitted.Add([&](const auto&, Distance length) { told.push_back(length); });
  for (const char* typed : {"1.5 m", "2 m"}) {
    Hub().ShowLengthInputWidget().Init({}, "120");
    _stage.Type(typed);
    _stage.Key(SDLK_RETURN);
    EXPECT_FALSE(UiHelper::Covered());
  }
  EXPECT_EQ(told, std::vector{Distance::FromCM(150)});
}

}  // namespace
}  // namespace tessor
