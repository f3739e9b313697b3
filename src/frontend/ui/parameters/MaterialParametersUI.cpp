/*
 * Builds the page for the size, offset and rotation of a material's texture. AddRows makes the
 * five fields, which then share one input state. OnCreated subscribes them to the view model and
 * sends edits back, and OnEnabled loads the state and, if the inputs are on, the current values.
 */
#include "frontend/ui/parameters/ParameterPage.h"
#include "frontend/ui/parameters/ParameterPages.h"
#include "frontend/ui/parameters/SelectedItem.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

class MaterialParametersUI : public ParameterPage {
 public:
  void AddRows(Stack& rows);
  void OnCreated() override;
  void OnEnabled() override;

 private:
  MaterialTabActions& Actions() const { return Proxy().Actions.RightPanel.MaterialTab; }
  // Lists the fields that are switched together. The pointers are copied at the call, so a call
  // before AddRows would yield null pointers that Enable dereferences.
  std::vector<InputField*> Fields() const { return {_width, _height, _offsetX, _offsetY, _rotation}; }

  LengthInputContainer *_width = nullptr, *_height = nullptr, *_offsetX = nullptr, *_offsetY = nullptr;
  AngleInputContainer* _rotation = nullptr;
};

void MaterialParametersUI::OnCreated() {
  MaterialTabEvents& events = Proxy().WeakEvents.RightPanel.MaterialTab;
  Shows({_width, _height}, events.MaterialSizeDistanceInputValueChangedEvent);
  Shows({_offsetX, _offsetY}, events.MaterialOffsetInputValueChangedEvent);
  Shows(*_rotation, events.MaterialAngleInputValueChangedEvent);
  // With Clearing::WhenOff an event that enables the fields keeps their text, so a value that
  // arrived before it is not lost.
  Enables(Fields(), events.MaterialInputFieldStateChangedEvent, Clearing::WhenOff);

  // Width and height are sent as X and Y of one size, in the order in which Shows fills them
  // above; the offsets work the same way.
  Sends([this](Distance x, Distance y) { Actions().OnTexturedRegionTextureSizeChanged({x, y}); }, *_width, *_height);
  Sends(
      [this](Distance x, Distance y) {
        Actions().OnTexturedRegionTextureOffsetChanged({x, y});
      },
      *_offsetX, *_offsetY);
  Sends([this](Angle rotation) { Actions().OnTexturedRegionTextureRotationChanged(rotation); }, *_rotation);
}

void MaterialParametersUI::OnEnabled() {
  const MaterialTabProperties& material = Proxy().Properties.MaterialProperties;
  Enable(Fields(), material.MaterialInputFieldsState(), Clearing::WhenOff);
  // When the inputs are off, the line above has emptied the fields, and returning here keeps them
  // empty.
  if (!material.MaterialInputFieldsState()) return;
  SetLengths({_width, _height}, material.TextureSize());
  SetLengths({_offsetX, _offsetY}, material.TextureOffset());
  _rotation->SetAngle(material.TexturingAngleValue());
}

void MaterialParametersUI::AddRows(Stack& rows) {
  SelectedItem::Build(rows, {.Maker = true});
  _width = &rows.Length({"Width", "1 cm"});
  _height = &rows.Length({"Height", "1 cm"});
  _offsetX = &rows.Length({"Offset X"});
  _offsetY = &rows.Length({"Offset Y"});
  _rotation = &rows.Angle({"Rotation"});
}

}  // namespace

engine::SceneObject& MaterialPage(engine::SceneObject& parent) {
  return ParameterPage::Build<MaterialParametersUI>(parent, "Material");
}

}  // namespace tessor
