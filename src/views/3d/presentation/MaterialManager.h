#pragma once
#include <string>

#include "utility/Ref.h"

namespace tessor {

struct Construction;
struct Material;

namespace Presentation::MaterialManager {

// A material that refers to the renderer's built-in preset of this name.
Ref<Material> CorePreset(std::string name);
Ref<Material> DefaultLoadingMaterial();  // for the placeholder box of an object that is downloading

// The materials of surfaces without a covering. They are shared: clone one before changing it.
const Ref<Material>& DefaultConstructionMaterial();
const Ref<Material>& DefaultFloorMaterial();
const Ref<Material>& DefaultWallMaterial();  // also of ceilings, blocks, slopes and reveals
const Ref<Material>& GetDefaultMaterialForConstruction(const Construction* construction);  // `construction` may be null

}  // namespace Presentation::MaterialManager
}  // namespace tessor
