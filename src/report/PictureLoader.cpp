#include "report/PictureLoader.h"

#include <utility>

#include "catalogue/resources/ResourcesProvider.h"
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

void PictureLoader::Load(const Ref<const ITextureDescriptor>& picture, Draw draw) {
  if (!_resources || !picture) return;
  const Ref<IDownloadToken> download = _resources->StartLoadingTexture(picture);
  if (download->IsDownloaded()) return DrawResult(*download, draw);

  _downloads.push_back(download);
  const IDownloadToken* const token = download.get();
  download->DownloadFinished([this, token, draw = std::move(draw)] {
    DrawResult(*token, draw);
    End(token);
  });
  download->DownloadError([this, token](const DataRetrievalException& error) {
    LeaveOut(error);
    End(token);
  });
}

void PictureLoader::DrawResult(const IDownloadToken& download, const Draw& draw) {
  try {
    const auto texture = ResultOf<Ref<ITexture>>(download);
    auto picture = _pictures.find(texture);
    if (picture == _pictures.end())
      picture = _pictures.emplace(texture, engine::PdfPicture(texture->GetPngTexture())).first;
    draw(picture->second);
  } catch (const std::exception& error) {
    LeaveOut(error);
  }
}

void PictureLoader::WhenAllAreDrawn(std::function<void()> onDone) {
  _onDone = std::move(onDone);
  TellIfAllAreDrawn();
}

void PictureLoader::End(const IDownloadToken* download) {
  std::erase_if(_downloads, [&](const Ref<IDownloadToken>& other) { return other.get() == download; });
  TellIfAllAreDrawn();
}

void PictureLoader::TellIfAllAreDrawn() {
  if (_downloads.empty() && _onDone) std::exchange(_onDone, {})();
}

}  // namespace tessor
