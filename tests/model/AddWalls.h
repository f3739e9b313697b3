#pragma once
#include "model/Room.h"
#include "model/Wall.h"

namespace tessor {

enum class Outline { Open, Closed };

// Walls from point to point (mm), joined where they meet. A closed outline also has one from the last to the first.
inline std::vector<Ref<Wall>> AddWalls(Room& room, const std::vector<Float2>& points, Outline outline) {
  std::vector<Ref<Wall>> walls(outline == Outline::Closed ? points.size() : points.size() - 1);
  for (Ref<Wall>& wall : walls) {
    wall = New<Wall>();
    wall->Thickness = Distance::FromMM(150);
  }
  for (size_t i = 0; i < points.size(); i++) {
    const Ref<Wall> next = i < walls.size() ? walls[i] : Ref<Wall>();
    const Ref<Wall> previous = i > 0 ? walls[i - 1] : outline == Outline::Closed ? walls.back() : Ref<Wall>();
    Ref<WallKnot> knot;
    if (previous && next) {
      const auto joint = New<WallKnot2>();
      joint->PreviousWall = previous;
      joint->NextWall = next;
      knot = joint;
    } else {
      const auto end = New<WallKnot1>();
      end->Wall = previous ? previous : next;
      knot = end;
    }
    knot->Location = Distance2::FromMM(points[i]);
    if (previous) previous->EndKnot = knot;
    if (next) next->StartKnot = knot;
  }
  room.Walls.insert(room.Walls.end(), walls.begin(), walls.end());
  return walls;
}

}  // namespace tessor
