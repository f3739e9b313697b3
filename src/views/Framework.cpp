// `Framework` is declared in the model, so that every layer can be handed one. It is put together here, in the first
// layer that knows all of its services.
#include "model/project/Framework.h"

#include "catalogue/resources/ResourceDownloadManager.h"
#include "catalogue/resources/RoomResourcesMonitor.h"
#include "commands/core/CommandsManager.h"
#include "commands/updates/UpdatesManager.h"
#include "model/settings/Settings.h"
#include "utility/Clock.h"
#include "utility/Text.h"
#include "views/SelectionManager.h"
#include "views/animations/Animator.h"

namespace tessor {

namespace {

// The document gets its room at once, with the default wall height that the settings hold at this
// moment.
Ref<Document> MakeEmptyDocument() {
  const auto document = New<Document>();
  document->Room = New<Room>(Settings::DefaultWallHeight);
  return document;
}

}  // namespace

Framework::Framework(std::string_view softwareId, Ref<ICommandsAcceptor> commandsAcceptor,
                     Ref<IUpdatesManager> updatesManager, Ref<IPluginManager> pluginManager,
                     Ref<ITimeProvider> timeProvider, Ref<IResourceFetcher> resourceFetcher)
    : Framework(std::move(commandsAcceptor), std::move(updatesManager), std::move(pluginManager),
                std::move(timeProvider), std::move(resourceFetcher)) {
  // Assigned in the body, because a constructor that delegates can't initialize members itself.
  SoftwareId = ToLower(softwareId);
}

Framework::Framework(Ref<ITimeProvider> timeProvider)
    : Framework(New<tessor::UpdatesManager>(), std::move(timeProvider)) {}

// `updatesManager` is copied into both arguments, since a move in one could empty it before the
// other reads it. The command manager and the framework so share one updates manager. Without a
// resource fetcher, this framework downloads nothing.
Framework::Framework(Ref<IUpdatesManager> updatesManager, Ref<ITimeProvider> timeProvider)
    : Framework(New<CommandsManager>(updatesManager), updatesManager, {}, std::move(timeProvider), {}) {}

// The other constructors all end here. Some initializers read members instead of the parameters,
// which have been moved from by then. So the class must declare `UpdatesManager` before
// `SelectionManager`, and `TimeProvider` before `Animator`. A null time provider is replaced by
// the system clock.
Framework::Framework(Ref<ICommandsAcceptor> commandsAcceptor, Ref<IUpdatesManager> updatesManager,
                     Ref<IPluginManager> pluginManager, Ref<ITimeProvider> timeProvider,
                     Ref<IResourceFetcher> resourceFetcher)
    : CommandsAcceptor(std::move(commandsAcceptor)),
      UpdatesManager(std::move(updatesManager)),
      PluginManager(std::move(pluginManager)),
      SelectionManager(New<tessor::SelectionManager>(*UpdatesManager)),
      TimeProvider(timeProvider ? std::move(timeProvider) : New<SystemDateTimeNowProvider>()),
      Animator(New<tessor::Animator>(TimeProvider)),
      Document(MakeEmptyDocument()),
      ResourceDownloadManager(resourceFetcher ? New<tessor::ResourceDownloadManager>(resourceFetcher) : nullptr) {
  if (!ResourceDownloadManager) return;
  // A function instead of a reference, so that the room is looked up at each call. It holds
  // `this`, so the framework must stay at its address while the monitor exists.
  const auto currentRoom = [this]() -> const tessor::Room& { return Room(); };
  _roomResourcesMonitor =
      std::make_unique<RoomResourcesMonitor>(*UpdatesManager, *ResourceDownloadManager, currentRoom);
}

// Defined here because deleting the monitor through a `std::unique_ptr` needs its complete type.
Framework::~Framework() = default;

}  // namespace tessor
