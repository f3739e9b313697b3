#pragma once
#include <array>
#include <optional>
#include <vector>

#include "geometry/shapes/AffineTransform.h"
#include "geometry/shapes/Area.h"
#include "math/measurements/Distance2.h"
#include "math/vectors/Angle.h"

namespace tessor {

// Where a pattern is laid: a region's outline in its face's plane, the region's rotation and position in that plane,
// and the pattern's start in the region's own axes.
struct TilingPlace {
  Area Outline;
  tessor::Angle Rotation;
  Distance2 Position;
  Distance2 StartingPointOffset;

  // A copy whose StartingPointOffset puts the pattern's start at this point of the face.
  TilingPlace StartingAt(const Point2D& point) const;
  bool operator==(const TilingPlace& other) const;
};

// One or more tiles of one size, repeated at all whole multiples of two steps. Lengths are mm in the pattern's own
// axes, which are turned against those of the region.
struct TilePattern {
  struct Element {
    Point2D Centre;  // the tile's centre, relative to the pattern's start
    tessor::Angle Rotation;
  };

  Vector2D TileSize;  // without joints
  tessor::Angle Angle;
  Vector2D Step1, Step2;
  std::vector<Element> Elements;
  double Joint = 0;  // the width of the joints, which the steps already include

  // How far the pattern seems to have moved once it has by `shift`. Both are mm in its own axes.
  Vector2D WithoutWholeSteps(const Vector2D& shift) const;
  // Whether it looks the same then.
  bool RepeatsAfter(const Vector2D& shift, double tolerance) const {
    return WithoutWholeSteps(shift).LengthSqr() < tolerance * tolerance;
  }
};

// A tile as it lies in the face's plane.
struct TileTransfrom {
  Point2D Position;  // the tile's centre
  Vector2D XAxis;    // the direction of the tile's width

  Vector2D YAxis() const { return -XAxis.Normal(); }
  // The tile's corners, counterclockwise with y up, starting at the smallest x and y in the tile's own axes.
  std::array<Point2D, 4> Corners(const Vector2D& size) const;
};

AffineTransform PatternToFace(const TilingPlace& place, Angle patternAngle);
// The region's bounds along the pattern's axes.
Rectangle2D GetBoundsInPattern(const TilingPlace& place, Angle patternAngle);
// The unit vector at this angle. Quarter turns are exact.
Vector2D DirectionAt(Angle angle);

// All tiles that can reach into the region, and a few more. Returns nullopt for sizes or steps that make no sensible
// pattern, and for more than InputLimits::MostTilesOfRegion tiles.
std::optional<std::vector<TileTransfrom>> TryCalculateTilesPositionList(const TilePattern& pattern,
                                                                        const TilingPlace& place);
// Like TryCalculateTilesPositionList, with an empty list in place of nullopt.
std::vector<TileTransfrom> CalculateTilesPositionList(const TilePattern& pattern, const TilingPlace& place);

}  // namespace tessor
