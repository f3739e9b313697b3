#pragma once
#include "engine/services/NativeDialogs.h"
#include "utility/Ref.h"

namespace tessor::engine {

// Registers the desktop implementations of the native classes, through which plugins call the operating system. App
// calls this at its start.
void RegisterDesktopClasses(Ref<NativeDialogs> dialogs = New<NativeDialogs>());

}  // namespace tessor::engine
