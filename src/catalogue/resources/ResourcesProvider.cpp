#include "catalogue/resources/ResourcesProvider.h"

#include "catalogue/resources/IResourceFetcher.h"
#include "model/CatalogItems.h"
#include "model/RoomObject.h"

namespace tessor {
namespace {

using Token = IResourcesProvider::Token;

// Asks a catalogue service for one of its lists.
template <class TNodes>
class SidebrowserDownloader : public ResourceDownloaderBase<TNodes>,
                              public std::enable_shared_from_this<SidebrowserDownloader<TNodes>> {
 public:
  using Request = std::function<void(ICatalogService::Done<TNodes>, ICatalogService::Failed)>;
  explicit SidebrowserDownloader(Request request) : _request(std::move(request)) {}

  void Start(std::function<void()> onCompleted, ICatalogService::Failed onError) override {
    const auto onDone = [weak = this->weak_from_this(), onCompleted](TNodes nodes) {
      const auto self = weak.lock();
      if (!self) return;
      self->SetResult(std::move(nodes));
      onCompleted();
    };
    _request(onDone, std::move(onError));
  }

 private:
  Request _request;
};

template <class TNodes>
ResourceDownloadManager::Factory ListFactory(typename SidebrowserDownloader<TNodes>::Request request) {
  return [request = std::move(request)](IResourceFetcher&) { return New<SidebrowserDownloader<TNodes>>(request); };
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
