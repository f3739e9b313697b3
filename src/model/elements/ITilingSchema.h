#pragma once
#include <memory>
#include <string>
#include <vector>

#include "math/measurements/Distance2.h"
#include "math/primitives/LineN.h"
#include "math/primitives/LineSegment.h"
#include "math/vectors/Angle.h"
#include "model/elements/KeyPoint.h"
#include "utility/Ref.h"

namespace tessor {

namespace Geom2D {
class Area;
}
using Geom2D::Area;
struct SingleTile;
struct Tile;

// A candidate start point for a region's tile pattern, with the numbers of whole and cut tiles that it gives.
struct TilingRegionKeyPointParameters {
  Distance2 WorldSpaceStartingPoint;  // in the face's plane
  int GreenCount = 0;                 // whole tiles
  int YellowCount = 0;                // cut tiles of which at least half is left
  int RedCount = 0;                   // cut tiles of which less than half is left
  double CutCoeff = 0;                // grows with what is cut off, most of all with narrow pieces
  int Rate = 0;                       // the rank among the start points tried; 1 is the best
};

// The laying pattern of a tiled region. The methods describe the region by four parameters: `area` is its visible
// outline in the face's plane, `areaRotation` its rotation in radians, `regionPosition` its position, and
// `startingPointOffset` the offset from that position to the centre of the first tile, in the region's own axes.
struct ITilingSchema {
  using Segments = std::shared_ptr<const std::vector<LineSegment>>;
  using Lines = std::shared_ptr<const std::vector<LineN<Float2>>>;

  virtual ~ITilingSchema() = default;
  virtual Ref<ITilingSchema> Clone() const = 0;

  virtual const std::vector<Ref<const Tile>>& Tiles() const = 0;
  virtual void ReplaceTiles(std::vector<Ref<const Tile>> newTiles) = 0;
  virtual bool HasSameTiles(const std::vector<Ref<const Tile>>& tilesToCheck) const = 0;  // the order is ignored
  virtual Distance2 TileSize() const = 0;  // of the first tile, without its joint

  virtual tessor::Angle Angle() const = 0;
  virtual void SetAngle(tessor::Angle value) = 0;
  virtual Distance InsideDistance() const = 0;  // between tiles: the joint
  virtual void SetInsideDistance(Distance value) = 0;
  virtual Distance OutsideDistance() const = 0;  // between the tiles and the region's edge
  virtual void SetOutsideDistance(Distance value) = 0;
  virtual int RandomizationSeed() const = 0;  // picks which of a tile's pictures each laid tile shows

  // Covers `area` with copies of `tile`, which is one of the schema's tile types, and returns them cut to the area's
  // outline.
  virtual std::shared_ptr<const std::vector<SingleTile>> CalculateTiles(const Tile& tile, const Area& area,
                                                                        float areaRotation,
                                                                        Distance2 startingPointOffset,
                                                                        Distance2 regionPosition,
                                                                        bool generateTextureCoordinates) = 0;
  // False where CalculateTiles leaves the region bare because its tiles are too many, or make no sensible pattern.
  virtual bool CanBeLaid(const Area& area, float areaRotation, Distance2 startingPointOffset,
                         Distance2 regionPosition) const = 0;
  // The joints, and the lines along which dragged things snap.
  virtual Segments CalculateGrid(const Area& area, float areaRotation, Distance2 startingPointOffset,
                                 Distance2 regionPosition) = 0;
  virtual Segments GetSnappingLines(const Area& area, float areaRotation, Distance2 startingPointOffset,
                                    Distance2 regionPosition) = 0;
  virtual Lines GetVerticalCentralSnappingLines(const Area& area, float areaRotation, Distance2 startingPointOffset,
                                                Distance2 regionPosition) = 0;

  // Rates the start points for the region that CalculateTiles laid last, the best first.
  virtual std::vector<TilingRegionKeyPointParameters> GetTilingKeyPointParameters() const = 0;

  // Frees the cached tiles and joints, for a pattern that only the undo stack still holds. They are laid anew if it
  // comes back.
  virtual void DropResults() = 0;

  virtual std::string SerializeSchema() const = 0;

  // Not used by the planner:
  virtual Lines GetHorizontalCentralSnappingLines(const Area& area, float areaRotation, Distance2 startingPointOffset,
                                                  Distance2 regionPosition) = 0;
  // Where the pattern would start for one of the nine key points of the bounds of the region that CalculateTiles laid
  // last, relative to the region's position but in the face's axes.
  virtual Distance2 GetOffsetPoint(KeyPoint point) const = 0;
};

}  // namespace tessor
