/*
 * Puts the right panel back to a neutral state when its page changes, and answers questions about
 * the active tab. A table pairs pages with functions that switch off their inputs and held draw
 * buttons. ResetTabPageState walks that table, passes over the entry of the page being opened, and
 * then resets the side browser and the pan and ruler buttons. The other helpers pick the help tip
 * for the device and the element types that can be picked in the active tab.
 */
#include "model/elements/SurfaceRegion.h"
#include "model/room/Bindings.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiCommandContext.h"
#include "viewmodel/UiState.h"

namespace tessor {

namespace {

void DisableWall(RightPanelStates& panel) { panel.WallTab.WallDrawButtonHeld.Set(false); }
void DisableMural(RightPanelStates& panel) {
  panel.MuralTab.MuralPositionInputEnabled.Set(false);
  panel.MuralTab.MuralRotationInputEnabled.Set(false);
  panel.MuralTab.MuralScaleInputEnabled.Set(false);
}
void DisableAperture(RightPanelStates& panel) {
  ApertureTabStates& tab = panel.ApertureTab;
  tab.ApertureDistanceInputEnabled.Set(false);
  tab.ApertureOpeningDirectionInputEnabled.Set(false);
  tab.ApertureHingesDirectionInputEnabled.Set(false);
  tab.ApertureWidthHeightInputEnabled.Set(false);
  tab.ApertureMountingDepthInputEnabled.Set(false);
}
void DisableSani(RightPanelStates& panel) { panel.SaniTab.SaniInputFieldsState.Set(false); }
void DisableRegion(RightPanelStates& panel) {
  panel.RegionTab.DrawRectangularRegionButtonHeld.Set(false);
  panel.RegionTab.DrawEllipseRegionButtonHeld.Set(false);
}
void DisableTiles(RightPanelStates& panel) { panel.TileTab.TilingInputFieldsEnabled.Set(false); }
void DisableJoints(RightPanelStates& panel) { panel.JointTab.JointInputFieldsEnabled.Set(false); }
void DisableMaterial(RightPanelStates& panel) { panel.MaterialTab.MaterialInputFieldsEnabled.Set(false); }

// Opening Tile, for example, calls seven of these eight functions and leaves
// TilingInputFieldsEnabled as it was. A page without an entry keeps its inputs when another one
// opens, so a new page with inputs needs a function and an entry here.
constexpr struct {
  UiTabPage Page;
  void (*Disable)(RightPanelStates&);
} PageInputs[] = {{UiTabPage::Wall, DisableWall},         {UiTabPage::Mural, DisableMural},
                  {UiTabPage::Aperture, DisableAperture}, {UiTabPage::Sani, DisableSani},
                  {UiTabPage::Region, DisableRegion},     {UiTabPage::Tile, DisableTiles},
                  {UiTabPage::Joint, DisableJoints},      {UiTabPage::Material, DisableMaterial}};

}  // namespace

bool UHelper::IsCoveringTab(UiTab tab) {
  return tab == UiTab::Region || tab == UiTab::Tile || tab == UiTab::Joint || tab == UiTab::Material;
}

void UHelper::ResetGenericStates(UiCommandContext& context) {
  context.UiState.BottomStrip.PanButtonState.Set(false);
  context.UiState.BottomStrip.RulerButtonState.Set(false);
}

void UHelper::ResetTabPageState(UiTabPage newActiveTab, UiCommandContext& context) {
  // Opening the roof slope page disables nothing: it shares its tab with the wall and mural pages, for which the other
  // pages were already reset.
  if (newActiveTab != UiTabPage::RoofBevel)
    for (const auto& page : PageInputs)
      if (page.Page != newActiveTab) page.Disable(context.UiState.RightPanel);
  // From here on everything runs for the roof slope page too, since only the loop depends on the
  // condition above.
  context.UiState.Sidebrowser.ShowSidebrowserLoading();
  context.UiState.Sidebrowser.HideSidebrowserError();
  ResetGenericStates(context);
}

void UHelper::DisplayHelpTip(UiCommandContext& context, const std::string& desktopTooltipTextId,
                             const std::string& mobileTooltipTextId) {
  context.UiState.Misc.ShowHelpTip(Settings::IsHandHeldDevice ? mobileTooltipTextId : desktopTooltipTextId);
}

std::vector<std::type_index> UHelper::GetCurrentTabPickFilteringTypes(const UiCommandContext& context) {
  switch (context.UiState.LeftPanel.ActiveTab()) {
    case UiTab::WallMural:
    case UiTab::Sani:
      return {typeid(Wall),      typeid(Block),      typeid(CornerMural),
              typeid(FreeMural), typeid(RoomObject), typeid(RoofBevel)};
    case UiTab::Aperture:
      return {typeid(Aperture)};
    case UiTab::Region:
    case UiTab::Tile:
    case UiTab::Joint:
    case UiTab::Material:
      // These four tabs are the ones IsCoveringTab names, so a new covering tab has to be added in
      // both places.
      return {typeid(EmptyRegion), typeid(TiledSurfaceRegion), typeid(TexturedSurfaceRegion)};
  }
  // A tab without a case ends here, so a new UiTab value needs its types listed above.
  throw NotImplementedError("Tab not implemented");
}

}  // namespace tessor
