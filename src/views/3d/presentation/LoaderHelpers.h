#pragma once
#include <functional>
#include <string>

#include "utility/Ref.h"

namespace tessor {

class IDownloadToken;
struct IGeometry;
struct IResourcesProvider;
struct Material;
struct RoomObject;

// The loader helpers fetch catalogue materials and geometry for the scene. Their callbacks are called at once or later,
// as long as the returned token lives. Without a provider nothing is downloaded, and the token is null.

class MaterialLoaderHelper {
 public:
  using OnMaterial = std::function<void(const Ref<const Material>&)>;

  explicit MaterialLoaderHelper(Ref<IResourcesProvider> provider) : _provider(std::move(provider)) {}

  // The callback is called at once for a material that is already downloaded, and never if the download fails.
  Ref<IDownloadToken> LoadMaterial(const std::string& manufacturer, const std::string& objectId, OnMaterial onMaterial);
  // Loads the material of one of a tile's picture variants. `tileVariantIndex` counts from 1.
  Ref<IDownloadToken> LoadTileMaterial(const std::string& manufacturer, const std::string& objectId,
                                       int tileVariantIndex, OnMaterial onMaterial);

 private:
  Ref<IResourcesProvider> _provider;
};

class GeometryLoaderHelper {
 public:
  using OnGeometry = std::function<void(const IGeometry&)>;

  // Objects that are still downloading are shown as boxes of `loadingMaterial`.
  explicit GeometryLoaderHelper(Ref<IResourcesProvider> provider, Ref<const Material> loadingMaterial = {});

  // Calls `onGeometry` with a box of the object's size while the download runs, then with the object's geometry, or
  // with a magenta box if the download fails.
  Ref<IDownloadToken> LoadRoomObject(const RoomObject& roomObject, OnGeometry onGeometry,
                                     std::function<void()> onDownloadSuccess = {});

 private:
  Ref<IResourcesProvider> _provider;
  Ref<const Material> _loadingMaterial;
};

}  // namespace tessor
