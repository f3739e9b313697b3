/*
 * Packs each maker's materials into a container with its vendor entry, one collection per category
 * and, for each material, its data and preview. PackMaterials lets AddMaterial fill a message of
 * the collection and add the material's files to the container along the way. At the end it writes
 * the list of makers and, from a source file of its own, the list of categories.
 */
#include <google/protobuf/wrappers.pb.h>

#include "Container.h"
#include "Packers.h"
#include "Source.h"
#include "Surfaces.h"
#include "catalogue/protocol/MaterialProtocol.pb.h"
#include "catalogue/protocol/ProtocolMaterial.pb.h"
#include "catalogue/protocol/VendorCollection.pb.h"

namespace tessor {
namespace {

void AddMaterial(Container& container, const Source& maker, const Source& source, webprotocol::MaterialData& message) {
  const std::string id = source.Text("id");
  auto& metadata = *message.mutable_metadata();
  metadata.set_brandid(maker.Text("id"));
  metadata.set_objectid(id);
  metadata.set_globalid(maker.Text("id") + "-" + id);
  Set(metadata.mutable_name(), source.Names("name"));
  metadata.set_brand(maker.Text("name"));
  // Calling the mutable accessor is enough to make the description present in the message, though
  // it holds no text.
  metadata.mutable_description();
  metadata.set_ordernumber(maker.Text("orders") + "-" + id);

  const Surface surface = Surface::Read(source);
  ProtocolMaterial material;
  Set(material.mutable_diffusecolor(), surface.MeanColour());
  material.set_glossiness(maker.Number("gloss"));
  // Without "mm" the material gets no texture, but this size still goes into the message and sets
  // the area that the preview shows.
  Float2 size(1000, 1000);
  if (source.Has("mm")) {
    size = Float2::Make(source.Numbers("mm"));
    // Textures are cached by file name alone, so the name includes the maker's id.
    const std::string texture = maker.Text("id") + "-" + id;
    material.set_diffusemap(texture + ".png");
    container.AddTexture("binary_data/Textures/" + texture + ".bdata", [=] { return surface.Draw(size, 512); });
  }
  message.mutable_texturesize()->set_x(size.X);
  message.mutable_texturesize()->set_y(size.Y);
  container.Add("data/" + id + ".bdata", material);
  // The preview is drawn at 256 and then brought to 128 by 128, even if the material's size is not
  // square.
  container.AddPicture("binary_data/Previews/" + id + ".png",
                       [=] { return surface.Draw(size, 256)->Resized(128, 128); });
}

// A maker is listed under one category. Its materials of other categories are found under all brands.
webprotocol::VendorData MakeVendor(const Source& maker) {
  // AddVendor can only append to a collection, so a temporary one holds the entry until it is
  // copied out and given its category.
  webprotocol::VendorCollection vendors;
  AddVendor(vendors, maker);
  google::protobuf::StringValue category;
  category.set_value(maker.Text("category"));
  webprotocol::VendorData vendor = vendors.vendors(0);
  vendor.mutable_additionaldata()->PackFrom(category);
  return vendor;
}

}  // namespace

void PackMaterials(const Job& job) {
  webprotocol::VendorCollection vendors;
  for (const Source& maker : job.ReadFolder("materials")) {
    Container container;
    container.Add("vendor.bdata", MakeVendor(maker));
    for (const Source& category : maker.List("categories")) {
      webprotocol::MaterialObjectCollection materials;
      for (const Source& material : category.List("materials"))
        AddMaterial(container, maker, material, *materials.add_objects());
      container.Add("categories/" + category.Text("id") + ".bdata", materials);
    }
    container.Write(job, "Material/" + maker.Text("id") + ".qpx");
    AddVendor(vendors, maker);
    maker.RequireAllRead();
  }
  job.Write("material_vendors.data", vendors);

  const Source list = Source::Read(job.Sources / "categories.json");
  webprotocol::VendorCollection categories;
  // Categories are stored as vendors, so each needs the keys that AddVendor reads: "id", "name"
  // and "default".
  for (const Source& category : list.List("categories")) AddVendor(categories, category);
  list.RequireAllRead();
  job.Write("Material/categories.data", categories);
}

}  // namespace tessor
