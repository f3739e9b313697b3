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
class SceneObject;
struct Mesh;
struct Shading;

// The viewpoint, projection and background of one rendering: a camera's, or one face of a reflection probe's.
struct View {
  Float4x4 Projection = Float4x4::Identity();  // from the world to OpenGL's clip space
  Float3 Eye;
  std::uint32_t Layers = ~0u;
  std::vector<const SceneObject*> Ignored;  // isn't drawn, whatever its layer
  Float2 Size;                              // pixels
  bool Sky = false;
  Float4 Background{1, 1, 1, 1};
  Float4 Ground{1, 1, 1, 1};  // below the horizon of the sky

  bool operator==(const View&) const = default;
};

// Draws the meshes that one view shows into the bound framebuffer: solid ones, then transparent ones from far to near,
// then those that lie on top of everything.
class ViewDrawing {
 public:
  // Everything that the picture depends on. EffectDrawing compares two of these to learn whether the scene has changed.
  struct Contents {
    struct Thing {
      Ref<engine::Mesh> Mesh;
      Float4x4 World;
      std::size_t Material;  // index into Materials
      bool operator==(const Thing&) const = default;
    };

    engine::View View;
    std::vector<Thing> Things;
    std::vector<Material> Materials;
    std::vector<Float4> Lights;  // two entries a light: position and range, then colour
    std::vector<Ref<CubeTexture>> Cubes;
    bool AreCubesRefined = true;

    bool operator==(const Contents&) const = default;
  };

  ViewDrawing(const View& view, SceneDrawing& scene);

  // `shift` moves the picture, in pixels. `afterSolids` is called when the depth buffer holds the solid meshes, and may
  // bind other programs and textures.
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

  const ReflectionProbe* FindProbe(const Item& item) const;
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
