#pragma once
#include <vector>

#include "commands/walls/WallGraph.h"
#include "math/measurements/Distance2.h"

namespace tessor {

struct ApertureBindingChild;

// Corrects a room that was drawn inside out by reversing all walls, so that their bodies lie around the room. Openings
// and whatever else is bound to the walls are kept.
class ReverseOutlineCommand : public WallGraphCommand {
 public:
  explicit ReverseOutlineCommand(Room& room);
  void Do(CommandContext& context) override;
  void Undo(CommandContext& context) override;

 private:
  // How far an opening is from the start of its host.
  struct Place {
    Ref<ApertureBindingChild> Opening;
    Distance2 RelativeDistance;
  };
  void Change(Room& room) override;
  void ExchangePlaces();

  std::vector<Place> _places;
};

}  // namespace tessor
