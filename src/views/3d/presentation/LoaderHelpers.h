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

// What a catalogue offers reaches the scene through these, now or later. The callbacks come as long as the returned
// token lives. Without a provider nothing ever arrives, and the token is empty.

class MaterialLoaderHelper {
 public:
  using OnMaterial = std::function<void(const Ref<const Material>&)>;

  explicit MaterialLoaderHelper(Ref<IResourcesProvider> provider) : _provider(std::move(provider)) {}

  // The callback comes at once for a material that is there, and never for one that can't be had.
  Ref<IDownloadToken> LoadMaterial(const std::string& manufacturer, const std::string& objectId, OnMaterial onMaterial);
  // Of one of the tile's pictures, which count from 1.
  Ref<IDownloadToken> LoadTileMaterial(const std::string& manufacturer, const std::string& objectId,
                                       int tileVariantIndex, OnMaterial onMaterial);

 private:
  Ref<IResourcesProvider> _provider;
};

class GeometryLoaderHelper {
 public:
  using OnGeometry = std::function<void(const IGeometry&)>;

  // Objects on their way are shown as boxes of this material.
  explicit GeometryLoaderHelper(Ref<IResourcesProvider> provider, Ref<const Material> loadingMaterial = {});

  // Gives the object's geometry, or until it arrives a box of its size. A box in magenta stays if it can't be had.
  Ref<IDownloadToken> LoadRoomObject(const RoomObject& roomObject, OnGeometry onGeometry,
                                     std::function<void()> onDownloadSuccess = {});

 private:
  Ref<IResourcesProvider> _provider;
  Ref<const Material> _loadingMaterial;
};

}  // namespace tessor
