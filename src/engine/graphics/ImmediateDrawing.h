#pragma once
#include <functional>
#include <span>
#include <vector>

#include "engine/Rect.h"
#include "engine/graphics/GpuCopy.h"
#include "math/vectors/Float2.h"
#include "math/vectors/Float3.h"
#include "math/vectors/Float4x4.h"

namespace tessor::engine {

struct Material;

enum class PrimitiveKind { Lines, Triangles, Quads };

struct Vertex {
  Float3 Position;
  Float2 TextureCoordinate;
  Float4 Colour;
};

struct VertexList {  // uploaded once, when first drawn
  std::vector<Vertex> Vertices;
  GpuCopy Gpu = {};
};

// Draws lines, triangles and quads in immediate mode, from within OnRendered. Their z never clips or hides them.
class ImmediateDrawing {
 public:
  // SceneDrawing calls this before OnRendered, with the camera's view-projection matrix and its viewport in pixels.
  void Start(const Float4x4& transform, Rect pixels);

  void Save();  // pushes the transform and the viewport for Restore
  void Restore();
  void PixelSpace();             // one unit is one pixel, from the bottom left of the camera's rectangle
  void PixelSpace(Rect pixels);  // maps this rectangle of coordinates onto the viewport

  void Use(const Material& material);  // the material is not copied, but read when a primitive ends
  void End();                          // does nothing without Begin
  void Draw(PrimitiveKind kind, const VertexList& vertices);

  // Called with every primitive that is drawn, so that tests can see them.
  std::function<void(PrimitiveKind, const Material&, std::span<const Vertex>)> Observer;

  // Not used by the planner:
  void Viewport(Rect pixels);  // in pixels of the render target
  void Begin(PrimitiveKind kind);
  void Colour(Float4 colour);  // of the following vertices; stays set after End
  void TextureCoordinate(Float2 coordinate);
  void Emit(Float3 position);

 private:
  struct Space {
    Float4x4 Transform = Float4x4::Identity();
    Rect Viewport;
  };

  void Show(PrimitiveKind kind, std::span<const Vertex> vertices, const GpuCopy& copy, bool uploadOnce);

  Space _space;
  std::vector<Space> _saved;
  Rect _camera;

  const Material* _material = nullptr;  // null: only the vertices' colours are used
  PrimitiveKind _kind = PrimitiveKind::Triangles;
  bool _begun = false;
  Vertex _next{{0, 0, 0}, {0, 0}, {1, 1, 1, 1}};
  std::vector<Vertex> _vertices;
  GpuCopy _gpu;
};

}  // namespace tessor::engine
