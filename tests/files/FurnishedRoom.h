/*
 * Builds a room that holds murals, objects, a door, bindings and surfaces, for tests that write
 * and read whole rooms. It starts from a recorded attic and adds parts in order of need: bindings
 * refer to murals, objects and the door, so these come first, and surfaces come last. It also
 * installs a small door catalogue as the global one, which stays in place after the return.
 */
#pragma once
#include "model/RecordedRooms.h"
#include "model/catalogue/AperturesDatabase.h"
#include "model/catalogue/CatalogItems.h"
#include "model/derived/AperturableHelper.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/products/ApertureSerializer.h"
#include "model/products/Grout.h"
#include "model/products/SurfaceMaterial.h"
#include "model/room/Bindings.h"
#include "model/tiling/Tilings.h"

namespace tessor {

// A catalogue with one door.
struct DoorCatalogue : IApertureCatalogService {
  // Serves both the catalogue and the door built below, so the two cannot drift apart.
  static constexpr const char* Door =
      "<ApertureDescriptor xmlns:xsi='http://www.w3.org/2001/XMLSchema-instance' Name='D 1' OpeningType='Door'>"
      "<SizeDescriptor FixedWidth='860' FixedHeight='2010' Depth='20'/><Elements/></ApertureDescriptor>";

  // The listing calls invoke neither of their callbacks, so whoever waits for an answer gets none.
  // Only GetItem gives data.
  void GetRootNodesList(Done<RootNodes>, Failed) override {}
  void GetChildNodesList(Ref<RootSidebrowserCategoryNode>, Done<ChildNodes>, Failed) override {}
  void GetItemList(Ref<RootSidebrowserCategoryNode>, Ref<ChildSidebrowserCategoryNode>, Done<Items>, Failed) override {}
  void GetPreview(Ref<const IPrevievableItem>, int, Done<Ref<ITexture>>, Failed) override {}
  Ref<const HandleItem> GetHandle(int) override { return {}; }
  Ref<const ApertureInfo> GetItem(const std::string& manufacturerId, const std::string& itemId) override {
    // Any other id yields a null reference. The manufacturer is not checked but passed on into the
    // result.
    if (itemId != "D 1") return {};
    return New<ApertureInfo>(manufacturerId, MultilingualStringContainer("Door"), itemId, Door);
  }
};

// An attic with one of everything that a room can hold.
inline Ref<Room> MakeFurnishedRoom() {
  AperturesDatabase::Instance = New<DoorCatalogue>();
  // The recording must have at least two walls, a roof bevel, a floor and a ceiling, since they
  // are used below without a check.
  const Ref<Room> room = LoadRoom("attic");
  room->RoomName = "Bath";
  const auto metadata = New<MuralMetadata>(MultilingualStringContainer("Shelf"), "7", MultilingualStringContainer("S"));
  // Gives a mural what all kinds share: size, location, two faces and one attachment id. The id is
  // new each time, so two rooms made here are not equal.
  const auto place = [&](const Ref<Mural>& mural, Distance3 size) {
    mural->Position->Scale = size;
    mural->Position->Location = Distance3::FromMM(1000, 2000, 300);
    mural->Faces = {New<ConstructionFace>(*mural, true), New<ConstructionFace>(*mural, true)};
    mural->Attachments = {Guid::New()};
    room->Murals.push_back(mural);
  };
  const std::vector<Float2> triangle{{0, 0}, {1000, 0}, {0, 1000}};
  const Area panel = Geom2D::AreaTools::FromPolygonPoints(triangle);
  const auto corner = New<CornerMural>(metadata);
  const auto casing = New<SanitaryMural>(metadata, panel, Area(100, 100, 200, 200), 20.5f, 30, 40, true);
  place(New<Block>(metadata), Distance3::FromMM(400, 500, 600));
  // The outlines of this mural and the free one come from the panel, so they get FromMM(1) as
  // their scale instead of real dimensions.
  place(casing, Distance3::FromMM(1));
  place(New<FreeMural>(metadata, panel, CoordinateSpace2d(Float3(1, 2, 3), Float3::UnitX(), -Float3::UnitZ())),
        Distance3::FromMM(1));
  place(corner, Distance3::FromMM(450, 450, 1000));

  // Each call makes its own data, so basin and tap share no connection points. The second point is
  // a socket and the first keeps its default type; the binding of the two relies on these places.
  // The quotes in the name try the escaping of text.
  const auto addObject = [&] {
    const auto data = New<RoomObjectData>();
    const auto sani = New<RoomObjectData::SaniMetadata>();
    sani->ObjectID = "basin";
    sani->Name.Add("German", "Becken \"rund\"");
    data->Metadata = sani;
    data->Dimensions = Distance3::FromMM(600, 450, 200);
    data->DimensioningType = DimensioningType::TopCenter;
    data->Punkts = {New<Punkt>(), New<Punkt>()};
    data->Punkts[1]->ConnectionPointType = Punkt::PunktType::Socket;
    data->Punkts[1]->Location = {1.5f, 2, 3};
    room->Objects.push_back(New<RoomObject>(data));
    room->Objects.back()->Position->Scale = data->Dimensions;
    return room->Objects.back();
  };
  const Ref<RoomObject> basin = addObject(), tap = addObject();

  const auto door = New<Aperture>(ApertureSerializer::LoadAperture(DoorCatalogue::Door));
  // Each half gets faces of its own, made with that half as their owner.
  for (const Ref<HalfAperture>& half : {door->FrontHalf, door->BackHalf}) {
    half->FrontFace = New<ConstructionFace>(*half, true);
    half->BackFace = New<ConstructionFace>(*half, true);
    half->SideFaces = {New<ConstructionFace>(*half, true)};
  }
  // The order here is width, depth, height, whereas the descriptor names depth last.
  door->SetSize(Distance3::FromMM(860, 150, 2010));
  door->OpeningDirection = OpeningDirections::Outside;
  // The origin lies 500 along and at the door's full height of 2010, with the first axis pointing
  // down. The 500 agrees with the distance given to the binding below.
  door->SetFrontHalfCoordinateSpace({Float3(500, 0, 2010), -Float3::UnitZ(), Float3::UnitX()});
  room->Apertures.push_back(door);

  const auto bind = [&](Ref<BindingParent> parent, Ref<BindingChild> child) {
    // Children of other kinds give null here and are bound as they are. The door's distance is
    // therefore set before it is bound.
    if (const auto placed = As<RectangularObjectPlacement>(child))
      placed->RelativeLocation = Distance3::FromMM(1, 2, 3);
    room->Bindings.push_back(New<Binding>(std::move(parent), std::move(child)));
  };
  const Ref<Wall> wall = room->Walls[1];
  const auto hungDoor = New<ApertureBindingChild>(door, AperturableHelper::GetAperturable(wall));
  hungDoor->RelativeDistance = Distance2::FromMM(500, 0);
  bind(New<WallBindingParent>(wall), hungDoor);
  bind(New<WallKnotBindingParent>(wall->EndKnot), New<CornerMuralBindingChild>(corner));
  // The basin is a child here and a parent in the next two bindings, so the room holds a chain
  // from mural to basin to tap, and not just single pairs.
  bind(New<MuralBindingParent>(room->Murals[0]), New<RoomObjectBindingChild>(basin));
  bind(New<RoomObjectBindingParent>(basin), New<SanitaryMuralBindingChild>(casing));
  bind(New<RoomObjectSocketBindingParent>(basin, basin->Data->Punkts[1]),
       New<RoomObjectPinBindingChild>(tap, tap->Data->Punkts[0]));

  const auto grout = New<Grout>(Grout{New<Grout::GroutMetadata>(), Float4(0.1f, 0.2f, 0.3f, 1)});
  // Covers part of a face with tiles. The placement shifts by the same 100 and 200 at which the
  // area begins. The offset is set on the last region, so AddRegion has to have put the new one at
  // the end. All tilings share one grout.
  const auto tile = [&](const Ref<ConstructionFace>& face, const Ref<ITilingSchema>& schema) {
    const auto placement = AffineTransform::GetTranslateInstance(100, 200);
    face->AddRegion(New<TiledSurfaceRegion>(Area(100, 200, 1000, 800), placement, schema, grout));
    face->Regions().back()->StartingPointOffset = Distance2::FromMM(150, 150);
  };
  tile(wall->FrontFace, MakeSchema(300, 300, 2, 5, 4));
  // The same wall face gets a second region with the same area, in another pattern.
  tile(wall->FrontFace, MakeHerringbone());
  tile(room->Ceiling->Face, MakeSchema(600, 600));
  tile(room->RoofBevels[0]->FrontFace, MakeSchema(100, 100));
  const auto material =
      New<SurfaceMaterial>(SurfaceMaterial{Distance2::FromMM(500, 400), New<SurfaceMaterial::MaterialMetadata>()});
  // The floor's texture goes in as the background of the face and not as one of its regions, so it
  // needs no area of its own.
  const auto parquet = New<TexturedSurfaceRegion>(Area(), AffineTransform(), material);
  parquet->StartingPointOffset = Distance2::FromMM(10, 20);
  room->Floor->Face->BackgroundRegion = parquet;
  return room;
}

}  // namespace tessor
