/*
 * Draws a 2D view once into a temporary target of the camera and passes on the picture read from
 * it.
 */
#include "frontend/AdditionalViewFrontend.h"

#include "engine/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "views/base/View2DBase.h"

namespace tessor {

void AdditionalViewFrontend::RenderPreviewTexture(Float2 size, const std::function<void(Ref<engine::Texture>)>& done) {
  engine::Camera& camera = *Object().Get<engine::Camera>();
  const int width = int(size.X), height = int(size.Y);
  camera.Target = New<engine::RenderTexture>(width, height);
  View2DBase& view = *Painter.View();
  view.SetPixelSize({float(width), float(height)});
  view.TransformShapes();
  Painter.Update();
  camera.Render();
  // The exchange clears the camera's target before the callback runs, because this component may
  // no longer exist afterwards.
  const Ref<engine::Texture> picture = std::exchange(camera.Target, {})->Read();
  done(picture);
}

}  // namespace tessor
