#pragma once
#include <span>
#include <string>
#include <typeindex>
#include <vector>

#include "viewmodel/InteractionCommand.h"

namespace tessor {

struct RegisteredCommand {
  int Id;  // identifies the interaction's class in recordings
  const char* Name;
  std::type_index Type;
  Ref<InteractionCommand> (*Create)();
};

// Maps the classes of interactions to the ids that recordings store for them, and back.
class RegisteredCommands {
 public:
  // The registry of all the planner's interactions. Raises an error if one of the UsedInteractionClasses has no id.
  static const RegisteredCommands& Instance();

  template <class T>
  void Register(int id, const char* name) {  // raises an InvalidOperationError if the id is taken
    Add({id, name, typeid(T), [] { return Ref<InteractionCommand>(New<T>()); }});
  }
  // Raises an error that names the classes without an id.
  void CheckRegistered(std::span<const std::type_index> classes) const;

  bool IsRegistered(std::type_index commandType) const;

  // Not used by the planner:
  const std::vector<RegisteredCommand>& All() const { return _commands; }
  Ref<InteractionCommand> Create(int id) const;        // raises a FormatError for an unknown id
  int GetId(const InteractionCommand& command) const;  // raises an InvalidOperationError for an unregistered class

 private:
  void Add(const RegisteredCommand& command);

  std::vector<RegisteredCommand> _commands;
};

// Each class for which IsUsedInteraction is named anywhere in the program enters this list before main() begins.
std::vector<std::type_index>& UsedInteractionClasses();
template <class T>
inline const bool IsUsedInteraction = (UsedInteractionClasses().emplace_back(typeid(T)), true);

}  // namespace tessor
