/*
 * Hands out materials and geometry through callbacks, at once if the download is already done and
 * otherwise when it finishes. Both material loaders differ only in the request they start and
 * share the delivery in `GiveMaterial`. For room objects a box stands in until the model arrives,
 * and it is replaced by a magenta one on failure. The caller has to keep the returned token, since
 * it owns the callbacks that are still waiting.
 */
#include "views/3d/presentation/LoaderHelpers.h"

#include <utility>

#include "catalogue/resources/ResourcesProvider.h"
#include "geometry/MeshBuilder.h"
#include "geometry/RenderGeometry.h"
#include "math/vectors/Colors.h"
#include "model/elements/RoomObject.h"
#include "views/3d/presentation/MaterialManager.h"

namespace tessor {
namespace {

// The token owns the callback, so the callback captures a plain reference to it: a Ref would make a cycle.
Ref<IDownloadToken> GiveMaterial(Ref<IDownloadToken> token, MaterialLoaderHelper::OnMaterial onMaterial) {
  // The result is read only when `give` runs, which is after the download has finished on either
  // path.
  const auto give = [&download = *token, onMaterial = std::move(onMaterial)] {
    onMaterial(ResultOf<Ref<const Material>>(download));
  };
  if (token->IsDownloaded()) {
    give();
  } else {
    token->DownloadFinished(give);
  }
  return token;
}

MaterialObject MakeBox(const Float3& size, Ref<const Material> material) {
  return {MeshBuilder::BuildCuboid(size.X, size.Y, size.Z), std::move(material)};
}

}  // namespace

Ref<IDownloadToken> MaterialLoaderHelper::LoadMaterial(const std::string& manufacturer, const std::string& objectId,
                                                       OnMaterial onMaterial) {
  if (!_provider) return {};
  // No error handler is registered here, so a failed download leaves the surface with whatever
  // material it had.
  return GiveMaterial(_provider->StartLoadingMaterial({manufacturer, objectId}), std::move(onMaterial));
}

Ref<IDownloadToken> MaterialLoaderHelper::LoadTileMaterial(const std::string& manufacturer, const std::string& objectId,
                                                           int tileVariantIndex, OnMaterial onMaterial) {
  if (!_provider) return {};
  return GiveMaterial(_provider->StartLoadingTileMaterial({{manufacturer, objectId}, tileVariantIndex}),
                      std::move(onMaterial));
}

GeometryLoaderHelper::GeometryLoaderHelper(Ref<IResourcesProvider> provider, Ref<const Material> loadingMaterial)
    : _provider(std::move(provider)), _loadingMaterial(std::move(loadingMaterial)) {
  if (!_loadingMaterial) _loadingMaterial = Presentation::MaterialManager::DefaultLoadingMaterial();
}

Ref<IDownloadToken> GeometryLoaderHelper::LoadRoomObject(const RoomObject& roomObject, OnGeometry onGeometry,
                                                         std::function<void()> onDownloadSuccess) {
  // The box has the size from the catalogue: the object's transform stretches it, as it does the real model.
  const Float3 size = roomObject.Data->Dimensions.ToMM();
  if (!_provider) {
    // The box is final in this case, and `onDownloadSuccess` is not called. The geometry is a
    // temporary, so the callback must not keep a reference to it.
    onGeometry(MakeBox(size, _loadingMaterial));
    return {};
  }
  const Ref<IDownloadToken> token = ResourceProviderExtensions::StartLoadingGeometry(*_provider, roomObject);
  // `onGeometry` is copied, not moved, because the box below and the error handler need it too.
  const auto give = [&download = *token, onGeometry, onDownloadSuccess] {
    onGeometry(*ResultOf<Ref<const IGeometry>>(download));
    if (onDownloadSuccess) onDownloadSuccess();
  };
  // A finished download skips the box, so the callback gets the real model straight away and only
  // once.
  if (token->IsDownloaded()) {
    give();
    return token;
  }
  // The box goes out before the handlers are registered, so it cannot replace a model that has
  // already been delivered. The callback must expect a second call that supersedes this one.
  onGeometry(MakeBox(size, _loadingMaterial));
  token->DownloadFinished(give);
  token->DownloadError(
      [onGeometry, size](const DataRetrievalException&) { onGeometry(MakeBox(size, New<Material>(Colors::Magenta))); });
  return token;
}

}  // namespace tessor
