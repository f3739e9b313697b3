/*
 * Plays camera moves with chosen frame times against a quality manager beside a camera, and
 * watches through a reference to the camera's effects when they are switched off and when they
 * come back.
 */
#include "frontend/scene3d/QualityManager.h"

#include <gtest/gtest.h>

#include "engine/Stage.h"
#include "engine/graphics/Camera.h"
#include "viewmodel/PanelEvents.h"

namespace tessor {
namespace {

TEST(QualityManager, DoesWithoutEffectsWhileASlowCameraMoves) {
  constexpr double Fast = 0.02, Slow = 0.1;  // seconds a frame
  MiscEvents events;
  engine::Stage stage({});
  engine::SceneObject& eye = stage.Application().Scene().AddChild("Eye");
  const engine::PostEffects& effects = eye.Add<engine::Camera>().Effects;
  auto& quality = eye.Add<QualityManager>();
  quality.Follow(events);
  // The effects are read right after the move ends, before another frame could bring them back.
  const auto hasEffectsInAMove = [&](double frameTime) {
    events.CameraUpdateStarted.Send();
    stage.Frames(8, frameTime);
    events.CameraUpdateFinished.Send();
    return effects.Active;
  };

  quality.Set3DViewQuality();
  stage.Frames(1, Fast);
  EXPECT_TRUE(hasEffectsInAMove(Fast));
  events.CameraUpdateStarted.Send();
  for (const double frameTime : {Fast, Slow, Fast, Slow, Fast}) stage.Frames(1, frameTime);
  EXPECT_TRUE(effects.Active) << "single slow frames have other causes";
  EXPECT_FALSE(hasEffectsInAMove(Slow));
  // 45 frames last 0.9 s and the move after them 0.16 s. Together that is nearly the 1.1 s that
  // suffice below, so the wait must start anew with a move.
  stage.Frames(45, Fast);
  EXPECT_FALSE(hasEffectsInAMove(Fast)) << "the next move puts their return off";
  stage.Frames(55, Fast);
  EXPECT_TRUE(effects.Active);

  EXPECT_FALSE(hasEffectsInAMove(Fast)) << "it is known to be slow";
  quality.Set2DViewQuality();
  // The same 55 frames brought the effects back in the 3D view.
  stage.Frames(55, Fast);
  EXPECT_FALSE(effects.Active) << "they don't return in a plan";
}

}  // namespace
}  // namespace tessor
