#pragma once
#include <span>
#include <vector>

#include "math/measurements/Distance3.h"
#include "math/primitives/Plane.h"
#include "math/vectors/Float3.h"

namespace tessor {

// A plane placed in the room, with its own x and y axes. Everything flat is drawn in one: walls, floor, openings,
// murals. The directions should be of length 1 and at a right angle, or Project and ToGlobalSpace don't undo each
// other.
struct CoordinateSpace2d {
  Float3 DirectionX, DirectionY;
  Float3 Normal;  // the cross product of the two directions
  Distance3 Origin;
  Float3 OriginNative;  // Origin in millimetres

  // The default is the plane of the floor.
  CoordinateSpace2d() : CoordinateSpace2d(Float3(), Float3::UnitX(), Float3::UnitY()) {}
  CoordinateSpace2d(Float3 origin, Float3 directionX, Float3 directionY);
  CoordinateSpace2d(Distance3 origin, Float3 directionX, Float3 directionY)
      : CoordinateSpace2d(origin.ToNativeUnits(), directionX, directionY) {}
  // The axes run from the origin towards these two points.
  static CoordinateSpace2d FromPoints(Float3 origin, Float3 xUnit, Float3 yUnit);

  static CoordinateSpace2d XYSpace() { return {}; }

  bool operator==(const CoordinateSpace2d&) const = default;

  // Takes a point of the room to the plane's coordinates, straight along the normal.
  Float2 Project(Float3 point) const { return ProjectNormal(point - OriginNative); }
  Distance2 Project(Distance3 point) const { return Distance2::FromNativeUnits(Project(point.ToNativeUnits())); }
  std::vector<Float2> Project(std::span<const Float3> points) const;
  // Takes a direction of the room to the plane's coordinates; the origin doesn't matter for it.
  Float2 ProjectNormal(Float3 normal) const {
    return {Float3::Dot(normal, DirectionX), Float3::Dot(normal, DirectionY)};
  }

  // Takes a point or a direction from the plane's coordinates to the room.
  Float3 ToGlobalSpace(Float2 nativePoint) const {
    return OriginNative + DirectionX * nativePoint.X + DirectionY * nativePoint.Y;
  }
  Distance3 ToGlobalSpace(Distance2 point) const {
    return Distance3::FromNativeUnits(ToGlobalSpace(point.ToNativeUnits()));
  }
  std::vector<Float3> ToGlobalSpace(std::span<const Float2> nativePoints) const;
  Float3 ToGlobalSpaceVector(Float2 vector) const { return DirectionX * vector.X + DirectionY * vector.Y; }
  Float3 ToGlobalSpaceNormal(Float2 normal) const { return ToGlobalSpaceVector(normal).Normalize(); }

  // Carries a point of another plane to this one, along that plane's normal. NaN if the two planes are at a right
  // angle.
  Float2 ReprojectPoint(Float2 point, const CoordinateSpace2d& source) const;

  // The plane moved along its normal.
  CoordinateSpace2d Shift(float distance) const { return MoveTo(OriginNative + Normal * distance); }
  CoordinateSpace2d Shift(Distance distance) const { return Shift(distance.ToNativeUnits()); }
  CoordinateSpace2d MoveTo(Float3 position) const { return {position, DirectionX, DirectionY}; }

  // The Plane of the points with Normal * p = D.
  Plane ToPlane() const { return {OriginNative, Normal}; }

  // Not used by the planner:
  static CoordinateSpace2d YZSpace() { return {Float3(), Float3::UnitY(), Float3::UnitZ()}; }
  std::vector<Distance2> Project(std::span<const Distance3> points) const;
  std::vector<Distance3> ToGlobalSpace(std::span<const Distance2> points) const;
  // The same plane with both axes turned by half a turn, so that the normal stays.
  CoordinateSpace2d Invert() const { return {OriginNative, -DirectionX, -DirectionY}; }
};

}  // namespace tessor
