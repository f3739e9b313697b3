/*
 * Carries out the wall panel's actions: starting and ending the drawing of walls, closing the
 * outline, and changing length, thickness and height. Length and thickness go to the drawing tool
 * as events while walls are drawn, and otherwise become commands on the selected wall. Closing the
 * room and setting a length note the entered sizes before anything changes, so that the user can
 * be told afterwards which walls were adjusted. A refused length or thickness makes its field show
 * the present value again.
 */
#include "viewmodel/interactions/elements/WallInteractions.h"

#include "commands/updates/UpdatesManager.h"
#include "commands/walls/CommandBuildHelper.h"
#include "commands/walls/EnteredSizes.h"
#include "commands/walls/OpenEnds.h"
#include "commands/walls/OutlineClosing.h"
#include "commands/walls/WallCommands.h"
#include "commands/walls/WallConstraint.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "viewmodel/interactions/views/ViewInteractions.h"
#include "views/base/Events.h"
#include "views/plan/floor/FloorView.h"
#include "views/plan/floor/tools/WallDrawingBehavior.h"

namespace tessor {

namespace {

bool IsDrawingWalls(const UiCommandContext& context) {
  return Has(context.UiState.ActiveViewType, ViewType::WallDrawingView);
}

bool HasRightAngles(const UiCommandContext& context) {
  return context.UiState.RightPanel.WallTab.WallOrthogonalModeEnabled();
}

// How the outline closes between its two ends; nothing if it can't, or has others.
std::optional<Meeting> FindClosing(const UiCommandContext& context, const Room& room) {
  // A chain of three walls has two ends and may be closed. An outline with a branch has three or
  // more and gets no answer, as it would be unclear which ends to join.
  const auto ends = GetOpenEnds(room);
  if (room.Walls.size() < 2 || ends.size() != 2) return {};
  return FindLastMeeting(room, ends[1], ends[0], HasRightAngles(context) ? LastWall::Square : LastWall::Free);
}

void TellThatRoomIsClosed(UiCommandContext& context) {
  ShowMessage(context, "CORE_MESSAGEBOX_ROOM_CLOSED_TITILE", "CORE_MESSAGEBOX_ROOM_CLOSED_TEXT");
}

// Tells the user why the outline can't be closed by one more wall, or by joining two knots.
void ExplainWhyRoomStaysOpen(UiCommandContext& context, const Room& room) {
  const size_t openEnds = GetOpenEnds(room).size();
  // Comes first, because a lone wall with two open ends would otherwise get the message for
  // outlines whose ends can't be joined.
  if (room.Walls.size() < 2)
    ShowMessage(context, "CORE_MESSAGEBOX_CLOSE_ROOM_NOT_ENOUGHT_WALLS_TITLE",
                "CORE_MESSAGEBOX_CLOSE_ROOM_NOT_ENOUGHT_WALLS_TEXT");
  else if (openEnds > 2)
    ShowMessage(context, "CORE_MESSAGEBOX_CLOSE_ROOM_CANT_FIND_WALLS_TITLE",
                "CORE_MESSAGEBOX_CLOSE_ROOM_SEVERAL_GAPS_TEXT");
  else if (openEnds == 2)
    ShowMessage(context, "CORE_MESSAGEBOX_CLOSE_ROOM_CANT_FIND_WALLS_TITLE",
                "CORE_MESSAGEBOX_CLOSE_ROOM_CANT_FIND_WALLS_TEXT");
}

}  // namespace

void WallInteractions::ToggleDrawing(UiCommandContext& context) {
  // A closed outline has no end to draw on from, so the user gets a message instead of the tool.
  if (RoomExtensions::IsClosed(context.Framework.Room())) return TellThatRoomIsClosed(context);
  // The button is held while walls are drawn, so pressing it again leaves the drawing view and
  // returns to editing.
  if (context.UiState.RightPanel.WallTab.WallDrawButtonHeld()) {
    UHelper::SwitchFromRegionOrWallDrawingView(context);
    return UHelper::SetWallEditModeTool(context);
  }
  // Walls are drawn in the floor plan, so that is opened before the tool is set.
  if (!As<FloorView>(context.CurrentView())) ViewInteractions::SetFloorPlan(context);
  UHelper::SetWallCreateModeTool(context);
  context.UiState.RightPanel.ActiveTabPage.Set(UiTabPage::Wall);
}

void WallInteractions::ToggleOrthogonalMode(UiCommandContext& context) {
  auto& isEnabled = context.UiState.RightPanel.WallTab.WallOrthogonalModeEnabled;
  const bool next = !isEnabled();
  // Tools are told before the state changes. A tool must take the new mode from the event, as the
  // state still holds the old one at this point.
  if (context.CurrentView2D()) UHelper::TellTools(context, OrthogonalModeChangeEvent(next));
  isEnabled.Set(next);
}

void WallInteractions::EnableLengthInput(UiCommandContext& context) {
  // The field takes the length of something being created, so without a create tool there is
  // nothing to enable.
  if (!context.UiState.IsCreateModeToolActive) return;
  WallTabStates& tab = context.UiState.RightPanel.WallTab;
  tab.WallLengthInputEnabled.Set(true);
  ShowAgain(tab.WallLength);
}

void WallInteractions::CloseRoom(UiCommandContext& context) {
  if (!context.CurrentView2D()) return;
  // Gives the drawing tool the chance to enter what is still pending. If it reports failure, the
  // room stays as it is.
  if (const auto drawing = UHelper::FindWallDrawing(context); drawing && !drawing->EnterBeforeClosing()) return;
  // The steps below work on the room returned here, so it must be finished before the outline is
  // examined.
  Room& room = UHelper::FinishRoom(context);
  if (RoomExtensions::IsClosed(room)) return TellThatRoomIsClosed(context);
  const std::optional<Meeting> closing = FindClosing(context, room);
  if (!closing) return ExplainWhyRoomStaysOpen(context, room);
  // Reached only when a way to close was found. After a refusal above, this function leaves the
  // user in the drawing view to carry on.
  if (IsDrawingWalls(context)) {
    UHelper::SwitchFromRegionOrWallDrawingView(context);
    UHelper::SetWallEditModeTool(context);
  }
  // The lengths must be noted before `Close` moves any knots; `DescribeChanges` needs them at the
  // end to tell what was adjusted.
  EnteredSizes entered;
  entered.NoteAll(room);
  for (const Ref<Wall>& wall : room.Walls) entered.NoteLength(wall, WallExtensions::Length(*wall));
  // Gathers all commands that `Close` issues, so that a single undo opens the room again.
  UndoStep step(*context.Framework.CommandsAcceptor);
  Close(room, *closing, Settings::DefaultWallThickness, *context.Framework.CommandsAcceptor);
  step.Commit();
  context.Framework.UpdatesManager->InvalidateRoom();
  // Read only after closing, when the list of walls has its final content.
  context.Framework.SelectionManager->QueueForSelection(room.Walls.back());
  context.CurrentView2D()->FrameAll(false);
  TellOfAdjustedWalls(context, entered.DescribeChanges(HasRightAngles(context)));
}

void WallInteractions::SetLength(UiCommandContext& context, Distance length) {
  // The tool that is creating something takes the length, and the selection isn't consulted.
  if (context.UiState.IsCreateModeToolActive) return UHelper::TellTools(context, WallLengthInputChangeEvent(length));
  WallTabStates& tab = context.UiState.RightPanel.WallTab;
  ShowAgain(tab.WallLength);  // restores the field if the length is refused; a changed wall sets it again
  const auto wall = Selected<Wall>(context, "Trying to change size for an unselected wall");
  EnteredSizes entered;
  // Has to precede the command, for the same reason as in `CloseRoom`.
  entered.NoteCorrection(context.Framework.Room(), wall, length);
  const bool isOrthogonal = HasRightAngles(context);
  context.UiState.KeepOverview();
  // On refusal the explanation is worked out from the same wall, length and mode as the attempt,
  // so these must stay in step.
  if (!CommandBuildHelper::TryBuildAndCommitSetWallLengthCommand(wall, context.Framework, length, isOrthogonal))
    RefuseLength(context, CommandBuildHelper::ExplainRefusal(wall, context.Framework, length, isOrthogonal));
  else
    TellOfAdjustedWalls(context, entered.DescribeChanges(isOrthogonal));
}

void WallInteractions::SetThickness(UiCommandContext& context, Distance thickness) {
  WallTabStates& tab = context.UiState.RightPanel.WallTab;
  // While drawing, the thickness is a setting of the tool: it goes to the panel and the tools, and
  // no command is committed.
  if (IsDrawingWalls(context)) {
    tab.WallThickness.Set(thickness);
    return UHelper::TellTools(context, WallThicknessInputChangeEvent(thickness));
  }
  const auto wall = Selected<Wall>(context, "Trying to change size for an unselected wall");
  Room& room = context.Framework.Room();
  // The end knot is passed on where it is, so both the check and the command change the thickness
  // alone.
  const Distance2 end = wall->EndKnot->Location;
  if (WallConstraint::IsConstrainedWallSize(*wall, end, thickness, room, tab.WallOrthogonalModeEnabled())) {
    ShowAgain(tab.WallThickness);
    return RefuseLength(context);
  }
  Commit(context, New<SetWallParametersCommand>(wall, end, thickness, room));
}

void WallInteractions::SetHeight(UiCommandContext& context, Distance height) {
  context.UiState.KeepOverview();
  // The command covers the whole room, so no wall needs to be selected.
  Commit(context, New<SetWallHeightCommand>(UHelper::FinishRoom(context), height));
}

}  // namespace tessor
