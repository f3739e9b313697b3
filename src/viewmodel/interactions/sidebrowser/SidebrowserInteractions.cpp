/*
 * Routes events from the side browser's controls to the code for the open tab, which is read from
 * LeftPanel at the time of the event. Choosing a manufacturer or series builds a fresh Catalogue
 * and passes it to the population helper. A retry opens the whole tab again, while a refill only
 * rebuilds the wall tab's entries.
 */
#include "viewmodel/interactions/sidebrowser/SidebrowserInteractions.h"

#include "model/text/Localization.h"
#include "viewmodel/UiCommandContext.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/sidebrowser/CatalogueTabs.h"
#include "viewmodel/interactions/sidebrowser/FixedSidebrowserItems.h"
#include "viewmodel/interactions/sidebrowser/TabInteractions.h"

namespace tessor {

using namespace CatalogServiceSidebrowserPopulationHelper;

void SidebrowserInteractions::SelectManufacturer(UiCommandContext& context, Vendor manufacturer) {
  const UiTab tab = context.UiState.LeftPanel.ActiveTab();
  // Tabs without a catalogue are ignored here, since GetCatalogue would raise an error for them.
  if (!CatalogueTabs::HasCatalogue(tab)) return;
  Catalogue catalogue = CatalogueTabs::GetCatalogue(context, tab);
  // GetCatalogue titles the second list for joints with the vendors text; this puts the series
  // text into the local copy, so for this request only.
  if (tab == UiTab::Joint) catalogue.SeriesListTitle = Localization::Get("UI_SIDEBROWSER_SELECTOR_SERIES_TITLE");
  SelectManufacturerAndGetDefaultItems(context, catalogue, std::move(manufacturer));
}

void SidebrowserInteractions::SelectSeries(UiCommandContext& context, Vendor manufacturer, Series series) {
  const UiTab tab = context.UiState.LeftPanel.ActiveTab();
  if (CatalogueTabs::HasCatalogue(tab))
    SelectSeriesAndGetItems(context, CatalogueTabs::GetCatalogue(context, tab), std::move(manufacturer),
                            std::move(series));
}

void SidebrowserInteractions::Retry(UiCommandContext& context) {
  switch (context.UiState.LeftPanel.ActiveTab()) {
    case UiTab::WallMural:
      return TabInteractions::OpenWallMural(context, true);
    case UiTab::Aperture:
      return TabInteractions::OpenAperture(context, true);
    case UiTab::Sani:
      return TabInteractions::OpenSani(context, true);
    case UiTab::Region:
      return TabInteractions::OpenRegion(context, true);
    case UiTab::Tile:
      return TabInteractions::OpenTile(context, true);
    case UiTab::Joint:
      return TabInteractions::OpenJoint(context, true);
    case UiTab::Material:
      return TabInteractions::OpenMaterial(context, true);
  }
  // Reached by a tab that has no case above, as the switch has no default.
  throw InvalidOperationError();
}

void SidebrowserInteractions::Refill(UiCommandContext& context) {
  if (context.UiState.LeftPanel.ActiveTab() != UiTab::WallMural) throw NotImplementedError();
  FixedSidebrowserItems::GetSidebrowserItems(context, UiTab::WallMural);
}

}  // namespace tessor
