/*
 * Builds ready-made rooms from short descriptions and packs each into a zip archive with a metric
 * and an imperial version and a preview. A RoomBuilder raises the walls, then adds openings,
 * objects and tiles by commands, with an update after each, so that a step finds the results of
 * the one before. Items are read back from the containers in the output folder, which must
 * therefore be written first. For the preview, BuildModel turns the finished room into solids for
 * the camera. PackRooms writes the archives and then the list that names them.
 */
#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

#include "Container.h"
#include "Models.h"
#include "Packers.h"
#include "Source.h"
#include "Surfaces.h"
#include "catalogue/container/QPX.h"
#include "catalogue/protocol/Message.h"
#include "catalogue/protocol/ProtobufExtensions.h"
#include "catalogue/protocol/SaniProtocol.pb.h"
#include "catalogue/protocol/TileProtocol.pb.h"
#include "commands/core/ElementFactories.h"
#include "commands/coverings/TilingHelper.h"
#include "commands/elements/ApertureCommands.h"
#include "commands/elements/BindingHelper.h"
#include "commands/elements/RoomObjectCommands.h"
#include "commands/updates/UpdatesManager.h"
#include "files/RoomJson.h"
#include "files/StringCompressor.h"
#include "files/ZipArchive.h"
#include "geometry/ExtrudeMaker.h"
#include "geometry/RenderGeometry.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/Wall.h"
#include "model/products/ApertureSerializer.h"
#include "model/project/Framework.h"
#include "model/room/Bindings.h"
#include "model/room/RoomsMaker.h"
#include "model/settings/Settings.h"
#include "model/tiling/SimpleTilingSchema.h"
#include "utility/Errors.h"
#include "views/3d/presentation/Aperture3dBuilder.h"
#include "views/3d/presentation/Face3dBuilder.h"

namespace tessor {
namespace {

// Finds a catalogue item in the containers that have just been packed. `item` is like {"maker": "1", "series": "11",
// "id": "11001"}.
template <class TCollection>
auto FindPacked(const Job& job, const std::string& kind, const Source& item) {
  // This reads the output folder, not the sources, so the kind of catalogue asked for must already
  // be written.
  const QPX::Reader container(job.Output / kind / (item.Text("maker") + ".qpx"));
  const Bytes series = container.ReadBinaryFile("series/" + item.Text("series") + ".bdata");
  const auto collection = ParseMessage<TCollection>(series);
  for (const auto& object : collection.objects())
    if (std::to_string(object.metadata().objectid()) == item.Text("id"))
      return ProtobufExtensions::ToICatalogItem(object);
  throw FormatError("No catalogue has the item " + item.Text("id") + ".");
}

// Finds a grout in the catalogues' sources. `wanted` is like {"maker": "orvane", "id": 2}.
Ref<const Grout> FindGrout(const Job& job, const Source& wanted) {
  const auto metadata = New<Grout::GroutMetadata>();
  metadata->ManufacturerId = wanted.Text("maker");
  metadata->ObjectID = wanted.Text("id");
  // The maker's id is also the name of its source file: "orvane" is read from grouts/orvane.json.
  const Source maker = Source::Read(job.Sources / "grouts" / (metadata->ManufacturerId + ".json"));
  metadata->ManufacturerName = maker.Text("name");
  for (const Source& series : maker.List("series")) {
    for (const Source& grout : series.List("grouts")) {
      if (grout.Text("id") != metadata->ObjectID) continue;
      metadata->Name = grout.Names("name");
      metadata->OrderNumber = grout.Text("order");
      return New<Grout>(Grout{metadata, {ReadColour(grout, "rgb"), 1}});
    }
  }
  throw FormatError("No catalogue has the grout " + metadata->ObjectID + ".");
}

// Builds a ready-made room from its description, through the planner's own commands and update pass.
class RoomBuilder {
 public:
  // The order matters. Openings and objects need the walls they refer to, and the tiles go onto
  // faces that exist only after the first update.
  RoomBuilder(const Job& job, const Source& source, const std::vector<Distance2>& corners) : _job(job) {
    _framework.Document->Room = New<Room>(Settings::DefaultWallHeight);
    RoomsMaker::AddWalls(Built(), corners, RoomsMaker::Outline::Closed);
    // The walls are added directly and not by a command, so the room is marked as changed by hand
    // before the update.
    _framework.UpdatesManager->InvalidateRoom();
    Update();
    for (const Source& opening : source.List("openings")) AddOpening(opening);
    for (const Source& object : source.List("objects")) AddObject(object);
    // A room without "floorTile" keeps its bare floor, which the preview then shows with the look
    // "stone".
    if (source.Has("floorTile")) Cover(Built().Floor->Face, source.Child("floorTile"));
    for (const Source& tile : source.List("wallTiles"))
      for (const float wall : tile.Numbers("walls")) Cover(Built().Walls.at(size_t(wall))->FrontFace, tile);
  }

  // The room belongs to the framework inside the builder, so the reference is valid only as long
  // as the builder lives.
  Room& Built() const { return _framework.Room(); }

 private:
  void Update() { _framework.UpdatesManager->UpdateConnectorsAndRaiseEvents(Built()); }

  // Runs one command, commits it and updates the room, so that the next command works on current
  // geometry.
  void Do(Ref<CommandBase> command) {
    _framework.CommandsAcceptor->Do(std::move(command));
    _framework.CommandsAcceptor->Commit();
    Update();
  }

  // Walls are counted from 0, and at() throws for a number that the room doesn't have.
  const Ref<Wall>& WallOf(const Source& item) const { return Built().Walls.at(size_t(item.Number("wall"))); }

  // Places on a wall are seen from the room, where x runs to the right and y down.
  void AddOpening(const Source& opening) {
    const QPX::Reader container(_job.Output / "apertures.qpx");
    // PackOpenings files the openings under the id in its list.json, so that id must equal this
    // constant, or the file isn't found.
    const std::string vendor = ConstructiveAperture::ApertureMetadata::ManufacturerId;
    const auto construction = ApertureSerializer::LoadAperture(
        container.ReadFile("data/" + vendor + "/objects/geometry/" + opening.Text("id") + ".data"));
    const Ref<Wall>& wall = WallOf(opening);
    const CoordinateSpace2d plane = wall->FrontFace->CoordinateSpace.value();
    const Distance3 size{construction->BaseWidth(), wall->Thickness, construction->BaseHeight()};
    // "height" is measured from the floor to the opening's lower edge, but y runs down from the
    // ceiling. In a wall of 2500, an opening 1200 high at a height of 900 starts at 2500 - 900 -
    // 1200 = 400.
    const float top = Built().WallHeight.ToMM() - opening.Number("height") - size.Z.ToMM();
    const CoordinateSpace2d place(plane.ToGlobalSpace({opening.Number("along"), top}), plane.DirectionY,
                                  plane.DirectionX);
    Do(New<CreateApertureCommand>(Built(), size, construction, place, wall, *wall->FrontFace));
  }

  // Places an object with its back to the wall, at the catalogue's mounting height. The keys "away" (from the wall) and
  // "height" override that. If its pin then meets a socket, as a basin's on its vanity unit, it is plugged in.
  void AddObject(const Source& source) {
    const Ref<RoomObjectData> data = FindPacked<webprotocol::SaniObjectsCollection>(_job, "Sani", source)->Data;
    const Ref<Wall>& wall = WallOf(source);
    const CoordinateSpace2d plane = wall->FrontFace->CoordinateSpace.value();
    const Float3 size = data->Dimensions.ToMM();
    const float away = source.Number("away", 0);
    // "along" gives the object's left edge and "away" the gap behind it, while the position needs
    // the centre. An object 600 wide and 400 deep at 500 has its centre 800 along the wall and 200
    // in front of it.
    Float3 centre = plane.ToGlobalSpace({source.Number("along") + size.X / 2, 0}) + plane.Normal * (away + size.Y / 2);
    // The height of the plane's point is replaced here. With a mounting height of 900, a pivot of
    // 0.75 and a size of 200, the bottom lies at 900 - 150 = 750 and the centre at 850. The key
    // "height" gives the bottom directly.
    centre.Z = source.Number("height", data->MountingHeight.ToMM() - data->MountingPivotLocation * size.Z) + size.Z / 2;
    // This is the angle about z that turns the y axis into the wall's normal: 0 for a normal of
    // (0, 1) and -90 degrees for (1, 0).
    const Angle turn = Angle::FromRadians(std::atan2(-plane.Normal.X, plane.Normal.Y));
    const BoxObjectPositionInfo position{Distance3::FromMM(centre), turn, data->Dimensions};
    Do(New<CreateRoomObjectCommand>(Built(), position, data));
    // The object must be in the room before a socket can be sought for it. back() is the one just
    // created, and a null command means that there is nothing to plug in.
    if (const auto plugging = BindingHelper::TryMakeRebindCommand(Built(), Built().Objects.back())) Do(plugging);
  }

  void Cover(const Ref<ConstructionFace>& face, const Source& source) {
    const Ref<TileInfo> item = FindPacked<webprotocol::TileObjectsCollection>(_job, "Tile", source);
    const auto tile = New<Tile>(Tile{item->Metadata, item->TileSize.X, item->TileSize.Y});
    const auto schema = New<SimpleTilingSchema>(tile, item->InsideOffset, item->OutsideOffset);
    schema->SetRandomizationSeed(1);  // a fixed seed, so that every build gives the same file
    schema->SetBanding(int(source.Number("banding", 1)));
    const auto grout = source.Has("grout") ? FindGrout(_job, source.Child("grout")) : Ref<const Grout>();
    // The tiled region takes over the bare one's original area and transform, so it covers the
    // same part of the face.
    const Ref<SurfaceRegion> bare = face->BackgroundRegion;
    const Ref<SurfaceRegion> tiles =
        TiledRegionFactory(schema, {}, grout).MakeRegion(bare->OriginalArea, bare->Transform);
    Do(TilingHelper::CreateCoverCommand(*_framework.SelectionManager, Built(), face, bare, tiles));
  }

  const Job& _job;
  Framework _framework;
};

std::vector<Distance2> ReadCorners(const Source& source, const std::string& unit) {
  // Any unit but "cm" counts as inches: 100 becomes 1000 mm in the first case and 2540 mm in the
  // second.
  const float mm = unit == "cm" ? 10 : 25.4f;
  std::vector<Distance2> corners;
  for (const auto& row : source.Rows(unit)) corners.push_back(Distance2::FromMM(row.at(0) * mm, row.at(1) * mm));
  return corners;
}

std::string BuildText(const Job& job, const Source& source, const std::string& unit) {
  // Builds the room anew from the corners given in `unit`. The rest of the description is the same
  // for both units.
  const RoomBuilder builder(job, source, ReadCorners(source, unit));
  return WriteJson(SerializeRoom(builder.Built()));
}

Look LookOf(const Material& material, const Looks& looks) {
  const std::string preset = material.String["preset"];
  const auto known = std::ranges::find(looks, preset, [](const auto& entry) { return entry.second.Preset; });
  // Looks without a preset have an empty one, so an empty preset would match the first of them.
  // Such a material, like one with an unknown preset, is described by its own values instead.
  if (!preset.empty() && known != looks.end()) return known->second;
  Look look;
  look.Colour = material.Color["diffuse"].XYZ();
  look.Gloss = material.Float["glossiness"];
  look.Reflectivity = material.Float["reflectivity"];
  look.Transparency = material.Float["transparency"];
  look.IsMetal = material.Boolean["is-metal"];
  return look;
}

// The look of a face's tiles from afar, or `bare` if the face is not tiled.
Look LookOf(const Job& job, const ConstructionFace& face, const Look& bare) {
  // The cast gives null for a region that is not tiled.
  const auto region = As<TiledSurfaceRegion>(face.BackgroundRegion);
  if (!region) return bare;
  // The first tile of the schema stands for the whole face, even if the schema has several.
  const Tile::TileMetadata& tile = *region->TilingSchema->Tiles().front()->Metadata;
  const QPX::Reader container(job.Output / "Tile" / (tile.BrandID + ".qpx"));
  const auto pictures =
      ParseMessage<webprotocol::TileMaterialCollection>(container.ReadBinaryFile("data/" + tile.ObjectID + ".bdata"));
  // With no looks to search, the result is made from the material's own colour and gloss.
  return LookOf(*ProtobufHelper::ConvertToMaterial(pictures.materials(0)), {});
}

void AddSlab(std::vector<Solid>& model, const ConstructionFace& face, const Look& look) {
  const CoordinateSpace2d& plane = face.CoordinateSpace.value();
  // The edges run from one wall thickness behind the face up to the face itself. The second solid
  // closes the slab on the side seen from the room.
  const ExtrudeMaker edges(plane, -Settings::DefaultWallThickness.ToMM(), 0);
  const Area& area = face.BackgroundRegion->FinalArea;  // without the openings
  model.push_back({edges.Extrude(area), look});
  model.push_back({Face3dBuilder::ToMesh(area, Settings::Default3DAreaFlatness, plane), look});
}

// The solids for a room's preview, without the walls that would stand between the room and the camera.
std::vector<Solid> BuildModel(const Job& job, const Room& room, const Looks& looks) {
  std::vector<Solid> model;
  AddSlab(model, *room.Floor->Face, LookOf(job, *room.Floor->Face, looks.at("stone")));
  for (const Ref<Wall>& wall : room.Walls) {
    const Float3 inwards = wall->FrontFace->CoordinateSpace->Normal;
    // The sum tells whether the wall faces the camera. Normals of (1, 0) and (0, 1) give 1, so
    // these walls stay, while (-1, 0) and (0, -1) give -1 and are left out.
    if (inwards.X + inwards.Y > 0) AddSlab(model, *wall->FrontFace, LookOf(job, *wall->FrontFace, looks.at("white")));
  }
  const auto add = [&](const IGeometry& geometry, const std::function<TriangleMesh(const TriangleMesh&)>& place) {
    geometry.Visit([&](const MaterialObject& part) {
      if (!part.Mesh.IsEmpty()) model.push_back({place(part.Mesh), LookOf(*part.Material, looks)});
    });
  };
  for (const Ref<Aperture>& opening : room.Apertures) {
    // The normal of an opening's front half points the other way from its wall's, hence the minus.
    // An opening is thus left out together with its wall.
    const Float3 inwards = -opening->FrontHalfCoordinateSpace().Normal;
    if (inwards.X + inwards.Y > 0)
      add(*Aperture3dBuilder::MakeAperture(*opening), [](const TriangleMesh& mesh) { return mesh; });
  }
  for (const Ref<RoomObject>& object : room.Objects) {
    const auto [id, maker] = object->Data->Metadata->GetInfo();
    const QPX::Reader container(job.Output / "Sani" / (maker + ".qpx"));
    const auto message =
        ParseMessage<webprotocol::SaniGeometryGroup>(container.ReadBinaryFile("data/" + id + ".bdata"));
    // The object is turned about its own origin first and then moved to its place. The other way
    // round it would swing about the room's origin.
    const Float4x4 place = Float4x4::RotationZ(object->Position->Rotation.ToRadians()) *
                           Float4x4::Translation(object->Position->Location.ToMM());
    add(*ProtobufExtensions::ToGeometry(message, 1), [&](const TriangleMesh& mesh) { return mesh.Transform(place); });
  }
  return model;
}

Bytes ToBytes(std::string_view text) { return {text.begin(), text.end()}; }

Bytes PackRoom(const Job& job, const Source& source, int order, const Looks& looks) {
  const RoomBuilder builder(job, source, ReadCorners(source, "cm"));
  const std::string metric = WriteJson(SerializeRoom(builder.Built()));
  // The preview is made from the metric room, before the unit system changes.
  const Bytes preview = Camera::TakePreview(BuildModel(job, builder.Built(), looks), 128)->EncodePng();
  // The unit system is a global setting. It has to be switched before the second room is built,
  // and back before the next template is packed.
  Settings::SetImperialSystem();
  const std::string imperial = BuildText(job, source, "inches");
  Settings::SetMetricSystem();

  const std::string description =
      "{\"localizationKey\":\"" + source.Text("name") + "\",\"order\":" + std::to_string(order) + "}";
  // The room texts and the PNG are already compressed, so they are stored as they are.
  return ZipArchive::Pack({{"room.data", ToBytes(description)},
                           {"room.metric", StringCompressor::Compress(metric), ZipArchive::Packing::Stored},
                           {"room.imperial", StringCompressor::Compress(imperial), ZipArchive::Packing::Stored},
                           {"preview.png", preview, ZipArchive::Packing::Stored}});
}

}  // namespace

void PackRooms(const Job& job, const Looks& looks) {
  const Source file = Source::Read(job.Sources / "rooms.json");
  std::string list;
  int order = 0;
  for (const Source& room : file.List("rooms")) {
    // The order follows the source file and starts at 0.
    job.Write("RoomTemplates/" + room.Text("id") + ".zip", PackRoom(job, room, order++, looks));
    // The comma goes before each entry but the first. Without rooms the list stays empty and the
    // file reads {"data":[]}.
    list += std::string(list.empty() ? "" : ",") + "{\"fileName\":\"" + room.Text("id") + ".zip\"}";
  }
  file.RequireAllRead();
  job.Write("RoomTemplates/template_list.json", ToBytes("{\"data\":[" + list + "]}"));
}

}  // namespace tessor
