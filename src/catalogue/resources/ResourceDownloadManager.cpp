#include "catalogue/resources/ResourceDownloadManager.h"

#include <algorithm>
#include <optional>

#include "catalogue/resources/IResourceFetcher.h"
#include "catalogue/resources/ResourcesProvider.h"
#include "model/catalogue/CatalogItems.h"
#include "model/services/OrvLogger.h"
#include "model/settings/Settings.h"

namespace tessor {

struct ResourceDownloadManager::Download {
  ResourceIdentifier Identifier;
  Ref<IResourceDownloader> Downloader;
  std::vector<std::weak_ptr<Token>> Tokens = {};  // in the order of the requests
  bool Ended = false;
  Ref<const DataRetrievalException> Error = {};
};

class ResourceDownloadManager::Token : public IDownloadToken {
 public:
  Token(std::weak_ptr<ResourceDownloadManager> manager, Ref<Download> download)
      : _manager(std::move(manager)), _download(std::move(download)) {}
  ~Token() override {
    if (!_released) LetGo();
  }

  bool IsDownloaded() const override { return _download->Downloader->IsCompleted(); }
  const std::any& Result() const override { return _download->Downloader->Result(); }

  void Release() override {
    if (_released) throw ArgumentError("Download token not associated with download. Was it released twice?");
    LetGo();
  }

  void DownloadFinished(std::function<void()> subscriber) override { _finished = std::move(subscriber); }
  void DownloadError(ICatalogService::Failed subscriber) override {
    _failed = std::move(subscriber);
    if (_download->Error) Tell();
  }

  // Calls the subscriber for success or for failure, at most once. The callback is copied first, since it may release
  // or destroy this token.
  void Tell() {
    if (_released || _told) return;
    if (const Ref<const DataRetrievalException> error = _download->Error) {
      const auto subscriber = _failed;
      _told = bool(subscriber);
      if (subscriber) subscriber(*error);
    } else {
      const auto subscriber = _finished;
      _told = bool(subscriber);
      if (subscriber) subscriber();
    }
  }

 private:
  void LetGo() {
    _released = true;
    std::erase_if(_download->Tokens, [&](const std::weak_ptr<Token>& token) {
      const auto other = token.lock();
      return !other || other.get() == this;
    });
    const auto manager = _manager.lock();
    if (manager && _download->Tokens.empty()) manager->OnAllTokensReleased(_download);
  }

  std::weak_ptr<ResourceDownloadManager> _manager;
  Ref<Download> _download;
  std::function<void()> _finished;
  ICatalogService::Failed _failed;
  bool _released = false, _told = false;
};

namespace {

struct CacheLimit {
  std::string_view Kind;
  std::size_t Count;
};

// How many downloads of this kind stay cached while no token holds them; nullopt means no limit.
std::optional<CacheLimit> LimitOf(const ResourceIdentifier& identifier) {
  if (std::holds_alternative<GeometryIdentifier>(identifier))
    return CacheLimit{"GeometryIdentifier", Settings::GeometryIdentifierResourceLimit};
  if (std::holds_alternative<TextureIdentifier>(identifier))
    return CacheLimit{"TextureIdentifier", Settings::TextureIdentifierResourceLimit};
  if (std::holds_alternative<PreviewIdentifier>(identifier))
    return CacheLimit{"PreviewIdentifier", Settings::PreviewIdentifierResourceLimit};
  return std::nullopt;
}

bool SkipsCache(const ResourceIdentifier& identifier) {
  if (const auto* texture = std::get_if<TextureIdentifier>(&identifier))
    return texture->TextureDescriptor->IgnoreCache();
  if (const auto* preview = std::get_if<PreviewIdentifier>(&identifier))
    return preview->TextureDescriptor->IgnoreCache();
  return false;
}

}  // namespace

ResourceDownloadManager::ResourceDownloadManager(Ref<IResourceFetcher> fetcher) : _fetcher(std::move(fetcher)) {}

Ref<IResourcesProvider> ResourceDownloadManager::MakeResourceProvider() {
  return New<ResourcesProvider>(Ref<ResourceDownloadManager>(shared_from_this()));
}

std::string ResourceDownloadManager::BackendServiceURL() const { return _fetcher->BackendServiceUrl(); }

void ResourceDownloadManager::ClearCaches() {
  for (Downloads& cache : _caches) cache.clear();
}

Ref<IDownloadToken> ResourceDownloadManager::AddDownload(const ResourceIdentifier& identifier, const Factory& factory) {
  Downloads& cache = CacheOf(identifier);
  auto found = std::ranges::find(cache, identifier, &Download::Identifier);
  Ref<Download> download;
  if (found != cache.end()) {
    cache.splice(cache.begin(), cache, found);
    download = cache.front();
  } else {
    download = New<Download>(Download{identifier, factory(*_fetcher)});
    if (!SkipsCache(identifier)) cache.push_front(download);
  }

  const auto token = Acquire(download);
  DropUnused(identifier);
  const bool waiting = download == _current || std::ranges::find(_queue, download) != _queue.end();
  if (!token->IsDownloaded() && !waiting) {
    _queue.push_back(download);
    Continue();
  }
  return token;
}

Ref<IDownloadToken> ResourceDownloadManager::Acquire(const Ref<Download>& download) {
  const auto token = New<Token>(weak_from_this(), download);
  download->Tokens.push_back(token);
  return token;
}

void ResourceDownloadManager::DropUnused(const ResourceIdentifier& identifier) {
  Downloads& cache = CacheOf(identifier);
  const std::optional<CacheLimit> limit = LimitOf(identifier);
  if (!limit || cache.size() <= limit->Count) return;
  OrvLogger::Trace("Resource identifier storage limit of " + std::to_string(limit->Count) + " for " +
                   std::string(limit->Kind) + " is full, removing old unused elements");
  std::size_t position = 0;
  cache.remove_if(
      [&](const Ref<Download>& download) { return position++ >= limit->Count && download->Tokens.empty(); });
}

void ResourceDownloadManager::OnAllTokensReleased(const Ref<Download>& download) {
  _queue.remove(download);
  DropUnused(download->Identifier);
}

// Starts queued downloads and notifies the tokens of ended ones, until a download is pending or the queue is empty. A
// re-entrant call from a callback returns at once, and the running loop picks up its work.
void ResourceDownloadManager::Continue() {
  if (_continuing) return;
  const auto self = shared_from_this();  // a subscriber may drop the last other Ref to the manager
  struct Guard {
    bool& Flag;
    ~Guard() { Flag = false; }
  } guard{_continuing = true};

  while (_current ? _current->Ended : !_queue.empty()) {
    const Ref<Download> ended = std::exchange(_current, nullptr);
    if (!_queue.empty()) {
      _current = _queue.front();
      _queue.pop_front();
      Start(_current);
    }
    if (!ended) continue;
    const std::vector<std::weak_ptr<Token>> tokens = ended->Tokens;
    for (const std::weak_ptr<Token>& token : tokens) {
      try {
        if (const auto alive = token.lock()) alive->Tell();
      } catch (const std::exception& error) {
        // A subscriber that throws must neither keep the other tokens from being told nor unwind into the catalogue
        // service that answered.
        OrvLogger::Error(std::string("A download could not be handed over: ") + error.what());
      }
    }
  }
}

void ResourceDownloadManager::Start(const Ref<Download>& download) {
  const auto end = [manager = weak_from_this(), weak = std::weak_ptr<Download>(download)](auto error) {
    const auto owner = manager.lock();
    const Ref<Download> ended = weak.lock();
    if (owner && ended) owner->End(ended, std::move(error));
  };
  try {
    download->Downloader->Start([end] { end(Ref<const DataRetrievalException>()); },
                                [end](const DataRetrievalException& error) {
                                  end(Ref<const DataRetrievalException>(New<DataRetrievalException>(error)));
                                });
  } catch (const DataRetrievalException& error) {
    End(download, New<DataRetrievalException>(error));
  } catch (const std::exception& error) {
    End(download, New<DataRetrievalException>(0, error.what(), "ResourceDownloadManager :: Start", ""));
  }
}

void ResourceDownloadManager::End(const Ref<Download>& download, Ref<const DataRetrievalException> error) {
  if (std::exchange(download->Ended, true)) return;
  if (error) {
    download->Error = std::move(error);
    CacheOf(download->Identifier).remove(download);  // the next request tries again
  }
  Continue();
}

}  // namespace tessor
