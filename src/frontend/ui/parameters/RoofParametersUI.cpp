/*
 * Builds the page for a roof slope with its mounting height, depth and angle. AddRows makes the
 * fields and must run before OnCreated, which does all the connecting. The input state is read
 * once there and then follows its event, while the values come in through change events. Each edit
 * goes out alone through its own action.
 */
#include "frontend/ui/parameters/ParameterPage.h"
#include "frontend/ui/parameters/ParameterPages.h"
#include "frontend/ui/parameters/SelectedItem.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

class RoofParametersUI : public ParameterPage {
 public:
  void AddRows(Stack& rows);
  void OnCreated() override;

 private:
  RoofBevelActions& Actions() const { return Proxy().Actions.RightPanel.RoofBevelTab; }

  LengthInputContainer *_mountingHeight = nullptr, *_depth = nullptr;
  AngleInputContainer* _angle = nullptr;
};

void RoofParametersUI::OnCreated() {
  RoofBevelTabEvents& events = Proxy().WeakEvents.RightPanel.RoofBevelTab;
  const bool enabled = Proxy().Properties.State.RightPanel.RoofBevelTab.RoofBevelInputFieldsState();
  Enables({_mountingHeight, _depth, _angle}, events.RoofBevelInputStateChangedEvent, Clearing::WhenOff);
  // Applies the state that held before the subscription. Clearing::WhenOff empties the fields only
  // if they are disabled, so enabling them later keeps a value that has already arrived.
  Enable({_mountingHeight, _depth, _angle}, enabled, Clearing::WhenOff);
  Shows(*_mountingHeight, events.RoofBevelMountingHeightChangedEvent);
  Shows(*_depth, events.RoofBevelDepthChangedEvent);
  Shows(*_angle, events.RoofBevelAngleChangedEvent);

  // Three separate calls, since each action takes one value; a single call with both lengths would
  // send them together.
  Sends([this](Distance height) { Actions().MountingHeightChanged(height); }, *_mountingHeight);
  Sends([this](Distance depth) { Actions().DepthChanged(depth); }, *_depth);
  Sends([this](Angle angle) { Actions().AngleChanged(angle); }, *_angle);
}

void RoofParametersUI::AddRows(Stack& rows) {
  SelectedItem::Build(rows);
  _mountingHeight = &rows.Length({"Mounting height", "1 cm"});
  _depth = &rows.Length({"Depth", "1 cm", "1000 cm"});
  _angle = &rows.Angle({"Angle", "10", "70"});
}

}  // namespace

engine::SceneObject& RoofPage(engine::SceneObject& parent) {
  return ParameterPage::Build<RoofParametersUI>(parent, "Roof slope");
}

}  // namespace tessor
