#pragma once
#include <vector>

#include "model/elements/ITilingSchema.h"
#include "model/tiling/TilePattern.h"

// Where a pattern may start. All points are in the face's plane.
namespace tessor::TileRegionKeyPoints {

// One of the nine points of the region's bounds, moved inwards so far that a whole tile has room there.
Point2D GetKeyPoint(KeyPoint point, const TilePattern& pattern, const TilingPlace& place, Distance edgeDistance);

// The points at which a tile fits whole: in the middle, half a tile beside it, at the sides and in every corner.
std::vector<Point2D> GetAreaOffsetPoints(const TilePattern& pattern, const TilingPlace& place, Distance edgeDistance);

// Those points, each tried by laying the pattern from it. The best ones come first: those that need the fewest tiles,
// then those that leave more of them whole, then those that cut off less.
std::vector<TilingRegionKeyPointParameters> RateOffsetPoints(const TilePattern& pattern, const TilingPlace& place,
                                                             Distance edgeDistance);

// Counts pieces into the start point's record.
void CountPiece(TilingRegionKeyPointParameters& counts, double tileArea, double pieceArea, const Rectangle2D& bounds);
// Sorts the records and numbers them. Equally good ones share a number.
void Rank(std::vector<TilingRegionKeyPointParameters>& points);

}  // namespace tessor::TileRegionKeyPoints
