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

// Primitives drawn at once, inside OnRendered. Their z never clips or hides them.
class ImmediateDrawing {
 public:
  // For cameras, before OnRendered: how points of the world appear, and in which pixels of the target.
  void Start(const Float4x4& transform, Rect pixels);

  void Save();  // the transform and the viewport
  void Restore();
  void PixelSpace();             // one unit is one pixel, from the bottom left of the camera's rectangle
  void PixelSpace(Rect pixels);  // the viewport shows these coordinates
  void Viewport(Rect pixels);    // of the target

  void Use(const Material& material);  // its values are read when a primitive ends
  void Begin(PrimitiveKind kind);
  void End();                  // does nothing without Begin
  void Colour(Float4 colour);  // outlives End
  void TextureCoordinate(Float2 coordinate);
  void Emit(Float3 position);
  void Draw(PrimitiveKind kind, const VertexList& vertices);

  std::function<void(PrimitiveKind, const Material&, std::span<const Vertex>)> Observer;  // tests see every primitive

 private:
  struct Space {
    Float4x4 Transform = Float4x4::Identity();
    Rect Viewport;
  };

  void Show(PrimitiveKind kind, std::span<const Vertex> vertices, const GpuCopy& copy, bool uploadOnce);

  Space _space;
  std::vector<Space> _saved;
  Rect _camera;

  const Material* _material = nullptr;  // none: the vertices' colours
  PrimitiveKind _kind = PrimitiveKind::Triangles;
  bool _begun = false;
  Vertex _next{{0, 0, 0}, {0, 0}, {1, 1, 1, 1}};
  std::vector<Vertex> _vertices;
  GpuCopy _gpu;
};

}  // namespace tessor::engine
