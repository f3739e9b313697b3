#pragma once
#include <any>
#include <functional>
#include <string>

#include "catalogue/resources/ResourceIdentifiers.h"
#include "model/catalogue/CatalogService.h"

namespace tessor {

struct IGeometry;
struct Material;

// Gets one resource, once. It answers through one of the callbacks on the main thread, possibly before Start returns.
struct IResourceDownloader {
  virtual ~IResourceDownloader() = default;
  virtual void Start(std::function<void()> onCompleted, ICatalogService::Failed onError) = 0;
  virtual const std::any& Result() const = 0;
  bool IsCompleted() const { return Result().has_value(); }  // can be true even before Start
};

template <class TResult>
class ResourceDownloaderBase : public IResourceDownloader {
 public:
  const std::any& Result() const final { return _result; }

 protected:
  void SetResult(TResult result) { _result = std::move(result); }

 private:
  std::any _result;
};

// Knows where the resources of catalogues come from. Every call makes a new downloader, which has not been started.
struct IResourceFetcher {
  template <class TResult>
  using Downloader = Ref<ResourceDownloaderBase<TResult>>;

  virtual ~IResourceFetcher() = default;
  virtual std::string BackendServiceUrl() const = 0;
  virtual Downloader<Ref<const IGeometry>> FetchGeometry(const GeometryIdentifier& identifier) = 0;
  virtual Downloader<Ref<ITexture>> FetchTexture(const TextureIdentifier& identifier) = 0;
  virtual Downloader<Ref<ITexture>> FetchTexture(const PreviewIdentifier& identifier) = 0;
  virtual Downloader<Ref<const Material>> FetchMaterial(const TileMaterialIdentifier& identifier) = 0;
  virtual Downloader<Ref<const Material>> FetchMaterial(const LibraryMaterialIdentifier& identifier) = 0;
  virtual Downloader<SaniMuralingData> FetchMuralingData(const SaniMuralingIdentifier& identifier) = 0;
};

}  // namespace tessor
