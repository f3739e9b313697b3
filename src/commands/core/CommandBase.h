#pragma once
#include <utility>

#include "utility/Ref.h"

namespace tessor {

struct IUpdatesManager;

// What a command is given when it runs. The command reports every element that it adds, changes or removes to the
// UpdatesManager.
struct CommandContext {
  IUpdatesManager& UpdatesManager;
};

// An undoable edit of the room. A command creates its new objects only once: undo and redo put the same objects and the
// old values back.
struct CommandBase {
  virtual ~CommandBase() = default;
  virtual void Do(CommandContext& context) = 0;
  virtual void Undo(CommandContext& context) = 0;
  // Takes over the new values of a later command that edits the same thing, so that a whole drag is one command.
  // False if the two have to stay apart.
  virtual bool Absorb(const CommandBase& /*later*/) { return false; }
  // Whether undoing the command, which is done, would change anything that people can see.
  virtual bool HasEffect() const { return true; }
};

// Merges two commands that are both done already into one: `open` absorbs `later`, or a CompositeCommand holds both.
Ref<CommandBase> Combine(Ref<CommandBase> open, Ref<CommandBase> later);

// Runs commands. All commands done up to the next Commit form one step of undo, unless they have no effect: a drag that
// ends where it began, or a click on what is chosen already.
struct ICommandsAcceptor {
  virtual ~ICommandsAcceptor() = default;
  virtual bool Commit() = 0;   // returns whether there is such a step; what had no effect has been taken back
  virtual void Discard() = 0;  // takes back what isn't committed
  virtual void Do(Ref<CommandBase> command) = 0;
};

// One step of undo, made of several commands. A step that an error cuts short is committed as far as it got, since
// undo and the update pass both wait while a step is open.
class UndoStep {
 public:
  explicit UndoStep(ICommandsAcceptor& acceptor) : _acceptor(acceptor) {}
  UndoStep(const UndoStep&) = delete;
  UndoStep& operator=(const UndoStep&) = delete;
  ~UndoStep() { Commit(); }

  void Do(Ref<CommandBase> command) { _acceptor.Do(std::move(command)); }
  bool Commit() { return std::exchange(_isOpen, false) && _acceptor.Commit(); }

 private:
  ICommandsAcceptor& _acceptor;
  bool _isOpen = true;
};

inline void DoAndCommit(ICommandsAcceptor& acceptor, Ref<CommandBase> command) {
  acceptor.Do(std::move(command));
  acceptor.Commit();
}

}  // namespace tessor
