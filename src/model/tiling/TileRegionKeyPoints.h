#pragma once
#include <vector>

#include "model/elements/ITilingSchema.h"
#include "model/tiling/TileLaying.h"

// Finds and rates the points at which a pattern may start. All points are in the face's plane.
namespace tessor::TileRegionKeyPoints {

// A corner, the middle of a side or the centre of the region's bounds, as `point` says, moved inwards so far that a
// whole tile fits there.
Point2D GetKeyPoint(KeyPoint point, const TilePattern& pattern, const TilingPlace& place, Distance edgeDistance);

// Where tiles of any shape can be made to start in the same way: at the sides of the region's bounds, in their middle
// or with a joint there, and in each corner of the region. Every pattern has as many, in the same order.
std::vector<Point2D> GetCommonStartPoints(const TilePattern& pattern, const TilingPlace& place, Distance edgeDistance);

// The start points in every corner of the region, in its middle, half a tile beside the middle and at the sides.
// Another pattern of the same angle has as many, in the same order.
std::vector<Point2D> GetStartPoints(const TilePattern& pattern, const TilingPlace& place, Distance edgeDistance);
// Those of GetStartPoints at which a whole tile fits.
std::vector<Point2D> GetAreaOffsetPoints(const TilePattern& pattern, const TilingPlace& place, Distance edgeDistance);

// Rates each point of GetAreaOffsetPoints by laying the pattern from it. The best come first: those that need the
// fewest tiles, then those that leave more tiles whole, then those that cut off less.
std::vector<TilingRegionKeyPointParameters> RateOffsetPoints(const TilePattern& pattern, const TilingPlace& place,
                                                             Distance edgeDistance);

// Adds one laid tile to GreenCount (whole), YellowCount (at least half left) or RedCount (less than half left), and
// adds its cut to CutCoeff.
void CountPiece(TilingRegionKeyPointParameters& counts, double tileArea, const TileCutter::PieceSize& piece);
// Sorts the start points, the best first, and sets their Rate. Equally good ones share a Rate.
void Rank(std::vector<TilingRegionKeyPointParameters>& points);

}  // namespace tessor::TileRegionKeyPoints
