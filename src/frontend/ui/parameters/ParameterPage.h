#pragma once
#include <array>
#include <tuple>
#include <vector>

#include "frontend/ui/kit/InputFields.h"
#include "frontend/ui/kit/Kit.h"
#include "frontend/ui/panel/Panel.h"
#include "math/measurements/Distance3.h"

namespace tessor {

// Base of the right panel's pages, which show the values of the selected element. `Shows` binds a field to a value of
// the view model, `Enables` binds its enabled state, and `Sends` passes the user's changes to an action.
class ParameterPage : public Panel {
 public:
  // Builds a TPage as wide as the right panel and as high as the rows that `TPage::AddRows` adds.
  template <class TPage>
  static engine::SceneObject& Build(engine::SceneObject& parent, const std::string& title) {
    engine::Widget& area = Kit::Add(parent, title, {.Left = 0, .Top = 0, .Width = Width});
    Kit::Text(area.Object(), title, {.Left = Margin, .Top = 8, .Width = TitleWidth, .Height = 32},
              {.Size = 18, .Strong = true});
    Stack rows(area.Object(), Look::Bar + Look::Gap);
    area.Object().Add<TPage>().AddRows(rows);
    area.Height = float(rows.Height());
    return area.Object();
  }
  static constexpr int Width = 272, Margin = 16, TitleWidth = 120;

  // The place of button `index` among `count` equally wide buttons in a row.
  static Place InRow(int index, int count) {
    const int width = (Width - 2 * Margin - (count - 1) * Look::Gap) / count;
    return {.Left = index * (width + Look::Gap), .Width = width, .Height = Look::Row};
  }

 protected:
  // When `Enable` clears the text of a field: at every call, or only when it disables the field.
  enum class Clearing { Always, WhenOff };

  void Shows(LengthInputContainer& field, Event<Distance>& value) {
    On(value, [&field](Distance length) { field.SetLength(length); });
  }
  void Shows(AngleInputContainer& field, Event<Angle>& value) {
    On(value, [&field](Angle angle) { field.SetAngle(angle); });
  }
  void Shows(std::array<LengthInputContainer*, 2> fields, Event<Distance2>& value) {
    On(value, [fields](Distance2 lengths) { SetLengths(fields, lengths); });
  }
  void Shows(std::array<LengthInputContainer*, 3> fields, Event<Distance3>& value) {
    On(value, [fields](Distance3 lengths) {
      fields[0]->SetLength(lengths.X);
      fields[1]->SetLength(lengths.Y);
      fields[2]->SetLength(lengths.Z);
    });
  }
  static void SetLengths(std::array<LengthInputContainer*, 2> fields, Distance2 lengths) {
    fields[0]->SetLength(lengths.X);
    fields[1]->SetLength(lengths.Y);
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

  void Enables(engine::Button& button, Event<bool>& state, bool now) {
    On(state, [&button](bool enabled) { Kit::Enable(button, enabled); });
    Kit::Enable(button, now);
  }

  // When any of `fields` changes, calls `action` with the values of all of them. Example: Sends(send, width, height).
  template <class Action, class... Fields>
  void Sends(Action action, Fields&... fields) {
    const auto send = [action, all = std::tuple(&fields...)](Distance) {
      std::apply([&](auto*... each) { action(each->Value()...); }, all);
    };
    (fields.OnDistanceChanged.Add(send), ...);
  }

  template <class Action>
  void Sends(Action action, AngleInputContainer& field) {
    field.OnAngleChanged.Add(action);
  }

  // The button that puts the selected element into the middle of its wall.
  engine::Button& AddCentring(Stack& rows);
  void ShowsCentring(engine::Button& button);
};

}  // namespace tessor
