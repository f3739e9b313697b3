/*
 * Groups the notifications that flow from the view model to the panels by area of the window, and
 * nests the groups in UiProxyWeakEvents. The state structs in `PanelStates.h` hold references to
 * these groups and bind Observables to events, so a value set there travels on as the event's
 * argument. Requests such as showing a dialog or filling a list have no Observable behind them. A
 * panel that subscribes late misses what was sent before, so it reads the current values through
 * `PanelProperties.h` first.
 */
#pragma once
#include <string>
#include <vector>

#include "math/measurements/Distance3.h"
#include "math/vectors/Angle.h"
#include "model/products/ConstructiveAperture.h"
#include "utility/Ref.h"
#include "utility/Stream.h"
#include "utility/WeakEvent.h"
#include "viewmodel/UiEnums.h"

// The events to which panels subscribe. Most are sent by an Observable in `PanelStates.h` when it is set.
namespace tessor {

// The events name these types only by reference or inside Ref, so declarations are enough here.
struct ChildSidebrowserCategoryNode;
struct DialogParameters;
struct IAttachment;
struct IPreviewableMetadata;
struct ITexture;
struct OpenRoomUICallbacks;
struct RootSidebrowserCategoryNode;
struct SaveRoomUICallbacks;
struct SidebrowserItem;

struct ApertureBrowserEvents {
  // Not used by the planner:
  Event<> RequestSelectApertureDialogHideEvent;
};

// The bool events are bound in BottomStripStates with the default Raises::Always, so a handler
// must cope with receiving the same value twice in a row.
struct BottomStripEvents {
  Event<bool> FreePositionButtonVisibilityChangeEvent;
  Event<bool> FreePositionEnabledStateChangeEvent;
  Event<bool> NavigationViewStateChangeEvent;
  Event<bool> PanButtonHeldStateChangedEvent;
  Event<bool> RulerButtonHeldStateChangedEvent;
  Event<> ViewReadyForScreenshotEvent;  // sent once the 3D view has been drawn without a selection
};

struct DocumentAttachmentEvents {
  // Carries the whole list, not the difference. A handler that keeps the list should copy it,
  // because the reference need not outlive the call.
  Event<const std::vector<Ref<IAttachment>>&> DocumentAttachmentsChanged;
};

struct LeftPanelEvents {
  // Bound with Raises::OnChange, so choosing the tab that is already active sends nothing.
  Event<UiTab> TabChangedEvent;
};

struct MiscEvents {
  // No Observable holds this value. MiscProperties::CameraHight reads the current height from the
  // camera itself.
  Event<float> CameraHeightChanged;  // mm
  Event<> CameraUpdateStarted;
  Event<> CameraUpdateFinished;
  // This event and DeleteButtonStateChangedEvent arrive in every frame, even without a change, so
  // their handlers should be cheap. RightPanelStates sends them, not MiscStates.
  Event<bool> CenterSelectedObjectButtonStateChanged;
  Event<bool> DeleteButtonStateChangedEvent;
  // Sent even if the user has switched help tips off, whereas ShowHelpTip is then held back. A
  // handler must therefore accept it when no tip is visible.
  Event<> HideHelpTip;
  Event<bool> MainUiVisibilityChangedEvent;
  Event<const DialogParameters&> RequestDialogDisplayEvent;
  Event<> RequestHideDialogEvent;
  Event<const std::string&> RequestLoadingBannerDisplayEvent;  // localization key of the banner's text
  Event<> RequestLoadingBannerHideEvent;
  Event<> Show2DUi;
  Event<> Show3DUi;
  Event<const std::string&> ShowHelpTip;  // localization key of the tip
  Event<> ShowAssignToAllWallsHint;
  Event<> EscapeKeyHandledInCore;   // Escape has ended a tool, so it is no wish to close the planner
  Event<> DocumentContentsChanged;  // for auto-saving; not sent while the room is empty
  Event<> ExitApplication;

  // Not used by the planner:
  Event<> OnViewPointChangedEvent;
};

// An event with InputState in its name tells whether a field can be edited; the others carry the
// field's value. The two are set independently, so a locked field can still get new values.
struct ApertureTabEvents {
  // Width and height travel together, so a change of one sends both.
  Event<Distance2> ApertureWidthHeightChangeEvent;
  Event<Distance> ApertureMountinHeightChangeEvent;
  Event<Distance> ApertureDistanceChangeEvent;
  Event<Distance> ApertureMountingDepthChangeEvent;
  Event<bool> ApertureMountingDepthInputStateChangeEvent;
  Event<OpeningDirections> ApertureOpeningDirectionChangeEvent;
  Event<HingesDirections> ApertureHingesDirectionChangeEvent;
  Event<bool> ApertureWidthHeightInputStateChangeEvent;
  Event<bool> ApertureMountinHeightInputStateChangeEvent;
  Event<bool> ApertureDistanceInputStateChangeEvent;
  Event<bool> ApertureOpeningDirectionInputStateChangeEvent;
  Event<bool> ApertureHingesDirectionInputStateChangeEvent;
};

struct JointTabEvents {
  Event<bool> JointInputFieldStateChangedEvent;
  Event<Distance> TilingInsideDistanceInputValueChangedEvent;
  Event<Distance> TilingOutsideDistanceInputValueChangedEvent;
};

// The size, offset and angle are those of the texture: MaterialTabStates binds them to
// TextureSize, TextureOffset and TextureAngle.
struct MaterialTabEvents {
  Event<Angle> MaterialAngleInputValueChangedEvent;
  Event<bool> MaterialInputFieldStateChangedEvent;
  Event<Distance2> MaterialOffsetInputValueChangedEvent;
  Event<Distance2> MaterialSizeDistanceInputValueChangedEvent;
};

// Position, scale and rotation have a flag each, so one can be locked while the others stay
// editable. The scale is sent as three lengths, not as factors.
struct MuralTabEvents {
  Event<bool> MuralPositionInputStateChangedEvent;
  Event<bool> MuralScaleInputStateChangedEvent;
  Event<bool> MuralRotationInputStateChangedEvent;
  Event<Distance3> MuralPositionChangeEvent;
  Event<Distance3> MuralScaleChangeEvent;
  Event<Angle> MuralRotationChangeEvent;
};

struct RegionTabEvents {
  Event<bool> AreaInputStateChangedEvent;
  // A rectangle of 2000 mm by 1500 mm is sent as 3,000,000. Converting that like a length, by
  // dividing by 1000, gives 3000 instead of 3 m².
  Event<Distance> AreaInputValueChangedEvent;  // an area in mm², although its type is Distance
  Event<bool> RegionOperationsButtonsStateChangedEvent;
  // Held tells whether the button is pressed in; whether it can be pressed at all is a separate
  // event.
  Event<bool> DrawRectangularRegionButtonHeldStateChangedEvent;
  Event<bool> DrawEllipseRegionButtonHeldStateChangedEvent;
  Event<bool> HeightInputStateChangedEvent;
  Event<Distance> HeightInputValueChangedEvent;
  Event<bool> WidthInputStateChangedEvent;
  Event<Distance> WidthInputValueChangedEvent;

  // Not used by the planner:
  Event<bool> DrawRectangularRegionButtonStateChangedEvent;
  // RegionTabStates::EnableDrawing sets this flag and the one for rectangles together.
  Event<bool> DrawEllipseRegionButtonStateChangedEvent;
};

struct RoofBevelTabEvents {
  Event<bool> RoofBevelInputStateChangedEvent;
  Event<Distance> RoofBevelDepthChangedEvent;
  Event<Distance> RoofBevelMountingHeightChangedEvent;
  Event<Angle> RoofBevelAngleChangedEvent;
};

// Rotation has a flag of its own beside the one for the input fields in general, so a panel has to
// follow both.
struct SaniTabEvents {
  Event<bool> SaniAllInputsStateChangeEvent;
  Event<bool> SaniRotationInputStateChangeEvent;
  Event<Distance3> SaniObjectSizeChangeEvent;
  Event<Distance3> SaniObjectPositionChangeEvent;
  Event<Angle> SaniObjectRotationChangeEvent;
};

struct TileTabEvents {
  Event<Angle> TilingAngleInputValueChangedEvent;
  Event<int> TilingBandingInputValueChangedEvent;
  Event<bool> TilingInputFieldStateChangedEvent;
  Event<bool> TilingBandingInputStateChangedEvent;
};

// The height and the flags of the length and thickness inputs are sent only on a change. The
// length and thickness themselves are sent whenever they are set.
struct WallTabEvents {
  Event<bool> WallLengthInputStateChangedEvent;
  Event<bool> WallThicknessInputStateChangedEvent;
  Event<Distance> WallLengthChangedEvent;
  Event<Distance> WallThicknessChangedEvent;
  Event<Distance> WallHeightChangedEvent;
  Event<bool> WallOrthogonalModeButtonStateChangedEvent;
  Event<bool> CloseRoomButtonStateChangedEvent;
  // Tells whether orthogonal mode is on, which it is at first.
  // WallOrthogonalModeButtonStateChangedEvent only tells whether the button can be used.
  Event<bool> WallOrthogonalModeButtonHeldStateChangedEvent;
  Event<bool> WallDrawButtonHeldStateChangedEvent;
};

struct RightPanelEvents {
  // Sent after the pending preview download has been dropped, so no late preview follows it.
  Event<> ClearSelectedObjectInfoEvent;
  Event<const Ref<const IPreviewableMetadata>&> ShowSelectedObjectInfoEvent;
  // Separate from the info event because the preview may still be loading when the info is shown.
  Event<const Ref<ITexture>&> ShowSelectedObjectPreviewEvent;
  Event<UiTabPage> TabPageChangedEvent;
  Event<bool> CopyButtonStateChangedEvent;
  Event<bool> PasteButtonStateChangedEvent;

  // RightPanelStates passes each of these groups by reference to the state struct of its tab.
  ApertureTabEvents ApertureTab;
  JointTabEvents JointTab;
  MuralTabEvents MuralTab;
  RoofBevelTabEvents RoofBevelTab;
  RegionTabEvents RegionTab;
  SaniTabEvents SaniTab;
  TileTabEvents TileTab;
  WallTabEvents WallTab;
  MaterialTabEvents MaterialTab;
};

// MiscStates sends the show, hide and save events through its StorageEvents reference.
struct SaveUIEvents {
  Event<const Ref<Stream>&, const Ref<ITexture>&> SaveDataToFileEvent;  // a project, and its preview
  Event<const Bytes&> RecieveRoomDataEvent;                             // the room in its compressed text form
  Event<const SaveRoomUICallbacks&> ShowSaveUIEvent;
  Event<> HideSaveUIEvent;
  Event<const OpenRoomUICallbacks&> ShowOpenUIEvent;
  Event<> HideOpenUIEvent;
};

// The lists of the side browser: manufacturers (vendors), their series, and the items of a series.
struct SidebrowserEvents {
  using Vendor = Ref<RootSidebrowserCategoryNode>;
  using Series = Ref<ChildSidebrowserCategoryNode>;
  using Items = std::vector<Ref<SidebrowserItem>>;

  Event<const Series&, const Items&> FillSidebrowserItems;
  Event<const std::vector<Vendor>&, const std::string&> FillSidebrowserVendorList;  // with the list's title
  Event<const std::vector<Series>&, const std::string&> FillSidebrowserSeriesList;
  Event<const std::vector<Series>&> FillSidebrowserDisplayedSeriesList;
  Event<const Series&> SetSelectedSeries;
  Event<const Vendor&> SetSelectedVendor;
  // SidebrowserStates sends these four one by one and does not link them: showing an error sends
  // no event that ends the loading display.
  Event<> ShowSidebrowserLoading;
  Event<> HideSidebrowserLoading;
  Event<> ShowSidebrowserError;
  Event<> HideSidebrowserError;
};

struct TopStripEvents {
  Event<bool> RedoButtonStateChangedEvent;
  Event<bool> UndoButtonStateChangedEvent;
  // Has no Observable in TopStripStates, unlike undo and redo, which are sent only on a change.
  Event<ViewType> ViewChangedEvent;
};

// The state structs keep plain references to such groups, so this object must outlive them and
// stay at its address. The groups don't match the state structs one to one: RightPanelStates also
// needs Misc, and MiscStates also needs SaveUI.
struct UiProxyWeakEvents {
  ApertureBrowserEvents ApertureBrowser;
  BottomStripEvents BottomStrip;
  MiscEvents Misc;
  RightPanelEvents RightPanel;
  SaveUIEvents SaveUI;
  SidebrowserEvents Sidebrowser;
  TopStripEvents TopStrip;
  LeftPanelEvents LeftPanel;
  DocumentAttachmentEvents DocumentAttachments;
};

}  // namespace tessor
