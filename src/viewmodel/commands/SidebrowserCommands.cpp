/*
 * Answers the side browser's own controls for whichever left panel tab is open at that moment. The
 * tab decides which catalogue is asked, and the population helper then loads the lists and shows
 * them. Retry instead goes back through TabCommands, so that a tab is loaded again the same way as
 * it was first opened.
 */
#include "viewmodel/commands/SidebrowserCommands.h"

#include "model/text/Localization.h"
#include "viewmodel/UiCommandContext.h"
#include "viewmodel/UiState.h"
#include "viewmodel/commands/CatalogueTabs.h"
#include "viewmodel/commands/FixedSidebrowserItems.h"
#include "viewmodel/commands/TabCommands.h"

namespace tessor {

using namespace CatalogServiceSidebrowserPopulationHelper;

void SidebrowserCommands::SelectManufacturer(UiCommandContext& context, Vendor manufacturer) {
  const UiTab tab = context.UiState.LeftPanel.ActiveTab();
  // Tabs without a catalogue have no manufacturers to choose from, so the click is ignored.
  if (!CatalogueTabs::HasCatalogue(tab)) return;
  Catalogue catalogue = CatalogueTabs::GetCatalogue(context, tab);
  // Changes only this local catalogue, so the title has to be set again for each choice of a
  // manufacturer.
  if (tab == UiTab::Joint) catalogue.SeriesListTitle = Localization::Get("UI_SIDEBROWSER_SELECTOR_SERIES_TITLE");
  SelectManufacturerAndGetDefaultItems(context, catalogue, std::move(manufacturer));
}

void SidebrowserCommands::SelectSeries(UiCommandContext& context, Vendor manufacturer, Series series) {
  const UiTab tab = context.UiState.LeftPanel.ActiveTab();
  if (CatalogueTabs::HasCatalogue(tab))
    SelectSeriesAndGetItems(context, CatalogueTabs::GetCatalogue(context, tab), std::move(manufacturer),
                            std::move(series));
}

void SidebrowserCommands::Retry(UiCommandContext& context) {
  // The true stands for retryLoadTab. Without it an open tab would count as loaded and its side
  // browser would not be filled again.
  switch (context.UiState.LeftPanel.ActiveTab()) {
    case UiTab::WallMural:
      return TabCommands::OpenWallMural(context, true);
    case UiTab::Aperture:
      return TabCommands::OpenAperture(context, true);
    case UiTab::Sani:
      return TabCommands::OpenSani(context, true);
    case UiTab::Region:
      return TabCommands::OpenRegion(context, true);
    case UiTab::Tile:
      return TabCommands::OpenTile(context, true);
    case UiTab::Joint:
      return TabCommands::OpenJoint(context, true);
    case UiTab::Material:
      return TabCommands::OpenMaterial(context, true);
  }
  throw InvalidOperationError();
}

void SidebrowserCommands::Refill(UiCommandContext& context) {
  if (context.UiState.LeftPanel.ActiveTab() != UiTab::WallMural) throw NotImplementedError();
  FixedSidebrowserItems::GetSidebrowserItems(context, UiTab::WallMural);
}

}  // namespace tessor
