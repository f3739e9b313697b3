// The members of Area that need the tools on outlines: its size, its overlap with others, and its separate parts.
#include "geometry/shapes/Area.h"
#include "geometry/shapes/tools/AreaSplitter.h"
#include "geometry/shapes/tools/RingTools.h"

namespace tessor::Geom2D {

double Area::CalculateArea() const { return RingTools::CalculateShapeArea(*this); }

bool Area::Intersects(const Area& area1, const Area& area2) {
  Area common = area1;
  common.Intersect(area2);
  return common.CalculateArea() > 1000;
}

bool Area::IntersectsArea(const Area& area) const {
  Area common = *this;
  common.Intersect(area);
  return common.CalculateArea() > 0;
}

double Area::Compare(const Area& a1, const Area& a2) {
  Area difference = a1;
  difference.ExclusiveOr(a2);
  return difference.CalculateArea();
}

std::vector<Area> Area::GetSplitCopy() const { return AreaSplitter::Process(*this); }

}  // namespace tessor::Geom2D
