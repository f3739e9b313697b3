#pragma once
#include "catalogue/resources/IResourceFetcher.h"

namespace tessor {

// For tests that need a download manager but none of its pictures and shapes.
struct NoResources : IResourceFetcher {
  std::string BackendServiceUrl() const override { return {}; }
  Downloader<Ref<const IGeometry>> FetchGeometry(const GeometryIdentifier&) override { return {}; }
  Downloader<Ref<ITexture>> FetchTexture(const TextureIdentifier&) override { return {}; }
  Downloader<Ref<ITexture>> FetchTexture(const PreviewIdentifier&) override { return {}; }
  Downloader<Ref<const Material>> FetchMaterial(const TileMaterialIdentifier&) override { return {}; }
  Downloader<Ref<const Material>> FetchMaterial(const LibraryMaterialIdentifier&) override { return {}; }
  Downloader<SaniMuralingData> FetchMuralingData(const SaniMuralingIdentifier&) override { return {}; }
};

}  // namespace tessor
