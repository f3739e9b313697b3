#pragma once
#include <map>
#include <string>
#include <variant>

#include "engine/graphics/Texture.h"
#include "math/vectors/Float4.h"
#include "utility/Ref.h"

namespace tessor::engine {

using MaterialValue = std::variant<int, float, Float4, Ref<Texture>, Ref<CubeTexture>>;

// The name of a shader and the values it is drawn with. An unknown shader logs one warning and draws as a plain lit
// surface.
struct Material {
  std::string Shader;
  Float4 Colour{1, 1, 1, 1};
  Ref<Texture> MainTexture = {};  // null: plain white
  std::map<std::string, MaterialValue> Values = {};

  bool operator==(const Material&) const = default;
};

}  // namespace tessor::engine
