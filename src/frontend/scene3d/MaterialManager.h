#pragma once
#include <map>
#include <string>

#include "engine/graphics/Material.h"

namespace tessor {

// The materials that the planner asks for by name.
class MaterialManager {
 public:
  MaterialManager();
  Ref<engine::Material> Find(const std::string& presetName) const;  // or none

 private:
  std::map<std::string, Ref<engine::Material>> _presets;
};

}  // namespace tessor
