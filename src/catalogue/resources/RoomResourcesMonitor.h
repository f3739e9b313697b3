#pragma once
#include <functional>
#include <map>

#include "utility/WeakEvent.h"

namespace tessor {

class IDownloadToken;
class ResourceDownloadManager;
struct IResourcesProvider;
struct IUpdatesManager;
struct Room;
struct RoomObject;

// Keeps the geometry of every object in the room loaded, so that views find it at once.
class RoomResourcesMonitor {
 public:
  using CurrentRoom = std::function<const Room&()>;
  RoomResourcesMonitor(IUpdatesManager& updates, ResourceDownloadManager& downloads, CurrentRoom room);

 private:
  void Load(const Ref<RoomObject>& object);

  Ref<IResourcesProvider> _provider;
  std::map<Ref<RoomObject>, Ref<IDownloadToken>> _tokens;
  WeakEventHandle _handle;
};

}  // namespace tessor
