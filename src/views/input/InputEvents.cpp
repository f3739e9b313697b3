/*
 * Judges a pointer's slip as a length on the screen, not in pixels.
 */
#include "views/input/InputEvents.h"

#include <algorithm>

#include "model/settings/Settings.h"

namespace tessor {

// With pixels of 0.1 mm the 0.9 mm prevail, which are 9 pixels.
Distance MouseSlip() { return std::max(Distance::FromMM(0.9f), 3 * Settings::ScreenPixelSize); }

bool IsAtPress(Float2 press, Float2 pointer, Distance slip) {
  return Float2::Distance(press, pointer) * Settings::ScreenPixelSize <= slip;
}

}  // namespace tessor
