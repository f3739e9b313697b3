#pragma once
#include <cstdint>

#include "engine/Component.h"
#include "engine/Rect.h"
#include "engine/graphics/Texture.h"
#include "math/vectors/Float4.h"
#include "utility/Ref.h"

namespace tessor::engine {

struct PostProfile {
  float Contrast = 1, Saturation = 1, Vignette = 0;
  float Occlusion = 0;  // how dark the shade in corners and below things gets
  int Exposures = 1;    // of a picture in which nothing moves; one is taken each frame

  bool operator==(const PostProfile&) const = default;
};

struct PostEffects {
  bool Active = false;
  bool Global = false;  // only then the profile counts
  bool FastAntialiasing = false;
  PostProfile Profile = {};
};

// Draws the scene from its object's place, looking along +z with +y up, into the window or a texture.
class Camera : public Component {
 public:
  enum class Clearing { Colour, Sky };
  Clearing Clear = Clearing::Colour;
  Float4 Background{1, 1, 1, 1};
  float FieldOfView = 60;          // vertical, degrees
  float Near = 0.2f, Far = 3000;   // engine units
  int Depth = 0;                   // low ones draw first
  std::uint32_t Layers = ~0u;      // bit n: layer n
  Rect Viewport{0, 0, 1, 1};       // shares of the target
  Ref<RenderTexture> Target = {};  // none: the window
  PostEffects Effects;

  void SetPixelRect(Rect pixels);  // may exceed the target
  Rect PixelRect() const;          // reads back clipped to it
  void Render();                   // draws the finished picture now, also when switched off

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  Float2 TargetSize() const;
};

}  // namespace tessor::engine
