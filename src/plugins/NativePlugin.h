#pragma once
#include "engine/Component.h"
#include "model/services/Plugins.h"
#include "utility/Ref.h"

namespace tessor::engine {
class NativeClass;
}

namespace tessor {

// A plugin whose native half answers by messages to the scene object that carries it.
class NativePlugin : public engine::Component, public IPlugin {
 public:
  int SubscribeToEvent(std::string_view eventName, std::any invocation) override;  // throws, unless overridden
  void UnsubscribeFromEvent(std::string_view eventName, int subscription) override;
  void PluginStart() override;
  void PluginUpdate() override {}

 protected:
  virtual std::string NativeClassName() const = 0;
  const Ref<engine::NativeClass>& Native() const { return _native; }  // null before PluginStart

 private:
  Ref<engine::NativeClass> _native;
};

}  // namespace tessor
