#pragma once
#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "frontend/ui/kit/InputFields.h"
#include "frontend/ui/kit/PopupList.h"
#include "frontend/ui/panel/SlidingCard.h"
#include "model/settings/UnitPreset.h"

namespace tessor {

struct ChangableSettings;

// The settings dialog: language, units, quality of the 3D view, and the defaults for new rooms.
class SettingsUI : public SlidingCard {
 public:
  void AddContent(engine::SceneObject& card);
  void OnEnabled() override;

 private:
  ChangableSettings CurrentSettings() const;
  ChangableSettings ChosenSettings() const;
  void Show(const ChangableSettings& settings);
  void OnUnitsChosen();
  void ShowSizesIn(Settings::Units units, const UnitPreset& sizes);
  void ShowLaserMeterPermission();
  void OnSaveButtonClick();
  void OnLaserMetersSwitched();
  void AskForPermissions(std::vector<std::string> permissions);

  engine::Alive<UIPopupListWithScrollView> _language, _units, _quality, _environment;
  engine::Alive<LengthInputContainer> _gridStepping, _roomHeight, _wallThickness, _windowMountingHeight;
  Settings::Units _shownUnits = Settings::Units::Metric;
  UnitPreset _otherSizes = {};  // what the fields show once the other units are chosen
  engine::Alive<engine::Toggle> _grid, _view3DGrid, _snapping, _helpTips, _laserMeters;
};

}  // namespace tessor
