#include "commands/walls/ReverseOutlineCommand.h"

#include <algorithm>

#include "commands/updates/UpdatesManager.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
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

// The wall along which the openings of this host are measured; null for a block.
Ref<Wall> GetMeasuringWall(const Ref<ModelObject>& host, const Room& room) {
  return As<RoofBevel>(host) ? BindingExtensions::GetParentOfType<Wall>(*host, room) : As<Wall>(host);
}

Distance2 GetMirroredDistance(const ApertureBindingChild& opening, const Wall& wall) {
  return {WallExtensions::Length(wall) - opening.Item->FullSize.X - opening.RelativeDistance.X,
          opening.RelativeDistance.Y};
}

}  // namespace

ReverseOutlineCommand::ReverseOutlineCommand(Room& room) : WallGraphCommand(room) {}

void ReverseOutlineCommand::Do(CommandContext& context) {
  WallGraphCommand::Do(context);
  ExchangePlaces();
  context.UpdatesManager.InvalidateRoom();
}

void ReverseOutlineCommand::Undo(CommandContext& context) {
  WallGraphCommand::Undo(context);
  ExchangePlaces();
  context.UpdatesManager.InvalidateRoom();
}

void ReverseOutlineCommand::Change(Room& room) {
  for (const Ref<Binding>& binding : room.Bindings)
    if (const auto opening = As<ApertureBindingChild>(binding->Child))
      if (const Ref<Wall> wall = GetMeasuringWall(binding->Parent->DataModelParent(), room))
        _places.push_back({opening, GetMirroredDistance(*opening, *wall)});

  room.Walls = GetReversedOrder(room);
  for (const Ref<Wall>& wall : room.Walls) {
    const Ref<WallKnot> start = wall->StartKnot, end = wall->EndKnot;
    WallGraph::Link(wall, end, start);
  }
}

void ReverseOutlineCommand::ExchangePlaces() {
  for (Place& place : _places) std::swap(place.Opening->RelativeDistance, place.RelativeDistance);
}

void TurnBodiesOutwardsCommand::Change(Room& room) {
  if (RoomExtensions::IsClosed(room) && !RoomExtensions::IsClockwiseWindingOrder(room))
    ReverseOutlineCommand::Change(room);
}

}  // namespace tessor
