/*
 * Offers what the catalogue services have in their containers as downloads of geometry and
 * materials and as sources of pictures. The fetcher opens no containers itself: it shares the
 * services and reads through their `Containers`. The `SourceOf` overloads are private overrides,
 * so outside callers reach them through the base class, with the descriptor's type choosing the
 * service.
 */
#pragma once
#include "frontend/catalogue/CatalogueResourceFetcher.h"
#include "frontend/catalogue/QPXCatalogServices.h"
#include "frontend/catalogue/QPXMaterialLibraryCatalogService.h"

namespace tessor {

// Gets geometry, materials and pictures from the containers that the catalogue services read.
class QPXResourceFetcher final : public CatalogueResourceFetcher {
 public:
  QPXResourceFetcher(std::string serviceUrl, Ref<QPXRoomObjectCatalogService> objects, Ref<QPXTileCatalogService> tiles,
                     Ref<QPXMaterialLibraryCatalogService> materials);

  std::string BackendServiceUrl() const override { return _serviceUrl; }  // only written into saved projects
  Downloader<Ref<const IGeometry>> FetchGeometry(const GeometryIdentifier& identifier) override;
  Downloader<Ref<const Material>> FetchMaterial(const TileMaterialIdentifier& identifier) override;
  Downloader<Ref<const Material>> FetchMaterial(const LibraryMaterialIdentifier& identifier) override;

 private:
  PictureSource SourceOf(const SaniTextureDescriptor& texture) const override;
  PictureSource SourceOf(const TileTextureDescriptor& texture) const override;
  PictureSource SourceOf(const MaterialLibraryTextureDescriptor& texture) const override;
  PictureSource SourceOf(const RoomObjectTopPreviewTextureDescriptor& texture) const override;

  std::string _serviceUrl;
  // Room objects supply geometry, their own textures and the top views. Tiles and library
  // materials each supply their materials and textures.
  Ref<QPXRoomObjectCatalogService> _objects;
  Ref<QPXTileCatalogService> _tiles;
  Ref<QPXMaterialLibraryCatalogService> _materials;
};

}  // namespace tessor
