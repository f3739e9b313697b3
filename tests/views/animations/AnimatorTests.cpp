/*
 * Runs animations of a lamp's two properties against a clock set by hand, and compares the values
 * and the order of events with what the elapsed time demands. Animate registers an animation, and
 * each RunTo sets the time and updates the animator once. The fixture writes the animator's events
 * into one log, so a test can also see that an event did not come or came only once.
 */
#include "views/animations/Animator.h"

#include <gtest/gtest.h>

#include <string>

#include "views/ViewStage.h"

namespace tessor {
namespace {

struct Lamp {
  float Brightness() const { return _brightness; }
  void SetBrightness(const float& value) { _brightness = value; }
  float Height() const { return _height; }
  void SetHeight(const float& value) { _height = value; }

 private:
  float _brightness = 0, _height = 0;
};
// The name identifies the property when an animation is looked up or cancelled, so two properties
// of one class need different names.
constexpr AnimatedProperty<Lamp, float> Brightness{"Brightness", &Lamp::Brightness, &Lamp::SetBrightness};
constexpr AnimatedProperty<Lamp, float> Height{"Height", &Lamp::Height, &Lamp::SetHeight};

struct AnimatorTest : testing::Test, IWeakEventHandleOwner {
  AnimatorTest() {
    SubscribeTo(*this, Animator.AnimationStarted(), [this] { Log += "started "; });
    SubscribeTo(*this, Animator.AllAnimationsEnded(), [this] { Log += "ended "; });
  }
  // Takes the time since the clock's zero, not a step. An animation begun before the first call
  // therefore starts at 0.
  void RunTo(int milliseconds) {
    Clock->Time = TimePoint(std::chrono::milliseconds(milliseconds));
    Animator.UpdateAnimations();
  }
  WeakEventHandle& Handle() override { return _handle; }

  const Ref<SetClock> Clock = New<SetClock>();
  tessor::Animator Animator{Clock};
  Ref<tessor::Lamp> Lamp = New<tessor::Lamp>();
  std::string Log;

 private:
  WeakEventHandle _handle;
};

TEST_F(AnimatorTest, MovesFromStartToEndSlowlyAtBothEnds) {
  Animator.Animate(Lamp, Brightness, LinearAnimator(0.f, 32.f), Seconds(0.3), true);
  // At a quarter of the 0.3 seconds, 8 · 0.25⁴ = 1/32 of the way is done, which is 1 of 32. The
  // second half mirrors the first, giving 31 at three quarters.
  for (const auto& [time, brightness] : {std::pair(0, 0.f), {75, 1.f}, {150, 16.f}, {225, 31.f}}) {
    RunTo(time);
    EXPECT_NEAR(Lamp->Brightness(), brightness, 1e-4) << time;
  }
  EXPECT_EQ(Animator.GetAnimationTarget(*Lamp, Brightness), 32);
  EXPECT_EQ(Log, "started ");
  // Well past the end at 300 ms, the value must stop at the target and not run beyond it.
  RunTo(400);
  EXPECT_EQ(Lamp->Brightness(), 32);
  EXPECT_EQ(Log, "started ended ");
}

TEST_F(AnimatorTest, ANewAnimationOfAPropertyReplacesTheOldOne) {
  Animator.Animate(Lamp, Brightness, LinearAnimator(0.f, 10.f), Seconds(0.1), false);
  Animator.Animate(Lamp, Height, LinearAnimator(0.f, 10.f), Seconds(0.1), false);
  RunTo(50);
  Animator.Animate(Lamp, Brightness, LinearAnimator(100.f, 200.f), Seconds(0.1), false);
  // The new animation began at 50 and is half done at 100, hence 150. Height has finished, but no
  // end is announced while Brightness still runs, nor was a second start.
  RunTo(100);
  EXPECT_EQ(Lamp->Brightness(), 150);
  EXPECT_EQ(Lamp->Height(), 10);
  EXPECT_EQ(Log, "started ");
  RunTo(150);
  EXPECT_EQ(Lamp->Brightness(), 200);
  EXPECT_EQ(Log, "started ended ");
}

TEST_F(AnimatorTest, EndsWithItsTarget) {
  Animator.Animate(Lamp, Brightness, LinearAnimator(0.f, 10.f), Seconds(0.1), false);
  // Gives up the fixture's reference to the lamp. The next update must then end the animation,
  // though only 1 of its 100 ms has passed.
  Lamp = {};
  RunTo(1);
  EXPECT_EQ(Log, "started ended ");
}

TEST_F(AnimatorTest, ACancelledAnimationStopsWithoutAnEvent) {
  Animator.Animate(Lamp, Brightness, LinearAnimator(0.f, 10.f), Seconds(0.1), false);
  RunTo(50);
  Animator.CancelAnimations(Lamp.get(), Brightness.Name);
  RunTo(200);
  EXPECT_EQ(Lamp->Brightness(), 5);
  // With no animation left, the target is the value the property has now, not the 10 it was
  // heading for.
  EXPECT_EQ(Animator.GetAnimationTarget(*Lamp, Brightness), 5);
  EXPECT_EQ(Log, "started ");
}

TEST(ValueAnimatorTest, ChangesOnlyTheAlphaOfAColour) {
  Float4 color(0.1f, 0.2f, 0.3f, 1);
  const auto fade = ColorAlphaAnimator([&] { return color; }, 0.2f, 0.6f);
  // The colour changes after the animator was made, and the results must show it: the colour is
  // read when a value is asked for. Its own alpha of 1 is ignored.
  color.X = 0.9f;
  EXPECT_EQ(fade(0), Float4(0.9f, 0.2f, 0.3f, 0.2f));
  EXPECT_EQ(fade(1), Float4(0.9f, 0.2f, 0.3f, 0.6f));
  EXPECT_THROW(ColorAlphaAnimator([&] { return color; }, 0.8f, 0.2f), ArgumentError);
}

TEST_F(AnimatorTest, TellsHowFarAnAnimationIs) {
  Animator.Animate(Lamp, Height, LinearAnimator(0.f, 8.f), Seconds(0.3), false);
  const Ref<IAnimation> animation = Animator.GetAnimation(Lamp.get(), Height.Name);
  SubscribeTo(*this, animation->Completed, [this] { Log += "completed "; });
  EXPECT_EQ(animation->State, AnimationState::NotStarted);
  RunTo(100);
  EXPECT_EQ(animation->State, AnimationState::Running);
  RunTo(400);
  // One more update after the end shows that completion is told only once.
  RunTo(500);
  EXPECT_EQ(animation->State, AnimationState::Completed);
  EXPECT_EQ(Log, "started completed ended ");
}

TEST_F(AnimatorTest, EndsAtOnceInTestMode) {
  Animator.TestMode = true;
  Animator.Animate(Lamp, Height, LinearAnimator(0.f, 8.f), Seconds(0.3), true);
  // The mode is on only during Animate and no update follows, so the animation must have finished
  // within that call.
  Animator.TestMode = false;
  EXPECT_EQ(Lamp->Height(), 8);
  EXPECT_EQ(Log, "started ended ");
}

}  // namespace
}  // namespace tessor
