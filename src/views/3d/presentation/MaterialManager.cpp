/*
 * Makes the materials that refer to a renderer preset by name, and picks the one for a bare
 * construction. The loading material is made anew on each call, whereas the other defaults are
 * created at first use and then shared by all callers.
 */
#include "views/3d/presentation/MaterialManager.h"

#include <utility>

#include "geometry/Material.h"
#include "math/vectors/Colors.h"
#include "model/elements/FloorAndCeiling.h"

namespace tessor::Presentation::MaterialManager {

Ref<Material> CorePreset(std::string name) {
  auto material = New<Material>();
  material->Boolean.Set("core_material", true);
  material->String.Set("preset", std::move(name));
  return material;
}

Ref<Material> DefaultLoadingMaterial() {
  const Ref<Material> material = CorePreset("LOADING_DEFAULT");
  material->Color.Set("diffuse", Colors::Yellow);
  return material;
}

const Ref<Material>& DefaultConstructionMaterial() {
  static const Ref<Material> material = CorePreset("DEFAULT");
  return material;
}

const Ref<Material>& DefaultFloorMaterial() {
  static const Ref<Material> material = CorePreset("FLOOR_DEFAULT");
  return material;
}

const Ref<Material>& DefaultWallMaterial() {
  static const Ref<Material> material = CorePreset("CONCRETE");
  return material;
}

const Ref<Material>& GetDefaultMaterialForConstruction(const Construction* construction) {
  // A null construction gets the general default. Whatever is not a `Floor` falls through to the
  // wall material.
  if (!construction) return DefaultConstructionMaterial();
  return dynamic_cast<const Floor*>(construction) ? DefaultFloorMaterial() : DefaultWallMaterial();
}

}  // namespace tessor::Presentation::MaterialManager
