#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/SceneObject.h"
#include "math/vectors/Float4.h"

namespace tessor {

// What lies around the room in 3D.
namespace EnvironmentManager {

struct Environment {
  std::string IdentificationName;
  engine::Template Terrain;             // empty: nothing
  bool HasGrid = false;                 // its ground is shown with the grid only
  std::optional<Float4> Backdrop = {};  // one plain colour in place of the sky
};

const std::vector<Environment>& Environments();
// The one of this name, or else the usual one.
const Environment& GetEnvironment(std::string_view name);

}  // namespace EnvironmentManager
}  // namespace tessor
