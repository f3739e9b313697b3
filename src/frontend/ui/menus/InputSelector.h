#pragma once
#include <string>
#include <vector>

#include "frontend/ui/kit/ColourToggles.h"

namespace tessor {

// On a device with a pen: whether the plan listens to fingers, or takes the pen for a mouse and lets the hand rest on
// the screen. On every other device it ends itself.
class InputSelector : public engine::Component {
 public:
  static InputSelector& Build(engine::SceneObject& workArea);

  std::vector<std::string> PenSupportedDevices;  // names of models, in either case

  void OnStarted() override;

 private:
  void UsePen(bool pen);

  engine::Alive<ToggleButton> _penInputButton, _touchInputButton;
};

}  // namespace tessor
