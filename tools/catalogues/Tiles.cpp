/*
 * Packs each maker's tile catalogue into a container of its own and lists the makers in one shared
 * vendor file. PackTiles walks the sources; for each, a TilePacker first reads the palette, then
 * goes through the series and their tiles. Each tile becomes a message in its series' collection,
 * plus a material collection, textures and a preview, all gathered in the packer's container.
 * Pictures are handed over as functions that draw them, not as finished images.
 */
#include <algorithm>
#include <cmath>
#include <map>
#include <optional>

#include "Bonds.h"
#include "Container.h"
#include "Packers.h"
#include "Source.h"
#include "Surfaces.h"
#include "catalogue/protocol/TileProtocol.pb.h"
#include "catalogue/protocol/VendorCollection.pb.h"
#include "model/products/Tile.h"
#include "utility/Errors.h"

namespace tessor {
namespace {

constexpr int TextureSide = 512, PreviewSide = 128;

struct NamedColour {
  MultilingualStringContainer Name;
  std::vector<Float3> Colours;
};

// Surface::Read parses the colour entry, but only its colours are kept: the kind comes from the
// series. If an id occurs twice, the later entry replaces the earlier one.
std::map<std::string, NamedColour> ReadPalette(const Source& maker) {
  std::map<std::string, NamedColour> palette;
  for (const Source& colour : maker.List("colours"))
    palette[colour.Text("id")] = {colour.Names("name"), Surface::Read(colour).Colours};
  return palette;
}

// Draws a tile's preview: the whole tile in the middle of a transparent square.
Ref<engine::Texture> DrawPreview(const Surface& surface, Float2 size) {
  // Drawn at twice the preview's side and then shrunk, which smooths fine detail.
  const Ref<engine::Texture> tile = surface.Draw(size, 2 * PreviewSide);
  // The longer side fills the preview. A tile of 300 x 200 mm gives 128 x 85 pixels, starting at
  // column 0 and row 21. The lower limit of 1 keeps a very narrow tile from rounding to an empty
  // picture.
  const float scale = PreviewSide / std::max(size.X, size.Y);
  const int width = std::max(1, int(std::lround(size.X * scale))),
            height = std::max(1, int(std::lround(size.Y * scale)));
  const auto small = tile->Resized(width, height);
  const auto preview = New<engine::Texture>(PreviewSide, PreviewSide);
  const auto pixels = preview->Edit();
  for (int y = 0; y < height; ++y) {
    const auto row = small->Pixels().subspan(size_t(y) * width, width);
    std::ranges::copy(row, &pixels[size_t(y + (PreviewSide - height) / 2) * PreviewSide + (PreviewSide - width) / 2]);
  }
  return preview;
}

// Describes the repeating group of tiles and the two steps by which it repeats. The message's
// object id must already be set, because each element copies it.
void SetModule(webprotocol::TileObjectData& message, const Bond& bond) {
  const auto set = [](ProtocolFloat2* target, Float2 value) {
    target->set_x(value.X);
    target->set_y(value.Y);
  };
  message.set_hastilemodule(true);
  webprotocol::TileModuleData& module = *message.mutable_tilemodule();
  // Positions are moved from the bond's centres by half a tile plus half a joint: 151 and 101 mm
  // for a tile of 300 x 200 with a joint of 2.
  for (const Bond::Tile& tile : bond.Tiles) {
    webprotocol::TileModuleElement& element = *module.add_elements();
    element.set_tileid(message.metadata().objectid());
    element.set_angle(tile.IsUpright ? 90 : 0);
    set(element.mutable_position(), tile.Centre + (bond.TileSize + Float2(bond.Joint, bond.Joint)) / 2);
  }
  set(module.mutable_vector1(), bond.Step1);
  set(module.mutable_vector2(), bond.Step2);
  module.set_jointsize(bond.Joint);
}

class TilePacker {
 public:
  explicit TilePacker(const Source& maker) : _maker(maker), _palette(ReadPalette(maker)) {
    AddSeriesList(_container, maker);
    for (const Source& series : maker.List("series")) AddSeries(series);
  }

  Container& Packed() { return _container; }

 private:
  void AddSeries(const Source& series) {
    webprotocol::TileObjectsCollection tiles;
    for (const Source& tile : series.List("tiles")) AddTile(series, tile, *tiles.add_objects());
    _container.Add("series/" + series.Text("id") + ".bdata", tiles);
  }

  // Fills the message and adds the tile's files to the container. The tile's id is read both as
  // text, for file names and the order number, and as a number, for the object id, so it must work
  // as both.
  void AddTile(const Source& series, const Source& tile, webprotocol::TileObjectData& message) {
    const std::string id = tile.Text("id"), colourId = tile.Text("colour");
    const auto found = _palette.find(colourId);
    if (found == _palette.end()) throw FormatError("The tile " + id + " has an unknown colour: " + colourId);
    const NamedColour& colour = found->second;
    const std::vector<float> format = tile.Numbers("cm");
    const float joint = series.Number("joint", 2);
    // The format is in cm, and everything drawn is in mm, hence the factor 10. With a bond, its
    // own TileSize replaces the format as the size of the piece.
    std::optional<Bond> bond;
    if (series.Has("bond")) bond = Bond::Make(series.Text("bond"), Float2::Make(format) * 10, joint);
    const Float2 size = bond ? bond->TileSize : Float2::Make(format) * 10;
    const int variants = int(series.Number("variants", 1));

    auto& metadata = *message.mutable_metadata();
    metadata.set_brandid(std::uint32_t(_maker.Number("id")));
    metadata.set_objectid(std::uint32_t(tile.Number("id")));
    Set(metadata.mutable_name(), Join(series.Names("name"), colour.Name));
    metadata.set_brand(_maker.Text("name"));
    metadata.set_ordernumber(_maker.Text("orders") + "-" + id);
    Set(metadata.mutable_series(), series.Names("name"));
    metadata.set_seriesid(std::uint32_t(series.Number("id")));
    metadata.mutable_description();
    metadata.set_price(series.Text("price"));
    Set(metadata.mutable_tiletype(), _maker.Names("type"));
    metadata.set_priceunit(int(PriceUnits::SqMeter));
    metadata.set_variationcount(variants);
    Set(metadata.mutable_color(), colour.Name);
    Set(metadata.mutable_material(), _maker.Names("material"));
    Set(metadata.mutable_usagearea(), _maker.Names("usage"));
    metadata.mutable_destination();
    metadata.mutable_style();
    Set(metadata.mutable_surface(), series.Names("finish"));
    metadata.set_formatwidth(format[0]);
    metadata.set_formatheight(format[1]);

    Set(message.mutable_dimensions(), {size, 8});
    message.set_innerjointsize(joint);
    message.set_outerjointsize(joint);
    // Must follow set_objectid above, as SetModule reads the id back from the metadata.
    if (bond) SetModule(message, *bond);

    const Surface surface{series.Text("surface"), colour.Colours, !series.Flag("sharpEdges")};
    AddMaterials(id, surface, size, variants);
    // Captures copies, so drawing doesn't depend on this call's locals. The preview uses the
    // default variant 0, while the material textures count from 1.
    _container.AddPicture("binary_data/Previews/" + id + ".png", [=] {
      return bond ? bond->Draw(*surface.Draw(size, PreviewSide), PreviewSide) : DrawPreview(surface, size);
    });
  }

  // Adds one material and one texture per variant; the material's diffuse map and the texture's
  // file must share the same base name.
  void AddMaterials(const std::string& id, const Surface& surface, Float2 size, int variants) {
    webprotocol::TileMaterialCollection materials;
    for (int variant = 1; variant <= variants; ++variant) {
      // Textures are cached by file name alone, so the name includes the maker's id.
      const std::string texture = _maker.Text("id") + "-" + id + "-" + std::to_string(variant);
      ProtocolMaterial& material = *materials.add_materials();
      Set(material.mutable_diffusecolor(), surface.MeanColour());
      // One gloss value drives all three: 0.5 gives a specular of 0.25 and a reflectivity of 0.15.
      material.set_glossiness(_maker.Number("gloss"));
      material.set_specular(0.5f * _maker.Number("gloss"));
      material.set_reflectivity(0.3f * _maker.Number("gloss"));
      material.set_diffusemap(texture + ".png");
      _container.AddTexture("binary_data/Textures/" + texture + ".bdata",
                            [=] { return surface.Draw(size, TextureSide, variant); });
    }
    _container.Add("data/" + id + ".bdata", materials);
  }

  // Held by reference, so the source must outlive the packer.
  const Source& _maker;
  const std::map<std::string, NamedColour> _palette;
  Container _container;
};

}  // namespace

void PackTiles(const Job& job) {
  webprotocol::VendorCollection vendors;
  for (const Source& maker : job.ReadFolder("tiles")) {
    AddVendor(vendors, maker);
    // The temporary packer lives until the end of this statement, so the container it returns by
    // reference stays valid while it is written.
    TilePacker(maker).Packed().Write(job, "Tile/" + maker.Text("id") + ".qpx");
    // Comes after the packing, which is what reads the maker's fields.
    maker.RequireAllRead();
  }
  job.Write("tile_vendors.data", vendors);
}

}  // namespace tessor
