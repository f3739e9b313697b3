/*
 * Builds huge polygons from a point and direction vectors, which are scaled as given and not
 * normalized, so a vector of length 0.5 halves the reach.
 */
#include "model/derived/CuttingAreas.h"

#include <vector>

#include "geometry/shapes/tools/AreaTools.h"
#include "math/vectors/Float2.h"

namespace tessor {
namespace {

constexpr float Reach = 100'000;  // mm; a float still resolves 0.01 mm at this distance

}  // namespace

Area GetCuttingArea(Float2 point, Float2 vector) { return GetCuttingArea(point, vector, vector.CcwOrt()); }

Area GetCuttingArea(Float2 point, Float2 vector, Float2 extrudeVector) {
  // For point (0, 0), vector (1, 0) and extrudeVector (0, 1) the corners are (-100000, 0),
  // (100000, 0), (100000, 100000) and (-100000, 100000).
  const Float2 start = point - vector * Reach, end = point + vector * Reach, sweep = extrudeVector * Reach;
  return Geom2D::AreaTools::FromPolygonPoints(std::vector{start, end, end + sweep, start + sweep});
}

Area GetCuttingArea(Float2 point, Float2 vector, Float2 vector2, Float2 extrudeVector) {
  // Opposite rays such as (1, 0) and (-1, 0), extruded along (0, 1), give the same rectangle as
  // the overload above.
  const Float2 end = point + vector * Reach, end2 = point + vector2 * Reach, sweep = extrudeVector * Reach;
  return Geom2D::AreaTools::FromPolygonPoints(std::vector{point, end, end + sweep, end2 + sweep, end2});
}

}  // namespace tessor
