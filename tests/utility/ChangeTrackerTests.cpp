/*
 * Runs a tracker over lists of small shapes and checks which items it reports as added, changed or
 * removed since the last successful update. A shape announces a change through Touch, which
 * reaches the listener the tracker has registered with it. The fixture turns each report into a
 * short text, so that one comparison covers all three lists and their order.
 */
#include "utility/ChangeTracker.h"

#include <gtest/gtest.h>

#include <string>

#include "utility/Listeners.h"

namespace tessor {
namespace {

struct Shape : ITrackable<Shape> {
  explicit Shape(char name) : Name(name) {}
  std::int64_t Id() const override { return Name; }
  void AddChanged(const void* owner, ChangeNotificationListener<Shape> listener) override {
    Changed.Add(owner, std::move(listener));
  }
  void RemoveChanged(const void* owner) override { Changed.Remove(owner); }
  void Touch() { Changed.Send(*this); }

  char Name;
  Listeners<Shape&> Changed;
};

struct ChangeTrackerTest : testing::Test {
  using Info = ChangeTracker<Shape>::UpdateInfo;

  // The differences as "added|changed|removed".
  std::string Update(std::vector<Ref<Shape>> items) {
    std::string text;
    Tracker.Update(std::move(items), [&](const Info& info) {
      for (const auto* list : {&info.AddedItems, &info.ChangedItems, &info.RemovedItems}) {
        for (const auto& item : *list) text += item->Name;
        text += '|';
      }
    });
    text.pop_back();
    return text;
  }

  Ref<Shape> A = New<Shape>('a'), B = New<Shape>('b'), C = New<Shape>('c'), D = New<Shape>('d');
  ChangeTracker<Shape> Tracker;
};

TEST_F(ChangeTrackerTest, ReportsWhatDiffersFromTheLastTime) {
  EXPECT_EQ(Update({A, B, C}), "abc||");
  EXPECT_EQ(Update({A, B, C}), "||");
  C->Touch();
  A->Touch();
  A->Touch();
  EXPECT_EQ(Update({A, B, C}), "|ac|");
  A->Touch();
  B->Touch();
  // A was touched too, but an item that has left the list counts as removed and not also as
  // changed.
  EXPECT_EQ(Update({D, C, B}), "d|b|a");
  A->Touch();
  EXPECT_EQ(Update({}), "||dcb");
  // The touch of A while it was outside the list leaves no trace: it comes back as added only.
  EXPECT_EQ(Update({A}), "a||");
  Tracker.Reset();
  A->Touch();
  EXPECT_EQ(Update({A}), "a||");
}

// A repeated item, a null item and a change during the callback each make the update fail. The
// baseline stays {A, B} and the touch of B stays pending, so the last update reports C as added
// and both A and B as changed.
TEST_F(ChangeTrackerTest, AFailedUpdateIsReportedAgain) {
  Update({A, B});
  B->Touch();
  EXPECT_THROW(Update({C, B, C}), InvalidOperationError);
  EXPECT_THROW(Update({C, nullptr}), InvalidOperationError);
  EXPECT_THROW(Tracker.Update({B, C}, [&](const Info&) { C->Touch(); }), InvalidOperationError);
  A->Touch();
  EXPECT_EQ(Update({A, B, C}), "c|ab|");
}

// Asserts nothing and relies on the sanitizers: they report it if Touch still reaches the destroyed tracker.
TEST_F(ChangeTrackerTest, ItemsOutliveTheTracker) {
  {
    ChangeTracker<Shape> shortLived;
    shortLived.Update({A}, [](const Info&) {});
  }
  A->Touch();
}

}  // namespace
}  // namespace tessor
