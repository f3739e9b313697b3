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

// Which answers of the catalogues the side browser still waits for. Only those to its newest request are shown.
class CatalogueRequests {
 public:
  // Answers to earlier requests are dropped from now on.
  int Begin() { return ++_newest; }
  bool IsNewest(int request) const { return request == _newest; }

  // Keeps a list, so that it and its nodes stay the same objects until the caches are cleared.
  void Keep(Ref<IDownloadToken> token) { _tokens.push_back(std::move(token)); }
  void ClearCaches();  // what is still on its way stays

 private:
  int _newest = 0;
  std::vector<Ref<IDownloadToken>> _tokens;
};

// What the open tab asks of its catalogue. Each list is handed on once it is there, unless something else was asked in
// the meantime; a failure is shown in the side browser.
class SidebrowserRequest {
 public:
  using Vendor = Ref<RootSidebrowserCategoryNode>;
  using Series = Ref<ChildSidebrowserCategoryNode>;
  template <class TList>
  using Show = std::function<void(const TList&)>;

  SidebrowserRequest(UiCommandContext& context, Ref<ICatalogService> service);

  // Raises an InvalidOperationError for a catalogue without any.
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

// How the entries of a tab react.
struct SidebrowserItemInteractionData {
  std::function<void(Ref<ICatalogItem>)> WorkAreaDropCallback;  // also after a double click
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
// Do nothing when another tab is open by now.
void SelectManufacturerAndGetDefaultItems(UiCommandContext& context, const Catalogue& catalogue, Vendor manufacturer);
void SelectSeriesAndGetItems(UiCommandContext& context, const Catalogue& catalogue, Vendor manufacturer, Series series);

}  // namespace CatalogServiceSidebrowserPopulationHelper

}  // namespace tessor
