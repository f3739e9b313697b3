#pragma once
#include <functional>
#include <string>
#include <vector>

#include "model/catalogue/CatalogItems.h"
#include "model/catalogue/CatalogService.h"
#include "viewmodel/UiEnums.h"

namespace tessor {

class IDownloadToken;
class UiCommandContext;

// Tracks the side browser's pending catalogue requests. Only answers to the newest request are shown.
class CatalogueRequests {
 public:
  // Starts a request and returns its number. Answers to earlier requests are dropped from now on.
  int Begin() { return ++_newest; }
  bool IsNewest(int request) const { return request == _newest; }

  // Keeps the download token of a catalogue list (such as the manufacturers) alive, so that the list stays cached and
  // its entries stay the same objects until ClearCaches.
  void Keep(Ref<IDownloadToken> token) { _tokens.push_back(std::move(token)); }
  void ClearCaches();  // keeps the tokens of unfinished downloads

 private:
  int _newest = 0;
  std::vector<Ref<IDownloadToken>> _tokens;
};

// One request of the open tab to its catalogue. Each loaded list is passed to `show`, unless a newer request has begun
// in the meantime; a failure is shown in the side browser.
class SidebrowserRequest {
 public:
  using Vendor = Ref<RootSidebrowserCategoryNode>;
  using Series = Ref<ChildSidebrowserCategoryNode>;
  template <class TList>
  using Show = std::function<void(const TList&)>;

  SidebrowserRequest(UiCommandContext& context, Ref<ICatalogService> service);

  // Raises an InvalidOperationError if the catalogue has no manufacturers.
  void LoadManufacturers(Show<ICatalogService::RootNodes> show) const;
  void LoadSeries(const Vendor& manufacturer, Show<ICatalogService::ChildNodes> show) const;
  void LoadItems(const Vendor& manufacturer, const Series& series, Show<ICatalogService::Items> show) const;

 private:
  template <class TList>
  void Load(const Ref<IDownloadToken>& token, Show<TList> show) const;
  void ShowError() const;

  UiCommandContext& _context;
  Ref<ICatalogService> _service;
  UiTab _tab;
  int _number;
};

// Fills the side browser from a catalogue: manufacturers, the series of one, the entries of one series.
namespace CatalogServiceSidebrowserPopulationHelper {

// What clicking or dragging an entry of a tab does.
struct SidebrowserItemInteractionData {
  std::function<void(Ref<ICatalogItem>)> WorkAreaDropCallback;  // also called for a double click
  tessor::ClickInteractionMode ClickInteractionMode = tessor::ClickInteractionMode::DoubleClick;
  std::function<void(Ref<ICatalogItem>)> SingleClickCallback = {};
};

// What the side browser shows for one tab. Titles are in the user's language.
struct Catalogue {
  UiTab Tab;
  Ref<IDatabaseCatalogService> Service;
  SidebrowserItemInteractionData Interaction;
  std::string VendorListTitle, SeriesListTitle;
};
using Vendor = SidebrowserRequest::Vendor;
using Series = SidebrowserRequest::Series;

void SidebrowserShowErrorAndHideLoading(UiCommandContext& context);

void GetDefaultSidebrowserItems(UiCommandContext& context, const Catalogue& catalogue);
void GetSidebrowserItems(UiCommandContext& context, const Catalogue& catalogue, Vendor manufacturer, Series series);
// These two functions do nothing if the catalogue's tab is no longer the open one.
void SelectManufacturerAndGetDefaultItems(UiCommandContext& context, const Catalogue& catalogue, Vendor manufacturer);
void SelectSeriesAndGetItems(UiCommandContext& context, const Catalogue& catalogue, Vendor manufacturer, Series series);

}  // namespace CatalogServiceSidebrowserPopulationHelper

}  // namespace tessor
