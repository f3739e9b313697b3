#pragma once
#include "model/derived/WallExtensions.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/room/RoomsMaker.h"

namespace tessor {

using RoomsMaker::Outline;

// Adds walls from point to point (mm), joined where they meet. A closed outline also gets a wall from the last point to
// the first.
inline std::vector<Ref<Wall>> AddWalls(Room& room, const std::vector<Float2>& points, Outline outline) {
  return RoomsMaker::AddWalls(room, Distance2::FromNativeArray(points), outline);
}

// As if somebody had typed the lengths that the walls have, with right angles.
inline void TypeLengths(const std::vector<Ref<Wall>>& walls) {
  for (const Ref<Wall>& wall : walls)
    wall->Measure = {.Length = WallExtensions::Length(*wall), .Present = WallExtensions::Length(*wall)};
}

}  // namespace tessor
