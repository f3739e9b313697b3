/*
 * Builds the side browser entries for three tabs. The wall and region tabs get a single built-in
 * vendor and entries whose actions start tools; the wall tab also lists room templates from a
 * service. The aperture tab loads vendors, series and items through one SidebrowserRequest. The
 * vendor and series lists are filled first, then the items under the same Series objects. Actions
 * and answers can run after these functions return, so their lambdas hold the context by reference
 * and the rest by value.
 */
#include "viewmodel/interactions/sidebrowser/FixedSidebrowserItems.h"

#include <algorithm>

#include "commands/core/ElementFactories.h"
#include "model/elements/Mural.h"
#include "model/products/ApertureSerializer.h"
#include "model/settings/Settings.h"
#include "model/text/Localization.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "viewmodel/interactions/coverings/RegionInteractions.h"
#include "viewmodel/interactions/document/RoomInteractions.h"
#include "viewmodel/interactions/elements/WallInteractions.h"
#include "viewmodel/interactions/sidebrowser/SidebrowserPopulation.h"
#include "viewmodel/interactions/views/ViewInteractions.h"

namespace tessor {

namespace {

using Vendor = SidebrowserStates::Vendor;
using Series = SidebrowserStates::Series;
using Entry = Ref<SidebrowserItem>;
using Action = void (*)(UiCommandContext&);

// Holds plain pointers to an id and a localization key, so that items can be constants; the text
// is looked up when an entry is made.
struct FixedItem {
  const char *Id, *NameKey;
};
// These three are named because each is used twice, for the entry and for the metadata of the
// mural it places, which thus share id and name key.
constexpr FixedItem BlockItem{"3", "UI_TAB_MURAL_BLOCK"}, DividerItem{"4", "UI_TAB_MURAL_DIVIDER"},
    CornerItem{"12", "UI_TAB_MURAL_CORNER"};

Ref<PredefinedCatalogItem> MakeItem(const FixedItem& item) {
  return New<PredefinedCatalogItem>(item.Id, Localization::Get(item.NameKey));
}

Entry MakeEntry(UiCommandContext& context, const FixedItem& item, Action action) {
  return New<StandardSidebrowserItem>(
      context.UiState.ProjectFilesCatalogService, MakeItem(item), [&context, action] { action(context); },
      ClickInteractionMode::DoubleClick, false);
}

// Makes an entry that looks pressed while its tool is in use, as `isHeld` reports.
Entry MakeToggle(UiCommandContext& context, const FixedItem& item, Action action, EventOut<bool>& isHeld) {
  return New<ToggleSidebrowserItem>(
      context.UiState.ProjectFilesCatalogService, MakeItem(item), [&context, action] { action(context); }, isHeld);
}

Series MakeSeries(const char* id, const char* nameKey, bool isDefault = false) {
  return New<SidebrowserSeriesItem>(id, Localization::Get(nameKey), isDefault);
}

void ShowVendors(UiCommandContext& context, const std::vector<Vendor>& vendors) {
  SidebrowserStates& browser = context.UiState.Sidebrowser;
  browser.FillVendorList(vendors, Localization::Get("UI_SIDEBROWSER_SELECTOR_VENDORS_TITLE"));
  browser.SetSelectedVendor(GetDefaultRootItem(vendors));
}

void ShowOnlyVendor(UiCommandContext& context, const char* nameKey) {
  ShowVendors(context, {New<SidebrowserManufacturerItem>("0", Localization::Get(nameKey), true)});
}

// Prepares for a tool that places an element; returns false if the room has no wall to place it at. The wall drawing
// view is left first: it has no such tools, and its unfinished wall must not count as a wall.
bool StartPlacing(UiCommandContext& context) {
  UHelper::SwitchFromRegionOrWallDrawingView(context);
  if (context.Framework.Room().Walls.empty()) return false;
  // Comes after the wall check, so that a start that fails doesn't queue a deselection.
  context.Framework.SelectionManager->QueueForDeselect();
  return true;
}

Ref<const MuralMetadata> MakeMetadata(const FixedItem& item) {
  return New<MuralMetadata>(Localization::GetContainer(item.NameKey), item.Id, MultilingualStringContainer("Orvane"));
}

void PlaceBlock(UiCommandContext& context) {
  if (StartPlacing(context))
    UHelper::SetBlockCreateTool(context, New<DefaultBlockFactory>(MakeMetadata(BlockItem), Settings::DefaultBlockSize));
}

// A divider is a block with its own metadata and default size, so it shares the block's factory
// and tool.
void PlaceDivider(UiCommandContext& context) {
  if (StartPlacing(context))
    UHelper::SetBlockCreateTool(context,
                                New<DefaultBlockFactory>(MakeMetadata(DividerItem), Settings::DefaultDividerSize));
}

void PlaceCorner(UiCommandContext& context) {
  if (StartPlacing(context))
    UHelper::SetCornerMuralCreateTool(context, MakeMetadata(CornerItem), Settings::DefaultCornerMuralSize);
}

void PlaceRoof(UiCommandContext& context) {
  // Runs before the wall check, so it takes effect even in a room without walls, where no tool
  // starts.
  ViewInteractions::ShowFloor(context);
  if (StartPlacing(context)) UHelper::SetRoofBevelCreateTool(context);
}

// Tests for walls itself instead of calling StartPlacing, so it neither switches the view nor
// queues a deselection. The description is parsed here, when the entry is used, not when the list
// is filled.
void PlaceAperture(UiCommandContext& context, const std::string& description) {
  if (!context.Framework.Room().Walls.empty())
    UHelper::SetApertureCreateModeTool(context, ApertureSerializer::LoadAperture(description));
}

void OpenTemplate(UiCommandContext& context, const Ref<ICatalogItem>& item) {
  context.Framework.SelectionManager->QueueForDeselect();
  // The template data is requested only from inside this callback, which is handed to AskToSave,
  // and the room is opened by a second callback once the text has arrived. The item is captured by
  // value because either can run after OpenTemplate has returned.
  const auto replace = [&context, item] {
    const auto open = [&context](const std::string& text) { RoomInteractions::OpenTemplate(context, text); };
    context.UiState.RoomTemplatesCatalogService->GetTemplateData(item, open);
  };
  AskToSave(context, replace, Replaced::Room);
}

void ShowTemplates(UiCommandContext& context, const Series& series) {
  const Ref<ICatalogService> service = context.UiState.RoomTemplatesCatalogService;
  // Without a service the templates series gets no entries, and the rest of the tab is still
  // filled.
  if (!service) return;
  // Taking a number makes older requests stale. If this one is number 7 and another begins as 8
  // before the answer comes, IsNewest(7) is false and the templates are dropped.
  const int request = context.CatalogueRequests->Begin();
  const auto show = [&context, service, series, request](const ICatalogService::Items& templates) {
    if (!context.CatalogueRequests->IsNewest(request)) return;
    SidebrowserStates::Items entries;
    for (const Ref<ICatalogItem>& item : templates) {
      const auto open = [&context, item] { OpenTemplate(context, item); };
      entries.push_back(New<StandardSidebrowserItem>(service, item, open, ClickInteractionMode::DoubleClick, true));
    }
    context.UiState.Sidebrowser.FillSidebrowserItems(series, entries);
  };
  service->GetItemList({}, {}, show, [](const DataRetrievalException&) { throw InvalidOperationError(); });
}

void ShowApertures(UiCommandContext& context, const Series& series, const ICatalogService::Items& items) {
  SidebrowserStates::Items entries;
  for (const Ref<ICatalogItem>& item : items) {
    const auto place = [&context, description = As<ApertureInfo>(item)->Cap] { PlaceAperture(context, description); };
    entries.push_back(New<StandardSidebrowserItem>(context.UiState.ApertureCatalogDatabase, item, place,
                                                   ClickInteractionMode::DoubleClick, false));
  }
  // Called for each series that arrives, so the loading sign goes with the first answer; the
  // entries of the others follow as they come in.
  context.UiState.Sidebrowser.HideSidebrowserLoading();
  context.UiState.Sidebrowser.FillSidebrowserItems(series, entries);
}

void ShowWallMuralItems(UiCommandContext& context) {
  ShowOnlyVendor(context, "UI_TAB_WALL_SIDEBROWSER_MANUFACTURER_NAME");
  const Series drawing = MakeSeries("0", "UI_TAB_WALL_SIDEBROWSER_DRAW_WALLS_SERIES", true);
  const Series templates = MakeSeries("1", "UI_TAB_WALL_SIDEBROWSER_PREDEFINED_ROOMS_SERIES");
  const Series murals = MakeSeries("2", "UI_TAB_WALL_SIDEBROWSER_MURALS_SERIES");
  const Series roof = MakeSeries("3", "UI_TAB_WALL_SIDEBROWSER_ROOF_SERIES");
  SidebrowserStates& browser = context.UiState.Sidebrowser;
  browser.FillDisplayedSeriesList({drawing, templates, murals, roof});

  // May be answered after this function has returned; the built-in series below don't wait for it,
  // and neither does hiding the loading sign.
  ShowTemplates(context, templates);
  browser.FillSidebrowserItems(
      murals, {MakeEntry(context, BlockItem, PlaceBlock), MakeEntry(context, DividerItem, PlaceDivider),
               MakeEntry(context, CornerItem, PlaceCorner)});
  browser.FillSidebrowserItems(
      drawing, {MakeToggle(context, {"5", "UI_TAB_WALL_DRAW_WALLS"}, WallInteractions::ToggleDrawing,
                           context.UiState.Events.RightPanel.WallTab.WallDrawButtonHeldStateChangedEvent)});
  browser.FillSidebrowserItems(roof, {MakeEntry(context, {"9", "UI_TAB_ROOF_ROOF"}, PlaceRoof)});
  browser.HideSidebrowserLoading();
}

void ShowRegionItems(UiCommandContext& context) {
  ShowOnlyVendor(context, "UI_TAB_REGION_SIDEBROWSER_MANUFACTURER_NAME");
  const Series drawing = MakeSeries("0", "UI_TAB_REGION_SIDEBROWSER_DRAW_REGION_SERIES", true);
  SidebrowserStates& browser = context.UiState.Sidebrowser;
  browser.FillDisplayedSeriesList({drawing});
  RegionTabEvents& tab = context.UiState.Events.RightPanel.RegionTab;
  browser.FillSidebrowserItems(
      drawing, {MakeToggle(context, {"7", "UI_TAB_REGION_DRAW_RECTANGULAR_REGION"}, RegionInteractions::ToggleRectangle,
                           tab.DrawRectangularRegionButtonHeldStateChangedEvent),
                MakeToggle(context, {"8", "UI_TAB_REGION_DRAW_ROUND_REGION"}, RegionInteractions::ToggleEllipse,
                           tab.DrawEllipseRegionButtonHeldStateChangedEvent)});
  browser.HideSidebrowserLoading();
}

void ShowApertureItems(UiCommandContext& context) {
  const auto service = context.UiState.ApertureCatalogDatabase;
  if (!service) return CatalogServiceSidebrowserPopulationHelper::SidebrowserShowErrorAndHideLoading(context);
  const SidebrowserRequest request(context, service);
  // The callbacks copy the request, so all steps carry the same number and one newer request stops
  // them all. LoadManufacturers rejects an empty list, so the default vendor is picked from at
  // least one.
  request.LoadManufacturers([&context, request](const ICatalogService::RootNodes& vendors) {
    ShowVendors(context, vendors);
    const Vendor vendor = GetDefaultRootItem(vendors);
    request.LoadSeries(vendor, [&context, request, vendor](const ICatalogService::ChildNodes& all) {
      ICatalogService::ChildNodes defaultFirst = all;
      // Moves default series to the front and keeps the order within both groups: A, B (default),
      // C becomes B, A, C. It works on a copy, since the list passed in is const.
      std::stable_partition(defaultFirst.begin(), defaultFirst.end(),
                            [](const Series& series) { return series->Default; });
      context.UiState.Sidebrowser.FillDisplayedSeriesList(defaultFirst);
      // No items will be loaded then, so ShowApertures would never run to hide the loading sign.
      if (all.empty()) context.UiState.Sidebrowser.HideSidebrowserLoading();
      for (const Series& series : all)
        request.LoadItems(vendor, series, [&context, series](const ICatalogService::Items& items) {
          ShowApertures(context, series, items);
        });
    });
  });
}

}  // namespace

// For apertures this can return before any entry exists, as they are filled in by download
// callbacks.
void FixedSidebrowserItems::GetSidebrowserItems(UiCommandContext& context, UiTab tab) {
  switch (tab) {
    case UiTab::WallMural:
      return ShowWallMuralItems(context);
    case UiTab::Region:
      return ShowRegionItems(context);
    case UiTab::Aperture:
      return ShowApertureItems(context);
    default:
      throw NotImplementedError("The tab has no fixed entries.");
  }
}

}  // namespace tessor
