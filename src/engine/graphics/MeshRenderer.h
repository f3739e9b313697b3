#pragma once
#include "engine/Component.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "math/vectors/Float4.h"
#include "utility/Ref.h"

namespace tessor::engine {

enum class ShadowCasting { Off, On, Only };  // Only: invisible; no shadows are drawn

// Shows a mesh at its object's place, both sides of it.
class MeshRenderer : public Component {
 public:
  Ref<engine::Mesh> Mesh = {};
  Ref<engine::Material> Material = {};
  bool Draws = false, UsesProbes = false;
  ShadowCasting Shadows = ShadowCasting::On;

  void OnEnabled() override;
  void OnDisabled() override;
};

// A lamp. Where there is none, each camera carries one.
class PointLight : public Component {
 public:
  float Range = 10;
  Float4 Colour{1, 1, 1, 1};

  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace tessor::engine
