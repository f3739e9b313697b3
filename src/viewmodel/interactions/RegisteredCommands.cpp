/*
 * Keeps the table that links each interaction class to a fixed number, and uses it to turn
 * interactions into JSON and back. The table is built and checked at the first call of Instance
 * and is constant afterwards. Serialize looks up the number by the object's class and lets the
 * object write its arguments; Deserialize goes the other way, creating an object from the number
 * and handing it the recorded arguments. Ids are unique in the table, but a class may appear more
 * than once.
 */
#include "viewmodel/interactions/RegisteredCommands.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <nlohmann/json.hpp>

#include "model/text/JsonValues.h"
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

// The name of the interaction's class. Most are an `Interaction<&Function, ...>`, which is known by the function alone.
std::string NameOf(std::type_index type) {
  // __cxa_demangle allocates its result with malloc and leaves it to the caller, so the deleter
  // has to be std::free and not delete. It returns null if it fails, and the raw type name is used
  // then.
  const std::unique_ptr<char, void (*)(void*)> demangled(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                         std::free);
  const std::string name = demangled ? demangled.get() : type.name();
  const size_t function = name.find('&');
  // Takes the text between the ampersand and the first comma or closing bracket. In
  // "Interaction<&SetHeight, ...>" the ampersand is at 12 and the comma at 22, so 22 - 12 - 1 = 9
  // characters from 13 on give "SetHeight". This needs the function to be the first template
  // argument. A name without an ampersand is returned whole.
  return function == std::string::npos ? name : name.substr(function + 1, name.find_first_of(",>") - function - 1);
}

// Stored recordings refer to these ids, so an id must never be reused for another interaction.
RegisteredCommands RegisterAll() {
  // Order matters only where two names below stand for the same class: GetId searches from the
  // end, so the later entry supplies the number for new recordings, while Create still accepts
  // both.
  RegisteredCommands all;
  // The text repeats the class name because the name of an alias can't be recovered from its type.
  // Add puts it in the message about a number used twice.
  all.Register<UDeleteButtonClick>(1, "UDeleteButtonClick");
  // The numbers have gaps, such as 2 here and 12 to 14 further down. Create reports such a number
  // as unknown.
  all.Register<UMouseMoveCommand>(3, "UMouseMoveCommand");
  all.Register<UMouseUpCommand>(4, "UMouseUpCommand");
  all.Register<UMouseDownCommand>(5, "UMouseDownCommand");
  all.Register<UMouseScrollCommand>(6, "UMouseScrollCommand");
  all.Register<UZoomInCommand>(7, "UZoomInCommand");
  all.Register<UZoomOutCommand>(8, "UZoomOutCommand");
  all.Register<UFrameAllCommand>(9, "UFrameAllCommand");
  all.Register<UUndoCommand>(10, "UUndoCommand");
  all.Register<URedoCommand>(11, "URedoCommand");
  all.Register<UKeyboardKeyDownCommand>(15, "UKeyboardKeyDownCommand");
  all.Register<UKeyboardKeyUpCommand>(16, "UKeyboardKeyUpCommand");
  all.Register<USetDefaultRoom>(17, "USetDefaultRoom");
  all.Register<USetTShapeRoom>(18, "USetTShapeRoom");
  all.Register<UDrawWallButtonClick>(22, "UDrawWallButtonClick");
  all.Register<UButtonOrthoModeClick>(25, "UButtonOrthoModeClick");
  all.Register<USetWallLength>(27, "USetWallLength");
  all.Register<USetWallHeight>(29, "USetWallHeight");
  all.Register<UFloorViewButtonClick>(33, "UFloorViewButtonClick");
  all.Register<UWallViewButtonClick>(34, "UWallViewButtonClick");
  all.Register<USetWallThickness>(36, "USetWallThickness");
  all.Register<UApertureTabClick>(37, "UApertureTabClick");
  all.Register<UWallMuralTabClick>(38, "UWallMuralTabClick");
  all.Register<USetMuralLocation>(40, "USetMuralLocation");
  all.Register<USetMuralScale>(41, "USetMuralScale");
  all.Register<USetMuralRotation>(42, "USetMuralRotation");
  all.Register<UDeleteAllCommand>(43, "UDeleteAllCommand");
  all.Register<UTapCommand>(47, "UTapCommand");
  all.Register<UDragCommand>(48, "UDragCommand");
  all.Register<UPinchCommand>(49, "UPinchCommand");
  all.Register<UMouseEventBase>(50, "UMouseEventBase");
  all.Register<UNextItemButtonClick>(51, "UNextItemButtonClick");
  all.Register<UPreviousItemButtonClick>(52, "UPreviousItemButtonClick");
  all.Register<UView3DButtonClick>(56, "UView3DButtonClick");
  all.Register<USetApertureDistance>(58, "USetApertureDistance");
  all.Register<USetApertureOpeningDirection>(59, "USetApertureOpeningDirection");
  all.Register<USetApertureMountingHeight>(60, "USetApertureMountingHeight");
  all.Register<USetApertureWidthHeight>(61, "USetApertureWidthHeight");
  all.Register<USetApertureMountingDepth>(62, "USetApertureMountingDepth");
  all.Register<USetPanTool>(63, "USetPanTool");
  all.Register<UCloseRoom>(65, "UCloseRoom");
  all.Register<USetRulerTool>(66, "USetRulerTool");
  all.Register<UCenterSelectionCommand>(67, "UCenterSelectionCommand");
  all.Register<USetFieldOfView>(68, "USetFieldOfView");
  all.Register<USetFrontViewpoint>(69, "USetFrontViewpoint");
  all.Register<USetTopViewpoint>(70, "USetTopViewpoint");
  all.Register<USetRightViewpoint>(71, "USetRightViewpoint");
  all.Register<USetLeftViewpoint>(72, "USetLeftViewpoint");
  all.Register<USetBackViewpoint>(73, "USetBackViewpoint");
  all.Register<UDoubleTapCommand>(74, "UDoubleTapCommand");
  all.Register<UNavigationViewButtonClick>(75, "UNavigationViewButtonClick");
  all.Register<USaniTabClick>(77, "USaniTabClick");
  all.Register<UResetSaniSizeButtonClick>(78, "UResetSaniSizeButtonClick");
  all.Register<USetRoomObjectLocation>(79, "USetRoomObjectLocation");
  all.Register<USetRoomObjectRotation>(80, "USetRoomObjectRotation");
  all.Register<USetRoomObjectScale>(81, "USetRoomObjectScale");
  all.Register<USetFreeMovement>(87, "USetFreeMovement");
  all.Register<UDrag2FingersCommand>(94, "UDrag2FingersCommand");
  all.Register<UDrag3FingersCommand>(95, "UDrag3FingersCommand");
  all.Register<USetCameraHight>(96, "USetCameraHight");
  all.Register<UChangeCameraHight>(97, "UChangeCameraHight");
  all.Register<USetCenterViewpoint>(98, "USetCenterViewpoint");
  all.Register<USaveRoomButtonClick>(99, "USaveRoomButtonClick");
  all.Register<USaveButtonClick>(100, "USaveButtonClick");
  all.Register<USaveUICancelButtonClick>(101, "USaveUICancelButtonClick");
  all.Register<UNewDocumentButtonClick>(102, "UNewDocumentButtonClick");
  all.Register<UOpenRoomButtonClick>(103, "UOpenRoomButtonClick");
  all.Register<UOpenUICancelButtonClick>(104, "UOpenUICancelButtonClick");
  all.Register<UEnableWallLengthInput>(105, "UEnableWallLengthInput");
  all.Register<UGetFloorPlan>(107, "UGetFloorPlan");
  all.Register<UTileTabClick>(108, "UTileTabClick");
  all.Register<UDrawRectangularRegionButtonClick>(109, "UDrawRectangularRegionButtonClick");
  all.Register<UResetInToolHelpTips>(110, "UResetInToolHelpTips");
  all.Register<USidebrowserEnabled>(111, "USidebrowserEnabled");
  all.Register<USaveSettingsButtonClick>(112, "USaveSettingsButtonClick");
  all.Register<ULoadSettings>(113, "ULoadSettings");
  all.Register<USetApertureHingesDirection>(114, "USetApertureHingesDirection");
  all.Register<UCenterSelectedApertureCommand>(115, "UCenterSelectedApertureCommand");
  all.Register<USetRegionDimensions>(116, "USetRegionDimensions");
  all.Register<USetTilingInsideOutsideDistance>(117, "USetTilingInsideOutsideDistance");
  all.Register<USetTilingAngle>(118, "USetTilingAngle");
  all.Register<USetTilingKeyPoint>(119, "USetTilingKeyPoint");
  all.Register<UBringRegionToFrontButtonClick>(120, "UBringRegionToFrontButtonClick");
  all.Register<URegionTabClick>(121, "URegionTabClick");
  all.Register<UJointsTabClick>(122, "UJointsTabClick");
  all.Register<UDrawEllipseRegionButtonClick>(123, "UDrawEllipseRegionButtonClick");
  all.Register<UCopyButtonClick>(124, "UCopyButtonClick");
  all.Register<UPasteButtonClick>(125, "UPasteButtonClick");
  all.Register<UApplyToAllWalls>(126, "UApplyToAllWalls");
  all.Register<UStepTilingKeyPointUp>(127, "UStepTilingKeyPointUp");
  all.Register<UStepTilingKeyPointDown>(128, "UStepTilingKeyPointDown");
  all.Register<UStepTilingKeyPointLeft>(129, "UStepTilingKeyPointLeft");
  all.Register<UStepTilingKeyPointRight>(130, "UStepTilingKeyPointRight");
  all.Register<UCenterRegionVertically>(131, "UCenterRegionVertically");
  all.Register<UCenterRegionHorizontally>(132, "UCenterRegionHorizontally");
  all.Register<UNextPreviousWallIterationCommand>(133, "UNextPreviousWallIterationCommand");
  all.Register<UManufacturersListItemClick>(134, "UManufacturersListItemClick");
  all.Register<USeriesListItemClick>(135, "USeriesListItemClick");
  all.Register<UMaterialTabClick>(136, "UMaterialTabClick");
  all.Register<USetTexturedRegionMaterialTextureAngle>(137, "USetTexturedRegionMaterialTextureAngle");
  all.Register<USetTexturedRegionMaterialTextureOffset>(138, "USetTexturedRegionMaterialTextureOffset");
  all.Register<USetTexturedRegionMaterialTextureSize>(139, "USetTexturedRegionMaterialTextureSize");
  all.Register<USetRoofBevelAngle>(140, "USetRoofBevelAngle");
  all.Register<USetRoofBevelMountingHeight>(141, "USetRoofBevelMountingHeight");
  all.Register<USetRoofBevelDepth>(142, "USetRoofBevelDepth");
  all.Register<UAddSanitaryMuralButtonClick>(143, "UAddSanitaryMuralButtonClick");
  all.Register<USaveFloorPlan>(144, "USaveFloorPlan");
  all.Register<UExitEventTriggered>(145, "UExitEventTriggered");
  all.Register<UGetSerializedRoom>(146, "UGetSerializedRoom");
  all.Register<UOpenAutoSaveRoom>(147, "UOpenAutoSaveRoom");
  all.Register<USetTileBanding>(148, "USetTileBanding");
  all.Register<UCreate3DViewScreenshot>(149, "UCreate3DViewScreenshot");
  all.Register<URetryButtonClick>(150, "URetryButtonClick");
  all.Register<UOnDimensionEditedCommand>(151, "UOnDimensionEditedCommand");
  all.Register<UAddImageAttachmentToDocument>(152, "UAddImageAttachmentToDocument");
  all.Register<URemoveImageAttachmentFromDocument>(153, "URemoveImageAttachmentFromDocument");
  all.Register<UUpdateDocumentAttachment>(154, "UUpdateDocumentAttachment");
  all.Register<UOpenDocument>(155, "UOpenDocument");
  all.Register<UUpdateSelectionAttachment>(156, "UUpdateSelectionAttachment");
  all.Register<UDistanceMeterDistanceChangedCommand>(157, "UDistanceMeterDistanceChangedCommand");
  // The jump to 10001 takes no space, since the ids are compared during a search and never used as
  // an index.
  all.Register<ULoadTemplateFromFile>(10001, "ULoadTemplateFromFile");
  all.Register<UClearDBCaches>(10002, "UClearDBCaches");
  // Has to stay after the last Register, or classes registered later would be reported as missing.
  // Classes that join the used ones after this call aren't checked.
  all.CheckRegistered(UsedInteractionClasses());
  return all;
}

}  // namespace

std::vector<std::type_index>& UsedInteractionClasses() {
  // A local static is created at the first call. Static initializers in other source files can
  // therefore add their classes through the returned reference, whatever order they run in.
  static std::vector<std::type_index> classes;
  return classes;
}

const RegisteredCommands& RegisteredCommands::Instance() {
  // RegisterAll runs once, at the first call, and the language makes this initialization
  // thread-safe. If it throws, the table isn't kept and the next call tries again. RegisterAll
  // must not call Instance itself, since it would enter its own unfinished initialization.
  static const RegisteredCommands all = RegisterAll();
  return all;
}

// Only the id has to be unique. The same class under a second id is accepted, which keeps
// recordings with either number readable.
void RegisteredCommands::Add(const RegisteredCommand& command) {
  const auto holder = std::ranges::find(_commands, command.Id, &RegisteredCommand::Id);
  // Thrown before the list is changed. The message names both commands, so the clash can be found
  // without searching for the number.
  if (holder != _commands.end())
    throw InvalidOperationError("Command with this ID is already registered. Tried to register: " +
                                std::string(command.Name) + "\nAlready registered: " + holder->Name);
  _commands.push_back(command);
}

// Gathers all missing classes before throwing, so that one run shows the whole list. The separator
// is put before each name but the first: two missing classes A and B give "A, B".
void RegisteredCommands::CheckRegistered(std::span<const std::type_index> classes) const {
  std::string missing;
  for (const std::type_index type : classes)
    if (!IsRegistered(type)) missing += (missing.empty() ? "" : ", ") + NameOf(type);
  if (!missing.empty()) throw InvalidOperationError("Not registered commands: " + missing);
}

// Compares exact types. A class derived from a registered one doesn't count as registered.
bool RegisteredCommands::IsRegistered(std::type_index commandType) const {
  return std::ranges::find(_commands, commandType, &RegisteredCommand::Type) != _commands.end();
}

// Returns a new command that still has to get its arguments through Init, as Deserialize does. The
// id usually comes from a recording, so an unknown one is a FormatError and not a misuse of the
// program: 2 gives "There is no command 2."
Ref<InteractionCommand> RegisteredCommands::Create(int id) const {
  const auto known = std::ranges::find(_commands, id, &RegisteredCommand::Id);
  if (known == _commands.end()) throw FormatError("There is no command " + std::to_string(id) + ".");
  return known->Create();
}

int RegisteredCommands::GetId(const InteractionCommand& command) const {
  // typeid of a reference to a polymorphic object gives its actual class, not InteractionCommand.
  // This is what lets Serialize work on the base class.
  const std::type_index type = typeid(command);
  // Searches backwards, so that the entry registered last wins if a class has several ids.
  const auto known = std::ranges::find(_commands.rbegin(), _commands.rend(), type, &RegisteredCommand::Type);
  if (known == _commands.rend()) throw InvalidOperationError("The command has no number: " + NameOf(type));
  return known->Id;
}

Json InteractionCommand::Serialize() const {
  // "data" starts as an empty object and not as null, because Deserialize refuses anything else. A
  // command without arguments is thus stored with empty data, and a USetWallHeight with "cmdType"
  // 29. GetId throws for an unregistered class before any arguments are written.
  Json recorded = {{"cmdType", RegisteredCommands::Instance().GetId(*this)}, {"data", Json::object()}};
  SerializeData(recorded["data"]);
  return recorded;
}

// Rebuilds a command but doesn't run it. An error in any step leaves the caller without a command,
// so a half-filled one is never returned.
Ref<InteractionCommand> InteractionCommand::Deserialize(const Json& recorded) {
  // `contains` is false for JSON that isn't an object, so an array or a plain number ends here
  // too.
  if (!recorded.contains("cmdType") || !recorded.contains("data"))
    throw InvalidOperationError("Failed to parse saved event!");
  const auto command = RegisteredCommands::Instance().Create(JsonExtensions::ReadInt(recorded, "cmdType"));
  // Checked here for all commands, since an Interaction without keys ignores its data and wouldn't
  // notice a wrong type.
  if (!recorded["data"].is_object()) throw InvalidCastError("The data of a recorded command are no object.");
  // Init fills the arguments that the new object holds with default values until now. It may raise
  // a FormatError for a missing key.
  command->Init(recorded["data"]);
  return command;
}

}  // namespace tessor
