/*
 * Checks the settings and notes cards that slide over the planner: what they store, when they send
 * a command, and how they look. The helpers Open and Click wait until a card has finished sliding,
 * so the tests can read its state directly afterwards. Whether something was stored is seen from
 * the planner's executed events, its last command or the global Settings. As Settings outlive a
 * test, changed units have to be put back.
 */
#include "Picture.h"
#include "engine/ui/Button.h"
#include "frontend/ui/PanelStage.h"
#include "frontend/ui/dialogs/GenericAttachmentsUI.h"
#include "frontend/ui/dialogs/SettingsUI.h"
#include "frontend/ui/dialogs/VersionLabel.h"
#include "model/project/Document.h"

namespace tessor {
namespace {

constexpr int TimeToSlide = 20;  // frames

class SlidingCardsTest : public PanelStage {
 protected:
  // The card exists already and is looked up by its type; opening it does not create it.
  template <class TCard>
  TCard& Open() {
    TCard& card = *engine::SceneObject::FindFirst<TCard>();
    card.Open();
    Frames(TimeToSlide);
    return card;
  }
  engine::TextInput& TextOf(const char* field) { return *engine::SceneObject::Find(field)->Get<InputField>()->Digits; }
  // Typing into a freshly focused field replaces its text. No Return follows, so the value is not
  // yet confirmed when this returns.
  void Type(const char* field, const char* text) {
    TextOf(field).SetFocused(true);
    _stage.Type(text);
  }
  void Click(SlidingCard& card, const char* name) {
    PanelStage::Click(card.Object(), name);
    Frames(TimeToSlide);
  }
};

TEST_F(SlidingCardsTest, SettingsStoreWhatWasTypedAndNothingElse) {
  // Comparing the number of events before and after proves that saving unchanged settings sends no
  // command.
  const std::size_t before = _planner.Proxy.GetExecutedEvents().size();
  SettingsUI& card = Open<SettingsUI>();
  EXPECT_TRUE(UiHelper::Covered());
  EXPECT_EQ(TextOf("Room height").Text(), "250 cm");
  Click(card, "Save");
  EXPECT_FALSE(card.Object().Active());
  EXPECT_FALSE(UiHelper::Covered());
  EXPECT_EQ(_planner.Proxy.GetExecutedEvents().size(), before) << "nothing was changed";

  Open<SettingsUI>();
  Type("Room height", "3 m");  // without Return
  Click(card, "Save");
  EXPECT_EQ(LastCommand(), "USaveSettingsButtonClick {}");
}

TEST_F(SlidingCardsTest, SettingsKeepTheSizesOfEachSystemOfUnits) {
  const auto choose = [](const char* units) {
    engine::SceneObject::Find("Units")->Below<UIPopupListWithScrollView>().front()->SetValue(units);
  };
  // Copied before the units change, to compare with at the end.
  const Distance windowHeight = Settings::DefaultWindowApertureMountingHeight;
  SettingsUI& card = Open<SettingsUI>();
  Type("Room height", "270");
  // Each system keeps its own sizes instead of converting them: 270 cm would be about 106 inches,
  // yet the first switch shows 96. After 108 is typed, metric still shows 270 cm, and going back
  // shows 108 again although 260 was typed in between.
  struct {
    const char *Units, *Height, *Thickness, *Typed;
  } const steps[] = {
      {"Imperial", "96\"", "6\"", "108"}, {"Metric", "270 cm", "15 cm", "260"}, {"Imperial", "108\"", "6\"", "109"}};
  for (const auto& [units, height, thickness, typed] : steps) {
    // Leaving the field confirms the typed value before the units change; otherwise the next
    // switch back could not show it.
    TextOf("Room height").SetFocused(false);
    choose(units);
    EXPECT_EQ(TextOf("Room height").Text(), height);
    EXPECT_EQ(TextOf("Wall thickness").Text(), thickness);
    Type("Room height", typed);
  }
  Click(card, "Cancel");
  // Cancel drops the choice of units too, although the last step chose Imperial.
  EXPECT_EQ(Settings::OutputUnits, Settings::Units::Metric);

  Open<SettingsUI>();
  choose("Imperial");
  Type("Room height", "108");
  Click(card, "Save");
  EXPECT_EQ(Settings::OutputUnits, Settings::Units::Imperial);
  EXPECT_EQ(Settings::DefaultWallHeight, Distance::FromInches(108));
  EXPECT_EQ(Settings::DefaultWindowApertureMountingHeight, windowHeight) << "units bring none";
  // Settings are global, so later tests would otherwise run in inches.
  Settings::SetMetricSystem();
}

TEST_F(SlidingCardsTest, OneGridStepShowsTheDebugButton) {
  const engine::SceneObject& button = *engine::SceneObject::Find("Debug");
  SettingsUI& card = Open<SettingsUI>();
  // Neighbouring lengths on both sides of the switch: 7318 cm must leave the button hidden and
  // 7319 cm must show it.
  for (const auto& [length, shows] : {std::pair("7318 cm", false), {"7319 cm", true}}) {
    Type("Grid step", length);
    // Return confirms the length, which takes effect without Save.
    _stage.Key(SDLK_RETURN);
    EXPECT_EQ(button.Active(), shows);
  }
  card.Close();
}

TEST_F(SlidingCardsTest, ClicksOnTheVersionTellMore) {
  const SettingsUI& card = Open<SettingsUI>();
  const engine::SceneObject& label = card.Object().Below<VersionLabel>().front()->Object();
  // A copy of the text, because the clicks change the label. The third click must bring it back.
  const std::string version = label.Get<engine::Label>()->Text();
  _stage.Click(label);
  EXPECT_EQ(label.Get<engine::Label>()->Text(), "Quillon core: 2.19");
  _stage.Click(label);
  _stage.Click(label);
  EXPECT_EQ(label.Get<engine::Label>()->Text(), version);
}

TEST_F(SlidingCardsTest, NotesAreStoredWhenTheyClose) {
  ProjectNotesUI& card = Open<ProjectNotesUI>();
  Click(card, "UI_MESSAGEBOX_BUTTON_CLOSE");
  EXPECT_TRUE(_planner.Proxy.Framework.Document->AttachmentCollection.empty()) << "nothing was typed";
  Open<ProjectNotesUI>();
  // The last text field holds the note itself. Closing the card stores it, without a button for
  // saving.
  card.Object().Below<engine::TextInput>().back()->SetText("Ring twice");
  Click(card, "UI_MESSAGEBOX_BUTTON_CLOSE");
  EXPECT_FALSE(card.Object().Active());
  EXPECT_EQ(LastCommand(), "UUpdateDocumentAttachment {}");
}

// Shows both cards on one wide stage, so it builds its own scene and takes just the proxy from the
// planner.
class SlidingCardsPictureTest : public KitTest {
 protected:
  SlidingCardsPictureTest() : KitTest(engine::Stage::Windowed(1200, 720)) {}
  PlannerStage _planner;
};

TEST_F(SlidingCardsPictureTest, LookAlike) {
  SettingsUI* settings = nullptr;
  ProjectNotesUI* notes = nullptr;
  Build([&](engine::SceneObject& root) {
    root.Add<UiHelper>().InitializeHelper(_planner.Proxy);
    Kit::Background(root);
    settings = &SlidingCard::Build<SettingsUI>(Kit::Add(root, "Left", {.Left = 340, .Top = 360}).Object(), "Settings",
                                               {640, 492});
    notes = &SlidingCard::Build<ProjectNotesUI>(Kit::Add(root, "Right", {.Left = 930, .Top = 360}).Object(), "Notes",
                                                {480, 372});
  });
  settings->Open();
  notes->Open();
  const auto fields = notes->Object().Below<engine::TextInput>();
  fields.front()->SetText("Ms Miller");
  fields.back()->SetText("Ring twice.\nThe lift is out of order.");
  // Both cards are open at once, and their backdrops would darken the picture.
  for (Backdrop* each : engine::SceneObject::FindAll<Backdrop>()) each->Object().SetActive(false);
  _stage.Frames(TimeToSlide);
  ExpectPicture("cards.png", *_stage.Picture());
}

}  // namespace
}  // namespace tessor
