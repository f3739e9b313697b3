/*
 * Builds the settings dialog, fills it from the current settings and passes on what the user
 * chose. AddContent must run first, because the other methods use the controls it creates. When
 * the dialog is enabled, Show copies a ChangableSettings into the controls; on Save,
 * ChosenSettings reads them back, and the result is compared with CurrentSettings. A change of
 * units swaps the shown sizes with `_otherSizes`, so both sets survive switching back and forth.
 * The laser meter switch works apart from this: it asks for permissions at once and isn't part of
 * the saved settings.
 */
#include "frontend/ui/dialogs/SettingsUI.h"

#include <algorithm>
#include <utility>

#include "frontend/catalogue/Deployment.h"
#include "frontend/scene3d/EnvironmentManager.h"
#include "frontend/scene3d/QualityManager.h"
#include "frontend/ui/dialogs/DebugUI.h"
#include "frontend/ui/dialogs/VersionLabel.h"
#include "frontend/ui/kit/Kit.h"
#include "model/text/Localization.h"
#include "plugins/AndroidPermissionManager.h"
#include "plugins/AskForPermission.h"
#include "utility/EnumerableExtensions.h"
#include "viewmodel/ChangableSettings.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

// The order matters: a position in `Units` is cast to Settings::Units, and a position in
// `Qualities` is the quality level, so level 2 is "High".
const std::vector<std::string> Units = {"Metric", "Imperial"}, Qualities = {"Low", "Medium", "High"};

std::vector<std::string> EnvironmentNames() {
  std::vector<std::string> names;
  for (const auto& each : EnvironmentManager::Environments()) names.push_back(each.IdentificationName);
  return names;
}

Settings::Units OtherThan(Settings::Units units) {
  return units == Settings::Units::Metric ? Settings::Units::Imperial : Settings::Units::Metric;
}

// AskForPermissions asks in this order, so a refusal of an earlier entry means that the later ones
// aren't requested.
std::vector<std::string> PermissionsOfLaserMeters() {
  using namespace AndroidPermissionConstants;
  return {FINE_LOCATION, COARSE_LOCATION, BLUETOOTH, BLUETOOTH_CONNECT, BLUETOOTH_SCAN, BLUETOOTH_ADMIN};
}

// Typing this secret length reveals the debug button; support can ask users to do so.
void ShowDebugButtonFor(Distance typed) {
  if (typed == Distance::FromCM(7319)) DebugUI::Instance().ActivateDebugButton();
}

}  // namespace

// Refilling the controls here discards edits that were left in them when the dialog was last
// cancelled.
void SettingsUI::OnEnabled() {
  Show(CurrentSettings());
  ShowLaserMeterPermission();
}

// Must fill the same fields as ChosenSettings. A field set in only one of the two would hold a
// default value in the other, and OnSaveButtonClick would compare the wrong things.
ChangableSettings SettingsUI::CurrentSettings() const {
  const MiscProperties& misc = Proxy().Properties.MiscProperties;
  return {.Language = Settings::Language,
          .Units = Settings::OutputUnits,
          .GridState = misc.GridState(),
          .View3DGridState = misc.View3DGridState(),
          .GridStepping = Settings::SmallGridLineStep,
          .SnappingState = misc.SnappingState(),
          .QualityLevel = QualityProperties::CurLevel(),
          .Environment = misc.ActiveEnvironment(),
          .HelpTipsState = misc.ShowHelpTips(),
          .RoomHeight = Settings::DefaultWallHeight,
          .WallThickness = Settings::DefaultWallThickness,
          .WindowMountingHeight = Settings::DefaultWindowApertureMountingHeight};
}

ChangableSettings SettingsUI::ChosenSettings() const {
  // The cast needs exactly a std::string in the list's data and throws std::bad_any_cast
  // otherwise; Show puts the language codes there. The units come from `_shownUnits`, which
  // ShowSizesIn sets together with the units of the length fields.
  return {.Language = std::any_cast<std::string>(_language->Data()),
          .Units = _shownUnits,
          .GridState = _grid->Value(),
          .View3DGridState = _view3DGrid->Value(),
          .GridStepping = _gridStepping->Value(),
          .SnappingState = _snapping->Value(),
          .QualityLevel = IndexOf(Qualities, *_quality->Value()),
          .Environment = *_environment->Value(),
          .HelpTipsState = _helpTips->Value(),
          .RoomHeight = _roomHeight->Value(),
          .WallThickness = _wallThickness->Value(),
          .WindowMountingHeight = _windowMountingHeight->Value()};
}

void SettingsUI::Show(const ChangableSettings& settings) {
  const std::vector<std::string>& languages = Localization::KnownLanguages();
  _language->Clear();
  // The list shows native names while its data holds the language codes. Both are matched by
  // position, so the names must come in the order of KnownLanguages.
  _language->Items = Localization::GetAllValues("LANGUAGE_NATIVE_NAME");
  _language->ItemData.assign(languages.begin(), languages.end());
  _language->SetValue(_language->Items.at(std::size_t(IndexOf(languages, settings.Language))));
  _quality->SetValue(Qualities.at(std::size_t(settings.QualityLevel)));
  // A stored environment that is no longer in the list is replaced by the first one, which
  // ChosenSettings then reports. This needs at least one environment.
  const bool isKnown = std::ranges::count(_environment->Items, settings.Environment) > 0;
  _environment->SetValue(isKnown ? settings.Environment : _environment->Items.front());

  // Has to be set before ShowSizesIn, which reads the height back from this field and shows it
  // again in the chosen units.
  _windowMountingHeight->SetLength(settings.WindowMountingHeight);
  ShowSizesIn(settings.Units, {settings.GridStepping, settings.RoomHeight, settings.WallThickness});
  // The fields show the current sizes, and the other system of units starts from its preset each
  // time the dialog is filled.
  _otherSizes = UnitPreset::Of(OtherThan(settings.Units));
  // `_shownUnits` already equals these units, so if OnChange fires here, OnUnitsChosen returns at
  // once instead of swapping the sizes just shown.
  _units->SetValue(Units.at(std::size_t(settings.Units)));

  _grid->Set(settings.GridState);
  _view3DGrid->Set(settings.View3DGridState);
  _snapping->Set(settings.SnappingState);
  _helpTips->Set(settings.HelpTipsState);
}

// Each system of units has sizes of its own, which stay as they were typed until the dialog closes.
void SettingsUI::OnUnitsChosen() {
  const auto units = Settings::Units(IndexOf(Units, *_units->Value()));
  // Without this check, choosing the shown units again would swap in the sizes of the other
  // system.
  if (units == _shownUnits) return;
  const UnitPreset left{_gridStepping->Value(), _roomHeight->Value(), _wallThickness->Value()};
  // Stores the sizes being left and shows those stored before. After typing a metric wall
  // thickness, switching to imperial puts it in `_otherSizes`, and switching back shows it again.
  ShowSizesIn(units, std::exchange(_otherSizes, left));
}

// Changes the units of all four length fields. Three get the given sizes; the window height has no
// counterpart in UnitPreset, so the same length carries over to the new units.
void SettingsUI::ShowSizesIn(Settings::Units units, const UnitPreset& sizes) {
  _shownUnits = units;
  // Read before the loop changes the field's units, so that the typed text is still taken in the
  // units it was typed in.
  const Distance windowHeight = _windowMountingHeight->Value();
  const std::pair<LengthInputContainer*, Distance> fields[] = {{_gridStepping.Get(), sizes.GridStep},
                                                               {_roomHeight.Get(), sizes.WallHeight},
                                                               {_wallThickness.Get(), sizes.WallThickness},
                                                               {_windowMountingHeight.Get(), windowHeight}};
  for (const auto& [field, length] : fields) {
    field->Units = units;
    field->SetLength(length);
  }
}

void SettingsUI::OnSaveButtonClick() {
  // Read before closing, so that the result can't depend on what closing does to the controls.
  const ChangableSettings chosen = ChosenSettings();
  Close();
  // Saving unchanged settings has no effect beyond closing the dialog.
  if (chosen == CurrentSettings()) return;

  Proxy().Actions.TopStrip.OnSaveSettingsButtonClick(chosen);
  // The new level is also applied to the running scene, if it has a QualityManager.
  if (auto* quality = engine::SceneObject::FindFirst<QualityManager>()) quality->SetQualityLevel(chosen.QualityLevel);
}

// The app can't revoke a permission, so the switch is locked once the permission is granted.
void SettingsUI::ShowLaserMeterPermission() {
  using namespace AndroidPermissionConstants;
  const bool granted = AndroidPermissionManager::Instance().IsPermissionGranted(COARSE_LOCATION);
  // Hides the whole row where the deployment has no laser meters.
  _laserMeters->Object().Parent()->SetActive(Deployment::Current.HasLaserMeters);  // with its caption
  _laserMeters->Set(granted, false);
  Kit::Enable(*_laserMeters, !granted);
}

void SettingsUI::OnLaserMetersSwitched() {
  // Switching off needs no request. This also covers the case where AskForPermissions turns the
  // switch off after a refusal.
  if (!_laserMeters->Value()) return;
  const auto granted = [](const std::string& permission) {
    return AndroidPermissionManager::Instance().IsPermissionGranted(permission);
  };
  const std::vector<std::string> permissions = PermissionsOfLaserMeters();
  // If everything is granted already, neither a request nor the restart message appears.
  if (!std::ranges::all_of(permissions, granted)) AskForPermissions(permissions);
}

// Asks for the permissions one after the other, and turns the switch off again if one is refused.
void SettingsUI::AskForPermissions(std::vector<std::string> permissions) {
  // The list is empty once every request has been granted: with six permissions, the seventh call
  // shows the restart message.
  if (permissions.empty())
    return ShowDeviceMessage("UI_NOTIFICATION_PROMPT_RESTART_REQUIRED", "UI_NOTIFICATION_PROMPT_RESTART_REQUIRED_TEXT");
  const std::string first = permissions.front();
  permissions.erase(permissions.begin());
  // The callback keeps its own copy of the remaining permissions, because the answer may arrive
  // after this call has returned. A refusal ends the chain without asking for the rest.
  const auto answered = WhileAlive([this, permissions](bool granted) {
    if (granted) return AskForPermissions(permissions);
    _laserMeters->Set(false);
  });
  AskForPermission(first, "UI_NOTIFICATION_PROMPT_PERMISSION_REQUEST_LOCATION_ACCESS_DESCRIPTION", answered);
}

void SettingsUI::AddContent(engine::SceneObject& card) {
  constexpr int ColumnWidth = 312, Top = 60, Height = 9 * Look::RowPitch;
  Stack left(Kit::Add(card, "Column", {.Left = 8, .Top = Top, .Width = ColumnWidth, .Height = Height}).Object(), 0);
  const auto choice = [&](const char* caption, const std::vector<std::string>& items) {
    UIPopupListWithScrollView& list = left.Choice(caption, items);
    list.IsLocalized = true;
    return &list;
  };
  left.Heading("General");
  // Starts empty, since Show fills it whenever the dialog is enabled. It isn't marked as localized
  // like the other lists, because its items are already native names.
  _language = &left.Choice("Language", {});
  _units = choice("Units", Units);
  _units->OnChange.Add([this] { OnUnitsChosen(); });
  _helpTips = &left.Switch("Help tips");
  _laserMeters = &left.Switch("Laser meters");
  _laserMeters->Changed.Add([this] { OnLaserMetersSwitched(); });
  left.Row(0);
  left.Heading("3D view");
  _quality = choice("Quality", Qualities);
  _environment = choice("Environment", EnvironmentNames());
  _view3DGrid = &left.Switch("Grid in 3D");

  Stack right(Kit::Add(card, "Column", {.Right = 8, .Top = Top, .Width = ColumnWidth, .Height = Height}).Object(), 0);
  right.Heading("Plan");
  _grid = &right.Switch("Grid in the plan");
  _gridStepping = &right.Length({.Caption = "Grid step", .Minimum = "1 mm", .StepMetric = "1", .StepImperial = "1\""});
  _gridStepping->OnDistanceChanged.Add(ShowDebugButtonFor);
  _snapping = &right.Switch("Snapping");
  // "Plan" has three controls where "General" has four; this empty row makes up for the missing
  // one.
  right.Row(Look::RowPitch);
  right.Heading("New rooms");
  _roomHeight = &right.Length({"Room height", "1 cm", "1000 cm"});
  _wallThickness = &right.Length({.Caption = "Wall thickness",
                                  .Minimum = "1 cm",
                                  .Maximum = "200 cm",
                                  .StepMetric = "1",
                                  .StepImperial = "1/2\""});
  _windowMountingHeight = &right.Length({"Window height", "0"});

  engine::Label& version =
      Kit::Text(card, {}, {.Left = 24, .Bottom = 20, .Width = 340, .Height = 36}, {.Size = 12, .Colour = Look::Muted});
  // The label has to take the pointer, or the clicks that VersionLabel cycles on wouldn't reach
  // it.
  version.TakesPointer = true;
  version.Object().Add<VersionLabel>();
  Kit::TextButton(card, "Save", Kit::ButtonKind::Primary, {.Right = 24, .Bottom = 20, .Width = 100, .Height = 36},
                  [this] { OnSaveButtonClick(); });
  Kit::TextButton(card, "Cancel", Kit::ButtonKind::Plain, {.Right = 132, .Bottom = 20, .Width = 100, .Height = 36},
                  [this] { Close(); });
}

}  // namespace tessor
