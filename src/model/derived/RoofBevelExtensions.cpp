#include "model/derived/RoofBevelExtensions.h"

#include <algorithm>

#include "math/numbers/MathF.h"
#include "model/derived/RoofSlope.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/RoofBevel.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/room/WallChain.h"
#include "model/room/WallTools.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

using Corner = RoofBevelEnd::Corner;
using WallTools::GetDirection;

// A corner that turns by less than this counts as straight: walls drawn by hand are hardly ever exactly in line.
constexpr float SineOfStraightCorner = 0.087f;  // 5°

Float2 TowardsRoom(const Wall& wall) { return GetDirection(wall).CwOrt(); }

// neighborDirection and onward both point away from the knot: along the neighbour, and along the wall's extension.
RoofBevelEnd DescribeEnd(const Wall& wall, const WallKnot& knot, const Ref<Wall>& neighbor, Float2 neighborDirection,
                         Float2 onward) {
  RoofBevelEnd end{Corner::Open, neighbor, knot.Location.ToNativeUnits(), TowardsRoom(wall), onward};
  if (!neighbor) return end;

  const float turn = Float2::Dot(neighborDirection, TowardsRoom(wall));
  if (std::abs(turn) > SineOfStraightCorner) {
    end.Kind = turn > 0 ? Corner::Convex : Corner::Reflex;
    end.IntoRoom = turn > 0 ? neighborDirection : -neighborDirection;
  } else if (Float2::Dot(neighborDirection, onward) > 0) {
    end.Kind = Corner::Straight;
    // The bisector of the two normals gives both walls the same direction at their shared knot.
    end.IntoRoom = (TowardsRoom(wall) + TowardsRoom(*neighbor)).Normalize();
  }
  const Float2 normal = end.IntoRoom.CcwOrt();
  end.Outward = Float2::Dot(normal, onward) > 0 ? normal : -normal;
  return end;
}

// The origin of a slope's plane: `ridge`, where the plane meets the ceiling. A slope that is almost level meets it
// kilometres away, where floats no longer tell millimetres, so it starts nearer to its foot.
Float3 GetOrigin(Float3 foot, Float3 ridge) {
  const float length = foot.DistanceTo(ridge);
  return length < FarAway ? ridge : Float3::Lerp(foot, ridge, FarAway / length);
}

CoordinateSpace2d Upright(Float2 start, Float2 direction, const Room& room) {
  return {Float3(start, room.WallHeight.ToNativeUnits()), Float3(direction, 0), -Float3::UnitZ()};
}

// The upright face that closes a slope's end has a back face, one wall thickness along the wall towards the slope's
// other end. Returns the point of the plan where that back face starts: on the wall's outer side, or at outerCorner if
// the corner is reflex.
Float2 GetBackOrigin(const RoofBevelEnd& end, Float2 outerCorner, const Wall& wall) {
  if (end.Kind == Corner::Reflex) return outerCorner;
  const float thickness = wall.Thickness.ToNativeUnits();
  const Float2 alongWall = GetDirection(wall) / Float2::Dot(GetDirection(wall), end.Outward);
  const Float2 onLine = end.Knot - end.IntoRoom * (thickness / Float2::Dot(end.IntoRoom, TowardsRoom(wall)));
  return onLine - alongWall * thickness;
}

}  // namespace

namespace RoofBevelExtensions {

RoofBevelEnd GetLeftEnd(const Wall& wall) {
  const Ref<Wall> previous = WallExtensions::PreviousWall(wall);
  return DescribeEnd(wall, *wall.StartKnot, previous, previous ? -GetDirection(*previous) : Float2(),
                     -GetDirection(wall));
}

RoofBevelEnd GetRightEnd(const Wall& wall) {
  const Ref<Wall> next = WallExtensions::NextWall(wall);
  return DescribeEnd(wall, *wall.EndKnot, next, next ? GetDirection(*next) : Float2(), GetDirection(wall));
}

CoordinateSpace2d GetRoofBevelFrontFaceCoordinateSpace(const RoofBevel& bevel, const Room& room, const Wall& wall) {
  const Float2 uphill = TowardsRoom(wall), knot = wall.StartKnot->Location.ToNativeUnits();
  const Float3 foot(knot, bevel.GetMountingHeight(room.WallHeight).ToNativeUnits());
  const Float3 ridge(knot + uphill * bevel.Depth().ToNativeUnits(), room.WallHeight.ToNativeUnits());
  const float angle = bevel.Angle.ToRadians();
  return {GetOrigin(foot, ridge), Float3(GetDirection(wall), 0),
          Float3(-uphill * MathF::Cos(angle), -MathF::Sin(angle))};
}

float GetFoot(const RoofBevel& bevel) { return std::min(bevel.Length().ToNativeUnits(), FarAway); }

CoordinateSpace2d GetRoofBevelBackFaceCoordinateSpace(const RoofBevel& bevel, const Room& room, const Wall& wall) {
  const Float2 uphill = TowardsRoom(wall), knot = wall.EndKnot->Location.ToNativeUnits();
  const Float3 ridge(knot + uphill * bevel.Depth().ToNativeUnits(),
                     (room.WallHeight + Settings::DefaultWallThickness).ToNativeUnits());
  const Float3 foot(knot - uphill * wall.Thickness.ToNativeUnits(),
                    bevel.GetMountingHeight(room.WallHeight).ToNativeUnits());
  return {GetOrigin(foot, ridge), Float3(-GetDirection(wall), 0), (foot - ridge).Normalize()};
}

CoordinateSpace2d GetRoofBevelLeftFrontFaceCoordinateSpace2D(const RoofBevel&, const Room& room, const Wall& wall) {
  const RoofBevelEnd end = GetLeftEnd(wall);
  return Upright(end.Knot, end.IntoRoom, room);
}

CoordinateSpace2d GetRoofBevelLeftBackFaceCoordinateSpace2D(const RoofBevel&, const Room& room, const Wall& wall) {
  const RoofBevelEnd end = GetLeftEnd(wall);
  const Float2 outerCorner = WallExtensions::GetExternalSegmentInNativeUnits(wall).Start;
  return Upright(GetBackOrigin(end, outerCorner, wall), -end.IntoRoom, room);
}

CoordinateSpace2d GetRoofBevelRightFrontFaceCoordinateSpace2D(const RoofBevel&, const Room& room, const Wall& wall) {
  const RoofBevelEnd end = GetRightEnd(wall);
  return Upright(end.Knot, -end.IntoRoom, room);
}

CoordinateSpace2d GetRoofBevelRightBackFaceCoordinateSpace2D(const RoofBevel&, const Room& room, const Wall& wall) {
  const RoofBevelEnd end = GetRightEnd(wall);
  const Float2 outerCorner = WallExtensions::GetExternalSegmentInNativeUnits(wall).End;
  return Upright(GetBackOrigin(end, outerCorner, wall), end.IntoRoom, room);
}

}  // namespace RoofBevelExtensions

}  // namespace tessor
