/*
 * Loads a catalogue step by step, manufacturers, then series, then items, and fills the side
 * browser after each step. A SidebrowserRequest takes a number when it is constructed, and its
 * copies carry that number through the nested callbacks. Load compares it with the newest number
 * when a list arrives, so an outdated answer is dropped at whichever step it occurs. The functions
 * at the end enter this chain at different steps, depending on what the user chose.
 */
#include "viewmodel/interactions/sidebrowser/SidebrowserPopulation.h"

#include "catalogue/resources/ResourcesProvider.h"
#include "model/project/Framework.h"
#include "viewmodel/UiCommandContext.h"
#include "viewmodel/UiState.h"

namespace tessor {

void CatalogueRequests::ClearCaches() {
  std::erase_if(_tokens, [](const Ref<IDownloadToken>& token) { return token->IsDownloaded(); });
}

// Construct one request per user action and copy it for later steps: constructing another would
// make the first stale. With the counter at 4, this one gets 5, and answers to 4 are no longer
// shown.
SidebrowserRequest::SidebrowserRequest(UiCommandContext& context, Ref<ICatalogService> service)
    : _context(context),
      _service(std::move(service)),
      _tab(context.UiState.LeftPanel.ActiveTab()),
      _number(context.CatalogueRequests->Begin()) {
  context.UiState.Sidebrowser.ShowSidebrowserLoading();
  context.UiState.Sidebrowser.HideSidebrowserError();
}

template <class TList>
void SidebrowserRequest::Load(const Ref<IDownloadToken>& token, Show<TList> show) const {
  // Holds a plain pointer to the token, which adds no ownership; Keep below holds the token while
  // the download runs, and ClearCaches spares it until it is downloaded.
  const auto finish = [request = *this, show, list = token.get()] {
    if (request._context.CatalogueRequests->IsNewest(request._number)) show(ResultOf<TList>(*list));
  };
  // A list that is already there is shown before Load returns, so callers must be ready for `show`
  // to run at once.
  if (token->IsDownloaded()) return finish();
  _context.CatalogueRequests->Keep(token);
  token->DownloadFinished(finish);
  token->DownloadError([request = *this](const DataRetrievalException&) { request.ShowError(); });
}

void SidebrowserRequest::ShowError() const {
  // An error is hidden only if a newer request in the same tab has superseded this one. After a change of tab it is
  // still shown, since the user should learn that the catalogue can't be reached.
  const bool isSameTab = _context.UiState.LeftPanel.ActiveTab() == _tab;
  // Example: request 4 was made in the Tile tab and 5 is the newest. If Tile is still open, a
  // failure of 4 is hidden; if Joint is open, it is shown.
  if (isSameTab && !_context.CatalogueRequests->IsNewest(_number)) return;
  CatalogServiceSidebrowserPopulationHelper::SidebrowserShowErrorAndHideLoading(_context);
}

void SidebrowserRequest::LoadManufacturers(Show<ICatalogService::RootNodes> show) const {
  const auto provider = _context.Framework.ResourceDownloadManager->MakeResourceProvider();
  // Load calls this in place of `show`, so it runs only while the request is the newest; an
  // outdated empty list raises nothing.
  const auto check = [show](const ICatalogService::RootNodes& manufacturers) {
    if (manufacturers.empty()) throw InvalidOperationError("Database load error or no manufacturers supplied!");
    show(manufacturers);
  };
  // The list type is spelled out because it can't be deduced from a lambda; the two functions
  // below pass a std::function, from which it can.
  Load<ICatalogService::RootNodes>(provider->StartLoadingManufacturers(_service), check);
}

void SidebrowserRequest::LoadSeries(const Vendor& manufacturer, Show<ICatalogService::ChildNodes> show) const {
  const auto provider = _context.Framework.ResourceDownloadManager->MakeResourceProvider();
  Load(provider->StartLoadingSeries(_service, manufacturer), std::move(show));
}

void SidebrowserRequest::LoadItems(const Vendor& manufacturer, const Series& series,
                                   Show<ICatalogService::Items> show) const {
  const auto provider = _context.Framework.ResourceDownloadManager->MakeResourceProvider();
  Load(provider->StartLoadingItems(_service, manufacturer, series), std::move(show));
}

namespace CatalogServiceSidebrowserPopulationHelper {

namespace {

SidebrowserStates::Items MakeEntries(const Catalogue& catalogue, const ICatalogService::Items& items) {
  const SidebrowserItemInteractionData& interaction = catalogue.Interaction;
  SidebrowserStates::Items entries;
  for (const Ref<ICatalogItem>& item : items) {
    // Callback and item are captured by value, as the entries can outlive the catalogue and the
    // list they were made from.
    const auto drop = [callback = interaction.WorkAreaDropCallback, item] { callback(item); };
    const auto click = [callback = interaction.SingleClickCallback, item] { callback(item); };
    entries.push_back(
        New<StandardSidebrowserItem>(catalogue.Service, item, drop, interaction.ClickInteractionMode, false, click));
  }
  return entries;
}

// Shows `series` and loads its items. `series` is null for a manufacturer that has none.
void PopulateElements(UiCommandContext& context, const SidebrowserRequest& request, const Catalogue& catalogue,
                      const Vendor& manufacturer, const Series& series) {
  SidebrowserStates& browser = context.UiState.Sidebrowser;
  browser.FillDisplayedSeriesList(series ? std::vector{series} : std::vector<Series>());
  if (series) browser.SetSelectedSeries(series);
  browser.StoreTabInfo(catalogue.Tab, manufacturer, series);
  // No loading of items will follow, so the loading sign that the request's constructor showed is
  // hidden here.
  if (!series) return browser.HideSidebrowserLoading();
  request.LoadItems(manufacturer, series, [&browser, catalogue, series](const ICatalogService::Items& items) {
    browser.FillSidebrowserItems(series, MakeEntries(catalogue, items));
    browser.HideSidebrowserLoading();
  });
}

using Choose = std::function<Series(const ICatalogService::ChildNodes&)>;
// Selects the manufacturer, loads its series and lets `choose` pick the one to open.
// GetDefaultSidebrowserItems passes GetDefaultChildItem, while GetSidebrowserItems passes a
// function that ignores the list and returns the series it was given.
void ShowSeries(UiCommandContext& context, const SidebrowserRequest& request, const Catalogue& catalogue,
                const Vendor& manufacturer, const Choose& choose) {
  context.UiState.Sidebrowser.SetSelectedVendor(manufacturer);
  const auto show = [&context, request, catalogue, manufacturer, choose](const ICatalogService::ChildNodes& series) {
    context.UiState.Sidebrowser.FillSeriesList(series, catalogue.SeriesListTitle);
    PopulateElements(context, request, catalogue, manufacturer, choose(series));
  };
  request.LoadSeries(manufacturer, show);
}

bool IsOpen(const UiCommandContext& context, const Catalogue& catalogue) {
  return context.UiState.LeftPanel.ActiveTab() == catalogue.Tab;
}

}  // namespace

void SidebrowserShowErrorAndHideLoading(UiCommandContext& context) {
  context.UiState.Sidebrowser.ShowSidebrowserError();
  context.UiState.Sidebrowser.HideSidebrowserLoading();
}

void GetDefaultSidebrowserItems(UiCommandContext& context, const Catalogue& catalogue) {
  const SidebrowserRequest request(context, catalogue.Service);
  request.LoadManufacturers([&context, request, catalogue](const ICatalogService::RootNodes& manufacturers) {
    context.UiState.Sidebrowser.FillVendorList(manufacturers, catalogue.VendorListTitle);
    ShowSeries(context, request, catalogue, GetDefaultRootItem(manufacturers), GetDefaultChildItem);
  });
}

void GetSidebrowserItems(UiCommandContext& context, const Catalogue& catalogue, Vendor manufacturer, Series series) {
  const SidebrowserRequest request(context, catalogue.Service);
  const auto show = [&context, request, catalogue, manufacturer, series](const ICatalogService::RootNodes& all) {
    context.UiState.Sidebrowser.FillVendorList(all, catalogue.VendorListTitle);
    ShowSeries(context, request, catalogue, manufacturer, [series](const auto&) { return series; });
  };
  request.LoadManufacturers(show);
}

void SelectManufacturerAndGetDefaultItems(UiCommandContext& context, const Catalogue& catalogue, Vendor manufacturer) {
  // Checked before the request is made, whose constructor would otherwise supersede the open tab's
  // request and show the loading sign.
  if (!IsOpen(context, catalogue)) return;
  const SidebrowserRequest request(context, catalogue.Service);
  ShowSeries(context, request, catalogue, manufacturer, GetDefaultChildItem);
}

void SelectSeriesAndGetItems(UiCommandContext& context, const Catalogue& catalogue, Vendor manufacturer,
                             Series series) {
  if (!IsOpen(context, catalogue)) return;
  const SidebrowserRequest request(context, catalogue.Service);
  // Starts at the last step: the manufacturer and series lists aren't loaded again, only the
  // items.
  context.UiState.Sidebrowser.SetSelectedVendor(manufacturer);
  PopulateElements(context, request, catalogue, manufacturer, series);
}

}  // namespace CatalogServiceSidebrowserPopulationHelper

}  // namespace tessor
