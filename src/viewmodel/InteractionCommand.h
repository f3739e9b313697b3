#pragma once
#include <chrono>

#include <nlohmann/json_fwd.hpp>

#include "utility/Ref.h"

namespace tessor {

class UiCommandContext;

// One interaction of the user (a gesture, a button click, an edited field), as an object that can be run and recorded.
// Unlike a CommandBase it can't be undone: it runs commands that can.
class InteractionCommand {
 public:
  virtual ~InteractionCommand() = default;
  virtual void Run(UiCommandContext& context) = 0;

  // Read and write the interaction's parameters in a recording of the user's actions.
  virtual void Init(const nlohmann::ordered_json& /*data*/) {}
  virtual void SerializeData(nlohmann::ordered_json& /*data*/) const {}

  // Not used by the planner:
  // The recorded form of an interaction: the id of its class in RegisteredCommands, and its parameters.
  nlohmann::ordered_json Serialize() const;
  static Ref<InteractionCommand> Deserialize(const nlohmann::ordered_json& recorded);
};

struct InteractionEvent {
  std::chrono::system_clock::time_point Time;
  Ref<InteractionCommand> Command;
};

}  // namespace tessor
