#include "views/3d/tools/SelectionFollower3D.h"

#include "commands/updates/UpdatesManager.h"
#include "model/project/ISelectionManager.h"
#include "views/3d/View3D.h"

namespace tessor {

void SelectionFollower3D::OnActivate() {
  const auto refresh = [this](const auto&...) { _isStale = true; };
  SubscribeTo(*this, Context().SelectionManager().SelectionChanged(), refresh);

  Camera& camera = *View().Camera;
  SubscribeTo(*this, camera.OnLocationChanged, refresh);
  SubscribeTo(*this, camera.OnPanChanged, refresh);
  SubscribeTo(*this, camera.OnTiltChanged, refresh);
  SubscribeTo(*this, camera.OnFieldOfViewChanged, refresh);

  // Changes of elements are subscribed to as well as those of faces: a face that changes with its element gets no event
  // of its own.
  IUpdatesManager& updates = Context().UpdatesManager();
  const auto follow = [&](auto& collection) {
    SubscribeTo(*this, collection.Invalidated(), refresh);
    SubscribeTo(*this, collection.Removed(), refresh);
  };
  follow(updates.Floor());
  follow(updates.Ceiling());
  follow(updates.Wall());
  follow(updates.RoofBevel());
  follow(updates.Mural());
  follow(updates.ConstructionFace());
  follow(updates.Aperture());
  follow(updates.RoomObject());
  SubscribeTo(*this, updates.RoomInvalidated(), refresh);
}

void SelectionFollower3D::OnTick() {
  if (std::exchange(_isStale, false)) Refresh();
}

}  // namespace tessor
