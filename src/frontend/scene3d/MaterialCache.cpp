/*
 * Turns the planner's materials into engine materials, building one on the first request and
 * handing the same object to later requests with an equal material. A miss leads either to a
 * shared preset or to a new material whose shader, shine and colour are set at once. Its pictures
 * are written into that same object as they arrive, so surfaces that already use the material
 * change with it.
 */
#include "frontend/scene3d/MaterialCache.h"

#include <algorithm>
#include <utility>

#include "catalogue/resources/ResourcesProvider.h"
#include "frontend/drawing/CoreTexture.h"

namespace tessor {
namespace {

// Hands out the preset object itself, not a copy, so a change to the returned material reaches its
// other users.
Ref<engine::Material> GetCorePreset(const MaterialManager& presets, const std::string& name) {
  if (name.empty()) throw InvalidOperationError("Core material should have a defined preset!");
  if (presets.HasMaterial(name)) return presets.GetMaterial(name);
  throw NotImplementedError("This material is not found" + name);
}

void SetShine(const Material& source, engine::Material& material) {
  if (source.Float.HasValue("reflectivity")) material.Values["_Reflect"] = source.Float["reflectivity"];
  if (source.Float.HasValue("specular")) {
    const float shine = source.Float["specular"];
    material.Values["_SpecColor"] = Float4(shine, shine, shine, 1);
  }
  if (source.Float.HasValue("glossiness")) material.Values["_Glossiness"] = source.Float["glossiness"];
  if (source.Boolean["is-metal"]) material.Values["_Metalness"] = 1;
}

}  // namespace

// A diffuse texture takes precedence over a diffuse colour. For example, a colour with specular,
// reflectivity and a transparency above 0 gives "MobileColoredSpecularReflectAlpha", the shader
// that the GLASS preset names too.
std::string ComposeShaderName(const Material& material) {
  const auto names = [&](const char* value) { return material.Float.HasValue(value); };
  const bool isTextured = material.Texture.HasValue("diffuse"), isColoured = material.Color.HasValue("diffuse");
  std::string name = isTextured ? "MobileTextured" : "Mobile";
  if (!isTextured && isColoured) name += "Colored";
  if (material.Texture.HasValue("bump") || material.Texture.HasValue("normal")) name += "Bumped";
  if (names("specular")) name += "Specular";
  if (names("reflectivity")) name += "Reflect";
  if (material.Float["transparency"] > 0) name += "Alpha";
  if (!isTextured && !isColoured) name += "TexturedSpecular";
  if (names("glossy")) name += "Textured";
  if (names("emissivity")) name += "Emissive";
  return name;
}

Ref<engine::Texture> ConvertToGrayscale(const engine::Texture& source) {
  const auto greys = New<engine::Texture>(source.Width(), source.Height());
  std::ranges::transform(source.Pixels(), greys->Edit().begin(), [](const engine::Pixel& pixel) {
    // The weights add up to 1 and the 0.5 rounds to the nearest grey, so white gives 255.5, which
    // is cut to 255 and doesn't overflow.
    const auto grey = std::uint8_t(0.2126f * pixel.R + 0.7152f * pixel.G + 0.0722f * pixel.B + 0.5f);
    return engine::Pixel{grey, grey, grey, 255};
  });
  return greys;
}

Ref<engine::Texture> GreyscaleToNormal(const engine::Texture& source, float strength) {
  const int width = source.Width(), height = source.Height();
  const auto normals = New<engine::Texture>(width, height);
  const Ref<engine::Texture> greys = ConvertToGrayscale(source);
  // Only points into the pixels of greys, which must therefore live as long as this does.
  const std::span<const engine::Pixel> heights = greys->Pixels();
  const std::span<engine::Pixel> slopes = normals->Edit();
  const float scale = std::clamp(strength, 0.0f, 10.0f);
  // Maps a height difference to a byte, with 128 for level ground. At scale 1, heights of 100
  // before and 151 after give (-0.2 + 1) * 127.5 + 0.5 = 102.5, stored as 102: the normal leans
  // away from the rise. Larger scales can leave the byte's range, hence the clamp.
  const auto slope = [&](const engine::Pixel& before, const engine::Pixel& after) {
    return std::uint8_t(std::clamp((scale * float(before.R - after.R) / 255 + 1) * 127.5f + 0.5f, 0.0f, 255.0f));
  };
  for (int y = 0; y < height; ++y) {
    // Adding height first keeps the remainder from going negative: row(-1) is the last row.
    const auto row = [&](int number) { return heights.subspan(std::size_t((number + height) % height * width)); };
    const auto here = row(y), below = row(y - 1), above = row(y + 1);
    for (int x = 0; x < width; ++x) {
      const std::uint8_t right = slope(here[std::size_t((x + width - 1) % width)], here[std::size_t((x + 1) % width)]);
      const std::uint8_t up = slope(below[std::size_t(x)], above[std::size_t(x)]);
      slopes[std::size_t(y * width + x)] = {right, up, 255, up};
    }
  }
  return normals;
}

MaterialCache::MaterialCache(Ref<IResourcesProvider> resources, std::function<void()> onTextured)
    : _resources(std::move(resources)), _onTextured(std::move(onTextured)) {}

Ref<engine::Material> MaterialCache::GetOrAddMaterial(const Material& coreMaterial) {
  const auto known = _materials.find(coreMaterial);
  if (known != _materials.end()) return known->second;
  const Ref<engine::Material> material = coreMaterial.Boolean["core_material"]
                                             ? GetCorePreset(_presets, coreMaterial.String["preset"])
                                             : MakeMaterial(coreMaterial);
  _materials.emplace(coreMaterial, material);
  return material;
}

Ref<engine::Material> MaterialCache::MakeMaterial(const Material& source) {
  const auto material = New<engine::Material>();
  // The preset is copied, since colour and textures are changed below and the shared one must stay
  // as it is.
  if (const std::string& preset = source.String["preset"]; _presets.HasMaterial(preset)) {
    *material = *_presets.GetMaterial(preset);
  } else {
    material->Shader = source.String.HasValue("shader") ? source.String["shader"] : ComposeShaderName(source);
    SetShine(source, *material);
  }
  material->Colour = source.Color["diffuse"];
  // Full transparency still leaves an alpha of 0.1, and 0.5 gives 0.6. At 0 the colour keeps its
  // own alpha.
  if (const float transparency = source.Float["transparency"]; transparency > 0)
    material->Colour.W = 1.1f - transparency;
  if (_resources) LoadTextures(source, material);
  return material;
}

void MaterialCache::LoadTextures(const Material& source, const Ref<engine::Material>& material) {
  const auto& textures = source.Texture;
  const auto setSlopes = [material](const Ref<engine::Texture>& slopes) {
    slopes->Wrap = engine::TextureWrap::Repeat;
    material->Values["_BumpMap"] = slopes;
    material->Values["_BumpScale"] = 1.0f;
  };
  if (textures.HasValue("diffuse")) {
    LoadTexture(textures["diffuse"], [this, material](const Ref<engine::Texture>& picture) {
      material->MainTexture = picture;
      _onTextured();
    });
  }
  // A normal map wins over a bump map, as both end up in _BumpMap.
  if (textures.HasValue("normal")) {
    LoadTexture(textures["normal"], setSlopes);
  } else if (textures.HasValue("bump")) {
    LoadTexture(textures["bump"],
                [setSlopes](const Ref<engine::Texture>& heights) { setSlopes(GreyscaleToNormal(*heights, 1)); });
  }
}

// `apply` is not called for a download that fails or isn't a picture, so the material keeps its plain colour.
void MaterialCache::LoadTexture(const Ref<const ITextureDescriptor>& descriptor,
                                const std::function<void(const Ref<engine::Texture>&)>& apply) {
  const Ref<IDownloadToken> token = _resources->StartLoadingTexture(descriptor);
  // Holds the token by plain reference, so the handler doesn't own the token it belongs to;
  // _tokens keeps it alive.
  const auto use = [&download = *token, apply] {
    const auto texture = As<CoreTexture>(ResultOf<Ref<ITexture>>(download));
    if (!texture) return;
    texture->Image->Wrap = engine::TextureWrap::Repeat;
    apply(texture->Image);
  };
  // A texture that is ready is applied before GetOrAddMaterial returns, so _onTextured can run
  // before the caller has the material or the cache has stored it.
  if (token->IsDownloaded()) {
    use();
  } else {
    token->DownloadFinished(use);
  }
  _tokens.push_back(token);
}

}  // namespace tessor
