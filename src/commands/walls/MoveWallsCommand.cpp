#include "commands/walls/MoveWallsCommand.h"

#include <algorithm>
#include <cmath>

#include "commands/walls/WallCommands.h"
#include "model/derived/RoomExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/room/Bindings.h"

namespace tessor {
namespace {

// How much longer a wall gets at the one end: by as much as that end moves away from the other along the wall, which
// can turn as it does. But where both ends move the same way, the wall goes along itself and takes with it what lies on
// it. So no end counts for more than the wall has really grown.
float GetGrowthAt(Distance2 was, Distance2 is, Distance2 otherWas, Distance2 otherIs) {
  const Float2 before = (was - otherWas).ToMM(), after = (is - otherIs).ToMM();
  const float way = Float2::Dot((is - was).ToMM(), before + after) / (before.Length() + after.Length());
  return std::clamp(after.Length() - before.Length(), std::min(way, 0.0f), std::max(way, 0.0f));
}

}  // namespace

MoveWallsCommand::MoveWallsCommand(Room& room, const WallPlaces& places, MovedBy by) : _room(room), _by(by) {
  for (const WallPlace& place : places) {
    _walls.push_back(place.Wall);
    for (const Corner& corner : {Corner{place.Wall->StartKnot, place.Start}, {place.Wall->EndKnot, place.End}})
      if (!FindCorner(*corner.Knot)) _corners.push_back(corner);
  }
}

const MoveWallsCommand::Corner* MoveWallsCommand::FindCorner(const WallKnot& knot) const {
  const auto corner = std::ranges::find(_corners, &knot, [](const Corner& each) { return each.Knot.get(); });
  return corner == _corners.end() ? nullptr : &*corner;
}

// The steps of a drag move the same corners. What lies on the walls is placed as if one step had done it all, so that
// the way of the hand doesn't matter.
bool MoveWallsCommand::Absorb(const CommandBase& later) {
  const auto* command = dynamic_cast<const MoveWallsCommand*>(&later);
  if (!command || _by != MovedBy::Hand || command->_by != MovedBy::Hand ||
      !std::ranges::all_of(command->_corners, [&](const Corner& corner) { return FindCorner(*corner.Knot); }))
    return false;
  ExchangePlaces();
  _areas = {};
  _openings.clear();
  Prepare();
  ExchangePlaces();
  return true;
}

bool MoveWallsCommand::HasEffect() const {
  return std::ranges::any_of(_corners,
                             [](const Corner& corner) { return !LooksSame(corner.Knot->Location, corner.Place); });
}

Distance2 MoveWallsCommand::GetPlace(const WallKnot& knot) const {
  const Corner* corner = FindCorner(knot);
  return corner ? corner->Place : knot.Location;
}

void MoveWallsCommand::Prepare() {
  if (_by == MovedBy::Measure) {
    // The update pass moves them, and Undo has to bring them back.
    for (const Ref<ConstructionFace>& face : RoomExtensions::GetAllFaces(RoomExtensions::GetAllConstructions(_room)))
      _areas.Add(*face, {});
    return;
  }
  for (const Ref<Wall>& wall : _room.Walls)
    if (FindCorner(*wall->StartKnot) || FindCorner(*wall->EndKnot)) KeepInRoom(wall);
}

void MoveWallsCommand::KeepInRoom(const Ref<Wall>& wall) {
  const Distance2 start = wall->StartKnot->Location, end = wall->EndKnot->Location;
  const Distance2 newStart = GetPlace(*wall->StartKnot), newEnd = GetPlace(*wall->EndKnot);
  const float growth = GetGrowthAt(start, newStart, end, newEnd);
  _areas.Add(*wall->FrontFace, {growth, 0});
  _areas.Add(*wall->BackFace, {GetGrowthAt(end, newEnd, start, newStart), 0});
  std::vector<Ref<ModelObject>> hosts{wall};
  for (const Ref<RoofBevel>& slope : BindingExtensions::GetBoundChildren<RoofBevel>(*wall, _room)) {
    _areas.Add(*slope->FrontFace, {growth, 0});
    hosts.push_back(slope);
  }
  for (const Ref<ModelObject>& host : hosts)
    for (const Ref<Binding>& binding : BindingExtensions::GetChildBindings(*host, _room))
      if (const auto opening = As<ApertureBindingChild>(binding->Child))
        _openings.emplace_back(opening, opening->RelativeDistance.X + Distance::FromMM(growth));
}

void MoveWallsCommand::ExchangePlaces() {
  for (Corner& corner : _corners) std::swap(corner.Knot->Location, corner.Place);
  _areas.Exchange();
  for (auto& [opening, place] : _openings) std::swap(opening->RelativeDistance.X, place);
}

void MoveWallsCommand::Exchange(IUpdatesManager& updates) {
  ExchangePlaces();
  if (_by == MovedBy::Measure) updates.NotifyLengthsCorrected();
  const auto isMoved = [&](const WallKnot& corner) { return GetPlace(corner) != corner.Location; };
  for (const Ref<Wall>& wall : _walls)
    if (isMoved(*wall->StartKnot) || isMoved(*wall->EndKnot)) NotifyMoved(*wall, updates);
  updates.Ceiling().NotifyInvalidated(_room.Ceiling);
  updates.Floor().NotifyInvalidated(_room.Floor);
}

}  // namespace tessor
