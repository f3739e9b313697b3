/*
 * Checks disposables that act on several children and the aggregate exception that collects their
 * failures. The children log their names, which shows who was disposed and in what order. The
 * second half builds nested aggregates by hand and checks how they are flattened, filtered,
 * printed and traced to a single cause.
 */
#include "utility/Disposable.h"

#include <gtest/gtest.h>

#include "utility/AggregateException.h"

namespace tessor {
namespace {

std::exception_ptr Fault(const char* text) { return std::make_exception_ptr(IoError(text)); }

std::string Texts(const AggregateExceptionCompat& aggregate) {
  std::string texts;
  // Returning true marks an error as handled. Were one left unhandled, Handle would throw instead
  // of letting the texts be returned.
  aggregate.Flatten().Handle([&](const std::exception_ptr& error) {
    try {
      std::rethrow_exception(error);
    } catch (const Error& single) {
      texts += single.what();
    }
    return true;
  });
  return texts;
}

TEST(Disposable, AGroupDisposesAllInSpiteOfFailures) {
  std::string log;
  const auto child = [&](char name, bool fails = false) {
    return New<LambdaDisposable>([&log, name, fails] {
      log += name;
      if (fails) throw IoError(std::string(1, name));
    });
  };
  MultiDisposable group({child('a'), child('b', true), New<DummyDisposable>(), child('c')});
  try {
    group.Dispose();
    FAIL();
  } catch (const AggregateExceptionCompat& error) {
    EXPECT_STREQ(error.what(), "Multiple exceptions occurred");
    EXPECT_EQ(Texts(error), "b");
  }
  EXPECT_EQ(log, "abc");
  // The null child is refused on construction, and child a is not disposed on the way: the log
  // checked at the end has no second a.
  EXPECT_THROW(MultiDisposable({child('a'), nullptr}), ArgumentNullError);

  DisposableAccumulator accumulator;
  accumulator.Dispose();
  Ref<LambdaDisposable> added = accumulator.Add(child('d'));
  accumulator.Dispose();
  // The accumulator keeps its items after disposing them, so d is disposed and logged a second
  // time.
  accumulator.Dispose();
  EXPECT_EQ(log, "abcdd");
}

TEST(AggregateException, FlattensAndFiltersItsErrors) {
  const auto inner = std::make_exception_ptr(AggregateExceptionCompat("inner", {Fault("b"), Fault("c")}));
  const AggregateExceptionCompat outer("outer", {inner, Fault("a")});
  // Flattening puts an aggregate's own plain errors before those of nested aggregates: a comes
  // first although inner stands before it.
  EXPECT_EQ(Texts(outer), "abc");
  EXPECT_EQ(outer.ToString(), "outer \n 0 inner \n 0 b <--- \n \n 1 c <--- \n <--- \n \n 1 a <--- \n");
  try {
    // The errors the callback declines are thrown again in a new aggregate with the same message,
    // here only a.
    outer.Handle([&](const std::exception_ptr& error) { return error == inner; });
    FAIL();
  } catch (const AggregateExceptionCompat& rest) {
    EXPECT_STREQ(rest.what(), "outer");
    EXPECT_EQ(Texts(rest), "a");
  }
  EXPECT_THROW(AggregateExceptionCompat("none", {nullptr}), ArgumentError);
}

// The search goes down as long as an aggregate holds exactly one error: outer, middle, single.
// With two errors there is no single cause, so the result is the aggregate itself.
TEST(AggregateException, FindsTheErrorBelowAChain) {
  const auto single = Fault("a");
  const auto middle = std::make_exception_ptr(AggregateExceptionCompat({single}));
  EXPECT_EQ(AggregateExceptionCompat({middle}).GetBaseException(), single);
  EXPECT_THROW(std::rethrow_exception(AggregateExceptionCompat({middle, single}).GetBaseException()),
               AggregateExceptionCompat);
}

}  // namespace
}  // namespace tessor
