#pragma once
#include <deque>
#include <vector>

#include "engine/Alive.h"
#include "engine/Rect.h"
#include "engine/graphics/ReflectionProbe.h"
#include "engine/graphics/Shading.h"
#include "engine/graphics/Texture.h"

namespace tessor::engine {

class Camera;
class MeshRenderer;
class PointLight;

// Draws what the cameras of the scenes see. Components stand in its lists while they are enabled.
class SceneDrawing {
 public:
  static SceneDrawing& Current();  // of the application

  std::vector<Camera*> Cameras;
  std::vector<MeshRenderer*> Meshes;
  std::vector<PointLight*> Lights;
  std::vector<ReflectionProbe*> Probes;
  Shadings Surfaces;

  void DrawFrame();  // every camera by its depth, then one face for the probe whose turn it is
  void Draw(const Camera& camera);
  void AwaitTurn(ReflectionProbe& probe) { _waitingProbes.push_back(&probe); }

 private:
  void TakeFace(ReflectionProbe& probe);
  void BindUnfinished(const Camera& camera);
  void ShowFinished(const Camera& camera, const Rect& pixels);

  std::deque<Alive<ReflectionProbe>> _waitingProbes;
  RenderTexture _unfinished{1, 1};  // a camera's picture until its edges are smooth and its effects applied
};

}  // namespace tessor::engine
