/*
 * Lists mesh renderers and lights with the current SceneDrawing while they are enabled. The lists
 * hold plain pointers, so OnDisabled must run before a component is destroyed.
 */
#include "engine/graphics/MeshRenderer.h"

#include "engine/graphics/SceneDrawing.h"

namespace tessor::engine {

void MeshRenderer::OnEnabled() { SceneDrawing::Current().Meshes.push_back(this); }
void MeshRenderer::OnDisabled() { std::erase(SceneDrawing::Current().Meshes, this); }

void PointLight::OnEnabled() { SceneDrawing::Current().Lights.push_back(this); }
void PointLight::OnDisabled() { std::erase(SceneDrawing::Current().Lights, this); }

}  // namespace tessor::engine
