/*
 * Checks which events UpdatesManager raises in a frame, in what order and how often. The fixture
 * subscribes to several kinds and writes what it hears into one list, so a test reports changes,
 * calls Frame and compares the list. Further subscribers and actions in the tests write into the
 * same list, or throw, to show what happens to the remaining events.
 */
#include "commands/updates/UpdatesManager.h"

#include <gtest/gtest.h>

#include <map>

#include "model/elements/FloorAndCeiling.h"
#include "model/elements/Indicators.h"
#include "model/room/Bindings.h"

namespace tessor {
namespace {

using Strings = std::vector<std::string>;

// Writes down the events of all kinds.
struct UpdatesManagerTests : testing::Test {
  UpdatesManagerTests() {
    Listen(Updates.Floor(), "floor");
    Listen(Updates.WallKnot(), "knot");
    Listen(Updates.Wall(), "wall");
    Listen(Updates.RoomObject(), "object");
    Updates.RoomInvalidated().Subscribe(Handle, [this] { Heard.push_back("room"); });
    Updates.ChangeSelection().Subscribe(Handle, [this] { Heard.push_back("selection"); });
    // Uses up the room's first invalidation and its events, so that each test starts with nothing
    // pending.
    Updates.InvalidateRoom();
    Frame();
    Heard.clear();
  }

  template <class T>
  void Listen(ICollectionUpdates<T>& updates, const std::string& kind) {
    // The handlers are called long after Listen has returned, so kind and change are captured by
    // value. An item found in Names by its address is written with its name, any other with its
    // kind.
    const auto hear = [this, kind](const char* change) {
      return [this, kind, change](const Ref<T>& item) {
        const auto name = Names.find(item.get());
        Heard.push_back((name == Names.end() ? kind : name->second) + change);
      };
    };
    updates.Added().Subscribe(Handle, hear(" added"));
    updates.Invalidated().Subscribe(Handle, hear(" changed"));
    updates.Removed().Subscribe(Handle, hear(" removed"));
  }

  Strings Frame() {
    // Cleared at the start and not at the end, so that after a frame that throws Heard still holds
    // what was told until then.
    Heard.clear();
    Updates.UpdateConnectorsAndRaiseEvents(Room);
    return Heard;
  }

  tessor::Room Room{Distance::FromMM(2500)};
  const Ref<Wall> A = New<Wall>(), B = New<Wall>();
  // Reads A and B, so it has to be declared after them.
  std::map<const void*, std::string> Names{{A.get(), "A"}, {B.get(), "B"}};
  UpdatesManager Updates;
  Strings Heard;
  WeakEventHandle Handle;
};

TEST_F(UpdatesManagerTests, TellsEachChangeOnceAtItsLatestPlace) {
  Updates.Wall().NotifyInvalidated(A);
  Updates.Wall().NotifyAdded(B);
  Updates.Wall().NotifyInvalidated(A);
  Updates.Wall().NotifyRemoved(B);
  // A was reported before and after B was added. The earlier report is dropped and the later one
  // keeps its place, while adding and removing B remain two events.
  EXPECT_EQ(Frame(), (Strings{"B added", "A changed", "B removed"}));
  EXPECT_EQ(Frame(), Strings{});
}

TEST_F(UpdatesManagerTests, TellsChangesInTheOrderOfTheirKinds) {
  const auto token = Updates.RoomChanged().Subscribe(Handle, [&] { Heard.push_back("change"); });
  Updates.SelectionChanged();
  Updates.RoomObject().NotifyAdded(New<RoomObject>(New<RoomObjectData>()));
  Updates.ReplaceBehaviors([&] { Heard.push_back("forgotten tools"); });
  Updates.ReplaceBehaviors([&] { Heard.push_back("tools"); });
  Updates.InvalidateObject(A);
  Updates.WallKnot().NotifyInvalidated(New<WallKnot1>());
  Updates.InvalidateObject(New<Floor>());
  // The order is that of the kinds, not that of the calls above. Of the two replacements of
  // behaviors only the later one runs.
  EXPECT_EQ(Frame(),
            (Strings{"floor changed", "knot changed", "A changed", "object added", "tools", "change", "selection"}));
  Updates.SelectionChanged();
  // A new selection alone doesn't count as a change of the room.
  EXPECT_EQ(Frame(), Strings{"selection"});
  Updates.InvalidateRoom();
  EXPECT_EQ(Frame(), (Strings{"room", "change"}));
}

TEST_F(UpdatesManagerTests, TellsWhatSubscribersChangeInTurn) {
  const auto floor = New<Floor>();
  const auto object = New<RoomObject>(New<RoomObjectData>());
  const auto token = Updates.Wall().Invalidated().Subscribe(Handle, [&](const Ref<Wall>&) {
    Updates.Floor().NotifyInvalidated(floor);
    Updates.RoomObject().NotifyInvalidated(object);
  });
  Updates.Wall().NotifyInvalidated(A);
  // Floors are told before walls, so the floor reported during the wall's event has missed its
  // turn and waits for the next frame. Objects come after walls and are still told in this one.
  EXPECT_EQ(Frame(), (Strings{"A changed", "object changed"}));
  EXPECT_EQ(Frame(), (Strings{"floor changed"}));
}

TEST_F(UpdatesManagerTests, TellsThatANewFaceOfAChangedElementHasChanged) {
  Listen(Updates.ConstructionFace(), "face");
  Updates.ConstructionFace().NotifyAdded(Room.Floor->Face);
  Updates.ConstructionFace().NotifyInvalidated(Room.Floor->Face);
  Updates.ConstructionFace().NotifyInvalidated(Room.Ceiling->Face);
  Updates.InvalidateObject(Room.Floor);
  Updates.InvalidateObject(Room.Ceiling);
  // The floor's face is both new and changed, and is told once, as changed. The ceiling's face is
  // merely changed, which the change of the ceiling already covers.
  EXPECT_EQ(Frame(), (Strings{"floor changed", "face changed"}));
}

TEST_F(UpdatesManagerTests, InvalidatesTheRoomInPlaceOfItsElements) {
  Updates.InvalidateObject(A);
  Updates.InvalidateRoom();
  EXPECT_EQ(Frame(), Strings{"room"});
  Updates.InvalidateObject(A);
  Updates.InvalidateRoomImmidiate();
  // The first entry is from the frame above. The second was raised at once by the call, without a
  // frame, and the pending change of A is dropped.
  EXPECT_EQ(Heard, (Strings{"room", "room"}));
  EXPECT_EQ(Frame(), Strings{"floor changed"});  // the room is rebuilt only in this frame
}

TEST_F(UpdatesManagerTests, KnowsElementsButNoKnots) {
  EXPECT_THROW(Updates.InvalidateObject(New<WallKnot2>()), NotImplementedError);
  EXPECT_THROW(Updates.InvalidateObject({}), NotImplementedError);
  Updates.InvalidateObject(New<SurfaceGroupIdentifier>());
  EXPECT_EQ(Frame(), Strings{});
}

TEST_F(UpdatesManagerTests, LosesOnlyWhatFailed) {
  const auto token = Updates.Wall().Invalidated().Subscribe(Handle, [&](const Ref<Wall>& wall) {
    if (wall == A) Updates.Wall().NotifyInvalidated(A);  // changes a wall while the wall events are being raised
  });
  Updates.InvalidateObject(A);
  Updates.InvalidateObject(B);
  Updates.ReplaceBehaviors([] { throw InvalidOperationError("No tools."); });
  Updates.SelectionChanged();
  // This frame ends at A, whose subscriber throws. The next tells B and ends at the behaviors, and
  // the third has just the selection left. What failed isn't tried again, and what came after it
  // isn't lost.
  EXPECT_THROW(Frame(), InvalidOperationError);
  EXPECT_THROW(Frame(), InvalidOperationError);
  EXPECT_EQ(Heard, Strings{"B changed"});
  EXPECT_EQ(Frame(), Strings{"selection"});
}

TEST_F(UpdatesManagerTests, RunsActionsAtTheEndOfTheFrameOnce) {
  Updates.ExecuteOnceOnFrameEnd([&] {
    Heard.push_back("first");
    Updates.ExecuteOnceOnFrameEnd([&] { Heard.push_back("third"); });
    throw InvalidOperationError("No.");
  });
  Updates.ExecuteOnceOnFrameEnd([&] { Heard.push_back("second"); });
  EXPECT_THROW(Updates.FrameEnd(), InvalidOperationError);
  Updates.FrameEnd();
  Updates.FrameEnd();
  // The first action isn't repeated although it threw, the second still runs, and the one added
  // during the first comes after both. The last FrameEnd finds nothing more to run.
  EXPECT_EQ(Heard, (Strings{"first", "second", "third"}));
}

}  // namespace
}  // namespace tessor
