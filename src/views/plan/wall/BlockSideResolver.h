#pragma once
#include "math/vectors/Angle.h"

namespace tessor {

struct Wall;

// Which side of a box an elevation shows. For Top and Bottom the box's width runs along the wall, for Left and Right
// its depth; Other is a box that stands at an angle.
enum class CurrentFace { Top = 0, Bottom = 1, Left = 2, Right = 3, Other = 4 };

namespace BlockSideResolver {

CurrentFace ResolveCurrentFace(const Wall& wall, Angle rotation);

}  // namespace BlockSideResolver

}  // namespace tessor
