#pragma once
#include <optional>

#include "model/elements/ITilingSchema.h"
#include "model/tiling/JointGrid.h"
#include "model/tiling/SingleTile.h"

namespace tessor {

// The base of all laying patterns: it holds their measures, lays and cuts the tiles, and caches the results until a
// measure or the region changes.
class BaseTilingSchema : public ITilingSchema {
 public:
  const std::vector<Ref<const Tile>>& Tiles() const override { return _tiles; }
  void ReplaceTiles(std::vector<Ref<const Tile>> newTiles) override;
  bool HasSameTiles(const std::vector<Ref<const Tile>>& tilesToCheck) const override;
  // Whether the first tile lies alike in both patterns, so that one can take over the start point of the other.
  bool HasSameFirstTile(const BaseTilingSchema& other) const;
  // Whether both lay the same tiles in the same way, so that one could go on where the other ends.
  bool HasSameLaying(const BaseTilingSchema& other) const;
  Distance2 TileSize() const override { return _tileSize; }
  // The width of the joints as they are laid, which a pattern can settle itself.
  Distance JointWidth() const { return Distance::FromMM(Pattern().Joint); }

  tessor::Angle Angle() const override { return _angle; }
  void SetAngle(tessor::Angle value) override;
  Distance InsideDistance() const override { return _insideDistance; }
  void SetInsideDistance(Distance value) override;
  Distance OutsideDistance() const override { return _outsideDistance; }
  void SetOutsideDistance(Distance value) override;
  int RandomizationSeed() const override { return _randomizationSeed; }
  void SetRandomizationSeed(int value);
  // Each row is shifted against the previous one by 1/Banding of a tile; 1 means no shift. Tiles that are taller than
  // wide are shifted in columns instead.
  int Banding() const { return _banding; }
  void SetBanding(int value);

  TileList CalculateTiles(const Tile& tile, const Area& area, float areaRotation, Distance2 startingPointOffset,
                          Distance2 regionPosition, bool generateTextureCoordinates) override;
  bool CanBeLaid(const Area& area, float areaRotation, Distance2 startingPointOffset,
                 Distance2 regionPosition) const override;
  Segments CalculateGrid(const Area& area, float areaRotation, Distance2 startingPointOffset,
                         Distance2 regionPosition) override;
  Segments GetSnappingLines(const Area& area, float areaRotation, Distance2 startingPointOffset,
                            Distance2 regionPosition) override;
  Lines GetVerticalCentralSnappingLines(const Area& area, float areaRotation, Distance2 startingPointOffset,
                                        Distance2 regionPosition) override;

  // The centre, in the face's plane, of a tile laid at `point`: a corner, the middle of a side or the centre of the
  // region's bounds.
  Point2D GetKeyPoint(KeyPoint point, const TilingPlace& place) const;
  // Whether tiles would lie in the same columns, and in the same rows, if they started at the key point.
  std::pair<bool, bool> StartsAt(KeyPoint point, const TilingPlace& place) const {
    return StartsAt(GetKeyPoint(point, place), place);
  }
  std::pair<bool, bool> StartsAt(const Point2D& tileCentre, const TilingPlace& place) const;
  // Where these tiles start if they take the place of others that start at a key point, or in a corner of the region:
  // at the same point or corner. nullopt if the others start elsewhere.
  std::optional<Point2D> GetSameStart(const BaseTilingSchema& others, const TilingPlace& place) const;
  // Where tiles of any shape can be made to start in the same way. Every pattern has as many points, in the same order.
  std::vector<Point2D> GetCommonStartPoints(const TilingPlace& place) const;
  // Whether the first tile of `others`, laid in `theirs`, takes the place of one of these, wherever their region ends.
  bool HasTileUnder(const TilingPlace& place, const BaseTilingSchema& others, const TilingPlace& theirs) const;
  // How far the joints of these tiles seem to have moved on the face once their start has by `move`.
  Vector2D GetMoveOfJoints(const TilingPlace& place, const Vector2D& move) const;
  // The tiles whose places an area takes that is drawn over them; none if its outline cuts any. The outline of `place`
  // is what is seen of the tiles.
  std::vector<TileTransfrom> FindTilesBelow(const TilingPlace& place, const Area& area) const;
  // Where these tiles start to take the places of `others` in such an area: at the tile nearest to its middle. nullopt
  // if the tiles differ in size or direction. Of others that don't lie in rows, only a single one can be replaced.
  std::optional<Point2D> FindPlaceAmong(const BaseTilingSchema& others, const TilingPlace& theirs,
                                        const TilingPlace& area) const;
  std::vector<TilingRegionKeyPointParameters> GetTilingKeyPointParameters() const override;
  void DropResults() override { _results = {}; }

  // Not used by the planner:
  Lines GetHorizontalCentralSnappingLines(const Area& area, float areaRotation, Distance2 startingPointOffset,
                                          Distance2 regionPosition) override;
  Distance2 GetOffsetPoint(KeyPoint point) const override;

 protected:
  BaseTilingSchema(Ref<const Tile> tile, Distance insideDistance, Distance outsideDistance);

  // The arrangement of the tiles relative to each other.
  virtual TilePattern Pattern() const = 0;
  virtual std::vector<LineSegment> GetJoints(const TilingPlace& place) const = 0;
  // The rows and columns of a simple pattern. Module patterns use this grid for their central snapping lines.
  JointGrid::Grid Grid() const;

 private:
  struct LaidTiles {
    TilingPlace Place;
    const Tile* TileType;
    bool HaveTextureCoordinates;
    TileList Tiles;
  };
  template <class T>
  struct Cached {
    std::optional<TilingPlace> Place;
    std::shared_ptr<const std::vector<T>> Items;
  };
  // The cached results. All are dropped when a measure of the pattern changes.
  struct Results {
    std::optional<LaidTiles> Tiles;
    Cached<LineSegment> GridLines, SnappingLines;
    Cached<LineN<Float2>> HorizontalCentralLines, VerticalCentralLines;
    Cached<TilingRegionKeyPointParameters> KeyPoints;
  };

  template <class T>
  void Change(T& measure, T value);

  std::vector<Ref<const Tile>> _tiles;
  Distance2 _tileSize;
  tessor::Angle _angle;
  Distance _insideDistance, _outsideDistance;
  int _randomizationSeed, _banding = 1;

  mutable Results _results;
  std::optional<TilingPlace> _lastPlace;
};

}  // namespace tessor
