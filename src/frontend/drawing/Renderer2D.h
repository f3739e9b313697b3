#pragma once
#include <span>
#include <vector>

#include "engine/graphics/ImmediateDrawing.h"
#include "engine/graphics/Material.h"

namespace tessor {

enum class BatchStatus { Begin = 0, Middle = 1, End = 2, OneChar = 3 };  // where a glyph stands in its text

// Draws flat shapes inside OnRendered, between PrepareRendering and FinalizeRendering. Positions are pixels of the
// camera, from its bottom left. Consecutive quads are batched into one primitive, and so are consecutive triangles.
class Renderer2D {
 public:
  using Corners = std::span<const Float3>;             // four per quad, three per triangle
  using Paths = std::span<const std::vector<Float3>>;  // for an outline: the quads that make up the pen's stroke
  using TextureCorners = std::span<const Float2, 4>;

  Renderer2D(engine::Material vertexMat, engine::Material texturedMaterial);

  void PrepareRendering();
  void FinalizeRendering();

  // Draws a vertex list that stays on the GPU from frame to frame. The views use only this function.
  void Triangles(const engine::VertexList& triangles, const engine::Material& material);

  // Low-level drawing, for callers that set the colour themselves with ImmediateDrawing::Colour.
  static void ForceResetBatch();  // ends the current batch of quads, triangles or lines

  // Not used by the planner:
  void Quad(Corners path, Float4 brush);
  void Quad(Corners path, Paths outline, Float4 brush, Float4 pen);
  void Triangle(Corners path, Float4 brush);
  void Triangle(Corners path, Paths outline, Float4 brush, Float4 pen);
  void TriangleGroup(Paths paths, Float4 brush);
  void TriangleGroup(Paths paths, std::span<const Paths> outlines, Float4 brush, Float4 pen);
  void Text(std::span<const Float3, 4> path, TextureCorners uv, const engine::Material& font, Float4 colour,
            BatchStatus status);
  void Image(std::span<const Float3, 4> path, TextureCorners uv, Ref<engine::Texture> texture,
             Float4 colour = {1, 1, 1, 1});
  static void BeginQuads();
  static void Quad(Float3 a, Float3 b, Float3 c, Float3 d);
  static void BeginLines();
  static void Line(Float3 a, Float3 b);
  static void EndLines() { ForceResetBatch(); }

 private:
  engine::Material _vertexMat, _texturedMaterial;
};

// Makes renderers, each with copies of these two materials.
struct Renderer2DFactory {
  static Renderer2DFactory& Instance();
  Renderer2D GetRenderer2D() const { return {VertexMat, TexturedMaterial}; }

  engine::Material VertexMat{"2D/Colour"}, TexturedMaterial{"2D/Texture"};
};

}  // namespace tessor
