/*
 * Creates, shares and deletes the OpenGL objects of the one window. Constructing a GlContext makes
 * it the current one, which a GlObject needs in order to get a name. A destroyed GlObject only
 * puts its name into the context's queue, and DeleteUnused later empties the queue with the actual
 * delete calls. Programs and a buffer of quad indices are made on demand and kept for reuse.
 */
#include "engine/graphics/GlContext.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/graphics/GlProgram.h"
#include "engine/graphics/GraphicsState.h"
#include "engine/graphics/Texture.h"
#include "engine/services/Resources.h"
#include "utility/Errors.h"

namespace tessor::engine {
namespace {

GlContext* current = nullptr;

std::string Text(GLenum name) {
  const auto* text = reinterpret_cast<const char*>(glGetString(name));
  return text ? text : "";
}

// Has to cover the same kinds as Delete: a kind without a case here would get the name 0, which is
// no object.
unsigned Make(GlKind kind) {
  unsigned name = 0;
  switch (kind) {
    case GlKind::Texture:
      glGenTextures(1, &name);
      break;
    case GlKind::Buffer:
      glGenBuffers(1, &name);
      break;
    case GlKind::VertexArray:
      glGenVertexArrays(1, &name);
      break;
    case GlKind::Framebuffer:
      glGenFramebuffers(1, &name);
      break;
    case GlKind::Renderbuffer:
      glGenRenderbuffers(1, &name);
      break;
    case GlKind::Program:
      name = glCreateProgram();
      break;
  }
  return name;
}

void Delete(GlKind kind, unsigned name) {
  switch (kind) {
    case GlKind::Texture:
      return glDeleteTextures(1, &name);
    case GlKind::Buffer:
      return glDeleteBuffers(1, &name);
    case GlKind::VertexArray:
      return glDeleteVertexArrays(1, &name);
    case GlKind::Framebuffer:
      return glDeleteFramebuffers(1, &name);
    case GlKind::Renderbuffer:
      return glDeleteRenderbuffers(1, &name);
    case GlKind::Program:
      return glDeleteProgram(name);
  }
}

}  // namespace

GlContext::GlContext() {
  if (current) throw InvalidOperationError("There is a window already.");
  glGetIntegerv(GL_MAX_TEXTURE_SIZE, &_largestTexture);
  current = this;
}

GlContext::~GlContext() { current = nullptr; }

bool GlContext::Exists() { return current != nullptr; }

GlContext& GlContext::Current() {
  if (!current) throw InvalidOperationError("There is no window to draw into.");
  return *current;
}

const GlProgram& GlContext::Program(const std::string& name, const std::string& words) {
  // The words count as written: the same words in another order make a second program.
  const std::pair key(name, words);
  const auto known = _programs.find(key);
  if (known != _programs.end()) return *known->second;

  const auto source = Resource("shaders/" + name);
  if (!source) throw InvalidOperationError("The shader \"" + name + "\" is missing.");
  const std::string_view text(reinterpret_cast<const char*>(source->data()), source->size());
  // The right side is evaluated first, so a shader that fails to compile throws before the map
  // gets an entry. The reference stays valid as the map grows, since the program is held by
  // pointer.
  return *(_programs[key] = std::make_unique<GlProgram>(text, words));
}

void GlContext::UseFlatState() {
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  glEnable(GL_BLEND);
  // Alpha has its own factors so that coverage adds up in the target: 0.5 drawn over 0.5 gives
  // 0.75, where the colour factors would give 0.5.
  glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

void GlContext::UseQuadIndices(int quads) {
  if (!_quadIndices) _quadIndices = std::make_unique<GlObject>(GlKind::Buffer);
  // The binding is part of the current vertex array, so it is needed even when the buffer is
  // already large enough.
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, *_quadIndices);
  if (quads <= _quads) return;

  // At least doubles, so that slowly growing demands rarely refill the buffer: 1500 quads after
  // 1024 make room for 2048. The buffer keeps its name, so vertex arrays that already use it stay
  // valid.
  _quads = std::max({quads, 2 * _quads, 1024});
  std::vector<std::uint32_t> indices;
  indices.reserve(std::size_t(_quads) * 6);
  for (std::uint32_t first = 0; first < std::uint32_t(_quads) * 4; first += 4) {
    // The second quad gets 4, 5, 6 and 4, 6, 7. The indices are 32 bits wide, so draw calls must
    // use GL_UNSIGNED_INT.
    for (const int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(first + corner);
  }
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * sizeof indices[0]), indices.data(), GL_STATIC_DRAW);
}

void GlContext::FillViewport() {
  glBindVertexArray(0);
  glDrawArrays(GL_TRIANGLES, 0, 3);
}

void GlContext::BindWindow() { glBindFramebuffer(GL_FRAMEBUFFER, 0); }

void GlContext::ClearWindow() {
  BindWindow();
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

Ref<Texture> GlContext::ReadTarget(int width, int height) {
  auto texture = New<Texture>(width, height);
  // Rows arrive lowest first. At four bytes a pixel, OpenGL's default row alignment adds no
  // padding between them.
  glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, texture->Edit().data());
  return texture;
}

void GlContext::Describe(GraphicsState& graphics) const {
  graphics.Name = Text(GL_RENDERER);
  graphics.Version = Text(GL_VERSION);
  graphics.Api = "OpenGL ES 3.0";
  graphics.ShaderLevel = 300;
}

void GlContext::DeleteUnused() {
  // Takes the whole list out of the queue and leaves an empty one behind. The OpenGL context must
  // be current here.
  for (const auto& [kind, name] : std::exchange(*_unused, {})) Delete(kind, name);
}

GlObject::GlObject(GlKind kind) : _kind(kind), _unused(GlContext::Current()._unused) { _name = Make(kind); }

GlObject::~GlObject() {
  // The queue is gone once its context is, and the name is then dropped. A moved-from GlObject has
  // an empty pointer, so a name is queued only once.
  if (const auto unused = _unused.lock()) unused->emplace_back(_kind, _name);
}

}  // namespace tessor::engine
