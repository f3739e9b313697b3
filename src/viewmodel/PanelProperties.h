/*
 * Gives panels the current values by reading UiState and the planner at each call, without a copy
 * of its own. UiProxyProperties is built from one state and one planner and hands both on to a
 * small struct for each tab or topic. Simple getters read an Observable by calling it, or a plain
 * field; those that must examine the project are defined in `PanelProperties.cpp`. The structs
 * hold plain references, so the state and the planner must outlive them.
 */
#pragma once
#include <string>
#include <vector>

#include "viewmodel/UiState.h"

// Read-only access to the state, for panels that are opening. Later changes reach them through `PanelEvents.h`.
namespace tessor {

// Only references to it are stored here, so its definition is needed only where its members are
// used.
class Framework;

struct WallTabProperties {
  const UiState& State;
  Distance WallHeight() const { return State.RightPanel.WallTab.WallHeight(); }
  // Tells whether the mode is on, the same as WallOrthogonalModeState, and not whether the button
  // is enabled.
  bool OrthoModeButtonState() const { return WallOrthogonalModeState(); }
  bool WallLengthInputState() const { return State.RightPanel.WallTab.WallLengthInputEnabled(); }
  bool WallThicknessInputState() const { return State.RightPanel.WallTab.WallThicknessInputEnabled(); }
  bool WallOrthogonalModeState() const { return State.RightPanel.WallTab.WallOrthogonalModeEnabled(); }
};

// Offers only the input flags. The position, scale and rotation themselves reach a panel through
// MuralTabEvents.
struct MuralTabProperties {
  const UiState& State;
  bool MuralPositionInputsState() const { return State.RightPanel.MuralTab.MuralPositionInputEnabled(); }
  bool MuralScaleInputsState() const { return State.RightPanel.MuralTab.MuralScaleInputEnabled(); }
  bool MuralRotationInputState() const { return State.RightPanel.MuralTab.MuralRotationInputEnabled(); }
};

struct ApertureTabProperties {
  const UiState& State;
  // Returned by reference, so that reading one flag does not copy the tab's Observables.
  const ApertureTabStates& Tab() const { return State.RightPanel.ApertureTab; }
  bool ApertureWidthHeightInputState() const { return Tab().ApertureWidthHeightInputEnabled(); }
  bool ApertureMountingHeightInputState() const { return Tab().ApertureMountingHeightInputEnabled(); }
  bool ApertureDistanceInputEnabled() const { return Tab().ApertureDistanceInputEnabled(); }
  bool ApertureOpeningDirectionInputEnabled() const { return Tab().ApertureOpeningDirectionInputEnabled(); }
  bool ApertureHingesDirectionInputEnabled() const { return Tab().ApertureHingesDirectionInputEnabled(); }
  bool AperturMountingDepthInputState() const { return Tab().ApertureMountingDepthInputEnabled(); }
};

// Covers the general input flag only; the separate one for rotation is sent through SaniTabEvents.
struct RoomObjectTabProperties {
  const UiState& State;
  bool SaniInputsEnabled() const { return State.RightPanel.SaniTab.SaniInputFieldsState(); }
};

// Gives values as well as flags, so a panel that opens while a region is selected can fill its
// fields at once.
struct RegionTabProperties {
  const UiState& State;
  const RegionTabStates& Tab() const { return State.RightPanel.RegionTab; }
  bool RegionOperationsButtonsState() const { return Tab().RegionOperationsButtonsEnabled(); }
  bool AreaInputState() const { return Tab().AreaInputEnabled(); }
  bool HeightInputState() const { return Tab().HeightInputEnabled(); }
  bool WidthInputState() const { return Tab().WidthInputEnabled(); }
  Distance WidthValue() const { return Tab().WidthValue(); }
  Distance HeightValue() const { return Tab().HeightValue(); }
  Distance AreaValue() const { return Tab().AreaValue(); }  // mm²
};

// The banding field has a flag of its own and can be locked while the angle stays editable.
struct TileTabProperties {
  const UiState& State;
  bool TileInputFieldsState() const { return State.RightPanel.TileTab.TilingInputFieldsEnabled(); }
  bool TileBandingFieldState() const { return State.RightPanel.TileTab.TilingBandingInputEnabled(); }
  Angle TilingAngleValue() const { return State.RightPanel.TileTab.TilingAngle(); }
  int TilingBandingValue() const { return State.RightPanel.TileTab.TilingBanding(); }
};

struct MaterialTabProperties {
  const UiState& State;
  bool MaterialInputFieldsState() const { return State.RightPanel.MaterialTab.MaterialInputFieldsEnabled(); }
  Angle TexturingAngleValue() const { return State.RightPanel.MaterialTab.TextureAngle(); }
  Distance2 TextureSize() const { return State.RightPanel.MaterialTab.TextureSize(); }
  Distance2 TextureOffset() const { return State.RightPanel.MaterialTab.TextureOffset(); }
};

struct JointTabProperties {
  const UiState& State;
  bool JointInputFieldsState() const { return State.RightPanel.JointTab.JointInputFieldsEnabled(); }
  Distance JointInsideDistance() const { return State.RightPanel.JointTab.TilingInsideDistance(); }
  Distance JointOutsideDistance() const { return State.RightPanel.JointTab.TilingOutsideDistance(); }
};

// Needs the planner besides the state, because some answers depend on the walls and their
// coverings.
struct MiscProperties {
  const UiState& State;
  const Framework& Planner;
  // This and the other settings read from State.Misc are plain fields without an event, so a panel
  // must read them again to notice a change. The grid and snapping here are what a 2D view takes
  // when it is opened.
  bool GridState() const { return State.Misc.GridState; }
  bool View3DGridState() const { return State.Misc.View3DGridState; }
  bool SnappingState() const { return State.Misc.SnappingState; }
  float CameraHight() const;  // mm; 0 without a 3D view
  std::string ActiveEnvironment() const { return State.Misc.Active3DEnvironment; }
  bool ShowHelpTips() const { return State.Misc.ShowHelpTips; }
  bool CanApplyToAllWalls() const;
  bool HasCoveringForAllWalls() const;
  bool HasRoom() const;  // whether the project has any wall
  // The matching event is sent only on a change, so a panel that opens later learns the current
  // page here.
  UiTabPage ActiveTabPage() const { return State.RightPanel.ActiveTabPage(); }

  // Not used by the planner:
  bool FreeMovementButtonVisible() const { return State.BottomStrip.FreePositionButtonVisible(); }
};

// What the selected element allows. Each is false while nothing is selected.
struct SelectionProperties {
  const Framework& Planner;
  bool IsArea() const;
  bool IsTiled() const;
  bool HasFixedJoints() const;  // whether its tiles form a module, which is designed for one joint width
  // Check this before calling AttachmentProperties::SelectionAttachments, which throws when this
  // is false.
  bool CanHoldAttachments() const;
};

// Photos and notes of the open project and of the selected element.
struct AttachmentProperties {
  const Framework& Planner;
  // The vector is the caller's own: adding to it or removing from it does not change the project.
  std::vector<Ref<IAttachment>> DocumentAttachments() const;
  // Raises an InvalidOperationError if the selection is nothing that can hold attachments.
  std::vector<Ref<IAttachment>> SelectionAttachments() const;
  // Safe to call with any selection: it gives false, without an exception, if the selection cannot
  // hold attachments.
  bool SelectionContainsAttachment() const;
  bool DocumentContainsImageAttachments() const;
  bool DocumentContainsTextAttachments() const;
};

// Create it with just a state and a planner; the initializers below build the rest. State and
// Planner must stay the first members, because members are initialized in the order of declaration
// and the others bind to these two. A copy refers to the same state and planner.
struct UiProxyProperties {
  const UiState& State;
  const Framework& Planner;
  WallTabProperties WallProperties{State};
  MuralTabProperties MuralProperties{State};
  ApertureTabProperties ApertureProperties{State};
  RoomObjectTabProperties ObjectProperties{State};
  RegionTabProperties RegionProperties{State};
  TileTabProperties TileProperties{State};
  MaterialTabProperties MaterialProperties{State};
  JointTabProperties JointProperties{State};
  // The type needs its namespace here and in the next two lines, because the member has the same
  // name and would hide it within the struct.
  tessor::MiscProperties MiscProperties{State, Planner};
  tessor::SelectionProperties SelectionProperties{Planner};
  tessor::AttachmentProperties AttachmentProperties{Planner};
};

}  // namespace tessor
