/*
 * Checks matchers that test events by their type and, if wanted, by a condition on the typed
 * event. A condition is called only for events of its type or a type derived from it, and a
 * carrier matcher also returns the item found in the event.
 */
#include "utility/Matchers.h"

#include <gtest/gtest.h>

#include "utility/EventBus.h"
#include "utility/Ref.h"

namespace tessor {
namespace {

struct LengthEvent : IEvent {
  explicit LengthEvent(int length) : Item(length) {}
  int Item;
};
struct WallLengthEvent : LengthEvent {
  using LengthEvent::LengthEvent;
};
// Item is a function here and a field in LengthEvent: the carrier matcher can read both.
struct NameEvent : IEvent {
  std::string Item() const { return "wall"; }
};

TEST(Matchers, MatchesAnyOfItsTestsAndAsksOnlyTheFittingOnes) {
  Matcher<IEvent> matcher;
  EXPECT_FALSE(matcher.Matches(NameEvent()));
  int asked = 0;
  matcher.Add<LengthEvent>([&](const LengthEvent& event) { return ++asked, event.Item > 2; });
  matcher.Add<NameEvent>([](const NameEvent&) { return true; });
  EXPECT_TRUE(matcher.Matches(NameEvent()));
  EXPECT_EQ(asked, 0);
  const std::vector<Ref<IEvent>> events = {New<LengthEvent>(1), New<WallLengthEvent>(3), New<LengthEvent>(4)};
  EXPECT_TRUE(matcher.MatchesAny(events));
  // The first event fails, the derived second one matches, and the third is no longer asked about.
  EXPECT_EQ(asked, 2);
}

TEST(Matchers, TakesOutWhatAnEventCarries) {
  const ItemCarrierMatcher<IEvent, LengthEvent, int> any;
  EXPECT_EQ(any.TryMatch(WallLengthEvent(7)), 7);
  EXPECT_FALSE(any.TryMatch(NameEvent()));
  const ItemCarrierMatcher<IEvent, LengthEvent, int> large([](const LengthEvent& event) { return event.Item > 10; });
  EXPECT_FALSE(large.TryMatch(LengthEvent(7)));
  const ItemCarrierMatcher<IEvent, NameEvent, std::string> names;
  EXPECT_EQ(names.TryMatch(NameEvent()), "wall");

  const LengthEvent event(1);
  // The result points to the very event passed in, not to a copy.
  EXPECT_EQ((TypeMatcher<IEvent, LengthEvent>().TryMatch(event)), &event);
  EXPECT_EQ((TypeMatcher<IEvent, WallLengthEvent>().TryMatch(event)), nullptr);
}

}  // namespace
}  // namespace tessor
