#pragma once
#include "geometry/shapes/Area.h"
#include "math/meshes/TriangleMesh.h"
#include "math/primitives/BoundingBoxN.h"
#include "math/primitives/CoordinateSpace2d.h"

namespace tessor {

struct IndexedShape;

// Builds the frames and bars of doors and windows by extruding their cross-sections (profiles). Lengths are in mm.
namespace ApertureProfiles {

// The profile scaled to `width` by `height`. Catalogues draw profiles on their side, so it is first turned by 90°.
Area FitProfileShape(float width, float height, const IndexedShape& profile);

// A frame inside the edges of a box, mitred at the corners, and without its lower side unless `hasBottom`. The x of its
// profile leads out of the plane against its normal, and y from the edges inwards, as far as `width`. With `reversed`
// the profile is turned by 180°.
TriangleMesh ConstructFrameExtrusion(const Area& profile, const BoundingBoxN<Float2>& box, float width,
                                     const CoordinateSpace2d& plane, bool hasBottom, bool reversed = false);

// A frame made of an inner and an outer half of the profile. It lies on the side of the plane to which the normal
// points.
TriangleMesh ConstructDoubledFrameGeometry(const IndexedShape& profile, const BoundingBoxN<Float2>& box, float width,
                                           float thickness, const CoordinateSpace2d& plane, bool hasBottom);

// Extrudes the profile along z into a straight bar.
TriangleMesh ConstructBar(const Area& profile, float length);

}  // namespace ApertureProfiles
}  // namespace tessor
