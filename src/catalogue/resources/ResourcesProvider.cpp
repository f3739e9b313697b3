#include "catalogue/resources/ResourcesProvider.h"

#include "catalogue/resources/Download.h"
#include "model/catalogue/CatalogItems.h"
#include "model/elements/RoomObject.h"

namespace tessor {
namespace {

using Token = IResourcesProvider::Token;

template <class TNodes>
ResourceDownloadManager::Factory ListFactory(typename Download<TNodes>::Request request) {
  return [request = std::move(request)](IResourceFetcher&) { return New<Download<TNodes>>(request); };
}

}  // namespace

Token ResourcesProvider::StartLoadingGeometry(const GenericIdentificationParameters& object) {
  const GeometryIdentifier identifier{object};
  return _downloadManager->AddDownload(identifier, [&](auto& fetcher) { return fetcher.FetchGeometry(identifier); });
}

Token ResourcesProvider::StartLoadingTexture(Ref<const ITextureDescriptor> descriptor) {
  const TextureIdentifier identifier{std::move(descriptor)};
  return _downloadManager->AddDownload(identifier, [&](auto& fetcher) { return fetcher.FetchTexture(identifier); });
}

Token ResourcesProvider::StartLoadingPreview(Ref<const ITextureDescriptor> descriptor) {
  const PreviewIdentifier identifier{std::move(descriptor)};
  return _downloadManager->AddDownload(identifier, [&](auto& fetcher) { return fetcher.FetchTexture(identifier); });
}

Token ResourcesProvider::StartLoadingTileMaterial(const TileMaterialDataParameters& tile) {
  const TileMaterialIdentifier identifier{tile};
  return _downloadManager->AddDownload(identifier, [&](auto& fetcher) { return fetcher.FetchMaterial(identifier); });
}

Token ResourcesProvider::StartLoadingMaterial(const GenericIdentificationParameters& material) {
  const LibraryMaterialIdentifier identifier{material};
  return _downloadManager->AddDownload(identifier, [&](auto& fetcher) { return fetcher.FetchMaterial(identifier); });
}

Token ResourcesProvider::StartLoadingSaniMuralingData(const GenericIdentificationParameters& object) {
  const SaniMuralingIdentifier identifier{object};
  return _downloadManager->AddDownload(identifier,
                                       [&](auto& fetcher) { return fetcher.FetchMuralingData(identifier); });
}

Token ResourcesProvider::StartLoadingManufacturers(Ref<ICatalogService> service) {
  const auto request = [=](auto onDone, auto onError) { service->GetRootNodesList(onDone, onError); };
  return _downloadManager->AddDownload(SidebrowserRootNodeItemListIdentifier{service},
                                       ListFactory<ICatalogService::RootNodes>(request));
}

Token ResourcesProvider::StartLoadingSeries(Ref<ICatalogService> service, Ref<RootSidebrowserCategoryNode> rootNode) {
  const auto request = [=](auto onDone, auto onError) { service->GetChildNodesList(rootNode, onDone, onError); };
  return _downloadManager->AddDownload(SidebrowserChildNodeItemListIdentifier{service, rootNode},
                                       ListFactory<ICatalogService::ChildNodes>(request));
}

Token ResourcesProvider::StartLoadingItems(Ref<ICatalogService> service, Ref<RootSidebrowserCategoryNode> rootNode,
                                           Ref<ChildSidebrowserCategoryNode> childNode) {
  const auto request = [=](auto onDone, auto onError) { service->GetItemList(rootNode, childNode, onDone, onError); };
  return _downloadManager->AddDownload(SidebrowserItemListIdentifier{service, rootNode, childNode},
                                       ListFactory<ICatalogService::Items>(request));
}

Ref<IDownloadToken> ResourceProviderExtensions::StartLoadingGeometry(IResourcesProvider& provider,
                                                                     const RoomObject& roomObject) {
  const PrevievableItemInfo info = roomObject.Data->Metadata->GetInfo();
  return provider.StartLoadingGeometry({info.ManufacturerId, info.Id});
}

}  // namespace tessor
