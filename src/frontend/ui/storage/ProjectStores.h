#pragma once
#include <string>

#include "utility/Ref.h"
#include "utility/Routine.h"
#include "utility/Stream.h"
#include "viewmodel/ProjectState.h"

namespace tessor {

class HalcyraStorageSaveProvider;
class LocalFileStorageSaveProvider;
struct IFileSaveProvider;
struct ProjectPlace;

// What a store has told of a project.
struct StoredProject {
  ProjectState State = {};  // unknown until the store answers, and if it fails
  Ref<Stream> Data = {};    // null if the project is gone
};

// The stores in which this installation keeps its projects. Their requests run as routines of `starter`.
namespace ProjectStores {

Ref<LocalFileStorageSaveProvider> OnThisDevice(StartRoutine starter);
Ref<HalcyraStorageSaveProvider> InTheCloud(StartRoutine starter, std::function<void()> onFailed);

// The store that has this place. Null if it is a cloud that this installation doesn't use, or in which somebody else
// has signed in.
Ref<IFileSaveProvider> Of(const ProjectPlace& place, const StartRoutine& starter, std::function<void()> onFailed);

// Gets the project from its store. Gives up when the store fails, or hasn't answered after `patience` seconds.
Routine Fetch(ProjectPlace place, StartRoutine starter, double patience, Ref<StoredProject> result);

}  // namespace ProjectStores
}  // namespace tessor
