/*
 * Translates identifiers and texture descriptors into a manufacturer and an entry name, and reads
 * that entry through the catalogue service that owns the containers. The fetch methods wrap the
 * read in a `Download`, the `SourceOf` overloads return it as a function, and both take a callback
 * for success and one for failure. What a method needs later is copied into its function, so
 * neither the identifier nor the descriptor has to outlive the call.
 */
#include "frontend/catalogue/QPXResourceFetcher.h"

#include "catalogue/protocol/Message.h"
#include "catalogue/protocol/ProtobufExtensions.h"
#include "catalogue/protocol/ProtocolMaterial.pb.h"
#include "catalogue/protocol/SaniProtocol.pb.h"
#include "catalogue/protocol/TileProtocol.pb.h"
#include "catalogue/resources/Download.h"
#include "files/Encryption.h"
#include "geometry/RenderGeometry.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

// Accepts both kinds of slash: "a\b/oak.jpg" gives "oak.jpg". Without a slash the search returns
// `npos`, adding 1 wraps it to 0, and the whole string is kept.
std::string FileOf(const std::string& texturePath) { return texturePath.substr(texturePath.find_last_of("\\/") + 1); }
// Drops the folders and swaps the last extension: "a\oak.v2.jpg" becomes
// "binary_data/Textures/oak.v2.bdata". A name without a dot is kept whole, as `substr` takes
// `npos` for the end.
std::string EntryOfTexture(const std::string& texturePath) {
  const std::string file = FileOf(texturePath);
  return "binary_data/Textures/" + file.substr(0, file.rfind('.')) + ".bdata";
}

// Builds a function that reads one picture when it is called. It captures the service reference,
// the strings and the decoder by value, so it can be called after the descriptor is gone.
template <class TService>
auto PictureIn(const Ref<TService>& service, const std::string& manufacturer, const std::string& entry,
               CatalogueRequest::PictureDecoder decode = CatalogueRequest::DecodeTexture) {
  return [=](auto done, auto failed) {
    service->Containers.template Read<Ref<ITexture>>(manufacturer, entry, decode, done, failed);
  };
}

}  // namespace

// The base class is initialized before the members, so it receives its copy of `objects` before
// the original is moved into `_objects`.
QPXResourceFetcher::QPXResourceFetcher(std::string serviceUrl, Ref<QPXRoomObjectCatalogService> objects,
                                       Ref<QPXTileCatalogService> tiles,
                                       Ref<QPXMaterialLibraryCatalogService> materials)
    : CatalogueResourceFetcher(objects),
      _serviceUrl(std::move(serviceUrl)),
      _objects(std::move(objects)),
      _tiles(std::move(tiles)),
      _materials(std::move(materials)) {}

IResourceFetcher::Downloader<Ref<const IGeometry>> QPXResourceFetcher::FetchGeometry(
    const GeometryIdentifier& identifier) {
  // Copies the service reference and the parameters instead of capturing `this`, so the download
  // depends on neither the fetcher nor the identifier.
  return New<Download<Ref<const IGeometry>>>(
      [=, objects = _objects, id = identifier.Parameters](auto done, auto failed) {
        objects->Containers.Read<Ref<const IGeometry>>(id.Manufacturer, "data/" + id.ObjectId + ".bdata",
                                                       CatalogueRequest::ReadGeometry, done, failed);
      });
}

// The manufacturer is the part of the path before the first backslash, and the file keeps its
// extension: "m1\bath\tap.png" reads "binary_data/Textures/tap.png" from the container of "m1".
QPXResourceFetcher::PictureSource QPXResourceFetcher::SourceOf(const SaniTextureDescriptor& texture) const {
  const std::string manufacturer = texture.TexturePath.substr(0, texture.TexturePath.find('\\'));
  return PictureIn(_objects, manufacturer, "binary_data/Textures/" + FileOf(texture.TexturePath));
}

// The manufacturer comes from the descriptor, and the folders in the path are ignored. Paths that
// differ in nothing but their folders or extension lead to the same entry.
QPXResourceFetcher::PictureSource QPXResourceFetcher::SourceOf(const TileTextureDescriptor& texture) const {
  return PictureIn(_tiles, texture.ManufacturerId, EntryOfTexture(texture.TexturePath));
}

QPXResourceFetcher::PictureSource QPXResourceFetcher::SourceOf(const MaterialLibraryTextureDescriptor& texture) const {
  return PictureIn(_materials, texture.ManufacturerId, EntryOfTexture(texture.TexturePath));
}

QPXResourceFetcher::PictureSource QPXResourceFetcher::SourceOf(
    const RoomObjectTopPreviewTextureDescriptor& texture) const {
  // Top views are stored as PNG files named after the object, so they need `DecodePicture` instead
  // of the default decoder.
  return PictureIn(_objects, texture.ManufacturerId, "binary_data/Top/" + texture.ObjectId + ".png",
                   CatalogueRequest::DecodePicture);
}

IResourceFetcher::Downloader<Ref<const Material>> QPXResourceFetcher::FetchMaterial(
    const TileMaterialIdentifier& identifier) {
  const TileMaterialDataParameters id = identifier.Parameters;
  const auto convert = [id](std::span<const std::uint8_t> message) {
    const auto variants = ParseMessage<webprotocol::TileMaterialCollection>(message);
    // Variants are counted from 1. With three materials, 1 to 3 are valid and 3 reads
    // `materials(2)`, while 0 and 4 throw before the index reaches the message.
    if (id.TileVariantIndex < 1 || id.TileVariantIndex > variants.materials_size())
      throw ArgumentOutOfRangeError("TileVariantIndex", "The tile has no such picture.");
    return CatalogueRequest::ToMaterial(variants.materials(id.TileVariantIndex - 1), id);
  };
  return New<Download<Ref<const Material>>>([=, tiles = _tiles](auto done, auto failed) {
    tiles->Containers.Read<Ref<const Material>>(id.Manufacturer, "data/" + id.ObjectId + ".bdata", convert, done,
                                                failed);
  });
}

IResourceFetcher::Downloader<Ref<const Material>> QPXResourceFetcher::FetchMaterial(
    const LibraryMaterialIdentifier& identifier) {
  const GenericIdentificationParameters id = identifier.Parameters;
  // No variant is chosen for library materials: the message is converted as a whole, with the
  // manufacturer's id added from the identifier.
  const auto convert = [id](std::span<const std::uint8_t> message) {
    return CatalogueRequest::ReadLibraryMaterial(message, id.Manufacturer);
  };
  return New<Download<Ref<const Material>>>([=, materials = _materials](auto done, auto failed) {
    materials->Containers.Read<Ref<const Material>>(id.Manufacturer, "data/" + id.ObjectId + ".bdata", convert, done,
                                                    failed);
  });
}

}  // namespace tessor
