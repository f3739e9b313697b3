#pragma once
#include <functional>
#include <span>
#include <vector>

#include "engine/Rect.h"
#include "engine/graphics/GpuCopy.h"
#include "math/Float2.h"
#include "math/Float3.h"
#include "math/Float4.h"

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
  void Save();  // the transform and the viewport
  void Restore();
  void PixelSpace();  // one unit is one pixel, from the bottom left of the camera's rectangle
  void PixelSpace(Rect pixels);
  void Viewport(Rect pixels);

  void Use(const Material& material);  // its values are read when a primitive ends
  void Begin(PrimitiveKind kind);
  void End();                  // does nothing without Begin
  void Colour(Float4 colour);  // outlives End
  void TextureCoordinate(Float2 coordinate);
  void Emit(Float3 position);
  void Draw(PrimitiveKind kind, const VertexList& vertices);

  std::function<void(PrimitiveKind, const Material&, std::span<const Vertex>)> Observer;  // tests see every primitive
};

}  // namespace tessor::engine
