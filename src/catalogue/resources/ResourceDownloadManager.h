#pragma once
#include <any>
#include <array>
#include <functional>
#include <list>
#include <memory>
#include <string>
#include <vector>

#include "catalogue/resources/ResourceIdentifiers.h"
#include "model/catalogue/CatalogService.h"
#include "utility/Errors.h"

namespace tessor {

struct IResourceDownloader;
struct IResourceFetcher;
struct IResourcesProvider;

// A requester's hold on a resource: as long as one exists, the resource stays in memory. It ends with its last Ref, or
// earlier with Release, which may be called once only.
class IDownloadToken {
 public:
  virtual ~IDownloadToken() = default;
  virtual bool IsDownloaded() const = 0;
  virtual const std::any& Result() const = 0;  // empty until IsDownloaded
  virtual void Release() = 0;

  // These set the token's one callback for success and its one callback for failure. DownloadFinished doesn't report a
  // download that has already finished; DownloadError reports an earlier failure at once.
  virtual void DownloadFinished(std::function<void()> subscriber) = 0;
  virtual void DownloadError(ICatalogService::Failed subscriber) = 0;
};

// The resource of a finished download: ResultOf<Ref<ITexture>>(*token).
template <class TResult>
TResult ResultOf(const IDownloadToken& token) {
  if (const auto* result = std::any_cast<TResult>(&token.Result())) return *result;
  throw InvalidCastError("The download has no result of this type.");
}

// Downloads the resources of catalogues, one at a time and each only once, and caches the most recently used ones.
class ResourceDownloadManager : public std::enable_shared_from_this<ResourceDownloadManager> {
 public:
  explicit ResourceDownloadManager(Ref<IResourceFetcher> fetcher);

  using Factory = std::function<Ref<IResourceDownloader>(IResourceFetcher&)>;  // called only for a new download
  Ref<IDownloadToken> AddDownload(const ResourceIdentifier& identifier, const Factory& factory);
  Ref<IResourcesProvider> MakeResourceProvider();
  std::string BackendServiceURL() const;
  void ClearCaches();  // downloads that still have tokens stay alive through those

  // Not used by the planner:
  bool IsIdle() const { return !_current && _queue.empty(); }

 private:
  struct Download;
  class Token;
  using Downloads = std::list<Ref<Download>>;

  Downloads& CacheOf(const ResourceIdentifier& identifier) { return _caches[identifier.index()]; }
  Ref<IDownloadToken> Acquire(const Ref<Download>& download);
  void DropUnused(const ResourceIdentifier& identifier);
  void OnAllTokensReleased(const Ref<Download>& download);
  void Start(const Ref<Download>& download);
  void End(const Ref<Download>& download, Ref<const DataRetrievalException> error);
  void Continue();

  Ref<IResourceFetcher> _fetcher;
  std::array<Downloads, std::variant_size_v<ResourceIdentifier>> _caches;  // most recently used first
  Downloads _queue;
  Ref<Download> _current;
  bool _continuing = false;
};

}  // namespace tessor
