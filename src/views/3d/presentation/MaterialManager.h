#pragma once
#include <string>

#include "utility/Ref.h"

namespace tessor {

struct Construction;
struct Material;

namespace Presentation::MaterialManager {

// A material that whoever draws the scene has prepared under this name.
Ref<Material> CorePreset(std::string name);
Ref<Material> DefaultLoadingMaterial();  // of a box that stands in for something

// What is seen of a surface without covering. Everybody shares these: clone one before changing it.
const Ref<Material>& DefaultConstructionMaterial();
const Ref<Material>& DefaultFloorMaterial();
const Ref<Material>& DefaultWallMaterial();  // also of ceilings, blocks, slopes and reveals
const Ref<Material>& GetDefaultMaterialForConstruction(const Construction* construction);  // or of none

}  // namespace Presentation::MaterialManager
}  // namespace tessor
