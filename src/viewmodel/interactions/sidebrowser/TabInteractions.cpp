#include "viewmodel/interactions/sidebrowser/TabInteractions.h"

#include "commands/updates/UpdatesManager.h"
#include "model/elements/ConstructionFace.h"
#include "model/room/Bindings.h"
#include "viewmodel/ElementKinds.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "viewmodel/interactions/editing/ClipboardManager.h"
#include "viewmodel/interactions/sidebrowser/CatalogueTabs.h"
#include "viewmodel/interactions/sidebrowser/FixedSidebrowserItems.h"
#include "viewmodel/interactions/sidebrowser/SelectionTypeHelper.h"
#include "views/base/Events.h"
#include "views/plan/region/RegionView.h"

namespace tessor {

namespace {

// Makes the tab and page active. Call this before sending a catalogue request, which may be answered at once.
void ShowTab(UiCommandContext& context, UiTab tab, UiTabPage page) {
  UHelper::ResetTabPageState(page, context);
  context.CatalogueRequests->Begin();
  context.UiState.LeftPanel.ActiveTab.Set(tab);
  context.UiState.RightPanel.ActiveTabPage.Set(page);
  context.UiState.RightPanel.ClearSelectedObjectInfo();
}

bool IsPageOpen(const UiCommandContext& context, UiTabPage page) {
  return context.UiState.RightPanel.ActiveTabPage() == page;
}

// Fills the side browser from the tab's catalogue. Shows an error and returns false if the catalogue is missing.
bool ShowCatalogue(UiCommandContext& context, UiTab tab) {
  using namespace CatalogServiceSidebrowserPopulationHelper;
  const Catalogue catalogue = CatalogueTabs::GetCatalogue(context, tab);
  if (!catalogue.Service || !catalogue.Service->DatabasesAvailable()) {
    SidebrowserShowErrorAndHideLoading(context);
    ShowMessage(context, "CORE_MESSAGEBOX_NO_DATABASE_TITLE", "CORE_MESSAGEBOX_NO_DATABASE_TEXT");
    return false;
  }
  const SidebrowserStates& browser = context.UiState.Sidebrowser;
  if (const auto manufacturer = browser.GetTabLastManufacturer(tab))
    GetSidebrowserItems(context, catalogue, manufacturer, browser.GetTabLastSeries(tab));
  else
    GetDefaultSidebrowserItems(context, catalogue);
  return true;
}

bool OpenCatalogueTab(UiCommandContext& context, UiTab tab, UiTabPage page, bool retryLoadTab) {
  if (IsPageOpen(context, page) && !retryLoadTab) return true;
  ShowTab(context, tab, page);
  return ShowCatalogue(context, tab);
}

// Selects the element that was selected last, if it is still there and in view, else the first one in view, else
// nothing.
template <class T>
void SelectLastOrFirst(UiCommandContext& context) {
  const auto elements = ThoseInView(context, context.Framework.Room().*KindOf<T>.List);
  if (!SelectOneOf(context, elements, Fallback::First, context.UiState.Misc.*KindOf<T>.LastSelected))
    context.Framework.SelectionManager->QueueForDeselect();
}

// Lets the user edit the elements that the opened tab offers.
template <class T>
void EditElements(UiCommandContext& context) {
  const ISelectionManager& selection = *context.Framework.SelectionManager;
  if (!selection.GetSelection<T>()) SelectLastOrFirst<T>(context);
  if (selection.Selection())
    KindOf<T>.SetEditTool(context);
  else
    UHelper::SetEmptyTool(context);
  UHelper::SwitchFromRegionOrWallDrawingView(context);
}

// The last step of opening any tab.
void FinishOpening(UiCommandContext& context) {
  UHelper::TellTools(context, ThreeDViewPickFilterChangeEvent(UHelper::GetCurrentTabPickFilteringTypes(context)));
  context.Clipboard->UpdateAcceptance();
  // Another tab may have disabled this page's fields while the selection stayed the same. Raising SelectionChanged
  // makes the element handlers fill the page again.
  context.Framework.UpdatesManager->SelectionChanged();
}

// Selects the region if the region view shows it. The face that owns it can be that of another wall in line.
void SelectIfShown(const UiCommandContext& context, const Ref<SurfaceRegion>& region) {
  if (!region) return;
  const Ref<ConstructionFace> face = As<RegionView>(context.CurrentView())->FaceOf(*region);
  SelectionTypeHelper::SelectSurfaceRegionIfAppropriate(face.get(), region, *context.Framework.SelectionManager);
}

// Switches a 2D view to the region view of its floor or wall. The 3D view stays, since it shows all coverings.
void ShowRegions(UiCommandContext& context) {
  ISelectionManager& selection = *context.Framework.SelectionManager;
  const Ref<SurfaceRegion> region = SelectionTypeHelper::TryGetSurfaceRegionFromCurrentSelection(selection);
  UiState& state = context.UiState;
  const ViewType shown = state.ActiveViewType;
  if (Has(shown, ViewType::RegionView)) {
    // A wall that was chosen in the small plan would open the tab of the tiles again, so its covering is selected.
    if (state.LeftPanel.ActiveTab() != UiTab::Tile) {
      selection.QueueForDeselect();
      SelectIfShown(context, region);
    }
  } else if (Has(shown, ViewType::WallView)) {
    UHelper::SetWallRegionView(context, UHelper::GetShownWall(context));
    SelectIfShown(context, region);
  } else if (Has(shown, ViewType::FloorView) || Has(shown, ViewType::WallDrawingView)) {
    UHelper::SetFloorRegionView(context);
    SelectIfShown(context, region);
  } else if (shown == ViewType::View3D) {
    if (region)
      selection.QueueForSelection(region);
    else
      selection.QueueForDeselect();
  } else {
    throw NotImplementedError("Source view is not implemented");
  }
  UHelper::SetRegionEditModeTool(context);
  FinishOpening(context);
}

void ShowTip(UiCommandContext& context, const char* key) { UHelper::DisplayHelpTip(context, key, key); }

// Lets the user cover what is selected, and says how that goes on plans. In 3D one sees it.
void CoverRegions(UiCommandContext& context, const char* tip) {
  ShowRegions(context);
  if (context.UiState.ActiveViewType != ViewType::View3D) ShowTip(context, tip);
}

}  // namespace

void TabInteractions::OpenWallMural(UiCommandContext& context, bool retryLoadTab) {
  UiState& state = context.UiState;
  const ISelectionManager& selection = *context.Framework.SelectionManager;
  SelectionTypeHelper::SelectRegionOwnerIfApplicable(context);
  const bool isSelected = AnyKind([&]<class T>(const ElementKind<T>& kind) {
    if (kind.Tab != UiTab::WallMural || !selection.GetSelection<T>()) return false;
    state.RightPanel.ActiveTabPage.Set(kind.Page);
    kind.SetEditTool(context);
    return true;
  });
  if (isSelected) {
    UHelper::SwitchFromRegionOrWallDrawingView(context);  // the small plan selects elements while walls are drawn, too
  } else {
    // No wall tool is set here: selecting a wall opens this tab again, and that second call installs the tool.
    state.RightPanel.ActiveTabPage.Set(UiTabPage::Wall);
    state.RightPanel.ClearSelectedObjectInfo();
    SelectLastOrFirst<Wall>(context);
    if (context.Framework.Room().Walls.empty()) UHelper::SetEmptyTool(context);
  }

  if (state.LeftPanel.ActiveTab() != UiTab::WallMural || retryLoadTab) {
    ForEachKind([&](const auto& kind) {
      if (kind.Tab == UiTab::WallMural) UHelper::ResetTabPageState(kind.Page, context);
    });
    context.CatalogueRequests->Begin();
    state.LeftPanel.ActiveTab.Set(UiTab::WallMural);
    UHelper::SwitchFromRegionOrWallDrawingView(context);
    FixedSidebrowserItems::GetSidebrowserItems(context, UiTab::WallMural);
  }
  FinishOpening(context);
}

void TabInteractions::OpenAperture(UiCommandContext& context, bool retryLoadTab) {
  SelectionTypeHelper::SelectRegionOwnerIfApplicable(context);
  if (!IsPageOpen(context, UiTabPage::Aperture) || retryLoadTab) {
    ShowTab(context, UiTab::Aperture, UiTabPage::Aperture);
    FixedSidebrowserItems::GetSidebrowserItems(context, UiTab::Aperture);
  }
  EditElements<Aperture>(context);
  FinishOpening(context);
}

void TabInteractions::OpenSani(UiCommandContext& context, bool retryLoadTab) {
  if (!OpenCatalogueTab(context, UiTab::Sani, UiTabPage::Sani, retryLoadTab)) return;
  EditElements<RoomObject>(context);
  UHelper::TellTools(context, DrawTilesInFloorOrWallView(true));
  FinishOpening(context);
}

void TabInteractions::OpenRegion(UiCommandContext& context, bool retryLoadTab) {
  if (!IsPageOpen(context, UiTabPage::Region) || retryLoadTab) {
    ShowTab(context, UiTab::Region, UiTabPage::Region);
    FixedSidebrowserItems::GetSidebrowserItems(context, UiTab::Region);
  }
  ShowRegions(context);
  ShowTip(context, "UI_HELPTIP_REGION_TAB");
}

void TabInteractions::OpenTile(UiCommandContext& context, bool retryLoadTab) {
  if (OpenCatalogueTab(context, UiTab::Tile, UiTabPage::Tile, retryLoadTab))
    CoverRegions(context, "UI_HELPTIP_TILE_TAB");
}

void TabInteractions::OpenJoint(UiCommandContext& context, bool retryLoadTab) {
  if (OpenCatalogueTab(context, UiTab::Joint, UiTabPage::Joint, retryLoadTab))
    CoverRegions(context, "UI_HELPTIP_JOINT_TAB");
}

void TabInteractions::OpenMaterial(UiCommandContext& context, bool retryLoadTab) {
  if (OpenCatalogueTab(context, UiTab::Material, UiTabPage::Material, retryLoadTab))
    CoverRegions(context, "UI_HELPTIP_MATERIAL_TAB");
}

}  // namespace tessor
