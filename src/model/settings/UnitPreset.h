#pragma once
#include "math/measurements/Distance3.h"
#include "model/settings/Settings.h"

namespace tessor {

// The default sizes that come with a system of units. They are round numbers in those units, so the imperial ones are
// no conversions of the metric ones.
struct UnitPreset {
  Distance GridStep, WallHeight, WallThickness;
  Distance3 BlockSize = {}, DividerSize = {};
  static UnitPreset Of(Settings::Units units);
};

}  // namespace tessor
