/*
 * Checks that Raise copes with callbacks that add, remove, throw or destroy the signal itself.
 */
#include "engine/Signal.h"

#include <gtest/gtest.h>

#include <memory>
#include <stdexcept>
#include <string>

namespace tessor::engine {
namespace {

TEST(Signal, CallbacksMayChangeTheListAndFail) {
  std::string calls, log;
  SetLogOutput([&](LogLevel, std::string_view text) { log += text; });
  Signal<int> signal;
  int second = 0;
  signal.Add([&](int value) {
    calls += "a" + std::to_string(value);
    signal.Remove(second);
    signal.Add([&](int) { calls += "d"; });
    throw std::runtime_error("a failed");
  });
  second = signal.Add([&](int) { calls += "b"; });
  signal.Add([&](int) { calls += "c"; });

  // "b" is removed before its turn and "d" waits for the next raise. That one adds another "d",
  // which is not yet called.
  signal.Raise(1);
  EXPECT_EQ(calls, "a1c");
  EXPECT_EQ(log, "a failed");
  signal.Raise(2);
  EXPECT_EQ(calls, "a1ca2cd");
  // The output refers to the local `log` and must not outlive it.
  SetLogOutput({});
}

TEST(Signal, ACallbackMayDestroyTheOwner) {
  auto signal = std::make_unique<Signal<>>();
  int calls = 0;
  signal->Add([&] {
    ++calls;
    signal.reset();
  });
  signal->Add([&] { ++calls; });
  signal->Raise();
  // The second callback is gone with its signal.
  EXPECT_EQ(calls, 1);
}

}  // namespace
}  // namespace tessor::engine
