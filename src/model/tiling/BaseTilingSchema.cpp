/*
 * Turns the arrangement that a derived class gives in Pattern() into laid tiles, joints and
 * snapping lines for a region, and compares two such layings. The region queries pack their
 * arguments into a TilingPlace, which also serves as the key of the results cached in _results.
 * Setters and ReplaceTiles drop those results on a change. CalculateTiles also records its place
 * in _lastPlace; GetOffsetPoint and GetTilingKeyPointParameters work from that place, so they
 * return zero or an empty list until tiles have been laid.
 */
#include "model/tiling/BaseTilingSchema.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <random>

#include "geometry/Convert.h"
#include "model/products/Tile.h"
#include "model/settings/Tolerances.h"
#include "model/tiling/TileLaying.h"
#include "model/tiling/TileRegionKeyPoints.h"
#include "model/tiling/TileRow.h"
#include "utility/Errors.h"

namespace tessor {
namespace {

// The remainder keeps the seed within 0 to 65534, so the cast to int can't overflow.
int DrawSeed() {
  constexpr unsigned seeds = 65535;
  return int(std::random_device()() % seeds);
}

// How far a tile may lie off a place of the pattern and still count as lying there, in
// GetSameStart and HasTileUnder.
constexpr double UnseenShift = 0.5;  // mm

bool AreEqual(const Vector2D& a, const Vector2D& b) { return (a - b).Length() < Tolerances::Rounding; }

// Both must be unit vectors, as only then is the cross product the sine of the angle between them.
// Opposite directions count as parallel too, so a tile turned by 180 degrees still matches.
bool AreParallel(const Vector2D& a, const Vector2D& b) {
  constexpr double parallel = 0.001;  // the sine of a sixteenth of a degree
  return std::abs(Cross(a, b)) < parallel;
}

// The rotation is in radians. TilingPlace takes the position before the offset, the reverse of the
// parameters here; both are Distance2, so the compiler wouldn't notice a swap.
TilingPlace MakePlace(const Area& area, float areaRotation, Distance2 startingPointOffset, Distance2 regionPosition) {
  return {area, Angle::FromRadians(areaRotation), regionPosition, startingPointOffset};
}

// Returns the cached list if it was made for an equal TilingPlace, and otherwise calls `make` and caches its result.
template <class Cached, class Make>
auto Recall(Cached& cached, const TilingPlace& place, Make make) {
  // Only one place is remembered, so asking for two in turn recalculates each time.
  if (!cached.Place || *cached.Place != place) {
    auto items = make();
    // A caller that still holds the former list keeps it alive through its shared pointer.
    cached = {place, std::make_shared<const decltype(items)>(std::move(items))};
  }
  return cached.Items;
}

}  // namespace

// ReplaceTiles also sets _tileSize. It must not call Pattern(), which has no implementation yet
// while this constructor runs.
BaseTilingSchema::BaseTilingSchema(Ref<const Tile> tile, Distance insideDistance, Distance outsideDistance)
    : _insideDistance(insideDistance), _outsideDistance(outsideDistance), _randomizationSeed(DrawSeed()) {
  ReplaceTiles({std::move(tile)});
}

void BaseTilingSchema::ReplaceTiles(std::vector<Ref<const Tile>> newTiles) {
  // Checked before anything is changed, so a failed call leaves the schema as it was.
  if (newTiles.empty()) throw IndexOutOfRangeError();
  // The first tile settles the size for the whole pattern. It has to be read before the list is
  // moved away.
  _tileSize = {newTiles[0]->Width, newTiles[0]->Height};
  _tiles = std::move(newTiles);
  // The cached tiles are recognised by a bare Tile pointer, which must not outlive the tiles it
  // was taken from.
  _results = {};
}

// The order of the tiles doesn't matter.
bool BaseTilingSchema::HasSameTiles(const std::vector<Ref<const Tile>>& tilesToCheck) const {
  const auto isOurs = [&](const Ref<const Tile>& tile) {
    return std::ranges::any_of(_tiles, [&](const Ref<const Tile>& own) { return SameTile(own, tile); });
  };
  return tilesToCheck.size() == _tiles.size() && std::ranges::all_of(tilesToCheck, isOurs);
}

// Compares tile size, angle and the elements in order, but not the steps, so two different bonds
// of the same tile can pass.
bool BaseTilingSchema::HasSameFirstTile(const BaseTilingSchema& other) const {
  const TilePattern own = Pattern(), others = other.Pattern();
  const auto isSame = [](const TilePattern::Element& a, const TilePattern::Element& b) {
    return AreEqual(Vector2D(a.Centre, b.Centre), {}) && a.Rotation == b.Rotation;
  };
  return AreEqual(own.TileSize, others.TileSize) && own.Angle == others.Angle &&
         std::ranges::equal(own.Elements, others.Elements, isSame);
}

bool BaseTilingSchema::HasSameLaying(const BaseTilingSchema& other) const {
  const TilePattern own = Pattern(), others = other.Pattern();
  // Comparing the steps tells apart the bonds that HasSameFirstTile lets pass.
  return HasSameTiles(other._tiles) && HasSameFirstTile(other) && AreEqual(own.Step1, others.Step1) &&
         AreEqual(own.Step2, others.Step2) &&
         std::abs((_outsideDistance - other._outsideDistance).ToMM()) < Tolerances::Rounding;
}

template <class T>
void BaseTilingSchema::Change(T& measure, T value) {
  // Setting the value that is already there keeps the cached results.
  if (measure == value) return;
  measure = value;
  _results = {};
}

void BaseTilingSchema::SetAngle(tessor::Angle value) { Change(_angle, value); }
void BaseTilingSchema::SetInsideDistance(Distance value) { Change(_insideDistance, value); }
void BaseTilingSchema::SetOutsideDistance(Distance value) { Change(_outsideDistance, value); }
void BaseTilingSchema::SetRandomizationSeed(int value) { Change(_randomizationSeed, value); }
// JointGrid divides the pitch by the banding, so 0 and negative values become 1.
void BaseTilingSchema::SetBanding(int value) { Change(_banding, std::max(value, 1)); }

// Tiles of 600 x 300 mm with a 3 mm joint have a pitch of 603 x 303 mm and, from a banding of 2
// on, staggered rows. Square tiles are staggered in rows too.
JointGrid::Grid BaseTilingSchema::Grid() const {
  using JointGrid::Stagger;
  const Float2 size = _tileSize.ToMM();
  const double joint = _insideDistance.ToMM();
  const Stagger staggered = _banding == 1 ? Stagger::None : size.X >= size.Y ? Stagger::Rows : Stagger::Columns;
  return {{size.X + joint, size.Y + joint}, staggered, _banding};
}

TileList BaseTilingSchema::CalculateTiles(const Tile& tile, const Area& area, float areaRotation,
                                          Distance2 startingPointOffset, Distance2 regionPosition,
                                          bool generateTextureCoordinates) {
  const TilingPlace place = MakePlace(area, areaRotation, startingPointOffset, regionPosition);
  const std::optional<LaidTiles>& laid = _results.Tiles;
  // Tiles laid with texture coordinates also serve a request without them, but not the other way
  // round.
  if (laid && laid->TileType == &tile && (laid->HaveTextureCoordinates || !generateTextureCoordinates) &&
      laid->Place == place)
    return laid->Tiles;

  // The tile must be the very object held in _tiles; an equal copy is refused.
  if (std::ranges::none_of(_tiles, [&](const Ref<const Tile>& own) { return own.get() == &tile; }))
    throw InvalidOperationError("This tile does not exist in current schema");
  const Vector2D pitch = Grid().Pitch;
  const TileVariants variants{_randomizationSeed, tile.Metadata->TileVariantsCount, pitch.X == pitch.Y};
  auto pieces = GetSingleTiles(Pattern(), place, _outsideDistance, variants, generateTextureCoordinates);
  // Set along with the cached tiles, so a cache hit above needn't touch it. It survives a change
  // of measures, so key points can still be worked out for this place when the tiles have been
  // dropped.
  _lastPlace = place;
  _results.Tiles = {place, &tile, generateTextureCoordinates,
                    std::make_shared<const std::vector<SingleTile>>(std::move(pieces))};
  return _results.Tiles->Tiles;
}

bool BaseTilingSchema::CanBeLaid(const Area& area, float areaRotation, Distance2 startingPointOffset,
                                 Distance2 regionPosition) const {
  const TilingPlace place = MakePlace(area, areaRotation, startingPointOffset, regionPosition);
  // Asks only whether the rows can be worked out; the answer isn't cached.
  return TryCalculateTileRows(Pattern(), place).has_value();
}

ITilingSchema::Segments BaseTilingSchema::CalculateGrid(const Area& area, float areaRotation,
                                                        Distance2 startingPointOffset, Distance2 regionPosition) {
  const TilingPlace place = MakePlace(area, areaRotation, startingPointOffset, regionPosition);
  return Recall(_results.GridLines, place, [&] { return JointGrid::ClipToRegion(GetJoints(place), area); });
}

ITilingSchema::Segments BaseTilingSchema::GetSnappingLines(const Area& area, float areaRotation,
                                                           Distance2 startingPointOffset, Distance2 regionPosition) {
  const TilingPlace place = MakePlace(area, areaRotation, startingPointOffset, regionPosition);
  // Directions are rounded relative to the pattern's own angle on the face, so joints along its
  // axes fall on exactly 0 or 90 degrees even if the angle is 12.34. Unlike in CalculateGrid, the
  // joints aren't clipped to the region.
  return Recall(_results.SnappingLines, place,
                [&] { return JointGrid::JoinCollinear(GetJoints(place), _angle + place.Rotation); });
}

ITilingSchema::Lines BaseTilingSchema::GetHorizontalCentralSnappingLines(const Area& area, float areaRotation,
                                                                         Distance2 startingPointOffset,
                                                                         Distance2 regionPosition) {
  const TilingPlace place = MakePlace(area, areaRotation, startingPointOffset, regionPosition);
  return Recall(_results.HorizontalCentralLines, place,
                [&] { return JointGrid::GetHorizontalCentralLines(Grid(), Pattern(), place); });
}

ITilingSchema::Lines BaseTilingSchema::GetVerticalCentralSnappingLines(const Area& area, float areaRotation,
                                                                       Distance2 startingPointOffset,
                                                                       Distance2 regionPosition) {
  const TilingPlace place = MakePlace(area, areaRotation, startingPointOffset, regionPosition);
  // With staggered rows the lines stand 1/Banding of the pitch apart: 201 mm for a pitch of 603 mm
  // and a banding of 3.
  return Recall(_results.VerticalCentralLines, place,
                [&] { return JointGrid::GetVerticalCentralLines(Grid(), Pattern(), place); });
}

Distance2 BaseTilingSchema::GetOffsetPoint(KeyPoint point) const {
  if (!_lastPlace) return Distance2::Zero;
  // The key point is in the face's plane; subtracting the position makes it relative to the
  // region.
  return Distance2::FromMM(Geom2D::Convert::Cast(GetKeyPoint(point, *_lastPlace))) - _lastPlace->Position;
}

Point2D BaseTilingSchema::GetKeyPoint(KeyPoint point, const TilingPlace& place) const {
  return TileRegionKeyPoints::GetKeyPoint(point, Pattern(), place, _outsideDistance);
}

std::pair<bool, bool> BaseTilingSchema::StartsAt(const Point2D& tileCentre, const TilingPlace& place) const {
  const TilePattern pattern = Pattern();
  const Vector2D x = DirectionAt(pattern.Angle + place.Rotation), y = -x.Normal();
  const Vector2D toPoint(PatternToFace(place, {}).Transform(Point2D()), tileCentre);
  // The columns or rows of a bond are shifted along themselves, which leaves them where they are.
  const Vector2D bond = x * pattern.Step2.X + y * pattern.Step1.Y;
  // Tries the shift across together with 0 to _banding - 1 shifts of the bond. In an unrotated
  // pattern with Step1 = (303, 300), moving 303 mm across doesn't repeat the pattern by itself,
  // but does with i = 1, which adds the 300 mm.
  const auto repeatsAfter = [&](const Vector2D& across, const Vector2D& along) {
    for (int i = 0; i < _banding; i++) {
      const Vector2D shift = across + along * i;
      if (pattern.RepeatsAfter({shift * x, shift * y}, Tolerances::Touching)) return true;
    }
    return false;
  };
  // The first value stands for the columns, the second for the rows.
  return {repeatsAfter({toPoint.X, 0}, {0, bond.Y}), repeatsAfter({0, toPoint.Y}, {bond.X, 0})};
}

std::optional<Point2D> BaseTilingSchema::GetSameStart(const BaseTilingSchema& others, const TilingPlace& place) const {
  // Both schemas list their points in the same order, key points first, so an index means the same
  // point or corner in both lists.
  const auto getPoints = [&](const BaseTilingSchema& schema) {
    std::vector<Point2D> points;
    for (int point = 0; point <= int(KeyPoint::Middle); point++)
      points.push_back(schema.GetKeyPoint(KeyPoint(point), place));
    const auto more = TileRegionKeyPoints::GetStartPoints(schema.Pattern(), place, schema._outsideDistance);
    points.insert(points.end(), more.begin(), more.end());
    return points;
  };
  const std::vector<Point2D> own = getPoints(*this), theirs = getPoints(others);
  const Point2D start = PatternToFace(place, {}).Transform(Point2D());
  const TilePattern pattern = others.Pattern();
  // In the pattern's own axes a point's coordinates are its shift from the start, which is what
  // RepeatsAfter takes.
  const AffineTransform toPattern = PatternToFace(place, pattern.Angle).CreateInverse();
  const auto startsAt = [&](const Point2D& point) {
    return pattern.RepeatsAfter(Vector2D(toPattern.Transform(point)), UnseenShift);
  };
  std::optional<Point2D> same;
  double nearest = INFINITY;  // whole tiles can lie at several of the points
  for (size_t i = 0; i < std::min(own.size(), theirs.size()); i++) {
    const double distance = start.Distance(theirs[i]);
    // A later point must be nearer by more than the tolerance, so on a tie the earlier one wins,
    // and with it a key point over a corner.
    if (distance > nearest - Tolerances::Touching || !startsAt(theirs[i])) continue;
    nearest = distance;
    // The position comes from this schema's list, since its tiles may differ in size from the
    // others.
    same = own[i];
  }
  return same;
}

std::vector<Point2D> BaseTilingSchema::GetCommonStartPoints(const TilingPlace& place) const {
  return TileRegionKeyPoints::GetCommonStartPoints(Pattern(), place, _outsideDistance);
}

bool BaseTilingSchema::HasTileUnder(const TilingPlace& place, const BaseTilingSchema& others,
                                    const TilingPlace& theirs) const {
  const TilePattern own = Pattern(), pattern = others.Pattern();
  if (!AreEqual(own.TileSize, pattern.TileSize)) return false;
  const TilePattern::Element& first = pattern.Elements.front();
  // Takes the centre of their first tile to the face and from there into this pattern's axes, so
  // that it can be compared with the elements.
  const Point2D tile = PatternToFace(place, own.Angle)
                           .CreateInverse()
                           .Transform(PatternToFace(theirs, pattern.Angle).Transform(first.Centre));
  const Vector2D direction = DirectionAt(theirs.Rotation + pattern.Angle + first.Rotation);
  return std::ranges::any_of(own.Elements, [&](const TilePattern::Element& element) {
    return AreParallel(direction, DirectionAt(place.Rotation + own.Angle + element.Rotation)) &&
           own.RepeatsAfter(Vector2D(element.Centre, tile), UnseenShift);
  });
}

// A pattern looks the same after a whole step, so only the shortest equivalent move is seen: with
// a step of 603 mm, a move of 600 mm looks like one of 3 mm backwards.
Vector2D BaseTilingSchema::GetMoveOfJoints(const TilingPlace& place, const Vector2D& move) const {
  const TilePattern pattern = Pattern();
  const AffineTransform toFace = PatternToFace(place, pattern.Angle);
  const Vector2D rest = pattern.WithoutWholeSteps(toFace.CreateInverse().Transform(move));
  const std::array moves{rest, rest + pattern.Step1, rest - pattern.Step1, rest + pattern.Step2, rest - pattern.Step2};
  return toFace.Transform(std::ranges::min(moves, {}, &Vector2D::LengthSqr));  // in a bond, the first needn't be least
}

std::vector<TileTransfrom> BaseTilingSchema::FindTilesBelow(const TilingPlace& place, const Area& area) const {
  const TilePattern pattern = Pattern();
  // Only what is seen of the tiles counts as left over. A tile that the edge of the region already
  // cuts can therefore still be covered whole.
  Area seenBeside = place.Outline;
  seenBeside.Subtract(area);
  const TileCutter inside(area, {}, pattern), beside(seenBeside, {}, pattern);
  const auto isWhole = [](const TileCutter& cutter, const TileTransfrom& tile, const Area& piece) {
    return !piece.IsEmpty() && cutter.IsWhole(tile, piece);
  };
  using Part = RegionOutline::Part;
  // An outline that runs through a joint cuts neither of the tiles there.
  const auto getPartInArea = [&](const TileTransfrom& tile) {
    const Part part = inside.PartInside(tile);
    if (part != Part::Cut) return part;
    const Area piece = inside.GetTileArea(tile), rest = beside.GetTileArea(tile);
    // Nothing but joint is covered if the area takes no piece of the tile or leaves a whole tile
    // beside it.
    if (piece.IsEmpty() || isWhole(beside, tile, rest)) return Part::None;
    return rest.IsEmpty() || isWhole(inside, tile, piece) ? Part::Whole : Part::Cut;
  };
  // Keeps the start and rotation of the tiles but lists only those around the area.
  TilingPlace covered = place;
  covered.Outline = area;
  std::vector<TileTransfrom> tiles;
  for (const TileTransfrom& tile : CalculateTilesPositionList(pattern, covered)) {
    const Part part = getPartInArea(tile);
    if (part == Part::Cut) return {};
    if (part == Part::Whole) tiles.push_back(tile);
  }
  return tiles;
}

std::optional<Point2D> BaseTilingSchema::FindPlaceAmong(const BaseTilingSchema& others, const TilingPlace& theirs,
                                                        const TilingPlace& area) const {
  const TilePattern own = Pattern(), pattern = others.Pattern();
  // A pattern of several elements can't take over places, as its tiles don't lie in plain rows.
  if (own.Elements.size() > 1 || !AreEqual(own.TileSize, pattern.TileSize)) return {};
  const std::vector<TileTransfrom> tiles = others.FindTilesBelow(theirs, area.Outline);
  if (tiles.empty() || (pattern.Elements.size() > 1 && tiles.size() > 1)) return {};
  // The first tile can speak for all: either the others have a single element, and so a single
  // direction, or only one tile was found.
  if (!AreParallel(DirectionAt(own.Angle + area.Rotation), tiles[0].XAxis)) return {};
  const Point2D middle = area.Outline.GetBounds().Center();
  // The list isn't empty here, as min requires. Of tiles equally near, the first is taken.
  return std::ranges::min(tiles, {}, [&](const TileTransfrom& tile) { return middle.Distance(tile.Position); })
      .Position;
}

std::vector<TilingRegionKeyPointParameters> BaseTilingSchema::GetTilingKeyPointParameters() const {
  if (!_lastPlace) return {};
  TilingPlace place = *_lastPlace;
  place.StartingPointOffset = {};  // so that another start point doesn't rate all of them anew
  // Returns a copy, so callers can't alter the cached list.
  return *Recall(_results.KeyPoints, place,
                 [&] { return TileRegionKeyPoints::RateOffsetPoints(Pattern(), place, _outsideDistance); });
}

}  // namespace tessor
