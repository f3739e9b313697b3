#pragma once
#include "commands/CommandsManager.h"
#include "commands/UpdatesManager.h"
#include "model/AddWalls.h"
#include "model/ApertureBinding.h"
#include "model/Bindings.h"
#include "model/ConstructionFace.h"
#include "model/FloorAndCeiling.h"

// A room whose faces are kept up to date, as in the running planner.
namespace tessor {

struct RoomStage {
  explicit RoomStage(Ref<tessor::Room> room = New<tessor::Room>(Distance::FromMM(2500))) : Room(std::move(room)) {
    Rebuild();
  }

  void Frame() { Updates->UpdateConnectorsAndRaiseEvents(*Room); }
  void Rebuild() {
    Updates->InvalidateRoom();
    Frame();
  }

  // Walls from corner to corner around the room.
  void AddWalls(const std::vector<Float2>& corners) {
    tessor::AddWalls(*Room, corners, Outline::Closed);
    Rebuild();
  }

  // A door or window that starts so far along the wall, as seen from the room.
  Ref<Aperture> AddAperture(const Ref<Wall>& wall, Float2 size, float along, float mountingHeight) {
    const Ref<Aperture> aperture = New<Aperture>(New<ConstructiveAperture>());
    aperture->Scale = Distance3::FromMM(size.X, wall->Thickness.ToMM(), size.Y);
    aperture->MountingHeight = Distance::FromMM(mountingHeight);
    const CoordinateSpace2d plane = wall->FrontFace->CoordinateSpace.value();
    const float top = Room->WallHeight.ToMM() - mountingHeight - size.Y;
    aperture->FrontHalf->FrontFace = New<ConstructionFace>(*aperture->FrontHalf, true);
    aperture->SetFrontHalfCoordinateSpace({plane.ToGlobalSpace({along, top}), plane.DirectionY, plane.DirectionX});
    Room->Apertures.push_back(aperture);
    Room->Bindings.push_back(BindingHelper::BindAperture(aperture, wall));
    Updates->Aperture().NotifyAdded(aperture);
    Updates->Wall().NotifyInvalidated(wall);
    Frame();
    return aperture;
  }

  // A box on the floor.
  Ref<Mural> AddBlock(Float2 center, Float3 size, float degrees = 0) {
    const Ref<Block> block = New<Block>(nullptr);
    *block->Position = {Distance3::FromMM(center.X, center.Y, size.Z / 2), Angle::FromDegrees(degrees),
                        Distance3::FromMM(size)};
    Room->Murals.push_back(block);
    Updates->Mural().NotifyAdded(block);
    Frame();
    return block;
  }

  const Ref<UpdatesManager> Updates = New<UpdatesManager>();
  CommandsManager Commands{Updates};
  const Ref<tessor::Room> Room;
};

// What the background covers of a face, in m².
inline double BackgroundOf(const ConstructionFace& face) {
  return face.BackgroundRegion->FinalArea.CalculateArea() / 1e6;
}

}  // namespace tessor
