/*
 * Opens the tabs of the left panel and brings the rest of the window in line with them. A tab
 * first fills its side browser, either from a catalogue through OpenCatalogueTab or from
 * FixedSidebrowserItems, and only when it is newly opened or retried. The selection, view and tool
 * are settled on each click, even if the tab is open already; the covering tabs share ShowRegions
 * for this. The wall and mural tab works the other way round: its selection chooses the page
 * before the side browser is filled. FinishOpening closes each path that gets that far.
 */
#include "viewmodel/commands/TabCommands.h"

#include <algorithm>

#include "commands/updates/UpdatesManager.h"
#include "model/derived/RoomExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/room/Bindings.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/commands/CatalogueTabs.h"
#include "viewmodel/commands/ClipboardManager.h"
#include "viewmodel/commands/CommandTools.h"
#include "viewmodel/commands/CoveringCommands.h"
#include "viewmodel/commands/FixedSidebrowserItems.h"
#include "views/base/Events.h"

namespace tessor {

namespace {

// Before anything is asked of a catalogue, which may answer at once.
void ShowTab(UiCommandContext& context, UiTab tab, UiTabPage page) {
  UHelper::ResetTabPageState(page, context);
  // Makes answers to the previous tab's requests stale. If the newest request was 4, it is now 5,
  // so IsNewest(4) is false and a late list can't land in this tab.
  context.CatalogueRequests->Begin();
  context.UiState.LeftPanel.ActiveTab.Set(tab);
  context.UiState.RightPanel.ActiveTabPage.Set(page);
  context.UiState.RightPanel.ClearSelectedObjectInfo();
}

bool IsPageOpen(const UiCommandContext& context, UiTabPage page) {
  return context.UiState.RightPanel.ActiveTabPage() == page;
}

// False if the catalogue is missing.
bool ShowCatalogue(UiCommandContext& context, UiTab tab) {
  using namespace CatalogServiceSidebrowserPopulationHelper;
  const Catalogue catalogue = CatalogueTabs::GetCatalogue(context, tab);
  // The tab and its page are switched by now, so the error appears in the new tab. The false
  // result keeps the caller from changing selection, view and tool.
  if (!catalogue.Service || !catalogue.Service->DatabasesAvailable()) {
    SidebrowserShowErrorAndHideLoading(context);
    ShowMessage(context, "CORE_MESSAGEBOX_NO_DATABASE_TITLE", "CORE_MESSAGEBOX_NO_DATABASE_TEXT");
    return false;
  }
  const SidebrowserStates& browser = context.UiState.Sidebrowser;
  // Goes back to the manufacturer and series this tab showed last. Without a remembered
  // manufacturer it starts with the catalogue's defaults.
  if (const auto manufacturer = browser.GetTabLastManufacturer(tab))
    GetSidebrowserItems(context, catalogue, manufacturer, browser.GetTabLastSeries(tab));
  else
    GetDefaultSidebrowserItems(context, catalogue);
  return true;
}

bool OpenCatalogueTab(UiCommandContext& context, UiTab tab, UiTabPage page, bool retryLoadTab) {
  // An open page counts as success without another look at the catalogue, even if loading it
  // failed before. Only retryLoadTab asks again.
  if (IsPageOpen(context, page) && !retryLoadTab) return true;
  ShowTab(context, tab, page);
  return ShowCatalogue(context, tab);
}

// Selects the element that was selected last, if it is still there, else the first one.
template <class T>
void SelectLastOrFirst(UiCommandContext& context, const Ref<T>& last, const std::vector<Ref<T>>& all) {
  ISelectionManager& selection = *context.Framework.SelectionManager;
  // The last element may have been deleted since. With A and B in the room and a deleted C as the
  // last one, A is selected; with an empty list the selection is cleared.
  if (last && std::ranges::find(all, last) != all.end())
    selection.QueueForSelection(last);
  else if (!all.empty())
    selection.QueueForSelection(all.front());
  else
    selection.QueueForDeselect();
}

// A region on a sanitary mural stands for the object that the mural belongs to.
void SelectOwnerOfSelectedRegion(UiCommandContext& context) {
  // Goes from the region to its face and on to the face's parent. The selection stays as it is if
  // no region is selected, the region has no face, or the owner can't be picked.
  const Room& room = context.Framework.Room();
  const auto region = context.Framework.SelectionManager->GetSelection<SurfaceRegion>();
  const auto face = region ? TryGetFaceOf(room, *region) : Ref<ConstructionFace>();
  if (!face) return;
  Ref<ModelObject> owner = face->Parent.Get();
  if (const auto mural = As<SanitaryMural>(owner)) owner = RoomExtensions::GetBoundParent(room, *mural);
  if (const auto item = As<IPickableItem>(owner)) context.Framework.SelectionManager->QueueForSelection(item);
}

// The selected region, or what covers the main face of the selected element.
Ref<SurfaceRegion> GetRegionOfSelection(const UiCommandContext& context) {
  const auto selection = context.Framework.SelectionManager->Selection();
  // Anything that is neither a construction nor a region gives null, which callers take as no
  // covering to select.
  if (const auto construction = As<Construction>(selection)) return construction->MainFace()->BackgroundRegion;
  return As<SurfaceRegion>(selection);
}

// The last step of every tab.
void FinishOpening(UiCommandContext& context) {
  UHelper::TellTools(context, ThreeDViewPickFilterChangeEvent(UHelper::GetCurrentTabPickFilteringTypes(context)));
  context.Clipboard->UpdateAcceptance();
  // Another tab may have switched this page's fields off while the selection stayed: its handlers fill the page anew.
  context.Framework.UpdatesManager->SelectionChanged();
}

void SelectRegionOfShownFace(UiCommandContext& context, const Ref<SurfaceRegion>& region) {
  // Must follow the switch of the view, because the region is compared with the face shown now. A
  // region on another face is not selected, as it would be out of sight.
  const auto face = CoveringCommands::GetShownFace(context);
  if (face && region && face->ContainsRegion(*region)) context.Framework.SelectionManager->QueueForSelection(region);
}

// Shows the covering of what the view showed. In 3D everything is in sight already.
void ShowRegions(UiCommandContext& context) {
  // The region and the kind of view are both read before the branches below switch the view and
  // queue another selection.
  const Ref<SurfaceRegion> region = GetRegionOfSelection(context);
  UiState& state = context.UiState;
  const ViewType shown = state.ActiveViewType;
  // Views are tested as flags, so the order of the branches matters: a view that shows regions
  // already is caught here and is not switched again.
  if (Has(shown, ViewType::RegionView)) {
    // The tile tab keeps a selection that has no covering; the other covering tabs clear it.
    if (!region && state.LeftPanel.ActiveTab() != UiTab::Tile) context.Framework.SelectionManager->QueueForDeselect();
  } else if (Has(shown, ViewType::WallView)) {
    UHelper::SetWallRegionView(context, UHelper::GetShownWall(context));
    SelectRegionOfShownFace(context, region);
  } else if (Has(shown, ViewType::FloorView) || Has(shown, ViewType::WallDrawingView)) {
    UHelper::SetFloorRegionView(context);
    SelectRegionOfShownFace(context, region);
  } else if (shown == ViewType::View3D) {
    // The view stays in 3D, where no regions are drawn, so both drawing buttons go off. A selected
    // element gives way to the covering of its main face.
    state.RightPanel.RegionTab.DrawRectangularRegionButtonEnabled.Set(false);
    state.RightPanel.RegionTab.DrawEllipseRegionButtonEnabled.Set(false);
    if (region)
      context.Framework.SelectionManager->QueueForSelection(region);
    else
      context.Framework.SelectionManager->QueueForDeselect();
  } else {
    throw NotImplementedError("Source view is not implemented");
  }
  UHelper::SetRegionEditModeTool(context);
  FinishOpening(context);
}

void ShowTip(UiCommandContext& context, const char* key) { UHelper::DisplayHelpTip(context, key, key); }

}  // namespace

void TabCommands::OpenWallMural(UiCommandContext& context, bool retryLoadTab) {
  UiState& state = context.UiState;
  const ISelectionManager& selection = *context.Framework.SelectionManager;
  SelectOwnerOfSelectedRegion(context);
  // This tab has three pages, and the type of the selected element decides which one is shown and
  // which tool goes with it.
  if (selection.GetSelection<Wall>()) {
    state.RightPanel.ActiveTabPage.Set(UiTabPage::Wall);
    UHelper::SetWallEditModeTool(context);
  } else if (selection.GetSelection<Mural>()) {
    state.RightPanel.ActiveTabPage.Set(UiTabPage::Mural);
    UHelper::SetMuralEditModeTool(context);
  } else if (selection.GetSelection<RoofBevel>()) {
    state.RightPanel.ActiveTabPage.Set(UiTabPage::RoofBevel);
    UHelper::SetRoofBevelEditModeTool(context);
  } else {
    // The wall that is selected now opens the tab once more, and then gets its tool.
    state.RightPanel.ActiveTabPage.Set(UiTabPage::Wall);
    state.RightPanel.ClearSelectedObjectInfo();
    const auto& walls = context.Framework.Room().Walls;
    SelectLastOrFirst(context, state.Misc.LastSelectedWall, walls);
    // Without walls nothing gets selected, so the tab isn't opened a second time and the tool has
    // to be set here.
    if (walls.empty()) UHelper::SetEmptyTool(context);
  }

  // Asks for the tab and not for a page, since the page was set above and changes with the
  // selection. Going from a wall to a mural thus leaves the side browser alone.
  if (state.LeftPanel.ActiveTab() != UiTab::WallMural || retryLoadTab) {
    // All three pages are reset, because a later selection can bring up either of the others
    // without passing through here.
    for (const UiTabPage page : {UiTabPage::Wall, UiTabPage::Mural, UiTabPage::RoofBevel})
      UHelper::ResetTabPageState(page, context);
    context.CatalogueRequests->Begin();
    state.LeftPanel.ActiveTab.Set(UiTab::WallMural);
    UHelper::SwitchFromRegionOrWallDrawingView(context);
    FixedSidebrowserItems::ShowWallMuralItems(context);
  }
  FinishOpening(context);
}

void TabCommands::OpenAperture(UiCommandContext& context, bool retryLoadTab) {
  SelectOwnerOfSelectedRegion(context);
  if (!IsPageOpen(context, UiTabPage::Aperture) || retryLoadTab) {
    ShowTab(context, UiTab::Aperture, UiTabPage::Aperture);
    FixedSidebrowserItems::ShowApertureItems(context);
  }
  const ISelectionManager& selection = *context.Framework.SelectionManager;
  // A selected aperture is kept. Any other selection gives way to the aperture used last or to the
  // first one, so that the page has something to show.
  if (!selection.GetSelection<Aperture>())
    SelectLastOrFirst(context, context.UiState.Misc.LastSelectedAperture, context.Framework.Room().Apertures);
  if (selection.Selection())
    UHelper::SetApertureEditModeTool(context);
  else
    UHelper::SetEmptyTool(context);
  UHelper::SwitchFromRegionOrWallDrawingView(context);
  FinishOpening(context);
}

void TabCommands::OpenSani(UiCommandContext& context, bool retryLoadTab) {
  // Without its catalogue the tab keeps the selection, view and tool that were there before.
  if (!OpenCatalogueTab(context, UiTab::Sani, UiTabPage::Sani, retryLoadTab)) return;
  const ISelectionManager& selection = *context.Framework.SelectionManager;
  if (!selection.GetSelection<RoomObject>())
    SelectLastOrFirst(context, context.UiState.Misc.LastSelectedRoomObject, context.Framework.Room().Objects);
  if (selection.Selection())
    UHelper::SetRoomObjectEditModeTool(context);
  else
    UHelper::SetEmptyTool(context);
  UHelper::SwitchFromRegionOrWallDrawingView(context);
  UHelper::TellTools(context, DrawTilesInFloorOrWallView(true));
  FinishOpening(context);
}

void TabCommands::OpenRegion(UiCommandContext& context, bool retryLoadTab) {
  if (!IsPageOpen(context, UiTabPage::Region) || retryLoadTab) {
    ShowTab(context, UiTab::Region, UiTabPage::Region);
    FixedSidebrowserItems::ShowRegionItems(context);
  }
  // Runs even if the tab was open already, so a click on it also leads from a plain wall or floor
  // view to the matching region view.
  ShowRegions(context);
  ShowTip(context, "UI_HELPTIP_REGION_TAB");
}

void TabCommands::OpenTile(UiCommandContext& context, bool retryLoadTab) {
  if (!OpenCatalogueTab(context, UiTab::Tile, UiTabPage::Tile, retryLoadTab)) return;
  ShowRegions(context);
  // ShowRegions leaves a 3D view as it is, so this still tells whether the user came from 3D. The
  // region tab shows its tip in any view.
  if (context.UiState.ActiveViewType != ViewType::View3D) ShowTip(context, "UI_HELPTIP_TILE_TAB");
}

void TabCommands::OpenJoint(UiCommandContext& context, bool retryLoadTab) {
  // Takes the same path as the tile tab, but shows no tip.
  if (OpenCatalogueTab(context, UiTab::Joint, UiTabPage::Joint, retryLoadTab)) ShowRegions(context);
}

void TabCommands::OpenMaterial(UiCommandContext& context, bool retryLoadTab) {
  if (OpenCatalogueTab(context, UiTab::Material, UiTabPage::Material, retryLoadTab)) ShowRegions(context);
}

}  // namespace tessor
