#pragma once
#include <string>

#include "model/settings/Settings.h"

namespace tessor {

// What the settings page shows and stores.
struct ChangableSettings {
  std::string Language;  // such as "English"
  Settings::Units Units = Settings::Units::Metric;
  bool GridState = true, View3DGridState = true;
  Distance GridStepping;
  bool SnappingState = true;
  int QualityLevel = 0;  // of the 3D view
  std::string Environment;
  bool HelpTipsState = true;
  Distance RoomHeight, WallThickness, WindowMountingHeight;
  bool operator==(const ChangableSettings&) const = default;
};

}  // namespace tessor
