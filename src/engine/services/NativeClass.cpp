#include "engine/services/NativeClass.h"

#include <map>
#include <mutex>

namespace tessor::engine {

namespace {

// `Classes` is the last member, so that the NativeClass objects and their threads end before the mutex and the callback
// that they use.
struct {
  std::mutex Answering;  // guards Deliver and the _owner of every NativeClass
  NativeClass::Delivery Deliver;
  std::map<std::string, Ref<NativeClass>, std::less<>> Classes;
} registry;

struct MissingClass : NativeClass {
  NativeValue Call(std::string_view, std::vector<NativeValue>) override { return {}; }
};

}  // namespace

void NativeClass::Register(std::string fullName, Ref<NativeClass> instance) {
  registry.Classes.insert_or_assign(std::move(fullName), std::move(instance));
}

Ref<NativeClass> NativeClass::Bind(std::string_view fullName, std::string_view owner) {
  const auto found = registry.Classes.find(fullName);
  if (found == registry.Classes.end()) return New<MissingClass>();
  const Ref<NativeClass> instance = found->second;
  {
    const std::lock_guard lock(registry.Answering);
    instance->_owner = owner;
  }
  instance->OnBound();
  return instance;
}

void NativeClass::DeliverBy(Delivery delivery) {
  const std::lock_guard lock(registry.Answering);
  registry.Deliver = std::move(delivery);
}

void NativeClass::Answer(std::string operation, std::string text) const {
  const std::lock_guard lock(registry.Answering);
  if (registry.Deliver) registry.Deliver(_owner, std::move(operation), std::move(text));
}

}  // namespace tessor::engine
