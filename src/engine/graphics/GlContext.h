#pragma once
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/graphics/GpuCopy.h"
#include "utility/Ref.h"

namespace tessor::engine {

class GlObject;
class GlProgram;
class Texture;
struct GraphicsState;

enum class GlKind { Texture, Buffer, VertexArray, Framebuffer, Renderbuffer, Program };

// The window's OpenGL context, with its cache of shader programs. Without a window there is no context, and nothing is
// drawn.
class GlContext {
 public:
  GlContext();  // wraps the context that SDL has made current
  ~GlContext();
  GlContext(const GlContext&) = delete;
  GlContext& operator=(const GlContext&) = delete;
  static bool Exists();
  static GlContext& Current();  // InvalidOperationError when there is none

  // The shader program of the resource "shaders/NAME". It is compiled on first use, with a #define for each of `words`
  // ("PICTURE LIT").
  const GlProgram& Program(const std::string& name, const std::string& words = {});
  // Turns the depth test off and alpha blending on, so that primitives cover each other in the order of drawing.
  void UseFlatState();
  // Binds an index buffer to the current vertex array that makes two triangles of every four vertices.
  void UseQuadIndices(int quads);
  // Draws one triangle that covers the viewport. The vertex shader computes the corners from gl_VertexID.
  void FillViewport();
  void BindWindow();                               // makes the window the render target
  void ClearWindow();                              // also binds the window
  Ref<Texture> ReadTarget(int width, int height);  // reads the lower left part of the render target
  void Describe(GraphicsState& graphics) const;
  int LargestTexture() const { return _largestTexture; }
  void DeleteUnused();  // deletes the OpenGL objects of destroyed GlObjects; called at the end of a frame

 private:
  friend class GlObject;
  template <class T>
  friend T& GpuSide(const GpuCopy& copy);
  using Unused = std::vector<std::pair<GlKind, unsigned>>;

  std::shared_ptr<Unused> _unused = std::make_shared<Unused>();  // objects for DeleteUnused to delete
  std::map<std::pair<std::string, std::string>, std::unique_ptr<GlProgram>> _programs;
  std::unique_ptr<GlObject> _quadIndices;
  int _quads = 0, _largestTexture = 0;
};

// Owns the name of one OpenGL object. A GlObject may be destroyed at any time, also after the window: it only queues
// the name, which the context deletes at the end of the frame.
class GlObject {
 public:
  explicit GlObject(GlKind kind);
  GlObject(GlObject&& other) noexcept = default;
  GlObject& operator=(GlObject&& other) = delete;
  ~GlObject();
  operator unsigned() const { return _name; }

 private:
  GlKind _kind;
  unsigned _name;
  std::weak_ptr<GlContext::Unused> _unused;
};

// The GPU resources behind a GpuCopy, as a T. They are created on first use, and again when the context has been
// replaced.
template <class T>
T& GpuSide(const GpuCopy& copy) {
  if (copy.Context.expired()) {
    copy.Names = std::make_shared<T>();
    copy.Context = GlContext::Current()._unused;
  }
  return *static_cast<T*>(copy.Names.get());
}

}  // namespace tessor::engine
