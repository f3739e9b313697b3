#pragma once
#include <tuple>
#include <vector>

#include "frontend/ui/InputFields.h"
#include "frontend/ui/Panel.h"

namespace tessor {

// A page with the values of the selected element: what it shows, when it can be changed, and where changes go.
class ParameterPage : public Panel {
 protected:
  // What happens to the texts of fields that are switched.
  enum class Clearing { Always, WhenOff };

  void Shows(LengthInputContainer& field, Event<Distance>& value) {
    On(value, [&field](Distance length) { field.SetLength(length); });
  }
  void Shows(AngleInputContainer& field, Event<Angle>& value) {
    On(value, [&field](Angle angle) { field.SetAngle(angle); });
  }

  void Enables(std::vector<InputField*> fields, Event<bool>& state, Clearing clearing) {
    On(state, [fields = std::move(fields), clearing](bool enabled) { Enable(fields, enabled, clearing); });
  }
  static void Enable(const std::vector<InputField*>& fields, bool enabled, Clearing clearing) {
    for (InputField* field : fields) {
      field->SetIsEnabled(enabled);
      if (!enabled || clearing == Clearing::Always) field->Clear();
    }
  }

  // Whichever length is changed, the action gets the values of all: Sends(send, width, height).
  template <class Action, class... Fields>
  void Sends(Action action, Fields&... fields) {
    const auto send = [action, all = std::tuple(&fields...)](Distance) {
      std::apply([&](auto*... each) { action(each->Value()...); }, all);
    };
    (fields.OnDistanceChanged.Add(send), ...);
  }
};

}  // namespace tessor
