/*
 * Drives a message box through simulated clicks and keys and checks which of its actions ran, how
 * its text is laid out, and how it looks beside a loading window. The fixture builds both windows
 * on one root. Actions made by Note append words to a shared journal, so one string comparison
 * checks which answers came, how often and in what order. The box takes no answer right after it
 * appears, so frames have to pass between showing it and giving input that should count.
 */
#include "frontend/ui/kit/MessageBox.h"

#include "Picture.h"
#include "frontend/ui/KitTest.h"

namespace tessor {

class MessageBoxTest : public KitTest {
 protected:
  MessageBoxTest() : KitTest(engine::Stage::Windowed(960, 720)) {
    Build([this](engine::SceneObject& root) {
      Kit::Background(root, Look::Ground);
      box = &MessageBox::Build(root);
      loading = &LoadingWindow::Build(root);
    });
  }
  // The 30 frames let a box that has just been shown become ready for answers. The name has to
  // belong to an object in the scene, as the result of Find is dereferenced unchecked.
  void Click(const char* name) {
    _stage.Frames(30);
    _stage.Click(*engine::SceneObject::Find(name));
  }
  // Keeps the pointer, not a copy of the text, so pass string literals. The action also refers to
  // the fixture's journal.
  MessageBox::Action Note(const char* what) {
    return [this, what] { journal += what; };
  }

  MessageBox* box;
  LoadingWindow* loading;
  std::string journal;
};

TEST_F(MessageBoxTest, RunsTheActionsOfTheButtonsItShows) {
  box->DisplayYesNoCancelDialog("Save?", "Changes", Note("yes "), Note("no "), Note("cancel "), "Yes", "No", "Cancel");
  // One display yields four answers, so answering does not hide the box by itself. The close
  // button runs the cancel action, hence the second "cancel ".
  for (const char* button : {"Confirm", "Decline", "Cancel", "UI_MESSAGEBOX_BUTTON_CLOSE"}) Click(button);
  EXPECT_EQ(journal, "yes no cancel cancel ");

  journal.clear();
  box->DisplayMessage("Done", "Saved", Note("closed "), "Close");
  Click("UI_MESSAGEBOX_BUTTON_CLOSE");
  EXPECT_EQ(journal, "closed ") << "the action of an earlier dialog is gone";
  EXPECT_FALSE(engine::SceneObject::Find("Cancel")->Active());

  // Here the action hides the box itself, which is what makes it inactive after the click.
  box->DisplayConfirmationDialog(
      "Sure?", "Really", [this] { box->HideDialog(); }, {}, "Yes", "No");
  Click("Confirm");
  EXPECT_FALSE(box->Object().Active());
}

TEST_F(MessageBoxTest, GrowsSoThatAllOfItsTextCanBeRead) {
  std::string text;
  for (const int words : {1, 100}) {
    // The text is not cleared between passes: the second one adds 100 phrases to the first, giving
    // 101 of 17 characters, or 1717 in all.
    for (int i = 0; i < words; ++i) text += "photos and notes ";
    box->DisplayConfirmationDialog("Sure?", text, {}, {}, "Yes", "No");
    _stage.Frames();
    const auto labels = box->Object().Below<engine::Label>();
    // Finds the content label by its whole text, so the label must hold the text uncut even if it
    // prints less of it.
    const auto& content = **std::ranges::find(labels, text, &engine::Label::Text);
    EXPECT_EQ(content.PrintedTextSize(), 14);
    EXPECT_FALSE(content.Lines().back().Cut);
    const engine::Rect place = content.ScreenRect(),
                       button = engine::SceneObject::Find("Confirm")->Get<engine::Widget>()->ScreenRect();
    // Screen y grows upwards: the lower edge of the text has to lie above the upper edge of the
    // button.
    EXPECT_GT(place.Y, button.Y + button.Height);
  }
}

TEST_F(MessageBoxTest, ReturnGivesTheGreenAnswerAndEscapeCancelsOnceItCanBeRead) {
  const auto ask = [this](bool destroys) {
    journal.clear();
    box->DisplayConfirmationDialog("Sure?", "Really", Note("yes "), Note("no "), "Yes", "No", destroys);
  };
  ask(false);
  // No frame passes between showing the box and these keys, so neither may count.
  for (const SDL_Keycode key : {SDLK_RETURN, SDLK_ESCAPE}) _stage.Key(key);
  EXPECT_EQ(journal, "") << "they were meant for what was there before";
  _stage.Frames(30);
  for (const SDL_Keycode key : {SDLK_RETURN, SDLK_ESCAPE}) _stage.Key(key);
  EXPECT_EQ(journal, "yes no ");
  ask(true);
  _stage.Frames(30);
  for (const SDL_Keycode key : {SDLK_RETURN, SDLK_ESCAPE}) _stage.Key(key);
  // Two keys but one answer: with destroys set, Return must not confirm.
  EXPECT_EQ(journal, "no ");

  journal.clear();
  box->DisplayMessage("Done", "Saved", Note("closed "), "Close");
  _stage.Frames(30);
  for (const SDL_Keycode key : {SDLK_RETURN, SDLK_ESCAPE}) _stage.Key(key);
  // A message has a single action, so both keys lead to it.
  EXPECT_EQ(journal, "closed closed ");
}

TEST_F(MessageBoxTest, AClickThatBeganBeforeItCouldBeReadIsNoAnswer) {
  for (const char* name : {"Confirm", "UI_MESSAGEBOX_BUTTON_CLOSE"}) {
    journal.clear();
    box->DisplayConfirmationDialog("Sure?", "Really", Note("yes "), Note("no "), "Yes", "No");
    _stage.Frames();
    _stage.MoveTo(*engine::SceneObject::Find(name));
    // The button goes down too early and comes up when the box is ready. A press and release that
    // both come later must still count, as the Click below shows.
    _stage.Press();
    _stage.Frames(30);
    _stage.Release();
    EXPECT_EQ(journal, "") << name;
    Click(name);
    EXPECT_NE(journal, "") << name;
  }
}

TEST_F(MessageBoxTest, LooksCalm) {
  box->DisplayYesNoCancelDialog("Save the project?",
                                "This room has changes. Save them first? Without saving, all that was drawn since "
                                "the last time is lost.",
                                {}, {}, {}, "Yes", "No", "Cancel");
  loading->Object().SetActive(true);
  // Moved off its origin so that one picture can show both windows.
  loading->Object().Position = {0, -220, 0};
  loading->SetLocalizedText("UI_SAVE_SAVING");
  loading->SetProgress(0.4f);
  _stage.Frames(2);
  ExpectPicture("message_box.png", *_stage.Picture());
}

}  // namespace tessor
