#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "engine/pdf/PdfDocument.h"
#include "utility/Ref.h"

namespace tessor {

class IDownloadToken;
class ResourceDownloadManager;
struct IResourcesProvider;
struct ITextureDescriptor;

// Loads the catalogue pictures of the report. It is drawn when all of them have arrived, so that each picture gets its
// place among the shapes of its plan. A picture that fails to load is left out.
class PictureLoader {
 public:
  using Descriptor = Ref<const ITextureDescriptor>;

  explicit PictureLoader(const Ref<ResourceDownloadManager>& downloads);  // with null, no pictures are drawn
  PictureLoader(const PictureLoader&) = delete;
  PictureLoader& operator=(const PictureLoader&) = delete;

  void Load(const Descriptor& picture);
  // Calls onDone once, as soon as no download is pending. The callback may destroy the loader.
  void WhenAllHaveArrived(std::function<void()> onDone);
  const engine::PdfPicture* Find(const Descriptor& picture) const;  // null if it hasn't arrived

 private:
  struct Download {
    Descriptor Name;
    Ref<IDownloadToken> Token;  // null once the download has ended
    std::optional<engine::PdfPicture> Picture;
  };
  std::size_t IndexOf(const Descriptor& picture) const;
  void Take(Download& download);
  void TellIfAllHaveArrived();

  const Ref<IResourcesProvider> _resources;
  std::vector<Download> _downloads;  // one for each different picture
  std::function<void()> _onDone;
};

}  // namespace tessor
