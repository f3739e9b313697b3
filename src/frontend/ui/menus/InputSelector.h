#pragma once
#include <string>
#include <vector>

#include "frontend/ui/kit/ColourToggles.h"

namespace tessor {

// A switch for devices with a pen: the plan either listens to fingers, or treats the pen as a mouse so that the hand
// can rest on the screen. On every other device the switch destroys itself.
class InputSelector : public engine::Component {
 public:
  static InputSelector& Build(engine::SceneObject& workArea);

  std::vector<std::string> PenSupportedDevices;  // device model names, compared ignoring case

  void OnStarted() override;

 private:
  void UsePen(bool pen);

  engine::Alive<ToggleButton> _penInputButton, _touchInputButton;
};

}  // namespace tessor
