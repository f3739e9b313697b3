#pragma once
#include <typeindex>
#include <vector>

#include "viewmodel/InteractionCommand.h"

namespace tessor {

struct RegisteredCommand {
  int Id;  // in recordings
  const char* Name;
  std::type_index Type;
  Ref<InteractionCommand> (*Create)();
};

const std::vector<RegisteredCommand>& RegisteredCommands();

}  // namespace tessor
