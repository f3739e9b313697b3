/*
 * Lists a probe with SceneDrawing while it is enabled, queues its renders there and reports how
 * far they are.
 */
#include "engine/graphics/ReflectionProbe.h"

#include "engine/SceneObject.h"
#include "engine/graphics/SceneDrawing.h"

namespace tessor::engine {

void ReflectionProbe::OnEnabled() { SceneDrawing::Current().Probes.push_back(this); }
void ReflectionProbe::OnDisabled() { std::erase(SceneDrawing::Current().Probes, this); }

int ReflectionProbe::Render() {
  SceneDrawing::Current().AwaitTurn(*this);
  return ++_started;
}

// Ids count up from 1, so once `_finished` is 3, the renders 1 to 3 all count as finished.
bool ReflectionProbe::Finished(int render) const { return render <= _finished; }

Ref<CubeTexture> ReflectionProbe::Cube() const { return _cube; }

// A cube map is refined after 6 * 4 = 24 exposures.
bool ReflectionProbe::IsRefined() const { return !_cube || _exposures == Faces * ExposuresOfFace; }

BoundingBoxN<Float3> ReflectionProbe::Bounds() const {
  // Centre is added after the transformation, so the object's rotation and scale don't affect it.
  return BoundingBoxN<Float3>::Inflate(Float3().TransformCoordinate(Object().World()) + Centre, Size);
}

}  // namespace tessor::engine
