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

using Failed = ICatalogService::Failed;
using PictureDone = std::function<void(Ref<ITexture>)>;

std::string FileOf(const std::string& texturePath) { return texturePath.substr(texturePath.find_last_of("\\/") + 1); }
std::string EntryOfTexture(const std::string& texturePath) {
  const std::string file = FileOf(texturePath);
  return "binary_data/Textures/" + file.substr(0, file.rfind('.')) + ".bdata";
}

}  // namespace

// Asks for a picture where its kind of descriptor has it.
class QPXResourceFetcher::PictureRequest : public ITextureDescriptorVisitor {
 public:
  PictureRequest(const QPXResourceFetcher& owner, PictureDone onDone, Failed onError)
      : _owner(owner), _onDone(std::move(onDone)), _onError(std::move(onError)) {}

  void Visit(const SaniTextureDescriptor& texture) override {
    const std::string manufacturer = texture.TexturePath.substr(0, texture.TexturePath.find('\\'));
    Read(_owner._objects->Containers, manufacturer, "binary_data/Textures/" + FileOf(texture.TexturePath));
  }
  void Visit(const TileTextureDescriptor& texture) override {
    Read(_owner._tiles->Containers, texture.ManufacturerId, EntryOfTexture(texture.TexturePath));
  }
  void Visit(const MaterialLibraryTextureDescriptor& texture) override {
    Read(_owner._materials->Containers, texture.ManufacturerId, EntryOfTexture(texture.TexturePath));
  }
  void Visit(const RoomObjectTopPreviewTextureDescriptor& texture) override {
    _owner._objects->Containers.Read<Ref<ITexture>>(texture.ManufacturerId,
                                                    "binary_data/Top/" + texture.ObjectId + ".png",
                                                    CatalogueRequest::DecodePicture, _onDone, _onError);
  }
  void Visit(const PreviewTextureDescriptor& preview) override {
    preview.Service->GetPreview(preview.Item, PreviewTextureDescriptor::Side, _onDone, _onError);
  }

 private:
  void Read(ContainerFolder& containers, const std::string& manufacturer, const std::string& entry) {
    containers.Read<Ref<ITexture>>(manufacturer, entry, CatalogueRequest::DecodeTexture, _onDone, _onError);
  }

  const QPXResourceFetcher& _owner;
  PictureDone _onDone;
  Failed _onError;
};

QPXResourceFetcher::QPXResourceFetcher(std::string serviceUrl, Ref<QPXRoomObjectCatalogService> objects,
                                       Ref<QPXTileCatalogService> tiles,
                                       Ref<QPXMaterialLibraryCatalogService> materials)
    : _serviceUrl(std::move(serviceUrl)),
      _objects(std::move(objects)),
      _tiles(std::move(tiles)),
      _materials(std::move(materials)) {}

IResourceFetcher::Downloader<Ref<const IGeometry>> QPXResourceFetcher::FetchGeometry(
    const GeometryIdentifier& identifier) {
  return New<Download<Ref<const IGeometry>>>(
      [=, objects = _objects, id = identifier.Parameters](auto done, auto failed) {
        objects->Containers.Read<Ref<const IGeometry>>(id.Manufacturer, "data/" + id.ObjectId + ".bdata",
                                                       CatalogueRequest::ReadGeometry, done, failed);
      });
}

IResourceFetcher::Downloader<Ref<ITexture>> QPXResourceFetcher::FetchPicture(
    const Ref<const ITextureDescriptor>& descriptor) {
  return New<Download<Ref<ITexture>>>([owner = *this, descriptor](auto done, auto failed) {
    PictureRequest request(owner, done, failed);
    descriptor->Accept(request);
  });
}

IResourceFetcher::Downloader<Ref<ITexture>> QPXResourceFetcher::FetchTexture(const TextureIdentifier& identifier) {
  return FetchPicture(identifier.TextureDescriptor);
}

IResourceFetcher::Downloader<Ref<ITexture>> QPXResourceFetcher::FetchTexture(const PreviewIdentifier& identifier) {
  return FetchPicture(identifier.TextureDescriptor);
}

IResourceFetcher::Downloader<Ref<const Material>> QPXResourceFetcher::FetchMaterial(
    const TileMaterialIdentifier& identifier) {
  const TileMaterialDataParameters id = identifier.Parameters;
  const auto convert = [id](std::span<const std::uint8_t> message) {
    const auto variants = ParseMessage<webprotocol::TileMaterialCollection>(message);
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
  const auto convert = [id](std::span<const std::uint8_t> message) {
    return CatalogueRequest::ReadLibraryMaterial(message, id.Manufacturer);
  };
  return New<Download<Ref<const Material>>>([=, materials = _materials](auto done, auto failed) {
    materials->Containers.Read<Ref<const Material>>(id.Manufacturer, "data/" + id.ObjectId + ".bdata", convert, done,
                                                    failed);
  });
}

IResourceFetcher::Downloader<SaniMuralingData> QPXResourceFetcher::FetchMuralingData(
    const SaniMuralingIdentifier& identifier) {
  return New<Download<SaniMuralingData>>([objects = _objects, id = identifier.Parameters](auto done, auto failed) {
    objects->GetSaniMuralingData(id.Manufacturer, id.ObjectId, done, failed);
  });
}

}  // namespace tessor
