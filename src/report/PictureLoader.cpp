/*
 * Downloads each different picture once and reports when no download is pending. Load adds an
 * entry whose token marks it as pending, and the token is cleared when the download succeeds or
 * fails. The handlers find their entry by its index, because the list may move in memory as it
 * grows; entries must therefore never be removed or reordered.
 */
#include "report/PictureLoader.h"

#include <algorithm>
#include <utility>

#include "catalogue/resources/ResourcesProvider.h"
#include "geometry/TextureDescriptors.h"
#include "model/catalogue/CatalogItems.h"
#include "model/services/ITexture.h"
#include "model/services/OrvLogger.h"

namespace tessor {

namespace {

void LeaveOut(const std::exception& error) {
  OrvLogger::Warn(std::string("A picture is missing in the report: ") + error.what());
}

}  // namespace

PictureLoader::PictureLoader(const Ref<ResourceDownloadManager>& downloads)
    : _resources(downloads ? downloads->MakeResourceProvider() : Ref<IResourcesProvider>()) {}

void PictureLoader::Load(const Descriptor& picture) {
  const std::size_t index = IndexOf(picture);
  // For a new picture the index equals the size of the list, which is the place that push_back
  // fills.
  if (!_resources || !picture || index < _downloads.size()) return;
  const Ref<IDownloadToken> token = _resources->StartLoadingTexture(picture);
  _downloads.push_back({picture, token, {}});
  if (token->IsDownloaded()) return Take(_downloads[index]);
  token->DownloadFinished([this, index] {
    Take(_downloads[index]);
    TellIfAllHaveArrived();
  });
  token->DownloadError([this, index](const DataRetrievalException& error) {
    LeaveOut(error);
    // Without this the failed download would count as pending and the report would wait for ever.
    _downloads[index].Token = nullptr;
    TellIfAllHaveArrived();
  });
}

void PictureLoader::WhenAllHaveArrived(std::function<void()> onDone) {
  _onDone = std::move(onDone);
  // If nothing is pending any more, no handler will come to make this check later.
  TellIfAllHaveArrived();
}

// The pointer leads into the list, so a Load that adds an entry can invalidate it.
const engine::PdfPicture* PictureLoader::Find(const Descriptor& picture) const {
  const std::size_t index = IndexOf(picture);
  return index < _downloads.size() && _downloads[index].Picture ? &*_downloads[index].Picture : nullptr;
}

std::size_t PictureLoader::IndexOf(const Descriptor& picture) const {
  const auto isIt = [&](const Download& download) { return SameTexture(download.Name, picture); };
  return std::size_t(std::ranges::find_if(_downloads, isIt) - _downloads.begin());
}

void PictureLoader::Take(Download& download) {
  // The token is taken out first, so that the entry counts as ended even if reading the picture
  // throws.
  const Ref<IDownloadToken> token = std::exchange(download.Token, {});
  try {
    download.Picture.emplace(ResultOf<Ref<ITexture>>(*token)->GetPngTexture());
  } catch (const std::exception& error) {
    LeaveOut(error);
  }
}

void PictureLoader::TellIfAllHaveArrived() {
  const bool isPending = std::ranges::any_of(_downloads, [](const Download& download) { return bool(download.Token); });
  // Emptying _onDone before the call makes it run once. The function then lives outside the
  // loader, which it may destroy.
  if (!isPending && _onDone) std::exchange(_onDone, {})();
}

}  // namespace tessor
