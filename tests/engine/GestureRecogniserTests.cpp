/*
 * Sends finger and mouse events through a Stage into a GestureRecogniser and compares its signals
 * with a text journal. The fixture subscribes to six signals, and Write turns a gesture into words
 * such as "drag start 200, ". Touch just hands an event to the application; Take runs a frame, in
 * which the recogniser judges the fingers, and then returns the journal and empties it. Events
 * sent between two calls of Take are therefore judged together.
 */
#include "engine/input/GestureRecogniser.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/Stage.h"

namespace tessor::engine {
namespace {

class GestureTest : public testing::Test {
 protected:
  GestureTest() {
    recogniser = &App::Current().Scene().Add<GestureRecogniser>();
    const std::pair<const char*, Signal<const Gesture&>*> kinds[] = {
        {"tap", &recogniser->Tap},     {"double tap", &recogniser->DoubleTap}, {"drag", &recogniser->Drag},
        {"drag2", &recogniser->Drag2}, {"drag3", &recogniser->Drag3},          {"pinch", &recogniser->Pinch}};
    for (const auto& [name, signal] : kinds) {
      // The callback needs its own copy of the name, because it outlives the local array.
      signal->Add([this, name = std::string(name)](const Gesture& gesture) { Write(name, gesture); });
    }
  }

  void Write(const std::string& name, const Gesture& gesture) {
    static constexpr const char* Phases[] = {"start", "move", "end"};
    journal += name;
    if (!name.ends_with("tap")) journal += std::string(" ") + Phases[int(gesture.Phase)];
    // A start shows where the gesture began, later phases how far it went since the last report.
    // Taps show their position instead.
    const Float2 shown = gesture.Phase == GesturePhase::Start ? gesture.Position : gesture.Delta;
    if (name.ends_with("tap")) {
      journal += " " + std::to_string(int(gesture.Position.X));
    } else if (gesture.Phase != GesturePhase::End) {
      journal += " " + std::to_string(int(shown.X));
    }
    if (gesture.Pinch != 0) journal += " pinch " + std::to_string(int(gesture.Pinch));
    journal += ", ";
  }

  // `x` is in pixels of a stage 1280 wide, since SDL gives finger positions as fractions of the
  // window.
  void Touch(SDL_EventType type, int finger, float x) {
    SDL_Event event{};
    event.type = type;
    event.tfinger.fingerId = finger;
    event.tfinger.x = x / 1280;
    event.tfinger.y = 0.5f;
    stage.Application().Handle(event);
  }
  std::string Take() {
    stage.Frames();
    return std::exchange(journal, {});
  }

  // Declared first, because the constructor's App::Current() needs a running application.
  Stage stage{{}};
  GestureRecogniser* recogniser;
  std::string journal;
};

TEST_F(GestureTest, TellsTheFingersGestures) {
  struct Step {
    SDL_EventType Type;
    int Finger;
    float X;
    std::string Expected;
  };
  constexpr SDL_EventType Down = SDL_FINGERDOWN, Move = SDL_FINGERMOTION, Up = SDL_FINGERUP;
  // In the pinch, the fingers at 225 and 425 have their centre at 325 and are 200 apart. Moving
  // one to 445 gives 335 and 220, hence "move 10 pinch 20"; moving it on to 405 gives 315 and 180,
  // hence -20 and -40.
  const Step steps[] = {
      // taps
      {Down, 1, 100, ""},
      {Move, 1, 107, ""},
      {Up, 1, 107, "tap 100, "},
      {Down, 2, 104, ""},
      {Up, 2, 104, "double tap 104, "},
      {Down, 3, 104, ""},
      {Up, 3, 104, "tap 104, "},
      {Down, 3, 400, ""},
      {Up, 3, 400, "tap 400, "},
      // a drag that a second finger ends
      {Down, 4, 200, ""},
      {Move, 4, 180, ""},
      {Move, 4, 250, "drag start 200, drag move 50, "},
      {Move, 4, 225, "drag move -25, "},
      {Down, 5, 425, "drag end, "},
      {Move, 5, 445, "pinch start 325, pinch move 10 pinch 20, "},
      {Move, 5, 405, "pinch move -20 pinch -40, "},
      {Up, 5, 405, "pinch end, "},
      // the finger that stays behind drags nothing
      {Move, 4, 300, ""},
      {Up, 4, 300, ""},
      // a slip before the second finger lands, and the same as a drag of its own
      {Down, 6, 200, ""},
      {Move, 6, 215, ""},
      {Down, 7, 400, ""},
      {Up, 7, 400, ""},
      {Up, 6, 215, ""},
      {Down, 6, 200, ""},
      {Move, 6, 215, ""},
      {Up, 6, 215, "drag start 200, drag move 15, drag end, "},
  };
  for (const Step& step : steps) {
    Touch(step.Type, step.Finger, step.X);
    EXPECT_EQ(Take(), step.Expected) << "finger " << step.Finger << " at " << step.X;
  }
}

TEST_F(GestureTest, TellsTwoFingersSideBySideFromAPinch) {
  Touch(SDL_FINGERDOWN, 1, 100);
  Touch(SDL_FINGERDOWN, 2, 200);
  EXPECT_EQ(Take(), "");
  // The centre goes from 150 to 180 while the distance stays 100, so there is a move of 30 and no
  // pinch. Both moves must come before the frame, or the first alone would change the distance.
  Touch(SDL_FINGERMOTION, 1, 130);
  Touch(SDL_FINGERMOTION, 2, 230);
  EXPECT_EQ(Take(), "drag2 start 150, drag2 move 30, ");
}

TEST_F(GestureTest, AShortDragBeginsWhenNoSecondFingerComes) {
  Touch(SDL_FINGERDOWN, 1, 100);
  Touch(SDL_FINGERMOTION, 1, 115);
  EXPECT_EQ(Take(), "");
  // Ten frames are 0.2 seconds, after which the 15 pixels held back so far are reported from where
  // the finger landed.
  stage.Frames(10);
  EXPECT_EQ(Take(), "drag start 100, drag move 15, ");
}

TEST_F(GestureTest, GoesOnAfterAReset) {
  Touch(SDL_FINGERDOWN, 1, 100);
  Take();
  recogniser->Reset();
  Touch(SDL_FINGERMOTION, 1, 103);
  EXPECT_EQ(Take(), "drag move 3, ") << "a drag already begun has no tolerance";
  Touch(SDL_FINGERUP, 1, 103);
  EXPECT_EQ(Take(), "drag end, ");
}

TEST_F(GestureTest, TakesTheMouseForAFinger) {
  stage.MoveTo({300, 100});
  stage.Press();
  stage.Release();
  EXPECT_EQ(Take(), "tap 300, ");
  stage.Press();
  stage.Release();
  EXPECT_EQ(Take(), "double tap 300, ");
  // Button 1 is the right one.
  stage.Press(1);
  stage.MoveTo({350, 100});
  EXPECT_EQ(Take(), "") << "only the primary button";
}

}  // namespace
}  // namespace tessor::engine
