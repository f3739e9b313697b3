/*
 * Turns commands into JSON for a recording and back, by way of one table that ties a number to a
 * class and to a function that creates it. Serialize goes from the class of the object to the
 * number and lets the command write its own values; Deserialize goes from the number to a new
 * object and lets it read them. Both search the same table from the top, so a command can be
 * recorded and replayed once it has a row here. Running the restored command is left to the
 * caller.
 */
#include "viewmodel/commands/CommandRegistry.h"

#include <nlohmann/json.hpp>

#include "model/text/JsonValues.h"
#include "viewmodel/commands/ApertureCommands.h"
#include "viewmodel/commands/AttachmentCommands.h"
#include "viewmodel/commands/BoxCommands.h"
#include "viewmodel/commands/CameraCommands.h"
#include "viewmodel/commands/ClipboardManager.h"
#include "viewmodel/commands/DimensionCommands.h"
#include "viewmodel/commands/DocumentCommands.h"
#include "viewmodel/commands/InputCommands.h"
#include "viewmodel/commands/RegionCommands.h"
#include "viewmodel/commands/RoofBevelCommands.h"
#include "viewmodel/commands/RoomCommands.h"
#include "viewmodel/commands/SelectionCommands.h"
#include "viewmodel/commands/SettingsCommands.h"
#include "viewmodel/commands/SidebrowserCommands.h"
#include "viewmodel/commands/StorageCommands.h"
#include "viewmodel/commands/TabCommands.h"
#include "viewmodel/commands/TilingCommands.h"
#include "viewmodel/commands/ViewCommands.h"
#include "viewmodel/commands/WallCommands.h"

namespace tessor {

namespace {

// Builds the row for one class. The lambda captures nothing, so it converts to the plain function
// pointer that Create is, and each call of it makes a new object. T therefore needs a constructor
// without arguments; its values come later, through Init. The name is kept as a pointer, so pass a
// literal, which lives as long as the table.
template <class T>
RegisteredCommand Row(int id, const char* name) {
  return {id, name, typeid(T), [] { return Ref<InteractionCommand>(New<T>()); }};
}

}  // namespace

// Recordings keep these numbers: none is ever given to another command.
const std::vector<RegisteredCommand>& RegisteredCommands() {
  // Built at the first call and kept until the program ends, so the reference handed out stays
  // valid. To add a command, add a row with a number that is not in use; the order of the rows has
  // no meaning as long as numbers and classes are unique. With a number in two rows, Deserialize
  // would create the class of the upper one; with a class in two rows, Serialize would write the
  // number of the upper one. The numbers have gaps, such as 2 or 12 to 14, and a recording that
  // holds one of these is refused.
  static const std::vector<RegisteredCommand> commands = {
      Row<UDeleteButtonClick>(1, "UDeleteButtonClick"),
      Row<UMouseMoveCommand>(3, "UMouseMoveCommand"),
      Row<UMouseUpCommand>(4, "UMouseUpCommand"),
      Row<UMouseDownCommand>(5, "UMouseDownCommand"),
      Row<UMouseScrollCommand>(6, "UMouseScrollCommand"),
      Row<UZoomInCommand>(7, "UZoomInCommand"),
      Row<UZoomOutCommand>(8, "UZoomOutCommand"),
      Row<UFrameAllCommand>(9, "UFrameAllCommand"),
      Row<UUndoCommand>(10, "UUndoCommand"),
      Row<URedoCommand>(11, "URedoCommand"),
      Row<UKeyboardKeyDownCommand>(15, "UKeyboardKeyDownCommand"),
      Row<UKeyboardKeyUpCommand>(16, "UKeyboardKeyUpCommand"),
      Row<USetDefaultRoom>(17, "USetDefaultRoom"),
      Row<USetTShapeRoom>(18, "USetTShapeRoom"),
      Row<UDrawWallButtonClick>(22, "UDrawWallButtonClick"),
      Row<UButtonOrthoModeClick>(25, "UButtonOrthoModeClick"),
      Row<USetWallLength>(27, "USetWallLength"),
      Row<USetWallHeight>(29, "USetWallHeight"),
      Row<UFloorViewButtonClick>(33, "UFloorViewButtonClick"),
      Row<UWallViewButtonClick>(34, "UWallViewButtonClick"),
      Row<USetWallThickness>(36, "USetWallThickness"),
      Row<UApertureTabClick>(37, "UApertureTabClick"),
      Row<UWallMuralTabClick>(38, "UWallMuralTabClick"),
      Row<USetMuralLocation>(40, "USetMuralLocation"),
      Row<USetMuralScale>(41, "USetMuralScale"),
      Row<USetMuralRotation>(42, "USetMuralRotation"),
      Row<UDeleteAllCommand>(43, "UDeleteAllCommand"),
      Row<UTapCommand>(47, "UTapCommand"),
      Row<UDragCommand>(48, "UDragCommand"),
      Row<UPinchCommand>(49, "UPinchCommand"),
      Row<UMouseEventBase>(50, "UMouseEventBase"),
      Row<UNextItemButtonClick>(51, "UNextItemButtonClick"),
      Row<UPreviousItemButtonClick>(52, "UPreviousItemButtonClick"),
      Row<UView3DButtonClick>(56, "UView3DButtonClick"),
      Row<USetApertureDistance>(58, "USetApertureDistance"),
      Row<USetApertureOpeningDirection>(59, "USetApertureOpeningDirection"),
      Row<USetApertureMountingHeight>(60, "USetApertureMountingHeight"),
      Row<USetApertureWidthHeight>(61, "USetApertureWidthHeight"),
      Row<USetApertureMountingDepth>(62, "USetApertureMountingDepth"),
      Row<USetPanTool>(63, "USetPanTool"),
      Row<UCloseRoom>(65, "UCloseRoom"),
      Row<USetRulerTool>(66, "USetRulerTool"),
      Row<UCenterSelectionCommand>(67, "UCenterSelectionCommand"),
      Row<USetFieldOfView>(68, "USetFieldOfView"),
      Row<USetFrontViewpoint>(69, "USetFrontViewpoint"),
      Row<USetTopViewpoint>(70, "USetTopViewpoint"),
      Row<USetRightViewpoint>(71, "USetRightViewpoint"),
      Row<USetLeftViewpoint>(72, "USetLeftViewpoint"),
      Row<USetBackViewpoint>(73, "USetBackViewpoint"),
      Row<UDoubleTapCommand>(74, "UDoubleTapCommand"),
      Row<UNavigationViewButtonClick>(75, "UNavigationViewButtonClick"),
      Row<USaniTabClick>(77, "USaniTabClick"),
      Row<UResetSaniSizeButtonClick>(78, "UResetSaniSizeButtonClick"),
      Row<USetRoomObjectLocation>(79, "USetRoomObjectLocation"),
      Row<USetRoomObjectRotation>(80, "USetRoomObjectRotation"),
      Row<USetRoomObjectScale>(81, "USetRoomObjectScale"),
      Row<USetFreeMovement>(87, "USetFreeMovement"),
      Row<UDrag2FingersCommand>(94, "UDrag2FingersCommand"),
      Row<UDrag3FingersCommand>(95, "UDrag3FingersCommand"),
      Row<USetCameraHight>(96, "USetCameraHight"),
      Row<UChangeCameraHight>(97, "UChangeCameraHight"),
      Row<USetCenterViewpoint>(98, "USetCenterViewpoint"),
      Row<USaveRoomButtonClick>(99, "USaveRoomButtonClick"),
      Row<USaveButtonClick>(100, "USaveButtonClick"),
      Row<USaveUICancelButtonClick>(101, "USaveUICancelButtonClick"),
      Row<UNewDocumentButtonClick>(102, "UNewDocumentButtonClick"),
      Row<UOpenRoomButtonClick>(103, "UOpenRoomButtonClick"),
      Row<UOpenUICancelButtonClick>(104, "UOpenUICancelButtonClick"),
      Row<UEnableWallLengthInput>(105, "UEnableWallLengthInput"),
      Row<UGetFloorPlan>(107, "UGetFloorPlan"),
      Row<UTileTabClick>(108, "UTileTabClick"),
      Row<UDrawRectangularRegionButtonClick>(109, "UDrawRectangularRegionButtonClick"),
      Row<UResetInToolHelpTips>(110, "UResetInToolHelpTips"),
      Row<USidebrowserEnabled>(111, "USidebrowserEnabled"),
      Row<USaveSettingsButtonClick>(112, "USaveSettingsButtonClick"),
      Row<ULoadSettings>(113, "ULoadSettings"),
      Row<USetApertureHingesDirection>(114, "USetApertureHingesDirection"),
      Row<UCenterSelectedApertureCommand>(115, "UCenterSelectedApertureCommand"),
      Row<USetRegionDimensions>(116, "USetRegionDimensions"),
      Row<USetTilingInsideOutsideDistance>(117, "USetTilingInsideOutsideDistance"),
      Row<USetTilingAngle>(118, "USetTilingAngle"),
      Row<USetTilingKeyPoint>(119, "USetTilingKeyPoint"),
      Row<UBringRegionToFrontButtonClick>(120, "UBringRegionToFrontButtonClick"),
      Row<URegionTabClick>(121, "URegionTabClick"),
      Row<UJointsTabClick>(122, "UJointsTabClick"),
      Row<UDrawEllipseRegionButtonClick>(123, "UDrawEllipseRegionButtonClick"),
      Row<UCopyButtonClick>(124, "UCopyButtonClick"),
      Row<UPasteButtonClick>(125, "UPasteButtonClick"),
      Row<UApplyToAllWalls>(126, "UApplyToAllWalls"),
      Row<UStepTilingKeyPointUp>(127, "UStepTilingKeyPointUp"),
      Row<UStepTilingKeyPointDown>(128, "UStepTilingKeyPointDown"),
      Row<UStepTilingKeyPointLeft>(129, "UStepTilingKeyPointLeft"),
      Row<UStepTilingKeyPointRight>(130, "UStepTilingKeyPointRight"),
      Row<UCenterRegionVertically>(131, "UCenterRegionVertically"),
      Row<UCenterRegionHorizontally>(132, "UCenterRegionHorizontally"),
      Row<UNextPreviousWallIterationCommand>(133, "UNextPreviousWallIterationCommand"),
      Row<UManufacturersListItemClick>(134, "UManufacturersListItemClick"),
      Row<USeriesListItemClick>(135, "USeriesListItemClick"),
      Row<UMaterialTabClick>(136, "UMaterialTabClick"),
      Row<USetTexturedRegionMaterialTextureAngle>(137, "USetTexturedRegionMaterialTextureAngle"),
      Row<USetTexturedRegionMaterialTextureOffset>(138, "USetTexturedRegionMaterialTextureOffset"),
      Row<USetTexturedRegionMaterialTextureSize>(139, "USetTexturedRegionMaterialTextureSize"),
      Row<USetRoofBevelAngle>(140, "USetRoofBevelAngle"),
      Row<USetRoofBevelMountingHeight>(141, "USetRoofBevelMountingHeight"),
      Row<USetRoofBevelDepth>(142, "USetRoofBevelDepth"),
      Row<UAddSanitaryMuralButtonClick>(143, "UAddSanitaryMuralButtonClick"),
      Row<USaveFloorPlan>(144, "USaveFloorPlan"),
      Row<UExitEventTriggered>(145, "UExitEventTriggered"),
      Row<UGetSerializedRoom>(146, "UGetSerializedRoom"),
      Row<UOpenAutoSaveRoom>(147, "UOpenAutoSaveRoom"),
      Row<USetTileBanding>(148, "USetTileBanding"),
      Row<UCreate3DViewScreenshot>(149, "UCreate3DViewScreenshot"),
      Row<URetryButtonClick>(150, "URetryButtonClick"),
      Row<UOnDimensionEditedCommand>(151, "UOnDimensionEditedCommand"),
      Row<UAddImageAttachmentToDocument>(152, "UAddImageAttachmentToDocument"),
      Row<URemoveImageAttachmentFromDocument>(153, "URemoveImageAttachmentFromDocument"),
      Row<UUpdateDocumentAttachment>(154, "UUpdateDocumentAttachment"),
      Row<UOpenDocument>(155, "UOpenDocument"),
      Row<UUpdateSelectionAttachment>(156, "UUpdateSelectionAttachment"),
      Row<UDistanceMeterDistanceChangedCommand>(157, "UDistanceMeterDistanceChangedCommand"),
      Row<ULoadTemplateFromFile>(10001, "ULoadTemplateFromFile"),
      Row<UClearDBCaches>(10002, "UClearDBCaches"),
  };
  return commands;
}

// Writes an object with two keys: the number under "cmdType" and the command's own values under
// "data". A turn of the mouse wheel, for example, gives "cmdType" 6, with the position, the scroll
// delta, the buttons and the view inside "data". The name in the table is not written, so a class
// can be renamed without harm to old recordings, while a changed number or a changed key inside
// "data" would break them.
Json InteractionCommand::Serialize() const {
  for (const RegisteredCommand& command : RegisteredCommands()) {
    // On a dereferenced polymorphic object typeid gives the class it was created as, and the
    // comparison is exact: a base class does not match. A UMouseDownCommand is thus recorded as 5
    // and not as 50, the number of the UMouseEventBase it derives from.
    if (command.Type != typeid(*this)) continue;
    // "data" starts as an empty object and not as null, so the key is there even if the command
    // adds nothing to it. Deserialize insists on both keys.
    Json recorded = {{"cmdType", command.Id}, {"data", Json::object()}};
    SerializeData(recorded["data"]);
    return recorded;
  }
  // Reached if the class has no row. Failing here, while recording, shows the gap at once; a
  // recording without the number could not be replayed later. The text holds the type name as the
  // compiler gives it, which may not be the alias used in the table.
  throw InvalidOperationError("The command has no number: " + std::string(typeid(*this).name()));
}

// The way back from Serialize. The result has its values but has not run, and it knows nothing yet
// of a context or a view. Errors from reading the values are passed on to the caller, and no
// half-filled command is returned.
Ref<InteractionCommand> InteractionCommand::Deserialize(const Json& recorded) {
  // This has to come before the reads below: on a const JSON object, the index operator must not
  // be used with a key that is missing. A value that is no object at all, such as null or an
  // array, contains neither key and ends here too.
  if (!recorded.contains("cmdType") || !recorded.contains("data"))
    throw InvalidOperationError("Failed to parse saved event!");
  const int id = JsonExtensions::ReadInt(recorded, "cmdType");
  for (const RegisteredCommand& known : RegisteredCommands()) {
    if (known.Id != id) continue;
    const Ref<InteractionCommand> command = known.Create();
    // Create gives an object with default values, and Init replaces them with the recorded ones.
    // The call is virtual, so each class reads the layout that its own SerializeData wrote.
    command->Init(recorded["data"]);
    return command;
  }
  // The JSON was well formed but its number has no row, for example 2. Hence a different error
  // type from the one for missing keys, so that a caller can tell the two cases apart.
  throw FormatError("There is no command " + std::to_string(id) + ".");
}

}  // namespace tessor
