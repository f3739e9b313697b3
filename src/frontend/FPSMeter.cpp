/*
 * Collects the rates of single frames and writes their mean to the label once per UpdateInterval,
 * so that the figure stays readable.
 */
#include "frontend/FPSMeter.h"

#include "engine/App.h"
#include "engine/ui/Label.h"
#include "math/vectors/Colors.h"
#include "utility/NumberText.h"

namespace tessor {

void FPSMeter::OnStarted() {
  if (!engine::App::Current().Setup().Debug) return Object().Remove(*this);
  if (!Object().Get<engine::Label>()) {
    engine::Log(engine::LogLevel::Info, "FPSMeter needs a text label on its object.");
    return SetActive(false);
  }
  _timeLeft = UpdateInterval;
}

void FPSMeter::OnFrame() {
  const float seconds = engine::App::Current().FrameTime();
  // A frame without duration has no rate, and dividing by it below would spoil the mean.
  if (seconds <= 0) return;
  _timeLeft -= seconds;
  _accumulated += 1 / seconds;
  ++_frames;
  if (_timeLeft > 0) return;

  const float rate = _accumulated / float(_frames);
  engine::Label& label = *Object().Get<engine::Label>();
  label.SetText(NumberText::Fixed(rate, 2) + " FPS");
  // The limits belong to the better colour: 10 is yellow and 30 is green.
  label.Colour = rate < 10 ? Colors::Red : rate < 30 ? Colors::Yellow : Colors::Green;
  _accumulated = 0;
  _frames = 0;
  _timeLeft = UpdateInterval;
}

}  // namespace tessor
