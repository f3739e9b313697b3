/*
 * Feeds flat shapes to the engine's immediate drawing and begins a new primitive only when the
 * kind of shape changes or a batch is closed. SwitchBatch compares the wanted kind with the open
 * one, and a material is changed only after the batch has been ended. PrepareRendering and
 * FinalizeRendering must enclose the drawing, because they save and restore the engine's state.
 */
#include "frontend/drawing/Renderer2D.h"

#include <array>
#include <optional>
#include <utility>

#include "engine/App.h"

namespace tessor {
namespace {

using engine::PrimitiveKind;

std::optional<PrimitiveKind> openPrimitive;  // shared by all renderers, as the platform layer has one open primitive

engine::ImmediateDrawing& Immediate() { return engine::App::Current().Immediate; }

// With Quads open, another request for Quads returns at once and its corners join the batch, while
// Triangles ends it and begins another. After a reset openPrimitive is empty and equals no kind,
// so a batch is begun even for the same kind as before.
void SwitchBatch(PrimitiveKind kind) {
  if (std::exchange(openPrimitive, kind) == kind) return;
  Immediate().End();
  Immediate().Begin(kind);
}

void EmitAll(Renderer2D::Corners corners) {
  for (const Float3& corner : corners) Immediate().Emit(corner);
}

void DrawPlain(PrimitiveKind kind, Renderer2D::Corners corners, Float4 colour) {
  SwitchBatch(kind);
  // Set for each shape, so shapes of different colours can share a batch.
  Immediate().Colour(colour);
  EmitAll(corners);
}

void DrawOutline(Renderer2D::Paths outline, Float4 pen) {
  for (const auto& quad : outline) DrawPlain(PrimitiveKind::Quads, quad, pen);
}

void DrawTextured(std::span<const Float3, 4> corners, Renderer2D::TextureCorners uv, Float4 colour) {
  SwitchBatch(PrimitiveKind::Quads);
  Immediate().Colour(colour);
  for (std::size_t i = 0; i < corners.size(); ++i) {
    Immediate().TextureCoordinate(uv[i]);
    Immediate().Emit(corners[i]);
  }
}

// The batch must end first: its corners were emitted for the old material.
void SwitchMaterial(const engine::Material& material) {
  Renderer2D::ForceResetBatch();
  Immediate().Use(material);
}

}  // namespace

Renderer2D::Renderer2D(engine::Material vertexMat, engine::Material texturedMaterial)
    : _vertexMat(std::move(vertexMat)), _texturedMaterial(std::move(texturedMaterial)) {}

void Renderer2D::PrepareRendering() {
  Immediate().Save();
  Immediate().PixelSpace();
  SwitchMaterial(_vertexMat);
}

// Ends the last batch before the state is restored, and leaves openPrimitive empty for the next
// renderer.
void Renderer2D::FinalizeRendering() {
  ForceResetBatch();
  Immediate().Restore();
}

void Renderer2D::Quad(Corners path, Float4 brush) { DrawPlain(PrimitiveKind::Quads, path, brush); }

void Renderer2D::Quad(Corners path, Paths outline, Float4 brush, Float4 pen) {
  Quad(path, brush);
  DrawOutline(outline, pen);
}

void Renderer2D::Triangle(Corners path, Float4 brush) { DrawPlain(PrimitiveKind::Triangles, path, brush); }

void Renderer2D::Triangle(Corners path, Paths outline, Float4 brush, Float4 pen) {
  Triangle(path, brush);
  DrawOutline(outline, pen);
}

void Renderer2D::TriangleGroup(Paths paths, Float4 brush) {
  for (const auto& path : paths) Triangle(path, brush);
}

// Fills all triangles before drawing the outlines, so the batch changes from triangles to quads
// once rather than for each triangle, and no fill covers an outline.
void Renderer2D::TriangleGroup(Paths paths, std::span<const Paths> outlines, Float4 brush, Float4 pen) {
  TriangleGroup(paths, brush);
  for (const Paths outline : outlines) DrawOutline(outline, pen);
}

// A text sends Begin, then Middle, then End, so the font material is set once and its glyphs share
// a batch. OneChar does both switches for a single glyph. A text without its End would leave the
// font material in use for the shapes that follow.
void Renderer2D::Text(std::span<const Float3, 4> path, TextureCorners uv, const engine::Material& font, Float4 colour,
                      BatchStatus status) {
  if (status == BatchStatus::Begin || status == BatchStatus::OneChar) SwitchMaterial(font);
  DrawTextured(path, uv, colour);
  if (status == BatchStatus::End || status == BatchStatus::OneChar) SwitchMaterial(_vertexMat);
}

void Renderer2D::Image(std::span<const Float3, 4> path, TextureCorners uv, Ref<engine::Texture> texture,
                       Float4 colour) {
  _texturedMaterial.MainTexture = std::move(texture);
  Text(path, uv, _texturedMaterial, colour, BatchStatus::OneChar);
  // The batch was already ended by the switch back to _vertexMat, so the texture can be released
  // here instead of being held until the next image.
  _texturedMaterial.MainTexture = {};
}

void Renderer2D::Triangles(const engine::VertexList& triangles, const engine::Material& material) {
  SwitchMaterial(material);
  Immediate().Draw(PrimitiveKind::Triangles, triangles);
  // No batch is open at this point, as SwitchMaterial ended it and Draw takes a whole list, so the
  // material can be changed directly.
  Immediate().Use(_vertexMat);
}

void Renderer2D::ForceResetBatch() {
  openPrimitive.reset();
  Immediate().End();
}

void Renderer2D::BeginQuads() { SwitchBatch(PrimitiveKind::Quads); }
// Only emits corners: BeginQuads must come first, and no other kind may be started in between.
void Renderer2D::Quad(Float3 a, Float3 b, Float3 c, Float3 d) { EmitAll(std::array{a, b, c, d}); }
void Renderer2D::BeginLines() { SwitchBatch(PrimitiveKind::Lines); }
void Renderer2D::Line(Float3 a, Float3 b) { EmitAll(std::array{a, b}); }

Renderer2DFactory& Renderer2DFactory::Instance() {
  static Renderer2DFactory factory;
  return factory;
}

}  // namespace tessor
