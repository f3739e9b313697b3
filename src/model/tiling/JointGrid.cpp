#include "model/tiling/JointGrid.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "geometry/Convert.h"
#include "geometry/shapes/Line2D.h"
#include "model/settings/InputLimits.h"
#include "model/settings/Tolerances.h"
#include "model/tiling/RegionOutline.h"

namespace tessor::JointGrid {

using Geom2D::Line2D;
using Geom2D::Convert::Cast;

namespace {

// The values between `from` and `to` that are a whole number of steps from `first`. Empty if the step is below 1 mm or
// would give too many values.
std::vector<double> Divide(double from, double to, double first, double step) {
  constexpr double shortestStep = 1;
  std::vector<double> places;
  if (!(step >= shortestStep && (to - from) / step <= InputLimits::MostTilesOfRegion)) return places;
  const double firstStep = std::ceil((from - first) / step);
  for (int i = 0; i <= (to - from) / step + 1; i++)
    if (const double place = first + (firstStep + i) * step; place <= to) places.push_back(place);
  return places;
}

// Lines across the region's bounds along one of the pattern's axes.
std::vector<LineSegment> GetLines(const TilePattern& pattern, const TilingPlace& place, bool areHorizontal,
                                  double first, double step) {
  std::vector<LineSegment> lines;
  if (place.Outline.IsEmpty()) return lines;
  const Rectangle2D box = GetBoundsInPattern(place, pattern.Angle);
  const AffineTransform toFace = PatternToFace(place, pattern.Angle);
  const auto add = [&](const Point2D& start, const Point2D& end) {
    lines.emplace_back(Cast(toFace.Transform(start)), Cast(toFace.Transform(end)));
  };
  if (areHorizontal) {
    for (double y : Divide(box.MinY(), box.MaxY(), first, step)) add({box.MinX(), y}, {box.MaxX(), y});
  } else {
    for (double x : Divide(box.MinX(), box.MaxX(), first, step)) add({x, box.MinY()}, {x, box.MaxY()});
  }
  return lines;
}

std::vector<LineN<Float2>> ToEndlessLines(const std::vector<LineSegment>& segments) {
  std::vector<LineN<Float2>> lines;
  for (const LineSegment& segment : segments)
    if (const auto line = LineN<Float2>::TryMakeFromPoints(segment.Start, segment.End, 0.1f)) lines.push_back(*line);
  return lines;
}

}  // namespace

std::vector<LineSegment> GetJoints(const Grid& grid, const TilePattern& pattern, const TilingPlace& place) {
  const Vector2D half = grid.Pitch / 2;
  std::vector<LineSegment> joints;
  if (grid.Staggered != Stagger::Columns) joints = GetLines(pattern, place, true, half.Y, grid.Pitch.Y);
  if (grid.Staggered != Stagger::Rows) {
    const std::vector<LineSegment> vertical = GetLines(pattern, place, false, half.X, grid.Pitch.X);
    joints.insert(joints.end(), vertical.begin(), vertical.end());
  }
  if (grid.Staggered == Stagger::None) return joints;

  // The joints across staggered rows or columns are interrupted, so they are made tile by tile.
  const TileTransfrom axes{{}, DirectionAt(pattern.Angle + place.Rotation)};
  const Vector2D across = axes.XAxis * half.X, up = axes.YAxis() * half.Y;
  const bool areVertical = grid.Staggered == Stagger::Rows;
  const Vector2D aside = areVertical ? across : up, along = areVertical ? up : across;
  for (const TileTransfrom& tile : CalculateTilesPositionList(pattern, place))
    joints.emplace_back(Cast(tile.Position + aside - along), Cast(tile.Position + aside + along));
  return joints;
}

// Each joint lies between two tiles. To list it only once, each tile gives just its two sides that face `forwards`.
std::vector<LineSegment> GetJointsOfEachTile(double jointWidth, const TilePattern& pattern, const TilingPlace& place) {
  // The half degree keeps `forwards` from being parallel to any side, since tiles are turned by whole degrees.
  const Vector2D forwards = DirectionAt(pattern.Angle + place.Rotation + Angle::FromDegrees(0.5f));
  const Vector2D pitch = pattern.TileSize + Vector2D(jointWidth, jointWidth);
  std::vector<LineSegment> joints;
  for (const TileTransfrom& tile : CalculateTilesPositionList(pattern, place)) {
    const Vector2D x = tile.XAxis * (pitch.X / 2), y = tile.YAxis() * (pitch.Y / 2);
    for (const auto& [aside, along] : {std::pair(x, y), std::pair(y, x)}) {
      const Point2D middle = tile.Position + (aside * forwards > 0 ? aside : -aside);
      joints.emplace_back(Cast(middle - along), Cast(middle + along));
    }
  }
  return joints;
}

std::vector<LineSegment> JoinCollinear(const std::vector<LineSegment>& joints, Angle angle) {
  constexpr long halfTurn = 1800;  // tenths of a degree
  // The joints are grouped by rounded direction: the direction of a short joint in single precision is too inexact to
  // follow across a room.
  std::map<long, std::vector<LineSegment>> parallels;
  for (const LineSegment& joint : joints) {
    const Float2 way = joint.End - joint.Start;
    const long tenths = std::lround(10 * (Angle::FromRadians(std::atan2(way.Y, way.X)) - angle).ToDegrees());
    parallels[(tenths % halfTurn + halfTurn) % halfTurn].push_back(joint);
  }

  std::vector<LineSegment> joined;
  for (auto& [tenths, group] : parallels) {
    const Vector2D direction = DirectionAt(angle + Angle::FromDegrees(float(tenths) / 10));
    const auto along = [&](Float2 point) { return direction.X * point.X + direction.Y * point.Y; };
    const auto aside = [&](const LineSegment& joint) {
      return direction.X * joint.Start.Y - direction.Y * joint.Start.X;
    };
    std::ranges::sort(group, {}, aside);
    for (size_t i = 0; i < group.size(); i++) {
      if (i == 0 || aside(group[i]) - aside(group[i - 1]) > Tolerances::Touching) joined.push_back(group[i]);
      LineSegment& line = joined.back();
      const auto [start, end] = std::ranges::minmax({line.Start, line.End, group[i].Start, group[i].End}, {}, along);
      line = {start, end};
    }
  }
  return joined;
}

std::vector<LineSegment> ClipToRegion(const std::vector<LineSegment>& joints, const Area& region) {
  const RegionOutline outline(region);
  std::vector<LineSegment> clipped;
  for (const LineSegment& joint : joints)
    for (const Line2D& piece : outline.Clip({Cast(joint.Start), Cast(joint.End)}))
      clipped.emplace_back(Cast(piece.GetP1()), Cast(piece.GetP2()));
  return clipped;
}

std::vector<LineN<Float2>> GetHorizontalCentralLines(const Grid& grid, const TilePattern& pattern,
                                                     const TilingPlace& place) {
  const int parts = grid.Staggered == Stagger::Columns ? grid.Banding : 1;
  return ToEndlessLines(GetLines(pattern, place, true, 0, grid.Pitch.Y / parts));
}

std::vector<LineN<Float2>> GetVerticalCentralLines(const Grid& grid, const TilePattern& pattern,
                                                   const TilingPlace& place) {
  const int parts = grid.Staggered == Stagger::Rows ? grid.Banding : 1;
  return ToEndlessLines(GetLines(pattern, place, false, 0, grid.Pitch.X / parts));
}

}  // namespace tessor::JointGrid
