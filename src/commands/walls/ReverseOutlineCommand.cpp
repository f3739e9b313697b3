#include "commands/walls/ReverseOutlineCommand.h"

#include <algorithm>

#include "commands/updates/UpdatesManager.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "model/elements/RoofBevel.h"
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

RectangularObjectPlacement* GetPlacement(BindingChild& child) {
  return dynamic_cast<RectangularObjectPlacement*>(&child);
}

// The same place, seen from the middle of a wall that runs the other way and has its body on its other side.
RectangularObjectPlacement GetTurned(RectangularObjectPlacement placement, const Wall& wall) {
  placement.RelativeAngle = placement.RelativeAngle + Angle::FromDegrees(180);
  placement.RelativeLocation.X = -placement.RelativeLocation.X;
  placement.RelativeLocation.Y = wall.Thickness - placement.RelativeLocation.Y;
  return placement;
}

bool IsBare(const ConstructionFace& face) { return bool(As<EmptyRegion>(face.BackgroundRegion)); }

// A copy for another plane, where the tiles keep their places in the room.
Ref<SurfaceRegion> CarryOver(const SurfaceRegion& covering) {
  Ref<SurfaceRegion> carried = CloneOf(covering);
  carried->Start = covering.Start;
  return carried;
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
  for (const Ref<Binding>& binding : room.Bindings) {
    const Ref<ModelObject> parent = binding->Parent->DataModelParent();
    if (const auto opening = As<ApertureBindingChild>(binding->Child)) {
      if (const Ref<Wall> wall = GetMeasuringWall(parent, room))
        _places.push_back({opening, GetMirroredDistance(*opening, *wall)});
    } else if (const auto corner = As<CornerMuralBindingChild>(binding->Child)) {
      _cornerMurals.push_back(corner->Item);
    } else if (const auto wall = As<Wall>(parent)) {
      if (const auto* placement = GetPlacement(*binding->Child))
        _placements.emplace_back(binding->Child, GetTurned(*placement, *wall));
    }
  }

  for (const Ref<Wall>& wall : room.Walls) {
    _areas.AddMirrored(*wall->FrontFace, WallExtensions::Length(*wall));
    TurnCoverings(*wall, RoomExtensions::IsClosed(room));
  }
  for (const Ref<RoofBevel>& slope : room.RoofBevels)
    if (const Ref<Wall> wall = GetMeasuringWall(slope, room)) {
      _areas.AddMirrored(*slope->FrontFace, WallExtensions::Length(*wall));
      Cover(slope->FrontFace, CloneOf(*slope->FrontFace->BackgroundRegion));
    }

  room.Walls = GetReversedOrder(room);
  WallGraph::Reverse(room);
}

void ReverseOutlineCommand::Cover(const Ref<ConstructionFace>& face, Ref<SurfaceRegion> covering) {
  _coverings.emplace_back(face, std::move(covering));
}

void ReverseOutlineCommand::TurnCoverings(const Wall& wall, bool isRoomClosed) {
  if (IsBare(*wall.BackFace)) {
    // The copy has no former surface, so its tiles start in the same corner as before, as one looks at them.
    Cover(wall.FrontFace, CloneOf(*wall.FrontFace->BackgroundRegion));
  } else {
    Cover(wall.FrontFace, CarryOver(*wall.BackFace->BackgroundRegion));
    Cover(wall.BackFace, isRoomClosed ? New<EmptyRegion>() : CarryOver(*wall.FrontFace->BackgroundRegion));
  }
}

void ReverseOutlineCommand::ExchangePlaces() {
  for (Place& place : _places) std::swap(place.Opening->RelativeDistance, place.RelativeDistance);
  for (const Ref<Mural>& mural : _cornerMurals) std::swap(mural->Position->Scale.X, mural->Position->Scale.Y);
  for (auto& [child, placement] : _placements) std::swap(*GetPlacement(*child), placement);
  for (auto& [face, covering] : _coverings) std::swap(face->BackgroundRegion, covering);
  _areas.Exchange();
}

void TurnBodiesOutwardsCommand::Change(Room& room) {
  if (!RoomExtensions::IsClosed(room)) return;
  if (!RoomExtensions::IsClockwiseWindingOrder(room)) return ReverseOutlineCommand::Change(room);
  for (const Ref<Wall>& wall : room.Walls)
    if (!IsBare(*wall->BackFace)) Cover(wall->BackFace, New<EmptyRegion>());
}

}  // namespace tessor
