/*
 * Resizes an upright box while three of its sides stay in place, and finds its corners, sides and
 * side plane. Each setter moves the centre by half the growth, so changing Scale directly would
 * instead make the box grow both ways. The lookups of sides share one clockwise table, while
 * points and planes are computed from Location, Rotation and Scale.
 */
#include "model/elements/BoxObjectPositionInfo.h"

#include <cmath>

#include "math/vectors/Float2Extensions.h"
#include "math/vectors/Float3Extensions.h"
#include "math/vectors/Float4x4.h"
#include "utility/Errors.h"

namespace tessor {
namespace {

constexpr float Noise = 0.001f;  // mm

// The sine and cosine of a right angle aren't exactly 0 and 1. Without this, a turned box would also move across by
// some 0.0001 mm, and its file would show that.
Distance2 Turn(Distance2 way, Angle rotation) {
  const Float2 turned = Rotate(way.ToMM(), rotation);
  return Distance2::FromMM(std::abs(turned.X) < Noise ? 0 : turned.X, std::abs(turned.Y) < Noise ? 0 : turned.Y);
}

}  // namespace

void BoxObjectPositionInfo::SetScaleX(Distance value) {
  // Needs the old Scale.X, so it comes before the assignment. An unturned box 600 mm wide at X =
  // 1000 that grows to 800 moves to 1100, and its side at 700 stays.
  const Distance2 shift = Turn({(value - Scale.X) / 2, {}}, Rotation);
  Scale.X = value;
  Location = {Location.XY() + shift, Location.Z};
}

void BoxObjectPositionInfo::SetScaleY(Distance value) {
  const Distance2 shift = Turn({{}, (value - Scale.Y) / 2}, Rotation);
  Scale.Y = value;
  Location = {Location.XY() + shift, Location.Z};
}

void BoxObjectPositionInfo::SetScaleZ(Distance value) {
  // Files and catalogues have seven digits, so that the underside can be 0.0001 mm off the floor.
  const Distance underside = Location.Z - Scale.Z / 2, whole = Distance::FromMM(std::nearbyint(underside.ToMM()));
  // With the centre at 360.0001 and a height of 720, the underside of 0.0001 becomes 0, and a new
  // height of 800 puts the centre at 400. An underside at 12.5 is kept. The old Scale.Z must still
  // be there for this.
  Location.Z = ((underside - whole).Abs() < Distance::FromMM(Noise) ? whole : underside) + value / 2;
  Scale.Z = value;
}

void BoxObjectPositionInfo::SetScale(Distance3 value) {
  SetScaleX(value.X);
  SetScaleY(value.Y);
  SetScaleZ(value.Z);
}

namespace BoxObjectPositionInfoExtensions {
namespace {

// One side of a box seen from above, with its two corners in clockwise order.
struct SideOfBox {
  BoxObjectPositionInfoExtensions::Side Side;
  std::pair<KeyPoint, KeyPoint> KeyPoints;
};
// The order carries meaning: the index times 90° is the side's angle in GetSideFromAngle, and one
// index further is the next side clockwise. The values of Side have another order and can't serve
// as the index.
constexpr SideOfBox ClockwiseSides[] = {{Side::Top, {KeyPoint::TopLeft, KeyPoint::TopRight}},
                                        {Side::Right, {KeyPoint::TopRight, KeyPoint::BottomRight}},
                                        {Side::Bottom, {KeyPoint::BottomRight, KeyPoint::BottomLeft}},
                                        {Side::Left, {KeyPoint::BottomLeft, KeyPoint::TopLeft}}};

// Wraps round at the end: Left has index 3, so one step leads to (3 + 1) % 4 = 0, which is Top.
// Going back one side is written as three steps forward, which keeps the index from becoming
// negative.
const SideOfBox& SideAfter(Side side, int steps) {
  for (int i = 0; i < 4; i++)
    if (ClockwiseSides[i].Side == side) return ClockwiseSides[(i + steps) % 4];
  throw ArgumentOutOfRangeError("side");
}

}  // namespace

std::pair<KeyPoint, KeyPoint> GetKeyPoints(Side side) { return SideAfter(side, 0).KeyPoints; }
Side GetNextClockwiseSide(Side side) { return SideAfter(side, 1).Side; }
Side GetOppositeSide(Side side) { return SideAfter(side, 2).Side; }
Side GetPreviousClockwiseSide(Side side) { return SideAfter(side, 3).Side; }

Side GetSideFromAngle(Angle angle, Angle epsilon) {
  for (int i = 0; i < 4; i++)
    if (angle.EpsilonEquals(Angle::FromDegrees(float(i * 90)), epsilon)) return ClockwiseSides[i].Side;
  return Side::None;
}

Distance2 Get2DKeyPointLocation(const BoxObjectPositionInfo& info, KeyPoint point) {
  return Get2DKeyPointLocation(info, GetMultipliers(point));
}

Distance2 Get2DKeyPointLocation(const BoxObjectPositionInfo& info, Float2 multipliers) {
  const Distance2 center = info.Location.XY();
  // The offset is taken along the unturned axes and then turned with the box. For a box of 600 by
  // 400 at (1000, 1000), the multipliers (1, -1) give (1300, 800) before the turn.
  return (center + info.Scale.XY() / 2 * multipliers).RotateAround(center, info.Rotation);
}

void SetPositionFromTransform(BoxObjectPositionInfo& info, const Float4x4& transform) {
  // The image of the origin is the matrix's translation, so a rotation or scale in it has no
  // effect here.
  info.Location = Distance3::FromNativeUnits(Float3().TransformCoordinate(transform));
}

Float4x4 GetTransformFromPosition(const BoxObjectPositionInfo& info) {
  return Float4x4::Translation(info.Location.ToNativeUnits());
}

CoordinateSpace2d GetCoordinateSpace2D(const BoxObjectPositionInfo& info, Distance depthOffset) {
  const Float3 alongSide = Float3::UnitX().TransformCoordinate(Float4x4::RotationZ(info.Rotation.ToRadians()));
  const CoordinateSpace2d center(info.Location, alongSide, Float3::UnitZ());
  // The normal points to the box's negative Y, so a negative shift goes towards positive Y. With a
  // Scale.Y of 600 and a depthOffset of 20 it is -280, which ends 20 mm inside the side.
  const CoordinateSpace2d side = center.Shift(depthOffset - info.Scale.Y / 2);
  return side.MoveTo(side.ToGlobalSpace(-info.Scale.XZ().ToNativeUnits() / 2));
}

}  // namespace BoxObjectPositionInfoExtensions

}  // namespace tessor
