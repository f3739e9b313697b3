#pragma once
#include <vector>

#include "math/measurements/Distance3.h"
#include "model/derived/TopViewOutlines.h"

namespace tessor {

struct CoordinateSpace2d;

// Outlines of the elements that are placed as a box (objects, blocks), seen from above and in the elevation of a wall.
namespace BoxObjectPositionedItemDrawer {

using tessor::GetTopViewPolygon;
std::vector<Float2> GetUnrotatedPolygon(const BoxObjectPositionInfo& position);
// The corners of the outline from above, first at the bottom of the box and then at its top.
std::vector<Distance3> GetPoints3D(const BoxObjectPositionInfo& position);
std::vector<Distance2> GetWallViewPolygon(const BoxObjectPositionInfo& position, const CoordinateSpace2d& targetSpace);
// How far the box reaches into the room from the plane of a wall. Of several boxes at one place of an elevation, the
// one that reaches farthest is drawn above the others and is picked.
Distance GetPickDepth(const BoxObjectPositionInfo& position, const CoordinateSpace2d& plane);

}  // namespace BoxObjectPositionedItemDrawer

}  // namespace tessor
