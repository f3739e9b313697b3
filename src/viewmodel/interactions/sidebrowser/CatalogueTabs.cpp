/*
 * Describes each tab that is filled from a catalogue as one Catalogue value: its service, the
 * titles of its two lists and the callbacks of its entries. The population code calls these
 * callbacks with the clicked or dropped item, and they start a tool or cover the selected region.
 * They keep a reference to the UiCommandContext, so the context must outlive the entries made from
 * them.
 */
#include "viewmodel/interactions/sidebrowser/CatalogueTabs.h"

#include "commands/core/ElementFactories.h"
#include "model/text/Localization.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/coverings/CoveringInteractions.h"

namespace tessor {

namespace {

using CatalogServiceSidebrowserPopulationHelper::Catalogue;
using CatalogServiceSidebrowserPopulationHelper::SidebrowserItemInteractionData;
using Item = Ref<ICatalogItem>;

// A double click or a drag into the room starts a tool that places the object.
SidebrowserItemInteractionData PlaceObject(UiCommandContext& context) {
  const auto place = [&context](const Item& item) {
    if (context.Framework.Room().Walls.empty()) return;
    // The tool gets a clone, so that placing or changing the object leaves the catalogue's own
    // Data untouched. The item must be a RoomObjectInfo, since the result of the cast is
    // dereferenced.
    UHelper::SetRoomObjectCreateTool(context, As<RoomObjectInfo>(item)->Data->Clone());
  };
  // Only the drop callback is set; the click mode keeps its default, DoubleClick, and there is no
  // single click callback.
  return {place};
}

// A click on an entry covers the selected region; dragging it starts a tool that covers the region it is dropped on.
using Cover = void (*)(UiCommandContext&, const Item&);
SidebrowserItemInteractionData CoverRegion(UiCommandContext& context, Cover coverAny, Cover coverSelected) {
  const auto drop = [&context, coverAny](const Item& item) { coverAny(context, item); };
  const auto click = [&context, coverSelected](const Item& item) { coverSelected(context, item); };
  return {drop, ClickInteractionMode::OneClick, click};
}

void AssignTiles(UiCommandContext& context, const Item& item) {
  context.Framework.SelectionManager->QueueForDeselect();
  const auto schema = CoveringInteractions::CreateSchema(*As<TileInfo>(item));
  UHelper::SetRegionAssignTool(context, New<TiledRegionFactory>(schema));
}

// Unlike tiles and materials, grout needs no region factory: the tool takes the catalogue item
// itself.
void AssignGrout(UiCommandContext& context, const Item& item) {
  UHelper::SetJointColorAssignTool(context, As<GroutInfo>(item));
}

void AssignMaterial(UiCommandContext& context, const Item& item) {
  context.Framework.SelectionManager->QueueForDeselect();
  UHelper::SetRegionAssignTool(context, New<TexturedRegionFactory>(As<SurfaceMaterialInfo>(item)->Material));
}

}  // namespace

SidebrowserItemInteractionData CatalogueTabs::GetSidebrowserItemIterationData(UiCommandContext& context, UiTab tab) {
  using namespace CoveringInteractions;
  switch (tab) {
    case UiTab::Sani:
      return PlaceObject(context);
    case UiTab::Tile:
      return CoverRegion(context, AssignTiles, AssignTilingToSelectedRegion);
    case UiTab::Joint:
      return CoverRegion(context, AssignGrout, AssignGroutToSelectedRegion);
    case UiTab::Material:
      return CoverRegion(context, AssignMaterial, AssignTextureToSelectedRegion);
    default:
      throw NotImplementedError("The tab has no catalogue.");
  }
}

Catalogue CatalogueTabs::GetCatalogue(UiCommandContext& context, UiTab tab) {
  const UiState& state = context.UiState;
  // This call comes first because it raises the error for a tab without a catalogue, so the last
  // return below is reached for Material alone.
  const SidebrowserItemInteractionData interaction = GetSidebrowserItemIterationData(context, tab);
  const std::string vendors = Localization::Get("UI_SIDEBROWSER_SELECTOR_VENDORS_TITLE");
  const std::string series = Localization::Get("UI_SIDEBROWSER_SELECTOR_SERIES_TITLE");
  const std::string categories = Localization::Get("UI_SIDEBROWSER_SELECTOR_CATEGORIES_TITLE");
  if (tab == UiTab::Sani) return {tab, state.RoomObjectCatalogService, interaction, vendors, series};
  if (tab == UiTab::Tile) return {tab, state.TileCatalogService, interaction, vendors, series};
  if (tab == UiTab::Joint) return {tab, state.GroutCatalogService, interaction, categories, vendors};
  return {tab, state.MaterialLibraryCatalogService, interaction, categories, vendors};
}

// Must name the same tabs as the switch in GetSidebrowserItemIterationData: callers test this
// first to avoid its error.
bool CatalogueTabs::HasCatalogue(UiTab tab) {
  return tab == UiTab::Sani || tab == UiTab::Tile || tab == UiTab::Joint || tab == UiTab::Material;
}

}  // namespace tessor
