#pragma once
#include <gtest/gtest.h>

#include "engine/Stage.h"
#include "frontend/ui/kit/Kit.h"
#include "model/UseTextsOf.h"

namespace tessor {

// A stage with a root of panels, in which a unit is a pixel.
class KitTest : public testing::Test {
 protected:
  explicit KitTest(engine::AppSetup setup = engine::Stage::Windowless()) : _stage({}, std::move(setup)) {
    UseTextsOf("English");
  }

  // Builds `content` under a new UI root and runs a frame, so that the components' hooks have run.
  engine::SceneObject& Build(const engine::Template& content) {
    engine::SceneObject& root =
        engine::App::Current().Scene().AddChild("UI Root", [content](engine::SceneObject& made) {
          Kit::BuildRoot(made);
          content(made);
        });
    _stage.Frames();
    return root;
  }

  engine::Stage _stage;
};

}  // namespace tessor
