/*
 * Drives the queue of reflection probes frame by frame and checks that probes are rendered in
 * turn, each with its own list of ignored objects, even if one is destroyed midway or all are
 * queued again in every frame.
 */
#include "frontend/scene3d/ReflectionProbes.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/Stage.h"

namespace tessor {
namespace {

TEST(ReflectionProbes, EachIgnoresItsOwnObjects) {
  constexpr int Vase = 7, Gone = 8;
  for (const bool isCutShort : {false, true}) {
    engine::Stage stage({});
    engine::SceneObject& scene = stage.Application().Scene();
    engine::SceneObject& vase = scene.AddChild("Vase");
    auto& first = scene.AddChild("First").Add<engine::ReflectionProbe>();
    auto& second = scene.AddChild("Second").Add<engine::ReflectionProbe>();
    // Only the vase has a twin. The id Gone stands for an object without one and must not disturb
    // the lookup of the vase that follows it.
    ReflectionProbes probes([&](std::int64_t id) { return ReflectionProbes::Twin(id == Vase ? &vase : nullptr); });
    probes.Add(1, first, {Gone, Vase});
    probes.Add(2, second, {});
    const auto run = [&](int frames) {
      for (int i = 0; i < frames; ++i) {
        probes.OnFrame();
        stage.Frames();
      }
    };

    run(3);
    EXPECT_EQ(std::ranges::count(first.Ignored, ReflectionProbes::Twin(&vase)), 1);
    // The first probe is destroyed during its turn; the queue must still move on to the second.
    // From here on the reference `first` must not be used in that pass.
    if (isCutShort) first.Object().Destroy();
    run(4);
    // After 7 frames in all the second probe is still without a cube, and the vase hasn't slipped
    // into its list. After 12 it must have its cube.
    EXPECT_FALSE(second.Cube());
    EXPECT_TRUE(second.Ignored.empty());
    run(5);
    EXPECT_TRUE(second.Cube());
  }
}

TEST(ReflectionProbes, EachGetsItsTurnWhileAllAreQueuedInEveryFrame) {
  engine::Stage stage({});
  engine::SceneObject& scene = stage.Application().Scene();
  ReflectionProbes probes([](std::int64_t) { return ReflectionProbes::Twin(); });
  for (const int id : {1, 2, 3}) probes.Add(id, scene.AddChild("Probe").Add<engine::ReflectionProbe>(), {});
  for (int frame = 0; frame < 24; ++frame) {
    // Queueing everything anew in each frame must not put the first probe in front again, or the
    // others would never be reached in the 24 frames.
    probes.RefreshReflections();
    probes.OnFrame();
    stage.Frames();
  }
  for (const engine::ReflectionProbe* probe : scene.Below<engine::ReflectionProbe>()) EXPECT_TRUE(probe->Cube());
}

}  // namespace
}  // namespace tessor
