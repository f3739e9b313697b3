/*
 * Assembles the right panel: a card, one page for each tab laid over it, a header with buttons,
 * and a copy and paste row below. Build makes all pages at once and keeps them in a map, and
 * afterwards exactly the page that matches the active tab is shown. A tab event leads to
 * SelectTabPage, which swaps the pages and fits the card's height. Some buttons follow events,
 * while the others are updated in every frame from the current properties.
 */
#include "frontend/ui/parameters/RightPanelUI.h"

#include "frontend/ui/kit/Kit.h"
#include "frontend/ui/panel/SlidingCard.h"
#include "frontend/ui/parameters/ParameterPage.h"
#include "frontend/ui/parameters/ParameterPages.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

// Each tab that can become active needs an entry, because the lookups use at(), which throws for a
// page that is not in the map.
constexpr struct {
  UiTabPage Page;
  engine::SceneObject& (*Build)(engine::SceneObject& parent);
} Pages[] = {{UiTabPage::Wall, WallPage},    {UiTabPage::Mural, BlockPage},       {UiTabPage::Aperture, AperturePage},
             {UiTabPage::Sani, SaniPage},    {UiTabPage::Region, RegionPage},     {UiTabPage::Tile, TilePage},
             {UiTabPage::Joint, JointsPage}, {UiTabPage::Material, MaterialPage}, {UiTabPage::RoofBevel, RoofPage}};

// The four header buttons take 4 * 32 = 128 of the page's 272. A title ends at 16 + 120 = 136, so
// 8 remain for the gap at the right edge.
constexpr int HeaderButton = 32, ButtonDepth = 1;

// Whether Previous and Next can step through the page's elements. The other pages show regions and their coverings.
bool HasElementsInOrder(UiTabPage page) {
  using enum UiTabPage;
  return page == Wall || page == Mural || page == Aperture || page == Sani || page == RoofBevel;
}

}  // namespace

void RightPanelUI::OnCreated() {
  UiProxyWeakEvents& events = Proxy().WeakEvents;
  const RightPanelStates& now = Proxy().Properties.State.RightPanel;
  // Subscribes the button and then applies the current state, since an event reports only later
  // changes. The listener holds its own copy of the Alive handle, as the parameter ends with the
  // call.
  const auto enables = [this](Event<bool>& state, engine::Alive<engine::Button> button, bool enabled) {
    On(state, [button](bool value) { Kit::Enable(*button, value); });
    Kit::Enable(*button, enabled);
  };
  On(events.RightPanel.TabPageChangedEvent, [this](UiTabPage page) { SelectTabPage(page); });
  enables(events.RightPanel.CopyButtonStateChangedEvent, _copy, now.CanCopy());
  enables(events.RightPanel.PasteButtonStateChangedEvent, _paste, now.CanPaste());
  enables(events.Misc.DeleteButtonStateChangedEvent, _delete, now.DeleteButtonEnabled());
}

// All pages stay active until OnStarted, so that each has run OnCreated and subscribed to its events. Only now are the
// unused pages hidden.
void RightPanelUI::OnStarted() {
  const UiTabPage active = Proxy().Properties.MiscProperties.ActiveTabPage();
  // Not animated, because the card has not had the height of any page yet from which it could
  // grow.
  UpdateTabContainerHeight(active, false);
  for (const auto& [each, area] : _tabPages) area->Object().SetActive(each == active);
}

void RightPanelUI::OnFrame() {
  Kit::Enable(*_notes, Proxy().Properties.SelectionProperties.CanHoldAttachments());
  const UiState& state = Proxy().Properties.State;
  // Stepping needs both a page whose elements have an order and no active creation tool.
  const bool steps = HasElementsInOrder(state.RightPanel.ActiveTabPage()) && !state.IsCreateModeToolActive;
  for (const auto& button : {_previous, _next}) Kit::Enable(*button, steps);
  _notesIndicator->SetActive(Proxy().Properties.AttachmentProperties.SelectionContainsAttachment());
}

void RightPanelUI::SelectTabPage(UiTabPage page) {
  _tabPages.at(page)->Object().SetActive(true);
  UpdateTabContainerHeight(page, true);
  for (const auto& [each, area] : _tabPages) area->Object().SetActive(each == page);
}

void RightPanelUI::UpdateTabContainerHeight(UiTabPage page, bool animated) {
  // The old height has to be read before it is overwritten, since the tween starts from the ratio
  // of the two.
  const float before = _tabContainer->Height, after = _tabPages.at(page)->Height;
  _tabContainer->Height = after;
  if (!animated) return;
  engine::Tween& grow = *_tabContainer->Object().Get<engine::Tween>();
  // The card has its final height at once, and only its scale is animated. Going from 200 to 400
  // starts at 0.5, so the card still looks 200 high at first, and ends at 1.
  grow.From = {1, before / after, 1, 0};
  grow.Reset();
  grow.Play();
}

void RightPanelUI::AddHeader(engine::SceneObject& panel) {
  // Counts from the right edge, so the buttons made first stand furthest right. Their offsets are
  // the gap plus 0, 32, 64 and 96, and the user sees Previous, Next, Notes, Delete from left to
  // right.
  int right = Look::Gap;
  const auto add = [&](const char* icon, const char* name, Kit::Click click) -> engine::Button& {
    const Place place{.Right = right, .Top = Look::Gap, .Width = HeaderButton, .Height = HeaderButton};
    right += HeaderButton;
    UIButtonEx& button = Kit::IconButton(panel, icon, name, place, std::move(click));
    button.Object().Get<engine::Widget>()->Depth = ButtonDepth;
    return button;
  };
  _delete = &add("Delete", "Delete", [this] { Proxy().Actions.Misc.OnDeleteButtonClick(); });
  _delete->Object().Get<SpriteColorToggle>()->SpriteActiveColor = Look::Danger;
  Kit::Enable(*_delete, false);
  // The attachments panel is read at the click, so the scene may set it after Build, but before
  // the user can press the button.
  _notes = &add("Note", "Notes", [this] { GenericObjectAttachmentsPanel->Open(); });
  _notesIndicator = &Kit::AddDot(*_notes);
  _next = &add("Next", "Next", [this] { Proxy().Actions.Misc.OnNextItemButtonClick(); });
  _previous = &add("Previous", "Previous", [this] { Proxy().Actions.Misc.OnPreviousItemButtonClick(); });
}

void RightPanelUI::AddCopyAndPaste(engine::SceneObject& panel) {
  engine::Widget& row = Kit::Add(panel, "Copy and paste", {.Left = 16, .Right = 16, .Height = Look::Row});
  // Anchored to the tab container, so Build has to create that before it calls AddCopyAndPaste.
  row.Top = {&_tabContainer->Object(), 0, -Look::Gap};
  row.Follow = engine::Following::EveryFrame;  // the tab container above changes its height with the page
  const auto add = [&](const char* name, int index, void (RightPanelActions::*action)()) {
    return &Kit::TextButton(row.Object(), name, Kit::ButtonKind::Plain, ParameterPage::InRow(index, 2),
                            [this, action] { (Proxy().Actions.RightPanel.*action)(); });
  };
  _copy = add("Copy", 0, &RightPanelActions::OnCopyButtonClick);
  _paste = add("Paste", 1, &RightPanelActions::OnPasteButtonClick);
}

RightPanelUI& RightPanelUI::Build(engine::SceneObject& panel) {
  RightPanelUI& made = panel.Add<RightPanelUI>();
  made._tabContainer = &Kit::Plate(panel, {}, {.Left = 0, .Right = 0, .Top = 0});
  engine::SceneObject& card = made._tabContainer->Object();
  card.Name = "TabContainer";
  made._tabContainer->Pivot = {0.5f, 1};
  Kit::Plate(card, {}, {.Left = 0, .Right = 0, .Bottom = 0, .Height = 1}, Look::Line).Follow =
      engine::Following::EveryFrame;
  engine::Tween& grow = card.Add<engine::Tween>();
  grow.Kind = engine::TweenKind::Scale;
  // The end scale is constant; UpdateTabContainerHeight sets the start anew before each run.
  grow.To = {1, 1, 1, 0};
  grow.Duration = 0.2f;

  // The pages are children of the panel and not of the card, so the card's scale animation does
  // not stretch their contents.
  for (const auto& [page, build] : Pages) made._tabPages[page] = build(panel).Get<engine::Widget>();
  made.AddHeader(panel);
  made.AddCopyAndPaste(panel);
  return made;
}

}  // namespace tessor
