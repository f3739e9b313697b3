/*
 * Builds all outlines on activation, then follows single walls as they change and rebuilds
 * everything when the whole room is invalidated.
 */
#include "views/wallfloor/WallOutlineBehavior.h"

#include "commands/updates/UpdatesManager.h"
#include "model/room/Room.h"

namespace tessor {

void WallOutlineBehavior::OnActivate() {
  // The subscription below reports only later changes of the zoom, so the current one has to be
  // set here.
  _outlines->SetZoom(View().Zoom());
  _outlines->RebuildOutlines(Context().Room().Walls);

  IUpdatesManager& updates = Context().UpdatesManager();
  const auto update = [this](const Ref<Wall>& wall) { _outlines->UpdateOutline(wall); };
  SubscribeTo(*this, updates.Wall().Added(), update);
  SubscribeTo(*this, updates.Wall().Invalidated(), update);
  SubscribeTo(*this, updates.Wall().Removed(), [this](const Ref<Wall>& wall) { _outlines->RemoveOutline(wall); });
  SubscribeTo(*this, updates.RoomInvalidated(), [this] { _outlines->RebuildOutlines(Context().Room().Walls); });
  SubscribeTo(*this, View().ZoomChanged(), [this](float zoom) { _outlines->SetZoom(zoom); });
}

}  // namespace tessor
