/*
 * Builds the parameter page for a block, with its position, size and rotation, and connects it to
 * the mural tab of the view model. AddRows has to come first, since OnCreated and OnEnabled
 * dereference the fields it makes. Values reach the fields only through change events, while
 * OnEnabled takes just the input states from the properties. User changes leave through the
 * actions as whole triples or as one angle.
 */
#include "frontend/ui/parameters/ParameterPage.h"
#include "frontend/ui/parameters/ParameterPages.h"
#include "frontend/ui/parameters/SelectedItem.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

class BlockParametersUI : public ParameterPage {
 public:
  void AddRows(Stack& rows);
  void OnCreated() override;
  void OnEnabled() override;

 private:
  MuralTabActions& Actions() const { return Proxy().Actions.RightPanel.MuralTab; }

  LengthInputContainer *_x = nullptr, *_y = nullptr, *_z = nullptr;
  LengthInputContainer *_length = nullptr, *_width = nullptr, *_height = nullptr;
  AngleInputContainer* _rotation = nullptr;
  engine::Button* _centre = nullptr;
};

void BlockParametersUI::OnCreated() {
  MuralTabEvents& events = Proxy().WeakEvents.RightPanel.MuralTab;
  Shows({_x, _y, _z}, events.MuralPositionChangeEvent);
  // Length, width and height stand for X, Y and Z in this order, both here and in the action
  // below. Swapping two of them in one place only would exchange the sizes on the next edit.
  Shows({_length, _width, _height}, events.MuralScaleChangeEvent);
  Shows(*_rotation, events.MuralRotationChangeEvent);
  Enables({_x, _y, _z}, events.MuralPositionInputStateChangedEvent, Clearing::Always);
  Enables({_length, _width, _height}, events.MuralScaleInputStateChangedEvent, Clearing::Always);
  Enables({_rotation}, events.MuralRotationInputStateChangedEvent, Clearing::Always);
  ShowsCentring(*_centre);

  // A change of one coordinate sends all three, so the action gets a complete position and the
  // other two keep the values in their fields.
  Sends([this](Distance x, Distance y, Distance z) { Actions().OnMuralPositionChanged({x, y, z}); }, *_x, *_y, *_z);
  Sends(
      [this](Distance x, Distance y, Distance z) {
        Actions().OnMuralScaleChanged({x, y, z});
      },
      *_length, *_width, *_height);
  Sends([this](Angle rotation) { Actions().OnMuralRotationChanged(rotation); }, *_rotation);
}

void BlockParametersUI::OnEnabled() {
  const MuralTabProperties& mural = Proxy().Properties.MuralProperties;
  // Clearing::Always empties the fields here even if they are enabled, so they stay blank until
  // the next change event brings a value.
  Enable({_x, _y, _z}, mural.MuralPositionInputsState(), Clearing::Always);
  Enable({_rotation}, mural.MuralRotationInputState(), Clearing::Always);
  Enable({_length, _width, _height}, mural.MuralScaleInputsState(), Clearing::Always);
}

void BlockParametersUI::AddRows(Stack& rows) {
  SelectedItem::Build(rows);
  _x = &rows.Length({"X"});
  _y = &rows.Length({"Y"});
  _z = &rows.Length({"Z"});
  _length = &rows.Length({"Length", "1 cm"});
  _width = &rows.Length({"Width", "1 cm"});
  _height = &rows.Length({"Height", "1 cm"});
  _rotation = &rows.Angle({"Rotation"});
  _centre = &AddCentring(rows);
}

}  // namespace

engine::SceneObject& BlockPage(engine::SceneObject& parent) {
  return ParameterPage::Build<BlockParametersUI>(parent, "Block");
}

}  // namespace tessor
