/*
 * Builds the page for a region's width, height and area, with a row of buttons that act on the
 * region. AddRows makes the fields and collects the buttons in a list, which the other methods
 * walk to switch them together. OnCreated subscribes to the events and sends width and height as a
 * pair. OnEnabled loads the current states first and then the values of the enabled fields.
 */
#include "frontend/ui/parameters/ParameterPage.h"
#include "frontend/ui/parameters/ParameterPages.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

class RegionParametersUI : public ParameterPage {
 public:
  void AddRows(Stack& rows);
  void OnCreated() override;
  void OnEnabled() override;

 private:
  RegionTabActions& Actions() const { return Proxy().Actions.RightPanel.RegionTab; }

  LengthInputContainer *_width = nullptr, *_height = nullptr;
  AreaInputContainer* _area = nullptr;
  // Filled by AddRows in display order; its size also gives the place of the next button.
  std::vector<engine::Button*> _operations;
};

void RegionParametersUI::OnCreated() {
  RegionTabEvents& events = Proxy().WeakEvents.RightPanel.RegionTab;
  Shows(*_width, events.WidthInputValueChangedEvent);
  Shows(*_height, events.HeightInputValueChangedEvent);
  // The view model passes the area as a Distance, so it needs its own listener: Shows has no
  // overload for an area field.
  On(events.AreaInputValueChangedEvent, [this](Distance area) { _area->SetArea(area); });
  Enables({_width}, events.WidthInputStateChangedEvent, Clearing::Always);
  Enables({_height}, events.HeightInputStateChangedEvent, Clearing::Always);
  Enables({_area}, events.AreaInputStateChangedEvent, Clearing::Always);
  // The buttons start disabled here; OnEnabled then gives them the state that the view model
  // holds.
  for (engine::Button* each : _operations) Enables(*each, events.RegionOperationsButtonsStateChangedEvent, false);
  Sends(
      [this](Distance width, Distance height) {
        Actions().OnRegionWidthHeightChanged({width, height});
      },
      *_width, *_height);
}

void RegionParametersUI::OnEnabled() {
  const RegionTabProperties& region = Proxy().Properties.RegionProperties;
  for (engine::Button* each : _operations) Kit::Enable(*each, region.RegionOperationsButtonsState());
  // Each field has its own state, so a region can have, for example, an editable width and a
  // disabled height. The calls clear all three fields and must precede the values below, which
  // they would otherwise erase.
  Enable({_width}, region.WidthInputState(), Clearing::Always);
  Enable({_height}, region.HeightInputState(), Clearing::Always);
  Enable({_area}, region.AreaInputState(), Clearing::Always);
  // Asks the field itself, which has just received its state, so a disabled field stays blank.
  if (_width->IsEnabled()) _width->SetLength(region.WidthValue());
  if (_height->IsEnabled()) _height->SetLength(region.HeightValue());
  if (_area->IsEnabled()) _area->SetArea(region.AreaValue());
}

void RegionParametersUI::AddRows(Stack& rows) {
  _width = &rows.Length({"Width", "1 cm"});
  _height = &rows.Length({"Height", "1 cm"});
  _area = &rows.Area("Area");
  engine::SceneObject& buttons = rows.Row();
  const auto add = [&](const char* icon, const char* name, void (RegionTabActions::*action)()) {
    // The size is read before the button is appended, so the three calls below get the indices 0,
    // 1 and 2. A fourth button needs a larger count here, or it would be placed beyond the row's
    // width.
    const Place place = InRow(int(_operations.size()), 3);
    _operations.push_back(&Kit::PlateButton(buttons, icon, name, place, [this, action] { (Actions().*action)(); }));
  };
  add("ToFront", "To front", &RegionTabActions::OnBringToFrontClick);
  add("CentreH", "Centre horizontally", &RegionTabActions::OnCenterHorizontallyButtonClick);
  add("CentreV", "Centre vertically", &RegionTabActions::OnCenterVerticallyButtonClick);
}

}  // namespace

engine::SceneObject& RegionPage(engine::SceneObject& parent) {
  return ParameterPage::Build<RegionParametersUI>(parent, "Area");
}

}  // namespace tessor
