#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "utility/Ref.h"

namespace tessor::engine {

using NativeValue = std::variant<std::monostate, bool, int, std::string, std::vector<std::uint8_t>>;

// Something of the device that is called by names: a laser meter, the camera, the permissions.
class NativeClass {
 public:
  // Gives a message to a scene object by name; called from any thread.
  using Delivery = std::function<void(const std::string& owner, std::string operation, std::string text)>;

  virtual ~NativeClass() = default;
  virtual NativeValue Call(std::string_view method, std::vector<NativeValue> arguments = {}) = 0;

  static void Register(std::string fullName, Ref<NativeClass> instance);  // replaces: tests put fakes in
  // The class of that name, whose answers now go to this scene object; an unknown one does nothing.
  static Ref<NativeClass> Bind(std::string_view fullName, std::string_view owner);
  static void DeliverBy(Delivery delivery);  // App::Post while there is an App; empty: answers are dropped

 protected:
  virtual void OnBound() {}
  void Answer(std::string operation, std::string text = {}) const;  // a message to the owner; any thread

 private:
  std::string _owner;
};

}  // namespace tessor::engine
