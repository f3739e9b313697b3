#pragma once
#include "utility/Ref.h"
#include "utility/Routine.h"

namespace tessor {

class HalcyraStorageSaveProvider;
class LocalFileStorageSaveProvider;
struct IFileSaveProvider;
struct ProjectPlace;

// The stores in which this installation keeps its projects. Their requests run as routines of `starter`.
namespace ProjectStores {

Ref<LocalFileStorageSaveProvider> OnThisDevice(StartRoutine starter);
Ref<HalcyraStorageSaveProvider> InTheCloud(StartRoutine starter, std::function<void()> onFailed);

// The store that has this place. Null if it is a cloud that this installation doesn't use, or in which somebody else
// has signed in.
Ref<IFileSaveProvider> Of(const ProjectPlace& place, const StartRoutine& starter, std::function<void()> onFailed);

}  // namespace ProjectStores
}  // namespace tessor
