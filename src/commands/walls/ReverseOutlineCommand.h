#pragma once
#include <vector>

#include "commands/walls/WallGraph.h"
#include "math/measurements/Distance2.h"

namespace tessor {

struct ApertureBindingChild;

// Turns a room that was drawn inside out: all walls run the other way, so that their bodies lie around the room. What
// is in them and on them stays.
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
  void InvalidateAll(IUpdatesManager& updates) const;

  std::vector<Place> _places;
};

}  // namespace tessor
