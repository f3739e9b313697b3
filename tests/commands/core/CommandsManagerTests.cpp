/*
 * Drives a CommandsManager with commands that set plain numbers, so that the fate of a step can be
 * read from two integers. Do runs a command at once and leaves a step open, later commands join
 * that step, and Commit or Discard ends it. Undo and Redo then move over whole steps. The
 * UpdatesManager is shared with the manager and tells whether changes are still waiting for a
 * commit. One command merges and another raises, which covers steps that shrink, cancel themselves
 * out or break off.
 */
#include "commands/core/CommandsManager.h"
#include "commands/core/CompositeCommand.h"

#include <gtest/gtest.h>

#include "commands/updates/UpdatesManager.h"

namespace tessor {
namespace {

// A command that sets one of several numbers, and merges with a later command for the same number.
struct SetNumber : CommandBase {
  // The old value is read here and not in Do, so a command must be made while the number still has
  // the value that Undo is to give back.
  SetNumber(int& number, int value) : Number(number), OldValue(number), Value(value) {}
  void Do(CommandContext&) override { Number = Value; }
  void Undo(CommandContext&) override { Number = OldValue; }
  // OldValue stays as it is, so one command that went through 10, 11 and 12 still undoes to the
  // value before 10.
  bool Absorb(const CommandBase& later) override {
    const auto* other = dynamic_cast<const SetNumber*>(&later);
    if (!other || &other->Number != &Number) return false;
    Value = other->Value;
    ++Absorbed;
    return true;
  }
  // Looks at the number as it is now, so a merged drag of B from 2 over 5 and 6 back to 2 has no
  // effect.
  bool HasEffect() const override { return Number != OldValue; }
  int& Number;
  int OldValue, Value;
  int Absorbed = 0;
};

struct FailingCommand : CommandBase {
  void Do(CommandContext&) override { throw InvalidOperationError("No."); }
  void Undo(CommandContext&) override {}
};

struct CommandsManagerTests : testing::Test {
  Ref<SetNumber> Set(int& number, int value) {
    const auto command = New<SetNumber>(number, value);
    Manager.Do(command);
    return command;
  }
  // Compares the text too, because different refusals raise the same type of error.
  void ExpectError(const char* text, void (CommandsManager::*operation)()) {
    try {
      (Manager.*operation)();
      ADD_FAILURE() << "expected: " << text;
    } catch (const InvalidOperationError& error) {
      EXPECT_STREQ(error.what(), text);
    }
  }

  // Must stay above Manager, which is constructed from it.
  const Ref<UpdatesManager> Updates = New<UpdatesManager>();
  CommandsManager Manager{Updates};
  int A = 1, B = 2;
};

TEST_F(CommandsManagerTests, MakesOneStepOfAllThatIsDoneBeforeACommit) {
  for (int i = 10; i < 20; ++i) Set(A, i);
  Set(B, 5);
  // This command is made when A is 19. Undoing has to run backwards through the step, or A would
  // end at 19 and not at 1.
  Set(A, 30);
  EXPECT_FALSE(Updates->ChangesCommited());
  Manager.Commit();
  EXPECT_TRUE(Updates->ChangesCommited());

  Manager.Undo();
  EXPECT_EQ(A, 1);
  EXPECT_EQ(B, 2);
  EXPECT_FALSE(Manager.CanUndo());
  Manager.Redo();
  EXPECT_EQ(A, 30);
  EXPECT_EQ(B, 5);
  EXPECT_FALSE(Manager.CanRedo());
}

TEST_F(CommandsManagerTests, OffersTheStepsOfADragToItsLastCommand) {
  const auto first = Set(A, 10);
  const auto second = Set(B, 20);
  const auto both = New<CompositeCommand>();
  both->Add(New<SetNumber>(B, 21));
  both->Add(New<SetNumber>(B, 22));
  Manager.Do(both);
  EXPECT_EQ(first->Absorbed, 0);
  // The parts are offered one by one. SetNumber would refuse the composite itself, as the cast
  // fails, and the parts' own old value of 20 is dropped in favour of 2.
  EXPECT_EQ(second->Absorbed, 2);
  Manager.Discard();
  EXPECT_EQ(A, 1);
  EXPECT_EQ(B, 2);
  EXPECT_TRUE(Updates->ChangesCommited());
  EXPECT_FALSE(Manager.CanUndo());
}

TEST_F(CommandsManagerTests, KeepsAnEditBehindAnEmptyComposite) {
  Manager.Do(New<CompositeCommand>());
  Set(A, 3);
  Manager.Commit();
  Manager.Undo();
  EXPECT_EQ(A, 1);
}

TEST_F(CommandsManagerTests, EndsAStepWhoseSecondCommandRaises) {
  const auto edit = [&] {
    UndoStep step(Manager);
    step.Do(New<SetNumber>(A, 3));
    step.Do(New<FailingCommand>());
    step.Commit();
  };
  EXPECT_THROW(edit(), InvalidOperationError);
  EXPECT_TRUE(Updates->ChangesCommited());
  // Undo raises if there is nothing to undo, so this also shows that the first command was kept as
  // a step.
  Manager.Undo();
  EXPECT_EQ(A, 1);
}

TEST_F(CommandsManagerTests, RefusesToUndoAnOpenCommand) {
  ExpectError("Nothing to undo.", &CommandsManager::Undo);
  ExpectError("Nothing to redo.", &CommandsManager::Redo);
  Set(A, 3);
  ExpectError("Must commit before undoing.", &CommandsManager::Undo);
  ExpectError("Must commit before undoing.", &CommandsManager::Redo);
  EXPECT_EQ(A, 3);
}

TEST_F(CommandsManagerTests, ForgetsWhatWasUndoneOnlyWithAStepThatChangesSomething) {
  Set(A, 3);
  Manager.Commit();
  Manager.Undo();
  const auto expectNoTrace = [&](const char* step) {
    EXPECT_FALSE(Manager.CanUndo()) << step;
    EXPECT_TRUE(Manager.CanRedo()) << step;
    EXPECT_TRUE(Updates->ChangesCommited()) << step;
  };
  // B is 2 already, so the step has no effect and mustn't cost the redo of A.
  Set(B, 2);
  Manager.Commit();
  expectNoTrace("what is there already");
  for (const int value : {5, 6, 2}) Set(B, value);
  EXPECT_FALSE(Manager.CanRedo()) << "in the middle of a drag";
  Manager.Commit();
  expectNoTrace("a drag that comes back");
  Set(B, 3);
  Manager.Discard();
  expectNoTrace("a drag that is called off");

  // This command alone changes nothing, but the next one in the same step does, and that is enough
  // to drop the redo.
  Set(A, 1);
  Set(B, 3);
  Manager.Commit();
  EXPECT_FALSE(Manager.CanRedo());
  Manager.Undo();
  EXPECT_EQ(B, 2);
}

TEST_F(CommandsManagerTests, LeavesAFailedCommandOut) {
  Set(A, 3);
  EXPECT_THROW(Manager.Do(New<FailingCommand>()), InvalidOperationError);
  Manager.Commit();
  Manager.Undo();
  EXPECT_EQ(A, 1);
}

TEST_F(CommandsManagerTests, StaysAsItWasWhenAnEditFailsHalfWay) {
  Set(A, 3);
  Manager.Commit();
  Manager.Undo();
  const auto edit = New<CompositeCommand>();
  edit->Add(New<SetNumber>(B, 7));
  edit->Add(New<FailingCommand>());
  EXPECT_THROW(Manager.Do(edit), InvalidOperationError);
  // The first part had already set 7 and must be taken back when the second one raises.
  EXPECT_EQ(B, 2);
  EXPECT_TRUE(Updates->ChangesCommited());
  EXPECT_TRUE(Manager.CanRedo());
}

TEST_F(CommandsManagerTests, DoesNotSkipAStepThatFailsToBeRedone) {
  struct FailingTheSecondTime : FailingCommand {
    void Do(CommandContext& context) override {
      // Run 1 is the first Do, run 2 the redo that raises, and run 3 the redo that works.
      if (++Runs == 2) FailingCommand::Do(context);
    }
    int Runs = 0;
  };
  const auto step = New<FailingTheSecondTime>();
  DoAndCommit(Manager, step);
  Manager.Undo();
  EXPECT_THROW(Manager.Redo(), InvalidOperationError);
  ASSERT_TRUE(Manager.CanRedo());
  Manager.Redo();
  EXPECT_EQ(step->Runs, 3);
}

TEST_F(CommandsManagerTests, ForgetsAnOpenCommandOnClear) {
  Set(A, 3);
  Manager.Clear();
  // Clear forgets the command without undoing it.
  EXPECT_EQ(A, 3);
  EXPECT_TRUE(Updates->ChangesCommited());
  Manager.Commit();
  EXPECT_FALSE(Manager.CanUndo());
}

}  // namespace
}  // namespace tessor
