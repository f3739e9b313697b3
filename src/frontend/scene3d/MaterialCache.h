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

// Converts the planner's materials to engine materials. Equal materials share one engine material, which gets its
// textures as they finish loading.
class MaterialCache {
 public:
  // If `resources` is null, no textures are loaded. `onTextured` is called whenever a diffuse texture has been applied.
  MaterialCache(Ref<IResourcesProvider> resources, std::function<void()> onTextured);

  // Raises an error if a "core_material" names a preset that MaterialManager doesn't have.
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

// Builds the shader's name from the properties that the material has, such as "MobileTexturedBumpedSpecular".
std::string ComposeShaderName(const Material& material);

// Converts each pixel to an opaque grey of the same luminance.
Ref<engine::Texture> ConvertToGrayscale(const engine::Texture& source);

// Makes a normal map from a height map in which light means high. The picture wraps around at its edges.
Ref<engine::Texture> GreyscaleToNormal(const engine::Texture& source, float strength);

}  // namespace tessor
