#pragma once
#include <chrono>

#include <nlohmann/json_fwd.hpp>

#include "utility/Ref.h"

namespace tessor {

class UiCommandContext;

// What one gesture, button or field does.
class InteractionCommand {
 public:
  virtual ~InteractionCommand() = default;
  virtual void Run(UiCommandContext& context) = 0;

  // The command's parameters as a recording of the user's actions holds them.
  virtual void Init(const nlohmann::ordered_json& /*data*/) {}
  virtual void SerializeData(nlohmann::ordered_json& /*data*/) const {}

  // The recorded form: the number of the command's class, and its parameters.
  nlohmann::ordered_json Serialize() const;
  static Ref<InteractionCommand> Deserialize(const nlohmann::ordered_json& recorded);
};

struct InteractionEvent {
  std::chrono::system_clock::time_point Time;
  Ref<InteractionCommand> Command;
};

}  // namespace tessor
