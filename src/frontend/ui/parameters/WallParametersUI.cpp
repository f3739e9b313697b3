/*
 * Ties the wall page's inputs to the wall tab: the user's changes go out as actions, and values
 * and enabled states come in by events. AddRows creates the widgets and has to run before
 * OnCreated, which dereferences them. OnEnabled then brings part of the page up to date from the
 * wall properties.
 */
#include "frontend/ui/parameters/ParameterPage.h"
#include "frontend/ui/parameters/ParameterPages.h"
#include "frontend/ui/parameters/SelectedItem.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

class WallParametersUI : public ParameterPage {
 public:
  void AddRows(Stack& rows);
  void OnCreated() override;
  void OnEnabled() override;

 private:
  WallTabActions& Actions() const { return Proxy().Actions.RightPanel.WallTab; }

  LengthInputContainer *_height = nullptr, *_length = nullptr, *_thickness = nullptr;
  engine::Toggle* _orthoMode = nullptr;
  engine::Button* _closeRoomButton = nullptr;
};

void WallParametersUI::OnCreated() {
  WallTabEvents& events = Proxy().WeakEvents.RightPanel.WallTab;
  const WallTabStates& now = Proxy().Properties.State.RightPanel.WallTab;
  Shows(*_height, events.WallHeightChangedEvent);
  Shows(*_length, events.WallLengthChangedEvent);
  Shows(*_thickness, events.WallThicknessChangedEvent);
  Enables({_length}, events.WallLengthInputStateChangedEvent, Clearing::Always);
  Enables({_thickness}, events.WallThicknessInputStateChangedEvent, Clearing::Always);
  // Held and enabled are separate states of the switch, each with its own event.
  On(events.WallOrthogonalModeButtonHeldStateChangedEvent, [this](bool held) { _orthoMode->Set(held, false); });
  On(events.WallOrthogonalModeButtonStateChangedEvent, [this](bool enabled) { Kit::Enable(*_orthoMode, enabled); });
  // The handler above runs only when its event comes, so the present state is applied here. For
  // _closeRoomButton, the call below takes that state as its last argument.
  Kit::Enable(*_orthoMode, now.WallOrthogonalModeButtonEnabled());
  Enables(*_closeRoomButton, events.CloseRoomButtonStateChangedEvent, now.CloseRoomButtonEnabled());

  Sends([this](Distance height) { Actions().WallHeightChanged(height); }, *_height);
  Sends([this](Distance length) { Actions().WallLengthChanged(length); }, *_length);
  // While a wall is being drawn, Return in the untouched field ends it at the length shown.
  _length->OnConfirmed.Add([this](Distance length) {
    if (Proxy().Properties.State.IsCreateModeToolActive) Actions().WallLengthChanged(length);
  });
  Sends([this](Distance thickness) { Actions().WallThicknessChanged(thickness); }, *_thickness);
}

// Reads the values of the height and the switch, but for length and thickness only whether they
// are enabled; their values come by the events tied in OnCreated.
void WallParametersUI::OnEnabled() {
  const WallTabProperties& wall = Proxy().Properties.WallProperties;
  _height->SetLength(wall.WallHeight());
  _orthoMode->Set(wall.OrthoModeButtonState(), false);
  _length->SetIsEnabled(wall.WallLengthInputState());
  _thickness->SetIsEnabled(wall.WallThicknessInputState());
}

void WallParametersUI::AddRows(Stack& rows) {
  SelectedItem::Build(rows);
  // The height is limited to 1 to 1000 cm, while the length below is given no maximum.
  _height = &rows.Length({"Wall height", "1 cm", "1000 cm"});
  _length = &rows.Length({"Length", "1 cm"});
  _thickness = &rows.Length(
      {.Caption = "Thickness", .Minimum = "1 cm", .Maximum = "200 cm", .StepMetric = "1", .StepImperial = "1/2\""});
  _orthoMode = &rows.Switch("Right angles");
  // The action carries no value. It only tells of the click; the state to show is set by the held
  // event or by OnEnabled.
  _orthoMode->Changed.Add([this] { Actions().OnButtonOrthoModeClick(); });
  _closeRoomButton = &Kit::TextButton(rows.Row(), "Close room", Kit::ButtonKind::Plain, InRow(0, 1),
                                      [this] { Actions().OnCloseRoomButtonClick(); });
}

}  // namespace

engine::SceneObject& WallPage(engine::SceneObject& parent) {
  return ParameterPage::Build<WallParametersUI>(parent, "Wall");
}

}  // namespace tessor
