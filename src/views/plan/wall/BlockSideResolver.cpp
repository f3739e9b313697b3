/*
 * Finds the side from the wall's angle minus the box's rotation: a wall at 0° and a box turned by
 * 90° give -90°, hence Right. Angles that match no quarter turn give Other.
 */
#include "views/plan/wall/BlockSideResolver.h"

#include <utility>

#include "model/derived/WallExtensions.h"

namespace tessor {

CurrentFace BlockSideResolver::ResolveCurrentFace(const Wall& wall, Angle rotation) {
  constexpr float Epsilon = 0.001f;  // radians
  constexpr std::pair<float, CurrentFace> Sides[] = {
      {-90, CurrentFace::Right}, {90, CurrentFace::Left}, {0, CurrentFace::Bottom}, {180, CurrentFace::Top}};
  for (const auto& [degrees, side] : Sides)
    if (Angle::AreSameAbsDelta(Angle::FromDegrees(degrees), WallExtensions::Angle(wall) - rotation, Epsilon))
      return side;
  return CurrentFace::Other;
}

}  // namespace tessor
