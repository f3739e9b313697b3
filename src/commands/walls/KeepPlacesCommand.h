#pragma once
#include <utility>
#include <vector>

#include "commands/core/ExchangeCommand.h"
#include "commands/core/RegionShift.h"
#include "math/measurements/Distance.h"

namespace tessor {

struct ApertureBindingChild;
struct Room;

// Keeps openings and drawn areas in their places in the room after walls or corners were dragged: they are counted from
// the start of their wall, but it can be the start that was dragged. It is the last command of the drag, before the
// faces are updated, and relies on the others to report the walls.
class KeepPlacesCommand : public ExchangeCommand {
 public:
  explicit KeepPlacesCommand(Room& room) : _room(room) {}
  bool HasEffect() const override { return false; }  // after a drag that changed nothing, there is nothing to undo

 private:
  void Prepare() override;
  void Exchange(IUpdatesManager& updates) override;

  Room& _room;
  RegionShift _areas;
  std::vector<std::pair<Ref<ApertureBindingChild>, Distance>> _openings;  // and their other places along their walls
};

}  // namespace tessor
