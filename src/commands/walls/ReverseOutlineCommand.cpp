#include "commands/walls/ReverseOutlineCommand.h"

#include <algorithm>

#include "commands/updates/UpdatesManager.h"
#include "model/derived/RoomExtensions.h"
#include "model/room/Bindings.h"
#include "model/room/ElementOrder.h"

namespace tessor {
namespace {

// The walls in reverse order, except that the wall which closes a closed outline stays the last one.
std::vector<Ref<Wall>> GetReversedOrder(const Room& room) {
  std::vector<Ref<Wall>> walls = OrderWalls(room);
  std::ranges::reverse(walls);
  if (RoomExtensions::IsClosed(room)) std::rotate(walls.begin(), walls.begin() + 1, walls.end());
  return walls;
}

bool RunsAlongWall(const Binding& binding) {
  const Ref<ModelObject> host = binding.Parent->DataModelParent();
  return As<Wall>(host) || As<RoofBevel>(host);
}

Distance2 GetMirroredDistance(const ApertureBindingChild& opening) {
  const Aperture& aperture = *opening.Item;
  const LineSegment placeable = opening.Aperturable
                                    ->GetAperturableData(aperture.FrontHalfCoordinateSpace().Origin, aperture.Scale.X,
                                                         aperture.Scale.Z, aperture.MountingHeight)
                                    .PlaceableSegment;
  const Distance length = Distance::FromNativeUnits(placeable.Start.DistanceTo(placeable.End));
  return {length - aperture.Scale.X - opening.RelativeDistance.X, opening.RelativeDistance.Y};
}

}  // namespace

ReverseOutlineCommand::ReverseOutlineCommand(Room& room) : WallGraphCommand(room) {}

void ReverseOutlineCommand::Do(CommandContext& context) {
  WallGraphCommand::Do(context);
  ExchangePlaces();
  InvalidateAll(context.UpdatesManager);
}

void ReverseOutlineCommand::Undo(CommandContext& context) {
  WallGraphCommand::Undo(context);
  ExchangePlaces();
  InvalidateAll(context.UpdatesManager);
}

void ReverseOutlineCommand::Change(Room& room) {
  for (const Ref<Binding>& binding : room.Bindings)
    if (const auto opening = As<ApertureBindingChild>(binding->Child); opening && RunsAlongWall(*binding))
      _places.push_back({opening, GetMirroredDistance(*opening)});

  room.Walls = GetReversedOrder(room);
  for (const Ref<Wall>& wall : room.Walls) {
    const Ref<WallKnot> start = wall->StartKnot, end = wall->EndKnot;
    WallGraph::Link(wall, end, start);
  }
}

void ReverseOutlineCommand::ExchangePlaces() {
  for (Place& place : _places) std::swap(place.Opening->RelativeDistance, place.RelativeDistance);
}

void ReverseOutlineCommand::InvalidateAll(IUpdatesManager& updates) const {
  updates.InvalidateRoom();
  // InvalidateRoom alone doesn't move bound children. The hosts are invalidated too, so that their doors and windows
  // turn with them.
  for (const Ref<Wall>& wall : GetRoom().Walls) updates.Wall().NotifyInvalidated(wall);
  for (const Ref<RoofBevel>& roofBevel : GetRoom().RoofBevels) updates.RoofBevel().NotifyInvalidated(roofBevel);
}

}  // namespace tessor
