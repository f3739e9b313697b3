/*
 * Turns the "parts" of an object's source into solids, and solids into the catalogue's geometry
 * message. ReadLooks comes first, because ReadModel finds the look of each part by its id.
 * ReadModel shapes and repeats the parts, then merges those of the same look into one solid, which
 * ToMessage writes as one leaf of the geometry. AddConnections adds the pin and sockets, measured
 * from the corner of the model's bounds that the caller passes in.
 */
#include "Models.h"

#include "Container.h"
#include "Shapes.h"
#include "Source.h"
#include "Surfaces.h"
#include "catalogue/protocol/SaniProtocol.pb.h"
#include "utility/Errors.h"
#include "views/3d/presentation/TextureCoordinateBuilder.h"

namespace tessor {
namespace {

constexpr float PictureSize = 600;  // mm of an object that one picture covers

// Reads a ring from the row [height, centre x, centre y, width, depth, corner radius].
Ring ToRing(const std::vector<float>& row) {
  if (row.size() != 6) throw FormatError("A ring has six numbers.");
  return {row[0], {row[1], row[2]}, {row[3], row[4]}, row[5]};
}

// Swaps y and z of an upright mesh, so that its top faces the front.
TriangleMesh FaceFront(const TriangleMesh& upright) {
  const auto swap = [](const Float3& v) { return Float3(v.X, v.Z, v.Y); };
  // Reversing the whole list also reverses the corners within each triangle: 0 1 2, 3 4 5 becomes
  // 5 4 3, 2 1 0. Without this the triangles would face inwards after the swap.
  std::vector<int32_t> indices(upright.Indices.begin(), upright.Indices.end());
  std::ranges::reverse(indices);  // the swap mirrors the triangles
  const TriangleMesh turned = upright.Transform(swap, swap);
  return TriangleMesh(turned.Points, turned.Normals, std::move(indices));
}

TriangleMesh MakeBox(const Float3& from, const Float3& to) {
  // The box is a loft between two equal rings with a corner radius of 1. From (0, 0, 0) to (100,
  // 50, 20) they lie at heights 0 and 20, each 100 by 50 around (50, 25).
  const Float3 size = to - from, centre = (from + to) / 2;
  const Ring rings[] = {{from.Z, centre.XY(), size.XY(), 1}, {to.Z, centre.XY(), size.XY(), 1}};
  return MakeLoft(rings);
}

TriangleMesh ReadShape(const Source& part) {
  if (part.Has("box")) return MakeBox(part.Point("from"), part.Point("to"));
  if (part.Has("tube")) {
    std::vector<Float3> path;
    for (const auto& row : part.Rows("path")) path.push_back(Float3::Make(row));
    return MakeTube(path, part.Number("radius"));
  }
  std::vector<Ring> rings;
  for (const auto& row : part.Rows("rings")) rings.push_back(ToRing(row));
  const TriangleMesh loft = MakeLoft(rings);
  return part.Flag("facesFront") ? FaceFront(loft) : loft;
}

// The key that tells the shape holds the id of the look: a part with "box": "white" is a box with
// the look "white".
std::string LookOf(const Source& part) {
  for (const char* shape : {"loft", "tube", "box"})
    if (part.Has(shape)) return part.Text(shape);
  throw FormatError("A part is neither loft nor tube nor box.");
}

webprotocol::SaniGeometryGroup ToMessage(const Solid& solid, const std::string& maker) {
  webprotocol::SaniGeometryGroup leaf;
  leaf.set_type(webprotocol::SaniGeometryGroup::GEOMETRY);
  auto& mesh = *leaf.mutable_geometrydata();
  for (const Float3& point : solid.Mesh.Points) {
    mesh.add_coordx(point.X);
    mesh.add_coordy(point.Y);
    mesh.add_coordz(point.Z);
  }
  for (const Float3& normal : solid.Mesh.Normals) {
    mesh.add_normalx(normal.X);
    mesh.add_normaly(normal.Y);
    mesh.add_normalz(normal.Z);
  }
  for (const Float2& place : solid.Mesh.TextureCoordinates) {
    mesh.add_texcoordx(place.X);
    mesh.add_texcoordy(-place.Y);  // catalogues count the picture's rows from the other side
  }
  for (const int32_t index : solid.Mesh.Indices) mesh.add_indices(index);

  const Look& look = solid.Look;
  ProtocolMaterial& material = *mesh.mutable_material();
  Set(material.mutable_diffusecolor(), look.Colour);
  material.set_preset(look.Preset);
  material.set_glossiness(look.Gloss);
  // The specular strength follows the gloss: a gloss of 0.5 gives 0.3.
  material.set_specular(0.6f * look.Gloss);
  material.set_reflectivity(look.Reflectivity);
  material.set_transparency(look.Transparency);
  material.set_ismetal(look.IsMetal);
  // This is only a path. The picture itself has to be added to the container under the name that
  // TextureFile gives.
  if (look.Picture) material.set_diffusemap(maker + "\\textures\\" + TextureFile(maker, look));
  return leaf;
}

}  // namespace

Looks ReadLooks(const std::filesystem::path& file) {
  Looks looks;
  const Source list = Source::Read(file);
  for (const Source& source : list.List("looks")) {
    const Surface surface = Surface::Read(source);
    Look& look = looks[source.Text("id")];
    look.Name = source.Text("id");
    look.Preset = source.Text("preset", "");
    look.Colour = surface.MeanColour();
    look.Gloss = source.Number("gloss", 0);
    look.Reflectivity = source.Number("reflectivity", 0);
    look.Transparency = source.Number("transparency", 0);
    look.IsMetal = source.Flag("isMetal");
    // A plain surface leaves Picture null. ReadModel then makes no texture coordinates, and
    // ToMessage writes no diffuse map.
    if (surface.Kind != "plain") look.Picture = surface.Draw({PictureSize, PictureSize}, 512);
  }
  list.RequireAllRead();
  return looks;
}

std::vector<Solid> ReadModel(const Source& object, const Looks& looks) {
  // Grouping by look gives one solid per look, ordered by the look's id and not by the order of
  // the parts.
  std::map<std::string, std::vector<TriangleMesh>> meshes;
  for (const Source& part : object.List("parts")) {
    const std::string look = LookOf(part);
    if (!looks.contains(look)) throw FormatError("There is no look \"" + look + "\".");
    const TriangleMesh shape = ReadShape(part);
    const int count = int(part.Number("count", 1));
    // "step" is needed only for repeated parts. With a count of 3 and a step of (100, 0, 0) the
    // copies are moved by 0, 100 and 200 along x.
    const Float3 step = count > 1 ? part.Point("step") : Float3();
    for (int i = 0; i < count; ++i) meshes[look].push_back(shape.Translate(step * float(i)));
  }
  std::vector<Solid> model;
  for (const auto& [name, parts] : meshes) {
    const Look& look = looks.at(name);
    const TriangleMesh mesh = TriangleMesh::Combine(parts);
    model.push_back({look.Picture ? TextureCoordinateBuilder::ApplyBoxMapping(mesh, PictureSize) : mesh, look});
  }
  // Parts with a count of 0 add no mesh, so an object made only of these ends here too.
  if (model.empty()) throw FormatError("An object has no parts.");
  return model;
}

webprotocol::SaniGeometryGroup ToMessage(std::span<const Solid> model, const std::string& maker) {
  webprotocol::SaniGeometryGroup group;
  for (const Solid& solid : model) *group.add_children() = ToMessage(solid, maker);
  return group;
}

std::string TextureFile(const std::string& maker, const Look& look) { return maker + "-" + look.Name + ".png"; }

void AddConnections(webprotocol::SaniObjectData& message, const Source& object, const Float3& smallestCorner) {
  const auto add = [&](const std::vector<float>& place, const char* kind) {
    auto& pin = *message.add_pins();
    // Example: a place of (0, 0, 10) with the smallest corner at (-300, 0, -50) is stored as (300,
    // 0, 60).
    Set(pin.mutable_location(), Float3::Make(place) - smallestCorner);
    // A pin fits a socket only if both have exactly the same axes.
    Set(pin.mutable_ortx(), object.Has("pinAxes") ? Float3::Make(object.Rows("pinAxes")[0]) : Float3::UnitX());
    // The first row of "pinAxes" is the x axis and the second the z axis. They hold for the
    // object's pin and its sockets alike.
    Set(pin.mutable_ortz(), object.Has("pinAxes") ? Float3::Make(object.Rows("pinAxes")[1]) : Float3::UnitZ());
    pin.set_connectionpointtype(kind);
    pin.set_type("Armature");
  };
  if (object.Has("pin")) add(object.Numbers("pin"), "Pin");
  for (const auto& socket : object.Rows("sockets")) add(socket, "Socket");
}

}  // namespace tessor
