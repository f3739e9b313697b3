/*
 * Supplies the web-specific half of resource fetching: downloads for geometry and materials, and a
 * picture source for each kind of texture descriptor. The overloads are picked by the type of the
 * identifier or descriptor, so a new kind needs an overload here.
 */
#pragma once
#include "frontend/catalogue/CatalogueResourceFetcher.h"
#include "frontend/catalogue/WebCatalogue.h"

namespace tessor {

// Gets geometry, materials and pictures from the web service of the catalogues.
class WwwResourceFetcher final : public CatalogueResourceFetcher {
 public:
  // The room object catalogue goes to the base class; only the server is kept here.
  WwwResourceFetcher(WebCatalogue server, Ref<IRoomObjectCatalogService> objects)
      : CatalogueResourceFetcher(std::move(objects)), _server(std::move(server)) {}

  std::string BackendServiceUrl() const override { return _server.Address(); }
  Downloader<Ref<const IGeometry>> FetchGeometry(const GeometryIdentifier& identifier) override;
  Downloader<Ref<const Material>> FetchMaterial(const TileMaterialIdentifier& identifier) override;
  Downloader<Ref<const Material>> FetchMaterial(const LibraryMaterialIdentifier& identifier) override;

 private:
  PictureSource SourceOf(const SaniTextureDescriptor& texture) const override;
  PictureSource SourceOf(const TileTextureDescriptor& texture) const override;
  PictureSource SourceOf(const MaterialLibraryTextureDescriptor& texture) const override;
  PictureSource SourceOf(const RoomObjectTopPreviewTextureDescriptor& texture) const override;

  WebCatalogue _server;
};

}  // namespace tessor
