#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "model/project/Document.h"

namespace tessor {

class Animator;
class ResourceDownloadManager;
class RoomResourcesMonitor;
struct ICommandsAcceptor;
struct IPluginManager;
struct IResourceFetcher;
struct ISelectionManager;
struct ITimeProvider;
struct IUpdatesManager;

// The services of the running planner, and the open project. The constructors create services whose headers model/ may
// not include, so this class is implemented in views/Framework.cpp.
class Framework {
 public:
  // Without a time provider, the system's clock is used; without a fetcher, nothing is downloaded.
  Framework(std::string_view softwareId, Ref<ICommandsAcceptor> commandsAcceptor, Ref<IUpdatesManager> updatesManager,
            Ref<IPluginManager> pluginManager, Ref<ITimeProvider> timeProvider = {},
            Ref<IResourceFetcher> resourceFetcher = {});
  // Makes its own commands and updates managers and has no plugins: for tools and tests.
  explicit Framework(Ref<ITimeProvider> timeProvider = {});
  ~Framework();
  Framework(const Framework&) = delete;
  Framework& operator=(const Framework&) = delete;

  // Names the running application in the files that it saves. In lower case.
  inline static std::string SoftwareId;

  const Ref<ICommandsAcceptor> CommandsAcceptor;
  const Ref<IUpdatesManager> UpdatesManager;
  const Ref<IPluginManager> PluginManager;  // may be null
  const Ref<ISelectionManager> SelectionManager;
  const Ref<ITimeProvider> TimeProvider;  // the clock of animations
  const Ref<tessor::Animator> Animator;
  Ref<tessor::Document> Document;
  const Ref<tessor::ResourceDownloadManager> ResourceDownloadManager;  // may be null

  tessor::Room& Room() const { return *Document->Room; }

 private:
  Framework(Ref<ICommandsAcceptor> commandsAcceptor, Ref<IUpdatesManager> updatesManager,
            Ref<IPluginManager> pluginManager, Ref<ITimeProvider> timeProvider, Ref<IResourceFetcher> resourceFetcher);
  Framework(Ref<IUpdatesManager> updatesManager, Ref<ITimeProvider> timeProvider);

  std::unique_ptr<RoomResourcesMonitor> _roomResourcesMonitor;
};

}  // namespace tessor
