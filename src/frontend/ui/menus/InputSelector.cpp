/*
 * Offers two linked buttons that choose between pen and finger input. When started, the switch
 * compares the device's model with its list and destroys itself if there is no match. A click then
 * changes the buttons, the pointer settings and the frontend's touch events together.
 */
#include "frontend/ui/menus/InputSelector.h"

#include <algorithm>

#include "engine/App.h"
#include "frontend/Frontend.h"
#include "frontend/ui/kit/Kit.h"
#include "model/services/OrvLogger.h"
#include "model/settings/Settings.h"
#include "utility/Text.h"

namespace tessor {

// PenSupportedDevices must be filled before this runs, since an empty list matches no device. Both
// sides of the comparison are put into lower case.
void InputSelector::OnStarted() {
  const std::string& model = engine::App::Current().Device.Model;
  OrvLogger::Debug("Found device: " + model);
  if (std::ranges::find(PenSupportedDevices, ToLower(model), ToLower) == PenSupportedDevices.end()) {
    OrvLogger::Debug("Device does not appear to be a pen device. Destroying switch control");
    return Object().Destroy();
  }
  _touchInputButton->SetIsChecked(Settings::IsHandHeldDevice);
}

void InputSelector::UsePen(bool pen) {
  // The touch button stands for the current mode. Asking for the pen while it is unchecked, or for
  // fingers while it is checked, changes nothing.
  if (pen != _touchInputButton->IsChecked()) return;
  _penInputButton->SetIsChecked(pen);
  _touchInputButton->SetIsChecked(!pen);
  engine::PointerState& pointer = engine::App::Current().Pointer;
  pointer.AcceptsMouse = pen;
  pointer.AcceptsTouch = !pen;
  Frontend& frontend = *engine::SceneObject::FindFirst<Frontend>();
  if (pen)
    frontend.UnregisterTouchEvents();
  else
    frontend.RegisterTouchEvents();
}

InputSelector& InputSelector::Build(engine::SceneObject& workArea) {
  const Place corner{.Right = 12, .Bottom = 12, .Width = 2 * Look::IconButton + 4, .Height = Look::IconButton};
  engine::SceneObject& object = Kit::Add(workArea, "InputSelector", corner).Object();
  InputSelector& selector = object.Add<InputSelector>();
  const auto add = [&](const char* icon, const char* name, const Place& place, bool pen) {
    return &Kit::Checkable(Kit::PlateButton(object, icon, name, place, [&selector, pen] { selector.UsePen(pen); }));
  };
  selector._penInputButton = add("Pen", "Pen", {.Left = 0}, true);
  selector._touchInputButton = add("Pan", "Fingers", {.Right = 0}, false);
  return selector;
}

}  // namespace tessor
