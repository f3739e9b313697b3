#pragma once
#include <string>

#include "engine/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/MeshRenderer.h"

namespace tessor::engine {

// A parallelogram whose texture stands upright and repeats every `pictureSize` units.
Ref<Mesh> Rectangle(Float3 lowerLeft, Float3 right, Float3 up, float pictureSize = 1);
Ref<Mesh> Box(Float3 from, Float3 to);
Ref<Mesh> Sphere(Float3 centre, float radius);

MeshRenderer& Show(SceneObject& parent, Ref<Mesh> mesh, Material material, int layer = 0);
Camera& AddCamera(SceneObject& parent, Float3 position, Float3 euler);

Ref<Texture> TilePicture(Pixel tile, Pixel grout);

}  // namespace tessor::engine
