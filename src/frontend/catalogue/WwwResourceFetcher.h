#pragma once
#include "catalogue/resources/IResourceFetcher.h"
#include "frontend/catalogue/WebCatalogue.h"

namespace tessor {

// Gets geometry, materials and pictures from the web service of the catalogues.
class WwwResourceFetcher final : public IResourceFetcher {
 public:
  WwwResourceFetcher(WebCatalogue server, Ref<IRoomObjectCatalogService> objects)
      : _server(std::move(server)), _objects(std::move(objects)) {}

  std::string BackendServiceUrl() const override { return _server.Address(); }
  Downloader<Ref<const IGeometry>> FetchGeometry(const GeometryIdentifier& identifier) override;
  Downloader<Ref<ITexture>> FetchTexture(const TextureIdentifier& identifier) override;
  Downloader<Ref<ITexture>> FetchTexture(const PreviewIdentifier& identifier) override;
  Downloader<Ref<const Material>> FetchMaterial(const TileMaterialIdentifier& identifier) override;
  Downloader<Ref<const Material>> FetchMaterial(const LibraryMaterialIdentifier& identifier) override;
  Downloader<SaniMuralingData> FetchMuralingData(const SaniMuralingIdentifier& identifier) override;

 private:
  Downloader<Ref<ITexture>> FetchPicture(const Ref<const ITextureDescriptor>& descriptor);

  WebCatalogue _server;
  Ref<IRoomObjectCatalogService> _objects;
};

}  // namespace tessor
