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

// A service of the device, such as a laser meter, the camera or the permissions. It is found by its class name, its
// methods are called by name, and it answers with messages to a scene object.
class NativeClass {
 public:
  // Gives a message to a scene object by name; called from any thread.
  using Delivery = std::function<void(const std::string& owner, std::string operation, std::string text)>;

  virtual ~NativeClass() = default;
  virtual NativeValue Call(std::string_view method, std::vector<NativeValue> arguments = {}) = 0;

  // Replaces a class of the same name, which is how tests install fakes.
  static void Register(std::string fullName, Ref<NativeClass> instance);
  // Returns the class of that name and sends its answers to the scene object named `owner` from now on. An unknown name
  // gives a class whose calls do nothing.
  static Ref<NativeClass> Bind(std::string_view fullName, std::string_view owner);
  // Sets the callback that carries the messages of `Answer` to their scene objects. App installs one that calls
  // App::Post; with an empty callback the messages are dropped.
  static void DeliverBy(Delivery delivery);

 protected:
  virtual void OnBound() {}
  void Answer(std::string operation, std::string text = {}) const;  // sends a message to the owner, from any thread

 private:
  std::string _owner;
};

}  // namespace tessor::engine
