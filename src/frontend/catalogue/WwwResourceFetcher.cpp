/*
 * Turns the identifiers of geometry, materials and textures into paths on the catalogue server,
 * and wraps each path in a request that can be started later. Geometry and materials become
 * Download objects, while textures become picture sources for the base class to use. The requests
 * hold copies of the server and of the data they need, so they don't depend on the fetcher or on
 * the identifier they were made from.
 */
#include "frontend/catalogue/WwwResourceFetcher.h"

#include "catalogue/protocol/Message.h"
#include "catalogue/protocol/ProtocolMaterial.pb.h"
#include "catalogue/resources/Download.h"

namespace tessor {
namespace {

// Captures the server, path and decoder by value, as the returned function may run after this call
// has ended. The request has no timeout, unlike those for geometry and materials, which use the
// default of Get.
auto PictureAt(const WebCatalogue& server, const std::string& path,
               CatalogueRequest::PictureDecoder decode = CatalogueRequest::DecodeTexture) {
  return
      [=](auto done, auto failed) { server.Get<Ref<ITexture>>(path, decode, done, failed, WebCatalogue::NoTimeout); };
}

}  // namespace

IResourceFetcher::Downloader<Ref<const IGeometry>> WwwResourceFetcher::FetchGeometry(
    const GeometryIdentifier& identifier) {
  // Each part goes through Code separately, so the slashes added here remain the only separators
  // that this line contributes.
  const std::string path = "data/roomobjects/" + WebCatalogue::Code(identifier.Parameters.Manufacturer) + "/" +
                           WebCatalogue::Code(identifier.Parameters.ObjectId);
  return New<Download<Ref<const IGeometry>>>([server = _server, path](auto done, auto failed) {
    server.Get<Ref<const IGeometry>>(path, CatalogueRequest::ReadGeometry, done, failed);
  });
}

WwwResourceFetcher::PictureSource WwwResourceFetcher::SourceOf(const SaniTextureDescriptor& texture) const {
  return PictureAt(_server, "texture/roomobjects/" + WebCatalogue::Code(texture.TexturePath));
}

WwwResourceFetcher::PictureSource WwwResourceFetcher::SourceOf(const TileTextureDescriptor& texture) const {
  return PictureAt(_server, "texture/tiles/" + WebCatalogue::Code(texture.ManufacturerId) + "/" +
                                WebCatalogue::Code(texture.ObjectId) + "/" + WebCatalogue::Code(texture.TexturePath));
}

WwwResourceFetcher::PictureSource WwwResourceFetcher::SourceOf(const MaterialLibraryTextureDescriptor& texture) const {
  return PictureAt(_server, "texture/materials/" + WebCatalogue::Code(texture.TexturePath));
}

WwwResourceFetcher::PictureSource WwwResourceFetcher::SourceOf(
    const RoomObjectTopPreviewTextureDescriptor& texture) const {
  const std::string object = WebCatalogue::Code(texture.ManufacturerId) + "/" + WebCatalogue::Code(texture.ObjectId);
  // The only picture that passes a decoder of its own; the other sources use the default,
  // DecodeTexture.
  return PictureAt(_server, "top/roomobjects/" + object, CatalogueRequest::DecodePicture);
}

IResourceFetcher::Downloader<Ref<const Material>> WwwResourceFetcher::FetchMaterial(
    const TileMaterialIdentifier& identifier) {
  // A copy, because convert needs the parameters when the reply arrives, and the identifier is
  // only a reference.
  const TileMaterialDataParameters tile = identifier.Parameters;
  // The server ignores the manufacturer in this path, so "whocares" stands in for it.
  const std::string path =
      "data/tiles/whocares/" + WebCatalogue::Code(tile.ObjectId) + "/" + std::to_string(tile.TileVariantIndex);
  // Runs on the bytes of the reply: it parses the message first, then combines it with the
  // requested tile. With object T7 and variant 2, the path above ends in "/2", and the same 2
  // reaches ToMaterial through `tile`.
  const auto convert = [tile](std::span<const std::uint8_t> message) {
    return CatalogueRequest::ToMaterial(ParseMessage<ProtocolMaterial>(message), tile);
  };
  return New<Download<Ref<const Material>>>([server = _server, path, convert](auto done, auto failed) {
    server.Get<Ref<const Material>>(path, convert, done, failed);
  });
}

IResourceFetcher::Downloader<Ref<const Material>> WwwResourceFetcher::FetchMaterial(
    const LibraryMaterialIdentifier& identifier) {
  // Used twice: encoded in the path, and unchanged in convert, where the material is read.
  const std::string manufacturer = identifier.Parameters.Manufacturer;
  const std::string path =
      "data/materials/" + WebCatalogue::Code(manufacturer) + "/" + WebCatalogue::Code(identifier.Parameters.ObjectId);
  const auto convert = [manufacturer](std::span<const std::uint8_t> message) {
    return CatalogueRequest::ReadLibraryMaterial(message, manufacturer);
  };
  return New<Download<Ref<const Material>>>([server = _server, path, convert](auto done, auto failed) {
    server.Get<Ref<const Material>>(path, convert, done, failed);
  });
}

}  // namespace tessor
