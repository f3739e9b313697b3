/*
 * Collects the commands that delete an element together with all that depends on it. Deletion
 * walks down the bindings depth first and adds the command for an element after those for its
 * children. The commands are only gathered during the walk, so the bindings are read from a room
 * that is still complete. The four public functions differ just in the type of element they start
 * from.
 */
#include "commands/elements/DeleteCommands.h"

#include <algorithm>

#include "commands/elements/ApertureCommands.h"
#include "commands/elements/MuralCommands.h"
#include "commands/elements/RoofBevelCommands.h"
#include "commands/elements/RoomObjectCommands.h"
#include "commands/walls/WallCommands.h"
#include "model/room/Bindings.h"

namespace tessor {
namespace {

// Holds the state of a single walk. Each deletion needs a fresh instance, or the commands and the
// met elements of the former one would carry over.
class Deletion {
 public:
  explicit Deletion(Room& room) : _room(room) {}

  Ref<CompositeCommand> Of(const Ref<ModelObject>& element) {
    Add(element);
    return _commands;
  }

 private:
  void Add(const Ref<ModelObject>& element) {
    if (std::ranges::count(_met, element)) return;  // objects plugged into each other can form a cycle
    // The element is noted before its children are visited. If A and B are bound to each other,
    // the walk goes from A to B, meets A again and stops there; noted afterwards, it would not
    // end.
    _met.push_back(element);
    AddChildren(*element);
    if (const Ref<Wall> wall = As<Wall>(element)) {
      // Corner murals are bound to a knot and not to the wall, so the wall's own children don't
      // include them.
      for (const Ref<WallKnot>& knot : {wall->StartKnot, wall->EndKnot}) AddChildren(*knot);
    }
    // Coming last puts the children first: for a wall that holds an object with a mural bound to
    // it, the order is mural, object, wall.
    _commands->Add(MakeCommand(element));
  }

  void AddChildren(const ModelObject& parent) {
    for (const Ref<Binding>& binding : BindingExtensions::GetChildBindings(parent, _room))
      Add(binding->Child->DataModelChild());
  }

  Ref<CommandBase> MakeCommand(const Ref<ModelObject>& element) const {
    if (const auto aperture = As<Aperture>(element)) return New<DeleteApertureCommand>(_room, aperture);
    if (const auto roofBevel = As<RoofBevel>(element)) return New<DeleteRoofBevelCommand>(_room, roofBevel);
    // This test must come before the one for Mural, which a corner mural would pass too.
    if (const auto corner = As<CornerMural>(element)) return New<DeleteCornerMuralCommand>(_room, corner);
    if (const auto mural = As<Mural>(element)) return New<DeleteMuralCommand>(_room, mural);
    if (const auto object = As<RoomObject>(element)) return New<DeleteRoomObjectCommand>(_room, object);
    if (const auto wall = As<Wall>(element)) return New<DeleteWallCommand>(_room, wall);
    throw NotImplementedError("This binding is not implemented");
  }

  Room& _room;
  const Ref<CompositeCommand> _commands = New<CompositeCommand>();
  // Includes elements whose own command is still to be added because their children are being
  // visited.
  std::vector<Ref<ModelObject>> _met;
};

}  // namespace

Ref<CompositeCommand> WallDeleteCommandMaker::CreateWallDeleteCommand(const Ref<Wall>& wall, Room& room) {
  return Deletion(room).Of(wall);
}

Ref<CompositeCommand> RoofBevelDeleteCommandMaker::CreateRoofBevelDeleteCommand(const Ref<RoofBevel>& roofBevel,
                                                                                Room& room) {
  return Deletion(room).Of(roofBevel);
}

Ref<CompositeCommand> MuralDeleteCommandMaker::CreateMuralDeleteCommand(const Ref<Mural>& mural, Room& room) {
  return Deletion(room).Of(mural);
}

Ref<CompositeCommand> RoomObjectDeleteCommandMaker::CreateRoomObjectDeleteCommand(Room& room,
                                                                                  const Ref<RoomObject>& roomObject) {
  return Deletion(room).Of(roomObject);
}

}  // namespace tessor
