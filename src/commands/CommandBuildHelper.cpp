/*
 * Gives a wall a new length by moving its end knot. The target is worked out and checked first;
 * then the end is joined to another open end at that place, if there is one, and at last the wall
 * is resized, either by an orthogonal move or by setting its parameters. The join is committed on
 * its own before the resize.
 */
#include "commands/CommandBuildHelper.h"

#include "commands/OrthoWallMoveHelper.h"
#include "commands/WallCommands.h"
#include "commands/WallConstraint.h"
#include "model/Framework.h"
#include "model/ISelectionManager.h"
#include "model/Settings.h"
#include "model/Wall.h"
#include "model/WallChain.h"
#include "model/WallExtensions.h"

namespace tessor {
namespace {

// Does nothing unless both knots are of type WallKnot1 and the constraint lets them connect. The
// wall's own knots are left out of the search, or it could find the very end that is to be joined.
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
  // A refused size ends the call without an error, and before the join, so that the room stays
  // untouched.
  if (WallConstraint::IsConstrainedWallSize(*wall, newEnd, wall->Thickness, room, orthogonal)) return;

  JoinOpenEnds(*wall, framework, newEnd);
  // Read after the join, so that the move starts from the knot and location that the wall has by
  // then. With the end at (3000, 0) and newEnd at (3500, 0), the move is (500, 0).
  const Ref<WallKnot> end = wall->EndKnot;
  if (orthogonal)
    DoAndCommit(*framework.CommandsAcceptor,
                OrthoWallMoveHelper::GetOrthogonalMoveCommand(room, end, newEnd - end->Location));
  else
    DoAndCommit(*framework.CommandsAcceptor, New<SetWallParametersCommand>(wall, newEnd, wall->Thickness, room));
}

}  // namespace tessor
