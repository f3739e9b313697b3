#pragma once
#include <deque>
#include <map>
#include <vector>

#include "engine/Alive.h"
#include "engine/Rect.h"
#include "engine/graphics/EffectDrawing.h"
#include "engine/graphics/ReflectionProbe.h"
#include "engine/graphics/Shading.h"
#include "engine/graphics/Texture.h"

namespace tessor::engine {

class MeshRenderer;
class PointLight;

// Renders the cameras and reflection probes of the scene. Cameras, meshes, lights and probes enter themselves in its
// lists while they are enabled.
class SceneDrawing {
 public:
  static SceneDrawing& Current();  // the instance of the current App

  std::vector<Camera*> Cameras;
  std::vector<MeshRenderer*> Meshes;
  std::vector<PointLight*> Lights;
  std::vector<ReflectionProbe*> Probes;
  Shadings Surfaces;

  // Draws the cameras by Depth, then one cube face of the next waiting probe. While nothing waits or changes, it
  // refines the cube maps instead.
  void DrawFrame();
  // Draws the camera's final picture at once, which DrawFrame refines over several frames (see EffectDrawing).
  void DrawFinished(const Camera& camera);
  bool IsBusy() const { return _isRefining || !_waitingProbes.empty(); }  // further frames will improve the picture
  bool AreReflectionsRefined() const;
  void AwaitTurn(ReflectionProbe& probe) { _waitingProbes.push_back(&probe); }

 private:
  void Draw(const Camera& camera);
  bool Expose(const Camera& camera, const ViewDrawing& view);
  Ref<CubeTexture> TakeCube(int side);
  View ViewOfFace(const ReflectionProbe& probe, const CubeTexture& cube, int face) const;
  void TakeFace(ReflectionProbe& probe);
  void RefineReflections();
  void BindUnfinished();
  void ShowFinished(const Rect& pixels);

  std::deque<Alive<ReflectionProbe>> _waitingProbes;
  RenderTexture _unfinished{1, 1};  // the multisampled target of cameras that draw into the window
  RenderTexture _face{1, 1};        // one exposure of a reflection probe's face
  EffectDrawing _effects;
  // For each edge length in pixels, the last cube map that a probe has replaced, kept for reuse.
  std::map<int, Ref<CubeTexture>> _retiredCubes;
  bool _isRefining = false;
};

}  // namespace tessor::engine
