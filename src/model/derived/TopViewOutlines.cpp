#include "model/derived/TopViewOutlines.h"

#include <algorithm>
#include <numbers>

#include "geometry/Point2D.h"
#include "math/polygons/PolygonBuilder.h"
#include "model/elements/BoxObjectPositionInfo.h"
#include "model/elements/Wall.h"
#include "model/room/WallChain.h"

namespace tessor {
namespace {

Point2D ToPoint(Distance2 location) { return Point2D(location.ToNativeUnits()); }

// The wall's unit normal, pointing away from the room; zero for a wall without a length. It is in double precision,
// since the corners of walls nearly in line depend on the last digits of their directions.
Vector2D OuterNormal(const WallPlan& wall) {
  Vector2D normal = Vector2D(ToPoint(wall.Start), ToPoint(wall.End)).Normal();
  normal.Normalize();
  return normal;
}

// The offset from a knot straight through the wall to its outer side.
Vector2D SquareEnd(const WallPlan& wall) { return OuterNormal(wall) * wall.Thickness.ToNativeUnits(); }

bool IsSlightTurn(const Vector2D& previousNormal, const Vector2D& nextNormal) {
  return previousNormal * nextNormal > std::numbers::sqrt2 / 2;
}

// The offset from the joint of two walls to where their outer sides meet; nullopt if they keep their square ends.
// The offset is the mitre of two walls of the mean thickness, plus a term for the difference in thickness. Only that
// term grows without bound towards a straight joint, so equally thick walls always get their corner.
std::optional<Vector2D> OuterCorner(const WallPlan& previous, const WallPlan& next) {
  const Vector2D n1 = OuterNormal(previous), n2 = OuterNormal(next);
  const double t1 = previous.Thickness.ToNativeUnits(), t2 = next.Thickness.ToNativeUnits(), cosine = n1 * n2;
  // If 1 + cosine is below this, the walls are within about a millionth of a radian of a U-turn, and have no mitre.
  constexpr double foldedBack = 1e-12;
  if (n1 == Vector2D() || n2 == Vector2D() || 1 + cosine < foldedBack) return std::nullopt;

  Vector2D corner = (n1 + n2) * ((t1 + t2) / 2 / (1 + cosine));
  if (t1 != t2) corner = corner + (n2 - n1) * ((t2 - t1) / 2 / (1 - cosine));

  const double reach = std::max((corner - n1 * t1).Length(), (corner - n2 * t2).Length());
  const bool isNear = reach <= 2 * std::max(t1, t2);  // false for the NaN of a straight joint
  return isNear || !IsSlightTurn(n1, n2) ? std::optional(corner) : std::nullopt;
}

Float2 Move(Distance2 knot, const Vector2D& by) {
  const Point2D moved = ToPoint(knot) + by;
  return {float(moved.X), float(moved.Y)};
}

std::optional<WallPlan> GetPlan(const Ref<Wall>& wall) { return wall ? std::optional(GetPlan(*wall)) : std::nullopt; }

}  // namespace

WallPlan GetPlan(const Wall& wall) { return {wall.StartKnot->Location, wall.EndKnot->Location, wall.Thickness}; }

LineSegment GetOuterSide(const WallPlan& wall, const std::optional<WallPlan>& previous,
                         const std::optional<WallPlan>& next) {
  const std::optional<Vector2D> start = previous ? OuterCorner(*previous, wall) : std::nullopt;
  const std::optional<Vector2D> end = next ? OuterCorner(wall, *next) : std::nullopt;
  return {Move(wall.Start, start.value_or(SquareEnd(wall))), Move(wall.End, end.value_or(SquareEnd(wall)))};
}

LineSegment GetOuterSide(const Wall& wall) {
  return GetOuterSide(GetPlan(wall), GetPlan(WallExtensions::PreviousWall(wall)),
                      GetPlan(WallExtensions::NextWall(wall)));
}

std::vector<Distance2> GetTopViewWallPolygon(const WallPlan& wall, const std::optional<WallPlan>& previous,
                                             const std::optional<WallPlan>& next) {
  const LineSegment outer = GetOuterSide(wall, previous, next);
  return {wall.Start, Distance2::FromNativeUnits(outer.Start), Distance2::FromNativeUnits(outer.End), wall.End};
}

std::vector<Distance2> GetTopViewWallPolygon(const Wall& wall) {
  return GetTopViewWallPolygon(GetPlan(wall), GetPlan(WallExtensions::PreviousWall(wall)),
                               GetPlan(WallExtensions::NextWall(wall)));
}

bool IsSlightTurn(const WallPlan& previous, const WallPlan& next) {
  return IsSlightTurn(OuterNormal(previous), OuterNormal(next));
}

std::vector<Distance2> GetTopViewPolygon(const BoxObjectPositionInfo& position) {
  return PolygonBuilder::MakeRectangle(position.Location.XY(), position.Scale.XY(), position.Rotation);
}

}  // namespace tessor
