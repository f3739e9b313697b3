/*
 * Keeps the walls of a room linked through their knots, so that one wall ends where the next one
 * starts. CreateAttachedWall joins a new wall to open ends that fit its direction and gives it
 * knots of its own elsewhere; RemoveWall undoes such links. IsReversed is asked beforehand, as
 * CreateAttachedWall does not turn the wall itself.
 */
#include "commands/walls/WallAddRemoveHelper.h"

#include "model/room/Bindings.h"
#include "model/room/WallChain.h"
#include "model/room/WallTools.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

using JoinKnotsHelper::GetWallKnotType;
using JoinKnotsHelper::WallKnotType;

// Null, where no open end was found, is of neither type.
bool Is(const Ref<WallKnot1>& knot, WallKnotType type) { return knot && GetWallKnotType(*knot) == type; }

}  // namespace

Ref<WallKnot1> WallAddRemoveHelper::FindOpenEnd(const Room& room, Distance2 location) {
  return RoomExtensions::GetWallKnotAtLocation<WallKnot1>(room, location, Settings::WallKnotAttachEpsilon);
}

bool WallAddRemoveHelper::IsReversed(const Room& room, Distance2 start, Distance2 end) {
  // An open end at `start` settles it, even if the answer is no; `end` is looked at only if there
  // is none.
  if (const Ref<WallKnot1> knot = FindOpenEnd(room, start)) return Is(knot, WallKnotType::StartKnot);
  return Is(FindOpenEnd(room, end), WallKnotType::EndKnot);
}

void WallAddRemoveHelper::CreateAttachedWall(Room& room, Distance2 start, Distance2 end, const Ref<Wall>& wall,
                                             bool doNotAttachOpenWalls, bool reverse) {
  // Both ends are looked up before either is joined, so the searches see the outline without the
  // new wall.
  const Ref<WallKnot1> before = FindOpenEnd(room, start), after = FindOpenEnd(room, end);
  // An open end of the wrong type is left alone: where another wall also starts, the new one gets
  // a separate knot at the same place.
  if (Is(before, WallKnotType::EndKnot) && !(doNotAttachOpenWalls && reverse))
    WallTools::AddWall(before, wall);
  else
    WallTools::AttachStartKnot(wall, WallTools::MakeKnotAt<WallKnot1>(start));
  if (Is(after, WallKnotType::StartKnot) && !(doNotAttachOpenWalls && !reverse))
    WallTools::AddWall(after, wall);
  else
    WallTools::AttachEndKnot(wall, WallTools::MakeKnotAt<WallKnot1>(end));
  room.Walls.push_back(wall);
}

Ref<Wall> WallAddRemoveHelper::CreateAttachedWall(Room& room, Distance2 start, Distance2 end, bool doNotAttachOpenWalls,
                                                  bool reverse) {
  const Ref<Wall> wall = New<Wall>();
  wall->Thickness = Settings::DefaultWallThickness;
  CreateAttachedWall(room, start, end, wall, doNotAttachOpenWalls, reverse);
  return wall;
}

void WallAddRemoveHelper::RemoveWall(Room& room, const Ref<Wall>& wall) {
  std::erase(room.Walls, wall);
  // Bindings are matched by the knots that the wall has now, so this comes before it is detached
  // from them. What is bound to a corner shared with a neighbour goes, too.
  std::erase_if(room.Bindings, [&](const Ref<Binding>& binding) {
    const Ref<ModelObject> parent = binding->Parent->DataModelParent();
    return parent == wall || parent == wall->StartKnot || parent == wall->EndKnot;
  });
  WallTools::RemoveWall(wall->StartKnot, *wall);
  WallTools::RemoveWall(wall->EndKnot, *wall);
}

// Compares identity, not location, so the knot must belong to a wall; whatever is not its start
// counts as its end.
WallKnotType JoinKnotsHelper::GetWallKnotType(const WallKnot1& wallKnot) {
  return wallKnot.Wall->StartKnot.get() == &wallKnot ? WallKnotType::StartKnot : WallKnotType::EndKnot;
}

Ref<WallKnot2> JoinKnotsHelper::JoinKnots(const WallKnot1& knot1, const WallKnot1& knot2, Distance2 location) {
  const WallKnotType type = GetWallKnotType(knot1);
  if (type == GetWallKnotType(knot2))
    throw InvalidOperationError("Walls can only be joined where one ends and the other one starts.");
  Ref<WallKnot2> joint = New<WallKnot2>();
  joint->Location = location;
  // SetWalls gets the wall that ends here first and the one that starts here second, so callers
  // may pass the knots in either order.
  if (type == WallKnotType::EndKnot)
    WallTools::SetWalls(joint, knot1.Wall, knot2.Wall);
  else
    WallTools::SetWalls(joint, knot2.Wall, knot1.Wall);
  return joint;
}

}  // namespace tessor
