#pragma once
#include <map>
#include <string>

#include "engine/graphics/Material.h"

namespace tessor {

// The preset materials, which the planner asks for by name.
class MaterialManager {
 public:
  MaterialManager();
  bool HasMaterial(const std::string& presetName) const { return _presets.contains(presetName); }
  Ref<engine::Material> GetMaterial(const std::string& presetName) const;  // raises an error for an unknown name

 private:
  std::map<std::string, Ref<engine::Material>> _presets;
};

}  // namespace tessor
