#pragma once
#include "engine/graphics/GlContext.h"

namespace tessor::engine {

struct CubeTexture;

// A cube map on the GPU. Its faces are, in this order, those at +x, -x, +y, -y, +z and -z.
class GpuCube {
 public:
  static GpuCube& Of(const CubeTexture& cube);

  void BindAsTarget(int face) const;  // makes this face the render target
  void Finish();                      // builds the mipmaps; call it after the last face
  void Bind(int unit) const;
  int Levels() const { return _levels; }  // mipmap levels, which serve as degrees of blur

 private:
  void Make(int side);

  GlObject _texture{GlKind::Texture}, _framebuffer{GlKind::Framebuffer}, _depth{GlKind::Renderbuffer};
  int _levels = 0;
  bool _made = false;
};

}  // namespace tessor::engine
