#include "commands/walls/WallThinning.h"

#include <algorithm>
#include <utility>

#include "commands/walls/WallCollisionConstraint.h"
#include "commands/walls/WallGraph.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/room/RoomClone.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

// A wall on its way from the smallest thickness back to its own.
struct GrowingWall {
  Ref<tessor::Wall> Wall;
  Distance OwnThickness;
};

// A wall's thickness also changes the corners of its neighbours.
bool HasSpace(const Room& room, const Ref<Wall>& wall) {
  std::vector<Ref<Wall>> changed = WallExtensions::GetNeighborWalls(*wall);
  changed.push_back(wall);
  return !WallCollisionConstraint::CollidesAnywhere(room, changed);
}

// Returns false once the wall can't grow any more.
bool TryGrow(const Room& room, const GrowingWall& growing, Distance thickness) {
  const Distance before = growing.Wall->Thickness;
  growing.Wall->Thickness = std::min(thickness, growing.OwnThickness);
  if (HasSpace(room, growing.Wall)) return thickness < growing.OwnThickness;
  growing.Wall->Thickness = before;
  return false;
}

// Gives all walls that overlap the smallest thickness, and returns them. A thin wall can leave a thick one without a
// corner, so the search goes on until no walls overlap.
std::vector<GrowingWall> ThinAllThatOverlap(const Room& room) {
  std::vector<GrowingWall> thinned;
  while (true) {
    std::vector<Ref<Wall>> overlapping;
    for (const Ref<Wall>& wall : room.Walls)
      if (wall->Thickness > ThinnestWall && WallCollisionConstraint::CollidesAnywhere(room, {wall}))
        overlapping.push_back(wall);
    if (overlapping.empty()) return thinned;
    for (const Ref<Wall>& wall : overlapping) thinned.push_back({wall, std::exchange(wall->Thickness, ThinnestWall)});
  }
}

}  // namespace

void ThinOverlappingWalls(Room& room) {
  const RoomClone clone(room);
  const Room& trial = *clone.GetClonedRoom();
  // The walls need their space with their bodies outside, where the command that closes an outline turns them next.
  if (!RoomExtensions::IsClockwiseWindingOrder(trial)) WallGraph::Reverse(trial);

  // All grow evenly again, so that two walls share the space between them.
  std::vector<GrowingWall> growing = ThinAllThatOverlap(trial);
  constexpr Distance step = Distance::FromMM(5);
  for (Distance thickness = ThinnestWall + step; !growing.empty(); thickness = thickness + step)
    std::erase_if(growing, [&](const GrowingWall& wall) { return !TryGrow(trial, wall, thickness); });
  for (const Ref<Wall>& wall : room.Walls) wall->Thickness = clone.GetClonedWall(*wall)->Thickness;
}

}  // namespace tessor
