/*
 * Starts a geometry download for objects that are added to the room or found in it when it is
 * invalidated, and holds the tokens until the objects are removed. The constructor only
 * subscribes, so objects that are there already wait for RoomInvalidated.
 */
#include "catalogue/resources/RoomResourcesMonitor.h"

#include "catalogue/resources/ResourcesProvider.h"
#include "commands/updates/UpdatesManager.h"
#include "model/elements/RoomObject.h"
#include "model/room/Room.h"

namespace tessor {

RoomResourcesMonitor::RoomResourcesMonitor(IUpdatesManager& updates, ResourceDownloadManager& downloads,
                                           CurrentRoom room)
    : _provider(downloads.MakeResourceProvider()) {
  updates.RoomObject().Added().Subscribe(_handle, [this](const Ref<RoomObject>& object) { Load(object); });
  updates.RoomObject().Removed().Subscribe(_handle, [this](const Ref<RoomObject>& object) { _tokens.erase(object); });
  // The room is asked for when the event comes, so these are the objects of the room that is
  // current then.
  updates.RoomInvalidated().Subscribe(_handle, [this, room = std::move(room)] {
    for (const Ref<RoomObject>& object : room().Objects) Load(object);
  });
}

void RoomResourcesMonitor::Load(const Ref<RoomObject>& object) {
  // An object not seen before gets an empty token here, and only an empty one starts a download.
  // If the start throws, the entry stays empty and the next Load tries again.
  Ref<IDownloadToken>& token = _tokens[object];
  if (!token) token = ResourceProviderExtensions::StartLoadingGeometry(*_provider, *object);
}

}  // namespace tessor
