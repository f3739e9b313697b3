#pragma once
#include <vector>

#include "geometry/shapes/Area.h"

namespace tessor::Geom2D::AreaSplitter {

// One area for each outline, with the holes that lie in it, the largest first.
std::vector<Area> Process(const Area& area);

}  // namespace tessor::Geom2D::AreaSplitter
