/*
 * Derives a wall's lines, distances and face planes from its knots, its thickness and, for the
 * upper faces, the room's height. Nothing is stored, so a moved knot shows in the next call's
 * result, and both knots must be set. InnerSide and OuterNormal are the base: MidLine and the back
 * face's plane go outwards from the inner side, and the distances are measured from the inner side
 * or the midline. GetOrthogonalMove only computes where a knot would go; moving it is left to the
 * caller.
 */
#include "model/derived/WallExtensions.h"

#include <algorithm>

#include "math/polygons/DistanceTools.h"
#include "math/primitives/LineExtensions.h"
#include "model/derived/TopViewOutlines.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/room/WallTools.h"

namespace tessor {
namespace {

using WallTools::GetDirection;

Float2 OuterNormal(const Wall& wall) { return GetDirection(wall).CcwOrt(); }

Segment InnerSide(const Wall& wall) { return {wall.StartKnot->Location, wall.EndKnot->Location}; }

// Runs parallel to the inner side and has its length, since the neighbours don't enter here: a
// wall 100 mm thick has its midline 50 mm out from the inner side.
LineSegment MidLine(const Wall& wall) {
  return InnerSide(wall).ToNative().Shift(OuterNormal(wall) * (wall.Thickness.ToNativeUnits() / 2));
}

Float3 ToSpace(Float2 point, Distance height) { return {point, height.ToNativeUnits()}; }

// A vertical plane with x along `direction` and y down.
CoordinateSpace2d UprightPlane(Float3 upperCorner, Float2 direction) {
  // The cross product of the two axes is the face's normal, so reversing `direction` also turns
  // the plane to look the other way. The back face relies on this.
  return {upperCorner, ToSpace(direction, Distance::Zero), -Float3::UnitZ()};
}

// A horizontal plane at this height, with x along the wall.
CoordinateSpace2d LevelPlane(const Wall& wall, Distance height, Float3 normal) {
  const Float3 direction = ToSpace(GetDirection(wall), Distance::Zero);
  // Only with this order of factors does x cross y give `normal` back. For a wall along (1, 0, 0),
  // y is (0, 1, 0) with the normal up and (0, -1, 0) with the normal down.
  return {ToSpace(wall.StartKnot->Location.ToNativeUnits(), height), direction, Float3::Cross(normal, direction)};
}

// The direction in which a knot slides when its wall is dragged and keeps its angle.
Float2 GetOrthogonalMoveDirection(const Wall& wall, const WallKnot& movingKnot) {
  std::vector<Ref<Wall>> others = WallTools::GetWalls(movingKnot);
  // A knot's walls include this one. At a joint of two walls one is left, at an open end none; if
  // two are left, this wall wasn't among them.
  std::erase_if(others, [&](const Ref<Wall>& other) { return other.get() == &wall; });
  if (others.size() > 1) throw InvalidOperationError("The wall neither starts nor ends at this knot.");
  // The sign of the direction doesn't matter, because GetOrthogonalMove uses it only for an
  // endless line.
  return others.empty() ? GetDirection(wall).CwOrt() : GetDirection(*others.front());
}

}  // namespace

namespace WallExtensions {

tessor::Angle Angle(const Wall& wall) {
  return (wall.EndKnot->Location - wall.StartKnot->Location).ToNativeUnits().GetPolarAngle();
}

Distance Length(const Wall& wall) { return InnerSide(wall).Length(); }

Distance2 EndKnotLocationForLength(const Wall& wall, Distance length) {
  return MoveInDirection(wall.StartKnot->Location, GetDirection(wall), length);
}

LineSegment GetInternalSegmentInNativeUnits(const Wall& wall) { return InnerSide(wall).ToNative(); }

LineSegment GetExternalSegmentInNativeUnits(const Wall& wall) { return GetOuterSide(wall); }

LineN<Float2> GetInternalLineNative(const Wall& wall) {
  const LineSegment side = InnerSide(wall).ToNative();
  return LineN<Float2>::FromPoints(side.Start, side.End);
}

LineN<Float2> GetExternalLine(const Wall& wall) {
  return Shift(GetInternalLineNative(wall), wall.Thickness.ToNativeUnits());
}

Float2 GetCenterInNativeUnits(const Wall& wall) { return MidLine(wall).GetSegmentCenterPoint(); }

Distance DistanceTo(const Wall& wall, Distance2 point) { return InnerSide(wall).DistanceTo(point); }

Distance DistanceTo(const Wall& wall, const BoxObjectPositionInfo& position) {
  const std::vector<Segment> sides = DistanceTools::GetSegments(GetTopViewPolygon(position));
  const Segment innerSide = InnerSide(wall);
  // The first side is the starting value for the minimum, so the outline must have at least one.
  // Whole sides are compared, not just corners, because the end of a wall can be nearest to the
  // middle of a box's side.
  Distance nearest = innerSide.DistanceTo(sides.front());
  for (const Segment& side : sides) nearest = std::min(nearest, innerSide.DistanceTo(side));
  return nearest;
}

Distance DistanceFromMidLineTo(const Wall& wall, Distance2 point) {
  return Distance::FromNativeUnits(MidLine(wall).DistanceTo(point.ToNativeUnits()));
}

std::vector<Ref<Wall>> GetNeighborWalls(const Wall& wall) {
  std::vector<Ref<Wall>> neighbors;
  // The order of the knots gives the order of the result. The test for duplicates matters where
  // two walls share both knots: the other wall is then found twice but listed once.
  for (const Ref<WallKnot>& knot : {wall.StartKnot, wall.EndKnot})
    for (const Ref<Wall>& other : WallTools::GetWalls(*knot))
      if (other.get() != &wall && !std::ranges::count(neighbors, other)) neighbors.push_back(other);
  return neighbors;
}

std::optional<Distance2> GetOrthogonalMove(const Wall& wall, const WallKnot& movingKnot, Distance2 delta) {
  const Float2 location = movingKnot.Location.ToNativeUnits();
  const LineN<Float2> track(location, GetOrthogonalMoveDirection(wall, movingKnot));
  // Take a wall along x whose knot at (4000, 0) is dragged by (300, 200). This line then runs
  // through (4300, 200). With a neighbour along y the knot goes to (4000, 200), with one along (1,
  // 1) to (4200, 200).
  const LineN<Float2> movedWall(location + delta.ToNativeUnits(), GetDirection(wall));
  const std::optional<Float2> crossing = TryGetIntersection(track, movedWall, ParallelLinesTestEpsilon);
  return crossing ? std::optional(Distance2::FromNativeUnits(*crossing)) : std::nullopt;
}

CoordinateSpace2d GetWallFrontFaceCoordinateSpace(const Wall& wall, const Room& room) {
  return UprightPlane(ToSpace(wall.StartKnot->Location.ToNativeUnits(), room.WallHeight), GetDirection(wall));
}

CoordinateSpace2d GetWallBackFaceCoordinateSpace(const Wall& wall, const Room& room) {
  // This corner is square to EndKnot and ignores the mitre, so a mitred corner can have a negative
  // x in this plane: about -100 where two walls 100 mm thick meet at a right-angled outer corner.
  const Float2 squareEnd = wall.EndKnot->Location.ToNativeUnits() + OuterNormal(wall) * wall.Thickness.ToNativeUnits();
  return UprightPlane(ToSpace(squareEnd, room.WallHeight), -GetDirection(wall));
}

CoordinateSpace2d GetWallTopFaceCoordinateSpace(const Wall& wall, const Room& room) {
  return LevelPlane(wall, room.WallHeight, Float3::UnitZ());
}

CoordinateSpace2d GetWallBottomFaceCoordinateSpace(const Wall& wall, const Room&) {
  return LevelPlane(wall, Distance::Zero, -Float3::UnitZ());
}

}  // namespace WallExtensions

}  // namespace tessor
