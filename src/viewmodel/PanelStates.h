#pragma once
#include <map>
#include <string>
#include <vector>

#include "model/settings/Settings.h"
#include "viewmodel/Observable.h"
#include "viewmodel/PanelEvents.h"

// The values that the panels show. The view model sets them; panels read them and subscribe to their events. A value
// that the user types arrives here only after it has changed the room.
namespace tessor {

class IDownloadToken;
struct Aperture;
struct Grout;
struct Mural;
struct RoofBevel;
struct RoomObject;
struct SurfaceRegion;
struct Wall;

struct TopStripStates {
  TopStripEvents& Events;
  Observable<bool> CanUndo{Events.UndoButtonStateChangedEvent, Raises::OnChange};
  Observable<bool> CanRedo{Events.RedoButtonStateChangedEvent, Raises::OnChange};
  // Let a front end disable undo/redo and copy/paste. The planner sets neither flag: while a tool creates
  // something, it disables them through UiState::IsCreateModeToolActive.
  bool UndoRedoLocked = false;
  bool CopyPasteLocked = false;
};

struct BottomStripStates {
  BottomStripEvents& Events;
  Observable<bool> PanButtonState{Events.PanButtonHeldStateChangedEvent};
  Observable<bool> RulerButtonState{Events.RulerButtonHeldStateChangedEvent};
  Observable<bool> NavigationViewState{Events.NavigationViewStateChangeEvent};
  // True while elements move freely, without snapping or constraints.
  Observable<bool> FreePositionEnabled{Events.FreePositionEnabledStateChangeEvent};
  Observable<bool> FreePositionButtonVisible{Events.FreePositionButtonVisibilityChangeEvent};
};

struct LeftPanelStates {
  LeftPanelEvents& Events;
  Observable<UiTab> ActiveTab{Events.TabChangedEvent, Raises::OnChange};
};

struct WallTabStates {
  WallTabEvents& Events;
  Observable<bool> WallDrawButtonHeld{Events.WallDrawButtonHeldStateChangedEvent};
  Observable<Distance> WallHeight{Events.WallHeightChangedEvent, Raises::OnChange};  // of the whole room
  Observable<Distance> WallLength{Events.WallLengthChangedEvent};
  Observable<bool> WallLengthInputEnabled{Events.WallLengthInputStateChangedEvent, Raises::OnChange};
  Observable<bool> WallOrthogonalModeEnabled{Events.WallOrthogonalModeButtonHeldStateChangedEvent, Raises::Always,
                                             true};
  Observable<Distance> WallThickness{Events.WallThicknessChangedEvent};
  Observable<bool> WallThicknessInputEnabled{Events.WallThicknessInputStateChangedEvent, Raises::OnChange};
  Observable<bool> WallOrthogonalModeButtonEnabled{Events.WallOrthogonalModeButtonStateChangedEvent};
  Observable<bool> CloseRoomButtonEnabled{Events.CloseRoomButtonStateChangedEvent};
};

struct ApertureTabStates {
  ApertureTabEvents& Events;
  Observable<Distance> ApertureDistance{Events.ApertureDistanceChangeEvent};  // along the host, from its start
  Observable<bool> ApertureDistanceInputEnabled{Events.ApertureDistanceInputStateChangeEvent};
  Observable<OpeningDirections> ApertureOpeningDirection{Events.ApertureOpeningDirectionChangeEvent};
  Observable<HingesDirections> ApertureHingesDirection{Events.ApertureHingesDirectionChangeEvent};
  Observable<bool> ApertureOpeningDirectionInputEnabled{Events.ApertureOpeningDirectionInputStateChangeEvent};
  Observable<bool> ApertureHingesDirectionInputEnabled{Events.ApertureHingesDirectionInputStateChangeEvent};
  Observable<Distance> ApertureMountingHeight{Events.ApertureMountinHeightChangeEvent};
  Observable<bool> ApertureMountingHeightInputEnabled{Events.ApertureMountinHeightInputStateChangeEvent};
  Observable<Distance2> ApertureWidthHeight{Events.ApertureWidthHeightChangeEvent};
  Observable<bool> ApertureWidthHeightInputEnabled{Events.ApertureWidthHeightInputStateChangeEvent};
  Observable<bool> ApertureMountingDepthInputEnabled{Events.ApertureMountingDepthInputStateChangeEvent};
  Observable<Distance> ApertureMountingDepth{Events.ApertureMountingDepthChangeEvent};
};

// The fields of the selected mural. MuralPosition is the box's top left corner in the plan, at its underside.
struct MuralTabStates {
  MuralTabEvents& Events;
  Observable<Distance3> MuralPosition{Events.MuralPositionChangeEvent};
  Observable<bool> MuralPositionInputEnabled{Events.MuralPositionInputStateChangedEvent};
  Observable<Angle> MuralRotation{Events.MuralRotationChangeEvent};
  Observable<bool> MuralRotationInputEnabled{Events.MuralRotationInputStateChangedEvent};
  Observable<Distance3> MuralScale{Events.MuralScaleChangeEvent};
  Observable<bool> MuralScaleInputEnabled{Events.MuralScaleInputStateChangedEvent};
};

struct SaniTabStates {
  SaniTabEvents& Events;
  Observable<bool> SaniInputFieldsState{Events.SaniAllInputsStateChangeEvent};
  Observable<bool> SaniObjectRotationInputFieldState{Events.SaniRotationInputStateChangeEvent};
  Observable<Distance3> SaniObjectPosition{Events.SaniObjectPositionChangeEvent};
  Observable<Distance3> SaniObjectSize{Events.SaniObjectSizeChangeEvent};
  Observable<Angle> SaniObjectRotation{Events.SaniObjectRotationChangeEvent};
};

struct RoofBevelTabStates {
  RoofBevelTabEvents& Events;
  Observable<bool> RoofBevelInputFieldsState{Events.RoofBevelInputStateChangedEvent};
  Observable<Distance> RoofBevelDepth{Events.RoofBevelDepthChangedEvent};
  Observable<Distance> RoofBevelMountingheight{Events.RoofBevelMountingHeightChangedEvent};
  Observable<Angle> RoofBevelAngle{Events.RoofBevelAngleChangedEvent};
};

struct RegionTabStates {
  RegionTabEvents& Events;
  Observable<bool> DrawRectangularRegionButtonHeld{Events.DrawRectangularRegionButtonHeldStateChangedEvent};
  Observable<bool> DrawEllipseRegionButtonHeld{Events.DrawEllipseRegionButtonHeldStateChangedEvent};
  Observable<bool> DrawRectangularRegionButtonEnabled{Events.DrawRectangularRegionButtonStateChangedEvent};
  Observable<bool> DrawEllipseRegionButtonEnabled{Events.DrawEllipseRegionButtonStateChangedEvent};
  Observable<bool> WidthInputEnabled{Events.WidthInputStateChangedEvent};
  Observable<bool> HeightInputEnabled{Events.HeightInputStateChangedEvent};
  Observable<bool> AreaInputEnabled{Events.AreaInputStateChangedEvent};
  Observable<bool> RegionOperationsButtonsEnabled{Events.RegionOperationsButtonsStateChangedEvent};
  Observable<Distance> HeightValue{Events.HeightInputValueChangedEvent};
  Observable<Distance> WidthValue{Events.WidthInputValueChangedEvent};
  Observable<Distance> AreaValue{Events.AreaInputValueChangedEvent};  // mm²
  Ref<SurfaceRegion> LastPlacedRegion = {};

  void EnableDrawing(bool enabled) {
    DrawRectangularRegionButtonEnabled.Set(enabled);
    DrawEllipseRegionButtonEnabled.Set(enabled);
  }
};

struct TileTabStates {
  TileTabEvents& Events;
  Observable<bool> TilingInputFieldsEnabled{Events.TilingInputFieldStateChangedEvent};
  Observable<bool> TilingBandingInputEnabled{Events.TilingBandingInputStateChangedEvent};
  Observable<Angle> TilingAngle{Events.TilingAngleInputValueChangedEvent};
  Observable<int> TilingBanding{Events.TilingBandingInputValueChangedEvent};
  Ref<SurfaceRegion> LastPlacedRegion = {};
};

struct JointTabStates {
  JointTabEvents& Events;
  Observable<bool> JointInputFieldsEnabled{Events.JointInputFieldStateChangedEvent};
  Observable<Distance> TilingInsideDistance{Events.TilingInsideDistanceInputValueChangedEvent};
  Observable<Distance> TilingOutsideDistance{Events.TilingOutsideDistanceInputValueChangedEvent};
  Ref<const Grout> LastAssignedGrout = {};
};

struct MaterialTabStates {
  MaterialTabEvents& Events;
  Observable<bool> MaterialInputFieldsEnabled{Events.MaterialInputFieldStateChangedEvent};
  Observable<Distance2> TextureSize{Events.MaterialSizeDistanceInputValueChangedEvent};
  Observable<Distance2> TextureOffset{Events.MaterialOffsetInputValueChangedEvent};
  Observable<Angle> TextureAngle{Events.MaterialAngleInputValueChangedEvent};
  Ref<SurfaceRegion> LastPlacedRegion = {};
};

struct RightPanelStates {
  RightPanelEvents& Events;
  MiscEvents& ButtonEvents;
  Observable<UiTabPage> ActiveTabPage{Events.TabPageChangedEvent, Raises::OnChange};
  // These two send their event in every frame (Raises::Always), because panels subscribe only after the first room
  // exists and would miss the first value.
  Observable<bool> CenterSelectionButtonEnabled{ButtonEvents.CenterSelectedObjectButtonStateChanged};
  Observable<bool> DeleteButtonEnabled{ButtonEvents.DeleteButtonStateChangedEvent};
  Observable<bool> CanCopy{Events.CopyButtonStateChangedEvent, Raises::OnChange};
  Observable<bool> CanPaste{Events.PasteButtonStateChangedEvent, Raises::OnChange};

  RoofBevelTabStates RoofBevelTab{Events.RoofBevelTab};
  ApertureTabStates ApertureTab{Events.ApertureTab};
  MuralTabStates MuralTab{Events.MuralTab};
  SaniTabStates SaniTab{Events.SaniTab};
  WallTabStates WallTab{Events.WallTab};
  RegionTabStates RegionTab{Events.RegionTab};
  TileTabStates TileTab{Events.TileTab};
  JointTabStates JointTab{Events.JointTab};
  MaterialTabStates MaterialTab{Events.MaterialTab};

  void ShowObjectPreview(const Ref<ITexture>& texture) { Events.ShowSelectedObjectPreviewEvent.Send(texture); }
  void ShowSelectedObjectInfo(const Ref<const IPreviewableMetadata>& data) {
    Events.ShowSelectedObjectInfoEvent.Send(data);
  }
  // Also drops PreviewDownload, so that a preview that is still loading is never shown.
  void ClearSelectedObjectInfo();

  Ref<IDownloadToken> PreviewDownload = {};  // loads the preview of the shown item; may be null
};

struct MiscStates {
  MiscEvents& Events;
  SaveUIEvents& StorageEvents;
  Observable<bool> MainUiVisible{Events.MainUiVisibilityChangedEvent};

  // The user's settings. Each 2D view that is opened takes the grid and snapping from here.
  bool GridState = true;
  bool View3DGridState = true;
  bool SnappingState = true;
  std::string Active3DEnvironment = Settings::DefaultEnvironmentIdentificationName;
  bool ShowHelpTips = true;
  std::string HelpTip = {};  // the localization key of the last tip, even if it was not shown; empty if there is none

  // The elements to select again when their tab is reopened. Each becomes null when its element is removed.
  Ref<Aperture> LastSelectedAperture = {};
  Ref<RoofBevel> LastSelectedRoofBevel = {};
  Ref<Mural> LastSelectedMural = {};
  Ref<RoomObject> LastSelectedRoomObject = {};
  Ref<Wall> LastSelectedWall = {};
  // The first wall of a new room, as long as it is selected only because the room is new.
  Ref<Wall> WallOfNewRoom = {};

  void ShowSaveUI(const SaveRoomUICallbacks& parameters) { StorageEvents.ShowSaveUIEvent.Send(parameters); }
  void ShowOpenUI(const OpenRoomUICallbacks& parameters) { StorageEvents.ShowOpenUIEvent.Send(parameters); }
  void HideSaveUI() { StorageEvents.HideSaveUIEvent.Send(); }
  void HideOpenUI() { StorageEvents.HideOpenUIEvent.Send(); }
  void SaveData(const Ref<Stream>& data, const Ref<ITexture>& preview) {
    StorageEvents.SaveDataToFileEvent.Send(data, preview);
  }
  // Explains the tool or the tab that is in use, unless the user has switched help tips off.
  void ShowHelpTip(const std::string& localizationKey) {
    HelpTip = localizationKey;
    if (ShowHelpTips) Events.ShowHelpTip.Send(localizationKey);
  }
  void HideHelpTip() {
    HelpTip.clear();
    Events.HideHelpTip.Send();
  }
};

class SidebrowserStates {
 public:
  using Vendor = SidebrowserEvents::Vendor;
  using Series = SidebrowserEvents::Series;
  using Items = SidebrowserEvents::Items;

  explicit SidebrowserStates(SidebrowserEvents& events) : _events(events) {}

  // Remembers the manufacturer and series that were last chosen in each tab. The getters return null before that.
  void StoreTabInfo(UiTab tab, Vendor manufacturer, Series series) {
    _lastTabData[tab] = {std::move(series), std::move(manufacturer)};
  }
  Vendor GetTabLastManufacturer(UiTab tab) const { return LastData(tab).Manufacturer; }
  Series GetTabLastSeries(UiTab tab) const { return LastData(tab).Series; }
  // Call this when the catalogues are reloaded: the remembered nodes are not part of the new lists.
  void ForgetTabInfo() { _lastTabData.clear(); }

  void FillSidebrowserItems(const Series& series, const Items& items) {
    _events.FillSidebrowserItems.Send(series, items);
  }
  void FillVendorList(const std::vector<Vendor>& items, const std::string& listTitle) {
    _events.FillSidebrowserVendorList.Send(items, listTitle);
  }
  void FillSeriesList(const std::vector<Series>& items, const std::string& listTitle) {
    _events.FillSidebrowserSeriesList.Send(items, listTitle);
  }
  void FillDisplayedSeriesList(const std::vector<Series>& items) {
    _events.FillSidebrowserDisplayedSeriesList.Send(items);
  }
  void SetSelectedVendor(const Vendor& item) { _events.SetSelectedVendor.Send(item); }
  void SetSelectedSeries(const Series& item) { _events.SetSelectedSeries.Send(item); }
  void ShowSidebrowserLoading() { _events.ShowSidebrowserLoading.Send(); }
  void HideSidebrowserLoading() { _events.HideSidebrowserLoading.Send(); }
  void ShowSidebrowserError() { _events.ShowSidebrowserError.Send(); }
  void HideSidebrowserError() { _events.HideSidebrowserError.Send(); }

 private:
  struct LastTabData {
    SidebrowserStates::Series Series;
    SidebrowserStates::Vendor Manufacturer;
  };
  LastTabData LastData(UiTab tab) const {
    const auto found = _lastTabData.find(tab);
    return found == _lastTabData.end() ? LastTabData() : found->second;
  }

  SidebrowserEvents& _events;
  std::map<UiTab, LastTabData> _lastTabData;
};

}  // namespace tessor
