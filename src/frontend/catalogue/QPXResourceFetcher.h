#pragma once
#include "catalogue/resources/IResourceFetcher.h"
#include "frontend/catalogue/QPXCatalogServices.h"
#include "frontend/catalogue/QPXMaterialLibraryCatalogService.h"

namespace tessor {

// Gets geometry, materials and pictures from the containers that the catalogue services read.
class QPXResourceFetcher final : public IResourceFetcher {
 public:
  QPXResourceFetcher(std::string serviceUrl, Ref<QPXRoomObjectCatalogService> objects, Ref<QPXTileCatalogService> tiles,
                     Ref<QPXMaterialLibraryCatalogService> materials);

  std::string BackendServiceUrl() const override { return _serviceUrl; }  // saved projects name it
  Downloader<Ref<const IGeometry>> FetchGeometry(const GeometryIdentifier& identifier) override;
  Downloader<Ref<ITexture>> FetchTexture(const TextureIdentifier& identifier) override;
  Downloader<Ref<ITexture>> FetchTexture(const PreviewIdentifier& identifier) override;
  Downloader<Ref<const Material>> FetchMaterial(const TileMaterialIdentifier& identifier) override;
  Downloader<Ref<const Material>> FetchMaterial(const LibraryMaterialIdentifier& identifier) override;
  Downloader<SaniMuralingData> FetchMuralingData(const SaniMuralingIdentifier& identifier) override;

 private:
  class PictureRequest;
  Downloader<Ref<ITexture>> FetchPicture(const Ref<const ITextureDescriptor>& descriptor);

  std::string _serviceUrl;
  Ref<QPXRoomObjectCatalogService> _objects;
  Ref<QPXTileCatalogService> _tiles;
  Ref<QPXMaterialLibraryCatalogService> _materials;
};

}  // namespace tessor
