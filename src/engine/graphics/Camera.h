#pragma once
#include <cstdint>
#include <optional>

#include "engine/Component.h"
#include "engine/Rect.h"
#include "engine/graphics/Texture.h"
#include "math/vectors/Float4.h"
#include "utility/Ref.h"

namespace tessor::engine {

// The strength of each post-processing effect of a camera.
struct PostProfile {
  float Contrast = 1, Saturation = 1, Vignette = 0;
  float Occlusion = 0;  // ambient occlusion: how dark corners and the ground below objects get

  bool operator==(const PostProfile&) const = default;
};

// Whether and how a camera's picture is post-processed.
struct PostEffects {
  bool Active = false;
  bool Global = false;  // Profile is ignored unless this is set
  bool FastAntialiasing = false;
  PostProfile Profile = {};
  int Exposures = 1;  // how many frames of a still scene are averaged, even while not Active (see EffectDrawing)
};

// Draws the scene from its object's place, looking along +z with +y up, into the window or a texture.
class Camera : public Component {
 public:
  enum class Clearing { Colour, Sky };
  Clearing Clear = Clearing::Colour;
  Float4 Background{1, 1, 1, 1};
  std::optional<Float4> Ground = {};  // below the sky's horizon; unset: a grey that suits the background
  float FieldOfView = 60;             // vertical, degrees
  float Near = 0.2f, Far = 3000;      // engine units
  int Depth = 0;                      // cameras with a lower depth draw first
  std::uint32_t Layers = ~0u;         // bit n set: objects of layer n are drawn
  Rect Viewport{0, 0, 1, 1};          // in fractions of the target's size
  Ref<RenderTexture> Target = {};     // null: the camera draws into the window
  PostEffects Effects;

  void SetPixelRect(Rect pixels);  // sets Viewport in pixels; it may exceed the target
  Rect PixelRect() const;          // Viewport in pixels, clipped to the target
  void Render();                   // draws now, with all exposures, even if the camera is inactive

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  Float2 TargetSize() const;
};

}  // namespace tessor::engine
