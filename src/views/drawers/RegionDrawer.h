#pragma once
#include <vector>

#include "math/vectors/Float2.h"

namespace tessor {

namespace Geom2D {
class AffineTransform;
}

// Computes the centre and the corners of a rectangular region, in mm, from the transform that places it on its face.
// The corners run counterclockwise with y up, from the one at the smallest x and y of the unrotated region.
namespace RegionDrawer {

Float2 GetCenter(const Geom2D::AffineTransform& transform);
std::vector<Float2> GetRectangleRegionPolygon(const Geom2D::AffineTransform& transform);
std::vector<Float2> GetUnrotatedRectangleRegionPolygon(const Geom2D::AffineTransform& transform);

}  // namespace RegionDrawer

}  // namespace tessor
