/*
 * Renders a 2D view in an engine stage: the scene has one object with a camera and a component
 * that calls the painter after a frame is rendered.
 */
#include "frontend/Picture.h"

#include <gtest/gtest.h>

#include "engine/graphics/Camera.h"
#include "views/base/View2DBase.h"

namespace tessor {
namespace {

struct Drawing : engine::Component {
  View2DPainter* Painter = nullptr;
  void OnRendered() override {
    if (Painter) Painter->Draw();
  }
};

void BuildCamera(engine::SceneObject& scene) {
  scene.AddChild("Camera", [](engine::SceneObject& object) {
    object.Add<engine::Camera>();
    object.Add<Drawing>();
  });
}

}  // namespace

PaintedStage::PaintedStage(const Ref<View2DBase>& view)
    : _stage(BuildCamera, engine::Stage::Windowed(int(view->PixelSize().X), int(view->PixelSize().Y))) {
  Painter.Show(view);
  // The scene is built without a painter, and its component draws nothing until this line. Painter
  // is declared before the stage and so outlives it.
  engine::SceneObject::FindFirst<Drawing>()->Painter = &Painter;
}

Ref<engine::Texture> PaintedStage::Picture() {
  Painter.View()->TransformShapes();
  Painter.Update();
  _stage.Frames();
  EXPECT_TRUE(_stage.Log.empty()) << _stage.Log.front();
  return _stage.Picture();
}

void ExpectPicture(const std::string& name, const Ref<View2DBase>& view) {
  ExpectPicture(name, *PaintedStage(view).Picture());
}

}  // namespace tessor
