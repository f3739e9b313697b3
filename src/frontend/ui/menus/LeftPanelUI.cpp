/*
 * Fills the rail with one button per tab and marks the active one. A click only calls the tab's
 * action; the mark follows the view model's tab event, so it also changes when something else
 * switches tabs. Tabs that need catalogues get a locked twin in the same place, and LimitedModeUI
 * swaps the two.
 */
#include "frontend/ui/menus/LeftPanelUI.h"

#include "frontend/ui/kit/Kit.h"
#include "frontend/ui/menus/LimitedModeUI.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

constexpr int TabSize = 64;

// The order here is the order on the rail from top to bottom. Open is the action that a click on
// the tab calls.
constexpr struct {
  UiTab Tab;
  const char *Icon, *Word;
  void (LeftPanelActions::*Open)();
  bool NeedsCatalogues = false;
} Tabs[] = {{UiTab::WallMural, "Wall", "Walls", &LeftPanelActions::OnWallMuralTabClick},
            {UiTab::Aperture, "Door", "Openings", &LeftPanelActions::OnApertureTabClick},
            {UiTab::Sani, "Bath", "Objects", &LeftPanelActions::OnSaniTabClick, true},
            {UiTab::Region, "Area", "Areas", &LeftPanelActions::OnRegionTabClick},
            {UiTab::Tile, "Tile", "Tiles", &LeftPanelActions::OnTileTabClick, true},
            {UiTab::Joint, "Joint", "Joints", &LeftPanelActions::OnJointTabClick, true},
            {UiTab::Material, "Material", "Materials", &LeftPanelActions::OnMaterialTabClick, true}};

const Kit::TabLook RailLook{.Icon = {.Top = 10, .Width = 24, .Height = 24},
                            .Word = {.Left = 4, .Right = 4, .Bottom = 8, .Height = 16},
                            .WordSize = 11,
                            .Align = engine::TextAlign::Centre,
                            .Colour = Look::RailText,
                            .CheckedColour = Look::White,
                            .HoveredPlate = Look::OfHex(0x34444F),
                            .CheckedPlate = Look::Accent};

}  // namespace

void LeftPanelUI::OnCreated() {
  On(Proxy().WeakEvents.LeftPanel.TabChangedEvent, [this](UiTab tab) { SelectTab(tab); });
  // The event only reports changes, so the tab that is already active is marked here.
  SelectTab(Proxy().Properties.State.LeftPanel.ActiveTab());
}

// Visits every button, so the previous one loses its mark without being remembered. A tab that has
// no button leaves all of them unmarked.
void LeftPanelUI::SelectTab(UiTab tab) {
  for (const auto& [each, button] : _tabs) button->SetIsChecked(each == tab);
}

LeftPanelUI& LeftPanelUI::Build(engine::SceneObject& rail) {
  LeftPanelUI& panel = rail.Add<LeftPanelUI>();
  LimitedModeUI& limited = rail.Add<LimitedModeUI>();
  int top = 0;
  for (const auto& [tab, icon, word, open, needsCatalogues] : Tabs) {
    const Place place{.Left = 0, .Top = top, .Width = TabSize, .Height = TabSize};
    const auto click = [&panel, open = open] { (panel.Proxy().Actions.LeftPanel.*open)(); };
    panel._tabs[tab] = &Kit::Tab(rail, icon, word, place, RailLook, click);
    top += TabSize;
    if (!needsCatalogues) continue;
    const auto explain = [&limited] { limited.OnLimitedModeUIElementClick(); };
    // The twin isn't put into _tabs, so SelectTab never marks it. Its click explains the limited
    // mode instead of opening the tab.
    engine::SceneObject& locked = *Kit::Tab(rail, "Lock", word, place, RailLook, explain).Object().Parent();
    locked.Name = "Locked";
    locked.SetActive(false);
    // The toggle's parent is what gets hidden or shown, for the tab and its twin alike.
    limited.NormalModeUIElements.push_back(panel._tabs[tab]->Object().Parent());
    limited.LimitedModeUIElements.push_back(&locked);
  }
  return panel;
}

}  // namespace tessor
