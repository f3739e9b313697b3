#pragma once
#include <utility>
#include <vector>

#include "commands/core/ExchangeCommand.h"
#include "commands/core/RegionShift.h"
#include "commands/walls/WallPlaces.h"

namespace tessor {

struct ApertureBindingChild;
struct WallKnot;

enum class MovedBy {
  Hand,    // a wall or a corner is dragged, or an open start goes to where a typed length ends
  Measure  // a length was typed, or the measured lengths of an outline are made to fit
};

// Brings walls to other places. What lies on them is counted from the start of its wall, which can move as well:
//
// - When something is dragged, openings and drawn areas stay where they are in the room. Only a wall that goes along
//   itself takes them with it.
// - When a length is corrected, people had measured from the corners. Openings keep the distance that the panel shows,
//   and the update pass places the areas, as PlacesAlong says.
class MoveWallsCommand : public ExchangeCommand {
 public:
  MoveWallsCommand(Room& room, const WallPlaces& places, MovedBy by);
  bool Absorb(const CommandBase& later) override;
  bool HasEffect() const override;

 private:
  struct Corner {
    Ref<WallKnot> Knot;
    Distance2 Place;  // where it isn't at the moment
  };

  void Prepare() override;
  void Exchange(IUpdatesManager& updates) override;
  void ExchangePlaces();
  void KeepInRoom(const Ref<Wall>& wall);

  const Corner* FindCorner(const WallKnot& knot) const;  // null for one of other walls
  Distance2 GetPlace(const WallKnot& knot) const;        // the corner's other place, if it has one

  Room& _room;
  const MovedBy _by;
  std::vector<Ref<Wall>> _walls;
  std::vector<Corner> _corners;
  RegionShift _areas;
  std::vector<std::pair<Ref<ApertureBindingChild>, Distance>> _openings;  // and their other places along their hosts
};

}  // namespace tessor
