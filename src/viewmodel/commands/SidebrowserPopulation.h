#pragma once
#include <functional>
#include <string>
#include <vector>

#include "model/CatalogItems.h"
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
  void ClearCaches() { _tokens.clear(); }

 private:
  int _newest = 0;
  std::vector<Ref<IDownloadToken>> _tokens;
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
  Ref<ICatalogService> Service;
  SidebrowserItemInteractionData Interaction;
  std::string VendorListTitle, SeriesListTitle;
};
using Vendor = Ref<RootSidebrowserCategoryNode>;
using Series = Ref<ChildSidebrowserCategoryNode>;

void GetDefaultSidebrowserItems(UiCommandContext& context, const Catalogue& catalogue);
void GetSidebrowserItems(UiCommandContext& context, const Catalogue& catalogue, Vendor manufacturer, Series series);
void SelectManufacturerAndGetDefaultItems(UiCommandContext& context, const Catalogue& catalogue, Vendor manufacturer);
void SelectSeriesAndGetItems(UiCommandContext& context, const Catalogue& catalogue, Vendor manufacturer, Series series);

}  // namespace CatalogServiceSidebrowserPopulationHelper

}  // namespace tessor
