/*
 * Plays random edits on a room and checks that undo and redo pass through exactly the same states.
 * The editor sends its commands to RecordedCommands, which hands them to a real CommandsManager
 * and keeps a text print of the room for each step. The test then walks the whole history back and
 * forth and compares the room with the prints.
 */
#include <gtest/gtest.h>

#include "commands/RandomEditor.h"
#include "commands/RoomPrint.h"
#include "commands/core/CommandsManager.h"
#include "model/RecordedRooms.h"
#include "model/room/WallChain.h"

namespace tessor {
namespace {

// Executes commands and records a RoomPrint after each undo step. What leaves the room as it was is none.
class RecordedCommands : public ICommandsAcceptor {
 public:
  explicit RecordedCommands(const Room& room) : _room(room) { States.push_back(RoomPrint(room).Text()); }

  void Do(Ref<CommandBase> command) override {
    Manager.Do(std::move(command));
    _isOpen = true;
  }
  bool Commit() override {
    const bool isStep = Manager.Commit();
    const std::string state = RoomPrint(_room).Text();
    // States must line up with the undo steps, one entry for each and the initial room at index 0.
    // A commit without a command before it, or one that ends in the same print, therefore adds
    // nothing.
    if (std::exchange(_isOpen, false) && state != States.back()) States.push_back(state);
    return isStep;
  }
  void Discard() override {
    Manager.Discard();
    _isOpen = false;
    // A discarded step must leave the room as it was after the last recorded one.
    EXPECT_EQ(RoomPrint(_room).Text(), States.back());
  }

  CommandsManager Manager{New<UpdatesManager>()};
  std::vector<std::string> States;

 private:
  const Room& _room;
  bool _isOpen = false;
};

// Every element that a binding refers to must be in the room, or the project can't be saved.
void ExpectEverythingBoundIsThere(const Room& room) {
  std::vector<Ref<ModelObject>> elements;
  // Gathers lists of different element types as references to their common base, so that both ends
  // of a binding can be looked up in one place.
  const auto add = [&](const auto& items) { elements.insert(elements.end(), items.begin(), items.end()); };
  add(room.Walls);
  add(room.Apertures);
  add(room.Murals);
  add(room.RoofBevels);
  add(room.Objects);
  add(RoomExtensions::EnumerateKnots(room));
  for (const Ref<Binding>& binding : room.Bindings) {
    EXPECT_TRUE(std::ranges::count(elements, binding->Parent->DataModelParent()));
    EXPECT_TRUE(std::ranges::count(elements, binding->Child->DataModelChild()));
  }
}

TEST(Undo, GivesBackTheSameRoom) {
  constexpr int histories = 60, edits = 40, walks = 2;
  // Stops at the first history that fails, since the trace names its seed and that is enough to
  // repeat it.
  for (unsigned seed = 0; seed < histories && !testing::Test::HasFailure(); seed++) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    const Ref<Room> room = LoadRoom("open-chain");
    RecordedCommands commands(*room);
    RandomEditor editor(seed, room, commands);
    for (int i = 0; i < edits; i++) {
      editor.Edit();
      ExpectEverythingBoundIsThere(*room);
    }
    CommandsManager& manager = commands.Manager;
    const std::vector<std::string>& states = commands.States;
    // The second walk shows that undoing and redoing didn't wear out the commands.
    for (int walk = 0; walk < walks; walk++) {
      // Step i leads from states[i - 1] to states[i]. Ending at 1 leaves the initial state as the
      // last one compared.
      for (size_t i = states.size() - 1; i > 0; i--) {
        manager.Undo();
        ASSERT_EQ(RoomPrint(*room).Text(), states[i - 1]) << "after undoing step " << i;
      }
      EXPECT_FALSE(manager.CanUndo());
      for (size_t i = 1; i < states.size(); i++) {
        manager.Redo();
        ASSERT_EQ(RoomPrint(*room).Text(), states[i]) << "after redoing step " << i;
      }
    }
  }
}

}  // namespace
}  // namespace tessor
