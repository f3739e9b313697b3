/*
 * Lets callers ask for geometry, textures, materials and catalogue lists through one interface,
 * which answers each request with the same kind of token. The token's type doesn't tell what it
 * will hold, so a caller has to know the result type that is noted beside the function. The lists
 * of a catalogue build on one another: first the manufacturers, then the series of one root node,
 * then the items of one child node below it. The implementing class holds a reference to the
 * download manager that it is constructed with.
 */
#pragma once
#include "catalogue/resources/ResourceDownloadManager.h"

namespace tessor {

struct RoomObject;

// The entry point for requesting the resources of catalogues. The comment at each function names the type of its
// token's Result.
struct IResourcesProvider {
  using Token = Ref<IDownloadToken>;

  virtual ~IResourcesProvider() = default;
  virtual Token StartLoadingGeometry(const GenericIdentificationParameters& object) = 0;    // Ref<const IGeometry>
  virtual Token StartLoadingTexture(Ref<const ITextureDescriptor> descriptor) = 0;          // Ref<ITexture>
  // Takes and yields the same types as StartLoadingTexture, so the compiler can't tell when one is
  // called in place of the other.
  virtual Token StartLoadingPreview(Ref<const ITextureDescriptor> descriptor) = 0;          // Ref<ITexture>
  virtual Token StartLoadingTileMaterial(const TileMaterialDataParameters& tile) = 0;       // Ref<const Material>
  virtual Token StartLoadingMaterial(const GenericIdentificationParameters& material) = 0;  // Ref<const Material>
  virtual Token StartLoadingSaniMuralingData(const GenericIdentificationParameters& object) = 0;  // SaniMuralingData

  // The results of these three are ICatalogService::RootNodes, ChildNodes and Items.
  virtual Token StartLoadingManufacturers(Ref<ICatalogService> service) = 0;
  virtual Token StartLoadingSeries(Ref<ICatalogService> service, Ref<RootSidebrowserCategoryNode> rootNode) = 0;
  virtual Token StartLoadingItems(Ref<ICatalogService> service, Ref<RootSidebrowserCategoryNode> rootNode,
                                  Ref<ChildSidebrowserCategoryNode> childNode) = 0;
};

class ResourcesProvider : public IResourcesProvider {
 public:
  explicit ResourcesProvider(Ref<ResourceDownloadManager> downloadManager)
      : _downloadManager(std::move(downloadManager)) {}

  Token StartLoadingGeometry(const GenericIdentificationParameters& object) override;
  Token StartLoadingTexture(Ref<const ITextureDescriptor> descriptor) override;
  Token StartLoadingPreview(Ref<const ITextureDescriptor> descriptor) override;
  Token StartLoadingTileMaterial(const TileMaterialDataParameters& tile) override;
  Token StartLoadingMaterial(const GenericIdentificationParameters& material) override;
  Token StartLoadingSaniMuralingData(const GenericIdentificationParameters& object) override;
  Token StartLoadingManufacturers(Ref<ICatalogService> service) override;
  Token StartLoadingSeries(Ref<ICatalogService> service, Ref<RootSidebrowserCategoryNode> rootNode) override;
  Token StartLoadingItems(Ref<ICatalogService> service, Ref<RootSidebrowserCategoryNode> rootNode,
                          Ref<ChildSidebrowserCategoryNode> childNode) override;

 private:
  Ref<ResourceDownloadManager> _downloadManager;
};

namespace ResourceProviderExtensions {
// A free function, so that it works with any implementation of the interface, which itself needs
// to know nothing of RoomObject.
Ref<IDownloadToken> StartLoadingGeometry(IResourcesProvider& provider, const RoomObject& roomObject);
}

}  // namespace tessor
