/*
 * Builds a fixed table of named materials once, in the constructor, and afterwards only looks them
 * up. Callers get the stored object itself, so changing it changes it for everyone who holds that
 * preset. MaterialCache therefore copies a preset before it sets a colour and textures of its own.
 */
#include "frontend/scene3d/MaterialManager.h"

#include "frontend/scene3d/Patterns.h"
#include "model/settings/Settings.h"
#include "utility/Errors.h"

namespace tessor {
namespace {

constexpr const char *Matt = "MobileColored", *Rough = "MobileTexturedColored", *Clear = "MobileColoredAlpha",
                     *Shiny = "MobileColoredSpecularReflect";

// Replaces the whole value table, so values set beforehand are lost. The specular colour is a grey
// of half the glossiness: 0.5 gives 0.25.
engine::Material WithShine(engine::Material material, float glossiness, float reflectivity, bool isMetal = false) {
  material.Values = {{"_Glossiness", glossiness},
                     {"_SpecColor", Float4(Float3(glossiness / 2), 1)},
                     {"_Reflect", reflectivity},
                     {"_Metalness", int(isMetal)}};
  return material;
}

}  // namespace

MaterialManager::MaterialManager() {
  // One texture serves both rough presets. Its greys run from just above 0.96 to 1, so each preset
  // keeps nearly its full colour.
  const Ref<engine::Texture> plaster = PaintSpeckles(0.04f);
  const std::pair<std::string, engine::Material> presets[] = {
      {"DEFAULT", {Matt, {0.88f, 0.88f, 0.88f, 1}}},
      {"CONCRETE", {Rough, {0.93f, 0.925f, 0.91f, 1}, plaster}},
      {"FLOOR_DEFAULT", {Rough, {0.72f, 0.71f, 0.69f, 1}, plaster}},
      {Settings::SanitaryMirrorMaterialPresetName, {"Mirror"}},

      // Translucent materials for placeholders, previews and the selection
      {"LOADING_DEFAULT", {Clear, {1, 0.85f, 0.3f, 0.5f}}},
      {"PLACE_PREVIEW", {Clear, {0.3f, 0.8f, 0.45f, 0.5f}}},
      {"REGION_ASSIGN_PREVIEW", {Clear, {1, 0.6f, 0.2f, 0.45f}}},
      {"SELECTION", {Clear, {0.2f, 0.5f, 1, 0.16f}}},

      // Doors and windows. GLASS is very faint, because a view through a window passes four glass surfaces.
      {"WOOD", WithShine({"MobileTexturedColoredSpecular", {0.86f, 0.71f, 0.53f, 1}, PaintVeneer()}, 0.25f, 0)},
      {"WHITE", WithShine({Shiny, {0.96f, 0.96f, 0.95f, 1}}, 0.5f, 0.06f)},
      {"METAL", WithShine({Shiny, {0.78f, 0.79f, 0.81f, 1}}, 0.6f, 0.55f, true)},
      {"GLASS", WithShine({"MobileColoredSpecularReflectAlpha", {0.8f, 0.9f, 0.92f, 0.06f}}, 0.95f, 0.06f)},
      {"RUBBER", {Matt, {0.13f, 0.13f, 0.13f, 1}}},
  };
  for (const auto& [name, material] : presets) _presets[name] = New<engine::Material>(material);
}

Ref<engine::Material> MaterialManager::GetMaterial(const std::string& presetName) const {
  // Checked first so that the error names the preset, which the exception from at() wouldn't do.
  if (!HasMaterial(presetName)) throw InvalidOperationError("There is no material preset " + presetName);
  return _presets.at(presetName);
}

}  // namespace tessor
