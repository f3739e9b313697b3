#pragma once
#include <functional>
#include <vector>

#include "utility/Ref.h"

namespace tessor {

class IDownloadToken;
class ResourceDownloadManager;
struct IResourcesProvider;
struct ITexture;
struct ITextureDescriptor;

// Draws pictures of catalogues: at once if they are there, else when they arrive, over all that was drawn in the
// meantime. A picture that can't be had is left out.
class PictureLoader {
 public:
  using Draw = std::function<void(const ITexture&)>;

  explicit PictureLoader(const Ref<ResourceDownloadManager>& downloads);  // none: no pictures
  PictureLoader(const PictureLoader&) = delete;
  PictureLoader& operator=(const PictureLoader&) = delete;

  void Load(const Ref<const ITextureDescriptor>& picture, Draw draw);
  // Once, when no picture is missing any more. The loader may end then.
  void WhenAllAreDrawn(std::function<void()> onDone);

 private:
  void End(const IDownloadToken* download);
  void TellIfAllAreDrawn();

  const Ref<IResourcesProvider> _resources;
  std::vector<Ref<IDownloadToken>> _downloads;  // that go on
  std::function<void()> _onDone;
};

}  // namespace tessor
