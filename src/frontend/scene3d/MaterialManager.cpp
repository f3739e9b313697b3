#include "frontend/scene3d/MaterialManager.h"

#include <random>

#include "model/Settings.h"

namespace tessor {
namespace {

constexpr const char *Matt = "MobileColored", *Grained = "MobileTexturedColored", *Varnished = "MobileColoredSpecular",
                     *Clear = "MobileColoredAlpha";

const struct {
  const char* Name;
  const char* Shader;
  Float4 Colour;
} Presets[] = {
    {"DEFAULT", Matt, {0.88f, 0.88f, 0.88f, 1}},
    {"CONCRETE", Grained, {0.86f, 0.85f, 0.82f, 1}},
    {"FLOOR_DEFAULT", Grained, {0.70f, 0.67f, 0.63f, 1}},

    // What isn't there yet, or lies around something
    {"LOADING_DEFAULT", Clear, {1, 0.85f, 0.3f, 0.5f}},
    {"PLACE_PREVIEW", Clear, {0.3f, 0.8f, 0.45f, 0.5f}},
    {"REGION_ASSIGN_PREVIEW", Clear, {1, 0.6f, 0.2f, 0.45f}},
    {"SELECTION", Clear, {0.2f, 0.5f, 1, 0.25f}},

    // Doors and windows
    {"WOOD", Varnished, {0.71f, 0.53f, 0.36f, 1}},
    {"WHITE", Varnished, {0.95f, 0.95f, 0.94f, 1}},
    {"METAL", "MobileColoredSpecularReflect", {0.75f, 0.76f, 0.78f, 1}},
    {"GLASS", "MobileColoredSpecularAlpha", {0.70f, 0.85f, 0.85f, 0.25f}},
    {"RUBBER", Matt, {0.13f, 0.13f, 0.13f, 1}},
};

// Plaster. It has no direction that one could see.
Ref<engine::Texture> MakeGrain() {
  constexpr int side = 128;
  const auto grain = New<engine::Texture>(side, side);
  grain->Wrap = engine::TextureWrap::Repeat;
  std::mt19937 random(1);
  for (engine::Pixel& pixel : grain->Edit()) {
    const auto grey = std::uint8_t(243 + random() % 13);
    pixel = {grey, grey, grey, 255};
  }
  return grain;
}

}  // namespace

MaterialManager::MaterialManager() {
  const Ref<engine::Texture> grain = MakeGrain();
  for (const auto& [name, shader, colour] : Presets) {
    const auto material = New<engine::Material>(engine::Material{shader, colour});
    if (shader == Grained) material->MainTexture = grain;
    _presets[name] = material;
  }
  _presets["METAL"]->Values = {{"_Metalness", 1}, {"_Reflect", 0.35f}};
  _presets[Settings::SanitaryMirrorMaterialPresetName] = New<engine::Material>(engine::Material{"Mirror"});
}

Ref<engine::Material> MaterialManager::Find(const std::string& presetName) const {
  const auto preset = _presets.find(presetName);
  return preset == _presets.end() ? Ref<engine::Material>() : preset->second;
}

}  // namespace tessor
