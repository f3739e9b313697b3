/*
 * Builds the parameter page for a door or window and ties its controls to the aperture tab of the
 * view model. AddRows creates the controls and fills the pointers that the other methods
 * dereference, so it has to run before OnCreated. From then on values flow in through change
 * events and out through actions, and the page keeps no copy of them outside its fields. The input
 * states are read once from the current properties and then follow their events.
 */
#include "frontend/ui/parameters/ParameterPage.h"
#include "frontend/ui/parameters/ParameterPages.h"
#include "frontend/ui/parameters/SelectedItem.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

class ApertureParametersUI : public ParameterPage {
 public:
  void AddRows(Stack& rows);
  void OnCreated() override;

 private:
  // A pair of buttons for two opposite directions, of which one is checked.
  struct Choice {
    // Null until AddChoice fills them. Check dereferences both without a test, so it may run only
    // after AddRows.
    engine::Button *First = nullptr, *Second = nullptr;
    // Sets both buttons at every call, so the check mark of the previous direction goes away with
    // the same call that sets the new one. Two false values leave the pair without a choice.
    void Check(bool first, bool second) const {
      First->Object().Get<ToggleButton>()->SetIsChecked(first);
      Second->Object().Get<ToggleButton>()->SetIsChecked(second);
    }
  };
  struct Option {
    const char *Icon, *Name;
    // A member pointer, so that one lambda in AddChoice serves every button; the object it is
    // called on is fetched at the click.
    void (ApertureTabActions::*Action)();
  };

  ApertureTabActions& Actions() const { return Proxy().Actions.RightPanel.ApertureTab; }
  Choice AddChoice(Stack& rows, const char* caption, const Option& first, const Option& second);
  void ListenToModel();
  void ApplyInputStates();

  LengthInputContainer *_distance = nullptr, *_width = nullptr, *_height = nullptr;
  LengthInputContainer *_mountingHeight = nullptr, *_mountingDepth = nullptr;
  Choice _opening, _hinges;
  engine::Button* _centre = nullptr;
};

void ApertureParametersUI::OnCreated() {
  ListenToModel();
  ApplyInputStates();
  Sends([this](Distance distance) { Actions().OnApertureDistanceChanged(distance); }, *_distance);
  // A change of either field sends the pair: if the width becomes 90 cm while the height reads 210
  // cm, the action gets both.
  Sends(
      [this](Distance width, Distance height) {
        Actions().OnApertureWidthHeightChanged({width, height});
      },
      *_width, *_height);
  Sends([this](Distance height) { Actions().OnApertureMountingHeightChanged(height); }, *_mountingHeight);
  Sends([this](Distance depth) { Actions().OnApertureMountingDepthChanged(depth); }, *_mountingDepth);
}

void ApertureParametersUI::ListenToModel() {
  ApertureTabEvents& events = Proxy().WeakEvents.RightPanel.ApertureTab;
  Shows(*_distance, events.ApertureDistanceChangeEvent);
  Shows(*_mountingHeight, events.ApertureMountinHeightChangeEvent);
  Shows(*_mountingDepth, events.ApertureMountingDepthChangeEvent);
  Shows({_width, _height}, events.ApertureWidthHeightChangeEvent);
  On(events.ApertureOpeningDirectionChangeEvent, [this](OpeningDirections opening) {
    const bool inside = opening == OpeningDirections::Inside;
    // Inside gives Check(true, false) and Outside gives Check(false, true). Any other value leaves
    // the buttons as they were.
    if (inside || opening == OpeningDirections::Outside) _opening.Check(inside, !inside);
  });
  On(events.ApertureHingesDirectionChangeEvent, [this](HingesDirections hinges) {
    // Unlike the opening direction, a value that is neither Left nor Right unchecks both buttons.
    _hinges.Check(hinges == HingesDirections::Left, hinges == HingesDirections::Right);
  });

  const ApertureTabProperties& now = Proxy().Properties.ApertureProperties;
  // With Clearing::Always a state event empties its fields even when it enables them. A value
  // therefore stays visible only if its change event comes after the state event.
  Enables({_distance}, events.ApertureDistanceInputStateChangeEvent, Clearing::Always);
  Enables({_width, _height}, events.ApertureWidthHeightInputStateChangeEvent, Clearing::Always);
  Enables({_mountingHeight}, events.ApertureMountinHeightInputStateChangeEvent, Clearing::Always);
  Enables({_mountingDepth}, events.ApertureMountingDepthInputStateChangeEvent, Clearing::Always);
  // Both buttons of a pair follow one event and take their current state here, which is why
  // ApplyInputStates handles only the fields.
  for (engine::Button* each : {_opening.First, _opening.Second})
    Enables(*each, events.ApertureOpeningDirectionInputStateChangeEvent, now.ApertureOpeningDirectionInputEnabled());
  for (engine::Button* each : {_hinges.First, _hinges.Second})
    Enables(*each, events.ApertureHingesDirectionInputStateChangeEvent, now.ApertureHingesDirectionInputEnabled());
  ShowsCentring(*_centre);
}

// Catches up with the states that were set before the page subscribed. It also empties the fields,
// so their values have to arrive through the change events.
void ApertureParametersUI::ApplyInputStates() {
  const ApertureTabProperties& now = Proxy().Properties.ApertureProperties;
  Enable({_distance}, now.ApertureDistanceInputEnabled(), Clearing::Always);
  Enable({_width, _height}, now.ApertureWidthHeightInputState(), Clearing::Always);
  Enable({_mountingHeight}, now.ApertureMountingHeightInputState(), Clearing::Always);
  Enable({_mountingDepth}, now.AperturMountingDepthInputState(), Clearing::Always);
}

ApertureParametersUI::Choice ApertureParametersUI::AddChoice(Stack& rows, const char* caption, const Option& first,
                                                             const Option& second) {
  engine::SceneObject& row = rows.Captioned(caption);
  const auto add = [&](const Option& option, Place place) {
    // The two buttons and the gap fill the field's width. With a field of 160 and a gap of 8, each
    // button is 76 wide and the first stands 84 from the right, which leaves 8 between them.
    place.Width = (Stack::FieldWidth - Look::Gap) / 2;
    place.Height = Look::Row;
    // The click handler copies the option, because the caller's Option is a temporary that no
    // longer exists when the user clicks.
    engine::Button& button =
        Kit::PlateButton(row, option.Icon, option.Name, place, [this, option] { (Actions().*option.Action)(); });
    Kit::Checkable(button);
    return &button;
  };
  return {add(first, {.Right = (Stack::FieldWidth + Look::Gap) / 2}), add(second, {.Right = 0})};
}

void ApertureParametersUI::AddRows(Stack& rows) {
  using Actions = ApertureTabActions;
  SelectedItem::Build(rows);
  // The size comes before the place, since a new width keeps the middle of the opening and so changes its distance.
  _width = &rows.Length({"Width", "1 cm"});
  _height = &rows.Length({"Height", "1 cm"});
  _distance = &rows.Length({"Distance", "0"});
  _mountingHeight = &rows.Length({"Sill height", "0"});
  _mountingDepth = &rows.Length({.Caption = "Depth", .Minimum = "0", .StepMetric = "1", .StepImperial = "1/2\""});
  // The order within a pair matters: ListenToModel checks First for Inside and for Left, so those
  // options have to be passed first.
  _opening = AddChoice(rows, "Opens", {"OpenIn", "inwards", &Actions::OnApertureOpeningDirectionInsideButtonClick},
                       {"OpenOut", "outwards", &Actions::OnApertureOpeningDirectionOutsideButtonClick});
  _hinges = AddChoice(rows, "Hinges", {"HingeLeft", "left", &Actions::OnApertureHingesDirectionLeftButtonClick},
                      {"HingeRight", "right", &Actions::OnApertureHingesDirectionRightButtonClick});
  _centre = &AddCentring(rows);
}

}  // namespace

engine::SceneObject& AperturePage(engine::SceneObject& parent) {
  return ParameterPage::Build<ApertureParametersUI>(parent, "Door or window");
}

}  // namespace tessor
