#include "commands/walls/CommandBuildHelper.h"

#include "commands/walls/OrthoWallMoveHelper.h"
#include "commands/walls/WallCommands.h"
#include "commands/walls/WallConstraint.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Wall.h"
#include "model/project/Framework.h"
#include "model/project/ISelectionManager.h"
#include "model/room/WallChain.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

void JoinOpenEnds(const Wall& wall, Framework& framework, Distance2 location) {
  const Ref<WallKnot1> end = As<WallKnot1>(wall.EndKnot);
  const Ref<WallKnot1> other = RoomExtensions::GetWallKnotAtLocation<WallKnot1>(
      framework.Room(), location, Settings::WallKnotAttachEpsilon, {wall.StartKnot, wall.EndKnot});
  if (!end || !other || WallConnectionConstraint::ConstrainKnotConnection(framework.Room(), end, other)) return;
  DoAndCommit(*framework.CommandsAcceptor, New<JoinKnotsCommand>(framework.Room(), end, other, location));
}

}  // namespace

void CommandBuildHelper::TryBuildAndCommitSetWallLengthCommand(Framework& framework, Distance length, bool orthogonal) {
  TryBuildAndCommitSetWallLengthCommand(framework.SelectionManager->GetSelection<Wall>(), framework, length,
                                        orthogonal);
}

void CommandBuildHelper::TryBuildAndCommitSetWallLengthCommand(const Ref<Wall>& wall, Framework& framework,
                                                               Distance length, bool orthogonal) {
  if (!wall) throw InvalidOperationError("Trying to change size for an unselected wall");
  Room& room = framework.Room();
  const Distance2 newEnd = WallExtensions::EndKnotLocationForLength(*wall, length);
  if (WallConstraint::IsConstrainedWallSize(*wall, newEnd, wall->Thickness, room, orthogonal)) return;

  JoinOpenEnds(*wall, framework, newEnd);
  const Ref<WallKnot> end = wall->EndKnot;
  if (orthogonal)
    DoAndCommit(*framework.CommandsAcceptor,
                OrthoWallMoveHelper::GetOrthogonalMoveCommand(room, end, newEnd - end->Location));
  else
    DoAndCommit(*framework.CommandsAcceptor, New<SetWallParametersCommand>(wall, newEnd, wall->Thickness, room));
}

}  // namespace tessor
