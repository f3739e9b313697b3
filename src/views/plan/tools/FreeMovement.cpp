/*
 * Switches free movement on for a single drag and off again after it, by events.
 */
#include "views/plan/tools/FreeMovement.h"

#include <utility>

#include "views/base/Events.h"
#include "views/base/ToolBehavior.h"

namespace tessor {

void FreeMovement::OnEvent(const IEvent& busEvent) {
  if (const auto* change = dynamic_cast<const FreeMovementModeChangeEvent*>(&busEvent)) _isOn = change->Item;
}

void FreeMovement::SwitchOnForDrag() {
  if (_isOn) return;
  // Set only if the mode was off, so `EndDrag` leaves the user's own choice on.
  _isForDrag = true;
  _tool.PushEvent(FreeMovementModeChangeEvent(true));
}

void FreeMovement::EndDrag() {
  if (std::exchange(_isForDrag, false)) _tool.PushEvent(FreeMovementModeChangeEvent(false));
}

}  // namespace tessor
