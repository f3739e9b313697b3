#pragma once
#include <functional>
#include <map>
#include <vector>

#include "engine/pdf/PdfDocument.h"
#include "utility/Ref.h"

namespace tessor {

class IDownloadToken;
class ResourceDownloadManager;
struct IResourcesProvider;
struct ITexture;
struct ITextureDescriptor;

// Loads catalogue pictures for the report and draws them: at once if they are cached, else when they arrive, on top of
// whatever was drawn in the meantime. A picture that fails to load is left out.
class PictureLoader {
 public:
  using Draw = std::function<void(const engine::PdfPicture&)>;

  explicit PictureLoader(const Ref<ResourceDownloadManager>& downloads);  // with null, no pictures are drawn
  PictureLoader(const PictureLoader&) = delete;
  PictureLoader& operator=(const PictureLoader&) = delete;

  void Load(const Ref<const ITextureDescriptor>& picture, Draw draw);
  // Calls onDone once, as soon as no download is pending. The callback may destroy the loader.
  void WhenAllAreDrawn(std::function<void()> onDone);

 private:
  void DrawResult(const IDownloadToken& download, const Draw& draw);
  void End(const IDownloadToken* download);
  void TellIfAllAreDrawn();

  const Ref<IResourcesProvider> _resources;
  std::map<Ref<const ITexture>, engine::PdfPicture> _pictures;  // those already converted for the PDF
  std::vector<Ref<IDownloadToken>> _downloads;                  // those still pending
  std::function<void()> _onDone;
};

}  // namespace tessor
