#include "engine/ui/WidgetRenderer.h"

#include <epoxy/gl.h>

#include "engine/graphics/GlProgram.h"
#include "engine/graphics/VertexBuffer.h"

namespace tessor::engine {
namespace {

constexpr int FloatsPerVertex = sizeof(WidgetVertex) / sizeof(float);
static_assert(FloatsPerVertex == 2 + 2 + 4 + 1, "vertices go to the GPU as they are");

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
  const GlProgram& program = context.Program("Widgets");
  program.Use();
  program.Set("screen", Float2(screen.Width, screen.Height));

  const auto* floats = reinterpret_cast<const float*>(_batch.Vertices().data());
  _vertices->Use();
  _vertices->Fill({floats, _batch.Vertices().size() * FloatsPerVertex}, true);
  context.UseQuadIndices(int(_batch.Vertices().size() / 4));
  for (const WidgetRun& run : _batch.Runs()) DrawRun(run, interface);
}

void WidgetRenderer::DrawRun(const WidgetRun& run, const UserInterface& interface) {
  const GlProgram& program = GlContext::Current().Program("Widgets");
  static constexpr const char* Samplers[] = {"", "sprites", "glyphs", "picture"};  // indexed by Ink
  for (int ink = 1; ink < 4; ++ink) {
    program.Set(Samplers[ink], ink);
    if (run.Textures[ink]) run.Textures[ink]->Bind(ink);
  }
  const Ref<Texture>& picture = run.Textures[int(Ink::Picture)];
  program.Set("sharpness", picture ? picture->MipBias : 0.0f);

  const Clip& clip = interface.Clips()[run.Clip];
  const Rect& region = clip.Region;
  program.Set("clip", Float4(region.X, region.Y, region.X + region.Width, region.Y + region.Height));
  program.Set("softness", clip.Softness);
  const std::size_t firstIndex = run.First / 4 * 6, count = run.Count / 4 * 6;
  glDrawElements(GL_TRIANGLES, GLsizei(count), GL_UNSIGNED_INT,
                 reinterpret_cast<void*>(firstIndex * sizeof(std::uint32_t)));
}

}  // namespace tessor::engine
