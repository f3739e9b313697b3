#include "views/input/InputEvents.h"

#include "model/settings/Settings.h"

namespace tessor {

bool IsClick(Float2 press, Float2 pointer, Distance slip) {
  return Float2::Distance(press, pointer) * Settings::ScreenPixelSize <= slip;
}

}  // namespace tessor
