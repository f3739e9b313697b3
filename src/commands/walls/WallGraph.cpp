/*
 * Records how the walls of a room are joined, and puts that state back for undo and redo. A
 * WallGraph keeps references to the same walls and knots, not copies, along with thicknesses and
 * bindings. Other values that a Change alters inside a wall or knot are not restored here.
 * WallGraphCommand takes one graph before and one after the change and reports the difference.
 */
#include "commands/walls/WallGraph.h"

#include <algorithm>

#include "commands/updates/UpdatesManager.h"
#include "commands/walls/WallThinning.h"
#include "model/derived/RoomExtensions.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "utility/EnumerableExtensions.h"

namespace tessor {
namespace {

template <class T>
std::vector<Ref<T>> Except(const std::vector<Ref<T>>& items, const std::vector<Ref<T>>& others) {
  std::vector<Ref<T>> rest;
  for (const Ref<T>& item : items)
    if (!std::ranges::count(others, item)) rest.push_back(item);
  return rest;
}

}  // namespace

WallGraph::WallGraph(const Room& room) : _bindings(room.Bindings) {
  for (const Ref<Wall>& wall : room.Walls) _walls.push_back({wall, wall->StartKnot, wall->EndKnot, wall->Thickness});
}

void WallGraph::PutInto(Room& room) const {
  room.Walls = Walls();
  room.Bindings = _bindings;
  for (const JoinedWall& joined : _walls) {
    // Knots shared by both states still point to the walls of the other state, so their links back
    // are set anew too.
    Link(joined.Wall, joined.Start, joined.End);
    joined.Wall->Thickness = joined.Thickness;
  }
}

void WallGraph::Link(const Ref<Wall>& wall, const Ref<WallKnot>& start, const Ref<WallKnot>& end) {
  wall->StartKnot = start;
  wall->EndKnot = end;
  // Each wall sets just one side of a joint. A corner is complete only when the wall ending there
  // and the wall starting there have both been linked.
  if (const Ref<WallKnot2> joint = As<WallKnot2>(start)) joint->NextWall = wall;
  if (const Ref<WallKnot2> joint = As<WallKnot2>(end)) joint->PreviousWall = wall;
  for (const Ref<WallKnot>& knot : {start, end})
    if (const Ref<WallKnot1> openEnd = As<WallKnot1>(knot)) openEnd->Wall = wall;
}

void WallGraph::Reverse(const Room& room) {
  for (const Ref<Wall>& wall : room.Walls) {
    // Both ends are read first because Link overwrites them. At a corner from A to B, B now ends
    // and A starts, so its previous and next walls change places. The order of room.Walls stays.
    const Ref<WallKnot> start = wall->StartKnot, end = wall->EndKnot;
    Link(wall, end, start);
  }
}

void WallGraph::Report(const WallGraph& before, const WallGraph& after, Room& room, IUpdatesManager& updates) {
  for (const Ref<Wall>& wall : Except(before.Walls(), after.Walls())) updates.Wall().NotifyRemoved(wall);
  for (const Ref<Wall>& wall : Except(after.Walls(), before.Walls())) updates.Wall().NotifyAdded(wall);
  for (const Ref<WallKnot>& knot : Except(before.Knots(), after.Knots())) updates.WallKnot().NotifyRemoved(knot);
  for (const Ref<WallKnot>& knot : Except(after.Knots(), before.Knots())) updates.WallKnot().NotifyAdded(knot);
  for (const JoinedWall& joined : after._walls) {
    if (std::ranges::count(before._walls, joined)) continue;
    updates.WallKnot().NotifyInvalidated(joined.Start);
    updates.WallKnot().NotifyInvalidated(joined.End);
    updates.Wall().NotifyInvalidated(joined.Wall);
  }
  updates.Ceiling().NotifyInvalidated(room.Ceiling);
  updates.Floor().NotifyInvalidated(room.Floor);
}

std::vector<Ref<Wall>> WallGraph::Walls() const { return SelectArray(_walls, &JoinedWall::Wall); }

std::vector<Ref<WallKnot>> WallGraph::Knots() const {
  std::vector<Ref<WallKnot>> knots;
  for (const JoinedWall& joined : _walls)
    for (const Ref<WallKnot>& knot : {joined.Start, joined.End})
      if (!std::ranges::count(knots, knot)) knots.push_back(knot);
  return knots;
}

void WallGraphCommand::Do(CommandContext& context) {
  // A redo puts back the recorded walls instead of calling Change again, so later commands that
  // refer to them still find the same objects.
  if (_after) {
    _after->PutInto(_room);
  } else {
    _before.emplace(_room);
    const bool wasClosed = RoomExtensions::IsClosed(_room);
    Change(_room);
    // Thinning comes before `_after` is taken, so undo and redo cover it as well.
    if (!wasClosed && RoomExtensions::IsClosed(_room)) ThinOverlappingWalls(_room);
    _after.emplace(_room);
  }
  WallGraph::Report(*_before, *_after, _room, context.UpdatesManager);
}

void WallGraphCommand::Undo(CommandContext& context) {
  _before->PutInto(_room);
  WallGraph::Report(*_after, *_before, _room, context.UpdatesManager);
}

}  // namespace tessor
