#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "engine/Rect.h"
#include "math/BoundingSphere.h"
#include "math/Float4.h"
#include "math/Float4x4.h"

namespace tessor::engine {

class GlProgram;
class MeshRenderer;
class SceneDrawing;
struct Material;
struct Shading;

// What is seen from one place in one direction.
struct View {
  Float4x4 Projection = Float4x4::Identity();  // from the world to OpenGL's clip space
  Float3 Eye;
  std::uint32_t Layers = ~0u;
  Rect Pixels;  // of the target
  bool Sky = false;
  Float4 Background{1, 1, 1, 1};
};

// Draws the meshes that one view shows into the target in use: solid ones, then transparent ones from far to near, then
// those that lie on top of everything.
class ViewDrawing {
 public:
  ViewDrawing(const View& view, SceneDrawing& scene) : _view(view), _scene(scene) {}
  void Draw();

 private:
  struct Item {
    const MeshRenderer* Renderer;
    const engine::Shading* Shading;
    Float4x4 World;
    Float3 Centre;
  };

  void Clear() const;
  void DrawSky() const;
  void Collect();
  void DrawItems(std::span<const Item> items) const;
  const GlProgram& UseProgram(const Shading& shading) const;
  void SetLights(const GlProgram& program) const;
  void SetSurroundings(const GlProgram& program, const Item& item) const;

  const View& _view;
  SceneDrawing& _scene;
  std::vector<Item> _solid, _transparent, _overlay;
};

}  // namespace tessor::engine
