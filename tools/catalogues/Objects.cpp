/*
 * Packs each maker's objects into a container with a series list, one collection per series and,
 * for each object, its geometry, two previews and perhaps a casing. An ObjectPacker does all this
 * in its constructor, and PackObjects then writes the container it holds. AddObject builds the
 * model once and derives the dimensions, connection points, geometry and pictures from it, so they
 * fit together. The textures of the looks are shared by a maker's objects.
 */
#include <set>

#include "Container.h"
#include "Models.h"
#include "Packers.h"
#include "Source.h"
#include "catalogue/protocol/SaniProtocol.pb.h"
#include "catalogue/protocol/VendorCollection.pb.h"
#include "model/products/IndexedShape.h"

namespace tessor {
namespace {

// The casing of an object that stands at a wall: a mural around its three free sides. Outlines are in mm from the
// object's centre.
webprotocol::SaniMuralingData MakeCasing(Float2 size, const Source& casing) {
  const float thickness = casing.Number("thickness");
  // For a size of 800 by 500 and a thickness of 20, the inner area starts at (-400, -250) and the
  // outer one at (-420, -250) with 840 by 520. Both start at the same y, so the casing has no
  // thickness on that side, which is the wall's.
  const Float2 corner = -size / 2;
  const Area inner(corner.X, corner.Y, size.X, size.Y);
  const Area outer(corner.X - thickness, corner.Y, size.X + 2 * thickness, size.Y + thickness);
  webprotocol::SaniMuralingData message;
  message.set_sanitarymuralouterpath(IndexedShape::FromShape(outer).ToString());
  message.set_sanitarymuralinnercutoutpath(IndexedShape::FromShape(inner).ToString());
  message.set_sanitarymuralheight(casing.Number("height"));
  return message;
}

class ObjectPacker {
 public:
  // The maker and the looks are kept by reference, so both must outlive the packer.
  ObjectPacker(const Source& maker, const Looks& looks) : _maker(maker), _id(maker.Text("id")), _looks(looks) {
    AddSeriesList(_container, maker);
    for (const Source& series : maker.List("series")) {
      webprotocol::SaniObjectsCollection objects;
      for (const Source& item : series.List("items")) AddObject(series, item, *objects.add_objects());
      _container.Add("series/" + series.Text("id") + ".bdata", objects);
    }
  }

  Container& Packed() { return _container; }

 private:
  void AddObject(const Source& series, const Source& item, webprotocol::SaniObjectData& message) {
    const std::string id = item.Text("id");
    const std::vector<Solid> model = ReadModel(item, _looks);
    const BoundingBoxN<Float3> bounds = BoundsOf(model);

    auto& metadata = *message.mutable_metadata();
    metadata.set_brandid(_id);
    metadata.set_seriesid(std::uint32_t(series.Number("id")));
    metadata.set_objectid(std::uint32_t(item.Number("id")));
    metadata.set_globalid(_id + "-" + id);
    Set(metadata.mutable_name(), item.Names("name"));
    metadata.set_brand(_maker.Text("name"));
    // The side browser shows the description behind the name, where there is room for a word or two.
    Set(metadata.mutable_description(), item.Names("description"));
    metadata.set_ordernumber(_maker.Text("orders") + "-" + id);
    Set(metadata.mutable_series(), series.Names("name"));
    Set(metadata.mutable_typedescription(), item.Names("group"));
    metadata.set_price(item.Text("price"));
    Set(metadata.mutable_subcategory(), item.Names("group"));

    // The dimensions must be the bounds of the geometry, or the planner would draw the object stretched.
    Set(message.mutable_dimensions(), bounds.GetDimensions());
    if (item.Has("mount")) {
      const Source mount = item.Child("mount");
      message.set_mountingheight(mount.Number("height"));
      // The pivot is a fraction of the object's height, counted from its bottom. With bounds from
      // 0 to 200 and "at" 150 it is 0.75. The bounds must have a height above zero.
      message.set_pivotlocation((mount.Number("at") - bounds.Minimum.Z) / bounds.GetDimensions().Z);
    }
    AddConnections(message, item, bounds.Minimum);

    _container.Add("data/" + id + ".bdata", ToMessage(model, _id));
    // The closure copies the model, because the drawing may still run when this method has
    // returned.
    _container.AddPicture("binary_data/Previews/" + id + ".png", [=] { return Camera::TakePreview(model, 128); });
    _container.AddPicture("binary_data/Top/" + id + ".png", [=] { return Camera::TakeTopView(model, 256); });
    for (const Solid& solid : model) AddTexture(solid.Look);
    if (item.Has("casing"))
      _container.Add("data/muraling/" + id + ".bdata", MakeCasing(bounds.GetDimensions().XY(), item.Child("casing")));
  }

  void AddTexture(const Look& look) {
    // insert reports false for a name already in the set, so a look shared by several objects is
    // added once per maker.
    if (!look.Picture || !_textures.insert(look.Name).second) return;
    _container.AddTexture("binary_data/Textures/" + TextureFile(_id, look),
                          [picture = look.Picture] { return picture; });
  }

  const Source& _maker;
  const std::string _id;
  const Looks& _looks;
  std::set<std::string> _textures;
  Container _container;
};

}  // namespace

void PackObjects(const Job& job, const Looks& looks) {
  webprotocol::VendorCollection vendors;
  for (const Source& maker : job.ReadFolder("objects")) {
    AddVendor(vendors, maker);
    // The packer is a temporary that lives until the end of this statement, so its container has
    // to be written within it.
    ObjectPacker(maker, looks).Packed().Write(job, "Sani/" + maker.Text("id") + ".qpx");
    maker.RequireAllRead();
  }
  job.Write("sani_vendors.data", vendors);
}

}  // namespace tessor
