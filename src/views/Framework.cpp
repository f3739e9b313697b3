#include "model/Framework.h"

#include "model/Settings.h"
#include "utility/Clock.h"
#include "utility/Text.h"
#include "views/SelectionManager.h"
#include "views/animations/Animator.h"

namespace tessor {

namespace {

Ref<Document> MakeEmptyDocument() {
  const auto document = New<Document>();
  document->Room = New<Room>(Settings::DefaultWallHeight);
  return document;
}

}  // namespace

Framework::Framework(std::string_view softwareId, Ref<ICommandsAcceptor> commandsAcceptor,
                     Ref<IUpdatesManager> updatesManager, Ref<IPluginManager> pluginManager,
                     Ref<ITimeProvider> timeProvider)
    : CommandsAcceptor(std::move(commandsAcceptor)),
      UpdatesManager(std::move(updatesManager)),
      PluginManager(std::move(pluginManager)),
      SelectionManager(New<tessor::SelectionManager>(*UpdatesManager)),
      TimeProvider(timeProvider ? std::move(timeProvider) : New<SystemTimeProvider>()),
      Animator(New<tessor::Animator>(TimeProvider)),
      Document(MakeEmptyDocument()) {
  SoftwareId = ToLower(softwareId);
}

Framework::~Framework() = default;

}  // namespace tessor
