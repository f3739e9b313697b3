/*
 * Carries out edits of walls as commands that can be undone. Those that change values keep the
 * other value in their fields and swap it with the model in Exchange, so a second Exchange
 * restores the earlier state. Those that add, remove, thin or join walls only implement Change,
 * and WallGraphCommand records the room before and after it.
 */
#include "commands/walls/WallCommands.h"

#include <algorithm>

#include "commands/walls/WallAddRemoveHelper.h"
#include "commands/walls/WallThinning.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "model/elements/RoofBevel.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/room/WallChain.h"
#include "model/room/WallTools.h"
#include "model/settings/Tolerances.h"

namespace tessor {
namespace {

// Invalidates the wall's two knots and the far knots of its neighbours, whose corners change too.
void InvalidateKnots(const Wall& wall, IUpdatesManager& updates) {
  updates.WallKnot().NotifyInvalidated(wall.StartKnot);
  updates.WallKnot().NotifyInvalidated(wall.EndKnot);
  if (const Ref<Wall> previous = WallExtensions::PreviousWall(wall))
    updates.WallKnot().NotifyInvalidated(previous->StartKnot);
  if (const Ref<Wall> next = WallExtensions::NextWall(wall)) updates.WallKnot().NotifyInvalidated(next->EndKnot);
}

// Invalidates the wall and up to two neighbours on either side of it.
void InvalidateWalls(const Wall& wall, IUpdatesManager& updates) {
  // Takes two steps from knot to knot. With walls A, B and this one in a row, the start knot gives
  // B and this wall, and their start knots give A, B and this wall again. Some walls are therefore
  // reported more than once.
  for (const Ref<Wall>& previous : WallTools::GetWalls(*wall.StartKnot))
    for (const Ref<Wall>& reached : WallTools::GetWalls(*previous->StartKnot))
      updates.Wall().NotifyInvalidated(reached);
  for (const Ref<Wall>& next : WallTools::GetWalls(*wall.EndKnot))
    for (const Ref<Wall>& reached : WallTools::GetWalls(*next->EndKnot)) updates.Wall().NotifyInvalidated(reached);
}

Ref<Wall> MakeWall(Distance thickness) {
  Ref<Wall> wall = New<Wall>();
  wall->Thickness = thickness;
  return wall;
}

bool StandsUpToCeiling(const Mural& block, const Room& room) {
  const auto looksSame = [](Distance a, Distance b) {
    return a.EpsilonEquals(b, Distance::FromMM(Tolerances::Unseen));
  };
  const BoxObjectPositionInfo& box = *block.Position;
  // Location.Z is the middle of the block, so half its height there means that it stands on the
  // floor. In a room 2500 mm high, a block 2500 high at 1250 passes, while one 2000 high at 1000
  // fails the second test.
  return looksSame(box.Location.Z, box.Scale.Z / 2) && looksSame(box.Scale.Z, room.WallHeight);
}

}  // namespace

void NotifyMoved(const Wall& wall, IUpdatesManager& updates) {
  InvalidateKnots(wall, updates);
  InvalidateWalls(wall, updates);
}

WallMoveCommand::WallMoveCommand(Ref<Wall> wall, Ref<Floor> floor, Ref<Ceiling> ceiling, Distance2 newStartLocation,
                                 Distance2 newEndLocation)
    : _wall(std::move(wall)),
      _floor(std::move(floor)),
      _ceiling(std::move(ceiling)),
      _start(newStartLocation),
      _end(newEndLocation) {}

bool WallMoveCommand::Absorb(const CommandBase& later) {
  const auto* command = dynamic_cast<const WallMoveCommand*>(&later);
  // Nothing is copied from the later command. After moves from 0 to 100 and on to 250, this
  // command still holds 0 and the knot 250, so a single Exchange undoes both.
  return command && command->_wall == _wall;
}

bool WallMoveCommand::HasEffect() const {
  return !LooksSame(_wall->StartKnot->Location, _start) || !LooksSame(_wall->EndKnot->Location, _end);
}

void WallMoveCommand::Exchange(IUpdatesManager& updates) {
  std::swap(_wall->StartKnot->Location, _start);
  std::swap(_wall->EndKnot->Location, _end);
  NotifyMoved(*_wall, updates);
  updates.Ceiling().NotifyInvalidated(_ceiling);
  updates.Floor().NotifyInvalidated(_floor);
}

SetWallParametersCommand::SetWallParametersCommand(Ref<Wall> wall, Distance2 newEndLocation, Distance thickness,
                                                   Room& room)
    : _wall(std::move(wall)), _room(room), _end(newEndLocation), _thickness(thickness) {}

bool SetWallParametersCommand::Absorb(const CommandBase& later) {
  const auto* command = dynamic_cast<const SetWallParametersCommand*>(&later);
  return command && command->_wall == _wall;
}

bool SetWallParametersCommand::HasEffect() const {
  return !LooksSame(_wall->EndKnot->Location, _end) || !LooksSame(_wall->Thickness, _thickness);
}

void SetWallParametersCommand::Exchange(IUpdatesManager& updates) {
  std::swap(_wall->EndKnot->Location, _end);
  std::swap(_wall->Thickness, _thickness);
  InvalidateKnots(*_wall, updates);
  for (const Ref<Wall>& wall : _room.Walls) updates.Wall().NotifyInvalidated(wall);
  updates.Ceiling().NotifyInvalidated(_room.Ceiling);
  updates.Floor().NotifyInvalidated(_room.Floor);
}

// Has to run before the first Exchange, while the room still has its old height, and only once,
// since it appends to the lists. An area 1000 mm below the top must be 1200 below it after a rise
// of 200 to stay at its height above the floor.
void SetWallHeightCommand::Prepare() {
  const Distance rise = _height - _room.WallHeight;
  for (const Ref<Wall>& wall : _room.Walls) _regions.Add(*wall->FrontFace, {0, rise.ToMM()});
  for (const Ref<RoofBevel>& slope : _room.RoofBevels) {
    // DistanceFromWallTop less PushedDownBy is the distance that the slope would have without the
    // margin. With a margin of 50, a slope at 200 and a rise of -300, `wanted` is -100, so the
    // slope gets 50 and is pushed down by 150. A later rise of 300 gives 50 - 150 + 300 = 200
    // again.
    const Distance wanted = slope->DistanceFromWallTop - slope->PushedDownBy + rise;
    const Ref<RoofBevel> next = As<RoofBevel>(slope->Clone());
    next->DistanceFromWallTop = std::max(wanted, RoofBevel::MountingMargin);
    next->PushedDownBy = next->DistanceFromWallTop - wanted;
    if (slope->IsMeasuredByDepth) next->SetDepth(slope->Depth());
    _slopes.emplace_back(slope, next);
  }
  for (const Ref<Mural>& block : _room.Murals) {
    // Compares with the old wall height, which Exchange has not replaced yet. Blocks that end
    // below the ceiling keep their size and their areas.
    if (!StandsUpToCeiling(*block, _room)) continue;
    BoxObjectPositionInfo box = *block->Position;
    box.SetScaleZ(_height);
    _shafts.emplace_back(_room, block, box);
    for (const Ref<ConstructionFace>& side : block->Faces) _regions.Add(*side, {0, rise.ToMM()});
  }
}

bool SetWallHeightCommand::HasEffect() const { return !LooksSame(_room.WallHeight, _height); }

void SetWallHeightCommand::Exchange(IUpdatesManager& updates) {
  std::swap(_room.WallHeight, _height);
  _regions.Exchange();
  for (SlopeChange& change : _slopes) change.Exchange();
  CommandContext context{updates};
  for (MuralMoveResizeCommand& shaft : _shafts) shaft.Do(context);  // which is undone by doing it again
  updates.InvalidateRoom();
  updates.NotifyLengthsCorrected();
}

CreateAttachedWallCommand::CreateAttachedWallCommand(Room& room, Distance2 start, Distance2 end, Distance thickness,
                                                     bool doNotAttachOpenWalls)
    : WallGraphCommand(room),
      NewWall(MakeWall(thickness)),
      _start(start),
      _end(end),
      _doNotAttachOpenWalls(doNotAttachOpenWalls),
      _reverse(WallAddRemoveHelper::IsReversed(room, start, end)) {
  // IsReversed was asked with the ends as given. From here on they are in the wall's own
  // direction, and `_reverse` tells the helper that they were exchanged.
  if (_reverse) std::swap(_start, _end);
}

void CreateAttachedWallCommand::Change(Room& room) {
  WallAddRemoveHelper::CreateAttachedWall(room, _start, _end, NewWall, _doNotAttachOpenWalls, _reverse);
}

void DeleteWallCommand::Change(Room& room) { WallAddRemoveHelper::RemoveWall(room, _wall); }

// Needed for outlines that are closed already, because WallGraphCommand::Do thins walls by itself
// only when a change closes an open one.
void ThinWallsCommand::Change(Room& room) { ThinOverlappingWalls(room); }

JoinKnotsCommand::JoinKnotsCommand(Room& room, Ref<WallKnot1> wallKnot1, Ref<WallKnot1> wallKnot2, Distance2 location)
    : WallGraphCommand(room), _knot1(std::move(wallKnot1)), _knot2(std::move(wallKnot2)), _location(location) {}

void JoinKnotsCommand::Change(Room&) {
  // Thrown when the command is done, not when it is constructed. The room is still unchanged then,
  // and no state for a redo has been recorded.
  if (!_knot1 || !_knot2) throw InvalidOperationError("This operation requires free knots!");
  JoinKnotsHelper::JoinKnots(*_knot1, *_knot2, _location);
}

}  // namespace tessor
