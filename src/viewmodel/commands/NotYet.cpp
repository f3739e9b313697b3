// Commands that nobody has built yet. Whoever builds one takes its line out of here.
#include "model/Mural.h"
#include "model/RoomObject.h"
#include "viewmodel/commands/ApertureCommands.h"
#include "viewmodel/commands/AttachmentCommands.h"
#include "viewmodel/commands/BoxCommands.h"
#include "viewmodel/commands/CameraCommands.h"
#include "viewmodel/commands/ClipboardManager.h"
#include "viewmodel/commands/CoveringCommands.h"
#include "viewmodel/commands/DimensionCommands.h"
#include "viewmodel/commands/DocumentCommands.h"
#include "viewmodel/commands/FixedSidebrowserItems.h"
#include "viewmodel/commands/InputCommands.h"
#include "viewmodel/commands/RegionCommands.h"
#include "viewmodel/commands/RoofBevelCommands.h"
#include "viewmodel/commands/RoomCommands.h"
#include "viewmodel/commands/SelectionCommands.h"
#include "viewmodel/commands/SettingsCommands.h"
#include "viewmodel/commands/SidebrowserCommands.h"
#include "viewmodel/commands/SidebrowserPopulation.h"
#include "viewmodel/commands/StorageCommands.h"
#include "viewmodel/commands/TabCommands.h"
#include "viewmodel/commands/TilingCommands.h"
#include "viewmodel/commands/ViewCommands.h"
#include "viewmodel/commands/WallCommands.h"

namespace tessor {

namespace {
[[noreturn]] void NotYet() { throw NotImplementedError(); }
}  // namespace

// InputCommands.h
void InputCommands::PressKey(UiCommandContext&, const KeyboardEvent&) { NotYet(); }
void InputCommands::ReleaseKey(UiCommandContext&, const KeyboardEvent&) { NotYet(); }
void InputCommands::ApplyDistanceMeter(UiCommandContext&, Distance) { NotYet(); }
void InputCommands::Exit(UiCommandContext&) { NotYet(); }

// DocumentCommands.h
void DocumentCommands::New(UiCommandContext&) { NotYet(); }
void DocumentCommands::Open(UiCommandContext&) { NotYet(); }
void DocumentCommands::Save(UiCommandContext&) { NotYet(); }
void DocumentCommands::DeleteAll(UiCommandContext&) { NotYet(); }

// ViewCommands.h
void ViewCommands::ShowFloor(UiCommandContext&) { NotYet(); }
void ViewCommands::ShowWall(UiCommandContext&) { NotYet(); }
void ViewCommands::Show3D(UiCommandContext&) { NotYet(); }

// ClipboardManager.h
void ClipboardCommands::Undo(UiCommandContext&) { NotYet(); }
void ClipboardCommands::Redo(UiCommandContext&) { NotYet(); }
void ClipboardCommands::Copy(UiCommandContext&) { NotYet(); }
void ClipboardCommands::Paste(UiCommandContext&) { NotYet(); }

// RoomCommands.h
void RoomCommands::CreateDefaultRoom(UiCommandContext&) { NotYet(); }
void RoomCommands::CreateTShapeRoom(UiCommandContext&) { NotYet(); }
void RoomCommands::LoadTemplate(UiCommandContext&, const Bytes&) { NotYet(); }
void RoomCommands::ClearCaches(UiCommandContext&) { NotYet(); }

// SelectionCommands.h
void SelectionCommands::Delete(UiCommandContext&) { NotYet(); }
void SelectionCommands::SelectNext(UiCommandContext&) { NotYet(); }
void SelectionCommands::SelectPrevious(UiCommandContext&) { NotYet(); }
void SelectionCommands::SwitchWall(UiCommandContext&, WallIterationType) { NotYet(); }
void SelectionCommands::Center(UiCommandContext&) { NotYet(); }
void SelectionCommands::CenterAperture(UiCommandContext&) { NotYet(); }
void SelectionCommands::ApplyToAllWalls(UiCommandContext&) { NotYet(); }

// TabCommands.h
void TabCommands::OpenWallMural(UiCommandContext&, bool) { NotYet(); }
void TabCommands::OpenAperture(UiCommandContext&, bool) { NotYet(); }
void TabCommands::OpenSani(UiCommandContext&, bool) { NotYet(); }
void TabCommands::OpenRegion(UiCommandContext&, bool) { NotYet(); }
void TabCommands::OpenTile(UiCommandContext&, bool) { NotYet(); }
void TabCommands::OpenJoint(UiCommandContext&, bool) { NotYet(); }
void TabCommands::OpenMaterial(UiCommandContext&, bool) { NotYet(); }

// SidebrowserCommands.h
void SidebrowserCommands::SelectManufacturer(UiCommandContext&, Ref<RootSidebrowserCategoryNode>) { NotYet(); }
void SidebrowserCommands::SelectSeries(UiCommandContext&, Ref<RootSidebrowserCategoryNode>,
                                       Ref<ChildSidebrowserCategoryNode>) {
  NotYet();
}
void SidebrowserCommands::Retry(UiCommandContext&) { NotYet(); }
void SidebrowserCommands::Refill(UiCommandContext&) { NotYet(); }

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
