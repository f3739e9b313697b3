/*
 * Builds the page for a sanitary object with its size, position and rotation, and buttons to reset
 * the size, add a casing and centre the object. AddRows makes the controls that the other methods
 * dereference. EnableInputs is the common switch for the fields and two of the buttons, called
 * both from OnEnabled and from the event for all inputs. Values arrive through change events and
 * leave through actions as triples or as one angle.
 */
#include "frontend/ui/parameters/ParameterPage.h"
#include "frontend/ui/parameters/ParameterPages.h"
#include "frontend/ui/parameters/SelectedItem.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

class SaniParametersUI : public ParameterPage {
 public:
  void AddRows(Stack& rows);
  void OnCreated() override;
  void OnEnabled() override { EnableInputs(Proxy().Properties.ObjectProperties.SaniInputsEnabled()); }

 private:
  SaniTabActions& Actions() const { return Proxy().Actions.RightPanel.SaniTab; }
  void EnableInputs(bool enabled);

  LengthInputContainer *_width = nullptr, *_thickness = nullptr, *_height = nullptr;
  LengthInputContainer *_x = nullptr, *_y = nullptr, *_mountingHeight = nullptr;
  AngleInputContainer* _rotation = nullptr;
  engine::Button *_resetSize = nullptr, *_addMural = nullptr, *_centre = nullptr;
};

void SaniParametersUI::OnCreated() {
  SaniTabEvents& events = Proxy().WeakEvents.RightPanel.SaniTab;
  On(events.SaniAllInputsStateChangeEvent, [this](bool enabled) { EnableInputs(enabled); });
  // The rotation is also switched by EnableInputs, so the later of the two events decides its
  // state.
  Enables({_rotation}, events.SaniRotationInputStateChangeEvent, Clearing::WhenOff);
  Shows({_width, _thickness, _height}, events.SaniObjectSizeChangeEvent);
  // The mounting height is the Z of the position, and the action below sends it back in the same
  // place.
  Shows({_x, _y, _mountingHeight}, events.SaniObjectPositionChangeEvent);
  Shows(*_rotation, events.SaniObjectRotationChangeEvent);
  ShowsCentring(*_centre);

  Sends(
      [this](Distance x, Distance y, Distance z) {
        // X, Y and Z are width, thickness and height, the order that the size event uses above.
        Actions().OnRoomObjectScaleChanged({x, y, z});
      },
      *_width, *_thickness, *_height);
  Sends(
      [this](Distance x, Distance y, Distance z) {
        Actions().OnRoomObjectPositionChanged({x, y, z});
      },
      *_x, *_y, *_mountingHeight);
  Sends([this](Angle rotation) { Actions().OnRoomObjectRotationChanged(rotation); }, *_rotation);
}

void SaniParametersUI::EnableInputs(bool enabled) {
  // Disabling empties all seven fields, while enabling leaves their text alone. The centring
  // button is not switched here, because ShowsCentring gives it a state of its own.
  Enable({_width, _thickness, _height, _mountingHeight, _x, _y, _rotation}, enabled, Clearing::WhenOff);
  Kit::Enable(*_resetSize, enabled);
  Kit::Enable(*_addMural, enabled);
}

void SaniParametersUI::AddRows(Stack& rows) {
  SelectedItem::Build(rows, {.Maker = true, .Series = true, .OrderNumber = true});
  _width = &rows.Length({"Width", "1 cm"});
  _thickness = &rows.Length({"Depth", "1 cm"});
  _height = &rows.Length({"Height", "1 cm"});
  _x = &rows.Length({"X"});
  _y = &rows.Length({"Y"});
  _mountingHeight = &rows.Length({"Mounting height"});
  _rotation = &rows.Angle({"Rotation"});
  engine::SceneObject& buttons = rows.Row();
  // Two buttons share this row, so each is half of 240 less the gap: with a gap of 8 they are 116
  // wide, at 0 and 124.
  _resetSize = &Kit::TextButton(buttons, "Reset size", Kit::ButtonKind::Plain, InRow(0, 2),
                                [this] { Actions().OnResetSaniSizeButtonClick(); });
  _addMural = &Kit::TextButton(buttons, "Add casing", Kit::ButtonKind::Plain, InRow(1, 2),
                               [this] { Actions().OnAddSanitaryMuralButtonClick(); });
  _centre = &AddCentring(rows);
}

}  // namespace

engine::SceneObject& SaniPage(engine::SceneObject& parent) {
  return ParameterPage::Build<SaniParametersUI>(parent, "Object");
}

}  // namespace tessor
