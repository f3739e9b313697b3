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
struct Room;
struct RoomObjectData;
struct Wall;
class WallDrawingBehavior;

// Helpers of the interactions that switch tools, views and panels. A Set...Tool function installs nothing in a view
// that has no such tool.
namespace UHelper {

// Defined in ToolSwitching.cpp. First the tools that edit existing elements.
void SetWallEditModeTool(UiCommandContext& context);
void SetMuralEditModeTool(UiCommandContext& context);
void SetRoomObjectEditModeTool(UiCommandContext& context);
void SetRoofBevelEditModeTool(UiCommandContext& context);
void SetApertureEditModeTool(UiCommandContext& context);
void SetRegionEditModeTool(UiCommandContext& context);
void SetEditModeTool(UiCommandContext& context, UiTabPage page);
void SetEditModeToolForCurrentTab(UiCommandContext& context);

// Leaves the tool that draws, places or covers something, and goes on with the editing tool of the page.
enum class Reselect { None, Last };  // Last is the page's element that was selected last, or else its newest
void LeaveCreateTool(UiCommandContext& context, UiTabPage page, Reselect reselect);

// Pushes the event to the tools of the current view.
void TellTools(const UiCommandContext& context, const IEvent& e);

void SetEmptyTool(UiCommandContext& context);  // leaves the view without a tool
void SetPanTool(UiCommandContext& context);
void SetRulerTool(UiCommandContext& context);

// Tools that create elements and regions
void SetWallCreateModeTool(UiCommandContext& context);
void SetBlockCreateTool(UiCommandContext& context, Ref<MuralFactory> factory);
void SetCornerMuralCreateTool(UiCommandContext& context, Ref<const MuralMetadata> metadata, Distance3 scaleData);
void SetRoomObjectCreateTool(UiCommandContext& context, Ref<RoomObjectData> data);
void SetApertureCreateModeTool(UiCommandContext& context, Ref<const ConstructiveAperture> data);
void SetRoofBevelCreateTool(UiCommandContext& context);
void SetRectangularRegionCreateTool(UiCommandContext& context);
void SetEllipseRegionCreateTool(UiCommandContext& context);
void SetPredefinedRegionCreateTool(UiCommandContext& context, Ref<RegionFactory> factory, const Area& area,
                                   const AffineTransform& transform);

// Tools that change the covering of a surface
void SetRegionAssignTool(UiCommandContext& context, Ref<RegionFactory> factory);
void SetJointColorAssignTool(UiCommandContext& context, Ref<GroutInfo> groutInfo);

// Defined in ViewSwitching.cpp. A region view shows the covering of the floor or of a wall.
void SetRegionView(UiCommandContext& context, const Ref<ConstructionFace>& face, const Ref<Construction>& faceOwner,
                   ViewType viewType);
void SetFloorRegionView(UiCommandContext& context);
void SetWallRegionView(UiCommandContext& context, const Ref<Wall>& wall);  // a null wall gives an empty view
// Opens the view of the floor or wall whose region is selected, if there is one.
void SwitchToSelectedRegionViewIfApplicable(UiCommandContext& context);
void SwitchFromRegionOrWallDrawingView(UiCommandContext& context);  // back to the plan or the elevation
// Ends the wall in hand, and returns the room: without that unfinished wall, and with the bodies of its walls outside.
// Take the room from here to judge, store, show or replace it, and call this before the wall drawing view is left.
// Drawing can go on: the next move of the pointer draws that wall again.
Room& FinishRoom(UiCommandContext& context);
Ref<WallDrawingBehavior> FindWallDrawing(const UiCommandContext& context);  // null unless walls are being drawn
bool RegionViewActive(const UiCommandContext& context);
// The wall whose elevation or covering is shown, or null. ShowWall changes that wall without replacing the view.
Ref<Wall> GetShownWall(const UiCommandContext& context);
void ShowWall(UiCommandContext& context, const Ref<Wall>& wall);
// Makes the navigation view mark `shownWall`, which may be null.
void TellNavigationView(const UiCommandContext& context, const Ref<Wall>& shownWall);

// Defined in PanelSwitching.cpp.
bool IsCoveringTab(UiTab tab);                       // true for the Region, Tile, Joint and Material tabs
void ResetGenericStates(UiCommandContext& context);  // releases the buttons of the pan and ruler tools
void ResetTabPageState(UiTabPage newActiveTab, UiCommandContext& context);  // disables the fields of the other pages
void DisplayHelpTip(UiCommandContext& context, const std::string& desktopTooltipTextId,
                    const std::string& mobileTooltipTextId);
// The types of what can be selected in 3D while the open tab is open.
std::vector<std::type_index> GetCurrentTabPickFilteringTypes(const UiCommandContext& context);

// Defined in DeleteSelection.cpp. Each TryDelete function deletes the selection as one undo step if it has the right
// type, and returns whether it did.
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
bool TryDeleteSelectedAperture(UiCommandContext& context);
bool TryDeleteSelectedRoomObject(UiCommandContext& context);

// Not used by the planner:
void SetFreeMuralCreateTool(UiCommandContext& context, Ref<const MuralMetadata> metadata);

}  // namespace UHelper

}  // namespace tessor
