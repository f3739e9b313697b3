#include "frontend/ui/storage/ProjectStores.h"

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
  if (engine::Files::IsPlainName(place.Name) && device->PlaceOf(place.Name).IsSameProject(place)) return device;
  const auto cloud = InTheCloud(starter, std::move(onFailed));
  const bool isHere = !Deployment::Current.CloudUrl.empty() && cloud->PlaceOf(place.Name).IsSameProject(place);
  return isHere ? Ref<IFileSaveProvider>(cloud) : nullptr;
}

}  // namespace tessor
