/*
 * Builds the page for the joint widths between tiles and around a tiled area. AddRows makes the
 * two fields, OnCreated subscribes them and sends both widths when either changes, and OnEnabled
 * loads the current state and values. The inside width goes through ShowInside on both paths,
 * because that field is locked when the selection has fixed joints.
 */
#include "frontend/ui/parameters/ParameterPage.h"
#include "frontend/ui/parameters/ParameterPages.h"
#include "frontend/ui/parameters/SelectedItem.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

class JointsParametersUI : public ParameterPage {
 public:
  void AddRows(Stack& rows);
  void OnCreated() override;
  void OnEnabled() override;

 private:
  void ShowInside(Distance width);

  LengthInputContainer *_inside = nullptr, *_outside = nullptr;
};

void JointsParametersUI::OnCreated() {
  JointTabEvents& events = Proxy().WeakEvents.RightPanel.JointTab;
  On(events.TilingInsideDistanceInputValueChangedEvent, [this](Distance width) { ShowInside(width); });
  Shows(*_outside, events.TilingOutsideDistanceInputValueChangedEvent);
  Enables({_inside, _outside}, events.JointInputFieldStateChangedEvent, Clearing::Always);
  Sends(
      [this](Distance inside, Distance outside) {
        Proxy().Actions.RightPanel.JointTab.OnTiledRegionInsideOutsideDistanceChanged(inside, outside);
      },
      *_inside, *_outside);
}

void JointsParametersUI::OnEnabled() {
  const JointTabProperties& joints = Proxy().Properties.JointProperties;
  // This has to come before the values are set: it clears both fields, and it would enable the
  // inside field again after ShowInside had locked it.
  Enable({_inside, _outside}, joints.JointInputFieldsState(), Clearing::Always);
  // Disabled fields were just cleared and stay empty, so no old widths are shown in them.
  if (!joints.JointInputFieldsState()) return;
  ShowInside(joints.JointInsideDistance());
  _outside->SetLength(joints.JointOutsideDistance());
}

void JointsParametersUI::ShowInside(Distance width) {
  _inside->SetLength(width);
  // Disables the field directly and not through Enable, which would clear the text. The fixed
  // width stays readable.
  if (Proxy().Properties.SelectionProperties.HasFixedJoints()) _inside->SetIsEnabled(false);
}

void JointsParametersUI::AddRows(Stack& rows) {
  SelectedItem::Build(rows, {.Maker = true});
  const auto add = [&](const char* caption) {
    return &rows.Length(
        {.Caption = caption, .Minimum = "0", .Millimetres = true, .StepMetric = "0.1", .StepImperial = "1/16\""});
  };
  _inside = add("Between tiles");
  _outside = add("Around the area");
}

}  // namespace

engine::SceneObject& JointsPage(engine::SceneObject& parent) {
  return ParameterPage::Build<JointsParametersUI>(parent, "Joints");
}

}  // namespace tessor
