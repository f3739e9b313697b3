/*
 * Runs the dialog in which projects are saved and opened, with one tab for each way of doing so.
 * AddContent builds the shared file browser and error panel and then the pages, which Adopt
 * connects to both. Show passes the callbacks to the pages that suit the purpose and opens the
 * first of them. Only one page is active at a time, because they all use the same browser.
 */
#include "frontend/ui/storage/SaveOpenUI.h"

#include <algorithm>

#include "engine/ui/Grid.h"
#include "engine/ui/Tween.h"
#include "frontend/catalogue/Deployment.h"
#include "frontend/ui/kit/Kit.h"
#include "frontend/ui/storage/EmailPages.h"
#include "frontend/ui/storage/FileBrowserPages.h"
#include "frontend/ui/storage/FloorPlanSavePage.h"
#include "frontend/ui/storage/HalcyraPage.h"

namespace tessor {
namespace {

// BodyLeft is 16 + 184 + 24 = 224, so the pages begin 24 to the right of the tabs.
constexpr int Margin = 16, Top = 64, TabWidth = 184, TabHeight = 44, BodyLeft = Margin + TabWidth + 24;
// The dialog's Widget::Depth. Closing the window with unsaved work opens this dialog, even over another one.
constexpr int InFrontOfOtherCards = 15;
constexpr Place Body{.Left = BodyLeft, .Right = Margin, .Top = Top, .Bottom = Margin};

const Kit::TabLook PageLook{.Icon = {.Left = 12, .Width = 24, .Height = 24},
                            .Word = {.Left = 48, .Right = 8, .Height = 24},
                            .CheckedColour = Look::AccentDark,
                            .HoveredPlate = Look::Ground,
                            .CheckedPlate = Look::AccentPale};

}  // namespace

void SaveOpenUI::Show(const StorageCallbacks& callbacks) {
  engine::Tween& slide = *Object().Get<engine::Tween>();
  // A card that is still sliding finishes first; Show then runs again with its own copy of the
  // callbacks.
  if (Object().Active() && slide.Active()) {
    slide.Finished.Add([this, callbacks] { Show(callbacks); });
    return;
  }
  // Deactivates the pages through OnDisabled, since Initialize expects that none is active.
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
  // Tabs were shown or hidden above, so the grid has to place the remaining ones anew.
  _tabButtons->Get<engine::Grid>()->Layout();
  if (first) TabButtonClick(*first);
}

// Whoever clicks on the open tab goes on typing, unless the name is being used or an error covers it.
void SaveOpenUI::TabButtonClick(IStoragePage& clicked) {
  // Read before the loop and the activation below, after which the page is active in any case.
  const bool wasOpen = clicked.Object().Active();
  for (const Tab& tab : _tabs) {
    const bool chosen = tab.Page.Get() == &clicked;
    if (!chosen) tab.Page->Object().SetActive(false);
    tab.Button->SetIsChecked(chosen);
  }
  clicked.Object().SetActive(true);  // last, since the pages share the file browser
  if (wasOpen && !clicked.IsWorking() && !_errorPanel->Object().Active()) clicked.TakeKeys();
}

bool SaveOpenUI::IsWorking() const {
  return std::ranges::any_of(_tabs, [](const Tab& tab) { return tab.Page->IsWorking(); });
}

void SaveOpenUI::Close() {
  // The pages stay visible while the card slides away, so their requests are ended now and not
  // only when they are deactivated.
  for (const Tab& tab : _tabs) tab.Page->Leave();
  SlidingCard::Close();
}

void SaveOpenUI::OnCloseButtonClick() {
  // The callback is copied, because it may show this dialog again and so replace _activeCallback.
  const auto cancel = std::visit([](const StorageCallbackBase& each) { return each.CancelCallback; }, _activeCallback);
  cancel();
}

void SaveOpenUI::OnDisabled() {
  for (const Tab& tab : _tabs) tab.Page->Object().SetActive(false);
}

engine::SceneObject& SaveOpenUI::AddPageObject() {
  engine::SceneObject& object = Kit::Add(*_tabButtons->Parent(), "Page", Body).Object();
  object.SetActive(false);
  return object;
}

void SaveOpenUI::Adopt(IStoragePage& page, bool saves, bool opens) {
  // Both are set before AddContent, so that a page can already use them while it builds its
  // content.
  page.ErrorPanel = _errorPanel;
  page.FileBrowser = _fileBrowser;
  page.AddContent();
  ToggleSprite& button =
      Kit::Tab(*_tabButtons, page.PageIconSpriteName(), page.PageName(), {.Width = TabWidth, .Height = TabHeight},
               PageLook, [this, &page] { TabButtonClick(page); });
  _tabs.push_back({&page, &button, saves, opens});
}

void SaveOpenUI::OnRetryButtonClick() {
  for (const Tab& tab : _tabs)
    if (tab.Page->Object().Active()) tab.Page->OnRetryButtonClick();
}

void SaveOpenUI::AddContent(engine::SceneObject& card) {
  Object().Get<engine::Widget>()->Depth += InFrontOfOtherCards;
  _title = card.Get<CardTitle>()->Text;
  _tabButtons = &Kit::Add(card, "Tabs", {.Left = Margin, .Top = Top, .Width = TabWidth}).Object();
  _tabButtons->Add<engine::Grid>().Gap = {0, 4};
  Kit::Plate(card, {}, {.Left = BodyLeft - 12, .Top = Top, .Bottom = Margin, .Width = 1}, Look::Line);
  // The browser and the error panel have to exist before the first AddPage, because Adopt hands
  // them to each page.
  _fileBrowser = &FileBrowserUI::Build(card, Body);
  _errorPanel = &StorageErrorPanel::Build(card, Body);
  _errorPanel->RetryButtonClick.Add([this] { OnRetryButtonClick(); });
  // The flags tell whether the page is offered for saving and for opening. The order counts, too:
  // Show opens the first page offered, which is this one in both cases.
  AddPage<LocalPage>(true, true);
  AddPage<FloorPlanSavePage>(true, false);
  const Deployment& services = Deployment::Current;
  // Without a cloud address, both the e-mail page and the cloud page are left out. The e-mail page
  // needs the content delivery service as well.
  if (services.CloudUrl.empty()) return;
  if (!services.ContentDelivery.serviceUrl.empty()) AddPage<SendToEmailSavePage>(true, false);
  AddPage<HalcyraPage>(true, true);
}

}  // namespace tessor
