#pragma once
#include <cstdint>
#include <functional>
#include <span>
#include <vector>

#include "engine/Rect.h"
#include "engine/graphics/Material.h"
#include "math/primitives/BoundingBoxN.h"
#include "math/vectors/Float2.h"
#include "math/vectors/Float4.h"
#include "math/vectors/Float4x4.h"

namespace tessor::engine {

class GlProgram;
class MeshRenderer;
class ReflectionProbe;
class SceneDrawing;
struct Mesh;
struct Shading;

// What is seen from one place in one direction.
struct View {
  Float4x4 Projection = Float4x4::Identity();  // from the world to OpenGL's clip space
  Float3 Eye;
  std::uint32_t Layers = ~0u;
  Float2 Size;  // pixels
  bool Sky = false;
  Float4 Background{1, 1, 1, 1};

  bool operator==(const View&) const = default;
};

// Draws the meshes that one view shows into the target in use: solid ones, then transparent ones from far to near, then
// those that lie on top of everything.
class ViewDrawing {
 public:
  // All that the picture depends on: equal contents look the same.
  struct Contents {
    struct Thing {
      Ref<engine::Mesh> Mesh;
      Float4x4 World;
      std::size_t Material;  // its place in the list
      bool operator==(const Thing&) const = default;
    };

    engine::View View;
    std::vector<Thing> Things;
    std::vector<Material> Materials;
    std::vector<Float4> Lights;  // place and range, then colour
    std::vector<Ref<CubeTexture>> Cubes;

    bool operator==(const Contents&) const = default;
  };

  ViewDrawing(const View& view, SceneDrawing& scene);

  // `shift` is in pixels. `afterSolids` finds their depths in the target, and may use other programs and textures.
  void Draw(const Rect& pixels, Float2 shift = {}, const std::function<void()>& afterSolids = {}) const;
  Contents GetContents() const;

 private:
  struct Item {
    const MeshRenderer* Renderer;
    const engine::Shading* Shading;
    Float4x4 World;
    Float3 Centre;
  };

  struct PlacedProbe {
    const ReflectionProbe* Probe;
    BoundingBoxN<Float3> Bounds;
  };

  const ReflectionProbe* FindProbe(const Float3& point) const;
  void Clear(const Rect& pixels) const;
  void DrawSky() const;
  void DrawItems(std::span<const Item> items, const Float4x4& projection) const;
  const GlProgram& UseProgram(const Shading& shading, const Float4x4& projection) const;
  void SetLights(const GlProgram& program) const;
  void SetSurroundings(const GlProgram& program, const Item& item) const;

  const View _view;
  const SceneDrawing& _scene;
  std::vector<Item> _solid, _transparent, _overlay;
  std::vector<PlacedProbe> _probes;  // those that have a cube
};

}  // namespace tessor::engine
