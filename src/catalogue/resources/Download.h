#pragma once
#include "catalogue/resources/IResourceFetcher.h"

namespace tessor {

// A downloader that wraps a Request: any function that answers through the Done and Failed callbacks of
// ICatalogService.
template <class TResult>
class Download : public ResourceDownloaderBase<TResult>, public std::enable_shared_from_this<Download<TResult>> {
 public:
  using Request = std::function<void(ICatalogService::Done<TResult>, ICatalogService::Failed)>;
  explicit Download(Request request) : _request(std::move(request)) {}

  void Start(std::function<void()> onCompleted, ICatalogService::Failed onError) override {
    const auto onDone = [weak = this->weak_from_this(), onCompleted](TResult result) {
      const auto self = weak.lock();
      if (!self) return;
      self->SetResult(std::move(result));
      onCompleted();
    };
    _request(onDone, std::move(onError));
  }

 private:
  Request _request;
};

}  // namespace tessor
