#pragma once
#include <utility>
#include <vector>

#include "commands/core/RegionShift.h"
#include "commands/walls/WallGraph.h"
#include "math/measurements/Distance2.h"
#include "model/room/Bindings.h"

namespace tessor {

class ConstructionFace;

// Corrects a room that was drawn inside out by reversing all walls, so that their bodies lie around the room. Openings,
// drawn areas and whatever else is bound to the walls and their corners stay where they are.
//
// So does the covering that the room has seen: that of a wall's back, which is the front now. Where the back was bare,
// the front keeps its own covering, since whoever covers a wall in its elevation takes the front for the inside.
class ReverseOutlineCommand : public WallGraphCommand {
 public:
  explicit ReverseOutlineCommand(Room& room);
  void Do(CommandContext& context) override;
  void Undo(CommandContext& context) override;
  bool HasEffect() const override { return true; }  // also where only coverings have changed

 protected:
  void Change(Room& room) override;
  void Cover(const Ref<ConstructionFace>& face, Ref<SurfaceRegion> covering);

 private:
  // How far an opening is from the start of its host.
  struct Place {
    Ref<ApertureBindingChild> Opening;
    Distance2 RelativeDistance;
  };
  void TurnCoverings(const Wall& wall, bool isRoomClosed);
  void ExchangePlaces();

  std::vector<Place> _places;
  std::vector<Ref<Mural>> _cornerMurals;  // sized along the wall before the corner, and along the one after it
  std::vector<std::pair<Ref<BindingChild>, RectangularObjectPlacement>> _placements;  // of what is bound to a wall
  std::vector<std::pair<Ref<ConstructionFace>, Ref<SurfaceRegion>>> _coverings;
  RegionShift _areas;
};

// Reverses the outline if its walls have their bodies inside, and takes away what covers them outside. Where that is
// is certain only once the outline is closed, so an open one stays as it is.
class TurnBodiesOutwardsCommand : public ReverseOutlineCommand {
 public:
  using ReverseOutlineCommand::ReverseOutlineCommand;

 private:
  void Change(Room& room) override;
};

}  // namespace tessor
