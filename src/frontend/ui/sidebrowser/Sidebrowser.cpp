#include "frontend/ui/sidebrowser/Sidebrowser.h"

#include <algorithm>

#include "engine/ui/ScrollView.h"
#include "frontend/ui/kit/Kit.h"
#include "frontend/ui/panel/HelpTips.h"
#include "frontend/ui/panel/UiHelper.h"
#include "math/vectors/Colors.h"
#include "math/vectors/MathHelper.h"
#include "utility/EnumerableExtensions.h"
#include "utility/Text.h"
#include "viewmodel/UiProxy.h"

namespace tessor {

namespace {

using engine::SceneObject;
using Kit::TextLook;

constexpr int Margin = 8, TileGap = 4, FooterHeight = 40, DropDepth = 4, DragDepth = 30;
constexpr std::size_t MostPreviews = 200;  // in a longer list, the previews far out of sight are freed

// Series are sorted by name, except that the one with a maker's whole range (id "-1") comes first.
bool ComesBefore(const SidebrowserEvents::Series& a, const SidebrowserEvents::Series& b) {
  const auto isWholeRange = [](const auto& node) {
    const auto series = As<SidebrowserSeriesItem>(node);
    return series && series->SeriesId == "-1";
  };
  if (isWholeRange(a) != isWholeRange(b)) return isWholeRange(a);
  return CompareText(ToLower(a->Name), ToLower(b->Name)) < 0;
}

}  // namespace

void Sidebrowser::OnCreated() {
  _currentTab = Proxy().Properties.State.LeftPanel.ActiveTab();
  SidebrowserEvents& events = Proxy().WeakEvents.Sidebrowser;
  On(events.FillSidebrowserItems,
     [this](const Series& series, const Items& items) { FillSidebrowserCollection(series, items); });
  On(events.FillSidebrowserVendorList, [this](const std::vector<Vendor>& vendors, const std::string& title) {
    FillSidebrowserVendorList(vendors, title);
  });
  On(events.FillSidebrowserSeriesList, [this](const std::vector<Series>& series, const std::string& title) {
    _series = series;
    _seriesTitleText = title;
    // The series selector is shown before the series' items arrive, so that the user can choose another series if
    // loading them fails.
    _header->ShowSeriesSelection(series.size() > 1);
  });
  On(events.FillSidebrowserDisplayedSeriesList,
     [this](const std::vector<Series>& series) { FillSidebrowserDisplayedSeriesList(series); });
  On(events.ShowSidebrowserLoading, [this] {
    _loadingPanel->SetActive(true);
    _header->RemoveFilters();  // the coming entries bring their own, which would close a list that is open
  });
  On(events.HideSidebrowserLoading, [this] { _loadingPanel->SetActive(false); });
  On(events.ShowSidebrowserError, [this] { OnShowSidebrowserError(); });
  On(events.HideSidebrowserError, [this] { _errorPanel->SetActive(false); });
  On(events.SetSelectedVendor, [this](const Vendor& vendor) { SelectVendor(vendor); });
  On(events.SetSelectedSeries, [this](const Series& series) { SelectSeries(series); });
  On(Proxy().WeakEvents.LeftPanel.TabChangedEvent, [this](UiTab tab) { OnTabChanged(tab); });
  _scrollView->Stopped.Add(WhileAlive([this] { UpdatePreviewQueue(); }));
  _header->OnFilteringChanged.Add(
      WhileAlive([this](const std::vector<FilterSelection>& filters) { OnSidebrowserFilterChanged(filters); }));
}

// The tab that is open at the start gets no TabChangedEvent, so the browser has to ask for its content.
void Sidebrowser::OnEnabled() {
  if (_currentTab == UiTab::WallMural) Proxy().Actions.Sidebrowser.OnSidebrowserEnabled();
}

void Sidebrowser::OnFrame() {
  const bool isCovered = _loadingPanel->Active() || _errorPanel->Active();
  const bool hasTiles = std::ranges::any_of(_sections, [](const Section& section) {
    return std::ranges::any_of(section.Tiles, [](const auto& tile) { return tile->Active(); });
  });
  _noResultsObject->SetActive(!isCovered && !hasTiles);
  Hub().DragAndDropHelpArrow->AskForRoom(IsRoomWanted());
}

// Whether a room is what the user needs next, and the work area is free for saying so.
bool Sidebrowser::IsRoomWanted() const {
  const UiProxyProperties& planner = Proxy().Properties;
  const bool isFree = !_dropCollider->Active() && !_manufacturerSeriesPanel->Object().Active() &&
                      !planner.State.IsCreateModeToolActive && !UiHelper::Covered();
  const bool isWanted = _currentTab == UiTab::WallMural && !planner.MiscProperties.HasRoom();
  return isFree && isWanted && planner.MiscProperties.ShowHelpTips();
}

// The old tab's makers and series are cleared at once: a click on one would query the new tab's catalogue with it.
void Sidebrowser::OnTabChanged(UiTab tab) {
  if (tab != _currentTab) _header->Clear();
  _currentTab = tab;
  _tabChanged = true;
  OnManufacturerSeriesPanelCloseButtonClick();
  _manufacturers.clear();
  _series.clear();
  Hub().HideOverlayHelpElements();
}

void Sidebrowser::OnManufacturerSeriesPanelCloseButtonClick() { _manufacturerSeriesPanel->Close(); }

void Sidebrowser::OnShowSidebrowserError() {
  _errorPanel->SetActive(true);
  OnManufacturerSeriesPanelCloseButtonClick();
}

void Sidebrowser::FillSidebrowserVendorList(const std::vector<Vendor>& vendors, const std::string& title) {
  OnManufacturerSeriesPanelCloseButtonClick();
  _manufacturers = vendors;
  _series.clear();
  _header->ShowVendorSelection(vendors.size() > 1);
  _vendorTitleText = title;
}

void Sidebrowser::SelectVendor(const Vendor& vendor) {
  if (vendor != _selectedVendor) _series.clear();  // the listed series belong to the previous maker
  _header->ShowSeriesSelection(_series.size() > 1);
  _selectedVendor = vendor;
  _manufacturerSeriesPanel->Select(vendor);
  _header->VendorName->SetText(vendor->Name);
}

void Sidebrowser::SelectSeries(const Series& series) {
  _selectedSeries = series;
  _manufacturerSeriesPanel->Select(series);
}

void Sidebrowser::OnVendorNameClick() {
  if (_manufacturers.size() < 2) return OnManufacturerSeriesPanelCloseButtonClick();
  std::vector<Vendor> sorted = _manufacturers;
  std::ranges::stable_sort(sorted, [](const Vendor& a, const Vendor& b) { return CompareText(a->Name, b->Name) < 0; });
  const auto entries = SelectArray(sorted, [this](const Vendor& vendor) {
    return ManufacturerSeriesPanel::Entry{
        vendor, [this, vendor] { Proxy().Actions.Sidebrowser.OnManufacturerChanged(vendor); }};
  });
  _manufacturerSeriesPanel->Show(_vendorTitleText, entries, _selectedVendor);
  Hub().HideOverlayHelpElements();
}

void Sidebrowser::OnSeriesNameClick() {
  if (_series.size() < 2) return OnManufacturerSeriesPanelCloseButtonClick();
  std::vector<Series> sorted = _series;
  std::ranges::stable_sort(sorted, ComesBefore);
  const auto entries = SelectArray(sorted, [this](const Series& series) {
    return ManufacturerSeriesPanel::Entry{
        series, [this, series] { Proxy().Actions.Sidebrowser.OnSeriesChanged(_selectedVendor, series); }};
  });
  _manufacturerSeriesPanel->Show(_seriesTitleText, entries, _selectedSeries);
  Hub().HideOverlayHelpElements();
}

void Sidebrowser::FillSidebrowserDisplayedSeriesList(const std::vector<Series>& series) {
  for (const Section& section : _sections) section.Object->Destroy();
  _sections.clear();
  for (const Series& each : series) _sections.push_back(AddSection(each, series.size() > 1));
  if (series.size() == 1) _header->FixedSeriesName->SetText(series.front()->Name);
}

Sidebrowser::Section Sidebrowser::AddSection(const Series& series, bool hasTitle) {
  SceneObject& section = _table->Object().AddChild(series->Name);
  section.Add<engine::Grid>();
  if (hasTitle)
    Kit::Text(section, {}, {.Width = 200, .Height = 28}, {.Size = 13, .Strong = true}).SetText(series->Name);
  SceneObject& grid = section.AddChild("Tiles");
  engine::Grid& tiles = grid.Add<engine::Grid>();
  tiles.Columns = 2;
  tiles.Gap = {TileGap, TileGap};
  return {series, &section, &grid};
}

void Sidebrowser::FillSidebrowserCollection(const Series& series, const Items& items) {
  const auto section = std::ranges::find(_sections, series, &Section::Node);
  if (section == _sections.end()) throw InvalidOperationError("The series has no section in the side browser.");
  for (const auto& tile : section->Tiles) tile->Destroy();
  section->Tiles.clear();
  for (const Ref<SidebrowserItem>& item : items) section->Tiles.push_back(&AddTile(*section->Grid, item));
  section->Grid->Get<engine::Grid>()->Layout();

  _header->UpdateSidebrowserHeaderAndFilters(_series.size() > 1, _currentTab, items);
  Run(ShowList(std::exchange(_tabChanged, false)));
}

SceneObject& Sidebrowser::AddTile(SceneObject& grid, const Ref<SidebrowserItem>& item) {
  if (const auto toggle = As<ToggleSidebrowserItem>(item))
    return ToggleSidebrowserCollectionItemContainer::Build(grid, toggle);
  const auto uncoverWorkArea = [this] { OnManufacturerSeriesPanelCloseButtonClick(); };
  return SidebrowserCollectionItemContainer::Build(grid, As<StandardSidebrowserItem>(item), *_dragLayer, *_dropCollider,
                                                   uncoverWorkArea);
}

// Only catalogue entries are filtered. Tool entries have no properties to filter by and stay visible.
void Sidebrowser::OnSidebrowserFilterChanged(const std::vector<FilterSelection>& appliedFilters) {
  for (const Section& section : _sections) {
    for (const auto& tile : section.Tiles)
      if (const auto* container = tile->Get<SidebrowserCollectionItemContainer>())
        tile->SetActive(ItemPassesFilters(*container->Properties()->Item, appliedFilters));
    section.Grid->Get<engine::Grid>()->Layout();
  }
  Run(ShowList(true));
}

// Waits for the end of the frame, because which entries are visible is known only once the list has its new size.
Routine Sidebrowser::ShowList(bool fromStart) {
  co_await Wait::EndOfFrame();
  if (fromStart) _scrollView->ToStart();
  UpdatePreviewQueue();
}

// Restarts the download of previews, visible entries first. A list longer than MostPreviews frees the previews that are
// far out of sight.
void Sidebrowser::UpdatePreviewQueue() {
  std::vector<engine::Alive<SidebrowserItemPreview>> queue;
  for (const Section& section : _sections)
    for (const auto& tile : section.Tiles) queue.push_back(tile->Get<SidebrowserItemPreview>());
  if (queue.size() > MostPreviews)
    std::erase_if(queue, [](const auto& preview) {
      const bool isFar = preview->IsOutOfBounds();
      if (isFar) preview->DestroyPreview();
      return isFar;
    });
  std::stable_partition(queue.begin(), queue.end(), [this](const auto& preview) {
    return _scrollView->Shows(*preview->Object().template Get<engine::Widget>());
  });
  _previewDownloads.Stop();
  _previewDownloads = Run(DownloadPreviews(std::move(queue)));
}

// Downloads the previews one at a time, in the order of `queue`.
Routine Sidebrowser::DownloadPreviews(std::vector<engine::Alive<SidebrowserItemPreview>> queue) {
  const auto downloads = Proxy().Framework.ResourceDownloadManager;
  for (const auto& preview : queue) {
    if (!preview) continue;
    const auto isFinished = std::make_shared<bool>(false);
    preview->DownloadPreview(downloads, [isFinished] { *isFinished = true; });
    const auto isOver = [isFinished, preview] { return *isFinished || !preview; };
    co_await Wait::Until(isOver);
  }
}

Sidebrowser& Sidebrowser::Build(SceneObject& content, SceneObject& workArea) {
  Sidebrowser& browser = content.Add<Sidebrowser>();
  engine::Widget& dragLayer = Kit::Add(content.Above<engine::UiRoot>()->Object(), "DragLayer", {});
  dragLayer.Depth = DragDepth;
  browser._dragLayer = &dragLayer.Object();
  browser.BuildWorkArea(workArea);

  browser._header = &SidebrowserHeaderUI::Build(content);
  browser._header->VendorSelectionAvailableButton->Clicked.Add([&browser] { browser.OnVendorNameClick(); });
  browser._header->FixedSeriesButton->Clicked.Add([&browser] { browser.OnSeriesNameClick(); });
  engine::Sprite& line = Kit::Plate(content, {}, {.Left = 0, .Right = 0, .Height = 1}, Look::Line);
  browser.TieBelowHeader(line, Margin - 1);

  browser._scrollView = &Kit::ScrollArea(content, {.Left = Margin, .Right = 1, .Bottom = FooterHeight});
  browser.TieBelowHeader(*browser._scrollView, 2 * Margin);
  SceneObject& table = Kit::Add(browser._scrollView->Object(), "Table", {.Left = 0, .Top = 0}).Object();
  browser._table = &table.Add<engine::Grid>();
  browser._table->Gap = {0, Margin};
  const Place footer{.Left = 0, .Right = 1, .Bottom = 0, .Height = FooterHeight};
  SidebrowserScrollingUI::Build(Kit::Add(content, "Footer", footer).Object(), *browser._scrollView);
  browser.BuildCovers(content);
  return browser;
}

// The drop collider covers the work area while an entry is dragged, to notice when that gets there.
void Sidebrowser::BuildWorkArea(SceneObject& workArea) {
  engine::Widget& dropCollider = Kit::Add(workArea, "DropCollider", Place::Whole());
  dropCollider.Depth = DropDepth;
  _dropCollider = &dropCollider.Object();
  dropCollider.TakesPointer = true;
  _dropCollider->SetActive(false);
  _manufacturerSeriesPanel = &ManufacturerSeriesPanel::Build(workArea);
}

// The widget follows the header in every frame, because the header's height changes with its filters.
void Sidebrowser::TieBelowHeader(engine::Widget& widget, int distance) {
  widget.Top = {&_header->Object(), 0, -distance};
  widget.Follow = engine::Following::EveryFrame;
}

// Builds the three overlays that can cover the list of entries: no results, loading and error.
void Sidebrowser::BuildCovers(SceneObject& content) {
  const auto addCover = [&](const char* name, float alpha) -> SceneObject& {
    const Place place{.Left = 0, .Right = 1, .Bottom = FooterHeight};
    engine::Sprite& cover = Kit::Plate(content, {}, place, Colors::WithAlpha(Look::White, alpha));
    TieBelowHeader(cover, Margin);
    cover.Object().Name = name;
    cover.Depth = 2;
    cover.TakesPointer = true;
    cover.Object().SetActive(false);
    return cover.Object();
  };
  const TextLook look{.Colour = Look::Muted, .Align = engine::TextAlign::Centre};
  _noResultsObject = &addCover("No results", 1);
  Kit::Text(*_noResultsObject, "Nothing found", {.Width = 200, .Height = 44}, look);

  _loadingPanel = &addCover("Loading", 0.8f);
  Kit::Spinner(*_loadingPanel, {}, Look::Accent);

  _errorPanel = &addCover("Error", 1);
  Kit::Icon(*_errorPanel, "Warning", {.Top = 80}, Look::Muted);
  Kit::Text(*_errorPanel, "The catalogue could not be loaded.", {.Top = 110, .Width = 200, .Height = 44}, look);
  Kit::TextButton(*_errorPanel, "Retry", Kit::ButtonKind::Plain, {.Top = 160, .Width = 140, .Height = 32},
                  [this] { Proxy().Actions.Sidebrowser.OnRetryButtonClick(); });
}

void SidebrowserScrollingUI::OnFrame() {
  constexpr float epsilon = 0.02f;
  // The scroll bar is hidden while the list fits. Asking it spares measuring a list of a thousand entries again.
  const engine::Slider& bar = *_scrollView->Bar;
  const bool scrolls = bar.Object().Active();
  _scrollUpButton->SetActive(scrolls && bar.Value() < 1 - epsilon);
  _scrollDownButton->SetActive(scrolls && bar.Value() > epsilon);
}

SidebrowserScrollingUI& SidebrowserScrollingUI::Build(SceneObject& footer, engine::ScrollView& scrollView) {
  constexpr float step = 1.2f;
  constexpr int size = 32;
  SidebrowserScrollingUI& ui = footer.Add<SidebrowserScrollingUI>();
  ui._scrollView = &scrollView;
  const auto addButton = [&](const char* icon, int right, float steps) {
    const Place place{.Right = right, .Width = size, .Height = size};
    return &Kit::IconButton(footer, icon, {}, place, [&scrollView, steps] { scrollView.Scroll(steps); }).Object();
  };
  ui._scrollUpButton = addButton("Up", Margin + size, step);
  ui._scrollDownButton = addButton("Down", Margin, -step);
  return ui;
}

}  // namespace tessor
