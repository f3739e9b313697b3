/*
 * Draws primitives from vertices that are either emitted one by one between Begin and End or kept
 * in a VertexList. Both ways meet in Show, which applies the transform, viewport and material that
 * are current at that moment. Start resets these for a camera and discards an unfinished
 * primitive, but the colour and texture coordinate in `_next` carry over.
 */
#include "engine/graphics/ImmediateDrawing.h"

#include <epoxy/gl.h>

#include "engine/graphics/GlProgram.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/VertexBuffer.h"

namespace tessor::engine {
namespace {

constexpr int FloatsPerVertex = sizeof(Vertex) / sizeof(float);
static_assert(FloatsPerVertex == 3 + 2 + 4, "vertices go to the GPU as they are");

// Its layout of 3, 2 and 4 floats has to match the order of the members of Vertex, whose memory is
// uploaded unconverted.
struct FlatVertices : VertexBuffer {
  FlatVertices() : VertexBuffer({3, 2, 4}) {}
  bool Filled = false;

  void Fill(std::span<const Vertex> vertices, bool often) {
    const auto* floats = reinterpret_cast<const float*>(vertices.data());
    VertexBuffer::Fill({floats, vertices.size() * FloatsPerVertex}, often);
    Filled = true;
  }
};

const Material& ColouredMaterial() {
  static const Material material{"2D/Colour"};
  return material;
}

void UseProgram(const Material& material, const Float4x4& transform) {
  const Ref<Texture>& picture = material.MainTexture;
  // The picture is left out if there is none or the shader is "2D/Colour". An outline needs a
  // picture, so "_ColorOutline" has no effect without one.
  const bool shown = picture && material.Shader != "2D/Colour";
  const auto outline = material.Values.find("_ColorOutline");
  const bool outlined = shown && outline != material.Values.end();

  const GlProgram& program = GlContext::Current().Program("Flat", outlined ? "PICTURE OUTLINE"
                                                                  : shown  ? "PICTURE"
                                                                           : "");
  program.Use();
  program.Set("transform", transform);
  program.Set("materialColour", material.Colour);
  // std::get throws if the value is stored as another type than Float4.
  if (outlined) program.Set("outlineColour", std::get<Float4>(outline->second));
  if (shown) {
    program.Set("picture", 0);
    program.Set("sharpness", picture->MipBias);
    picture->Bind(0);
  }
}

void DrawVertices(PrimitiveKind kind, int count) {
  switch (kind) {
    case PrimitiveKind::Lines:
      return glDrawArrays(GL_LINES, 0, count);
    case PrimitiveKind::Triangles:
      return glDrawArrays(GL_TRIANGLES, 0, count);
    case PrimitiveKind::Quads:
      // Each quad becomes two triangles, which takes 6 indices for 4 vertices. Ten vertices give
      // 10 / 4 = 2 quads and 12 indices; the last two vertices are ignored.
      GlContext::Current().UseQuadIndices(count / 4);
      return glDrawElements(GL_TRIANGLES, count / 4 * 6, GL_UNSIGNED_INT, nullptr);
  }
}

Float4x4 PixelsOf(Rect rect) {
  return Float4x4::OrthoOffCenterLH(rect.X, rect.X + rect.Width, rect.Y, rect.Y + rect.Height, 0, 1);
}

}  // namespace

void ImmediateDrawing::Start(const Float4x4& transform, Rect pixels) {
  _space = {transform, pixels};
  // Kept apart from `_space`, because Viewport changes that one while PixelSpace still needs the
  // camera's size.
  _camera = pixels;
  _saved.clear();
  _material = nullptr;
  _begun = false;
}

void ImmediateDrawing::Save() { _saved.push_back(_space); }

void ImmediateDrawing::Restore() {
  if (_saved.empty()) return;
  _space = _saved.back();
  _saved.pop_back();
}

// Starts at 0, 0 and not at the camera's corner, since the viewport already moves the drawing
// there.
void ImmediateDrawing::PixelSpace() { PixelSpace({0, 0, _camera.Width, _camera.Height}); }
void ImmediateDrawing::PixelSpace(Rect pixels) { _space.Transform = PixelsOf(pixels); }
void ImmediateDrawing::Viewport(Rect pixels) { _space.Viewport = pixels; }

// Only the address is kept, so the material must outlive every End and Draw up to the next Use or
// Start.
void ImmediateDrawing::Use(const Material& material) { _material = &material; }

void ImmediateDrawing::Begin(PrimitiveKind kind) {
  _kind = kind;
  _begun = true;
  _vertices.clear();
}

void ImmediateDrawing::Colour(Float4 colour) { _next.Colour = colour; }
void ImmediateDrawing::TextureCoordinate(Float2 coordinate) { _next.TextureCoordinate = coordinate; }

void ImmediateDrawing::Emit(Float3 position) {
  if (!_begun) return;
  _next.Position = position;
  _vertices.push_back(_next);
}

void ImmediateDrawing::End() {
  // Clearing the flag makes a second End do nothing. All emitted primitives share `_gpu`, whose
  // buffer is refilled each time.
  if (std::exchange(_begun, false)) Show(_kind, _vertices, _gpu, false);
}

void ImmediateDrawing::Draw(PrimitiveKind kind, const VertexList& list) { Show(kind, list.Vertices, list.Gpu, true); }

void ImmediateDrawing::Show(PrimitiveKind kind, std::span<const Vertex> vertices, const GpuCopy& copy,
                            bool uploadOnce) {
  if (vertices.empty()) return;
  const Material& material = _material ? *_material : ColouredMaterial();
  // Comes before the check for a context, so the observer is also called where there is no OpenGL.
  if (Observer) Observer(kind, material, vertices);
  if (!GlContext::Exists()) return;

  GlContext::Current().UseFlatState();
  const Rect& viewport = _space.Viewport;
  glViewport(int(viewport.X), int(viewport.Y), int(viewport.Width), int(viewport.Height));
  UseProgram(material, _space.Transform);
  auto& buffer = GpuSide<FlatVertices>(copy);
  buffer.Use();
  // A VertexList is sent only while its buffer is unfilled, so later changes to its vertices
  // aren't uploaded.
  if (!uploadOnce || !buffer.Filled) buffer.Fill(vertices, !uploadOnce);
  DrawVertices(kind, int(vertices.size()));
}

}  // namespace tessor::engine
