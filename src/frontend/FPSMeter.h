#pragma once
#include "engine/Component.h"

namespace tessor {

// Shows the frame rate in the label on its object. Only debug builds keep it.
class FPSMeter : public engine::Component {
 public:
  float UpdateInterval = 0.5f;  // seconds

  void OnStarted() override;
  void OnFrame() override;

 private:
  float _accumulated = 0, _timeLeft = 0;
  int _frames = 0;
};

}  // namespace tessor
