#pragma once
#include <cstdint>
#include <vector>

#include "engine/Component.h"
#include "engine/graphics/Texture.h"
#include "math/primitives/BoundingBoxN.h"
#include "math/vectors/Float3.h"
#include "utility/Ref.h"

namespace tessor::engine {

// Renders the surroundings of its object into a cube map, which mirrors and glossy surfaces reflect.
class ReflectionProbe : public Component {
 public:
  Float3 Centre{0, 0, 0}, Size{10, 10, 10};
  bool BoxProjection = false;
  int Resolution = 128, Importance = 1;
  std::uint32_t Layers = ~0u;
  std::vector<Alive<SceneObject>> Ignored;  // isn't shown, whatever its layer

  int Render();  // starts rendering a cube map, one face a frame; returns an id for Finished
  bool Finished(int render) const;
  Ref<CubeTexture> Cube() const;
  bool IsRefined() const;               // whether the cube map, if there is one, is as good as it gets
  BoundingBoxN<Float3> Bounds() const;  // in the world

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  friend class SceneDrawing;
  static constexpr int Faces = 6, ExposuresOfFace = 4;

  Ref<CubeTexture> _cube, _next;  // the finished cube map, and the one being rendered
  int _facesTaken = 0, _started = 0, _finished = 0;
  int _exposures = 0;  // of the finished cube map's faces together
};

}  // namespace tessor::engine
