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

// The OpenGL of the window. Without a window there is none, and nothing is drawn.
class GlContext {
 public:
  GlContext();  // for the context that SDL has made current
  ~GlContext();
  GlContext(const GlContext&) = delete;
  GlContext& operator=(const GlContext&) = delete;
  static bool Exists();
  static GlContext& Current();  // InvalidOperationError when there is none

  // The program of the resource "shaders/NAME", compiled on first use with these words defined ("PICTURE LIT").
  const GlProgram& Program(const std::string& name, const std::string& words = {});
  void UseFlatState();  // for things that cover each other in the order of drawing, whatever their depth
  // For the vertex array in use: indices that make two triangles of each four vertices.
  void UseQuadIndices(int quads);
  void FillViewport();                             // one triangle; the shader makes its corners from their numbers
  void BindWindow();                               // what is drawn next goes there
  void ClearWindow();                              // binds it too
  Ref<Texture> ReadTarget(int width, int height);  // the lower left part of what is being drawn into
  void Describe(GraphicsState& graphics) const;
  int LargestTexture() const { return _largestTexture; }
  void DeleteUnused();  // at the frame's end

 private:
  friend class GlObject;
  template <class T>
  friend T& GpuSide(const GpuCopy& copy);
  using Unused = std::vector<std::pair<GlKind, unsigned>>;

  std::shared_ptr<Unused> _unused = std::make_shared<Unused>();  // lives as long as the context
  std::map<std::pair<std::string, std::string>, std::unique_ptr<GlProgram>> _programs;
  std::unique_ptr<GlObject> _quadIndices;
  int _quads = 0, _largestTexture = 0;
};

// An OpenGL object. It may end at any time, also after the window: the context deletes it when the frame is over.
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

// What OpenGL holds for a value, as a T. It is made on first use, and anew for another window.
template <class T>
T& GpuSide(const GpuCopy& copy) {
  if (copy.Context.expired()) {
    copy.Names = std::make_shared<T>();
    copy.Context = GlContext::Current()._unused;
  }
  return *static_cast<T*>(copy.Names.get());
}

}  // namespace tessor::engine
