#include "frontend/catalogue/WwwResourceFetcher.h"

#include "catalogue/protocol/Message.h"
#include "catalogue/protocol/ProtocolMaterial.pb.h"
#include "catalogue/resources/Download.h"

namespace tessor {
namespace {

using Failed = ICatalogService::Failed;
using PictureDone = std::function<void(Ref<ITexture>)>;

// Asks for a picture where its kind of descriptor has it.
class PictureRequest : public ITextureDescriptorVisitor {
 public:
  PictureRequest(const WebCatalogue& server, PictureDone onDone, Failed onError)
      : _server(server), _onDone(std::move(onDone)), _onError(std::move(onError)) {}

  void Visit(const SaniTextureDescriptor& texture) override {
    GetTexture("roomobjects/" + WebCatalogue::Code(texture.TexturePath));
  }
  void Visit(const TileTextureDescriptor& texture) override {
    GetTexture("tiles/" + WebCatalogue::Code(texture.ManufacturerId) + "/" + WebCatalogue::Code(texture.ObjectId) +
               "/" + WebCatalogue::Code(texture.TexturePath));
  }
  void Visit(const MaterialLibraryTextureDescriptor& texture) override {
    GetTexture("materials/" + WebCatalogue::Code(texture.TexturePath));
  }
  void Visit(const RoomObjectTopPreviewTextureDescriptor& texture) override {
    _server.Get<Ref<ITexture>>(
        "top/roomobjects/" + WebCatalogue::Code(texture.ManufacturerId) + "/" + WebCatalogue::Code(texture.ObjectId),
        CatalogueRequest::DecodePicture, _onDone, _onError, WebCatalogue::NoTimeout);
  }
  void Visit(const PreviewTextureDescriptor& preview) override {
    preview.Service->GetPreview(preview.Item, PreviewTextureDescriptor::Side, _onDone, _onError);
  }

 private:
  void GetTexture(const std::string& path) {
    _server.Get<Ref<ITexture>>("texture/" + path, CatalogueRequest::DecodeTexture, _onDone, _onError,
                               WebCatalogue::NoTimeout);
  }

  const WebCatalogue& _server;
  PictureDone _onDone;
  Failed _onError;
};

}  // namespace

IResourceFetcher::Downloader<Ref<const IGeometry>> WwwResourceFetcher::FetchGeometry(
    const GeometryIdentifier& identifier) {
  const std::string path = "data/roomobjects/" + WebCatalogue::Code(identifier.Parameters.Manufacturer) + "/" +
                           WebCatalogue::Code(identifier.Parameters.ObjectId);
  return New<Download<Ref<const IGeometry>>>([server = _server, path](auto done, auto failed) {
    server.Get<Ref<const IGeometry>>(path, CatalogueRequest::ReadGeometry, done, failed);
  });
}

IResourceFetcher::Downloader<Ref<ITexture>> WwwResourceFetcher::FetchPicture(
    const Ref<const ITextureDescriptor>& descriptor) {
  return New<Download<Ref<ITexture>>>([server = _server, descriptor](auto done, auto failed) {
    PictureRequest request(server, done, failed);
    descriptor->Accept(request);
  });
}

IResourceFetcher::Downloader<Ref<ITexture>> WwwResourceFetcher::FetchTexture(const TextureIdentifier& identifier) {
  return FetchPicture(identifier.TextureDescriptor);
}

IResourceFetcher::Downloader<Ref<ITexture>> WwwResourceFetcher::FetchTexture(const PreviewIdentifier& identifier) {
  return FetchPicture(identifier.TextureDescriptor);
}

IResourceFetcher::Downloader<Ref<const Material>> WwwResourceFetcher::FetchMaterial(
    const TileMaterialIdentifier& identifier) {
  const TileMaterialDataParameters tile = identifier.Parameters;
  // The server finds tiles without their manufacturer.
  const std::string path =
      "data/tiles/whocares/" + WebCatalogue::Code(tile.ObjectId) + "/" + std::to_string(tile.TileVariantIndex);
  const auto convert = [tile](std::span<const std::uint8_t> message) {
    return CatalogueRequest::ToMaterial(ParseMessage<ProtocolMaterial>(message), tile);
  };
  return New<Download<Ref<const Material>>>([server = _server, path, convert](auto done, auto failed) {
    server.Get<Ref<const Material>>(path, convert, done, failed);
  });
}

IResourceFetcher::Downloader<Ref<const Material>> WwwResourceFetcher::FetchMaterial(
    const LibraryMaterialIdentifier& identifier) {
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

IResourceFetcher::Downloader<SaniMuralingData> WwwResourceFetcher::FetchMuralingData(
    const SaniMuralingIdentifier& identifier) {
  return New<Download<SaniMuralingData>>([objects = _objects, id = identifier.Parameters](auto done, auto failed) {
    objects->GetSaniMuralingData(id.Manufacturer, id.ObjectId, done, failed);
  });
}

}  // namespace tessor
