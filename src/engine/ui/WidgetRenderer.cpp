#include "engine/ui/WidgetRenderer.h"

#include <epoxy/gl.h>

#include <span>

#include "engine/graphics/GlProgram.h"
#include "engine/graphics/VertexBuffer.h"

namespace tessor::engine {
namespace {

constexpr int FloatsPerVertex = sizeof(WidgetVertex) / sizeof(float);
static_assert(FloatsPerVertex == 2 + 2 + 4 + 1, "vertices go to the GPU as they are");

// Sets up the shader for those quads of `run` that are of one Ink (plain, sprite, glyph or picture). The Ink's value is
// also the texture unit of its texture.
void UseInk(Ink ink, const WidgetRun& run, const UserInterface& interface) {
  const GlProgram& program = GlContext::Current().Program("Widgets", ink == Ink::Plain ? "" : "PICTURE");
  program.Use();
  const Ref<Texture>& picture = run.Textures[int(Ink::Picture)];
  program.Set("picture", int(ink));
  program.Set("sharpness", ink == Ink::Picture && picture ? picture->MipBias : 0.0f);

  const Clip& clip = interface.Clips()[run.Clip];
  const Rect &screen = interface.Clips().front().Region, &region = clip.Region;
  program.Set("screen", Float2(screen.Width, screen.Height));
  program.Set("clip", Float4(region.X, region.Y, region.X + region.Width, region.Y + region.Height));
  program.Set("softness", clip.Softness);
}

}  // namespace

WidgetRenderer::WidgetRenderer() : _vertices(std::make_unique<VertexBuffer>(std::initializer_list<int>{2, 2, 4, 1})) {}
WidgetRenderer::~WidgetRenderer() = default;

void WidgetRenderer::Draw(const UserInterface& interface) {
  _batch.Collect(interface);
  if (_batch.Runs().empty()) return;

  GlContext& context = GlContext::Current();
  const Rect& screen = interface.Clips().front().Region;
  context.BindWindow();
  context.UseFlatState();
  glViewport(0, 0, int(screen.Width), int(screen.Height));

  const auto* floats = reinterpret_cast<const float*>(_batch.Vertices().data());
  _vertices->Use();
  _vertices->Fill({floats, _batch.Vertices().size() * FloatsPerVertex}, true);
  context.UseQuadIndices(int(_batch.Vertices().size() / 4));
  for (const WidgetRun& run : _batch.Runs()) DrawRun(run, interface);
}

// The quads of each Ink (plain, sprite, glyph, picture) get their own draw calls. A software rasteriser takes all
// branches of a shader for every pixel, so one shader for all would read three textures even for a plain panel.
void WidgetRenderer::DrawRun(const WidgetRun& run, const UserInterface& interface) {
  for (int unit = 1; unit < int(run.Textures.size()); ++unit)
    if (run.Textures[unit]) run.Textures[unit]->Bind(unit);

  const std::span<const WidgetVertex> vertices = _batch.Vertices();
  const std::size_t end = run.First + run.Count;
  for (std::size_t first = run.First, next = first; first < end; first = next) {
    while (next < end && vertices[next].Ink == vertices[first].Ink) next += 4;
    UseInk(Ink(int(vertices[first].Ink)), run, interface);
    const std::size_t firstIndex = first / 4 * 6, count = (next - first) / 4 * 6;
    glDrawElements(GL_TRIANGLES, GLsizei(count), GL_UNSIGNED_INT,
                   reinterpret_cast<void*>(firstIndex * sizeof(std::uint32_t)));
  }
}

}  // namespace tessor::engine
