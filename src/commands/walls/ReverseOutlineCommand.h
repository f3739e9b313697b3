#pragma once
#include <utility>
#include <vector>

#include "commands/walls/WallGraph.h"
#include "math/measurements/Distance2.h"
#include "model/room/Bindings.h"

namespace tessor {

// Corrects a room that was drawn inside out by reversing all walls, so that their bodies lie around the room. Openings
// and whatever else is bound to the walls and their corners stay where they are.
class ReverseOutlineCommand : public WallGraphCommand {
 public:
  explicit ReverseOutlineCommand(Room& room);
  void Do(CommandContext& context) override;
  void Undo(CommandContext& context) override;

 protected:
  void Change(Room& room) override;

 private:
  // How far an opening is from the start of its host.
  struct Place {
    Ref<ApertureBindingChild> Opening;
    Distance2 RelativeDistance;
  };
  void ExchangePlaces();

  std::vector<Place> _places;
  std::vector<Ref<Mural>> _cornerMurals;  // sized along the wall before the corner, and along the one after it
  std::vector<std::pair<Ref<BindingChild>, RectangularObjectPlacement>> _placements;  // of what is bound to a wall
};

// Reverses the outline if its walls have their bodies inside. That is certain only once it is closed, so an open
// outline stays as it is.
class TurnBodiesOutwardsCommand : public ReverseOutlineCommand {
 public:
  using ReverseOutlineCommand::ReverseOutlineCommand;

 private:
  void Change(Room& room) override;
};

}  // namespace tessor
