/*
 * Plays a tween on a box in a windowless stage and checks where it stands after a counted number
 * of frames. The fixture builds the box, counts the calls of Finished and lets the stage run
 * before each test begins. Finished arrives with the frames, not from within Play.
 */
#include "engine/ui/Tween.h"

#include "engine/ui/UiTest.h"

namespace tessor::engine {

class TweenTest : public UiTest {
 protected:
  TweenTest() {
    SceneObject& object = Add(Root(), "Box", {0, 0, 10, 10}, std::function([](Widget& widget) {
                                Tween& made = widget.Object().Add<Tween>();
                                made.To = {100, 0, 0, 0};
                                made.Duration = 0.2f;
                                // Without easing the way is linear, so places can be expected in
                                // proportion to frames.
                                made.EaseOut = false;
                              }))
                              .Object();
    tween = object.Get<Tween>();
    tween->Finished.Add([this] { ++finished; });
    _stage.Frames();
  }
  float Place() const { return tween->Object().Position.X; }

  Tween* tween;
  int finished = 0;
};

TEST_F(TweenTest, PlaysBothWaysFromWhereItIs) {
  tween->Play();
  _stage.Frames(6);
  // The numbers fit 10 units a frame and none in the first frame after Play: 5 × 10 = 50, then
  // back 2 × 10 to 30.
  EXPECT_NEAR(Place(), 50, 0.1);
  tween->Play(false);
  _stage.Frames(3);
  EXPECT_NEAR(Place(), 30, 0.1);
  _stage.Frames(4);
  EXPECT_EQ(Place(), 0);
  EXPECT_EQ(finished, 1);
  EXPECT_FALSE(tween->Active());

  tween->Play(false);
  EXPECT_EQ(finished, 1) << "never from inside Play";
  _stage.Frames(2);
  EXPECT_EQ(finished, 2) << "also when it stands at that end";
}

TEST_F(TweenTest, WaitsWhileItsObjectIsInactive) {
  tween->Object().SetActive(false);
  tween->Play();
  _stage.Frames(20);
  EXPECT_EQ(finished, 0);
  tween->Object().SetActive(true);
  _stage.Frames(12);
  EXPECT_EQ(finished, 1);
  EXPECT_EQ(Place(), 100);
  tween->Reset();
  EXPECT_EQ(Place(), 0);
}

TEST_F(TweenTest, SlidesAnchoredPanels) {
  Widget& panel = *tween->Object().Get<Widget>();
  // Both edges hang on the root's left side, so the width is the right offset less the left one:
  // 200 at first, 100 halfway, 0 at the end.
  panel.Left = {&Root(), 0, 0};
  panel.Right = {&Root(), 0, 200};
  tween->Kind = TweenKind::Offsets;
  tween->From = {0, 200, 0, 0};
  tween->To = {0, 0, 0, 0};
  tween->Play();
  _stage.Frames(6);
  EXPECT_NEAR(panel.ScreenRect().Width, 100, 1);
  _stage.Frames(6);
  EXPECT_EQ(panel.ScreenRect().Width, 0);
}

}  // namespace tessor::engine
