// Commands that nobody has built yet. Whoever builds one takes its line out of here.
#include "model/Mural.h"
#include "model/RoomObject.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/commands/ClipboardManager.h"
#include "viewmodel/commands/DocumentCommands.h"
#include "viewmodel/commands/InputCommands.h"
#include "viewmodel/commands/StorageCommands.h"
#include "viewmodel/commands/ViewCommands.h"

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

// StorageCommands.h
void StorageCommands::SaveFloorPlan(UiCommandContext&, Distance2, const std::string&, const ReportCallback&,
                                    const ErrorCallback&) {
  NotYet();
}
}  // namespace tessor
