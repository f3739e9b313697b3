#pragma once
#include <span>
#include <string>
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

// The numbers under which recordings name the classes of commands.
class RegisteredCommands {
 public:
  // All commands of the planner. Raises an error if one of the UsedCommandClasses has no number.
  static const RegisteredCommands& Instance();

  template <class T>
  void Register(int id, const char* name) {  // an InvalidOperationError if the number is taken
    Add({id, name, typeid(T), [] { return Ref<InteractionCommand>(New<T>()); }});
  }
  void CheckRegistered(std::span<const std::type_index> classes) const;  // an error that names those without a number

  const std::vector<RegisteredCommand>& All() const { return _commands; }
  bool IsRegistered(std::type_index commandType) const;
  Ref<InteractionCommand> Create(int id) const;        // a FormatError for an unknown number
  int GetId(const InteractionCommand& command) const;  // an InvalidOperationError for a class without a number

 private:
  void Add(const RegisteredCommand& command);

  std::vector<RegisteredCommand> _commands;
};

// Each class for which IsUsedCommand is named anywhere in the program enters this list before main() begins.
std::vector<std::type_index>& UsedCommandClasses();
template <class T>
inline const bool IsUsedCommand = (UsedCommandClasses().emplace_back(typeid(T)), true);

}  // namespace tessor
