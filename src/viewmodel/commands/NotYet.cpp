// Commands that nobody has built yet. Whoever builds one takes its line out of here.
#include "model/Mural.h"
#include "model/RoomObject.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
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
#include "viewmodel/commands/SelectionCommands.h"
#include "viewmodel/commands/SettingsCommands.h"
#include "viewmodel/commands/StorageCommands.h"
#include "viewmodel/commands/TilingCommands.h"
#include "viewmodel/commands/ViewCommands.h"
#include "viewmodel/commands/WallCommands.h"

namespace tessor {

namespace {
[[noreturn]] void NotYet() { throw NotImplementedError(); }
}  // namespace

// UHelper.h
void UHelper::SetRulerTool(UiCommandContext&) { NotYet(); }
void UHelper::SetRoofBevelCreateTool(UiCommandContext&) { NotYet(); }
void UHelper::SetRectangularRegionCreateTool(UiCommandContext&) { NotYet(); }
void UHelper::SetEllipseRegionCreateTool(UiCommandContext&) { NotYet(); }
void UHelper::SetPredefinedRegionCreateTool(UiCommandContext&, Ref<RegionFactory>, const Area&,
                                            const AffineTransform&) {
  NotYet();
}
void UHelper::SetRegionAssignTool(UiCommandContext&, Ref<RegionFactory>) { NotYet(); }
void UHelper::SetJointColorAssignTool(UiCommandContext&, Ref<GroutInfo>) { NotYet(); }
void UHelper::SetFloorRegionView(UiCommandContext&) { NotYet(); }
void UHelper::SetWallRegionView(UiCommandContext&, const Ref<Wall>&) { NotYet(); }
void UHelper::ShowWall(UiCommandContext&, const Ref<Wall>&) { NotYet(); }

// ViewCommands.h
void ViewCommands::SetWallView(UiCommandContext&, Ref<Wall>) { NotYet(); }

// SelectionCommands.h
void SelectionCommands::Center(UiCommandContext&) { NotYet(); }
void SelectionCommands::CenterAperture(UiCommandContext&) { NotYet(); }
void SelectionCommands::ApplyToAllWalls(UiCommandContext&) { NotYet(); }

// WallCommands.h
void WallCommands::ToggleDrawing(UiCommandContext&) { NotYet(); }
void WallCommands::ToggleOrthogonalMode(UiCommandContext&) { NotYet(); }
void WallCommands::EnableLengthInput(UiCommandContext&) { NotYet(); }
void WallCommands::CloseRoom(UiCommandContext&) { NotYet(); }
void WallCommands::SetLength(UiCommandContext&, Distance) { NotYet(); }
void WallCommands::SetThickness(UiCommandContext&, Distance) { NotYet(); }
void WallCommands::SetHeight(UiCommandContext&, Distance) { NotYet(); }

// ApertureCommands.h
void ApertureCommands::SetDistance(UiCommandContext&, Distance&) { NotYet(); }
void ApertureCommands::SetMountingHeight(UiCommandContext&, Distance) { NotYet(); }
void ApertureCommands::SetMountingDepth(UiCommandContext&, Distance) { NotYet(); }
void ApertureCommands::SetWidthHeight(UiCommandContext&, Distance2) { NotYet(); }
void ApertureCommands::SetOpeningDirection(UiCommandContext&, OpeningDirections) { NotYet(); }
void ApertureCommands::SetHingesDirection(UiCommandContext&, HingesDirections) { NotYet(); }

// RegionCommands.h
void RegionCommands::ToggleRectangle(UiCommandContext&) { NotYet(); }
void RegionCommands::ToggleEllipse(UiCommandContext&) { NotYet(); }
void RegionCommands::SetDimensions(UiCommandContext&, Distance2) { NotYet(); }
void RegionCommands::BringToFront(UiCommandContext&) { NotYet(); }
void RegionCommands::CenterHorizontally(UiCommandContext&) { NotYet(); }
void RegionCommands::CenterVertically(UiCommandContext&) { NotYet(); }
void RegionCommands::SetTextureAngle(UiCommandContext&, Angle) { NotYet(); }
void RegionCommands::SetTextureOffset(UiCommandContext&, Distance2) { NotYet(); }
void RegionCommands::SetTextureSize(UiCommandContext&, Distance2) { NotYet(); }

// BoxCommands.h
template <class T>
void BoxCommands::SetLocation(UiCommandContext&, Distance3) {
  NotYet();
}
template <class T>
void BoxCommands::SetRotation(UiCommandContext&, Angle) {
  NotYet();
}
template <class T>
void BoxCommands::SetScale(UiCommandContext&, Distance3) {
  NotYet();
}
template void BoxCommands::SetLocation<Mural>(UiCommandContext&, Distance3);
template void BoxCommands::SetRotation<Mural>(UiCommandContext&, Angle);
template void BoxCommands::SetScale<Mural>(UiCommandContext&, Distance3);
template void BoxCommands::SetLocation<RoomObject>(UiCommandContext&, Distance3);
template void BoxCommands::SetRotation<RoomObject>(UiCommandContext&, Angle);
template void BoxCommands::SetScale<RoomObject>(UiCommandContext&, Distance3);
void BoxCommands::ResetSize(UiCommandContext&) { NotYet(); }
void BoxCommands::AddSanitaryMural(UiCommandContext&) { NotYet(); }

// RoofBevelCommands.h
void RoofBevelCommands::SetAngle(UiCommandContext&, Angle&) { NotYet(); }
void RoofBevelCommands::SetMountingHeight(UiCommandContext&, Distance&) { NotYet(); }
void RoofBevelCommands::SetDepth(UiCommandContext&, Distance&) { NotYet(); }

// TilingCommands.h
void TilingCommands::SetDistances(UiCommandContext&, Distance, Distance) { NotYet(); }
void TilingCommands::SetAngle(UiCommandContext&, Angle) { NotYet(); }
void TilingCommands::SetBanding(UiCommandContext&, int) { NotYet(); }
void TilingCommands::SetKeyPoint(UiCommandContext&, KeyPoint) { NotYet(); }
void TilingCommands::MoveStart(UiCommandContext&, Distance2) { NotYet(); }

// CameraCommands.h
void BottomStripCommands::ZoomIn(UiCommandContext&) { NotYet(); }
void BottomStripCommands::ZoomOut(UiCommandContext&) { NotYet(); }
void BottomStripCommands::FrameAll(UiCommandContext&, bool) { NotYet(); }
void BottomStripCommands::TogglePanTool(UiCommandContext&) { NotYet(); }
void BottomStripCommands::ToggleRulerTool(UiCommandContext&) { NotYet(); }
void BottomStripCommands::ToggleFreeMovement(UiCommandContext&) { NotYet(); }
void BottomStripCommands::ToggleNavigationView(UiCommandContext&) { NotYet(); }
void BottomStripCommands::TakeScreenshot(UiCommandContext&) { NotYet(); }
void CameraCommands::MoveTo(UiCommandContext&, Preset) { NotYet(); }
void CameraCommands::SetFieldOfView(UiCommandContext&, Angle&) { NotYet(); }
void CameraCommands::SetHeight(UiCommandContext&, float) { NotYet(); }
void CameraCommands::ChangeHeight(UiCommandContext&, int) { NotYet(); }

// SettingsCommands.h
void SettingsCommands::Load(UiCommandContext&, const std::string&, const std::string&) { NotYet(); }
void SettingsCommands::Save(UiCommandContext&, const ChangableSettings&) { NotYet(); }
void SettingsCommands::ResetHelpTips(UiCommandContext&) { NotYet(); }

// DimensionCommands.h
void DimensionCommands::Edit(UiCommandContext&, Float2, const std::string&, EditType, Distance&) { NotYet(); }

// StorageCommands.h
void StorageCommands::SaveProject(UiCommandContext&) { NotYet(); }
void StorageCommands::OpenProject(UiCommandContext&, const Ref<Stream>&) { NotYet(); }
void StorageCommands::CancelSaving(UiCommandContext&) { NotYet(); }
void StorageCommands::CancelOpening(UiCommandContext&) { NotYet(); }
void StorageCommands::SendRoom(UiCommandContext&) { NotYet(); }
void StorageCommands::RestoreRoom(UiCommandContext&, const Bytes&) { NotYet(); }
void StorageCommands::GetFloorPlan(UiCommandContext&, int, const PictureCallback&) { NotYet(); }
void StorageCommands::SaveFloorPlan(UiCommandContext&, Distance2, const std::string&, const ReportCallback&,
                                    const ErrorCallback&) {
  NotYet();
}

// AttachmentCommands.h
void AttachmentCommands::AddImage(UiCommandContext&, const Bytes&, const std::string&) { NotYet(); }
void AttachmentCommands::RemoveImage(UiCommandContext&, const Ref<IAttachment>&) { NotYet(); }
void AttachmentCommands::SetDocumentValue(UiCommandContext&, const std::string&, const AttachmentValue&) { NotYet(); }
void AttachmentCommands::SetSelectionValue(UiCommandContext&, const std::string&, const AttachmentValue&) { NotYet(); }
}  // namespace tessor
