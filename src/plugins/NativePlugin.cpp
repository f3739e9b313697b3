/*
 * Supplies what native plugins share: PluginStart binds the native class to the carrying object's
 * name, and the event methods refuse every name, as a fallback for plugins that override them.
 */
#include "plugins/NativePlugin.h"

#include "engine/SceneObject.h"
#include "engine/services/NativeClass.h"
#include "utility/Errors.h"

namespace tessor {

int NativePlugin::SubscribeToEvent(std::string_view, std::any) {
  throw InvalidOperationError("No valid event name specified or invocation type invalid");
}

void NativePlugin::UnsubscribeFromEvent(std::string_view, int) {
  throw InvalidOperationError("No valid event name specified or invocation type invalid");
}

void NativePlugin::PluginStart() {
  // A repeated start keeps the first binding.
  if (!_native) _native = engine::NativeClass::Bind(NativeClassName(), Object().Name);
}

}  // namespace tessor
