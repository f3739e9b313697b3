#pragma once
#include "commands/RoomStage.h"
#include "commands/core/ElementFactories.h"
#include "commands/elements/RoomObjectCommands.h"
#include "model/derived/AperturableHelper.h"
#include "model/products/Grout.h"
#include "model/products/SurfaceMaterial.h"
#include "model/tiling/Tilings.h"

namespace tessor {

// A room of 4 m by 3 m, turned by `degrees`, with one element of each kind.
struct EquippedRoom : RoomStage {
  explicit EquippedRoom(float degrees) : Turn(Angle::FromDegrees(degrees)) {
    AddWalls({At(0, 0), At(4000, 0), At(4000, 3000), At(0, 3000)});
    FrontWall = Room->Walls[0];
    Pillar = AddBlock(At(2500, 1800), {900, 400, 2200}, degrees);
    Pillar->Metadata = New<MuralMetadata>(MultilingualStringContainer(), "3", MultilingualStringContainer());
    AddSlope(Room->Walls[2]);
    AddCabinet(At(800, 1500), degrees + 20);
    Door = AddOpening(FrontWall, At(1200, 0), {900, 2000}, 0);
    Niche = AddOpening(Pillar, At(2500, 1600), {300, 400}, 1000);
    Skylight = AddOpening(Slope, At(2000, 2800), {500, 300}, 200);
    Tiles =
        New<TiledSurfaceRegion>(Area(0, 0, 3000, 2500), AffineTransform::CreateTransform(3000, 2500, 0, {1500, 1250}),
                                MakeSchema(300, 200, 3), GroutFactory::GetDefaultGrout());
    Room->Walls[1]->FrontFace->BackgroundRegion = Tiles;
    AddPicture(Room->Walls[3]->FrontFace);
    Rebuild();
    // Removes RoomStage's FailOnErrors logger: errors about walls without faces must not fail the tests that use this
    // room.
    OrvLogger::InitializeLogger({});
  }

  Float2 At(float x, float y) const { return Distance2::FromMM(x, y).RotateAround(Distance2::Zero, Turn).ToMM(); }

  const Angle Turn;
  Ref<Wall> FrontWall;
  Ref<Mural> Pillar;
  Ref<RoofBevel> Slope;
  Ref<RoomObject> Cabinet;              // in the middle of the room, and so in no wall's elevation
  Ref<Aperture> Door, Niche, Skylight;  // in the wall, the pillar and the slope
  Ref<TiledSurfaceRegion> Tiles;        // a tiled region that covers one wall
  Ref<TexturedSurfaceRegion> Picture;   // a textured region on another wall

 private:
  void AddSlope(const Ref<Wall>& wall) {
    Slope = New<RoofBevel>();
    Slope->DistanceFromWallTop = Distance::FromMM(1000);
    Slope->Angle = Angle::FromDegrees(45);
    Room->RoofBevels.push_back(Slope);
    Room->Bindings.push_back(New<Binding>(New<WallBindingParent>(wall), New<RoofBevelBindingChild>(Slope)));
    Rebuild();
  }

  void AddCabinet(Float2 center, float degrees) {
    const auto data = New<RoomObjectData>();
    data->Dimensions = Distance3::FromMM(600, 350, 800);
    data->Metadata = New<RoomObjectData::SaniMetadata>();
    const BoxObjectPositionInfo box{{Distance2::FromMM(center), Distance::FromMM(400)}, Angle::FromDegrees(degrees)};
    const auto command = New<CreateRoomObjectCommand>(*Room, box, data);
    DoAndCommit(Commands, command);
    Cabinet = command->NewRoomObject;
  }

  // Adds an opening to the host's face nearest to `point`, 200 mm from the face's left end.
  Ref<Aperture> AddOpening(const Ref<Construction>& host, Float2 point, Float2 size, float mountingHeight) {
    const auto place = AperturableHelper::GetAperturable(host)->GetAperturableData(
        {Distance2::FromMM(point), Distance::Zero}, Distance::FromMM(size.X), Distance::FromMM(size.Y),
        Distance::FromMM(mountingHeight));
    const CoordinateSpace2d& plane = place.CoordinateSpace;
    const Float3 origin = plane.ToGlobalSpace(place.PlaceableSegment.Start + Float2(200, 0));
    const CoordinateSpace2d space(origin, plane.DirectionY, plane.DirectionX);
    const auto data = New<ConstructiveAperture>();
    data->Metadata = New<ConstructiveAperture::ApertureMetadata>("D 1", MultilingualStringContainer());
    const auto command = New<CreateApertureCommand>(*Room, Distance3::FromMM(size.X, place.Thickness.ToMM(), size.Y),
                                                    data, space, host, *place.ConstructionFace);
    DoAndCommit(Commands, command);
    Frame();
    return command->NewAperture;
  }

  void AddPicture(const Ref<ConstructionFace>& face) {
    const auto material = New<SurfaceMaterial>();
    material->Metadata = New<SurfaceMaterial::MaterialMetadata>();
    const AffineTransform placement = AffineTransform::CreateTransform(800, 600, 0.3, {1500, 1200});
    const Area shape = Area(-0.5, -0.5, 1, 1).Transform(placement);
    Picture = New<TexturedSurfaceRegion>(shape, placement, material);
    Picture->WorldTextureSize = Distance2::FromMM(500, 400);
    face->AddRegion(Picture);
  }
};

}  // namespace tessor
