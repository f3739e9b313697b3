#pragma once
#include "engine/Component.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "math/vectors/Float4.h"
#include "utility/Ref.h"

namespace tessor::engine {

// The engine draws no shadows, so `Off` and `On` look the same, and `Only` (shadow only) just hides the mesh.
enum class ShadowCasting { Off, On, Only };

// Draws a mesh with its object's transform, without culling back faces.
class MeshRenderer : public Component {
 public:
  Ref<engine::Mesh> Mesh = {};
  Ref<engine::Material> Material = {};
  bool Draws = false, UsesProbes = false;
  ShadowCasting Shadows = ShadowCasting::On;

  void OnEnabled() override;
  void OnDisabled() override;
};

// A point light. In a scene without any, each camera lights the scene from its own position.
class PointLight : public Component {
 public:
  float Range = 10;
  Float4 Colour{1, 1, 1, 1};

  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace tessor::engine
