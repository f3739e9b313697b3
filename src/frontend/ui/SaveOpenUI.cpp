/*
 * Runs the dialog for saving and opening projects, with a column of tabs and one page per tab.
 * AddContent builds the shared file browser and error panel first, then the pages, which are given
 * both. Show takes the callbacks for either purpose, offers the tabs that suit it and chooses the
 * first of them. The callbacks are kept until the next Show, so that Close can cancel through
 * them.
 */
#include "frontend/ui/SaveOpenUI.h"

#include "engine/ui/Grid.h"
#include "engine/ui/Tween.h"
#include "frontend/Deployment.h"
#include "frontend/ui/ExportPages.h"
#include "frontend/ui/FileBrowserPages.h"
#include "frontend/ui/HalcyraPage.h"
#include "frontend/ui/Kit.h"

namespace tessor {
namespace {

constexpr int Margin = 16, Top = 64, TabWidth = 184, TabHeight = 44, BodyLeft = Margin + TabWidth + 24;
constexpr int ErrorDepth = 5;  // in front of the file browser
constexpr Place Body{.Left = BodyLeft, .Right = Margin, .Top = Top, .Bottom = Margin};

const Kit::TabLook PageLook{.Icon = {.Left = 12, .Width = 24, .Height = 24},
                            .Word = {.Left = 48, .Right = 8, .Height = 24},
                            .HoveredPlate = Look::Ground,
                            .CheckedPlate = Look::AccentPale};

}  // namespace

void SaveOpenUI::Show(const StorageCallbacks& callbacks) {
  engine::Tween& slide = *Object().Get<engine::Tween>();
  // While the card is sliding, the request waits for the end of the slide with its own copy of the
  // callbacks, then starts over.
  if (Object().Active() && slide.Active()) {
    slide.Finished.Add([this, callbacks] { Show(callbacks); });
    return;
  }
  // Going inactive turns the pages off through OnDisabled, so Initialize meets no active page, as
  // IStoragePage promises.
  Object().SetActive(false);
  _activeCallback = callbacks;
  const bool saves = std::holds_alternative<SaveRoomUICallbacks>(callbacks);
  _title->SetKey(saves ? "UI_SAVE_TITLE" : "UI_LOAD_TITLE");
  IStoragePage* first = nullptr;
  for (const Tab& tab : _tabs) {
    const bool offered = saves ? tab.Saves : tab.Opens;
    tab.Button->Object().Parent()->SetActive(offered);
    if (!offered) continue;
    tab.Page->Initialize(callbacks);
    if (!first) first = tab.Page.Get();
  }
  Open();
  _tabButtons->Get<engine::Grid>()->Layout();
  // LocalPage is added first and offered for both purposes, so the dialog opens on it.
  if (first) TabButtonClick(*first);
}

void SaveOpenUI::TabButtonClick(const IStoragePage& clicked) {
  for (const Tab& tab : _tabs) {
    // Pages are told apart by address; one that isn't in _tabs would switch all of them off.
    const bool chosen = tab.Page.Get() == &clicked;
    tab.Page->Object().SetActive(chosen);
    tab.Button->SetIsChecked(chosen);
  }
}

void SaveOpenUI::Close() {
  // The callback is copied out before it is called: if it leads to another Show, _activeCallback
  // is replaced while the callback still runs.
  const auto cancel = std::visit([](const StorageCallbackBase& each) { return each.CancelCallback; }, _activeCallback);
  cancel();
}

void SaveOpenUI::OnDisabled() {
  for (const Tab& tab : _tabs) tab.Page->Object().SetActive(false);
}

template <class TPage>
void SaveOpenUI::AddPage(engine::SceneObject& card, bool saves, bool opens) {
  engine::SceneObject& object = Kit::Add(card, "Page", Body).Object();
  object.SetActive(false);
  TPage& page = object.Add<TPage>();
  // Both have to be set before AddContent, which may already use them.
  page.ErrorPanelObject = _errorPanel;
  page.FileBrowser = _fileBrowser;
  page.AddContent();
  ToggleSprite& button =
      Kit::Tab(*_tabButtons, page.PageIconSpriteName(), page.PageName(), {.Width = TabWidth, .Height = TabHeight},
               PageLook, [this, &page] { TabButtonClick(page); });
  _tabs.push_back({&page, &button, saves, opens});
}

void SaveOpenUI::RetryButtonClick() {
  // Hidden before the retry, so that a page which fails again can bring the panel back.
  _errorPanel->SetActive(false);
  for (const Tab& tab : _tabs)
    if (tab.Page->Object().Active()) tab.Page->OnRetryButtonClick();
}

void SaveOpenUI::AddErrorPanel(engine::SceneObject& card) {
  engine::Widget& panel = Kit::Add(card, "ErrorPanel", Body);
  panel.Depth = ErrorDepth;
  engine::SceneObject& object = panel.Object();
  _errorPanel = &object;
  Kit::Background(object);
  Kit::Text(object, "Something went wrong. Please try again.", {.Left = 0, .Right = 0, .Top = 200, .Height = 24},
            {.Size = 16, .Align = engine::TextAlign::Centre});
  Kit::TextButton(object, "Retry", Kit::ButtonKind::Primary, {.Top = 244, .Width = 116, .Height = 36},
                  [this] { RetryButtonClick(); });
  object.SetActive(false);
}

void SaveOpenUI::AddContent(engine::SceneObject& card) {
  // The card's title is its first label, so it has to be fetched before labels are added here.
  _title = card.Below<engine::Label>(true).front();
  _tabButtons = &Kit::Add(card, "Tabs", {.Left = Margin, .Top = Top, .Width = TabWidth}).Object();
  _tabButtons->Add<engine::Grid>().Gap = {0, 4};
  // The tabs end at 16 + 184 = 200 and the body starts at 224; the line stands midway, at 212.
  Kit::Plate(card, {}, {.Left = BodyLeft - 12, .Top = Top, .Bottom = Margin, .Width = 1}, Look::Line);
  _fileBrowser = &FileBrowserUI::Build(card, Body);
  AddErrorPanel(card);
  AddPage<LocalPage>(card, true, true);
  AddPage<FloorPlanSavePage>(card, true, false);
  const Deployment services = Deployment::Read();
  // Without a cloud address only the first two pages exist. Sending by e-mail needs the service
  // address as well.
  if (services.CloudUrl.empty()) return;
  if (!services.ServiceUrl.empty()) AddPage<SendToEmailSavePage>(card, true, false);
  AddPage<HalcyraPage>(card, true, true);
}

}  // namespace tessor
