/*
 * Turns each call from the front end into one interaction object and hands it to the UiProxy that
 * owns the action group. The functions hold almost no logic: each picks a command class, adds its
 * arguments and goes through the Run template, so the list doubles as a map from user actions to
 * command classes. Only the tab clicks look at state first, through OpenTab, and may end without
 * running anything. Values are passed on as they come, so checks of ranges or of the current
 * selection belong to the commands. Results do not come back through return values; a few actions
 * take callbacks for them.
 */
#include "viewmodel/PanelActions.h"

#include "viewmodel/UiProxy.h"
#include "viewmodel/interactions/RegisteredCommands.h"
#include "viewmodel/interactions/coverings/RegionInteractions.h"
#include "viewmodel/interactions/coverings/TilingInteractions.h"
#include "viewmodel/interactions/document/AttachmentInteractions.h"
#include "viewmodel/interactions/document/DocumentInteractions.h"
#include "viewmodel/interactions/document/RoomInteractions.h"
#include "viewmodel/interactions/document/SettingsInteractions.h"
#include "viewmodel/interactions/document/StorageInteractions.h"
#include "viewmodel/interactions/editing/ClipboardManager.h"
#include "viewmodel/interactions/editing/SelectionInteractions.h"
#include "viewmodel/interactions/editing/UndoInteractions.h"
#include "viewmodel/interactions/elements/ApertureInteractions.h"
#include "viewmodel/interactions/elements/BoxInteractions.h"
#include "viewmodel/interactions/elements/DimensionInteractions.h"
#include "viewmodel/interactions/elements/RoofBevelInteractions.h"
#include "viewmodel/interactions/elements/WallInteractions.h"
#include "viewmodel/interactions/input/InputInteractions.h"
#include "viewmodel/interactions/sidebrowser/SidebrowserInteractions.h"
#include "viewmodel/interactions/sidebrowser/TabInteractions.h"
#include "viewmodel/interactions/views/CameraInteractions.h"
#include "viewmodel/interactions/views/ViewInteractions.h"

namespace tessor {

namespace {

// The caller names C, while the argument types are deduced and forwarded, so a moved callback or
// Ref arrives in C's constructor as an rvalue and a const reference stays one. `group` is the base
// type, so each action group can pass *this. The groups must not get a member called Run of their
// own: inside their functions it would hide this template.
template <class C, class... A>
void Run(ActionGroup& group, A&&... arguments) {
  (void)IsUsedInteraction<C>;  // makes start-up fail if C has no id in RegisteredCommands
  // The proxy gets a finished object, so whatever the interaction needs from the caller has to be
  // among these constructor arguments. The context is not one of them; the interaction receives it
  // later, as the parameter of InteractionCommand::Run.
  group.Owner.RunAndLog(New<C>(std::forward<A>(arguments)...));
}

// The test comes before the object is built, so a click on the open tab creates no interaction and
// nothing reaches RunAndLog. C gets no arguments, which means that `tab` serves the comparison
// only and the class itself has to know which tab it opens.
template <class C>
void OpenTab(ActionGroup& group, UiTab tab) {
  if (group.Context.UiState.LeftPanel.ActiveTab() != tab) Run<C>(group);
}

}  // namespace

// Each input event becomes an interaction of its own. Nothing is merged or dropped here, so ten
// calls of OnMouseMove give ten UMouseMoveCommand objects; keep the constructors of these classes
// cheap.
void InputActions::OnKeyDown(const KeyboardEvent& e) { Run<UKeyboardKeyDownCommand>(*this, e); }
void InputActions::OnKeyUp(const KeyboardEvent& e) { Run<UKeyboardKeyUpCommand>(*this, e); }
void InputActions::OnMouseDown(const FrontendMouseEvent& e) { Run<UMouseDownCommand>(*this, e); }
void InputActions::OnMouseMove(const FrontendMouseEvent& e) { Run<UMouseMoveCommand>(*this, e); }
void InputActions::OnMouseScroll(const FrontendMouseEvent& e) { Run<UMouseScrollCommand>(*this, e); }
void InputActions::OnMouseUp(const FrontendMouseEvent& e) { Run<UMouseUpCommand>(*this, e); }
void InputActions::OnTap(const TouchEvent& e) { Run<UTapCommand>(*this, e); }
void InputActions::OnDrag(const TouchEvent& e) { Run<UDragCommand>(*this, e); }
void InputActions::OnDrag2Fingers(const TouchEvent& e) { Run<UDrag2FingersCommand>(*this, e); }
void InputActions::OnDrag3Fingers(const TouchEvent& e) { Run<UDrag3FingersCommand>(*this, e); }
void InputActions::OnDoubleTap(const TouchEvent& e) { Run<UDoubleTapCommand>(*this, e); }
void InputActions::OnPinch(const TouchEvent& e) { Run<UPinchCommand>(*this, e); }
// A distance that arrives from outside takes the same path as a key or a mouse event, so it is run
// and logged in order with them.
void InputActions::OnDistanceMeterDistanceChanged(Distance distance) {
  Run<UDistanceMeterDistanceChangedCommand>(*this, distance);
}

// `animate` becomes part of the interaction, so the command can tell both ways of framing apart
// when it runs.
void BottomStripActions::OnFrameAllButtonClick(bool animate) { Run<UFrameAllCommand>(*this, animate); }
void BottomStripActions::OnZoomInButtonClick() { Run<UZoomInCommand>(*this); }
void BottomStripActions::OnZoomOutButtonClick() { Run<UZoomOutCommand>(*this); }
void BottomStripActions::OnRulerButtonClick() { Run<USetRulerTool>(*this); }
void BottomStripActions::OnFieldOfViewChanged(Angle angle) { Run<USetFieldOfView>(*this, angle); }
// Each viewpoint has a class of its own instead of a parameter. A further viewpoint therefore
// needs a new class with its own id in RegisteredCommands, not just another argument here.
void BottomStripActions::OnTopViewpointButtonClick() { Run<USetTopViewpoint>(*this); }
void BottomStripActions::OnFrontViewpointButtonClick() { Run<USetFrontViewpoint>(*this); }
void BottomStripActions::OnCenterViewpointButtonClick() { Run<USetCenterViewpoint>(*this); }
void BottomStripActions::OnRightViewpointButtonClick() { Run<USetRightViewpoint>(*this); }
void BottomStripActions::OnLeftViewpointButtonClick() { Run<USetLeftViewpoint>(*this); }
void BottomStripActions::OnBackViewpointButtonClick() { Run<USetBackViewpoint>(*this); }
void BottomStripActions::OnNavigationViewButtonClick() { Run<UNavigationViewButtonClick>(*this); }
void BottomStripActions::OnPanButtonClick() { Run<USetPanTool>(*this); }
void BottomStripActions::OnFreeMovementButtonClick() { Run<USetFreeMovement>(*this); }
void BottomStripActions::OnCreate3DViewScreenshotButtonClick() { Run<UCreate3DViewScreenshot>(*this); }

// Carries the height itself, whereas the two functions below carry only a direction.
void CameraSliderActions::SetCameraHight(float value) { Run<USetCameraHight>(*this, value); }
// Both directions share one class and differ in the sign of the argument: 1 here, -1 in
// DecreaseCameraHight. The current height is not passed, so the command has to find it and work
// out the new one.
void CameraSliderActions::IncreaseCameraHight() { Run<UChangeCameraHight>(*this, 1); }
void CameraSliderActions::DecreaseCameraHight() { Run<UChangeCameraHight>(*this, -1); }

void TopStripActions::OnButtonFloorViewClick() { Run<UFloorViewButtonClick>(*this); }
void TopStripActions::OnButtonWallViewClick() { Run<UWallViewButtonClick>(*this); }
void TopStripActions::OnView3DButtonClick() { Run<UView3DButtonClick>(*this); }
// Builds ULoadSettings without arguments. MiscActions::LoadSettings builds the same class with a
// country code and a language, so a change to its constructors has to keep both forms working.
void TopStripActions::OnLoadSettingsButtonClick() { Run<ULoadSettings>(*this); }
void TopStripActions::OnNewDocumentButtonClick() { Run<UNewDocumentButtonClick>(*this); }
void TopStripActions::OnSaveRoomButtonClick() { Run<USaveRoomButtonClick>(*this); }
void TopStripActions::OnOpenRoomButtonClick() { Run<UOpenRoomButtonClick>(*this); }
// Redo and undo are interactions like the others and go through RunAndLog too, although an
// interaction itself can't be undone.
void TopStripActions::OnButtonRedoClicked() { Run<URedoCommand>(*this); }
void TopStripActions::OnButtonUndoClick() { Run<UUndoCommand>(*this); }
void TopStripActions::OnSaveSettingsButtonClick(const ChangableSettings& settings) {
  Run<USaveSettingsButtonClick>(*this, settings);
}

// Each of these functions names its tab twice, as a class and as a UiTab value, and the two must
// belong together, because the value decides whether the class runs. With UiTab::Tile active,
// OnTileTabClick does nothing, while OnJointTabClick compares Tile with Joint, finds them
// different and runs UJointsTabClick.
void LeftPanelActions::OnWallMuralTabClick() { OpenTab<UWallMuralTabClick>(*this, UiTab::WallMural); }
void LeftPanelActions::OnApertureTabClick() { OpenTab<UApertureTabClick>(*this, UiTab::Aperture); }
void LeftPanelActions::OnSaniTabClick() { OpenTab<USaniTabClick>(*this, UiTab::Sani); }
void LeftPanelActions::OnRegionTabClick() { OpenTab<URegionTabClick>(*this, UiTab::Region); }
void LeftPanelActions::OnTileTabClick() { OpenTab<UTileTabClick>(*this, UiTab::Tile); }
void LeftPanelActions::OnJointTabClick() { OpenTab<UJointsTabClick>(*this, UiTab::Joint); }
void LeftPanelActions::OnMaterialTabClick() { OpenTab<UMaterialTabClick>(*this, UiTab::Material); }

void MiscActions::CreateDefaultRoom() { Run<USetDefaultRoom>(*this); }
// No element is passed, here or in the centering below, so the commands have to find their target
// from the context when they run.
void MiscActions::OnDeleteButtonClick() { Run<UDeleteButtonClick>(*this); }
void MiscActions::OnCenterSelectionButtonClick() { Run<UCenterSelectionCommand>(*this); }
void MiscActions::OnResetInToolTipsButtonClick() { Run<UResetInToolHelpTips>(*this); }
void MiscActions::LoadSettings(const std::string& countryCode, const std::string& defaultLanguage) {
  Run<ULoadSettings>(*this, countryCode, defaultLanguage);
}
void MiscActions::ApplyToAllWallsYesButtonClick() { Run<UApplyToAllWalls>(*this); }
void MiscActions::OnNextItemButtonClick() { Run<UNextItemButtonClick>(*this); }
void MiscActions::OnPreviousItemButtonClick() { Run<UPreviousItemButtonClick>(*this); }
void MiscActions::OnExitEventTriggered() { Run<UExitEventTriggered>(*this); }
// `measured` and `distance` have the same type, so the compiler accepts them in either order. Keep
// the order of the constructor: direction, measured, edit type, distance.
void MiscActions::OnDimensionEdited(Float2 direction, Distance measured, EditType editType, Distance distance) {
  Run<UOnDimensionEditedCommand>(*this, direction, measured, editType, distance);
}

void QuickRoomSelectionActions::OnTShapeRoomButtonClick() { Run<USetTShapeRoom>(*this); }

void SaveUIActions::OnSaveButtonClick() { Run<USaveButtonClick>(*this); }
void SaveUIActions::OnSaveUICancelButtonClick() { Run<USaveUICancelButtonClick>(*this); }
void SaveUIActions::OnOpenUICancelButtonClick() { Run<UOpenUICancelButtonClick>(*this); }
// The picture comes through `onDone`, not as a return value. The callback is a by-value parameter,
// so moving it on spares a second copy of the std::function and of what it has captured.
void SaveUIActions::GetFloorPlan(int sideSize, std::function<void(Ref<ITexture>)> onDone) {
  Run<UGetFloorPlan>(*this, sideSize, std::move(onDone));
}
void SaveUIActions::SaveFloorPlan(Distance2 paperSize, const std::string& projectName,
                                  std::function<void(Ref<MemoryStream>)> onDone,
                                  std::function<void(const std::string&)> onError) {
  // Both callbacks move into the interaction, so they must not be used after this line. `onError`
  // may be empty, and calling an empty std::function throws std::bad_function_call, so the
  // receiver has to test it first.
  Run<USaveFloorPlan>(*this, paperSize, projectName, std::move(onDone), std::move(onError));
}
void SaveUIActions::RequestSerializedRoom() { Run<UGetSerializedRoom>(*this); }
// `data` goes on as a const reference, while the `project` Ref is moved, since this function has
// no further use for it. A caller that leaves out `project` makes the command receive a
// default-constructed Ref.
void SaveUIActions::DeserializeAutoSaveRoom(const Bytes& data, Ref<Stream> project) {
  Run<UOpenAutoSaveRoom>(*this, data, std::move(project));
}
void SaveUIActions::DeserializeDocument(Ref<Stream> data) { Run<UOpenDocument>(*this, std::move(data)); }

void SidebrowserActions::OnSidebrowserEnabled() { Run<USidebrowserEnabled>(*this); }
void SidebrowserActions::OnManufacturerChanged(Ref<RootSidebrowserCategoryNode> manufacturer) {
  Run<UManufacturersListItemClick>(*this, std::move(manufacturer));
}
// Passes both levels of the choice, the manufacturer first and then the series, so the command
// needn't look up to which manufacturer the series belongs.
void SidebrowserActions::OnSeriesChanged(Ref<RootSidebrowserCategoryNode> manufacturer,
                                         Ref<ChildSidebrowserCategoryNode> seriesItem) {
  Run<USeriesListItemClick>(*this, std::move(manufacturer), std::move(seriesItem));
}
void SidebrowserActions::OnRetryButtonClick() { Run<URetryButtonClick>(*this); }

void AttachmentsActions::AddDocumentImageAttachment(const Bytes& data, const std::string& name) {
  Run<UAddImageAttachmentToDocument>(*this, data, name);
}
// Removal takes the attachment object itself, whereas the updates below find theirs by its id.
void AttachmentsActions::RemoveDocumentImageAttachment(Ref<IAttachment> attachment) {
  Run<URemoveImageAttachmentFromDocument>(*this, std::move(attachment));
}
void AttachmentsActions::UpdateDocumentAttachment(const std::string& attachmentId, const AttachmentValue& data) {
  Run<UUpdateDocumentAttachment>(*this, attachmentId, data);
}
// Differs from UpdateDocumentAttachment only in the command class. The element to update isn't
// passed, so the command has to take it from the selection.
void AttachmentsActions::UpdateSelectionAttachment(const std::string& attachmentId, const AttachmentValue& content) {
  Run<UUpdateSelectionAttachment>(*this, attachmentId, content);
}

void DebugActions::LoadRoomTemplateFromFile(const Bytes& templateData) {
  Run<ULoadTemplateFromFile>(*this, templateData);
}
void DebugActions::ClearDBCaches() { Run<UClearDBCaches>(*this); }

void ApertureTabActions::OnApertureDistanceChanged(Distance distance) { Run<USetApertureDistance>(*this, distance); }
// Both opening directions run the same class, and the button decides the argument: this one sends
// OpeningDirections::Inside, the next one OpeningDirections::Outside. The hinge buttons below work
// alike with a class of their own, so a click on one of them says nothing about the opening
// direction.
void ApertureTabActions::OnApertureOpeningDirectionInsideButtonClick() {
  Run<USetApertureOpeningDirection>(*this, OpeningDirections::Inside);
}
void ApertureTabActions::OnApertureOpeningDirectionOutsideButtonClick() {
  Run<USetApertureOpeningDirection>(*this, OpeningDirections::Outside);
}
void ApertureTabActions::OnApertureHingesDirectionLeftButtonClick() {
  Run<USetApertureHingesDirection>(*this, HingesDirections::Left);
}
void ApertureTabActions::OnApertureHingesDirectionRightButtonClick() {
  Run<USetApertureHingesDirection>(*this, HingesDirections::Right);
}
void ApertureTabActions::OnApertureMountingHeightChanged(Distance mHeight) {
  Run<USetApertureMountingHeight>(*this, mHeight);
}
void ApertureTabActions::OnApertureMountingDepthChanged(Distance mDepth) {
  Run<USetApertureMountingDepth>(*this, mDepth);
}
// Width and height travel together in one Distance2. An edit of the width alone therefore sends
// the height as well, and both change in a single interaction.
void ApertureTabActions::OnApertureWidthHeightChanged(Distance2 widthHeight) {
  Run<USetApertureWidthHeight>(*this, widthHeight);
}

// Position and scale are both a Distance3, so only the class name keeps them apart; exchanging the
// two classes would still compile. The same holds for the room object functions further down.
void MuralTabActions::OnMuralPositionChanged(Distance3 value) { Run<USetMuralLocation>(*this, value); }
void MuralTabActions::OnMuralRotationChanged(Angle value) { Run<USetMuralRotation>(*this, value); }
void MuralTabActions::OnMuralScaleChanged(Distance3 value) { Run<USetMuralScale>(*this, value); }

void SaniTabActions::OnResetSaniSizeButtonClick() { Run<UResetSaniSizeButtonClick>(*this); }
void SaniTabActions::OnRoomObjectPositionChanged(Distance3 value) { Run<USetRoomObjectLocation>(*this, value); }
void SaniTabActions::OnRoomObjectRotationChanged(Angle value) { Run<USetRoomObjectRotation>(*this, value); }
void SaniTabActions::OnRoomObjectScaleChanged(Distance3 value) { Run<USetRoomObjectScale>(*this, value); }
void SaniTabActions::OnAddSanitaryMuralButtonClick() { Run<UAddSanitaryMuralButtonClick>(*this); }

void TileTabActions::OnTiledRegionAngleChanged(Angle angle) { Run<USetTilingAngle>(*this, angle); }
void TileTabActions::OnTiledRegionKeyPointClick(KeyPoint point) { Run<USetTilingKeyPoint>(*this, point); }
// The direction lies in the class, not in the sign. The same `step` goes unchanged to all four
// classes, unlike the camera height, where one class gets 1 or -1.
void TileTabActions::OnTiledRegionUpStepButtonClick(Distance step) { Run<UStepTilingKeyPointUp>(*this, step); }
void TileTabActions::OnTiledRegionDownStepButtonClick(Distance step) { Run<UStepTilingKeyPointDown>(*this, step); }
void TileTabActions::OnTiledRegionLeftStepButtonClick(Distance step) { Run<UStepTilingKeyPointLeft>(*this, step); }
void TileTabActions::OnTiledRegionRightStepButtonClick(Distance step) { Run<UStepTilingKeyPointRight>(*this, step); }
void TileTabActions::OnTiledRegionBandingChanged(int banding) { Run<USetTileBanding>(*this, banding); }

void WallTabActions::OnButtonDrawWallsClick() { Run<UDrawWallButtonClick>(*this); }
void WallTabActions::OnButtonOrthoModeClick() { Run<UButtonOrthoModeClick>(*this); }
// Height, length and thickness are all plain Distances, so here too the class alone says which
// value is meant.
void WallTabActions::WallHeightChanged(Distance height) { Run<USetWallHeight>(*this, height); }
void WallTabActions::WallLengthChanged(Distance length) { Run<USetWallLength>(*this, length); }
void WallTabActions::WallThicknessChanged(Distance thickness) { Run<USetWallThickness>(*this, thickness); }
void WallTabActions::OnCloseRoomButtonClick() { Run<UCloseRoom>(*this); }
void WallTabActions::OnWallInputSelected() { Run<UEnableWallLengthInput>(*this); }

void RoofBevelActions::DepthChanged(Distance value) { Run<USetRoofBevelDepth>(*this, value); }
void RoofBevelActions::MountingHeightChanged(Distance value) { Run<USetRoofBevelMountingHeight>(*this, value); }
void RoofBevelActions::AngleChanged(Angle value) { Run<USetRoofBevelAngle>(*this, value); }

void RegionTabActions::OnDrawRectangularRegionClick() { Run<UDrawRectangularRegionButtonClick>(*this); }
void RegionTabActions::OnDrawEllipseRegionClick() { Run<UDrawEllipseRegionButtonClick>(*this); }
void RegionTabActions::OnRegionWidthHeightChanged(Distance2 distance) { Run<USetRegionDimensions>(*this, distance); }
void RegionTabActions::OnBringToFrontClick() { Run<UBringRegionToFrontButtonClick>(*this); }
void RegionTabActions::OnCenterHorizontallyButtonClick() { Run<UCenterRegionHorizontally>(*this); }
void RegionTabActions::OnCenterVerticallyButtonClick() { Run<UCenterRegionVertically>(*this); }

// Inside comes first, then outside. Both are Distances, so a swapped pair would compile and
// exchange the two values.
void JointTabActions::OnTiledRegionInsideOutsideDistanceChanged(Distance insideDistance, Distance outsideDistance) {
  Run<USetTilingInsideOutsideDistance>(*this, insideDistance, outsideDistance);
}

// Size and offset are sent separately, each as one Distance2 with both of its components, so
// changing one component still sends the pair.
void MaterialTabActions::OnTexturedRegionTextureSizeChanged(Distance2 textureSize) {
  Run<USetTexturedRegionMaterialTextureSize>(*this, textureSize);
}
void MaterialTabActions::OnTexturedRegionTextureOffsetChanged(Distance2 textureOffset) {
  Run<USetTexturedRegionMaterialTextureOffset>(*this, textureOffset);
}
void MaterialTabActions::OnTexturedRegionTextureRotationChanged(Angle textureRotation) {
  Run<USetTexturedRegionMaterialTextureAngle>(*this, textureRotation);
}

// Copy and paste pass no element and no data; what is copied stays out of this interface.
void RightPanelActions::OnCopyButtonClick() { Run<UCopyButtonClick>(*this); }
void RightPanelActions::OnPasteButtonClick() { Run<UPasteButtonClick>(*this); }

}  // namespace tessor
