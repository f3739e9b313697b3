#pragma once
#include "math/vectors/Angle.h"

namespace tessor {

struct Wall;

// How a box stands to a wall: its width runs against the wall or along it, its depth along it or against it.
enum class CurrentFace { Top = 0, Bottom = 1, Left = 2, Right = 3, Other = 4 };

namespace BlockSideResolver {

CurrentFace ResolveCurrentFace(const Wall& wall, Angle rotation);

}  // namespace BlockSideResolver

}  // namespace tessor
