/*
 * Builds catalogue messages field by field and checks what ProtobufExtensions and ProtobufHelper
 * turn them into: geometry, materials, tiles, room objects and texts. The geometry tests start
 * from Triangle, a well-formed mesh that they nest, move or damage. Fields left unset matter as
 * much as those that are set, since several checks are about what an absent value becomes. Each
 * test builds its own messages, so their order doesn't matter.
 */
#include "catalogue/protocol/ProtobufExtensions.h"

#include <gtest/gtest.h>

#include <limits>

#include "catalogue/protocol/Message.h"
#include "catalogue/protocol/SaniProtocol.pb.h"
#include "catalogue/protocol/TileProtocol.pb.h"
#include "model/settings/Settings.h"
#include "model/tiling/TileModule.h"

namespace tessor {
namespace {

using webprotocol::SaniGeometryGroup;

// Appends without looking for the key, so a language can be added twice.
void AddText(ProtocolStringContainer& texts, const char* language, const char* text) {
  auto& entry = *texts.add_strings();
  entry.set_key(language);
  entry.set_value(text);
}

// A triangle through two opposite corners of the box from 0 to the size.
SaniGeometryGroup Triangle(Float3 size) {
  SaniGeometryGroup leaf;
  leaf.set_type(SaniGeometryGroup::GEOMETRY);
  auto& mesh = *leaf.mutable_geometrydata();
  const Float3 points[] = {{0, 0, 0}, {size.X, 0, 0}, size};
  for (const Float3& point : points) {
    mesh.add_coordx(point.X);
    mesh.add_coordy(point.Y);
    mesh.add_coordz(point.Z);
    // The count before the call is the new index, which gives 0, 1, 2 and so one triangle.
    mesh.add_indices(mesh.indices_size());
    mesh.add_texcoordx(0.25f);
    mesh.add_texcoordy(0.75f);
  }
  return leaf;
}

TEST(ProtobufExtensions, GeometryIsCentredAndScaled) {
  SaniGeometryGroup root;
  *root.add_children() = Triangle({600, 400, 800});
  *root.add_children()->add_children() = Triangle({60, 40, 80});
  // The box of 600 x 400 x 800 is halved to 300 x 200 x 400 and centred on the origin. The small
  // triangle lies inside the large one's box and doesn't change it; being one level deeper, it
  // shows that nested groups are walked too.
  const Ref<const IGeometry> geometry = ProtobufExtensions::ToGeometry(root, 0.5f);
  const auto box = GeometryExtensions::GetBoundingBox(*geometry);
  EXPECT_EQ(box.Minimum, Float3(-150, -100, -200));
  EXPECT_EQ(box.Maximum, Float3(150, 100, 200));

  const auto objects = GeometryExtensions::GetObjects(*geometry);
  ASSERT_EQ(objects.size(), 2u);
  // The second texture coordinate changes its sign: 0.75 becomes -0.75.
  EXPECT_EQ(objects[0]->Mesh.TextureCoordinates[0], Float2(0.25f, -0.75f));
  EXPECT_EQ(objects[0]->Mesh.Normals.size(), 3u);  // computed, since the catalogue gave none
}

TEST(ProtobufExtensions, AMeshWithoutPointsDoesNotMoveTheCentre) {
  SaniGeometryGroup root;
  SaniGeometryGroup& leaf = *root.add_children() = Triangle({600, 400, 800});
  // x now runs from 1000 to 1600 around 1300, so the maximum is 1600 - 1300 = 300. If the empty
  // mesh counted as a point at the origin, x would run from 0 and the maximum would be 800.
  for (float& x : *leaf.mutable_geometrydata()->mutable_coordx()) x += 1000;
  root.add_children()->set_type(SaniGeometryGroup::GEOMETRY);
  EXPECT_EQ(GeometryExtensions::GetBoundingBox(*ProtobufExtensions::ToGeometry(root, 1)).Maximum,
            Float3(300, 200, 400));
}

// A bad number in an object's measures costs only that number, and the object can still be read.
// In a mesh, NaN raises an error instead, as the next test shows.
TEST(ProtobufExtensions, NumbersThatAreNotFiniteReadAsZero) {
  webprotocol::SaniObjectData message;
  message.mutable_dimensions()->set_x(600);
  message.mutable_dimensions()->set_y(std::numeric_limits<float>::quiet_NaN());
  message.set_mountingheight(std::numeric_limits<float>::infinity());
  const Ref<RoomObjectInfo> basin = ProtobufExtensions::ToICatalogItem(message);
  EXPECT_EQ(basin->Data->Dimensions.ToMM(), Float3(600, 0, 0));
  EXPECT_EQ(basin->Data->MountingHeight.ToMM(), 0);
}

TEST(ProtobufExtensions, MalformedMeshesRaiseAnError) {
  using Mesh = webprotocol::SaniMaterialObject;
  // Each fault is applied to a fresh triangle with three points and the indices 0, 1, 2, so
  // nothing else is wrong with the mesh. For three points, one normal is too few and four texture
  // coordinates are too many; a fourth index begins a triangle it can't finish; index 3 is one
  // past the last point.
  const std::pair<const char*, void (*)(Mesh&)> faults[] = {
      {"a coordinate too few", [](Mesh& mesh) { mesh.mutable_coordz()->RemoveLast(); }},
      {"too few normals", [](Mesh& mesh) { mesh.add_normalx(1), mesh.add_normaly(0), mesh.add_normalz(0); }},
      {"too many texture coordinates", [](Mesh& mesh) { mesh.add_texcoordx(1), mesh.add_texcoordy(1); }},
      {"half a triangle", [](Mesh& mesh) { mesh.add_indices(0); }},
      {"a point that isn't there", [](Mesh& mesh) { mesh.set_indices(1, 3); }},
      {"a negative point", [](Mesh& mesh) { mesh.set_indices(1, -1); }},
      {"no number", [](Mesh& mesh) { mesh.set_coordx(1, std::numeric_limits<float>::quiet_NaN()); }}};
  for (const auto& [fault, damage] : faults) {
    SaniGeometryGroup leaf = Triangle({1, 1, 1});
    damage(*leaf.mutable_geometrydata());
    EXPECT_THROW(ProtobufExtensions::ToGeometry(leaf, 1), Error) << fault;
  }
  EXPECT_NO_THROW(ProtobufExtensions::ToGeometry(SaniGeometryGroup(), 1));  // nothing to see, nothing to centre
}

TEST(ProtobufExtensions, MaterialsHaveOnlyWhatTheCatalogueSays) {
  ProtocolMaterial message;
  message.mutable_diffusecolor()->set_x(255);
  message.mutable_diffusecolor()->set_y(51);
  message.set_preset("  ");
  message.set_emissivity(2);
  message.set_bumpmap("brand\\rough.png");
  const Ref<Material> material = ProtobufHelper::ConvertToMaterial(message);
  ProtobufHelper::AddTextureDescriptors(message, *material,
                                        [](const std::string& path) { return New<SaniTextureDescriptor>(path); });
  // Colours go from 0..255 to 0..1, so 51 becomes 51 / 255 = 0.2, and the unset parts stay 0. A
  // blank preset counts as none, and a transparency that was never set leaves no entry at all.
  EXPECT_EQ(material->Color["diffuse"], Float4(1, 0.2f, 0, 0));
  EXPECT_FALSE(material->String.HasValue("preset"));
  EXPECT_FALSE(material->Float.HasValue("transparency"));
  EXPECT_EQ(material->Float["emissivity"], 2);
  ASSERT_EQ(material->Texture.GetAllItems().size(), 1u);
  EXPECT_TRUE(SameTexture(material->Texture["bump"], New<SaniTextureDescriptor>("brand\\rough.png")));

  SaniGeometryGroup mirror = Triangle({1, 1, 1});
  mirror.mutable_geometrydata()->mutable_material()->set_preset("MIRROR");
  const auto objects = GeometryExtensions::GetObjects(*ProtobufExtensions::ToGeometry(mirror, 1));
  EXPECT_EQ(objects.at(0)->Material->String["preset"], Settings::SanitaryMirrorMaterialPresetName);
}

TEST(ProtobufExtensions, TilesKnowTheirFormatAndModule) {
  webprotocol::TileObjectData message;
  message.mutable_metadata()->set_objectid(42);
  message.mutable_metadata()->set_ordernumber("A1");
  message.mutable_metadata()->set_formatwidth(30);
  message.mutable_metadata()->set_formatheight(59.5);
  message.mutable_metadata()->set_priceunit(99);
  message.mutable_dimensions()->set_x(298);
  // The module is filled in before its flag is set, so the first conversion shows that the flag
  // decides and elements alone don't count.
  auto& element = *message.mutable_tilemodule()->add_elements();
  element.set_tileid(7);
  element.set_angle(90);
  element.add_childmagnets()->set_tileid(8);

  const Ref<TileInfo> simple = ProtobufExtensions::ToICatalogItem(message);
  EXPECT_EQ(simple->Id(), "42");
  // The name joins the order number and the format, while TileSize below comes from the dimensions
  // in millimetres.
  EXPECT_EQ(simple->DisplayName(), "A1 (30x59.5)");
  EXPECT_EQ(simple->Metadata->PriceUnit, PriceUnits::Undefined);
  EXPECT_EQ(simple->TileSize.X, Distance::FromMM(298));
  EXPECT_FALSE(simple->TileModule);

  message.set_hastilemodule(true);
  const Ref<TileInfo> modular = ProtobufExtensions::ToICatalogItem(message);
  ASSERT_EQ(modular->TileModule->Elements.size(), 1u);
  const ModuleElement& tile = modular->TileModule->Elements[0];
  EXPECT_EQ(tile.TileID, "7");
  EXPECT_FLOAT_EQ(tile.Angle.ToDegrees(), 90);
  EXPECT_EQ(tile.ChildMagnets.at(0).TileID, "8");
}

TEST(ProtobufExtensions, RoomObjectsBringTheirPins) {
  webprotocol::SaniObjectData message;
  AddText(*message.mutable_metadata()->mutable_name(), "English", "Basin");
  message.set_dimensioningtype(1);
  auto& pin = *message.add_pins();
  pin.set_connectionpointtype("Socket");
  pin.set_type("Armature");
  pin.mutable_location()->set_z(850);
  const Ref<RoomObjectInfo> basin = ProtobufExtensions::ToICatalogItem(message);
  EXPECT_EQ(basin->DisplayName(), "Basin");
  EXPECT_EQ(basin->Data->DimensioningType, DimensioningType::TopCenter);
  ASSERT_EQ(basin->Data->Punkts.size(), 1u);
  EXPECT_EQ(basin->Data->Punkts[0]->ConnectionPointType, Punkt::PunktType::Socket);
  EXPECT_EQ(basin->Data->Punkts[0]->Location, Float3(0, 0, 850));

  webprotocol::FullSaniObjectData handle;
  *handle.mutable_sanigeometrydata() = Triangle({10, 10, 10});
  // Without object data the handle has geometry but no pin; with it, the pin comes from the
  // object's own list.
  EXPECT_FALSE(ProtobufHelper::ReadHandleGeometry(EncodeMessage(handle), 1).Pin);
  *handle.mutable_saniobjectdata() = message;
  EXPECT_EQ(ProtobufHelper::ReadHandleGeometry(EncodeMessage(handle), 1).Pin.value().Location, Float3(0, 0, 850));

  // The handle got a copy, so this changes the message only. An unknown pin type is an error,
  // unlike the unknown price unit of a tile, which reads as Undefined.
  pin.set_type("Rope");
  EXPECT_THROW(ProtobufExtensions::ToICatalogItem(message), ArgumentError);
}

TEST(ProtobufExtensions, ALanguageThatComesTwiceKeepsItsPlace) {
  ProtocolStringContainer message;
  AddText(message, "German", "Fliese");
  AddText(message, "French", "Carreau");
  AddText(message, "German", "Kachel");
  // The later German text replaces the earlier one in place, so German stays ahead of French.
  const std::vector<std::pair<std::string, std::string>> expected = {{"German", "Kachel"}, {"French", "Carreau"}};
  EXPECT_EQ(FromProtocolContainer(message).Data, expected);
}

}  // namespace
}  // namespace tessor
