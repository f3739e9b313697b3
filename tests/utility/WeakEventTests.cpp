/*
 * Checks who is called, and in which order, when subscribers come, go or are destroyed, even in
 * the middle of a call. The fixture's handlers each append a letter to one string, which Raise
 * clears, fills by sending the event and returns. Subscriptions hang on the handle that a
 * subscriber owns, so ending the handle's owner ends them.
 */
#include "utility/WeakEvent.h"

#include <gtest/gtest.h>

#include <optional>
#include <string>

namespace tessor {
namespace {

struct Subscriber : IWeakEventHandleOwner {
  WeakEventHandle& Handle() override { return OwnHandle; }
  WeakEventHandle OwnHandle;
};

struct WeakEventTest : testing::Test {
  auto Log(char name) {
    return [this, name] { Calls += name; };
  }
  std::string Raise() {
    Calls.clear();
    Changed.Send();
    return Calls;
  }
  std::string Calls;
  Event<> Changed;
  Subscriber Anna, Ben, Cleo;
};

TEST_F(WeakEventTest, CallsInOrderUntilASubscriberEnds) {
  // This handler is added directly under a key, needs no handle, and stays until it is removed by
  // that key.
  Changed.Raised.Add(this, Log('!'));
  EXPECT_EQ(Raise(), "!");
  std::optional<Subscriber> gone(std::in_place);
  SubscribeTo(Anna, Changed, Log('a'));
  SubscribeTo(*gone, Changed, Log('g'));
  SubscribeTo(Ben, Changed, Log('b'));
  EXPECT_EQ(Raise(), "!agb");
  gone.reset();
  // Only Anna and Ben are counted; the handler that was added directly is not.
  EXPECT_EQ(Changed.GetSubscribersCount(), 2u);
  Changed.Raised.Remove(this);
  EXPECT_EQ(Raise(), "ab");
}

TEST_F(WeakEventTest, ATokenEndsOneSubscriptionOnce) {
  const auto first = SubscribeTo(Anna, Changed, Log('1'));
  SubscribeTo(Anna, Changed, Log('2'));
  first->Dispose();
  first->Dispose();
  EXPECT_EQ(Raise(), "2");
  EXPECT_EQ(Anna.OwnHandle.GetAttached().size(), 1u);
}

TEST_F(WeakEventTest, ADisposedHandleMustHaveUnsubscribed) {
  Event<> other;
  SubscribeTo(Anna, Changed, Log('a'));
  SubscribeTo(Anna, other, Log('o'));
  SubscribeTo(Ben, Changed, Log('b'));
  // Disposing the handle does not unsubscribe: the entries stay counted, and raising throws until
  // UnsubscribeAll has run.
  Anna.OwnHandle.Dispose();
  EXPECT_THROW(Raise(), InvalidOperationError);
  EXPECT_EQ(Changed.GetSubscribersCount(), 2u);
  Anna.OwnHandle.UnsubscribeAll();
  EXPECT_EQ(Raise(), "b");
  EXPECT_EQ(other.GetSubscribersCount(), 0u);
}

TEST_F(WeakEventTest, ASubscriberMayEndItselfAndOthersDuringTheCall) {
  SubscribeTo(Anna, Changed, [&] {
    Calls += 'a';
    // Anna leaves the list while it is being walked; Ben must then be passed over, but Cleo must
    // not be.
    Anna.OwnHandle.UnsubscribeAll();
    Ben.OwnHandle.UnsubscribeAll();
  });
  SubscribeTo(Ben, Changed, Log('b'));
  SubscribeTo(Cleo, Changed, Log('c'));
  EXPECT_EQ(Raise(), "ac");
  EXPECT_EQ(Raise(), "c");
}

TEST_F(WeakEventTest, ANewSubscriberIsCalledInTheSameRaise) {
  SubscribeTo(Anna, Changed, [&] {
    Calls += 'a';
    // The count is 1 only in the first call, so Ben is added once.
    if (Changed.GetSubscribersCount() == 1) SubscribeTo(Ben, Changed, Log('b'));
  });
  EXPECT_EQ(Raise(), "ab");
}

TEST(WeakEvent, OutlivesItsOwnersEndDuringTheCall) {
  auto event = std::make_unique<Event<int>>();
  auto subscriber = std::make_unique<Subscriber>();
  Subscriber second;
  int sum = 0;
  SubscribeTo(*subscriber, *event, [&](int value) {
    // Subscriber and event are gone after these two lines, yet the running handler still uses its
    // captures and the second one is still called: 3 + 10 · 3 = 33.
    subscriber.reset();
    event.reset();
    sum += value;
  });
  SubscribeTo(second, *event, [&](int value) { sum += 10 * value; });
  event->Send(3);
  EXPECT_EQ(sum, 33);
}

// The inner call ends a subscription that the outer one is still calling.
TEST_F(WeakEventTest, AnEndedSubscriberIsNotCalledByANestedRaise) {
  int depth = 0;
  SubscribeTo(Anna, Changed, [&] {
    Calls += 'a';
    if (depth != 1) return;
    Anna.OwnHandle.UnsubscribeAll();
    Ben.OwnHandle.UnsubscribeAll();
  });
  SubscribeTo(Ben, Changed, [&] {
    Calls += 'b';
    ++depth;
    Changed.Send();
  });
  // The outer call logs a and b, the inner one logs a and ends both, so the inner b is missing.
  EXPECT_EQ(Raise(), "aba");
}

}  // namespace
}  // namespace tessor
