/*
 * Gathers changes of the room, the selection and the camera in one flag, which the next tick turns
 * into a single `Refresh`.
 */
#include "views/3d/tools/SelectionFollower3D.h"

#include "commands/updates/UpdatesManager.h"
#include "model/project/ISelectionManager.h"
#include "views/3d/View3D.h"

namespace tessor {

void SelectionFollower3D::OnActivate() {
  const auto refresh = [this](const auto&...) { _isStale = true; };
  SubscribeTo(*this, Context().UpdatesManager().RoomChanged(), refresh);
  SubscribeTo(*this, Context().SelectionManager().SelectionChanged(), refresh);

  Camera& camera = *View().Camera;
  SubscribeTo(*this, camera.OnLocationChanged, refresh);
  SubscribeTo(*this, camera.OnPanChanged, refresh);
  SubscribeTo(*this, camera.OnTiltChanged, refresh);
  SubscribeTo(*this, camera.OnFieldOfViewChanged, refresh);
}

void SelectionFollower3D::OnTick() {
  // The flag is cleared first, so a change reported during `Refresh` leads to another one at the
  // next tick.
  if (std::exchange(_isStale, false)) Refresh();
}

}  // namespace tessor
