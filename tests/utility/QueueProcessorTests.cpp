/*
 * Checks a queue that hands items to an asynchronous handler one at a time, passes each answer on
 * with its item and reports once when the queue is empty.
 */
#include "utility/QueueProcessor.h"

#include <gtest/gtest.h>

#include <numeric>

namespace tessor {
namespace {

using Queue = GenericQueueProcessor<int, int>;

TEST(GenericQueueProcessor, WaitsForEachItem) {
  std::function<void(int)> answer;
  std::vector<int> results;
  bool isDone = false;
  Queue::ProcessQueue(
      {1, 2}, [&](int, auto callback) { answer = callback; },
      [&](int result, int item) { results.push_back(10 * item + result); }, [&] { isDone = true; });
  // The answer makes the queue hand over item 2, which stores a new callback in the same variable.
  // The old one is moved out first, so that it is not overwritten while it runs.
  std::exchange(answer, {})(5);
  EXPECT_EQ(results, std::vector{15});
  EXPECT_FALSE(isDone);
  std::exchange(answer, {})(6);
  EXPECT_EQ(results, (std::vector{15, 26}));
  EXPECT_TRUE(isDone);
}

// With a nested call for each immediate answer, this many items would exhaust the stack.
TEST(GenericQueueProcessor, TakesAnyNumberOfAnswersAtOnce) {
  std::vector<int> items(200000, 1);
  int sum = 0, done = 0;
  Queue::ProcessQueue(
      items, [](int item, auto callback) { callback(item); }, [&](int result, int) { sum += result; }, [&] { ++done; });
  EXPECT_EQ(sum, 200000);
  EXPECT_EQ(done, 1);
}

}  // namespace
}  // namespace tessor
