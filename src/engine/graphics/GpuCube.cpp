/*
 * Gives a cube map its OpenGL storage once, then lets its faces be rendered one at a time. A
 * caller gets the copy from Of, draws each face after BindAsTarget, calls Finish to fill the
 * smaller levels from the faces, and samples the result after Bind.
 */
#include "engine/graphics/GpuCube.h"

#include <epoxy/gl.h>

#include <bit>
#include <utility>

#include "engine/graphics/Texture.h"

namespace tessor::engine {

GpuCube& GpuCube::Of(const CubeTexture& cube) {
  GpuCube& copy = GpuSide<GpuCube>(cube.Gpu);
  if (!std::exchange(copy._made, true)) copy.Make(cube.Side);
  return copy;
}

void GpuCube::Make(int side) {
  // A side of 128 has a bit width of 8, so _levels is 7 and the storage gets 8 levels, from 128
  // down to 1.
  _levels = std::bit_width(unsigned(side)) - 1;
  glBindTexture(GL_TEXTURE_CUBE_MAP, _texture);
  glTexStorage2D(GL_TEXTURE_CUBE_MAP, _levels + 1, GL_RGBA8, side, side);
  glTexParameteri(GL_TEXTURE_CUBE_MAP, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
  glBindRenderbuffer(GL_RENDERBUFFER, _depth);
  glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, side, side);
}

// The faces share one depth buffer, which still holds the previous face's depths until the caller
// clears it.
void GpuCube::BindAsTarget(int face) const {
  glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_CUBE_MAP_POSITIVE_X + face, _texture, 0);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, _depth);
}

void GpuCube::Finish() {
  glBindTexture(GL_TEXTURE_CUBE_MAP, _texture);
  glGenerateMipmap(GL_TEXTURE_CUBE_MAP);
}

void GpuCube::Bind(int unit) const {
  glActiveTexture(GL_TEXTURE0 + unit);
  glBindTexture(GL_TEXTURE_CUBE_MAP, _texture);
}

}  // namespace tessor::engine
