/*
 * Offers the front end a tree of action groups, one for each area of the user interface, with
 * UiProxyActions at the root and the pages of the right panel one level deeper. The groups hold no
 * state of their own, just the same two references, which the root hands down to its members when
 * it is built. A call such as RightPanel.WallTab.WallHeightChanged thus ends at the same UiProxy
 * as one on a top-level group. The functions are defined in PanelActions.cpp, which keeps the
 * command classes out of this header.
 */
#pragma once
#include <functional>
#include <string>
#include <variant>

#include "math/measurements/Distance3.h"
#include "math/vectors/Angle.h"
#include "model/elements/KeyPoint.h"
#include "utility/Ref.h"
#include "utility/Stream.h"

// The user's actions, as functions that the front end calls. Each builds one InteractionCommand and runs it; exceptions
// from the interaction reach the caller.
namespace tessor {

// Declarations are enough here, because these types appear only behind references, Ref and
// std::function signatures. The definitions are needed where the functions are implemented or
// called with such objects.
class UiCommandContext;
class UiProxy;
// An enum class declared without an underlying type uses int and counts as complete, so it can be
// passed by value below. Its definition must keep int too, or the two declarations conflict.
enum class EditType;
struct ChangableSettings;
struct ChildSidebrowserCategoryNode;
struct FrontendMouseEvent;
struct IAttachment;
struct ITexture;
struct KeyboardEvent;
struct RootSidebrowserCategoryNode;
struct TouchEvent;

// The value of a note on the project or on an element: nothing, a text, yes or no, or a number.
using AttachmentValue = std::variant<std::monostate, std::string, bool, int>;

// Base of all groups. It has no constructor, so it and the groups stay aggregates and are set up
// with braces. Both members are references: a group can't be assigned to, and the proxy and the
// context must outlive it.
struct ActionGroup {
  UiProxy& Owner;
  UiCommandContext& Context;
};

// Events are borrowed for the length of the call; a command that needs one later has to keep its
// own copy.
struct InputActions : ActionGroup {
  void OnKeyDown(const KeyboardEvent& e);
  void OnKeyUp(const KeyboardEvent& e);
  void OnMouseDown(const FrontendMouseEvent& e);
  void OnMouseMove(const FrontendMouseEvent& e);
  void OnMouseScroll(const FrontendMouseEvent& e);
  void OnMouseUp(const FrontendMouseEvent& e);
  void OnTap(const TouchEvent& e);
  void OnDrag(const TouchEvent& e);
  void OnDrag2Fingers(const TouchEvent& e);
  void OnDrag3Fingers(const TouchEvent& e);
  void OnDoubleTap(const TouchEvent& e);
  void OnPinch(const TouchEvent& e);
  void OnDistanceMeterDistanceChanged(Distance distance);
};

struct BottomStripActions : ActionGroup {
  void OnFrameAllButtonClick(bool animate);
  void OnZoomInButtonClick();
  void OnZoomOutButtonClick();
  void OnRulerButtonClick();
  void OnTopViewpointButtonClick();
  void OnFrontViewpointButtonClick();
  void OnCenterViewpointButtonClick();
  void OnRightViewpointButtonClick();
  void OnLeftViewpointButtonClick();
  void OnBackViewpointButtonClick();
  void OnNavigationViewButtonClick();
  void OnPanButtonClick();
  void OnFreeMovementButtonClick();
  void OnCreate3DViewScreenshotButtonClick();

  // Not used by the planner:
  void OnFieldOfViewChanged(Angle angle);
};

struct CameraSliderActions : ActionGroup {
  void SetCameraHight(float value);  // mm
  // A relative change without a size: the caller can't choose how far the camera moves, only in
  // which direction. To reach a given height, use SetCameraHight.
  void IncreaseCameraHight();
  void DecreaseCameraHight();
};

struct TopStripActions : ActionGroup {
  void OnButtonFloorViewClick();
  void OnButtonWallViewClick();
  void OnView3DButtonClick();
  void OnNewDocumentButtonClick();
  void OnSaveRoomButtonClick();
  void OnOpenRoomButtonClick();
  void OnButtonRedoClicked();
  void OnButtonUndoClick();
  // Takes the whole set of settings at once; there is no function here to save a single one.
  void OnSaveSettingsButtonClick(const ChangableSettings& settings);

  // Not used by the planner:
  void OnLoadSettingsButtonClick();
};

// Clicks on the tabs of the left panel. A click on the tab that is already open does nothing.
struct LeftPanelActions : ActionGroup {
  void OnWallMuralTabClick();
  void OnApertureTabClick();
  void OnSaniTabClick();
  void OnRegionTabClick();
  void OnTileTabClick();
  void OnJointTabClick();
  void OnMaterialTabClick();
};

struct MiscActions : ActionGroup {
  void CreateDefaultRoom();
  void OnDeleteButtonClick();
  void OnCenterSelectionButtonClick();
  void OnResetInToolTipsButtonClick();
  // The counterpart without parameters is TopStripActions::OnLoadSettingsButtonClick, which runs
  // the same command class.
  void LoadSettings(const std::string& countryCode, const std::string& defaultLanguage);
  void ApplyToAllWallsYesButtonClick();
  void OnNextItemButtonClick();
  void OnPreviousItemButtonClick();
  void OnExitEventTriggered();
  // `editType` is passed along with the values because the same function serves more than one type
  // of edit.
  void OnDimensionEdited(Float2 direction, Distance measured, EditType editType, Distance distance);
};

struct QuickRoomSelectionActions : ActionGroup {
  // Not used by the planner:
  void OnTShapeRoomButtonClick();
};

// Two ways of getting data out meet here: the floor plan functions deliver their result to a
// callback, the others give the caller nothing back.
struct SaveUIActions : ActionGroup {
  void OnSaveButtonClick();
  void GetFloorPlan(int sideSize, std::function<void(Ref<ITexture>)> onDone);  // `sideSize` is in pixels
  // `onDone` has no default and must be given. Leaving out `onError` passes an empty function, so
  // the caller then gets no error text.
  void SaveFloorPlan(Distance2 paperSize, const std::string& projectName, std::function<void(Ref<MemoryStream>)> onDone,
                     std::function<void(const std::string&)> onError = {});
  // Returns nothing and takes no callback, so the caller can't expect the serialized room from
  // this call itself.
  void RequestSerializedRoom();
  void DeserializeAutoSaveRoom(const Bytes& data, Ref<Stream> project = {});  // see StorageInteractions::RestoreRoom

  // Not used by the planner:
  void OnSaveUICancelButtonClick();
  void OnOpenUICancelButtonClick();
  void DeserializeDocument(Ref<Stream> data);
};

struct SidebrowserActions : ActionGroup {
  void OnSidebrowserEnabled();
  void OnManufacturerChanged(Ref<RootSidebrowserCategoryNode> manufacturer);
  // Needs both nodes, since the series alone doesn't tell its manufacturer in this call.
  void OnSeriesChanged(Ref<RootSidebrowserCategoryNode> manufacturer, Ref<ChildSidebrowserCategoryNode> seriesItem);
  void OnRetryButtonClick();
};

struct AttachmentsActions : ActionGroup {
  void AddDocumentImageAttachment(const Bytes& data, const std::string& name);
  void RemoveDocumentImageAttachment(Ref<IAttachment> attachment);
  // A default-constructed AttachmentValue holds std::monostate, which stands for no value. That
  // differs from an empty text, from false and from 0, which are values of their own alternatives.
  void UpdateDocumentAttachment(const std::string& attachmentId, const AttachmentValue& data);
  void UpdateSelectionAttachment(const std::string& attachmentId, const AttachmentValue& content);
};

struct DebugActions : ActionGroup {
  void ClearDBCaches();

  // Not used by the planner:
  void LoadRoomTemplateFromFile(const Bytes& templateData);
};

// Actions of the right panel's pages, which edit the values of the selected element. In these names, a tab is such a
// page.
struct ApertureTabActions : ActionGroup {
  void OnApertureDistanceChanged(Distance distance);
  void OnApertureOpeningDirectionInsideButtonClick();
  void OnApertureOpeningDirectionOutsideButtonClick();
  void OnApertureHingesDirectionLeftButtonClick();
  void OnApertureHingesDirectionRightButtonClick();
  void OnApertureMountingHeightChanged(Distance mHeight);
  void OnApertureMountingDepthChanged(Distance mDepth);
  // The only action of this page that sets two values at once; the others change one each.
  void OnApertureWidthHeightChanged(Distance2 widthHeight);
};

struct MuralTabActions : ActionGroup {
  void OnMuralPositionChanged(Distance3 value);
  void OnMuralRotationChanged(Angle value);
  // The scale is given as a Distance3, the same type as the position, and not as a plain factor.
  void OnMuralScaleChanged(Distance3 value);
};

struct SaniTabActions : ActionGroup {
  void OnResetSaniSizeButtonClick();
  void OnRoomObjectPositionChanged(Distance3 value);
  void OnRoomObjectRotationChanged(Angle value);
  void OnRoomObjectScaleChanged(Distance3 value);
  void OnAddSanitaryMuralButtonClick();
};

struct TileTabActions : ActionGroup {
  void OnTiledRegionAngleChanged(Angle angle);
  void OnTiledRegionKeyPointClick(KeyPoint point);
  // `step` is how far to move; the function chosen gives the direction, so the caller doesn't
  // negate it for down or left.
  void OnTiledRegionUpStepButtonClick(Distance step);
  void OnTiledRegionDownStepButtonClick(Distance step);
  void OnTiledRegionLeftStepButtonClick(Distance step);
  void OnTiledRegionRightStepButtonClick(Distance step);
  void OnTiledRegionBandingChanged(int banding);
};

struct WallTabActions : ActionGroup {
  void OnButtonOrthoModeClick();
  void WallHeightChanged(Distance height);
  void WallLengthChanged(Distance length);
  void WallThicknessChanged(Distance thickness);
  void OnCloseRoomButtonClick();

  // Not used by the planner:
  void OnButtonDrawWallsClick();
  void OnWallInputSelected();
};

// Reached as RightPanelActions::RoofBevelTab, next to the pages whose types have Tab in their own
// names.
struct RoofBevelActions : ActionGroup {
  void DepthChanged(Distance value);
  void MountingHeightChanged(Distance value);
  void AngleChanged(Angle value);
};

struct RegionTabActions : ActionGroup {
  void OnRegionWidthHeightChanged(Distance2 distance);
  void OnBringToFrontClick();
  void OnCenterHorizontallyButtonClick();
  void OnCenterVerticallyButtonClick();

  // Not used by the planner:
  void OnDrawRectangularRegionClick();
  void OnDrawEllipseRegionClick();
};

struct JointTabActions : ActionGroup {
  void OnTiledRegionInsideOutsideDistanceChanged(Distance insideDistance, Distance outsideDistance);
};

struct MaterialTabActions : ActionGroup {
  void OnTexturedRegionTextureSizeChanged(Distance2 textureSize);
  void OnTexturedRegionTextureOffsetChanged(Distance2 textureOffset);
  void OnTexturedRegionTextureRotationChanged(Angle textureRotation);
};

// The page groups are built by their default initializers. In {{Owner, Context}} the outer braces
// stand for the page and the inner ones for its ActionGroup base. Owner and Context are those of
// this object's own base, which C++ initializes before the members, so they are already bound when
// the pages take them over.
struct RightPanelActions : ActionGroup {
  ApertureTabActions ApertureTab{{Owner, Context}};
  MuralTabActions MuralTab{{Owner, Context}};
  WallTabActions WallTab{{Owner, Context}};
  SaniTabActions SaniTab{{Owner, Context}};
  TileTabActions TileTab{{Owner, Context}};
  RegionTabActions RegionTab{{Owner, Context}};
  JointTabActions JointTab{{Owner, Context}};
  MaterialTabActions MaterialTab{{Owner, Context}};
  RoofBevelActions RoofBevelTab{{Owner, Context}};

  // Copy and paste sit on the panel itself, not on a page, so they are the same whichever page is
  // shown.
  void OnCopyButtonClick();
  void OnPasteButtonClick();
};

// The front end needs just this one object, made as UiProxyActions{{proxy, context}}. Building it
// only binds references and calls nothing on the proxy or the context. A new group needs a member
// with the same initializer here, or, for a page of the right panel, in RightPanelActions; the
// order of the members has no effect, since none of them uses another.
struct UiProxyActions : ActionGroup {
  LeftPanelActions LeftPanel{{Owner, Context}};
  BottomStripActions BottomStrip{{Owner, Context}};
  InputActions Input{{Owner, Context}};
  MiscActions Misc{{Owner, Context}};
  QuickRoomSelectionActions QuickRoomSelection{{Owner, Context}};
  TopStripActions TopStrip{{Owner, Context}};
  CameraSliderActions CameraSlider{{Owner, Context}};
  SaveUIActions SaveUI{{Owner, Context}};
  SidebrowserActions Sidebrowser{{Owner, Context}};
  RightPanelActions RightPanel{{Owner, Context}};
  DebugActions Debug{{Owner, Context}};
  AttachmentsActions Attachments{{Owner, Context}};
};

}  // namespace tessor
