#pragma once
#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/graphics/Material.h"
#include "frontend/scene3d/MaterialManager.h"
#include "geometry/Material.h"

namespace tessor {

class IDownloadToken;
struct IResourcesProvider;

// Makes the platform's materials of the planner's. Equal ones share theirs, and get their pictures when these arrive.
class MaterialCache {
 public:
  // Without a provider, no pictures come. `onTextured` is called for each one that changes how a surface looks.
  MaterialCache(Ref<IResourcesProvider> resources, std::function<void()> onTextured);

  // Raises an error for a material of the platform's own that doesn't exist.
  Ref<engine::Material> GetOrAddMaterial(const Material& coreMaterial);

 private:
  struct Hash {
    std::size_t operator()(const Material& material) const { return material.GetHashCode(); }
  };
  Ref<engine::Material> MakeMaterial(const Material& source);
  void LoadTextures(const Material& source, const Ref<engine::Material>& material);
  void LoadTexture(const Ref<const ITextureDescriptor>& descriptor,
                   const std::function<void(const Ref<engine::Texture>&)>& apply);

  const MaterialManager _presets;
  const Ref<IResourcesProvider> _resources;
  const std::function<void()> _onTextured;
  std::unordered_map<Material, Ref<engine::Material>, Hash> _materials;
  std::vector<Ref<IDownloadToken>> _tokens;
};

// The name of the shader that shows what the material names.
std::string ComposeShaderName(const Material& material);

// Each pixel as an opaque grey that looks as bright as its colour.
Ref<engine::Texture> ConvertToGrayscale(const engine::Texture& source);

// A picture of slopes, from one in which light means high. Neighbours beyond its edge are those of the opposite one.
Ref<engine::Texture> GreyscaleToNormal(const engine::Texture& source, float strength);

}  // namespace tessor
