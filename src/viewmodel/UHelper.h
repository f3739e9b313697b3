#pragma once
#include <string>
#include <typeindex>
#include <vector>

#include "commands/core/CommandBase.h"
#include "math/measurements/Distance3.h"
#include "model/project/Framework.h"
#include "model/project/ISelectionManager.h"
#include "viewmodel/UiCommandContext.h"
#include "viewmodel/UiEnums.h"

namespace tessor {

namespace Geom2D {
class AffineTransform;
class Area;
}  // namespace Geom2D
using Geom2D::AffineTransform;
using Geom2D::Area;
class ConstructionFace;
struct Construction;
struct IEvent;
struct ConstructiveAperture;
struct GroutInfo;
struct ModelObject;
struct MuralFactory;
struct MuralMetadata;
class RegionFactory;
struct RoomObjectData;
struct Wall;

// The tools of the current view, and the changes of view that go with them. A view that has no such tool gets none.
namespace UHelper {

// Change what is there already
void SetWallEditModeTool(UiCommandContext& context);
void SetMuralEditModeTool(UiCommandContext& context);
void SetRoomObjectEditModeTool(UiCommandContext& context);
void SetRoofBevelEditModeTool(UiCommandContext& context);
void SetApertureEditModeTool(UiCommandContext& context);
void SetRegionEditModeTool(UiCommandContext& context);
void SetEditModeToolForCurrentTab(UiCommandContext& context);

// The tools of the current view hear of it.
void TellTools(const UiCommandContext& context, const IEvent& e);

void SetEmptyTool(UiCommandContext& context);
void SetPanTool(UiCommandContext& context);
void SetRulerTool(UiCommandContext& context);

// Make something new
void SetWallCreateModeTool(UiCommandContext& context);
void SetBlockCreateTool(UiCommandContext& context, Ref<MuralFactory> factory);
void SetCornerMuralCreateTool(UiCommandContext& context, Ref<const MuralMetadata> metadata, Distance3 scaleData);
void SetFreeMuralCreateTool(UiCommandContext& context, Ref<const MuralMetadata> metadata);
void SetRoomObjectCreateTool(UiCommandContext& context, Ref<RoomObjectData> data);
void SetApertureCreateModeTool(UiCommandContext& context, Ref<const ConstructiveAperture> data);
void SetRoofBevelCreateTool(UiCommandContext& context);
void SetRectangularRegionCreateTool(UiCommandContext& context);
void SetEllipseRegionCreateTool(UiCommandContext& context);
void SetPredefinedRegionCreateTool(UiCommandContext& context, Ref<RegionFactory> factory, const Area& area,
                                   const AffineTransform& transform);

// Cover a surface
void SetRegionAssignTool(UiCommandContext& context, Ref<RegionFactory> factory);
void SetJointColorAssignTool(UiCommandContext& context, Ref<GroutInfo> groutInfo);

// Views. A region view shows the covering of the floor or of a wall.
void SetRegionView(UiCommandContext& context, const Ref<ConstructionFace>& face, const Ref<Construction>& faceOwner,
                   ViewType viewType);
void SetFloorRegionView(UiCommandContext& context);
void SetWallRegionView(UiCommandContext& context, const Ref<Wall>& wall);  // without a wall: an empty one
void SwitchToSelectedRegionViewIfApplicable(UiCommandContext& context);
void SwitchFromRegionOrWallDrawingView(UiCommandContext& context);
// Drops the wall that follows the pointer and turns an outline round that was drawn the wrong way. Whoever leaves the
// wall drawing view, or saves what it shows, calls this first; elsewhere it does nothing.
void EndWallDrawing(UiCommandContext& context);
bool RegionViewActive(const UiCommandContext& context);
// The wall whose elevation or covering is shown, or none. Another one, or none, can take its place in the same view.
Ref<Wall> GetShownWall(const UiCommandContext& context);
void ShowWall(UiCommandContext& context, const Ref<Wall>& wall);
void TellNavigationView(const UiCommandContext& context, const Ref<Wall>& shownWall);  // which marks it; or none

// Panels
bool IsCoveringTab(UiTab tab);  // areas, tiles, joints and materials
void ResetGenericStates(UiCommandContext& context);
void ResetTabPageState(UiTabPage newActiveTab, UiCommandContext& context);
void DisplayHelpTip(UiCommandContext& context, const std::string& desktopTooltipTextId,
                    const std::string& mobileTooltipTextId);
std::vector<std::type_index> GetCurrentTabPickFilteringTypes(const UiCommandContext& context);

// Each deletes the selection as one step of undo, if it is of this kind, and says whether it was.
template <class T, class MakeCommand>
bool TryDeleteSelectedObject(UiCommandContext& context, MakeCommand makeCommand) {
  const Ref<T> item = context.Framework.SelectionManager->GetSelection<T>();
  if (!item) return false;
  DoAndCommit(*context.Framework.CommandsAcceptor, makeCommand(item));
  context.Framework.SelectionManager->QueueForDeselect();
  return true;
}
bool TryDeleteSelectedMural(UiCommandContext& context);
bool TryDeleteSelectedWall(UiCommandContext& context);
bool TryDeleteSelectedRoofBevel(UiCommandContext& context);

}  // namespace UHelper

}  // namespace tessor
