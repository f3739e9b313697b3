#pragma once
#include <string>
#include <vector>

#include "engine/services/NativeClass.h"

namespace tessor {

// A native class that writes its calls down and answers when the test wants it to.
class FakeClass : public engine::NativeClass {
 public:
  std::vector<std::string> Calls;
  std::string Denied;  // the one call that is answered with "no"

  engine::NativeValue Call(std::string_view method, std::vector<engine::NativeValue> arguments) override {
    std::string call(method);
    for (const engine::NativeValue& each : arguments) {
      if (const auto* text = std::get_if<std::string>(&each)) call += " " + *text;
      if (const auto* number = std::get_if<int>(&each)) call += " " + std::to_string(*number);
    }
    Calls.push_back(call);
    return call != Denied;
  }
  void Send(const char* operation, const std::string& text) const { Answer(operation, text); }
};

}  // namespace tessor
