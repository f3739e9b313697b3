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
  engine::Template Terrain;             // builds the ground; empty for no ground
  bool HasGrid = false;                 // the ground is a grid, shown only while the 3D grid is switched on
  std::optional<Float4> Ground = {};    // the sky's colour below the horizon, where the terrain has ended
  std::optional<Float4> Backdrop = {};  // one plain colour in place of the sky
};

const std::vector<Environment>& Environments();
// The environment of this name, or the default environment if the name is unknown.
const Environment& GetEnvironment(std::string_view name);

}  // namespace EnvironmentManager
}  // namespace tessor
