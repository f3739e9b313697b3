/*
 * Checks the hub that shows the planner's dialogs, queues them, and decides what the back key
 * does. Dialogs are sent through the planner's state or straight to the hub, and UiHelper::Covered
 * tells whether something still lies over the planner. For the back key, a watching component
 * counts the requests to close. Leaving takes two presses in a row that nothing else has used up,
 * so the tests press once more than the key's other user needs and expect no request.
 */
#include "frontend/ui/panel/UiHelper.h"

#include "engine/ICloseListener.h"
#include "frontend/ui/PanelStage.h"
#include "frontend/ui/dialogs/GenericAttachmentsUI.h"
#include "frontend/ui/panel/LengthInputWidget.h"
#include "frontend/ui/sidebrowser/Sidebrowser.h"
#include "viewmodel/DialogParameters.h"

namespace tessor {
namespace {

// Counts requests to close without closing anything, so a test can go on after one.
struct CloseWatch : engine::Component, engine::ICloseListener {
  void OnCloseRequested() override { ++Asked; }
  int Asked = 0;
};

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
    // The action has to hide the dialog itself; the planner stays covered until it does.
    State().HideDialog();
  };
  State().DisplayDialog(dialog);
  Frames();
  EXPECT_TRUE(UiHelper::Covered());
  Click(Hub().MessageBoxUI->Object(), "Confirm");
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
    // The name is built when the lambda is made, so it keeps its number while shown goes on
    // counting. Both actions are set because the close button has to answer every type of dialog.
    dialog.DialogConfirmAction = dialog.DialogCancelAction = [&, name = title + std::to_string(++shown)] {
      answered.push_back(name);
      Hub().HideDialog();
    };
    Hub().DisplayDialog(dialog);
  }
  // Closing one dialog brings up the next, so this runs until the queue is empty. The third dialog
  // replaces the first in its place and the fifth replaces the fourth, which leaves 3, 2 and 5.
  for (Frames(); UiHelper::Covered(); Frames()) Hub().MessageBoxUI->OnCloseButtonClick();
  EXPECT_EQ(answered, (std::vector<std::string>{"Restore?3", "Too old2", "Leave?5"}));
}

TEST_F(UiHelperTest, TheSecondBackKeyLeavesThePlanner) {
  const CloseWatch& watch = _root->Add<CloseWatch>();
  Hub().FullScreenBlockerEnabled = true;
  PressBack();  // the first press only clears FullScreenBlockerEnabled
  PressBack();
  EXPECT_EQ(watch.Asked, 0);
  PressBack();
  EXPECT_EQ(watch.Asked, 1) << "as the window's own button does";
}

TEST_F(UiHelperTest, TheBackKeyDoesNotLeaveThePlannerOverADialog) {
  const CloseWatch& watch = _root->Add<CloseWatch>();
  engine::SceneObject::FindFirst<ProjectNotesUI>()->Open();
  Frames(20);
  // Two presses would be enough to leave if no card were open, so five show that none of them
  // counts.
  for (int press = 0; press < 5; ++press) PressBack();
  EXPECT_EQ(watch.Asked, 0);
}

TEST_F(UiHelperTest, EscapeFromAFieldIsNoBackKey) {
  const CloseWatch& watch = _root->Add<CloseWatch>();
  InputField& field = *engine::SceneObject::Find("Wall height")->Get<InputField>();
  field.SetIsSelected(true);
  // The field uses up this Escape to give up its selection. Were it counted as a back key as well,
  // the next press would already ask to close.
  PressBack();
  EXPECT_FALSE(field.IsSelected());
  PressBack();
  EXPECT_EQ(watch.Asked, 0);
}

TEST_F(UiHelperTest, EscapeFirstClosesTheListOfMakers) {
  const CloseWatch& watch = _root->Add<CloseWatch>();
  ManufacturerSeriesPanel& list = engine::SceneObject::FindFirst<Sidebrowser>()->SeriesPanel();
  list.Show("Makers", {}, {});
  // The same rule for the list: this press hides it, and the next is the first of the two needed
  // to leave.
  PressBack();
  EXPECT_FALSE(list.Object().Active());
  PressBack();
  EXPECT_EQ(watch.Asked, 0);
}

TEST_F(UiHelperTest, AsksForALengthOnce) {
  std::vector<Distance> told;
  LengthInputWidget& widget = Hub().ShowLengthInputWidget();
  // The handler is added once, before the loop, and lasts for a single submission: 1.5 m arrives
  // as 150 cm, while the later 2 m reaches nobody.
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
