#pragma once
#include "engine/graphics/GlContext.h"

namespace tessor::engine {

struct CubeTexture;

// A cube of six pictures on the GPU. Its faces are, in this order, those at +x, -x, +y, -y, +z and -z.
class GpuCube {
 public:
  static GpuCube& Of(const CubeTexture& cube);

  void BindAsTarget(int face) const;  // what OpenGL draws next goes there
  void Finish();                      // after the last face: makes the blurred copies
  void Bind(int unit) const;
  int Levels() const { return _levels; }  // of blurring

 private:
  void Make(int side);

  GlObject _texture{GlKind::Texture}, _framebuffer{GlKind::Framebuffer}, _depth{GlKind::Renderbuffer};
  int _levels = 0;
  bool _made = false;
};

}  // namespace tessor::engine
