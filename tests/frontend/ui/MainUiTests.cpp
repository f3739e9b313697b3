/*
 * Tests the whole main window as a user meets it: the tests click, type and drag on a stage, run
 * enough frames for animations to end, and then read rectangles, texts and active states from the
 * scene. One group goes through languages, window sizes and pages to find overlaps, cut texts and
 * missing translations. The other checks how the window and the planner's state follow each other,
 * through state values and events one way and executed commands the other. Most objects are found
 * by name, so renaming one in the window breaks tests here.
 */
#include "frontend/ui/MainUi.h"

#include <set>

#include "commands/coverings/RegionCommands.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextInput.h"
#include "frontend/ui/PanelStage.h"
#include "frontend/ui/kit/InputFields.h"
#include "frontend/ui/menus/LimitedModeUI.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/Wall.h"
#include "model/products/Grout.h"
#include "model/room/Room.h"
#include "model/room/RoomsMaker.h"
#include "model/settings/Settings.h"
#include "model/text/DistanceParser.h"
#include "model/text/Localization.h"
#include "model/tiling/Tilings.h"
#include "viewmodel/interactions/document/RoomInteractions.h"

namespace tessor {
namespace {

// PanelStage provides the window, its root and the planner behind it. The helpers here measure
// widgets and work the handles of the side panels.
class MainUiTest : public PanelStage {
 protected:
  // The name must exist, since the result of Find isn't checked. Inactive objects are found too,
  // which several tests rely on.
  engine::Rect Shown(const char* name) { return engine::SceneObject::Find(name)->Get<engine::Widget>()->ScreenRect(); }

  // The widgets whose layout is checked: visible buttons, and of fields only the text, since some have buttons at their
  // ends. Widgets in a scroll view may be out of sight.
  std::vector<engine::Widget*> Controls() {
    std::vector<engine::Widget*> controls;
    for (engine::Button* button : _root->Below<engine::Button>()) {
      if (!button->Object().Above<engine::ScrollView>()) controls.push_back(button->Object().Get<engine::Widget>());
    }
    for (engine::TextInput* input : _root->Below<engine::TextInput>()) controls.push_back(input->Display.Get());
    return controls;
  }
  // Each side panel calls its handle "Handle", so it is looked up among the panel's own children
  // and not in the whole scene. The 40 frames cover the slide and the widgets that follow it.
  void PressHandle(const char* panel, int frames = 40) {
    for (engine::SceneObject* child : engine::SceneObject::Find(panel)->Children()) {
      if (child->Name == "Handle") _stage.Click(*child);
    }
    Frames(frames);
  }
  void ExpectSoundLayout();
  void ExpectReadableTexts();
};

// Half a unit of tolerance on each side keeps fractions in the layout from counting as errors.
void ExpectWithin(const engine::Rect& inner, const engine::Rect& outer, const std::string& name) {
  EXPECT_GE(inner.X, outer.X - 0.5f) << name;
  EXPECT_GE(inner.Y, outer.Y - 0.5f) << name;
  EXPECT_LE(inner.X + inner.Width, outer.X + outer.Width + 0.5f) << name;
  EXPECT_LE(inner.Y + inner.Height, outer.Y + outer.Height + 0.5f) << name;
}

// Widgets that merely touch don't overlap: spans of 0 to 48 and 48 to 96 have a common width of 0.
bool Overlap(const engine::Rect& a, const engine::Rect& b) {
  const engine::Rect common = a.ClippedTo(b);
  return common.Width > 0.5f && common.Height > 0.5f;
}

void MainUiTest::ExpectSoundLayout() {
  const engine::Rect screen = _root->Get<engine::Widget>()->ScreenRect();
  const std::vector<engine::Widget*> controls = Controls();
  // Guards against an empty result, with which the loops below would pass without checking
  // anything.
  EXPECT_GT(controls.size(), 25u);
  for (std::size_t i = 0; i < controls.size(); ++i) {
    const engine::Rect rect = controls[i]->ScreenRect();
    ExpectWithin(rect, screen, controls[i]->Object().Name);
    // Looking only at earlier controls tests each pair once and never a control against itself.
    for (std::size_t j = 0; j < i; ++j) {
      EXPECT_FALSE(Overlap(rect, controls[j]->ScreenRect()))
          << controls[i]->Object().Name << " and " << controls[j]->Object().Name;
    }
  }
  ExpectReadableTexts();
}

void MainUiTest::ExpectReadableTexts() {
  for (const engine::Label* label : _root->Below<engine::Label>()) {
    if (label->Text().empty()) continue;
    // The printed size is in pixels; the factor turns it into units, so the same limit holds at
    // each window size.
    EXPECT_GE(float(label->PrintedTextSize()) * _root->Get<engine::UiRoot>()->UnitsPerPixel(), 10.5f) << label->Text();
    // The last line shows whether the text was shortened to fit its box. Empty labels were skipped
    // before, as they need not have a last line.
    EXPECT_FALSE(label->Lines().back().Cut) << label->Text();
  }
}

TEST_F(MainUiTest, WithoutCataloguesTabsOfferToGetThem) {
  const engine::SceneObject& rail = *engine::SceneObject::Find("Walls")->Parent();
  engine::SceneObject::FindFirst<LimitedModeUI>()->SetLimitedUIMode();
  Frames(2);
  Click(rail, "Walls");
  // Only a tab that is locked in this mode brings up the dialog; the walls stay usable.
  EXPECT_FALSE(UiHelper::Covered());
  Click(rail, "Locked");
  EXPECT_TRUE(UiHelper::Covered());
  Click(*engine::SceneObject::Find("MessageBoxUI"), "Cancel");
  EXPECT_FALSE(UiHelper::Covered());
}

TEST_F(MainUiTest, OneWordShowsTheMosaic) {
  const engine::SceneObject& mosaic = *engine::SceneObject::Find("Mosaic");
  const auto type = [&](std::string_view word) {
    for (const char letter : word) _stage.Key(letter);
    _stage.Frames();
  };
  type("toilet");
  type("zxqj");
  EXPECT_FALSE(mosaic.Active());
  // The letters typed before must not spoil the word, although there was no pause or key to start
  // afresh.
  type("zaqxj");
  EXPECT_TRUE(mosaic.Active());
}

TEST_F(MainUiTest, FitsEveryWindowInEachLanguage) {
  for (const char* language : {"English", "German"}) {
    UseTextsOf(language);
    // Texts already on screen change only when the components are told of the new language.
    _root->Broadcast("OnLocalize");
    for (const auto& [width, height] : {std::pair(960, 600), {1280, 800}, {1920, 1200}}) {
      engine::DeviceInfo& device = engine::App::Current().Device;
      device.Width = width;
      device.Height = height;
      // Pages are counted by their number, so RoofBevel has to remain the last one for all of them
      // to be visited.
      for (int page = 0; page <= int(UiTabPage::RoofBevel); ++page) {
        SCOPED_TRACE(std::string(language) + ", " + std::to_string(width) + ", page " + std::to_string(page));
        State().RightPanel.ActiveTabPage.Set(UiTabPage(page));
        Frames(15);  // until the card has its size
        ExpectSoundLayout();
        const engine::Rect copy = Shown("Copy"), panel = Shown("RightPanel");
        // The button must stay inside its panel however tall the card of the page is.
        ExpectWithin(copy, panel, "Copy");
      }
    }
  }
}

TEST_F(MainUiTest, CardsAndHelpCanBeReadInTheSmallestWindow) {
  engine::App::Current().Device.Width = 960;
  engine::App::Current().Device.Height = 600;
  for (const char* language : {"English", "German"}) {
    UseTextsOf(language);
    _root->Broadcast("OnLocalize");
    Frames();
    // Opens a card from the top panel, checks its texts and closes it again, so that the next
    // button isn't covered. The help has no close button; a click on its overlay ends it.
    const auto look = [this](const char* button, const char* close) {
      Click(*engine::SceneObject::Find("TopPanel"), button);
      Frames(20);
      EXPECT_TRUE(UiHelper::Covered()) << button;
      ExpectReadableTexts();
      Click(*_root, close);
      Frames(20);
    };
    for (const char* card : {"Settings", "Notes", "Photos"}) look(card, "UI_MESSAGEBOX_BUTTON_CLOSE");
    look("Help", "HelpOverlay");
  }
}

TEST_F(MainUiTest, HasAllItsTextsInEachLanguage) {
  std::set<std::string> keys;
  // With `true` the search includes inactive objects, so closed cards and hidden pages are checked
  // as well.
  for (const engine::Label* label : _root->Below<engine::Label>(true)) keys.insert(label->Key());
  for (const UIButtonEx* button : _root->Below<UIButtonEx>(true)) keys.insert(button->TooltipKey);
  for (const char* none : {"", "Confirm", "Decline"}) keys.erase(none);  // each dialog names its own buttons
  EXPECT_GT(keys.size(), 80u);
  for (const std::string& key : keys) {
    EXPECT_TRUE(Localization::Exists(key)) << key;
    // The failure is already recorded; an unknown key has no values to look at.
    if (!Localization::Exists(key)) continue;
    for (const std::string& text : Localization::GetAllValues(key)) EXPECT_FALSE(text.empty()) << key;
  }
}

TEST_F(MainUiTest, ItsFieldsTakeTheSameLengthsInEachUnit) {
  int bounded = 0;
  for (const LengthInputContainer* field : _root->Below<LengthInputContainer>(true)) {
    for (const std::string& bound : {field->MinimumValue, field->MaximumValue}) {
      // A "-" means that the field has no bound on this side.
      if (bound == "-") continue;
      ++bounded;
      const Distance shown = DistanceParser::Parse(bound);
      Settings::OutputUnits = Settings::Units::Imperial;
      // A bound is a text that is parsed again under the current setting. If it named no unit,
      // "100" would be one length in metric and another in imperial.
      EXPECT_EQ(DistanceParser::Parse(bound), shown) << field->Object().Name;
      // Reset within the loop, because the next bound is first parsed as metric.
      Settings::OutputUnits = Settings::Units::Metric;
    }
  }
  EXPECT_GT(bounded, 20);
}

TEST_F(MainUiTest, SidePanelsSlideAwayAndBack) {
  const engine::Rect before = Shown("WorkArea");
  // The left panel takes 64 and the side browser 232, so the work area starts at 296. With 272 for
  // the right panel, 712 of 1280 remain.
  EXPECT_EQ(before.X, 64 + 232);
  EXPECT_EQ(before.Width, 1280 - 64 - 232 - 272);
  const auto pressHandles = [this] {
    for (const char* panel : {"LeftPanel", "Sidebrowser", "RightPanel"}) PressHandle(panel);
  };
  pressHandles();
  EXPECT_EQ(Shown("WorkArea").X, 0);
  EXPECT_EQ(Shown("WorkArea").Width, 1280);
  pressHandles();
  EXPECT_EQ(Shown("WorkArea").X, before.X);
  EXPECT_EQ(Shown("WorkArea").Width, before.Width);

  PressHandle("LeftPanel", 25);  // the slide has ended, but anchored widgets are still following
  PressHandle("RightPanel", 40);
  EXPECT_EQ(Shown("WorkArea").X, before.X - 64);
  // With the outer panels away the area starts at 232 and is 712 + 64 + 272 = 1048 wide, which
  // again reaches 1280. The right panel was pressed while widgets were still moving, so the result
  // must not depend on where they stood.
  EXPECT_EQ(Shown("WorkArea").Width, before.Width + 64 + 272);
}

TEST_F(MainUiTest, HelpExplainsWhatCanBeSeen) {
  PressHandle("LeftPanel");
  _stage.Click(*engine::SceneObject::Find("Help"));
  const engine::SceneObject& overlay = *engine::SceneObject::Find("HelpOverlay");
  // The help explains what is on screen, so a panel that was put away has to come back before the
  // bubbles are placed.
  EXPECT_FALSE(overlay.Active()) << "the panel slides out first";
  Frames(60);
  EXPECT_TRUE(overlay.Active());
  _stage.Click(overlay);
  EXPECT_FALSE(overlay.Active());

  engine::App::Current().Device.Width = 960;
  engine::App::Current().Device.Height = 600;
  // Opens the help in the smallest window and checks that its bubbles stay on screen, don't cover
  // each other and can be read. The closing click matters, as the next call opens it again with
  // the same button.
  const auto expectSoundBubbles = [&](std::size_t count) {
    // This button is shown on purpose, so that the help has to find room for its bubble too.
    engine::SceneObject::Find("Other makers")->SetActive(true);
    Frames();
    _stage.Click(*engine::SceneObject::Find("Help"));
    std::vector<engine::Rect> bubbles;
    for (const engine::Label* text : overlay.Below<engine::Label>()) {
      // The label is only the text; its parent is the bubble with the border that must not
      // overlap.
      const engine::Rect bubble = text->Object().Parent()->Get<engine::Widget>()->ScreenRect();
      ExpectWithin(bubble, Shown("HelpOverlay"), text->Text());
      for (const engine::Rect& other : bubbles) EXPECT_FALSE(Overlap(bubble, other)) << text->Text();
      bubbles.push_back(bubble);
    }
    EXPECT_EQ(bubbles.size(), count);
    ExpectReadableTexts();
    _stage.Click(overlay);
  };
  for (const char* language : {"English", "German"}) {
    UseTextsOf(language);
    _root->Broadcast("OnLocalize");
    for (int tab = 0; tab <= int(UiTab::Material); ++tab) {
      SCOPED_TRACE(std::string(language) + ", tab " + std::to_string(tab));
      State().LeftPanel.ActiveTab.Set(UiTab(tab));
      expectSoundBubbles(13);  // the button, and one bubble for all that can be seen
    }
  }
  State().ActiveViewType = ViewTypes::Wall;
  expectSoundBubbles(14);
  State().ActiveViewType = ViewType::View3D;
  _planner.Proxy.WeakEvents.Misc.Show3DUi.Send();
  expectSoundBubbles(13);
}

TEST_F(MainUiTest, AnEnlargedMiniViewShrinksWithTheWindow) {
  engine::SceneObject& frame = *engine::SceneObject::Find("NavigationView");
  frame.SetActive(true);
  Frames();
  // The last child is the grip that resizes the view. Pulling it to a distant button makes the
  // view wider than the later work area, which is 960 - 64 - 232 - 272 = 392 if the panels keep
  // their widths.
  _stage.Drag(*frame.Children().back(), *engine::SceneObject::Find("Pan"));
  EXPECT_GT(Shown("NavigationView").Width, 600);
  engine::App::Current().Device.Width = 960;
  engine::App::Current().Device.Height = 600;
  Frames(3);
  ExpectWithin(Shown("NavigationView"), Shown("WorkArea"), "mini view");
}

TEST_F(MainUiTest, PanelsKeepClearOfANotch) {
  engine::DeviceInfo& device = engine::App::Current().Device;
  device.HandHeld = true;
  // The area starts at 88 and is 1280 - 88 wide, so it still ends at the right edge. That is why
  // the left panel moves while the right one stays at 1280 - 272 = 1008.
  device.SafeArea = {88, 20, 1280 - 88, 800 - 20};
  Frames(2);
  EXPECT_EQ(Shown("LeftPanel").X, 88);
  EXPECT_EQ(Shown("WorkArea").Y, 20 + 48);
  EXPECT_EQ(Shown("RightPanel").X, 1280 - 272);
}

TEST_F(MainUiTest, TheSliderFollowsTheCameraAndMovesIt) {
  engine::SceneObject::Find("CameraHightSlider")->SetActive(true);
  engine::Slider& slider = *engine::SceneObject::Find("CameraHightSlider")->Below<engine::Slider>().front();
  const std::size_t before = _planner.Proxy.GetExecutedEvents().size();
  _planner.Proxy.WeakEvents.Misc.CameraHeightChanged.Send(2500);
  // The slider's range is 5000, so a height of 2500 puts it in the middle and its end sends 5000.
  EXPECT_EQ(slider.Value(), 0.5f);
  // Sending the height back would turn each camera move into a command, and the two could chase
  // each other.
  EXPECT_EQ(_planner.Proxy.GetExecutedEvents().size(), before) << "what the camera tells does not go back";
  slider.Set(1);
  EXPECT_NE(LastCommand().find("5000"), std::string::npos) << LastCommand();
}

TEST_F(MainUiTest, MirrorsThePlanner) {
  const auto enabled = [](const char* name) {
    return engine::SceneObject::Find(name)->Get<engine::Button>()->Active();
  };
  EXPECT_FALSE(enabled("Undo"));
  State().TopStrip.CanUndo.Set(true);
  EXPECT_TRUE(enabled("Undo"));

  _stage.Click(*engine::SceneObject::Find("Tiles"));
  Frames();
  EXPECT_EQ(State().LeftPanel.ActiveTab(), UiTab::Tile);
  EXPECT_FALSE(enabled("Next")) << "areas can't be stepped through";

  State().Misc.ShowHelpTip("UI_HELPTIP_TILE_TAB");
  EXPECT_TRUE(engine::SceneObject::Find("HelpTip")->ActiveInTree());
  State().Misc.HideHelpTip();
  EXPECT_FALSE(engine::SceneObject::Find("HelpTip")->Active());

  _planner.Proxy.WeakEvents.Misc.Show3DUi.Send();
  Frames();
  EXPECT_TRUE(engine::SceneObject::Find("Front")->ActiveInTree());
  EXPECT_FALSE(engine::SceneObject::Find("Ruler")->ActiveInTree());
  // The two buttons stand 48 apart once the 3D buttons are shown.
  EXPECT_EQ(Shown("Mini view").X, Shown("Screenshot").X + 48);
}

// Follows the offer to put a covering on all walls. It has to end when the covering it refers to
// is undone or when the last one was laid on the floor, and it must outlast a change of selection.
TEST_F(MainUiTest, TheOfferForAllWallsLastsAsLongAsAWallHasTheCovering) {
  RoomCreationHelper::CreateRoom(_planner.Proxy.Actions.Context, RoomsMaker::MakeRectangle());
  Frames();
  Framework& planner = _planner.Proxy.Framework;
  const auto isOffered = [&] {
    Frames(30);
    return engine::SceneObject::Find("ApplyToAllWallsTip")->Active();
  };
  // Lays tiles through a committed command, so that undo can take them back. The command goes
  // straight to the planner, so the test itself records the region the offer refers to.
  const auto lay = [&](const Ref<ConstructionFace>& face) {
    const auto tiles = New<TiledSurfaceRegion>(face->Area, Geom2D::AffineTransform(), MakeSchema(900, 900),
                                               GroutFactory::GetDefaultGrout());
    DoAndCommit(*planner.CommandsAcceptor,
                New<ReplaceRegionCommand>(*planner.SelectionManager, face->BackgroundRegion, tiles, face, true));
    State().RightPanel.TileTab.LastPlacedRegion = tiles;
    return tiles;
  };
  // Nothing tells the offer to close: it must notice by itself that undo took the covering away.
  const auto offerAndUndo = [&] {
    State().Events.Misc.ShowAssignToAllWallsHint.Send();
    EXPECT_TRUE(isOffered());
    _planner.Proxy.Actions.TopStrip.OnButtonUndoClick();
    EXPECT_FALSE(isOffered());
  };
  const Ref<ConstructionFace> wall = planner.Room().Walls[0]->FrontFace;
  State().LeftPanel.ActiveTab.Set(UiTab::Tile);
  lay(wall);
  offerAndUndo();

  const auto tiles = lay(wall);
  State().Events.Misc.ShowAssignToAllWallsHint.Send();
  const auto& question = *engine::SceneObject::Find("ApplyToAllWallsTip")->Below<engine::Label>().front();
  // Another wall is selected first, then the tiles. The offer stays active throughout, but its
  // question hides and has to come back with the right selection.
  for (const auto& selected : {planner.Room().Walls[1]->FrontFace->BackgroundRegion, Ref<SurfaceRegion>(tiles)}) {
    planner.SelectionManager->QueueForSelection(selected);
    EXPECT_TRUE(isOffered());
    EXPECT_EQ(question.Object().ActiveInTree(), selected == tiles);
  }
  lay(planner.Room().Floor->Face);
  // The last placed region now lies on the floor, so no wall has it, although the tiles are still
  // on the wall.
  EXPECT_FALSE(isOffered());

  State().LeftPanel.ActiveTab.Set(UiTab::Joint);
  // One new grout, a red copy of the old, is both recorded as the last one assigned and given to
  // the command, so the offer can recognise it on the wall.
  const auto grout = State().RightPanel.JointTab.LastAssignedGrout =
      New<Grout>(Grout{tiles->Grout->Metadata, Float4(1, 0, 0, 1)});
  DoAndCommit(*planner.CommandsAcceptor, New<SetTiledRegionGroutCommand>(wall, tiles, grout));
  planner.SelectionManager->QueueForSelection(tiles);
  // This undo leaves the tiles and brings back only their old grout, which must be enough to end
  // the offer.
  offerAndUndo();
}

}  // namespace
}  // namespace tessor
