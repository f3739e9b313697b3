/*
 * Checks coroutines that a caller drives step by step. Each Step runs the innermost active routine
 * up to its next wait and returns that wait, or null once the outermost routine has ended. The
 * routines write to a shared journal, which records when they start, end and lose their local
 * objects. Errors of a child surface at the co_await of its parent and, if no one catches them,
 * from Step.
 */
#include "utility/Routine.h"

#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <vector>

#include "utility/Errors.h"

namespace tessor {
namespace {

using Journal = std::shared_ptr<std::vector<std::string>>;

struct Note {  // logs its text when the routine that holds it ends or is destroyed
  Journal Lines;
  std::string Text;
  ~Note() { Lines->push_back(Text); }
};

Routine Inner(Journal lines, bool fails) {
  const Note note{lines, "inner gone"};
  lines->push_back("inner begins");
  co_await Wait::Seconds(2);
  if (fails) throw InvalidOperationError("no more");
  lines->push_back("inner ends");
}

Routine Outer(Journal lines) {
  const Note note{lines, "outer gone"};
  co_await Wait::NextFrame();
  co_await Inner(lines, false);
  try {
    co_await Inner(lines, true);
  } catch (const Error& error) {
    lines->push_back(error.what());
  }
  // The condition already holds, so the routine goes on within the same step and the caller never
  // sees this wait.
  co_await Wait::Until([] { return true; });
  const auto linesAreGone = [lines] { return lines->empty(); };
  co_await Wait::Until(linesAreGone);
  co_await Inner(lines, true);
  lines->push_back("never reached");
}

TEST(Routine, StepsThroughNestedRoutinesAndPassesTheirErrorsOn) {
  const Journal lines = std::make_shared<std::vector<std::string>>();
  Routine routine = Outer(lines);
  EXPECT_TRUE(lines->empty()) << "nothing runs before the first step";

  EXPECT_EQ(routine.Step()->What, Wait::Kind::NextFrame);
  const Wait* wait = routine.Step();
  EXPECT_EQ(wait->What, Wait::Kind::Seconds);
  EXPECT_EQ(wait->Time, 2);
  // This one step finishes the first Inner and runs the second up to its wait.
  EXPECT_EQ(routine.Step()->What, Wait::Kind::Seconds);
  wait = routine.Step();
  ASSERT_EQ(wait->What, Wait::Kind::Until);
  EXPECT_FALSE(wait->Done()) << "a condition that holds is no wait";
  // Step does not check the condition, which is still false here. It is up to the caller to ask
  // Done before going on.
  EXPECT_EQ(routine.Step()->What, Wait::Kind::Seconds);
  EXPECT_THROW(routine.Step(), InvalidOperationError);
  // An error ends the routine for good: further steps neither run code nor throw again.
  EXPECT_EQ(routine.Step(), nullptr);

  const std::vector<std::string> expected = {"inner begins", "inner ends",   "inner gone", "inner begins", "inner gone",
                                             "no more",      "inner begins", "inner gone", "outer gone"};
  EXPECT_EQ(*lines, expected);
}

// After two steps Outer is suspended inside Inner. Destroying the routine frees the child before
// the parent's own locals, so its note comes first.
TEST(Routine, DroppedInMidChildFreesBoth) {
  const Journal lines = std::make_shared<std::vector<std::string>>();
  {
    Routine routine = Outer(lines);
    routine.Step();
    routine.Step();
  }
  const std::vector<std::string> expected = {"inner begins", "inner gone", "outer gone"};
  EXPECT_EQ(*lines, expected);
}

Routine AddOne(int* count) {
  ++*count;
  co_return;
}

Routine AddMany(int* count) {
  for (int i = 0; i < 300'000; ++i) co_await AddOne(count);
}

// No child ever waits, so all of them run within a single Step. If each resumed its parent by a
// nested call, the stack would overflow.
TEST(Routine, ManyChildrenThatEndAtOnceKeepTheStackFlat) {
  int count = 0;
  EXPECT_EQ(AddMany(&count).Step(), nullptr);
  EXPECT_EQ(count, 300'000);
}

}  // namespace
}  // namespace tessor
