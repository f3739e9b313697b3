/*
 * Checks the order in which an event bus calls its listeners, and what happens when they push
 * events or change the list of listeners during a delivery. Each listener is registered under an
 * owner's address, which also serves to remove it.
 */
#include "utility/EventBus.h"

#include <gtest/gtest.h>

#include <string>

namespace tessor {
namespace {

struct NumberEvent : IEvent {
  explicit NumberEvent(int number) : Number(number) {}
  int Number;
};

std::string Text(const IEvent& event) { return std::to_string(dynamic_cast<const NumberEvent&>(event).Number); }

TEST(EventBus, DeliversANestedEventCompletelyBeforeTheFirstGoesOn) {
  EventBus bus;
  // No one listens yet, and the event is not kept for later listeners: the log has no 0.
  bus.PushEvent(NumberEvent(0));
  std::string log;
  int first, second;  // the listeners' owners
  bus.EventPushed.Add(&first, [&](const IEvent& event) {
    log += "a" + Text(event) + " ";
    if (Text(event) == "1") bus.PushEvent(NumberEvent(2));
  });
  bus.EventPushed.Add(&second, [&](const IEvent& event) { log += "b" + Text(event) + " "; });
  bus.PushEvent(NumberEvent(1));
  EXPECT_EQ(log, "a1 a2 b2 b1 ");
}

// A removal takes effect at once, so b is never called. A listener added during a delivery has to
// wait for the next event.
TEST(EventBus, ListenersMayComeAndGoDuringADelivery) {
  EventBus bus;
  std::string log;
  int first, second, third;
  bus.EventPushed.Add(&first, [&](const IEvent&) {
    log += 'a';
    bus.EventPushed.Remove(&first);
    bus.EventPushed.Remove(&second);
    bus.EventPushed.Add(&third, [&](const IEvent&) { log += 'c'; });
  });
  bus.EventPushed.Add(&second, [&](const IEvent&) { log += 'b'; });
  bus.PushEvent(NumberEvent(1));
  EXPECT_EQ(log, "a");
  bus.PushEvent(NumberEvent(1));
  EXPECT_EQ(log, "ac");
}

}  // namespace
}  // namespace tessor
