/*
 * Creates the stores on this device and in the cloud, finds the one that a place belongs to, and
 * fetches a project from it. Fetch refreshes the store, then looks for the name and opens the
 * file, while the routine waits. The callbacks write into the shared `result`, whose state stays
 * unknown if nothing has answered.
 */
#include "frontend/ui/storage/ProjectStores.h"

#include "engine/App.h"
#include "engine/Log.h"
#include "engine/services/Files.h"
#include "frontend/catalogue/Deployment.h"
#include "frontend/storage/HalcyraStorageSaveProvider.h"
#include "frontend/storage/LocalFileStorageSaveProvider.h"

namespace tessor {

Ref<LocalFileStorageSaveProvider> ProjectStores::OnThisDevice(StartRoutine starter) {
  return New<LocalFileStorageSaveProvider>(engine::Folders::Current().Data / "Rooms", std::move(starter));
}

Ref<HalcyraStorageSaveProvider> ProjectStores::InTheCloud(StartRoutine starter, std::function<void()> onFailed) {
  return New<HalcyraStorageSaveProvider>(Deployment::Current.CloudUrl, std::move(starter), std::move(onFailed));
}

Ref<IFileSaveProvider> ProjectStores::Of(const ProjectPlace& place, const StartRoutine& starter,
                                         std::function<void()> onFailed) {
  const auto device = OnThisDevice(starter);
  // The device comes first. It is asked only about plain names, and `onFailed` isn't passed to it.
  if (engine::Files::IsPlainName(place.Name) && device->PlaceOf(place.Name).IsSameProject(place)) return device;
  const auto cloud = InTheCloud(starter, std::move(onFailed));
  const bool isHere = !Deployment::Current.CloudUrl.empty() && cloud->PlaceOf(place.Name).IsSameProject(place);
  return isHere ? Ref<IFileSaveProvider>(cloud) : nullptr;
}

Routine ProjectStores::Fetch(ProjectPlace place, StartRoutine starter, double patience, Ref<StoredProject> result) {
  // Shared, because the store may report a failure after this routine has ended.
  const auto hasFailed = New<bool>(false);
  const Ref<IFileSaveProvider> store = Of(place, starter, [hasFailed] { *hasFailed = true; });
  if (!store) co_return;
  // The callbacks keep the store, which would otherwise be gone before a cloud answers.
  const std::function<void()> open = [store, name = place.Name, result] {
    if (!store->FileExists(name)) {
      result->State = ProjectState::OfDeleted();
      return;
    }
    store->OpenFile(
        name, [store, result](const Ref<Stream>& data) { *result = {.State = ProjectState::Of(*data), .Data = data}; });
  };
  try {
    store->Refresh(open);
  } catch (...) {
    engine::LogCurrentException();
    co_return;
  }
  // With a patience of 3, a fetch whose refresh returns at time 100 gives up at 103, unless an
  // answer or a failure ends the wait earlier.
  const double end = engine::App::Current().Time() + patience;
  const std::function<bool()> isOver = [=] {
    return result->State.IsKnown() || *hasFailed || engine::App::Current().Time() >= end;
  };
  co_await Wait::Until(isOver);
}

}  // namespace tessor
