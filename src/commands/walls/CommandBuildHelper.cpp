#include "commands/walls/CommandBuildHelper.h"

#include "commands/walls/OpenEnds.h"
#include "commands/walls/OrthoWallMoveHelper.h"
#include "commands/walls/WallCommands.h"
#include "commands/walls/WallConstraint.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Wall.h"
#include "model/project/Framework.h"
#include "model/project/ISelectionManager.h"
#include "model/settings/Settings.h"

namespace tessor {

bool CommandBuildHelper::TryBuildAndCommitSetWallLengthCommand(Framework& framework, Distance length, bool orthogonal) {
  return TryBuildAndCommitSetWallLengthCommand(framework.SelectionManager->GetSelection<Wall>(), framework, length,
                                               orthogonal);
}

bool CommandBuildHelper::TryBuildAndCommitSetWallLengthCommand(const Ref<Wall>& wall, Framework& framework,
                                                               Distance length, bool orthogonal) {
  if (!wall) throw InvalidOperationError("Trying to change size for an unselected wall");
  if (length < Distance::Zero) return false;  // the wall would run the other way
  Room& room = framework.Room();
  const Distance2 newEnd = WallExtensions::EndKnotLocationForLength(*wall, length);
  const auto isForbidden = [&](Distance reach) {
    return WallConstraint::IsConstrainedWallSize(*wall, newEnd, wall->Thickness, room, orthogonal, reach);
  };
  if (isForbidden(Distance::Zero) && isForbidden(Settings::MinimumWallLength)) return false;

  UndoStep step(*framework.CommandsAcceptor);
  const Ref<WallKnot> end = wall->EndKnot;
  if (orthogonal)
    step.Do(OrthoWallMoveHelper::GetOrthogonalMoveCommand(room, end, newEnd - end->Location));
  else
    step.Do(New<SetWallParametersCommand>(wall, newEnd, wall->Thickness, room));
  const Ref<WallKnot1> openEnd = As<WallKnot1>(end);
  if (const auto other =
          openEnd ? FindEndToJoin(room, openEnd, newEnd, GetReachOfTypedEnd(room, openEnd)) : Ref<WallKnot1>())
    step.Do(MakeJoiningCommand(room, openEnd, other));
  return true;
}

}  // namespace tessor
