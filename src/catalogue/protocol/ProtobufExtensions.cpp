/*
 * Converts the catalogue's protobuf messages into the planner's own model: tiles, sanitary
 * objects, materials, geometry and the entries of the side browser. The public functions at the
 * end build on the small converters at the top, which decide how bad input is met. Single numbers
 * that aren't finite become 0 and unknown enumerators become the first one, while damaged geometry
 * and unknown kinds of connection raise an error that ends the conversion of the whole message.
 * Texts keep all their languages in the metadata, but are reduced to one language for the side
 * browser.
 */
#include "catalogue/protocol/ProtobufExtensions.h"

#include <algorithm>
#include <cmath>

#include "catalogue/protocol/MaterialProtocol.pb.h"
#include "catalogue/protocol/Message.h"
#include "catalogue/protocol/SaniProtocol.pb.h"
#include "catalogue/protocol/SeriesCollection.pb.h"
#include "catalogue/protocol/TileProtocol.pb.h"
#include "catalogue/protocol/VendorCollection.pb.h"
#include "model/products/IndexedShape.h"
#include "model/services/OrvLogger.h"
#include "model/settings/InputLimits.h"
#include "model/settings/Settings.h"
#include "model/tiling/TileModule.h"
#include "utility/EnumerableExtensions.h"
#include "utility/NumberText.h"
#include "utility/Text.h"

namespace tessor {
namespace {

using google::protobuf::RepeatedField;
using google::protobuf::RepeatedPtrField;
using ProtobufExtensions::ToFloat2;
using ProtobufExtensions::ToFloat3;

// Reads NaN and infinity as 0: one bad number must neither spread through a room nor fail the whole catalogue list.
float Finite(float value) {
  if (std::isfinite(value)) return value;
  OrvLogger::Warn("A number of a catalogue that isn't finite is read as 0.");
  return 0;
}

// Lengths in the messages are in millimetres. The three converters here all pass their numbers
// through Finite, the last one by way of ToFloat3.
Distance ToDistance(float millimetres) { return Distance::FromMM(Finite(millimetres)); }
Distance2 ToDistance2(const ProtocolFloat2& message) { return {ToDistance(message.x()), ToDistance(message.y())}; }
Distance3 ToDistance3(const ProtocolFloat3& message) { return Distance3::FromMM(ToFloat3(message)); }

// An unknown value, which a newer catalogue may have added, reads as the first enumerator.
template <class Enum>
Enum ToEnum(int value, Enum last) {
  // The enumerators must run from 0 to last without gaps, and last must be the highest, or valid
  // values above it would be lost. If last is 4, then 4 is kept, while 5 and -1 both read as 0.
  return value >= 0 && value <= int(last) ? Enum(value) : Enum(0);
}

// The names must match exactly, including their case. Unlike ToEnum there is no fallback, so one
// unknown kind fails the object that the pin belongs to.
Punkt::PunktType ToPunktType(const std::string& name) {
  if (name == "Pin") return Punkt::PunktType::Pin;
  if (name == "Socket") return Punkt::PunktType::Socket;
  if (name == "SnappingPoint") return Punkt::PunktType::SnappingPoint;
  throw ArgumentError("There is no connection point of the kind \"" + name + "\".");
}

// Armature is the one kind that is accepted, so a pin whose type was left empty raises the error
// too.
Punkt::ConnectionType ToConnectionType(const std::string& name) {
  if (name == "Armature") return Punkt::ConnectionType::Armature;
  throw ArgumentError("There is no connection of the kind \"" + name + "\".");
}

Punkt ToPunkt(const webprotocol::SaniConnectionPin& pin) {
  return {.Location = ToFloat3(pin.location()),
          .OrtX = ToFloat3(pin.ortx()),
          .OrtZ = ToFloat3(pin.ortz()),
          .ConnectionPointType = ToPunktType(pin.connectionpointtype()),
          .ConnectionId = pin.connectionid(),
          .Type = ToConnectionType(pin.type())};
}

// Also serves to check a remainder against 0, as ToMesh does for its indices.
void RequireSize(std::size_t size, std::size_t expected) {
  if (size != expected) throw InvalidOperationError("Array sizes are not equal in geometry conversion!");
}

// Geometry is stricter than Finite: a single bad value refuses the mesh, where a point moved to 0
// would pull its triangles out of shape.
void RequireFinite(const RepeatedField<float>& values) {
  if (!std::ranges::all_of(values, [](float value) { return std::isfinite(value); }))
    throw FormatError("The catalogue's geometry holds a number that isn't finite.");
}

std::vector<Float3> ToVectors(const RepeatedField<float>& x, const RepeatedField<float>& y,
                              const RepeatedField<float>& z) {
  // The three lists are parallel: entry i of each makes up vector i. Equal lengths are checked
  // first, since the loop below counts by x alone. Three empty lists pass and give no vectors,
  // which is how ToMesh learns that there are no normals.
  RequireSize(y.size(), x.size());
  RequireSize(z.size(), x.size());
  for (const auto* values : {&x, &y, &z}) RequireFinite(*values);
  std::vector<Float3> vectors;
  vectors.reserve(x.size());
  for (int i = 0; i < x.size(); ++i) vectors.emplace_back(x[i], y[i], z[i]);
  return vectors;
}

// V is negated, since catalogues count a texture's rows in the opposite direction.
std::vector<Float2> ToTextureCoordinates(const RepeatedField<float>& x, const RepeatedField<float>& y) {
  RequireSize(y.size(), x.size());
  RequireFinite(x);
  RequireFinite(y);
  std::vector<Float2> coordinates;
  coordinates.reserve(x.size());
  // On a repeating texture, a V of 0.25 becomes -0.25 and so shows the row at 0.75.
  for (int i = 0; i < x.size(); ++i) coordinates.emplace_back(x[i], -y[i]);
  return coordinates;
}

// Checks the lists against one another before a mesh is made of them. Points and triangles are
// required to fit together, normals may be missing and are then calculated, and texture
// coordinates may be missing altogether.
TriangleMesh ToMesh(const webprotocol::SaniMaterialObject& message) {
  std::vector<Float3> points = ToVectors(message.coordx(), message.coordy(), message.coordz());
  std::vector<Float3> normals = ToVectors(message.normalx(), message.normaly(), message.normalz());
  std::vector<Float2> coordinates = ToTextureCoordinates(message.texcoordx(), message.texcoordy());
  std::vector<std::int32_t> indices(message.indices().begin(), message.indices().end());

  // Three indices make a triangle, so 7 of them leave a remainder of 1 and are refused.
  RequireSize(indices.size() % 3, 0);
  // This has to come before the normals are calculated, because that looks up points by these
  // indices. With 4 points, 0 to 3 are valid. The negative case is tested first, as the cast would
  // turn it into a huge number.
  for (const std::int32_t index : indices) {
    if (index < 0 || std::size_t(index) >= points.size())
      throw IndexOutOfRangeError("A triangle of the catalogue's geometry has a point that isn't there.");
  }
  if (normals.empty()) normals = TriangleMesh::CalculateNormals(points, indices);
  // There is one normal for each point, whether it was read or calculated.
  RequireSize(normals.size(), points.size());
  if (!coordinates.empty()) RequireSize(coordinates.size(), points.size());
  return TriangleMesh(std::move(points), std::move(normals), std::move(coordinates), std::move(indices));
}

// Walks the tree depth first and keeps the order of the children. A node of any type but GROUP is
// read as a leaf with one mesh and one material. An error in a leaf ends the whole conversion, so
// no partial tree is returned.
Ref<const IGeometry> ConvertToGeometry(const webprotocol::SaniGeometryGroup& node) {
  if (node.type() == webprotocol::SaniGeometryGroup::GROUP) {
    std::vector<Ref<const IGeometry>> children;
    for (const auto& child : node.children()) children.push_back(ConvertToGeometry(child));
    return New<GeometryGroup>(std::move(children));
  }
  const ProtocolMaterial& look = node.geometrydata().material();
  const Ref<Material> material = ProtobufHelper::ConvertToMaterial(look);
  // The catalogue's name for a mirror is swapped for the preset that the planner uses. The
  // comparison is exact, and ConvertToMaterial stores the preset untrimmed, so a name with a blank
  // around it is left alone.
  if (material->String["preset"] == "MIRROR")
    material->String.Set("preset", Settings::SanitaryMirrorMaterialPresetName);
  // The function passed in decides the kind of descriptor, so that the same code can serve
  // materials whose textures are found in another way.
  ProtobufHelper::AddTextureDescriptors(look, *material,
                                        [](const std::string& path) { return New<SaniTextureDescriptor>(path); });
  return New<MaterialObject>(ToMesh(node.geometrydata()), material);
}

Area ToArea(const std::string& path) {
  const std::optional<IndexedShape> shape = IndexedShape::TryParseFromString(path);
  // A path that can't be parsed gives an empty area instead of an error.
  return shape ? shape->GetArea() : Area();
}

std::vector<Magnet> ToMagnets(const RepeatedPtrField<webprotocol::TileModuleMagnet>& messages) {
  std::vector<Magnet> magnets;
  // Tile ids become decimal text here, in the module's elements and in the tile's metadata alike,
  // for example 42 becomes "42". The three must keep the same form, or ids that belong together
  // would no longer compare as equal.
  for (const auto& magnet : messages) magnets.push_back({ToFloat2(magnet.position()), std::to_string(magnet.tileid())});
  return magnets;
}

// Picks the text of one language at the time of the call. The result is a plain string, so an item
// made from it doesn't follow a later change of language.
std::string NameOf(const ProtocolStringContainer& name) { return FromProtocolContainer(name).ToLocalizedString(); }

// Reads the metadata that tiles, objects and materials have in common.
template <class Message>
void ReadDescription(const Message& message, IPreviewableMetadata& metadata) {
  // Works for each message type that has these four fields under the same names; one that lacks a
  // field doesn't compile.
  metadata.Name = FromProtocolContainer(message.name());
  metadata.Description = FromProtocolContainer(message.description());
  metadata.OrderNumber = message.ordernumber();
  metadata.ManufacturerName = message.brand();
}

Ref<const Tile::TileMetadata> ToMetadata(const webprotocol::TileMetadata& message) {
  const auto metadata = New<Tile::TileMetadata>();
  ReadDescription(message, *metadata);
  metadata->SeriesName = FromProtocolContainer(message.series());
  metadata->ObjectID = std::to_string(message.objectid());
  metadata->BrandID = std::to_string(message.brandid());
  metadata->SeriesID = std::to_string(message.seriesid());
  // The cap keeps a catalogue from asking for more variants than the planner allows.
  metadata->TileVariantsCount = std::min<int>(message.variationcount(), InputLimits::MostTileVariants);
  metadata->TileType = FromProtocolContainer(message.tiletype());
  metadata->Price = message.price();
  metadata->PriceUnit = ToEnum(message.priceunit(), PriceUnits::LinFoot);
  metadata->FormatWidth = Finite(message.formatwidth());
  metadata->FormatHeight = Finite(message.formatheight());
  // Made from the cleaned numbers above, so it can't disagree with them or show a NaN. A width of
  // 30 and a height of 60 give "30x60".
  metadata->FormatFull = NumberText::General(metadata->FormatWidth) + "x" + NumberText::General(metadata->FormatHeight);
  metadata->ColorName = FromProtocolContainer(message.color());
  metadata->MaterialName = FromProtocolContainer(message.material());
  metadata->UsageArea = FromProtocolContainer(message.usagearea());
  metadata->Destination = FromProtocolContainer(message.destination());
  metadata->Style = FromProtocolContainer(message.style());
  metadata->Surface = FromProtocolContainer(message.surface());
  return metadata;
}

Ref<const RoomObjectData::SaniMetadata> ToMetadata(const webprotocol::SaniMetadata& message) {
  const auto metadata = New<RoomObjectData::SaniMetadata>();
  ReadDescription(message, *metadata);
  metadata->SeriesName = FromProtocolContainer(message.series());
  metadata->ObjectID = std::to_string(message.objectid());
  metadata->GlobalObjectID = message.globalid();
  metadata->BrandID = message.brandid();
  metadata->SeriesID = std::to_string(message.seriesid());
  metadata->TypeDescription = FromProtocolContainer(message.typedescription());
  metadata->Price = message.price();
  metadata->Subcategory = FromProtocolContainer(message.subcategory());
  return metadata;
}

Ref<const SurfaceMaterial::MaterialMetadata> ToMetadata(const webprotocol::MaterialMetadata& message) {
  const auto metadata = New<SurfaceMaterial::MaterialMetadata>();
  ReadDescription(message, *metadata);
  metadata->MaterialID = message.objectid();
  metadata->BrandID = message.brandid();
  // Protobuf adds the underscore to the getter because typeid is a keyword of C++.
  metadata->TypeID = message.typeid_();
  return metadata;
}

}  // namespace

// Keeps one text for each language, in the order in which the languages first appear. If a key
// comes again, the later text wins but stays in the first one's place: en "A", de "B", en "C"
// gives en "C", de "B".
MultilingualStringContainer FromProtocolContainer(const ProtocolStringContainer& texts) {
  MultilingualStringContainer container;
  for (const auto& entry : texts.strings()) {
    const auto old = std::ranges::find(container.Data, entry.key(), [](const auto& text) { return text.first; });
    if (old == container.Data.end()) {
      container.Data.emplace_back(entry.key(), entry.value());
    } else {
      old->second = entry.value();
    }
  }
  return container;
}

// Wraps a plain text as a container whose single entry has the key DefaultLanguage, so
// FromProtocolContainer reads it back as that language alone.
ProtocolStringContainer ProtocolStringContainerBuilder::CreateWithEnglish(const std::string& text) {
  ProtocolStringContainer texts;
  auto& entry = *texts.add_strings();
  entry.set_key(std::string(DefaultLanguage));
  entry.set_value(text);
  return texts;
}

namespace ProtobufHelper {

// Colour, specular, reflectivity, glossiness and the metal flag are set in every case. Preset,
// transparency and emissivity are set only if the message has something to say, so code that reads
// the material must expect them to be absent.
Ref<Material> ConvertToMaterial(const ProtocolMaterial& message) {
  const auto material = New<Material>();
  material->Color.Set("diffuse", ProtobufExtensions::ToColor(message.diffusecolor()));
  material->Float.Set("specular", Finite(message.specular()));
  // Trim serves the test alone: a preset of blanks counts as none, but a real one is stored as it
  // came.
  if (!Trim(message.preset()).empty()) material->String.Set("preset", message.preset());
  material->Float.Set("reflectivity", Finite(message.reflectivity()));
  material->Float.Set("glossiness", Finite(message.glossiness()));
  // NaN fails this comparison and leaves the value unset, while infinity passes it and is stored
  // as 0 by Finite. The same holds for the emissivity below.
  if (message.transparency() > 0) material->Float.Set("transparency", Finite(message.transparency()));
  if (message.emissivity() > 0) material->Float.Set("emissivity", Finite(message.emissivity()));
  material->Boolean.Set("is-metal", message.ismetal());
  return material;
}

void AddTextureDescriptors(const ProtocolMaterial& message, Material& material, const CreateDescriptor& create) {
  // The pairs refer to the strings inside the message and don't copy them, so the table must not
  // outlive it.
  const std::pair<const char*, const std::string&> maps[] = {
      {"diffuse", message.diffusemap()},   {"displacement", message.displacementmap()},
      {"glossy", message.glossinessmap()}, {"bump", message.bumpmap()},
      {"normal", message.normalmap()},     {"reflection", message.reflectionmap()}};
  // A blank path means that the material has no such map. The slot then stays empty, and create
  // isn't called for it.
  for (const auto& [slot, path] : maps)
    if (!Trim(path).empty()) material.Texture.Set(slot, create(path));
}

// Decodes a handle's whole object message, but keeps just its geometry, centred and scaled by
// ToGeometry, and one connection point.
HandleGeometry ReadHandleGeometry(std::span<const std::uint8_t> message, float scale) {
  const auto handle = ParseMessage<webprotocol::FullSaniObjectData>(message);
  HandleGeometry geometry;
  geometry.Geometry = ProtobufExtensions::ToGeometry(handle.sanigeometrydata(), scale);
  const auto& pins = handle.saniobjectdata().pins();
  // The first pin counts and further ones are ignored. Without pins, Pin keeps its initial value.
  if (!pins.empty()) geometry.Pin = ToPunkt(pins[0]);
  return geometry;
}

// Copies the pattern's elements in their order, each with its magnets, and then the two vectors
// and flags that apply to the module as a whole.
Ref<const TileModule> ConvertToTileModule(const webprotocol::TileModuleData& message) {
  const auto module = New<TileModule>();
  for (const auto& element : message.elements()) {
    // The element is filled in place. The reference is used only within this pass, before the next
    // emplace_back could move the elements.
    ModuleElement& tile = module->Elements.emplace_back();
    tile.TileID = std::to_string(element.tileid());
    tile.Position = ToFloat2(element.position());
    tile.Angle = Angle::FromDegrees(float(element.angle()));
    tile.ParentMagnets = ToMagnets(element.parentmagnets());
    tile.ChildMagnets = ToMagnets(element.childmagnets());
  }
  module->Vector1 = ToFloat2(message.vector1());
  module->Vector2 = ToFloat2(message.vector2());
  module->IsStripe = message.isstripe();
  module->AutoVectors = message.autovectors();
  module->IsRectified = message.isrectified();
  module->JointSize = Finite(message.jointsize());
  return module;
}

}  // namespace ProtobufHelper

namespace ProtobufExtensions {

Ref<const IGeometry> ToGeometry(const webprotocol::SaniGeometryGroup& message, float scale) {
  const Ref<const IGeometry> geometry = ConvertToGeometry(message);
  // The box is measured on the unscaled geometry, so the offset is in the catalogue's own units.
  // The order of the two factors below therefore matters: unless the scale is 1 or the centre lies
  // at the origin, swapping them would shift the result.
  const Float3 centre = GeometryExtensions::GetBoundingBox(*geometry).GetCenter();
  return GeometryExtensions::Transform(*geometry,
                                       Float4x4::Translation(-centre) * Float4x4::Scaling(scale, scale, scale));
}

Float2 ToFloat2(const ProtocolFloat2& message) { return {Finite(message.x()), Finite(message.y())}; }

Float3 ToFloat3(const ProtocolFloat3& message) {
  return {Finite(message.x()), Finite(message.y()), Finite(message.z())};
}

Float4 ToFloat4(const ProtocolFloat4& message) {
  return {Finite(message.x()), Finite(message.y()), Finite(message.z()), Finite(message.w())};
}

std::vector<Float2> ToFloat2Array(const RepeatedPtrField<ProtocolFloat2>& messages) {
  return SelectArray(messages, &ToFloat2);
}

std::vector<Float3> ToFloat3Array(const RepeatedPtrField<ProtocolFloat3>& messages) {
  return SelectArray(messages, &ToFloat3);
}

Float4 ToColor(const ProtocolFloat4& message) {
  const Float4 color = ToFloat4(message);
  // Catalogues give the channels, alpha included, from 0 to 255, and the planner wants 0 to 1: 51
  // becomes 0.2. Nothing is clamped, so 510 would become 2.
  return {color.X / 255, color.Y / 255, color.Z / 255, color.W / 255};
}

std::vector<Punkt> ToPunkts(const RepeatedPtrField<webprotocol::SaniConnectionPin>& pins) {
  return SelectArray(pins, &ToPunkt);
}

Ref<RoomObjectInfo> ToICatalogItem(const webprotocol::SaniObjectData& message) {
  const auto data = New<RoomObjectData>();
  data->Metadata = ToMetadata(message.metadata());
  data->Dimensions = ToDistance3(message.dimensions());
  data->MountingHeight = ToDistance(message.mountingheight());
  // Kept as a plain number, unlike the mounting height above, which is a distance.
  data->MountingPivotLocation = Finite(message.pivotlocation());
  data->DimensioningType = ToEnum(message.dimensioningtype(), DimensioningType::Lines);
  // Each pin gets an object of its own, since the list from ToPunkts is gone after the loop. A pin
  // of an unknown kind throws here and the object isn't made.
  for (const Punkt& pin : ToPunkts(message.pins())) data->Punkts.push_back(New<Punkt>(pin));
  data->AutoAddSanitaryMural = message.autoaddsanitarymural();
  return New<RoomObjectInfo>(data);
}

Ref<TileInfo> ToICatalogItem(const webprotocol::TileObjectData& message) {
  // The flag decides, not whether the message holds a module. A tile without one gets a null
  // module, which users of TileInfo must expect.
  const Ref<const TileModule> module =
      message.hastilemodule() ? ProtobufHelper::ConvertToTileModule(message.tilemodule()) : nullptr;
  // The inner and the outer joint have the same type, so the compiler wouldn't notice if they were
  // swapped.
  return New<TileInfo>(ToMetadata(message.metadata()), ToDistance3(message.dimensions()),
                       ToDistance(message.innerjointsize()), ToDistance(message.outerjointsize()), module);
}

Ref<SurfaceMaterialInfo> ToICatalogItem(const webprotocol::MaterialData& message) {
  return New<SurfaceMaterialInfo>(
      New<SurfaceMaterial>(SurfaceMaterial{ToDistance2(message.texturesize()), ToMetadata(message.metadata())}));
}

SaniMuralingData ToMuralingData(const webprotocol::SaniMuralingData& message) {
  // The outer path and the cutout are parsed independently, so one of them can be empty while the
  // other is not.
  return {.MuralHeight = ToDistance(message.sanitarymuralheight()),
          .SanitaryMuralOuterArea = ToArea(message.sanitarymuralouterpath()),
          .SanitaryMuralInnerCutoutArea = ToArea(message.sanitarymuralinnercutoutpath())};
}

Ref<SidebrowserManufacturerItem> ToSidebrowserManufacturerItem(const webprotocol::VendorData& message) {
  // The getter is called default_ because default is a keyword of C++.
  return New<SidebrowserManufacturerItem>(message.id(), NameOf(message.name()), message.default_());
}

Ref<SidebrowserSeriesItem> ToSidebrowserSeriesItem(const webprotocol::SeriesData& message) {
  return New<SidebrowserSeriesItem>(message.id(), NameOf(message.name()), message.default_());
}

// Manufacturers, categories and the manufacturers within a category all arrive as VendorData. The
// message doesn't tell which it is, so the caller must choose the converter that suits the list it
// has read.
Ref<SidebrowserCategoryItem> ToCategoryItem(const webprotocol::VendorData& message) {
  return New<SidebrowserCategoryItem>(message.id(), NameOf(message.name()), message.default_());
}

Ref<SidebrowserCategoryManufacturerItem> ToCategoryManufacturerItem(const webprotocol::VendorData& message) {
  return New<SidebrowserCategoryManufacturerItem>(message.id(), NameOf(message.name()), message.default_());
}

}  // namespace ProtobufExtensions
}  // namespace tessor
