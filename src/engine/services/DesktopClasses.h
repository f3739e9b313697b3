#pragma once
#include "engine/services/NativeDialogs.h"
#include "utility/Ref.h"

namespace tessor::engine {

// Registers the native classes in their desktop form. App calls it at its start.
void RegisterDesktopClasses(Ref<NativeDialogs> dialogs = New<NativeDialogs>());

}  // namespace tessor::engine
